#pragma once

#include "framework/runtime/geometry/Size.h"

/// Detects screen changes made by the system; touch positions are corrected for them.
class ScreenWatch {
 public:
  /// Once a frame; `frame` counts from 0.
  void Update(int frame);

  bool TouchOffset() const { return touchOffset_; }
  bool IsIllegalHiddenStatusBar() const { return illegalHiddenStatusBar_; }

 private:
  void WatchPortrait();

  int lastHeight_ = 0;
  bool touchOffset_ = false, illegalHiddenStatusBar_ = false;
  bool recordPortrait_ = true;
  Size portraitSize_ = Size::Null;
};
