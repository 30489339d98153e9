#pragma once

#include "framework/runtime/Location.h"

/// The four directions on a grid; y grows downward.
class Dir {
 public:
  static constexpr int UP = 0, RIGHT = 1, DOWN = 2, LEFT = 3, END = 4;

  /// One step on the grid.
  static Location GetCellOffset(int dir);
  /// The same step on a floor that is drawn at an angle.
  static Point GetIsometricOffset(int dir);
  /// From one cell straight to another, at any distance unless `adjacentOnly`; -1 when no direction leads there.
  static int GetDirect(const Location& from, const Location& to, bool adjacentOnly);
};
