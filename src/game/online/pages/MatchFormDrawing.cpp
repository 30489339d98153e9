/*
 * Draws the ranking or matching page in a 240 by 240 area centred in the view, and registers the
 * touch areas that report the selection back through SetTouchValue. Draw first decides whether the
 * page may be seen, then picks the page by type_. It reads userList_ and rankList_, which
 * FinishRequest replaces between frames, and leaves the worker's fetched_ alone. Touch areas are
 * added just while no request is busy, so a tap can't start a second one.
 */
#include "game/online/pages/MatchForm.h"
#include "game/store/service/ConnectForm.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

namespace {

constexpr int MATCH_BLUE = AppData::Rgb(32, 62, 140), MATCH_INK = AppData::Rgb(30, 30, 30);
constexpr int MATCH_WINDOW_WIDTH = 226, MATCH_WINDOW_HEIGHT = 220;
// One unit more than the picture, which leaves a gap between rows.
constexpr int HOST_ROW_HEIGHT = 51, HOST_PICTURE_SIZE = 50;
/// Leaves room for the office's top bar.
constexpr int MATCH_OFFICE_SHIFT = 13;

void DrawHostPicture(Graphics& g, const Ref<Image>& picture, int x, int y) {
  // The frame takes one unit on each side, which leaves 48, the size the thumbnails are stored at.
  constexpr int INNER = HOST_PICTURE_SIZE - 2;
  Lib::FillBox2(g, x, y, HOST_PICTURE_SIZE, HOST_PICTURE_SIZE, AppData::Rgb(131, 68, 55), AppData::Rgb(238, 206, 149));
  if (!picture) return;
  g.DrawScaledImage(picture, x + 1, y + 1, INNER, INNER, 0, 0, picture->GetDesignWidth(), picture->GetDesignHeight());
}

void DrawHostFacts(Graphics& g, const MatchForm::UserRecord& user, int left, int right, int y) {
  // The inn's name gets ten units more than half and the player's name 14 less, with four between
  // them. For a width of 150 they take 0 to 85 and 89 to 150.
  const int half = (right - left) / 2;
  g.SetColor(MATCH_BLUE);
  g.DrawText(user.innName_, left, y + 3, half + 10);
  g.DrawString(user.country_, right, y + 35, Graphics::ANCHOR_RIGHT, AppData::Rgb(60, 200, 100));
  g.SetColor(MATCH_INK);
  g.DrawText(user.name_, left + half + 14, y + 3, half - 14, Graphics::ANCHOR_RIGHT);
  // Year and month are stored from 0, so year 0 and month 3 are shown as year 1, month 04. The tab
  // separates the two values for the placeholders.
  const std::string date = std::to_string(user.year_ + 1) + "\t" + MyFormBase::Format(user.month_ + 1, 2, '0');
  g.DrawString(MyFormBase::LT("<0>年<1>月", date), left, y + 19);
  g.DrawString(MyFormBase::YEN(user.money_), right, y + 19, Graphics::ANCHOR_RIGHT);
  g.DrawString(MyFormBase::LT("訪問者"), left, y + 35);
  // Ends 30 units before the edge because the country stands at the right of the same line.
  g.DrawString(MyFormBase::LT("<0> 人", user.visitor_), right - 30, y + 35, Graphics::ANCHOR_RIGHT);
}

// Text is centred at 76 and 143, so the boxes span 36 to 116 and 118 to 168 and long names can't
// run into each other. A tied player gets no rank number.
void DrawVisitorRank(Graphics& g, const MatchForm::UserRecord& user, bool showsRank, int left, int right, int y) {
  constexpr int INN_WIDTH = 80, NAME_WIDTH = 50;
  g.SetColor(MATCH_BLUE);
  g.DrawText(user.name_, left + 143 - NAME_WIDTH / 2, y, NAME_WIDTH, Graphics::ANCHOR_CENTER);
  g.SetColor(MATCH_INK);
  if (showsRank) g.DrawString(MyFormBase::LT("<0>位", user.rank_), left + 10, y);
  g.DrawText(user.innName_, left + 76 - INN_WIDTH / 2, y, INN_WIDTH, Graphics::ANCHOR_CENTER);
  g.DrawString(MyFormBase::LT("<0>人", user.visitor_), right - 10, y, Graphics::ANCHOR_RIGHT);
}

}  // namespace

void MatchForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  // Hidden until the first Update, and while anything but a menu lies on top.
  if (untilActiveHide_ || !IsUncovered()) return;
  const bool isOverOffice = formMan_->GetDownForm()->GetId() == AppData::FORMID_GAME;
  const AbsoluteOriginGuard centred(g, (view_->GetGameWidth() - 240) / 2,
                                    (view_->GetGameHeight() - 240) / 2 + (isOverOffice ? MATCH_OFFICE_SHIFT : 0));
  // Set the first time the page is active and idle. During the first request just the connection
  // sign appears, while later requests keep the page visible beneath it.
  if (Active() && !IsBusy()) wasDrawn_ = true;
  if (wasDrawn_) type_ == TYPE_RANKING ? DrawRanking(g) : DrawMatching(g);
  if (IsBusy()) ConnectForm::DrawConnect(g);
}

/// Menus don't hide it.
bool MatchForm::IsUncovered() const {
  // Looks at the forms above this one. With none above, the loop does not run and the page counts
  // as uncovered.
  for (int index = formMan_->GetFormIndex(*this) + 1; index < formMan_->GetFormsNum(); ++index) {
    const Ref<SubForm> above = RefCast<SubForm>(formMan_->GetForm(index));
    if (!above || !above->IsMenu()) return false;
  }
  return true;
}

