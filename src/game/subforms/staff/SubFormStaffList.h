#pragma once

#include "game/subforms/staff/StaffGrid.h"

class SubFormSubStaffList;

/// The staff of all floors, the highest first. It owns the waiting room that is paired with it.
class SubFormStaffList final : public StaffGrid {
 public:
  SubFormStaffList(int mode, const Ref<Staff>& staff, int focus);

  /// The next opening goes straight on to the waiting room.
  void PreselectWaitingRoom() { openSubStaffList_ = true; }
  /// A member of a floor.
  void PutCursorOn(const Staff& staff);

 private:
  static constexpr int FLOOR_CARDS = COLUMNS * VISIBLE_ROWS;
  static const Style STYLE;

  void InitMode() override { InitStaffList(); }
  void UpdateMode() override { UpdateStaffList(); }
  void DrawMode(Graphics& g) override { DrawStaffList(g); }
  bool Covers(const SubForm&) const override { return mode_ == STAFF_LIST_MODE_SELECT_CHANGE_FLOOR; }
  Ref<Staff> StaffAt(int index) const override;
  bool HasDesk(int index) const override;
  void SwitchList() override;

  int FloorsNum() const;
  Room& RoomAt(int index) const;

  void InitStaffList();
  void ShowFloor(int floor);
  void WarnOfCost(int floor);

  void UpdateStaffList();
  void TakeCursorAlong();
  void EndMove();
  void ChooseCard();
  void MoveToEmptySlot();
  void Close();

  void DrawStaffList(Graphics& g);
  void DrawHeader(Graphics& g) const;
  void DrawFloorLabels(Graphics& g) const;
  void DrawPreviewHint(Graphics& g) const;

  bool openSubStaffList_ = false;
  int followedScroll_ = 0;  // the offset to which the cursor has been taken along
  Ref<SubFormSubStaffList> waitingRoom_;
};
