#pragma once

#include "game/subforms/SubForm2.h"

/// Exchanges game data with friends and strangers while it shows the connecting window.
class SubFormFriendData final : public SubForm2 {
 public:
  /// A WorkerState.
  int ThreadState() const { return threadState_; }
  /// The friend held three gifts already: none was sent.
  bool GiftRefused() const;
};
