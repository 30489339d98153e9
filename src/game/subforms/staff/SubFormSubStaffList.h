#pragma once

#include "game/subforms/SubForm.h"

/// The waiting room: the staff on the bench.
class SubFormSubStaffList final : public SubForm {
 public:
  /// Goes on with what the staff list was doing: its StaffListMode, and the member who is being moved.
  void TakeOver(int mode, const Ref<Staff>& staff);
};