void MatchForm::DrawRanking(Graphics& g) {
  const WindowLayout window =
      DrawWindow(g, MATCH_WINDOW_WIDTH, MATCH_WINDOW_HEIGHT, LT("訪問者ランキング"), 6, 22, 22, WNDFLAG_BOX);
  const int left = window[WNDRET_BOX_LEFT], right = window[WNDRET_BOX_RIGHT], top = window[WNDRET_BOX_TOP];
  g.SetColor(MATCH_BLUE);
  g.DrawString(LT("人気の旅館TOP<0>", TOPRANK_MAX), left + 4, GetBoxHeaderY(top));
  g.DrawString(LT("女将"), left + 143, GetBoxHeaderY(top), Graphics::ANCHOR_CENTER);
  g.DrawString(LT("訪問者"), right - 5, GetBoxHeaderY(top), Graphics::ANCHOR_RIGHT);

  const auto& [best, own] = rankList_;
  // Rules are drawn for all seven places, even when fewer players are ranked.
  for (int row = 0; row < TOPRANK_MAX; ++row) {
    const int y = top + 11 + 21 * row;
    g.DrawLine(left + 9, y + 12, right - 10, y + 12, 1, AppData::Rgb(206, 187, 153));
    if (row >= best.Length()) continue;
    // Players who share a rank show it once: ranks 1, 2, 2, 4 appear as 1, 2, blank, 4. Testing
    // row 0 first keeps the look at the previous entry inside the list.
    DrawVisitorRank(g, best[row], row == 0 || best[row].rank_ != best[row - 1].rank_, left, right, y);
  }
  // The player's own list can be empty, and then the footer is left out.
  if (own.empty()) return;
  g.SetColor(MATCH_INK);
  g.DrawText(LT("貴方の旅館は <co=60,100,200><0>人</co>に訪問され <co=60,100,200><1>位</co>です",
                Comma(own[0].visitor_) + "\t" + std::to_string(own[0].rank_)),
             left, GetBoxFooterY(window[WNDRET_BOX_BOTTOM]), right - left, Graphics::ANCHOR_CENTER);
}

void MatchForm::DrawMatching(Graphics& g) {
  const WindowLayout window = DrawWindow(g, MATCH_WINDOW_WIDTH, MATCH_WINDOW_HEIGHT, LT("全国の旅館"), 6, 22, 24, 0);
  const int left = window[WNDRET_BOX_LEFT], top = window[WNDRET_BOX_TOP], width = window[WNDRET_BOX_WIDTH] - 2;
  g.DrawString(LT("訪問する旅館を選びましょう"), 120, GetBoxHeaderY(top), Graphics::ANCHOR_CENTER, MATCH_BLUE);
  // Three rows of 51 and a margin make the box 158 high; the rows start three units inside it.
  Lib::FillBox3(g, left, top, width, USER_MAX * HOST_ROW_HEIGHT + 5, AppData::Rgb(51, 25, 18),
                AppData::Rgb(108, 57, 46), AppData::Rgb(168, 95, 80));
  // Missing hosts are drawn too, as empty frames, so the cursor has a place on every row.
  for (int row = 0; row < USER_MAX; ++row) DrawUserRow(g, row, left + 3, top + 3 + HOST_ROW_HEIGHT * row, width - 6);

  const int y = GetBoxFooterY(window[WNDRET_BOX_BOTTOM]) + 2;
  DrawCommand(g, "リストを更新", COMMAND_REFRESH, 65, y);
  DrawCommand(g, "ランキング", COMMAND_RANKING, 175, y);
}

void MatchForm::DrawUserRow(Graphics& g, int row, int x, int y, int width) const {
  const UserRecord* const user = row < userList_.Length() ? &userList_[row] : nullptr;
  DrawHostPicture(g, user ? user->image_ : nullptr, x, y);
  if (user) {
    const int panelX = x + HOST_PICTURE_SIZE + 1;
    g.FillRect(panelX, y, x + width - panelX, HOST_PICTURE_SIZE, AppData::Rgb(254, 242, 222));
    DrawHostFacts(g, *user, panelX + 4, x + width - 4, y);
    if (!IsBusy()) {
      // The row number sits in the low bits beside the kind of value, and SetTouchValue puts it
      // into select_.
      GameView::AddTouch(g, GameView::ID_DLGSEL, x, y, width, HOST_PICTURE_SIZE, GameView::VALUE_SELECT | row);
    }
  }
  if (row == select_) apdat_->resCom_->DrawSeb(g, x - 6, y + HOST_PICTURE_SIZE / 2, RESCOM_SEB_ROW_CURSOR);
}

void MatchForm::DrawCommand(Graphics& g, const char* caption, int command, int x, int y) const {
  // A command is highlighted when the cursor is on the command row and command_ names it, so at
  // most one of the two is lit.
  const bool isActive = select_ == COMMAND_ROW && command_ == command && !IsBusy();
  g.SetColor(MATCH_INK);
  const auto [left, top, w, h] =
      AppData::DrawCommand(g, LT(caption), x, y, Graphics::ANCHOR_CENTER, isActive, 4, isActive, this, loopCounter_);
  if (IsBusy()) return;
  // Uses the area the drawing returned, so it fits the caption. The added value names COMMAND_ROW
  // as well, because Choose looks at select_ before it looks at command_.
  GameView::AddTouch(g, GameView::ID_DLGCMD, left, top, w, h, GameView::VALUE_SELMENU | command,
                     TouchOption::Create().Margin(10, 10, 4, 10).ExtendValues(GameView::VALUE_SELECT | COMMAND_ROW));
}
