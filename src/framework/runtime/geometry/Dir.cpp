/*
 * Finds a direction by matching the difference between two cells against the unit offsets.
 */
#include "framework/runtime/geometry/Dir.h"

#include <algorithm>

int Dir::GetDirect(int xi1, int yi1, int xi2, int yi2, bool adjacentOnly) {
  int x = xi2 - xi1, y = yi2 - yi1;
  // (3, 0) becomes (1, 0), which is RIGHT; (3, -2) becomes (1, -1), which matches nothing.
  if (!adjacentOnly) {
    x = std::clamp(x, -1, 1);
    y = std::clamp(y, -1, 1);
  }
  for (int dir = 0; dir < END; ++dir) {
    if (GetCellOffset(dir) == Location(x, y, 0)) return dir;
  }
  return -1;
}
