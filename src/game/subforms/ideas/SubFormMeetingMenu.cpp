/*
 * Drives a menu tab with three entries and opens a screen for the chosen one. The update moves the
 * selection and scrolls a list of information lines, while the draw registers touch areas that
 * carry the same entry numbers. An opened screen is remembered in form_, which tells a later
 * update to look again for new ideas. The information lines are read at init and again on each
 * draw while the menu slides.
 */
#include "base/Text.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Meeting.h"
#include "game/screens/MenuForm.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/MenuEntries.h"
#include "resources/ResCom.h"

/// The meeting tab of the main menu: the two kinds of meeting, the way to the ideas, and today's information.
class SubFormMeetingMenu final : public SubForm {
 public:
  SubFormMeetingMenu() : SubForm(TYPE_MEETING_MENU) {}

 private:
  // The values index the string tables, select the meeting button to draw and are combined into
  // touch values, so their order must fit all of these. ENTRY_END is the count of entries, not an
  // entry.
  enum Entry : int { ENTRY_MEETING, ENTRY_REAL_MEETING, ENTRY_IDEAS, ENTRY_END };
  // Has names for the two meetings only, since the ideas entry draws its own text; ENTRY_IDEAS
  // would index past the end.
  static constexpr std::array<std::string_view, 2> MEETING_MENU_STR{"ミーティング", "本格会議"};
  static constexpr std::array<std::string_view, ENTRY_END> MEETING_EXPLAIN_STR{
      "会議ﾎﾟｲﾝﾄをためてﾐｰﾃｨﾝｸﾞをしよう", "コインをためて本格会議をしよう", "アイデアを強化できます"};

  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int WINDOW_W = 224, CENTER_X = WINDOW_W / 2, STRIP_Y = 129, STRIP_H = 39;
  static constexpr int INFO_LINE_H = 12, INFO_LINES_SHOWN = 3;

  void InitMode() override { InitMeetingMenu(); }
  void UpdateMode() override { UpdateMeetingMenu(); }
  void DrawMode(Graphics& g) override { DrawMeetingMenu(g); }

  bool IsRealMeetingOpen() const { return apdat_->player_->CheckMenu(Player::MENU_REAL_MEETING); }

  void InitMeetingMenu() {
    select_ = ENTRY_MEETING;
    ReadTodaysInfo();
    MeetingMenuRefreshNewMark();
  }

  void ReadTodaysInfo() {
    infoLines_.clear();
    for (const std::string& line : apdat_->CreateTodaysInfoTextList()) {
      // Each element is drawn as one row, so English text is broken up before it is stored, while
      // other text goes in unchanged.
      AppData::IsEn() ? AddWrappedInfo(line) : infoLines_.push_back(line);
    }
    // The list is a single column with three visible rows. The element count is taken after the
    // wrapping, so that scrolling covers the broken lines too.
    numMaxViewW_ = 1;
    numMaxViewH_ = INFO_LINES_SHOWN;
    numElements_ = numMaxElements_ = infoLines_.Length();
  }

  /// Breaks at the last blank that fits, and within a word that has none.
  void AddWrappedInfo(std::string_view line) {
    constexpr int COLUMNS = 40;
    // In UTF-32 one element is one code point, so a cut can't fall inside a multi-byte character.
    std::u32string rest = ToUtf32(line);
    while (rest.size() > COLUMNS) {
      // The search may hit index 40 itself, so a word ending right at the limit still fits. With
      // the last blank at 37, the row takes characters 0 to 36 and 38 are erased, the blank
      // included. Without a blank, 40 go to the row and the same 40 are erased. Each pass removes
      // at least one character, so the loop ends.
      const std::size_t blank = rest.rfind(U' ', COLUMNS);
      const bool hasBlank = blank != std::u32string::npos;
      infoLines_.push_back(ToUtf8(rest.substr(0, hasBlank ? blank : COLUMNS)));
      rest.erase(0, hasBlank ? blank + 1 : COLUMNS);
    }
    infoLines_.push_back(ToUtf8(rest));
  }

  void MeetingMenuRefreshNewMark() {
    // A single idea that is both found and still new is enough for the mark.
    hasNewIdea_ = dataMan_->ideaData_.FindIf([](const IdeaData* idea) { return idea->find_ && idea->new_; });
  }

