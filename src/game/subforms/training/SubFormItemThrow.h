#pragma once

#include "game/subforms/SubForm.h"

/// The scene in which items fly to a staff member.
class SubFormItemThrow final : public SubForm {
 public:
  bool ThrewEvolutionItems() const;
  const Array<ItemData*>& ThrownItems() const;
};
