/*
 * Paints one floor in layers, from the landing and floor chips through walls and object tiles to
 * the extras of the ground floor. Draw turns the camera position into two origins, one for map
 * chips and one for object tiles, and leaves early when the floor is out of view. Later passes
 * cover earlier ones, so their order decides what hides what. The speech and gauge overlays are
 * separate calls that walk the object tiles through DrawOverTiles, with the same object origin.
 */
#include "game/data/tables/company/FurnitureData.h"
#include "game/model/office/OfficeScene.h"
#include "game/model/office/Room.h"
#include "game/screens/AppData.h"
#include "resources/ResChip.h"
#include "resources/ResGame.h"

namespace office {
namespace {

// How far a floor's picture reaches from its origin
constexpr int FLOOR_REACH_UP = 105, FLOOR_REACH_DOWN = 156, GROUNDS_REACH_DOWN = 50;
/// The list of designs shows a floor further left.
constexpr int FLOOR_SELECT_SHIFT = -40;
constexpr int FALLBACK_DESK_ID = 2;

Vector2D PictureOrigin(const Room& room, int ofx, int ofy) {
  return {ofx + room.GetFloorWidthOffset() + MapChip::WIDTH / 2, ofy + room.GetFloorHeightOffset()};
}

/// The same x on every floor, whatever its width.
Vector2D ObjectOrigin(const Room& room, int ofx, int ofy) {
  // Makes up for the half tile that GetFloorWidthOffset moves left per tile of width. At width 14
  // that is 6.5 tiles left and 5 back, at width 4 it is 1.5 left and 0 back: 1.5 either way.
  const int margin = MapChip::WIDTH * (room.width_ - Room::DEFAULT_WIDTH) / 2;
  return {ofx + room.GetFloorWidthOffset() + margin, ofy + room.GetFloorHeightOffset()};
}

/// Row by row, each from its last column down.
template <class Tile, class Visit>
void ForEachFromBehind(Array<Tile>& grid, int width, Visit visit) {
  // With a width of 3 the order is 2, 1, 0, 5, 4, 3. TilePoint puts higher columns and lower rows
  // further up the screen, so nearer tiles come later and overlap those behind. The width must not
  // be 0, or the loop would not advance.
  for (int rowStart = 0; rowStart < grid.Length(); rowStart += width) {
    for (int column = width - 1; column >= 0; --column) visit(grid[rowStart + column]);
  }
}

template <class Visit>
void ForEachObjChip(Room& room, Visit visit) {
  ForEachFromBehind(room.objChips_, room.objMapWidth_, visit);
}

template <class Visit>
void ForEachMapChip(Room& room, Visit visit) {
  ForEachFromBehind(room.mapChips_, room.width_, visit);
}

// Taking the tile method as a parameter lets walls, speech and gauges share one walk. Neither
// visible_ nor the floor's place in the view is checked here.
void DrawOverTiles(Graphics& g, Room& room, int ofx, int ofy, void (ObjChip::*draw)(Graphics&, int, int)) {
  const Vector2D origin = ObjectOrigin(room, ofx, ofy);
  ForEachObjChip(room, [&](ObjChip& tile) { (tile.*draw)(g, origin.x, origin.y); });
}

bool IsFloorInView(const Room& room, int floorY) {
  // An upper floor still counts at floorY -156, where its bottom is 0, and drops out at -157; the
  // ground floor lasts until -206.
  const int bottom = floorY + FLOOR_REACH_DOWN + (room.floor_ == 0 ? GROUNDS_REACH_DOWN : 0);
  return bottom >= 0 && floorY - FLOOR_REACH_UP <= ViewSize().y;
}

void DrawLanding(Graphics& g, const Room& room, Vector2D origin) {
  const std::optional<Vector2D> door = room.GetDoorIndex();
  if (!door) return;
  // A door at (3, 1) has its anchor at (80, -11) from the origin, which puts the landing at (120,
  // -11).
  const Vector2D at = TileAnchor(origin, *door);
  if (at.y + 17 > 0 && at.y - 53 < ViewSize().y) World().resChip_->DrawSeb(g, at.x + 40, at.y, RESCHIP_SEB_LANDING);
}

/// A design with standard desks, and all places for furniture marked.
void DrawSampleTiles(Graphics& g, Room& room, Vector2D origin) {
  FurnitureData* desk = FindFurniture(FurnitureData::FLAG_INIT_DESK);
  if (!desk) desk = DataManager::GetInstance()->furnitureData_[FALLBACK_DESK_ID];
  const int x = origin.x, y = origin.y;
  // Marks and tiles alternate in a single pass here, so a mark may lie over a neighbour drawn
  // before it, unlike in DrawTiles.
  ForEachObjChip(room, [&](ObjChip& tile) {
    if (tile.type_ == ObjChip::OBJ_TYPE_DESK) {
      tile.Draw(g, x, y);
      // The desk is only painted over the tile, without PlaceObj, so the design itself stays
      // unfurnished.
      tile.Draw(g, x, y, desk, true);
    } else if (tile.type_ == ObjChip::OBJ_TYPE_BIG) {
      tile.Draw(g, x, y);
      tile.DrawInstallable(g, x, y, true);
    } else {
      tile.DrawInstallable(g, x, y, true);
      tile.Draw(g, x, y);
    }
  });
}

/// The mark of a large slot lies over its base; the other marks lie under everything.
void DrawTiles(Graphics& g, Room& room, Vector2D origin, bool showsMarks) {
  if (showsMarks) {
    // A full pass of its own, so that no mark covers a neighbouring tile. The middle of a large
    // slot has another type, so its mark is drawn here too.
    ForEachObjChip(room, [&](ObjChip& tile) {
      if (tile.type_ != ObjChip::OBJ_TYPE_BIG) tile.DrawInstallable(g, origin.x, origin.y);
    });
  }
  ForEachObjChip(room, [&](ObjChip& tile) {
    tile.Draw(g, origin.x, origin.y);
    // A large slot that already holds a piece gets no mark, which would otherwise be painted over
    // the furniture.
    if (showsMarks && tile.type_ == ObjChip::OBJ_TYPE_BIG && !tile.HasObj())
      tile.DrawInstallable(g, origin.x, origin.y);
  });
}

}  // namespace
}  // namespace office

