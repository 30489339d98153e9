/*
 * Converts between points of the game area and the slanted tiles of the floors, and sets the
 * limits of the zoom.
 */
#include "game/play/office/OfficeGeometry.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "game/model/office/Room.h"

namespace {

constexpr int NARROW_VIEW = 240;
constexpr int TILE_WIDTH = 40, TILE_HEIGHT = 20;
// Rows below the camera's: tile (0, 0) is drawn from the first and has its left corner in the second.
constexpr int TILE_DRAWING_ROW = 9, TILE_CORNER_ROW = 16, FLOOR_BOTTOM_ROW = 102;

}  // namespace

int OfficeGeometry::Left() const { return cameraX + viewWidth / 2 - NARROW_VIEW / 2; }

int OfficeGeometry::FloorAt(int y, int floors) const {
  // From the top floor down, and the first match wins; the ground floor takes what is left without
  // a test.
  for (int floor = floors - 1; floor > 0; --floor) {
    if (y < Room::GetFloorHeightOffset(floor) + cameraY + FLOOR_BOTTOM_ROW) return floor;
  }
  return 0;
}

Vector2D OfficeGeometry::TileAt(int x, int y, int floor) const {
  const double across = static_cast<double>(x - Left()) / TILE_WIDTH;
  const double down =
      static_cast<double>(y - Room::GetFloorHeightOffset(floor) - cameraY - TILE_CORNER_ROW) / TILE_HEIGHT;
  // With across 1.5 and down 0.25 the tile is (1, 1). Rounding down instead of towards zero keeps
  // -0.5 out of tile 0.
  return {ToInt(std::floor(across - down)), ToInt(std::floor(across + down))};
}

Vector2D OfficeGeometry::DrawingPoint(Vector2D tile) const {
  return {Left() + (tile.x + tile.y) * TILE_WIDTH / 2,
          cameraY + TILE_DRAWING_ROW + (tile.y - tile.x) * TILE_HEIGHT / 2};
}

std::array<int, 2> OfficeGeometry::ZoomRange(int viewWidth) { return {viewWidth <= NARROW_VIEW ? 60 : 75, 200}; }

// Values from 100 to 140 all give 100, and the highest, 240, gives 200.
int OfficeGeometry::ZoomOfPinch(int pinch) { return pinch > 100 ? std::max(pinch - PINCH_SCALE_PADDING, 100) : pinch; }
