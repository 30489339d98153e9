#pragma once

#include "base/Array.h"
#include "framework/runtime/geometry/Location.h"

/// The four directions on a grid; y grows downward.
class Dir {
 public:
  static constexpr int UP = 0, RIGHT = 1, DOWN = 2, LEFT = 3, END = 4;
  // {x, y} for each direction
  static inline const Array<Array<int>> CELL_OFFSET{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}, VECTOR = CELL_OFFSET;
  static inline const Array<Array<int>> ISOMETRIC_OFFSET{{2, -1}, {2, 1}, {-2, 1}, {-2, -1}};

  /// One step on the grid.
  static Location GetCellOffset(int dir) { return {CELL_OFFSET[dir][0], CELL_OFFSET[dir][1], 0}; }
  /// The same step on a floor that is drawn at an angle.
  static Point GetIsometricOffset(int dir) { return {ISOMETRIC_OFFSET[dir][0], ISOMETRIC_OFFSET[dir][1], 0}; }
  /// From one cell straight to another, at any distance unless `adjacentOnly`; -1 when no direction leads there.
  static int GetDirect(int xi1, int yi1, int xi2, int yi2, bool adjacentOnly);
  static int GetDirect(const Location& from, const Location& to, bool adjacentOnly) {
    return GetDirect(from.Xi, from.Yi, to.Xi, to.Yi, adjacentOnly);
  }
};
