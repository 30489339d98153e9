#pragma once

#include "framework/runtime/Rect.h"

class Graphics;

/// The profiler's rows over a screen, for developers: what the parts of a frame took, and the device's memory.
class ProfilerOverlay {
 public:
  /// In pixels. Drawing it isn't measured.
  static void Draw(Graphics& g, const Rect& area);
};
