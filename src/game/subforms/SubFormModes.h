#pragma once

#include "base/Ref.h"

class SubForm;

/// A row of the table of all modes.
struct SubFormMode {
  /// Makes the screen with 0, false and null for its arguments.
  using Maker = Ref<SubForm>();

  /// Throws ArgumentOutOfRangeException for a number that is no mode.
  static const SubFormMode& Of(int type);

  int type;
  Maker* maker;  // null: the mode has no screen of its own
  int leftLabel, rightLabel;
  int flags = 0;  // SubForm::ModeFlag
};
