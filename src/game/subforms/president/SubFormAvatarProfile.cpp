#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "game/subforms/president/PresidentSubForm.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/MenuEntries.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResSound.h"

/// What the player has told the president: a page of profile items and one of life history.
class SubFormAvatarProfile final : public PresidentSubForm {
 public:
  SubFormAvatarProfile(int step, int focus, int revealedType)
      : PresidentSubForm(TYPE_AVATAR_PROFILE), processStep_(step), revealedType_(revealedType) {
    focus_ = focus;
  }

 private:
  enum Page { PAGE_ITEMS, PAGE_HISTORY, PAGES_NUM };
  static constexpr int ROWS = 8, ROW_PITCH = 16, BOX_Y = 38, BOX_H = 136;
  static constexpr int BURST_FRAME = 20, REVEAL_FRAMES = 40;
  static constexpr int LIGHT_LINE = AppData::Rgb(236, 244, 247), DARK_LINE = AppData::Rgb(64, 149, 179);

  void InitMode() override {
    numMaxViewW_ = 1, numMaxViewH_ = ROWS;
    CountRows();
    canTalk_ = dataMan_->profileData_.FindIf([](const ProfileData* item) { return item->find_; });
    SetSoftLabel(canTalk_ ? AppData::SOFT_TALK : AppData::SOFT_NONE, AppData::SOFT_MODORU);
    if (!IsRevealing()) return;
    // Scrolls just far enough to make the revealed item the last visible row: type 10 gives 3,
    // which shows rows 3 to 10. Types 0 to 7 need no scrolling.
    scrollValue_ = std::max(revealedType_ - ROWS + 1, 0);
    touchScroll_ = -ROW_PITCH * scrollValue_;
  }

  bool IsRevealing() const { return processStep_ == AVATAR_PROFILE_STEP_EXPLOSION; }

  void CountRows() {
    numElements_ = numMaxElements_ =
        page_ == PAGE_ITEMS ? dataMan_->profileData_.Length() : President().history_.Size();
  }

  void UpdateMode() override { IsRevealing() ? UpdateReveal() : UpdateBrowse(); }

  void UpdateReveal() {
    const bool skips = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    // Without a key press the burst comes at frame 20 and browsing begins once the counter has
    // passed 40. A press does both at once, and the answer shows because the reveal is over.
    if (skips || revealFrame_ == BURST_FRAME) {
      // The row on screen is at most the last one, as InitMode has scrolled there. Type 10 gives
      // 48 + 16 * 7 = 160, which is 9 above the line that DrawRows puts under that row at 57 + 160
      // - 48 = 169.
      const int y = 48 + ROW_PITCH * std::min(revealedType_, ROWS - 1);
      apdat_->AddEffect(effects::FireFlower{190, y, RESEFFECT_SEB_FIRE}, AppData::FORMID_SUB);
      apdat_->PlaySe(RESSOUND_SND_SE_BOMB_A);
    }
    if (skips || revealFrame_ > REVEAL_FRAMES) processStep_ = AVATAR_PROFILE_STEP_BROWSE;
    ++revealFrame_;
  }

