/*
 * Draws the window for the title on sale and moves it out of sight. Draw puts the origin at the
 * panel's corner and hands the title to one function for each part, all within a clip; the speech
 * bubble and the record mark follow after the clip has ended. The functions only read the title,
 * and blinking and bobbing come from the frame number passed in. SlideOut is called once a tick
 * until it returns true, and Rest brings the window back.
 */
#include "game/play/office/SalesReport.h"

#include <algorithm>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/math/Graph.h"
#include "game/model/projects/Proposal.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/sales/SaleDrawing.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

// Below Draw the origin is the panel's upper left corner.

namespace {

constexpr int REPORT_WIDTH = 240, REPORT_HEIGHT = 44;
// At the hidden offset the panel's top is 44 - 14 = 30 rows above the view's lower edge. The clip
// in Draw ends 114 - 70 = 44 rows above that edge, so none of the panel is left inside it.
constexpr int REPORT_SLIDE_FRAMES = 20, REPORT_HIDDEN_OFFSET = 14;
constexpr int WEEKLY_RANK_HINT_TIME = 36000;  // the hint shows while more sale time is left
constexpr int BAR_HEIGHT_MAX = 13;

void DrawWeeklyRank(Graphics& g, const Proposal& title, int frame) {
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  // Ten frames on, ten off.
  if (title.restTime_ > WEEKLY_RANK_HINT_TIME && frame / 10 % 2 == 0) {
    common.DrawSeb(g, 0, MyFormBase::En() ? -34 : -29, RESCOM_SEB_WEEKLY_GAME_RANK_STR);
  }
  const int width =
      AppData::DrawNumImage(g, title.weeklyRank_, RESCOM_SEB_NUM_YELLOW_2, 41, -12, Graphics::ANCHOR_RIGHT);
  // The sign is drawn after the number because its place depends on how wide the number turned
  // out.
  if (MyFormBase::En()) g.DrawString("#", 40 - width, -13, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_BLACK);
  common.DrawSeb(g, 41, -12, RESCOM_SEB_RANK_STR);
}

void DrawDownloads(Graphics& g, const Proposal& title) {
  constexpr int withCommas = 0;
  const int row = title.Check(Proposal::FLAG_NEW_RECORD) ? 0 : 1;
  int right = REPORT_WIDTH - 3;
  // Everything is set from the right: each part moves `right` by its own width, so label, number
  // and arrow stay side by side however many digits there are.
  right -= DrawDownloadsLabel(g, right, 6) + 2;
  right -= AppData::DrawNumImage(g, AppData::Comma(title.GetTotalDownloads()), RESCOM_SEB_NUM_DL, right, 4, 0,
                                 Graphics::ANCHOR_RIGHT, withCommas, row);
  if (!title.IsGoodEvent() && !title.IsBadEvent()) return;
  const int arrow = title.IsGoodEvent() ? RESGAME_SEB_DL_PLUS : RESGAME_SEB_DL_MINUS;
  AppData::GetInstance()->resGame_->DrawSebAnchor(g, right - 2, 3, arrow, Graphics::ANCHOR_RIGHT);
}

void DrawTitleName(Graphics& g, const Proposal& title) {
  g.SetColor(AppData::DEF_COLOR_GRAY4);
  g.DrawText(title.GetName(Proposal::NAME_TYPE_GAME), 5, 4, 124);
}

/// `review` in hundredths: the last star is cut.
void DrawReviewStars(Graphics& g, int x, int y, int review) {
  constexpr int stars = 5, width = 11, height = 13;
  const Ref<Image>& star = AppData::GetInstance()->resCom_->img[RESCOM_IMG_ITEM_STAR];
  for (int i = 0; i < stars; ++i) {
    // The part of star i that is filled, in pixels. A review of 370 gives three stars of 11, one
    // of 70 * 11 / 100 = 7 and none for the fifth.
    const int shown = std::clamp(review - 100 * i, 0, 100) * width / 100;
    if (shown > 0) g.DrawImage(star, x + width * i, y, 0, 0, shown, height);
  }
}

void DrawReview(Graphics& g, const Proposal& title) {
  constexpr int pointFrame = 11;
  const AppData& world = *AppData::GetInstance();
  const bool isJapanese = MyFormBase::Jp();
  world.resGame_->DrawSeb(g, 3, 21, RESGAME_SEB_REVIEW_REST_STR, 0);
  const int labelWidth = Lib::GetSpriteWidth(world.resGame_->seb[RESGAME_SEB_REVIEW_REST_STR], 0, 0);
  DrawReviewStars(g, 3 + labelWidth + (isJapanese ? 1 : 0), 19, title.review_);

  const int x = isJapanese ? 83 : 86, y = 23;
  // A review of 375 is put together as 3, the point, 7 and 5, each at a fixed distance from x.
  AppData::DrawNumImage(g, title.review_ / 100, RESCOM_SEB_NUM01, x, y, Graphics::ANCHOR_LEFT);
  world.resCom_->DrawSeb(g, x + 4, y, RESCOM_SEB_NUM01, pointFrame);
  AppData::DrawNumImage(g, title.review_ / 10 % 10, RESCOM_SEB_NUM01, x + 7, y, Graphics::ANCHOR_LEFT);
  AppData::DrawNumImage(g, title.review_ % 10, RESCOM_SEB_NUM01, x + 13, y, Graphics::ANCHOR_LEFT);
}

void DrawReviewPoint(Graphics& g, const Proposal& title, int frame) {
  if (title.reviewPointFukidashiFrame_ <= 0) return;
  // Bubble and number share the offset, so they move up and down together.
  const int bob = frame / 7 % 2;
  AppData::GetInstance()->resGame_->DrawSeb(g, 119, 32 - bob, RESGAME_SEB_PLANNING_FUKIDASHI, 1);
  AppData::DrawNumImage(g, "+" + std::to_string(title.lastAddedReviewPoint_), RESCOM_SEB_NUM_MINI, 118, 19 - bob,
                        Graphics::ANCHOR_CENTER);
}

int GetBarHeight(const Proposal& title, int downloads) {
  if (downloads <= 0) return 0;
  // Downloads for each pixel. With a maximum of 1000 it is 76, so 1000 gives 13 and 40 gives 0,
  // which is raised to 1 to keep small sales visible. Below 13 the division gives 0, and the lower
  // limit prevents dividing by it. The upper limit is needed too: at a maximum of 25 the unit is
  // 1.
  const int unit = std::max(1, title.GetMaxDownloadsOfPeriods() / BAR_HEIGHT_MAX);
  return std::clamp(downloads / unit, 1, BAR_HEIGHT_MAX);
}

/// (x, y) is the left end of the base line.
void DrawBarGraph(Graphics& g, int x, int y, const Proposal& title, int frame) {
  constexpr int width = 9, pitch = 10;
  const Array<int>& downloads = title.periodDownloads_;
  // Keeps the index within the array when the title's period has run past its end. The array must
  // not be empty.
  const int current = std::clamp(title.GetPeriod(), 0, downloads.Length() - 1);
  // The end of the range is exclusive, hence the 1 that takes in the current period.
  const int best = *std::max_element(downloads.begin(), downloads.begin() + current + 1);
  const int bestY = y - GetBarHeight(title, best);
  // Marks the best period's height. It is drawn first, so the bars cover it.
  g.DrawLine(x - 2, bestY, x + 100, bestY, 1, AppData::Rgb(254, 205, 25));

  const int highlight = frame / 4 % 2 == 0 ? AppData::Rgb(205, 254, 251) : AppData::Rgb(215, 238, 248);
  for (int period = 0; period < downloads.Length(); ++period) {
    const int left = x + pitch * period, height = GetBarHeight(title, downloads[period]);
    if (height > 0) g.FillRect(left, y - height, width, height, AppData::Rgb(7, 93, 255));
    // The first rectangle is the border and the second fills it, one pixel in at the left, right
    // and top. A bar of height 1 has no inside.
    if (height <= 1) continue;
    g.FillRect(left + 1, y - height + 1, width - 2, height - 1,
               period == current ? highlight : AppData::Rgb(49, 161, 251));
  }
}

}  // namespace

