#pragma once

#include "game/subforms/SubForm.h"

/// The staff of all floors. It owns the waiting room that is paired with it.
class SubFormStaffList final : public SubForm {
 public:
  /// Goes on with what the waiting room was doing: its StaffListMode, and the member who is being moved.
  void TakeOver(int mode, const Ref<Staff>& staff);
};
