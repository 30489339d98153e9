#pragma once

#include "game/subforms/SubForm.h"

/// One staff member in full; also where members gain experience, are hired and are dismissed.
class SubFormStaffStatus final : public SubForm {
 public:
  /// It shows an applicant.
  bool IsHiring() const;
};
