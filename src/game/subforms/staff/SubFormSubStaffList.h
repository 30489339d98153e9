/*
 * Declares the bench screen on top of StaffGrid: StaffAt supplies the member behind a card,
 * SwitchList leads back to the paired staff list, and the mode hooks forward to the private
 * methods.
 */
#pragma once

#include <memory>

#include "game/subforms/staff/StaffGrid.h"

/// The waiting room: the staff on the bench.
class SubFormSubStaffList final : public StaffGrid {
 public:
  SubFormSubStaffList(int mode, const Ref<Staff>& moveStaff) : StaffGrid(TYPE_SUB_STAFF_LIST, STYLE, mode, moveStaff) {}

  /// The staff list that opens it.
  void PairWith(std::weak_ptr<StaffGrid> list) { list_ = std::move(list); }

 private:
  static const Style STYLE;

  void InitMode() override { InitSubStaffList(); }
  void UpdateMode() override { UpdateSubStaffList(); }
  void DrawMode(Graphics& g) override { DrawSubStaffList(g); }
  Ref<Staff> StaffAt(int index) const override;
  void SwitchList() override;

  void InitSubStaffList();

  void UpdateSubStaffList();
  void EndMove();
  void ChooseCard();
  void MoveToBench();
  void Close();

  void DrawSubStaffList(Graphics& g);
  void DrawHeader(Graphics& g) const;

  // Weak, so the pairing doesn't keep a closed list alive; it has to be locked and checked before
  // use.
  std::weak_ptr<StaffGrid> list_;
};
