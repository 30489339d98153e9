#pragma once

#include <vector>

#include "framework/runtime/geometry/Rect.h"

/// Neighbouring layers of a frame that are drawn at one depth of a scene.
struct DepthInfo {
  struct Line {
    int x1 = 0, y1 = 0, x2 = 0, y2 = 0;
    bool operator==(const Line&) const = default;
  };

  int GetLast() const { return start + length - 1; }
  /// When it is drawn at this place.
  Rect GetBoundingRect(int left, int top) const { return {left + bound.X, top + bound.Y, bound.Width, bound.Height}; }

  int start = 0, length = 0;  // layers
  int depth = 0;
  bool isDefaultDepth = true;  // no mark gives it a depth of its own
  int x = 0, y = 0;            // the point that asks the depth function
  Rect bound;
  std::vector<Line> depthLines;
};
