/*
 * Runs through four steps: a banner that waits for a press, boxes lining up in a grid, boxes
 * opening and paying in turn, and browsing until the next press. Init sorts the boxes and copies
 * them with their texts into slots_, on which opening, paying and drawing then work. ChangeStep
 * moves between the steps and restarts their frame counter. A reward with a screen of its own
 * suspends the opening: form_ remembers that screen, and the next update reads what it brought. An
 * overflowing item box is dealt with last, after browsing.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/toolkit/ScrollList.h"
#include "game/subforms/Screen.h"
#include "game/subforms/ideas/SubFormMeeting.h"
#include "game/subforms/staff/SubFormHopeJoin.h"
#include "game/subforms/treasure/TreasureBoxes.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Opens all boxes of one kind and pays their rewards. The boxes go only when the player closes it.
class SubFormTreasureList final : public SubForm {
 public:
  SubFormTreasureList(Room* room, int kind) : SubForm(TYPE_TREASURE_LIST), room_(room), kind_(kind) {}

  // Rewards are paid while the boxes are still in the player's list, so a save made in between
  // would contain both. This turns false when UpdateBrowsing has removed the boxes, just before it
  // saves.
  bool HoldsSaves() const override { return AppData::GetInstance()->player_->GetTreasureBoxesNumAt(kind_) > 0; }
  /// The drag areas hide the whole view's, so a touch on them that hasn't scrolled counts as a tap.
  bool OnTouchEvent(const TouchEvent& e) override {
    const bool endsDrag = e.component->id == GameView::ID_CAMERA && e.type == TouchEvent::TYPE_UP;
    if (endsDrag && scrollList2_->listTouchComponentEnable_) canvas_->KeyClick(Canvas::KEY_SELECT);
    return SubForm::OnTouchEvent(e);
  }

 private:
  enum Step {
    TREASURE_LIST_STEP_BAR_SLIDE,
    TREASURE_LIST_STEP_LINE_UP,
    TREASURE_LIST_STEP_OPEN,
    TREASURE_LIST_STEP_WAIT
  };
  // text and isNew are fixed when the slot is made, so paying the first reward of a type doesn't
  // take the mark from its own box.
  struct Slot {
    TreasureBox box;
    std::string text;
    bool isNew = false;
    int openFrame = -1;  // -1: closed
    int foundId = -1;    // the applicant's row, or the meeting's idea
  };
  using Grid = TreasureGrid;

  /// By type.
  static constexpr std::array<int, Treasure::TYPE_END> TREASURE_LIST_SORT_ORDERS{1, 3, 6, 0, 2, 4, 5, 8, 7, 9};
  static constexpr int BANNER_FRAMES = 10, BOX_INTERVAL = 10, LINE_UP_PAUSE = 9;
  // From LID_FRAME on, the contents, text and new mark are drawn; from REWARD_FRAME on, the box
  // can be paid. As boxes start ten frames apart, box 0 is due for payment when box 2 is due to
  // open.
  static constexpr int LID_FRAME = 10, REWARD_FRAME = 20;  // of a box's opening
  static constexpr int BANNER_H = 65, TEXT_Y = 149, TEXT_W = 220, TEXT_ROWS = 3;

  void InitMode() override { InitTreasureList(); }
  void UpdateMode() override { UpdateTreasureList(); }
  void DrawMode(Graphics& g) override { DrawTreasureList(g); }

  // The table is indexed by type and gives a rank: type 3 has rank 0 and comes first, then type 0
  // with rank 1 and type 4 with rank 2. A type outside the table gets TYPE_END, which is above
  // every listed rank and so goes last.
  static int SortOrderOf(const TreasureBox& box) {
    const int type = box[Treasure::TREASURE_TYPE];
    return Lib::CheckLength(TREASURE_LIST_SORT_ORDERS, type) ? TREASURE_LIST_SORT_ORDERS[type] : Treasure::TYPE_END;
  }

  void InitTreasureList() {
    FastVector<TreasureBox>& boxes = apdat_->player_->GetTreasureBoxList(kind_);
    if (boxes.IsEmpty()) {
      Pop();
      return;
    }
    // This sorts the player's own list, not a copy. Boxes of equal rank keep their order because
    // the sort is stable.
    std::ranges::stable_sort(boxes.Elements(), {}, SortOrderOf);
    slots_.clear();
    for (const TreasureBox& box : boxes) slots_.push_back({box, GetTreasureText(box), IsNewTreasure(box)});

    const int count = slots_.Length();
    scrollList_ = New<::ScrollList>(1, TEXT_ROWS, count, count, 11, 4);
    scrollList2_ = New<::ScrollList>(Grid::COLUMNS, Grid::ROWS, count, count, Grid::SLOT_H, Grid::SPACE);
    ChangeStep(TREASURE_LIST_STEP_BAR_SLIDE);
  }

  void ChangeStep(Step step) {
    processStep_ = step;
    stepFrame_ = 0;
  }

  void UpdateTreasureList() {
    CommonSeb(RESCOM_SEB_COIN).Frame();
    switch (processStep_) {
      case TREASURE_LIST_STEP_BAR_SLIDE:
        return UpdateBanner();
      case TREASURE_LIST_STEP_LINE_UP:
        return UpdateLineUp();
      case TREASURE_LIST_STEP_OPEN:
        return UpdateOpening();
      case TREASURE_LIST_STEP_WAIT:
        return UpdateBrowsing();
    }
  }

  void UpdateBanner() {
    // stepFrame_ stops at 11, so the banner's easing, which is given stepFrame_ - 1, ends on 10,
    // its full length. Presses are taken from then on.
    if (stepFrame_ <= BANNER_FRAMES) {
      ++stepFrame_;
    } else if (TakeNextPress()) {
      ChangeStep(TREASURE_LIST_STEP_LINE_UP);
    }
  }

  void SelectNextBox() {
    ++select_;
    // Scrolls when the selection enters a new row below the first three: at 15, 20 and so on.
    if (select_ >= Grid::COLUMNS * Grid::ROWS && select_ % Grid::COLUMNS == 0) scrollList2_->ScrollDown();
  }

  void UpdateLineUp() {
    // select_ runs up to the number of boxes, one past the last, and then the pause is counted. It
    // has to go back to 0 because opening uses it as an index into slots_.
    if (select_ < slots_.Length()) {
      if (frame_ % BOX_INTERVAL == 0) SelectNextBox();
    } else if (++stepFrame_ >= LINE_UP_PAUSE) {
      select_ = 0;
      scrollList2_->ResetScroll();
      ChangeStep(TREASURE_LIST_STEP_OPEN);
    }
  }

  void UpdateOpening() {
    // form_ is still set from the last payment, so its screen's result is read now. Clearing it
    // first lets the test after GrantReward see only a screen opened in this update; the temporary
    // keeps the old one alive during the call.
    if (form_) NoteFind(*std::exchange(form_, nullptr));
    for (Slot& slot : slots_) {
      if (slot.openFrame != -1) ++slot.openFrame;
    }
    // At most one box is paid per update, in slot order. paidBoxes_ moves on before GrantReward
    // opens a screen, which is why NoteFind looks at the slot before it.
    if (paidBoxes_ < slots_.Length() && slots_[paidBoxes_].openFrame >= REWARD_FRAME) {
      GrantReward(slots_[paidBoxes_++].box);
      if (form_) return;
    } else if (paidBoxes_ == slots_.Length()) {
      scrollList2_->cursorX_ = select_ % Grid::COLUMNS;
      scrollList2_->cursorY_ = select_ / Grid::COLUMNS;
      return ChangeStep(TREASURE_LIST_STEP_WAIT);
    }
    if (frame_ % BOX_INTERVAL != 0) return;
    // The selection stays on the last box, so this line can run for it again ten frames later.
    // std::max starts a closed box at 0 but leaves a running count alone, which would otherwise
    // start over before reaching REWARD_FRAME.
    slots_[select_].openFrame = std::max(slots_[select_].openFrame, 0);
    if (select_ > TEXT_ROWS) scrollList_->ScrollDown();
    if (select_ < slots_.Length() - 1) SelectNextBox();
  }

  // Only an applicant, a meeting and a helper open a screen. An item that overflows the item box
  // is not handled here: UpdateBrowsing checks for it once the boxes are removed.
  void GrantReward(const TreasureBox& box) {
    Player& player = *apdat_->player_;
    const int type = box[Treasure::TREASURE_TYPE], value = box[Treasure::TREASURE_VALUE];
    CountTreasureFind(type);
    switch (type) {
      case Treasure::TYPE_MONEY:
        return player.AddMoney(value);
      case Treasure::TYPE_RESUME:
        return OpenFollowUp(CreateHopeJoin(true, false, box));
      case Treasure::TYPE_ITEM:
      case Treasure::TYPE_IDEA_PIECE:
        return player.AddItem(value);
      case Treasure::TYPE_COIN:
        player.AddCoin(value);
        return;
      case Treasure::TYPE_MEETING:
        return OpenFollowUp(CreateMeeting(0, true, 0, false, false, false));
      case Treasure::TYPE_HELPER:
        player.AddHelper(dataMan_->helperData_[value]);
        return OpenFollowUp(CreateGetHelper(dataMan_->helperData_[value]));
      case Treasure::TYPE_SPEED_DEVELOP:
        return player.ChargeSpeedDevelop(value);
      case Treasure::TYPE_MEETING_POINT:
        player.AddInspirationPoint(value, false);
        return;
      case Treasure::TYPE_SPECIAL_COMMAND:
        return player.AddReleaseOptionEvent(value, 1);
    }
  }

  void OpenFollowUp(const Ref<SubForm>& screen) {
    form_ = screen;
    Push(screen);
  }

  /// The box that was paid last shows what its screen has brought.
  void NoteFind(MyFormBase& followUp) {
    int& foundId = slots_[paidBoxes_ - 1].foundId;
    // A helper's screen matches neither type, so its foundId stays -1 and the box keeps its usual
    // picture.
    if (TypeOf(&followUp) == TYPE_MEETING) foundId = followUp.As<SubFormMeeting>().WonIdea();
    if (TypeOf(&followUp) == TYPE_HOPE_JOIN) foundId = followUp.As<SubFormHopeJoin>().Applicant();
  }

  void UpdateBrowsing() {
    scrollList_->Update();
    scrollList2_->Update();
    select_ = scrollList2_->select_;
    // In this step form_ can only be the full item box's screen, since UpdateOpening clears it
    // before it moves on.
    if (std::exchange(form_, nullptr)) return Close();
    if (!TakeNextPress()) return;

    Player& player = *apdat_->player_;
    player.RemoveAllTreasureBoxesAt(kind_);
    player.meeting_ = nullptr;
    apdat_->BitOff(AppData::FLAG_RANK_UP_GIFT_SENT);
    apdat_->AutoSave();
    isSkipDraw_ = true;
    player.ItemboxIsOverflowing() ? OpenFollowUp(CreateSubForm(TYPE_ITEM_BOX_FULL)) : Close();
  }

  void Close() {
    Pop();
    if (kind_ == Player::TREASURE_BOX_GAME_DEVELOP) AppData::AddEventForm(CreateSellingStart(room_));
  }

  void DrawTreasureList(Graphics& g) {
    if (processStep_ == TREASURE_LIST_STEP_BAR_SLIDE) {
      DrawBanner(g);
      GameView::AddTouch(GameView::ID_DLGCMD);
      return;
    }
    DrawTreasureWindow(g, 196, slots_.Length());
    DrawGrid(g);
    DrawNewMarks(g);
    DrawTexts(g);
    DrawNextMark(g, 233, 198);
    GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
  }

  void DrawBanner(Graphics& g) {
    constexpr int CONTENTS_W = 240, WHITE = AppData::DEF_COLOR_WHITE;
    AppData::SetOffsetPosCenter(g, VIEW_W, BANNER_H);
    const OriginGuard slide(g, Graph::Easing(VIEW_W, 0, BANNER_FRAMES, stepFrame_ - 1, 80), 0);
    g.FillRect(0, 0, VIEW_W, BANNER_H, AppData::Rgb(255, 173, 148));
    g.FillRect(0, 1, VIEW_W, BANNER_H - 2, AppData::Rgb(255, 247, 245));
    Lib::FillGradationRectV(g, 0, 2, VIEW_W, BANNER_H - 4, AppData::Rgb(255, 255, 246), AppData::Rgb(255, 223, 3), 2);

    const OriginGuard contents(g, (VIEW_W - CONTENTS_W) / 2, 0);
    const std::string caption = LT("宝箱発見!!"), total = LT("合計 <0>個", slots_.Length());
    g.SetColor(AppData::DEF_COLOR_BLACK);
    if (AppData::IsEn()) {
      g.DrawStringBold(caption, CONTENTS_W / 2, 20, WHITE, Graphics::ANCHOR_CENTER);
      g.DrawStringBold(total, CONTENTS_W / 2, 32, WHITE, Graphics::ANCHOR_CENTER);
    } else {
      g.DrawStringBold(caption, 37, 24, WHITE, Graphics::ANCHOR_LEFT);
      g.DrawStringBold(total, 210, 24, WHITE, Graphics::ANCHOR_RIGHT);
    }
    apdat_->player_->DrawAvatar(g, 27, 62);
    DrawTalkChara(g, 214, 62, TalkData::TYPE_OPERATOR, 0, 0);
    DrawNextMark(g, 212, BANNER_H);
  }

  void DrawGrid(Graphics& g) {
    const ::ScrollList& grid = *scrollList2_;
    const bool isBrowsing = processStep_ == TREASURE_LIST_STEP_WAIT;
    grid.DrawScrollBar(g, Grid::X + Grid::WIDTH + 6, Grid::Y);
    if (isBrowsing) grid.AddAreaTouch(g, Grid::X, Grid::Y, Grid::WIDTH);

    const ClipGuard clip(g, 0, Grid::Y - 2, 230, Grid::HEIGHT + 4);
    // At least three rows are drawn even if the boxes fill fewer, so empty slots complete the
    // window.
    for (int i = 0; i < std::max(grid.GetLinesNum(), Grid::ROWS) * Grid::COLUMNS; ++i) {
      const int x = Grid::SlotX(i), y = Grid::SlotY(i) + grid.GetScrollY();
      DrawItemBox(g, x, y, isBrowsing && i == select_);
      // Boxes beyond select_ are hidden only while lining up; opening starts again from select_ 0
      // with all boxes in place.
      if (i >= slots_.Length() || (processStep_ == TREASURE_LIST_STEP_LINE_UP && i > select_)) continue;
      DrawSlot(g, slots_[i], x, y);
      if (isBrowsing) grid.AddElementTouch(g, x, y, Grid::SLOT_W, Grid::SLOT_H, Grid::Y, Grid::HEIGHT, i);
    }
  }

  void DrawSlot(Graphics& g, const Slot& slot, int x, int y) {
    const int hop = Lib::SinCurve(2, REWARD_FRAME, slot.openFrame);
    slot.openFrame < LID_FRAME ? DrawClosedTreasure(g, slot.box, x, y - hop) : DrawContents(g, slot, x, y - hop);
    const int flash = Lib::SinCurve(255, REWARD_FRAME, slot.openFrame);
    if (flash > 0) Lib::FillRectAlpha(g, x, y, Grid::SLOT_W, Grid::SLOT_H, Lib::WHITE, flash);
  }

  void DrawContents(Graphics& g, const Slot& slot, int x, int y) {
    if (slot.foundId == -1) {
      DrawOpenTreasure(g, slot.box, x, y);
    } else if (slot.box[Treasure::TREASURE_TYPE] == Treasure::TYPE_MEETING) {
      AppData::DrawIdeaIcon(g, slot.foundId, x + 4, y + 4);
    } else {
      Staff::DrawStaff(g, x + 16, y + 30, RESHUMAN_SEB_WAIT_DOWN, slot.foundId);
    }
  }

  /// They stick out of their slots.
  void DrawNewMarks(Graphics& g) {
    // Boxes open in slot order, so the first one below LID_FRAME ends the loop. The marks are
    // drawn outside the grid's clip, so rows scrolled out of it have to be skipped here: only y
    // from 28 to 131 counts as in view.
    for (int i = 0; i < slots_.Length() && slots_[i].openFrame >= LID_FRAME; ++i) {
      const int y = Grid::SlotY(i) + scrollList2_->GetScrollY();
      const bool isInView = y >= Grid::Y && y < Grid::Y + Grid::HEIGHT;
      if (slots_[i].isNew && isInView) CommonSeb(RESCOM_SEB_NEW).Draw(g, Grid::SlotX(i) - 3, y - 7);
    }
  }

  void DrawTexts(Graphics& g) {
    const ::ScrollList& list = *scrollList_;
    const bool isBrowsing = processStep_ == TREASURE_LIST_STEP_WAIT;
    AppData::DrawInfoBar(g, -3, 142, 236, 56);
    if (isBrowsing) list.AddAreaTouch(g, 5, TEXT_Y, TEXT_W);

    const ClipGuard clip(g, 0, TEXT_Y - 1, 230, list.GetAreaHeight() + 3);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    for (int i = 0; i < slots_.Length() && slots_[i].openFrame >= LID_FRAME; ++i) {
      const int y = TEXT_Y + list.GetElementHeight() * i + list.GetScrollY();
      if (y <= TEXT_Y - list.lineHeight_ || y >= TEXT_Y + list.GetAreaHeight()) continue;
      g.DrawText(slots_[i].text, 5, y, TEXT_W, Graphics::ANCHOR_CENTER);
      if (isBrowsing) list.AddElementtouch(g, 5, y, TEXT_W, TEXT_Y, i);
    }
  }

  Room* const room_;  // for the release that follows a development's boxes
  const int kind_;
  Array<Slot> slots_;
  Step processStep_ = TREASURE_LIST_STEP_BAR_SLIDE;
  int stepFrame_ = 0;
  // Index of the next box to pay; the slots before it are paid.
  int paidBoxes_ = 0;
};

Ref<SubForm> SubFormFactories::CreateTreasureList(Room* room, int sceneId) {
  return New<SubFormTreasureList>(room, sceneId);
}
