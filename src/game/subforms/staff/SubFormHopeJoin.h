#pragma once

#include "game/subforms/SubForm.h"

/// The street on which an applicant is found.
class SubFormHopeJoin final : public SubForm {
 public:
  /// The id of the applicant's StaffData.
  int Applicant() const;
};