  void UpdateMeetingMenu() {
    // Reading and clearing form_ in one step makes the refresh run once for each opened screen, in
    // which the new flags may have changed.
    if (std::exchange(form_, nullptr)) MeetingMenuRefreshNewMark();
    for (const int seb : {RESCOM_SEB_FINGER, RESCOM_SEB_COIN, RESCOM_SEB_MENU_NEW}) CommonSeb(seb).Frame();
    ScrollList(INFO_LINE_H, 0, false, false, false);

    StepSelection(*canvas_, select_, ENTRY_END, Canvas::KEY_UP, Canvas::KEY_DOWN);

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (select_ == ENTRY_MEETING) ChooseMeeting();
      if (select_ == ENTRY_REAL_MEETING) ChooseRealMeeting();
      if (select_ == ENTRY_IDEAS) ChooseIdeas();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      formMan_->menuForm_->SelectDevelopMenu();
      Pop();
    }
  }

  void ChooseMeeting() {
    const Player& player = *apdat_->player_;
    // Capacity is tested before points: without room for another idea the press does nothing, and
    // the event about missing points starts only when there is room.
    if (player.GetIdeaFreeCapacity() <= 0) return;
    if (player.GetMeetingPoint() >= 1) return Open(CreateMeeting(Meeting::TYPE_NORMAL, false));
    StartEvent(EventIds::EV_MEETING_POINT_NOT_ENOUGH);
  }

  void ChooseRealMeeting() {
    // The meeting opens only if EnterMenu agrees; no coins are counted here.
    if (EnterMenu(Player::MENU_REAL_MEETING)) Open(CreateMeeting(Meeting::TYPE_SPECIAL, false));
  }

  void ChooseIdeas() { Open(CreateSubForm(TYPE_IDEA_LIST)); }

  // All three entries open their screens through here, so that form_ is set whichever was chosen
  // and the update can react to it.
  void Open(const Ref<SubForm>& screen) {
    form_ = screen;
    Push(screen);
  }

  void DrawMeetingMenu(Graphics& g) {
    if (IsMenuSliding()) ReadTodaysInfo();  // the tab slides in before its Init runs
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, std::nullopt, WINDOW_W, 231, 0, true, false, 0, true);
    // Moves the origin by x_, so that the fixed coordinates below stay relative to the tab while
    // it moves.
    g.SetOrigin(g.GetOriginX() + x_, g.GetOriginY());
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    AppData::DrawMiniStatus(g, WINDOW_W);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, GetExplanation(), -3, -3, 230, 39, CENTERED, 5);

    DrawMeetingEntry(g, ENTRY_MEETING, 68);
    DrawMeetingEntry(g, ENTRY_REAL_MEETING, 114);
    DrawIdeaStrip(g);
    DrawIdeasEntry(g);
    DrawTodaysInfo(g);
  }

  std::string GetExplanation() const {
    const Player& player = *apdat_->player_;
    const std::string_view text = MEETING_EXPLAIN_STR.at(select_);
    if (select_ == ENTRY_MEETING) return LT(text, player.GetMeetingPoint());
    if (select_ == ENTRY_IDEAS) return LT(text);
    // The argument is the number of meetings that the coins pay for. The division drops the
    // remainder: at a price of 3, 8 coins would give 2. While the entry is closed, a placeholder
    // text stands in.
    return IsRealMeetingOpen() ? LT(text, player.GetNumCoins() / Balance::MEETING_COIN_NUM) : LT(UNKNOWN_MENU_STR);
  }

  // Both buttons share one layout, measured from y. The normal meeting shows its points and gauge,
  // the real one its coin price once it is open. A closed entry can still be selected and touched,
  // but its name is replaced.
  void DrawMeetingEntry(Graphics& g, Entry entry, int y) {
    const Player& player = *apdat_->player_;
    const bool isReal = entry == ENTRY_REAL_MEETING, isOpen = !isReal || IsRealMeetingOpen();
    apdat_->resCom_->DrawSeb(g, 21, y - 30, RESCOM_SEB_MEETING_BUTTON, entry);
    if (!isReal) {
      AppData::DrawNumberOverEllipse(g, player.GetMeetingPoint(), 30, y - 17);
      AppData::DrawInspirationPointGauge(g, 119, y - 3);
    } else if (isOpen) {
      DrawCoinCost(g, y);
    }
    if (select_ == entry) DrawCursorRect(g, 19, y - 32, 183, 46);
    if (isReal && player.IsMenuDrawNew(Player::MENU_REAL_MEETING)) CommonSeb(RESCOM_SEB_MENU_NEW).Draw(g, 6, y - 14);
    g.DrawString(LT(isOpen ? MEETING_MENU_STR[entry] : UNKNOWN_MENU_STR), 111, y - 9, CENTERED,
                 AppData::DEF_COLOR_DARK_BROWN);
    AddEntryTouch(g, entry, 21, y - 30, 180, 43);
  }

  void DrawCoinCost(Graphics& g, int y) {
    // The price is right-aligned at 198 and its drawn width then places the coin to its left: a
    // number 16 wide puts the coin's right edge at 196 - 16 = 180.
    const int width =
        AppData::DrawNumImage(g, Balance::MEETING_COIN_NUM, RESCOM_SEB_NUM_BLUE, 198, y - 1, Graphics::ANCHOR_RIGHT);
    Seb& coin = CommonSeb(RESCOM_SEB_COIN);
    // The coin moves only while its entry is selected; otherwise it rests on frame 0.
    const int frame = select_ == ENTRY_REAL_MEETING ? coin.GetCurFrame() : 0;
    coin.DrawAnchor(g, 196 - width, y - 2, frame, Graphics::ANCHOR_RIGHT);
  }

  /// The first of the held ideas lies on top.
  void DrawIdeaStrip(Graphics& g) {
    constexpr int CARDS_MAX = 11, CARD_W = 33, PITCH = 17;
    const int count = std::min(apdat_->ideaList_.Length(), CARDS_MAX);
    // Cards overlap, each showing 17 of its 33 pixels except the top one. Eleven cards take 17 *
    // 10 + 33 = 203 pixels and start at 112 - 101 = 11, which is just the touch area in
    // DrawIdeasEntry. With no ideas the loop below doesn't run.
    const int left = CENTER_X - (PITCH * (count - 1) + CARD_W) / 2;
    const ClipGuard clip(g, 0, STRIP_Y, WINDOW_W, STRIP_H);
    for (int i = count - 1; i >= 0; --i) apdat_->ideaList_[i]->Draw(g, left + PITCH * i, STRIP_Y);
  }

  void DrawIdeasEntry(Graphics& g) {
    DrawTextBox(g, LT("強化する"), CENTER_X, 143, select_ == ENTRY_IDEAS);
    CommonSeb(RESCOM_SEB_UP_ARROW).DrawAnchor(g, CENTER_X, 134, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP);
    if (hasNewIdea_) CommonSeb(RESCOM_SEB_MENU_NEW).Draw(g, 59, 139);
    AddEntryTouch(g, ENTRY_IDEAS, 11, STRIP_Y, 203, STRIP_H);
  }

  void DrawTextBox(Graphics& g, std::string_view str, int x, int y, bool hasCursor) {
    Seb& plate = CommonSeb(RESCOM_SEB_TEXT_BOX);
    const Sprite size = plate.GetSprite(0, 0);
    plate.DrawAnchor(g, x, y + 2, Graphics::ANCHOR_CENTER);
    g.DrawString(str, x, y + size.H / 2 + 2, CENTERED, AppData::DEF_COLOR_WHITE);
    if (hasCursor) DrawCursorRect(g, x - (size.W + 12) / 2 - 1, y - 2, size.W + 12, size.H + 7);
  }

  void AddEntryTouch(Graphics& g, Entry entry, int x, int y, int w, int h) {
    // No touch areas are added while the tab is still moving. The entry shares one number with
    // VALUE_SELECT, so it must fit into the bits that flag leaves free.
    if (!IsMenuSliding()) GameView::AddTouch(g, GameView::ID_LIST, x, y, w, h, GameView::VALUE_SELECT | entry);
  }

  void DrawTodaysInfo(Graphics& g) {
    constexpr int X = 1, Y = 174, W = 215, H = 53;
    AppData::DrawInfoBar(g, -3, 170, 230, 61);
    g.FillRect(X, Y, W, H, AppData::Rgb(0, 39, 81));
    AppData::DrawScrollBar(g, 218, Y, 5, H, infoLines_.Length(), numMaxViewH_, scrollValue_, scrollBarAlpha_);

    const ClipGuard clip(g, X, Y, W, H);
    AddScrollListAreaTouch(g, X, Y, W, H);
    const FontGuard font(g, AppData::IsEn() ? 9 : 8);
    // Rows just outside the three visible ones are drawn too, because scrolling can leave a row
    // partly in view; the clip cuts off the rest. With scrollValue_ 2 and ten lines, rows 1 to 6
    // are drawn. An empty list gives last = -1, so nothing is drawn.
    const int last = std::min(scrollValue_ + numMaxViewH_ + 1, infoLines_.Length() - 1);
    for (int i = std::max(scrollValue_ - 1, 0); i <= last; ++i) {
      const int y = 179 + INFO_LINE_H * i + touchScroll_;
      g.DrawString2(infoLines_[i], 108, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_PALE_BLUE);
    }
  }

  Array<std::string> infoLines_;
  bool hasNewIdea_ = false;
};

Ref<SubForm> SubFormFactories::CreateMeetingMenu() { return New<SubFormMeetingMenu>(); }
