/*
 * Keeps one step per direction in two tables, indexed in the order of the constants in Dir, and
 * finds a direction by searching the first.
 */
#include "framework/runtime/Dir.h"

#include <algorithm>

#include "base/Array.h"

namespace {

const Array<Location> CELL_OFFSETS{{0, -1, 0}, {1, 0, 0}, {0, 1, 0}, {-1, 0, 0}};
const Array<Point> ISOMETRIC_OFFSETS{{2, -1, 0}, {2, 1, 0}, {-2, 1, 0}, {-2, -1, 0}};

}  // namespace

Location Dir::GetCellOffset(int dir) { return CELL_OFFSETS[dir]; }

Point Dir::GetIsometricOffset(int dir) { return ISOMETRIC_OFFSETS[dir]; }

int Dir::GetDirect(const Location& from, const Location& to, bool adjacentOnly) {
  int x = to.Xi - from.Xi, y = to.Yi - from.Yi;
  if (!adjacentOnly) {
    // An offset of (5, 0) becomes (1, 0), RIGHT; (5, 3) becomes (1, 1), which matches nothing.
    x = std::clamp(x, -1, 1);
    y = std::clamp(y, -1, 1);
  }
  for (int dir = 0; dir < END; ++dir) {
    if (CELL_OFFSETS[dir].Xi == x && CELL_OFFSETS[dir].Yi == y) return dir;
  }
  return -1;
}
