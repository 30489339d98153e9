/*
 * Draws one floor tile, the outer walls on it, and the slab edges of upper floors. DrawFloor and
 * DrawExtentionFloor split the tiles by IsInCenterBlock, so a tile with an image belongs to
 * exactly one of them. All three drawing methods place the tile through FloorTilePoint and skip
 * pictures outside the view. The tile needs its room_, which supplies the grid's size, the wall
 * image and the floor number.
 */
#include "game/model/office/MapChip.h"

#include <optional>

#include "framework/runtime/math/Graph.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/office/OfficeScene.h"
#include "resources/ResChip.h"
#include "resources/ResGame.h"

namespace office {
namespace {

/// A stretch of the walls around the ground floor's annexes. Each floor tile carries two pieces.
struct OuterWall {
  Vector2D firstTile, lastTile;
  int sprite, frame;
  int side;     // 1: the second piece stands to the right, -1: to the left
  int overlap;  // of the two pieces
};
// Both ends of a stretch are included and the table's order is the drawing order. Tiles (4, 5) and
// (8, 9) each lie in two stretches and get both walls.
constexpr std::array<OuterWall, 4> OUTER_WALLS{{
    {{4, 5}, {4, 6}, RESCHIP_SEB_GLASS_WALL, 1, 1, 0},
    {{2, 5}, {4, 5}, RESCHIP_SEB_WALL, 0, -1, 4},
    {{8, 9}, {8, 11}, RESCHIP_SEB_WALL, 1, 1, 4},
    {{7, 9}, {8, 9}, RESCHIP_SEB_GLASS_WALL, 0, -1, 0},
}};

Vector2D FloorTilePoint(const MapChip& tile, int ofx, int ofy) {
  const auto [mx, my] = tile.index_;
  // One tile along x goes 40 right and 20 up, one along y 40 right and 20 down. Tile (4, 5) lies
  // at (360, 20) from the origin.
  return {ofx + 40 * (mx + my), ofy + 20 * (my - mx)};
}

/// The block under the object tiles, and the empty column behind it.
bool IsInCenterBlock(const MapChip& tile) {
  // The block sits in the middle of the grid: when the floor is 4 tiles wider than the default,
  // its first column is 2.
  const int column = tile.index_.x - (tile.room_->width_ - Room::DEFAULT_WIDTH) / 2;
  const int row = tile.index_.y - (tile.room_->height_ - Room::DEFAULT_HEGIHT) / 2;
  return column >= 0 && column <= Room::DEFAULT_WIDTH && row >= 0 && row < Room::DEFAULT_HEGIHT;
}

void DrawFloorImage(Graphics& g, Vector2D at, int imageId) {
  const Ref<Image>& image = World().resChip_->img[imageId];
  const int height = image->GetDesignHeight();
  const Vector2D view = ViewSize();
  if (at.x + MapChip::WIDTH < 0 || at.x > view.x || at.y + MapChip::HEIGHT < 0 || at.y - height > view.y) return;
  // Images stand on the tile's lower edge, so taller ones rise above it. A height of 100 starts 61
  // pixels above the tile's point.
  g.DrawImage(image, at.x, at.y + MapChip::HEIGHT - height);
}

void DrawOuterWall(Graphics& g, Vector2D at, const OuterWall& wall, int image) {
  std::optional<BlendScope> glass;
  // Declared outside the condition so that the blending object lives until both pieces are drawn.
  // Solid walls leave it empty.
  if (wall.sprite == RESCHIP_SEB_GLASS_WALL) glass.emplace(g, Graphics::OP_ADD, 128, 127);
  const int width = World().resChip_->seb[wall.sprite]->GetSprite(wall.frame, 0).W;
  DrawChip(g, at, wall.sprite, wall.frame, image);
  // The second piece is 10 pixels lower. With a sprite 44 wide, an overlap of 4 and side -1, it
  // stands 40 to the left.
  DrawChip(g, at + Vector2D(wall.side * (width - wall.overlap), 10), wall.sprite, wall.frame, image);
}

void DrawSlabEdge(Graphics& g, Vector2D at, int edgeFrame, int shadeFrame, int shade) {
  World().resChip_->DrawSeb(g, at.x, at.y + 20, RESCHIP_SEB_SLAB_EDGE, edgeFrame);
  const BlendScope blend(g, Graphics::OP_ADD, shade, 255 - shade);
  if (blend.IsBlending()) World().resGame_->DrawSeb(g, at.x, at.y + 38, RESGAME_SEB_SLAB_SHADE, shadeFrame);
}

}  // namespace
}  // namespace office

void MapChip::DrawFloor(Graphics& g, int ofx, int ofy) const {
  if (imageId_ == -1 || !office::IsInCenterBlock(*this)) return;
  office::DrawFloorImage(g, office::FloorTilePoint(*this, ofx, ofy), imageId_);
}

void MapChip::DrawExtentionFloor(Graphics& g, int ofx, int ofy, bool isNight) const {
  if (imageId_ == -1 || office::IsInCenterBlock(*this)) return;
  const Vector2D at = office::FloorTilePoint(*this, ofx, ofy);
  // Night darkens only outdoor tiles. The walls below are drawn after this block and keep their
  // own blending.
  if (isNight && isOutdoors_) {
    const office::BlendScope dark(g, Graphics::OP_REPL, 128, 0);
    office::DrawFloorImage(g, at, imageId_);
  } else {
    office::DrawFloorImage(g, at, imageId_);
  }

  const auto [mx, my] = index_;
  for (const office::OuterWall& wall : office::OUTER_WALLS) {
    if (mx < wall.firstTile.x || mx > wall.lastTile.x || my < wall.firstTile.y || my > wall.lastTile.y) continue;
    office::DrawOuterWall(g, at + Vector2D(20, -1), wall, room_->roomData_->wallImgId_);
  }
}

void MapChip::Draw(Graphics& g, int ofx, int ofy) const {
  if (room_->floor_ == 0) return;
  const Vector2D at = office::FloorTilePoint(*this, ofx, ofy), view = office::ViewSize();
  // The edge starts 20 pixels below the tile's point and its shade hangs lower still, hence the
  // different vertical bounds from those of the floor images.
  if (at.x + WIDTH <= 0 || at.x >= view.x || at.y + 150 <= 0 || at.y + 20 >= view.y) return;

  // The shade on the floor below grows as the slab moves down the view.
  const int shade = Graph::Easing(0, 255, 120, room_->GetBottomY() / 2, -100);
  if (index_.x == 0) {
    const bool isEnd = index_.y == 0;
    office::DrawSlabEdge(g, at, isEnd ? 2 : 0, isEnd ? 0 : 2, shade);
  }
  // Not an alternative to the case above: the tile at x 0 in the last row lies on both sides and
  // draws two edges.
  if (index_.y == room_->height_ - 1) {
    const bool isEnd = index_.x == room_->width_ - 1;
    office::DrawSlabEdge(g, at, isEnd ? 3 : 1, isEnd ? 1 : 3, shade);
  }
}