  void UpdateBrowse() {
    CommonSeb(RESCOM_SEB_SCROLL_ARW).Frame();
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT) || canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) TurnPage();
    // Row height and gap add up to ROW_PITCH, the same distance that DrawRows uses. If they
    // differed, the scroll offset would drift from the drawn rows.
    ScrollList(ROW_PITCH - 1, 1);
    if (AppData::IsPushSoftLabel(AppData::SOFT_TALK)) {
      Push(CreateSubForm(TYPE_AVATAR_TALK_MENU));
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU) || canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Pop();
    }
  }

  void TurnPage() {
    // With two pages, left and right both lead to the other page, so the direction isn't passed
    // on.
    page_ = (page_ + 1) % PAGES_NUM;
    CountRows();
    // The old position could lie beyond the end of a shorter page. The speed is cleared below so
    // that a swipe on the old page doesn't carry on in the new one.
    select_ = scrollValue_ = touchScroll_ = 0;
    cursorPos_ = {};
    touchScrollSpeed_ = 0;
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, 224, 206);
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    g.DrawString(LT("プロフィール <0>/<1>", std::to_string(page_ + 1) + "\t" + std::to_string(PAGES_NUM)), 112, 3,
                 Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("※公開されません※"), 112, 19, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_PALE_BLUE2);
    if (!IsRevealing()) DrawPageArrows(g);
    DrawRows(g);
    AppData::DrawScrollBar(g, 215, 49, 5, 115, numElements_, ROWS, scrollValue_, scrollBarAlpha_);
    DrawBottomBox(g, LT(canTalk_ ? "タッチで話しかける" : UNKNOWN_MENU_STR), 18, 175, 188, 29);
    GameView::AddTouch(g, GameView::ID_KEYCLICK, 18, 175, 188, 29, GameView::KEYID_SOFT1);
    if (IsRevealing()) GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawPageArrows(Graphics& g) const {
    const TouchOption wide = TouchOption::Create().Margin(120, 120, 120, 10);
    // Runs through 0, 1, 2 and 3, changing each fifth frame, and moves the arrows apart by that
    // many pixels: frame 17 gives 3.
    const int outward = frame_ % 20 / 5;
    DrawArrowPair(g, GameView::ID_DLGPAGE, 16 - outward, 204 + outward, 12, wide, wide);
  }

  void DrawRows(Graphics& g) {
    // The x of the border between the caption and value boxes. Ages need less room than item
    // names; the right box ends at 212 either way, as its width is 210 less this value.
    const int divide = page_ == PAGE_ITEMS ? 63 : 45;
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER_2, 6, BOX_Y, divide - 6, BOX_H, true);
    AppData::DrawBox(g, RESCOM_SEB_STAFF_PARAM_CONNER, divide + 2, BOX_Y, 210 - divide, BOX_H, true);
    const ClipGuard clip(g, 0, 40, 224, ROWS * ROW_PITCH + 4);
    AddScrollListAreaTouch(g, 6, BOX_Y, 206, 127);
    const int end = std::min(scrollValue_ + ROWS + 2, numElements_);
    for (int row = std::max(scrollValue_ - 1, 0); row < end; ++row) {
      // The line under the row, with the text 13 above it. Row 3 scrolled by 3 rows gives 57 + 48
      // - 48 = 57, the place of the first visible row.
      const int y = 57 + ROW_PITCH * row + touchScroll_;
      page_ == PAGE_ITEMS ? DrawItem(g, row, y) : DrawHistoryEntry(g, row, y);
      g.DrawLine(8, y, divide - 3, y, 1, LIGHT_LINE);
      g.DrawLine(divide + 4, y, 209, y, 1, DARK_LINE);
    }
  }

  static void DrawRowCaption(Graphics& g, std::string_view text, int x, int y, int anchor) {
    // In English the given x and anchor are not used: the caption is set in a smaller font from
    // the left edge. The font guard must stay a named object to last until the text is drawn.
    if (!AppData::IsEn()) return g.DrawString(text, x, y, anchor, AppData::DEF_COLOR_BLACK);
    const FontGuard small(g, 10);
    g.DrawString(text, 10, y, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_BLACK);
  }

  void DrawItem(Graphics& g, int type, int y) const {
    const bool isHidden = IsRevealing() && type == revealedType_ && revealFrame_ < BURST_FRAME;
    DrawRowCaption(g, LT(dataMan_->profileData_[type]->name_), 16, y - 13, Graphics::ANCHOR_LEFT);
    g.DrawString(isHidden ? "???" : LT(President().GetProfileString(type)), 202, y - 13, Graphics::ANCHOR_RIGHT,
                 AppData::DEF_COLOR_WHITE);
  }

  void DrawHistoryEntry(Graphics& g, int row, int y) const {
    const auto& history = President().history_;
    const Array<int>& entry = history.ElementAt(row);
    const int age = entry[Avatar::HISTORY_AGE];
    // The age is written only where it differs from the row above, so ages 20, 20 and 23 get
    // captions in the first and third row. This needs entries of the same age to be next to each
    // other. Testing row 0 first avoids reading row -1.
    if (row == 0 || history.ElementAt(row - 1)[Avatar::HISTORY_AGE] != age) {
      DrawRowCaption(g, LT("<0>歳", age < 0 ? "?" : std::to_string(age)), 39, y - 13, Graphics::ANCHOR_RIGHT);
    }
    const bool isOdd = row % 2 != 0;
    if (isOdd) g.FillRect(49, y - 15, 161, 15, AppData::Rgb(62, 112, 167));
    g.SetColor(isOdd ? AppData::DEF_COLOR_LIGHT_GRAY : AppData::DEF_COLOR_WHITE);
    if (AppData::IsEn()) {
      // The text gets a box 157 wide from 51, which ends at the same right edge, 208, as the
      // single line below.
      g.DrawText(DescribeHistoryEntry(entry), 51, y - 13, 157, Graphics::ANCHOR_RIGHT);
    } else {
      g.DrawString(DescribeHistoryEntry(entry), 208, y - 13, Graphics::ANCHOR_RIGHT);
    }
  }

  std::string DescribeHistoryEntry(const Array<int>& entry) const {
    const HistoryData& question = *dataMan_->historyData_[entry[Avatar::HISTORY_ID]];
    const int answer = entry[Avatar::HISTORY_ANSWER];
    // The stored answer is an index in both cases: into the question's own choices, or into the
    // president's list of free answers. The flag in the entry decides which, so the two must be
    // stored together.
    const std::string words =
        entry[Avatar::HISTORY_IS_CHOICE] ? LT(question.choices_[answer]) : President().GetFreeAnswerStrAt(answer);
    return LT(question.firstWord_) + words + LT(question.endWord_);
  }

  int processStep_;  // an AvatarProfileStep
  // Serves as a row of the items page and as an index into profileData_ alike, so that page has to
  // keep the order of the table. Read only during the reveal.
  const int revealedType_;
  int revealFrame_ = 0;
  bool canTalk_ = false;
};

Ref<SubForm> SubFormFactories::CreateAvatarProfile(int processStep, int focus, int profileType) {
  return New<SubFormAvatarProfile>(processStep, focus, profileType);
}
