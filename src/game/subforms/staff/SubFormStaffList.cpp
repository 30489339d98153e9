/*
 * Shows the staff of the company's floors as one long grid of cards, in which a floor takes
 * FLOOR_CARDS places and the highest floor comes first. A card's index therefore yields both room
 * and desk, and the cursor, the scroll offset and the floor in the header have to be kept in step.
 * What choosing a card does depends on the mode: it opens the member, or moves or swaps the one
 * being relocated. Opening and closing also check the cost limits, and a paired second list,
 * created on the first Init, shows the waiting room.
 */
#include "game/subforms/staff/SubFormStaffList.h"

#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/model/staff/StaffMove.h"
#include "game/play/office/GameForm.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/staff/SubFormSubStaffList.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

const StaffGrid::Style SubFormStaffList::STYLE{.barColor = AppData::INFO_BAR_COLOR_BLUE,
                                               .background = AppData::Rgb(225, 225, 225),
                                               .innerEdge = AppData::Rgb(241, 241, 241),
                                               .outerEdge = AppData::Rgb(123, 123, 123),
                                               .firstCardFrame = 0,
                                               .costIconIsFixed = false};

SubFormStaffList::SubFormStaffList(int mode, const Ref<Staff>& staff, int focus)
    : StaffGrid(TYPE_STAFF_LIST, STYLE, mode, staff) {
  focus_ = focus;
}

int SubFormStaffList::FloorsNum() const { return apdat_->player_->GetRoomsNum(); }

Room& SubFormStaffList::RoomAt(int index) const {
  // Blocks count from the top, rooms from the bottom: with 3 floors, indexes below FLOOR_CARDS
  // give rooms_[2] and the last block gives rooms_[0]. An index past the last block would make the
  // subscript negative.
  return *apdat_->player_->rooms_[FloorsNum() - 1 - index / FLOOR_CARDS];
}

Ref<Staff> SubFormStaffList::StaffAt(int index) const { return RoomAt(index).GetStaff(index % FLOOR_CARDS); }

// The grid reserves FLOOR_CARDS places for a floor whatever its capacity, so places beyond the
// capacity have no desk.
bool SubFormStaffList::HasDesk(int index) const { return index % FLOOR_CARDS < RoomAt(index).GetStaffsCapacity(); }

// Opening

void SubFormStaffList::InitStaffList() {
  InitGrid(FloorsNum() * FLOOR_CARDS);
  // The office's cursor floor counts only while the office form is on the stack; otherwise the
  // list starts at the highest floor.
  const bool hasOffice = formMan_->GetFormIndex(*apdat_->frmGame_) != -1;
  ShowFloor(hasOffice ? apdat_->frmGame_->GetCursorFloor() : FloorsNum() - 1);
  // Made once, so a repeated Init keeps the same partner. The pairing needs shared_from_this,
  // which doesn't work in a constructor, where no Ref owns the list yet.
  if (!waitingRoom_) {
    waitingRoom_ = RefCast<SubFormSubStaffList>(CreateSubStaffList(STAFF_LIST_MODE_BROWSE));
    waitingRoom_->PairWith(std::static_pointer_cast<StaffGrid>(shared_from_this()));
  }
  // What follows opens further screens, so it waits until the list itself is on the stack.
  if (formMan_->GetFormIndex(*this) == -1) return;  // the menu only prepares its tab

  if (mode_ == STAFF_LIST_MODE_SELECT_DISMISSAL && staff_) {
    StartEvent(EventIds::EV_STAFF_CAPACITY_OVER, staff_->GetFullName());
  }
  // The warning goes before the waiting room. Returning here leaves openSubStaffList_ set for a
  // later Init.
  if (const int floor = apdat_->player_->SearchCostOverRoom(); floor != -1) return WarnOfCost(floor);
  if (std::exchange(openSubStaffList_, false)) SwitchList();
}

void SubFormStaffList::ShowFloor(int floor) {
  page_ = std::clamp(floor, 0, FloorsNum() - 1);
  // Rows above the floor's block: with 3 floors, floor 2 starts at row 0 and floor 0 at 2 *
  // VISIBLE_ROWS.
  scrollValue_ = (FloorsNum() - 1 - page_) * VISIBLE_ROWS;
  cursorPos_ = {0, scrollValue_};
  SelectAtCursor();
  // Pixel offset of the rows, zero or negative. At row 0 the formula gives 1, which the minimum
  // cuts to 0.
  touchScroll_ = std::min(0, 1 - ROW_PITCH * scrollValue_);
}

