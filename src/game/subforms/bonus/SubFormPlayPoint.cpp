/*
 * Turns trophies, money, downloads and platform users into points, keeps the best total as the
 * high score and offers to register it in the ranking. InitPlayPoint reads the rows and settles
 * the record at once; the steps then fade in the picture, count the rows up one after another and
 * open a menu. CountUp writes the shown values into the rows, and the drawing methods derive their
 * timing from the same countFrame_. Choosing to register leaves the pushed ranking form in form_,
 * where the next update looks for its result and grants the reward.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventCommands.h"
#include "game/data/tables/events/EventMessageData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/online/pages/RankForm.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Counts up the company's play points and leads on to the ranking.
class SubFormPlayPoint final : public SubForm {
 public:
  SubFormPlayPoint() : SubForm(TYPE_PLAY_POINT) {}

 private:
  enum Step : int { PLAY_POINT_STEP_FADE_IN, PLAY_POINT_STEP_MAIN, PLAY_POINT_STEP_MENU };
  enum Choice : int { REGISTER, BACK, CHOICES_NUM };
  static constexpr int MONEY_PER_POINT = 100'000, DOWNLOADS_PER_POINT = 10'000, USERS_PER_POINT = 10'000;
  // Four rows of 60 frames would end at 240. The count must stop below that, since countFrame_ /
  // ROW_FRAMES is used as an index into rows_.
  static constexpr int FAST_PASSES = 4, FADE_FRAMES = 20, ROW_FRAMES = 60, LAST_COUNT_FRAME = 236;
  static constexpr int WIDTH = 240, PICTURE_Y = 46, PICTURE_H = 78, ROW_H = 17, NOTICE_Y = 216, NOTICE_H = 30;
  static constexpr std::array MENU_CAPTIONS{"ランキングに登録", "戻る"};
  // Icons for the first three rows, in row order; the platform row has none.
  static constexpr std::array ROW_ICONS{RESCOM_SEB_TROPHY, RESCOM_SEB_ROLL_MONEY, RESCOM_SEB_DOWNLOAD};

  struct Row {
    const char* label;
    std::optional<std::string> value;  // none: not developed yet
    std::int64_t points;
    // What the count has reached so far; the header adds these up, so the total grows along with
    // the rows.
    std::int64_t shownPoints = 0;
    int valueX = -100;  // offset of the value, which slides in
  };

  void InitMode() override { InitPlayPoint(); }
  void UpdateMode() override { UpdatePlayPoint(); }
  void DrawMode(Graphics& g) override { DrawPlayPoint(g); }

  void InitPlayPoint() {
    const Player& player = *apdat_->player_;
    select_ = REGISTER;
    processStep_ = PLAY_POINT_STEP_FADE_IN;
    countFrame_ = fadeFrame_ = fadeAlpha_ = 0;
    pictureDrop_ = 20;
    isRewarded_ = false;
    figures_.clear();
    for (const int x : {38, 59, 80}) AddRandomFigure(figures_, player.GetRoom(0), x, 65, RESHUMAN_SEB_WAIT_RIGHT);

    rows_ = ReadRows(player);
    // Compares the full points, not the shown ones, so the record is stored even if the player
    // leaves no time for the count. The badge waits until the third row.
    isNewRecord_ = Sum(&Row::points) > apdat_->GetHighScore();
    if (isNewRecord_) apdat_->SetHighScore(Sum(&Row::points));
  }

  Array<Row> ReadRows(const Player& player) const {
    const std::int64_t downloads = apdat_->save_->lngs[AppData::SAVEL_DOWNLOADS_MAX];
    const PlatformData* platform = player.GetMyPlatformData();
    // Without this check a company with no platform of its own would show a number of users
    // instead of the text for an undeveloped one.
    const bool hasPlatform = platform && platform->IsFind();  // friends' companies count as its users even before
    const std::int64_t users = hasPlatform ? player.GetMyPlatformUsersNum() : 0;
    // Integer division drops the remainder: money of 250,000 gives 2 points and 19,999 downloads
    // give 1. The order of the rows must match ROW_ICONS and the figures.
    return {{"トロフィー", std::to_string(apdat_->GetTrophiesNum()), apdat_->GetTrophiesTotalPoint()},
            {"現在資金", Comma(player.GetMoney()), player.GetMoney() / MONEY_PER_POINT},
            {"最高DL数", Comma(downloads), downloads / DOWNLOADS_PER_POINT},
            {"自ﾌﾟﾗｯﾄﾌｫｰﾑ", hasPlatform ? std::optional(GetUsersText(users)) : std::nullopt, users / USERS_PER_POINT}};
  }

  static std::string GetUsersText(std::int64_t users) {
    // Japanese counts in units of ten thousand, so 1,234,567 users become 123 of them, while
    // English shows the full number.
    return En() ? Comma(users) : LT("<0>万人", Comma(users / 10'000));
  }

  /// The ranking takes no more than an int.
  std::int64_t Sum(std::int64_t Row::*points) const {
    // Adds in 64 bits and cuts the result afterwards; summing in an int could overflow before the
    // limit was applied.
    std::int64_t sum = 0;
    for (const Row& row : rows_) sum += row.*points;
    return std::min<std::int64_t>(sum, std::numeric_limits<int>::max());
  }

  bool IsCounted() const { return countFrame_ >= LAST_COUNT_FRAME; }

  void UpdatePlayPoint() {
    // Comes before the steps, so that a frame which has pushed a reward does not also read the
    // menu keys.
    if (RewardRegistration()) return;
    switch (processStep_) {
      case PLAY_POINT_STEP_FADE_IN:
        FadeIn();
        break;
      case PLAY_POINT_STEP_MAIN:
        RunPasses(FAST_PASSES, [this] { CountUp(); });
        break;
      case PLAY_POINT_STEP_MENU:
        Choose();
        break;
    }
    AdvanceFigures(figures_);
  }

  /// True when it has pushed a reward for the visit to the ranking.
  bool RewardRegistration() {
    // Taking the form out of form_ makes its result count once. If the visit ended without a
    // registration, nothing is granted and the menu can send the player there again.
    const Ref<RankForm> ranking = RefCast<RankForm>(std::exchange(form_, nullptr));
    if (!ranking || !ranking->registered_ || isRewarded_) return false;
    // Further registrations from this screen bring no second reward, and the menu stops
    // advertising it.
    isRewarded_ = true;
    PushReward(EventMessageData::ID_GET_MEETING_POINT, Balance::RANKING_ENTRY_POINTS);
    if (ranking->rankUp_) PushReward(EventMessageData::ID_GET_MEETING_POINT_PLUS, Balance::RANKING_RISE_POINTS);
    apdat_->ReserveAutoSave();  // the new ranks together with their rewards
    return true;
  }

  void PushReward(int messageId, int points) {
    Push(CreateEvent(messageId, std::to_string(points), points, {EventCommands::SCR_GET_MEETING_POINT, points}));
  }

  void FadeIn() {
    fadeAlpha_ = Graph::Easing(255, 0, FADE_FRAMES, fadeFrame_, 80);
    pictureDrop_ = Graph::Easing(20, 0, FADE_FRAMES, fadeFrame_, 80);
    // The counter passes 20 on the 21st update, after the easing has been evaluated at its end
    // value, so the picture is at rest when the count begins.
    if (++fadeFrame_ > FADE_FRAMES) processStep_ = PLAY_POINT_STEP_MAIN;
  }

  void CountUp() {
    // Subtracting 59 rather than 60 per row starts row n at frame n: count 60 is frame 1 of row 1,
    // and count 236 is frame 59 of row 3. The slide ends at frame 25 and the points at frame 50,
    // so a row is complete before the next takes over.
    const int index = countFrame_ / ROW_FRAMES, rowFrame = countFrame_ - (ROW_FRAMES - 1) * index;
    Row& row = rows_[index];
    row.shownPoints = Graph::Easing(0, row.points, 20, rowFrame - 30, 80);
    row.valueX = Graph::Easing(-93, 0, 10, rowFrame - 15, 80);
    if (!IsCounted()) {
      ++countFrame_;
    } else if (TakeNextPress()) {
      processStep_ = PLAY_POINT_STEP_MENU;
    }
  }

  void Choose() {
    StepSelection(*canvas_, select_, CHOICES_NUM, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
    if (select_ == BACK) {
      Pop();
      return;
    }
    // Kept in form_ as well as pushed, because RewardRegistration reads registered_ and rankUp_
    // from it later.
    form_ = New<RankForm>();
    Push(form_);
  }

  void DrawPlayPoint(Graphics& g) {
    AppData::SetOffsetPosCenter(g, WIDTH, 245, 5, VIEW_H);
    DrawHeader(g);
    DrawPicture(g);
    if (processStep_ == PLAY_POINT_STEP_FADE_IN) {
      Lib::FillRectAlpha(g, 0, PICTURE_Y, WIDTH, PICTURE_H, Lib::BLACK, fadeAlpha_);
    } else if (processStep_ == PLAY_POINT_STEP_MENU) {
      DrawMenu(g);
    } else if (IsCounted()) {
      DrawNextMark(g, 230, 117, RESCOM_SEB_PUSHBLINK_2);
      GameView::AddTouch(GameView::ID_DLGCMD);
    } else {
      // While the rows count, a touch is passed on as a key press; once they are done, it answers
      // the next mark instead.
      GameView::AddTouch(GameView::ID_KEYPRESS);
    }

    AppData::DrawInfoBar(g, 0, 126, WIDTH, 77);
    DrawTable(g, 4, 130, rows_.Length(), 3, {71, 93, 70}, {AppData::Rgb(29, 68, 175), -1, -1});
    for (int i = 0; i < rows_.Length(); ++i) DrawRow(g, i, 133 + ROW_H * i);
  }

  void DrawHeader(Graphics& g) const {
    AppData::DrawInfoBar(g, 0, 0, WIDTH, 30);
    g.DrawString(LT("ﾌﾟﾚｲﾎﾟｲﾝﾄ"), 18, 9, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_WHITE);
    DrawNumber(g, Comma(Sum(&Row::shownPoints)), RESCOM_SEB_NUM_YELLOW_2, 225, 10);
    // Appears when the third row starts, at count 120, although the record was decided on opening.
    if (isNewRecord_ && countFrame_ >= 2 * ROW_FRAMES) CommonSeb(RESCOM_SEB_NEW_RECORD).Draw(g, 200, -8);
  }

  void DrawPicture(Graphics& g) const {
    // Drawn before the clip is set, since the lines at y 45 and 124 lie just outside the picture.
    for (const int y : {PICTURE_Y - 1, PICTURE_Y + PICTURE_H}) g.FillRect(0, y, WIDTH, 1, AppData::Rgb(90, 134, 156));
    const ClipGuard clip(g, 0, PICTURE_Y, WIDTH, PICTURE_H);
    // Fills the strip that the lowered office leaves free at the top; it shrinks from 20 to 0 as
    // the picture rises into place.
    g.FillRect(0, PICTURE_Y, WIDTH, pictureDrop_, AppData::Rgb(173, 211, 255));
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], 0, PICTURE_Y + pictureDrop_, WIDTH);
    DrawTalkChara(g, 185, 110 + pictureDrop_, TalkData::TYPE_OPERATOR, 0, 0);
    // Backwards, so that the first figure is painted last and stands in front.
    for (int i = figures_.Length() - 1; i >= 0; --i) figures_[i]->Draw(g, 0, 45 + pictureDrop_);
    if (processStep_ == PLAY_POINT_STEP_MAIN) DrawBalloon(g);
  }

  /// Each of the staff reports one row, and the assistant presents the total.
  void DrawBalloon(Graphics& g) const {
    const int index = countFrame_ / ROW_FRAMES;
    if (IsCounted()) {
      AppData::DrawFukidashi2(g, LT("ジャン!"), 185, 85 + frame_ / 10 % 2, 0, Graphics::ANCHOR_CENTER, 0, 0);
    } else if (index < figures_.Length()) {
      const int x = ToInt(figures_[index]->x_), y = ToInt(figures_[index]->y_);
      Seb& icon = CommonSeb(ROW_ICONS.at(index));
      AppData::DrawFukidashi2(g, x, y + 20, icon.GetSprite(0, 0).W, Graphics::ANCHOR_CENTER, 0, 0);
      icon.DrawAnchor(g, x, y + 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
  }

  void DrawMenu(Graphics& g) const {
    constexpr int TOP = 57, PITCH = 31;
    for (const Choice choice : {REGISTER, BACK}) {
      const int y = TOP + PITCH * choice;
      g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 35, y);
      g.DrawString(LT(MENU_CAPTIONS[choice]), 119, y + 7, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
      // The touch carries the same number as the choice, so the captions, the button positions and
      // the enum have to keep one order.
      GameView::AddTouch(g, GameView::ID_LIST, 35, y, 169, 27, GameView::VALUE_SELECT | choice);
    }
    DrawSubMenuCursor(g, 33, TOP + PITCH * select_);
    if (isRewarded_) return;
    AppData::DrawInfoBar(g, 0, NOTICE_Y, WIDTH, NOTICE_H);
    g.DrawString(LT("ﾗﾝｷﾝｸﾞ登録で 会議Pt  <0>pt ｹﾞｯﾄ!", Balance::RANKING_ENTRY_POINTS), 120, NOTICE_Y + NOTICE_H / 2,
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_WHITE);
  }

  void DrawRow(Graphics& g, int index, int y) const {
    const Row& row = rows_[index];
    // Counts from the row's own start and is negative for rows still to come, which therefore draw
    // nothing. The label drops in first, the value follows, and the points show from frame 30.
    const int rowFrame = countFrame_ - ROW_FRAMES * index;
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (rowFrame > 0) {
      const ClipGuard cell(g, 5, y - 2, 69, ROW_H);
      g.DrawString(LT(row.label), 6, y + Graph::Easing(-ROW_H, 0, 10, rowFrame, 80));
    }
    if (rowFrame >= 0) {
      // The clip hides the value before it slides in: at offset -93 its right edge is at 72, left
      // of the cell's edge at 75.
      const ClipGuard cell(g, 75, y - 2, 91, ROW_H);
      if (row.value) {
        DrawNumber(g, *row.value, RESCOM_SEB_NUM_BLUE, 165 + row.valueX, y);
      } else {
        g.DrawString(LT("未開発"), 123 + row.valueX, y, Graphics::ANCHOR_CENTER);
      }
    }
    if (rowFrame >= 30) {
      const ClipGuard cell(g, 167, y - 2, 68, ROW_H);
      DrawNumber(g, Comma(row.shownPoints), RESCOM_SEB_NUM_BLUE, 234, y);
    }
  }

  static void DrawNumber(Graphics& g, const std::string& number, int seb, int right, int y) {
    AppData::DrawNumImage(g, number, seb, right, y, 0, Graphics::ANCHOR_RIGHT, AppData::WITH_COMMAS);
  }

  Array<Row> rows_;
  Figures figures_;
  Step processStep_ = PLAY_POINT_STEP_FADE_IN;
  int countFrame_ = 0, fadeFrame_ = 0;
  int fadeAlpha_ = 0, pictureDrop_ = 0;
  bool isNewRecord_ = false, isRewarded_ = false;
};

Ref<SubForm> NewSubFormPlayPoint() { return New<SubFormPlayPoint>(); }
