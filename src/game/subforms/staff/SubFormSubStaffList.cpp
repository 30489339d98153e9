/*
 * Shows the benched staff as a grid of cards and lets the player open a member, or move one here
 * from a room. InitSubStaffList sizes the grid and restores the scroll position; each update then
 * finishes a reported move, runs the grid and handles a chosen card or the back key. The mode
 * decides what a choice does. list_ is the paired staff list, which takes over mode and member
 * when the player switches or a move ends.
 */
#include "game/subforms/staff/SubFormSubStaffList.h"

#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/model/staff/StaffMove.h"
#include "game/subforms/Screen.h"

const StaffGrid::Style SubFormSubStaffList::STYLE{.barColor = AppData::INFO_BAR_COLOR_ORANGE4,
                                                  .background = AppData::Rgb(95, 221, 231),
                                                  .innerEdge = AppData::Rgb(116, 226, 234),
                                                  .outerEdge = AppData::Rgb(23, 142, 151),
                                                  .firstCardFrame = 3,
                                                  .costIconIsFixed = true};

Ref<Staff> SubFormSubStaffList::StaffAt(int index) const { return apdat_->player_->GetSubStaff(index); }

// Hands the running mode and the member being moved to the paired list, so a move can go on there.
// If that list is gone, this screen just closes.
void SubFormSubStaffList::SwitchList() {
  if (const auto list = list_.lock()) list->TakeOver(mode_, staff_);
  Pop();
}

void SubFormSubStaffList::InitSubStaffList() {
  Player& player = *apdat_->player_;
  const bool isCrowded = player.SubStaffRoomCapacityIsOver();
  // A crowded bench gets the larger grid, so members beyond the base capacity still have a card.
  InitGrid(isCrowded ? Player::SUB_STAFFS_MAX_NUM : Player::SUB_STAFFS_BASE_MAX_NUM);
  player.AdjustSubStaffs();

  // It opens where it was left, unless those rows are gone.
  cursorPos_.y = std::min(cursorPos_.y, GetLinesNum() - 1);
  SelectAtCursor();
  // Turns the restored row into a pixel offset, negative because the content moves up: row 2 gives
  // -2 * ROW_PITCH. The clamp then fits it to the present number of rows.
  touchScroll_ = -ROW_PITCH * scrollValue_;
  ClampListScroll();
  if (isCrowded && mode_ == STAFF_LIST_MODE_BROWSE) WarnOfCrowdedBench();
}

// Updating

void SubFormSubStaffList::UpdateSubStaffList() {
  // Done first, so that a card chosen in the same frame is already handled in browse mode.
  if (TakeDialogId() == DIALOG_MOVED) EndMove();
  Animate();
  const bool isChosen = UpdateGrid();
  page_ = scrollValue_;
  if (isChosen) {
    ChooseCard();
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Close();
  }
}

// This room and its list take the place of the screens from which the move was started.
void SubFormSubStaffList::EndMove() {
  // The lock holds the list through the removals below, and is empty if the list has closed.
  const auto list = list_.lock();
  AppData::RemoveSubForm(TYPE_STAFF_MENU);
  AppData::RemoveSubForm(TYPE_STAFF_LIST, list.get());
  mode_ = STAFF_LIST_MODE_BROWSE;
  if (list) list->TakeOver(mode_, nullptr);
}

// An empty card gives a null member. As the target of a move it means a free place, while an
// occupied card means a swap. A member who is on the bench already isn't moved.
void SubFormSubStaffList::ChooseCard() {
  const Ref<Staff> staff = StaffAt(select_);
  if (mode_ == STAFF_LIST_MODE_SELECT_CHANGE_FLOOR) {
    if (!staff_->IsSubStaff()) staff ? SwapWith(staff) : MoveToBench();
  } else if (staff && mode_ != STAFF_LIST_MODE_SELECT_USE_ITEM) {
    OpenMember(staff);
  }
}

void SubFormSubStaffList::MoveToBench() {
  StaffMove move(*apdat_->player_);
  // A refused move ends here, with nothing settled or reported.
  if (!move.ToBench(staff_)) return;
  move.Settle();
  ReportMove(LT("<co=0066CC><0></co>さんを\n<co=0066CC>控え室</co>へ移動しました。", staff_->GetFullName()));
}

void SubFormSubStaffList::Close() {
  // Leaving by SwitchList skips this step and the event below.
  DropSeenMarks(apdat_->player_->subStaffs_);
  if (mode_ == STAFF_LIST_MODE_SELECT_DISMISSAL) StartEvent(EventIds::EV_FIRST_ROOM_CAPACITY_FULL);
  Pop();
}

// Drawing

void SubFormSubStaffList::DrawSubStaffList(Graphics& g) {
  DrawFrame(g);
  DrawHeader(g);
  DrawStaffListBg(g);
  AppData::DrawScrollBar(g, 213, 44, 5, 142, GetLinesNum(), VISIBLE_ROWS, scrollValue_, scrollBarAlpha_);
  DrawCards(g, numElements_);
  DrawCardCursor(g);

  // The switch button belongs to the screen in front, so it is left out while another form covers
  // this one.
  if (!AppData::IsTopForm(this)) return;
  DrawSwitchButton(g, 0);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawText(LT("開発室"), 2, 211, 76, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void SubFormSubStaffList::DrawHeader(Graphics& g) const {
  const Player& player = *apdat_->player_;
  g.SetColor(CountColor(player.SubStaffRoomCapacityIsOver()));
  g.DrawString(player.GetSubStaffsNum(false), 132, 4, Graphics::ANCHOR_RIGHT);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawString(LT("控え室"), 100, 4, Graphics::ANCHOR_RIGHT);
  g.DrawString("/", 132, 4);
  // The limit shown stays the base capacity even when the grid has been enlarged, so a crowded
  // bench reads as a count above its limit.
  g.DrawString(LT("<0>名", Player::SUB_STAFFS_BASE_MAX_NUM), 138, 4);
  if (mode_ == STAFF_LIST_MODE_SELECT_USE_ITEM) {
    g.DrawString(LT("ｱｲﾃﾑを使うｽﾀｯﾌを選択してください。"), 112, 19, Graphics::ANCHOR_CENTER);
  } else if (mode_ == STAFF_LIST_MODE_SELECT_CHANGE_FLOOR) {
    g.DrawString(LT("移動先を選んでください。"), 112, 19, Graphics::ANCHOR_CENTER);
  }
  DrawItemStock(g);
}

// The result isn't paired yet. Until PairWith is called list_ is empty, and switching merely
// closes the screen.
Ref<SubForm> SubFormFactories::CreateSubStaffList(int mode, const Ref<Staff>& moveStaff) {
  return New<SubFormSubStaffList>(mode, moveStaff);
}