void SubFormStaffList::PutCursorOn(const Staff& staff) {
  ShowFloor(staff.GetFloor());
  // ShowFloor has put the cursor on the floor's first card, and here id_ serves as the desk's
  // index on that floor: COLUMNS + 1 means one column right and one row down.
  cursorPos_ = cursorPos_ + Vector2D(staff.id_ % COLUMNS, staff.id_ / COLUMNS);
  SelectAtCursor();
}

void SubFormStaffList::WarnOfCost(int floor) {
  Push(LT("<0>階の最大コストを超えています。\nメンバー変更してください。", floor + 1));
}

void SubFormStaffList::SwitchList() {
  // The waiting room has to know the mode and the member before it is pushed, so that it carries
  // on the same task.
  waitingRoom_->TakeOver(mode_, staff_);
  Push(waitingRoom_);
  formMan_->DrawAllForms();
}

// Updating

void SubFormStaffList::UpdateStaffList() {
  // Goes first because it resets the mode that ChooseCard and Close read further down.
  if (TakeDialogId() == DIALOG_MOVED) EndMove();
  Animate();
  const bool isChosen = UpdateGrid();
  // The exchange stores the new offset and compares the old one with it, so the cursor is taken
  // along only after a scroll. When a card is chosen it isn't evaluated, and the scroll stays
  // pending until the next update.
  if (!isChosen && std::exchange(followedScroll_, touchScroll_) != touchScroll_) TakeCursorAlong();
  // Here page_ holds a floor number, not a count of blocks from the top; the list of states gets
  // it as its floor.
  page_ = RoomAt(select_).floor_;
  if (isChosen) {
    ChooseCard();
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Close();
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_STATE)) {
    Push(CreateStaffStateList(page_, 0, false));
  }
}

// The header and the list of states tell of the cursor's floor, so it must be the one in sight.
void SubFormStaffList::TakeCursorAlong() {
  // Rounds to the nearest row. If the pitch were 40, an offset of -99 would give row 2 and -100
  // row 3.
  const int topRow = (ROW_PITCH / 2 - touchScroll_) / ROW_PITCH;
  cursorPos_.y = std::clamp(cursorPos_.y, topRow, topRow + VISIBLE_ROWS - 1);
  SelectAtCursor();
}

// This list takes the place of the screens from which the move was started.
void SubFormStaffList::EndMove() {
  AppData::RemoveSubForm(TYPE_STAFF_MENU);
  AppData::RemoveSubForm(TYPE_SUB_STAFF_LIST);
  AppData::RemoveSubForm(TYPE_STAFF_LIST, this);
  // Cards open members again, and Close makes its checks again.
  mode_ = STAFF_LIST_MODE_BROWSE;
}

// A member whom a remodelling has left without a desk can still be chosen.
void SubFormStaffList::ChooseCard() {
  const Ref<Staff> staff = StaffAt(select_);
  if (mode_ != STAFF_LIST_MODE_SELECT_CHANGE_FLOOR) {
    if (staff) OpenMember(staff);
  } else if (!staff) {
    // An empty card counts as a target only where there is a desk; choosing the member's own card
    // does nothing.
    if (HasDesk(select_)) MoveToEmptySlot();
  } else if (staff != staff_) {
    AppData::RemoveSubForm(TYPE_STAFF_MENU);
    SwapWith(staff);
  }
}

void SubFormStaffList::MoveToEmptySlot() {
  Room& room = RoomAt(select_);
  StaffMove move(*apdat_->player_);
  // A full room ends the test before ToFloor is tried. On failure the mode stays as it is, so
  // another desk can be chosen.
  if (!room.ThereIsEmptyDesk() || !move.ToFloor(staff_, room, select_ % FLOOR_CARDS)) {
    Push(LT("【全ての部屋の机の数を12個にすればいけそうです】机の空きがありません。"));
    return;
  }
  move.Settle();
  AppData::RemoveSubForm(TYPE_STAFF_MENU);
  ReportMove(LT("<co=0066CC><0></co>さんを\n<co=0066CC><1>階</co>へ移動しました。",
                staff_->GetFullName() + "\t" + std::to_string(room.floor_ + 1)));
}

