#pragma once

#include "game/subforms/SubForm.h"

/// What a staff member still needs to evolve; it pages through the floor.
class SubFormEvolutionItemDialog final : public SubForm {
 public:
  Ref<Staff> ShownStaff() const;
};