void Room::Draw(Graphics& g, int ofx, int ofy, int drawMode) {
  // A hidden floor is still drawn in the floor-select and add-floor modes.
  if (!visible_ && (drawMode == DRAW_MODE_NORMAL || drawMode == DRAW_MODE_INSTALLABLE)) return;
  // Shifted before the origins are derived, so map chips and object tiles move together.
  if (drawMode == DRAW_MODE_FLOOR_SELECT) ofx += office::FLOOR_SELECT_SHIFT;
  const Vector2D picture = office::PictureOrigin(*this, ofx, ofy), objects = office::ObjectOrigin(*this, ofx, ofy);
  // Leaving here also skips the count at the end, so frame_ stands still while the floor is out of
  // view.
  if (!office::IsFloorInView(*this, picture.y)) return;

  office::DrawLanding(g, *this, objects);
  // All floor chips go down before the second pass, so none can cover what a neighbour's Draw
  // paints.
  office::ForEachMapChip(*this, [&](const MapChip& tile) { tile.DrawFloor(g, picture.x, picture.y); });
  office::ForEachMapChip(*this, [&](const MapChip& tile) { tile.Draw(g, picture.x, picture.y); });
  // Walls come before the object tiles, so furniture stands in front of them; the light image
  // falls in between.
  office::DrawOverTiles(g, *this, ofx, ofy, &ObjChip::DrawWall);
  if (AppData::IsDrawingPriority()) {
    g.DrawImage(office::World().resGame_->img[RESGAME_IMG_FLOOR_LIGHT], objects.x + 20, objects.y - 100);
  }
  if (drawMode == DRAW_MODE_FLOOR_SELECT) {
    office::DrawSampleTiles(g, *this, objects);
  } else {
    office::DrawTiles(g, *this, objects, drawMode == DRAW_MODE_INSTALLABLE);
  }
  if (floor_ == 0) {
    // Looked up once, so that all chips of this pass agree on day or night.
    const bool isNight = AppData::IsDark(AppData::GetHour());
    office::ForEachMapChip(*this,
                           [&](const MapChip& tile) { tile.DrawExtentionFloor(g, picture.x, picture.y, isNight); });
    DrawGrounds(g, picture);
  }
  frame_ = office::NextFrame(frame_);
}

void Room::DrawObjPreview(Graphics& g, int ix, int iy, int ofx, int ofy, FurnitureData* furnitureData) {
  const Vector2D origin = office::ObjectOrigin(*this, ofx, ofy);
  // Draws the piece as if it stood on that tile and places nothing; off the map nothing is drawn.
  if (ObjChip* tile = GetObjChip(ix, iy)) tile->Draw(g, origin.x, origin.y, furnitureData, true);
}

void Room::DrawFukidashi(Graphics& g, int ofx, int ofy) {
  office::DrawOverTiles(g, *this, ofx, ofy, &ObjChip::DrawFukidashi);
}

void Room::DrawHpGauge(Graphics& g, int ofx, int ofy) {
  office::DrawOverTiles(g, *this, ofx, ofy, &ObjChip::DrawStaffHpGauge);
}

void Room::DrawMeetingPointGauge(Graphics& g, int ofx, int ofy) {
  office::DrawOverTiles(g, *this, ofx, ofy, &ObjChip::DrawStaffMeetingPointGauge);
}

void Room::DrawUsePointGauge(Graphics& g, int ofx, int ofy) {
  // Like the other overlays, this adds no floor-select shift, so it lines up with Draw in the
  // other modes only.
  office::DrawOverTiles(g, *this, ofx, ofy, &ObjChip::DrawUsePointGauge);
}
