#pragma once

#include "game/data/World.h"
#include "game/model/office/Room.h"

/// What the sources of floors and tiles share.
namespace office {

using world::Company;
using world::World;

/// The first furniture row with that flag, or null.
FurnitureData* FindFurniture(int flag);

/// Where a tile's sprites and effects are measured from, in room-local pixels.
constexpr Vector2D TilePoint(Vector2D index) { return {20 * (index.x + index.y), 10 * (index.y - index.x)}; }

/// The middle tile of a large slot; any other tile is its own.
inline ObjChip& CenterOf(ObjChip& tile) { return tile.parent_ ? *tile.parent_ : tile; }
inline bool IsLargeSlot(const ObjChip& tile) {
  return tile.type_ == ObjChip::OBJ_TYPE_BIG || tile.type_ == ObjChip::OBJ_TYPE_BIG_CENTER;
}
/// From the middle of a large slot to the tile on which staff use its piece.
constexpr Vector2D LARGE_USE_OFFSET{-1, 0};

/// Throws when the map has no such tile.
ObjChip& TileAt(Room& room, Vector2D index);

/// Calls `visit(tile, offset)` for the nine tiles around and at `center`, row by row.
template <class Visit>
void ForEachOfSlot(Room& room, Vector2D center, Visit visit) {
  for (int dy = -1; dy <= 1; ++dy) {
    for (int dx = -1; dx <= 1; ++dx) visit(TileAt(room, center + Vector2D(dx, dy)), Vector2D(dx, dy));
  }
}

// Positions in ObjChip::workFloat_, workInt_ and paintInfo_
constexpr int WORK_PHASE = 0, WORK_X = 1, WORK_HEIGHT = 2, WORK_SPEED = 3, WORK_TIME = 4, WORK_DELAY = 5;
constexpr int WORK_DOOR_OPENNESS = WORK_TIME;
constexpr int WORK_ACTION_TICKS = 1;
constexpr int PAINT_X = 0, PAINT_Y = 1, PAINT_HIGHLIGHT = 2;

constexpr int ROCKET_BURN_TICKS = 10;
/// Furniture rows: the mushroom log, and what use makes of it.
constexpr int YOUNG_LOG_ID = 78, GROWN_LOG_ID = 87;

/// For counters that run for ever.
constexpr int NextFrame(int frame) { return (frame + 1) % std::numeric_limits<int>::max(); }

}  // namespace office
