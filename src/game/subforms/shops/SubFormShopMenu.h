#pragma once

#include "game/subforms/SubForm.h"

/// The shop tab of the main menu.
class SubFormShopMenu final : public SubForm {
 public:
  /// The next opening has the cursor on the president's training.
  void PreselectPresident();
};