void SubFormStaffList::Close() {
  if (mode_ == STAFF_LIST_MODE_BROWSE) {
    // Browsing can't be left while a room exceeds its cost or the bench its capacity. The first
    // check also brings the offending floor into sight. The other modes skip both.
    if (const int floor = apdat_->CheckRoomCostOver(); floor != -1) {
      ShowFloor(floor);
      return WarnOfCost(floor);
    }
    if (apdat_->player_->SubStaffRoomCapacityIsOver()) return WarnOfCrowdedBench();
    formMan_->menuForm_->SelectDevelopMenu();
  } else if (mode_ == STAFF_LIST_MODE_SELECT_DISMISSAL) {
    StartEvent(EventIds::EV_FIRST_ROOM_CAPACITY_FULL);
  }
  DropSeenMarks(RoomAt(select_).staffs_);
  Pop();
}

// Drawing. A tab slides in before its Init runs, so the number of floors is always asked anew.

void SubFormStaffList::DrawStaffList(Graphics& g) {
  DrawFrame(g);
  DrawHeader(g);
  DrawStaffListBg(g);
  AppData::DrawScrollBar(g, 213, 44, 5, 142, FloorsNum() * VISIBLE_ROWS - 2, 1, scrollValue_, scrollBarAlpha_);
  DrawCards(g, FloorsNum() * FLOOR_CARDS);
  DrawFloorLabels(g);
  DrawCardCursor(g);
  if (isPreview_) DrawPreviewHint(g);

  // The way to the waiting room and the number of its members are drawn only while no other form
  // covers the list.
  if (!AppData::IsTopForm(this)) return;
  DrawSwitchButton(g, 144);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawText(LT("控え室"), 146, 211, 76, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  AppData::DrawPickupNumber(g, 201, 193, AppData::BADGE_PLAIN, apdat_->player_->GetSubStaffsNum(false), true);
}

void SubFormStaffList::DrawHeader(Graphics& g) const {
  constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  const Room& room = RoomAt(select_);
  // The tabs separate the values for <0> to <3>.
  const std::string title = LT("<0>   <1>階   <2>/<3>名", LT("スタッフ") + "\t" + std::to_string(room.floor_ + 1) +
                                                              "\t" + std::to_string(room.GetStaffsNum()) + "\t" +
                                                              std::to_string(room.GetStaffsCapacity()));
  g.SetColor(AppData::DEF_COLOR_WHITE);
  if (mode_ == STAFF_LIST_MODE_SELECT_USE_ITEM) {
    return Lib::DrawString2(g, title + "\n" + LT("ｱｲﾃﾑを使うｽﾀｯﾌを選択してください"), -3, -3, 230, 39, CENTERED, 4);
  }
  Lib::DrawString2(g, title, -3, -8, 230, 39, CENTERED, 4);
  if (mode_ == STAFF_LIST_MODE_SELECT_CHANGE_FLOOR)
    g.DrawString(LT("移動先を選んで下さい"), 219, 20, Graphics::ANCHOR_RIGHT);
  DrawItemStock(g);

  g.DrawString(LT("ｺｽﾄ"), 5, 20);
  g.DrawString("/", 47, 20);
  g.DrawString(room.GetCostMax(), 71, 20, Graphics::ANCHOR_RIGHT);
  // A cost equal to the maximum is still within the limit. The number ends at 46, just before the
  // slash, and grows to the left.
  g.SetColor(CountColor(room.GetTotalCost() > room.GetCostMax()));
  g.DrawString(room.GetTotalCost(), 46, 20, Graphics::ANCHOR_RIGHT);
}

void SubFormStaffList::DrawFloorLabels(Graphics& g) const {
  const ClipGuard clip(g, 0, LIST_Y - 1, 224, LIST_H + 2);
  // Block 0 is the highest floor, hence the reversed label number, as in RoomAt.
  for (int block = 0; block < FloorsNum(); ++block) {
    apdat_->resCom_->DrawSeb(g, 0, LIST_Y + touchScroll_ + ROW_PITCH * VISIBLE_ROWS * block,
                             RESCOM_SEB_STAFF_LIST_FLOOR, FloorsNum() - 1 - block);
  }
}

void SubFormStaffList::DrawPreviewHint(Graphics& g) const {
  DrawBox(g, -2, 98, 228, 32, AppData::DEF_COLOR_WHITE, AppData::DEF_COLOR_AQUA);
  g.DrawString(LT("タッチでスタッフを確認"), 112, 114, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
               AppData::DEF_COLOR_WHITE);
  const AbsoluteOriginGuard origin(g, 0, 0);
  formMan_->menuForm_->DrawMainMenu(g);
  GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
}

Ref<SubForm> SubFormFactories::CreateStaffList(int mode, const Ref<Staff>& staff, int focus) {
  return New<SubFormStaffList>(mode, staff, focus);
}