// The first 20 calls move the window and return false. From the 21st on the result is true and
// frame_ stands still until Rest.
bool SalesReport::SlideOut() {
  offsetY_ = Graph::Easing(RESTING_OFFSET, REPORT_HIDDEN_OFFSET, REPORT_SLIDE_FRAMES, frame_, -100);
  if (frame_ == REPORT_SLIDE_FRAMES) return true;
  ++frame_;
  return false;
}

void SalesReport::Draw(Graphics& g, const Proposal& title, int frame) const {
  const AppData& world = *AppData::GetInstance();
  // At rest this is 36 + 44 = 80 rows above the view's lower edge.
  const int top = GameForm::VIEW_H + offsetY_ - REPORT_HEIGHT;
  const OriginGuard origin(g, GameForm::VIEW_W / 2 - REPORT_WIDTH / 2, top);
  {
    // The clip stays where it is while the window sinks.
    const ClipGuard clip(g, 0, GameForm::VIEW_H - 114 - top, REPORT_WIDTH, 70);
    world.resGame_->DrawSeb(g, 0, 0, RESGAME_SEB_SALES_REPORT_WINDOW);
    DrawWeeklyRank(g, title, frame);
    DrawDownloads(g, title);
    DrawTitleName(g, title);
    DrawReview(g, title);
    DrawReviewPoint(g, title, frame);
    DrawBarGraph(g, 134, 33, title, frame);
  }
  const int bob = frame / 10 % 2 * 2;
  g.SetColor(AppData::DEF_COLOR_GRAY4);
  // Both marks are shown while their own counters in the title are above 0, and rise by two pixels
  // for ten frames out of twenty.
  if (title.fukidashiFrame_ > 0) AppData::DrawFukidashiStr(g, title.fukidashiStr_, 190, 3 - bob);
  if (title.newRecordFrame_ > 0) world.resCom_->DrawSeb(g, 89, -6 - bob, RESCOM_SEB_NEW_RECORD);
}
