#pragma once

#include "game/subforms/SubForm.h"

/// The choices for a new game. The result is 1 when the player confirmed them, 0 for back.
class SubFormStartGame final : public SubForm {
 public:
  const std::string& CompanyName() const;
  /// The id of an IdeaData.
  int FirstGenre() const;
  const Array<Ref<Staff>>& FirstStaff() const;
};
