/*
 * Builds a floor's two grids and its staff slots from a RoomData row, and advances staff and tiles
 * on each tick. The constructor and Remodel run the same steps: map chips, object tiles, door,
 * staff slots, then the route search. The order matters, because the door needs its tile and the
 * route search takes the finished floor. Tiles live by value in objChips_ and large slots point
 * into that array, so it must not grow once they are linked.
 */
#include "game/model/office/Room.h"

#include <algorithm>

#include "framework/runtime/Log.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Astar.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Office.h"
#include "game/model/staff/Staff.h"
#include "game/screens/surfaces/GameView.h"

namespace {

constexpr int LAYOUT_CODE_FLOOR = 1;
// Images of the chip set, by layout code and by RoomData::floorImgId_
const Array<int> MAPCHIP_IMAGE_ID_ARRAY{-1, 0, 10, 11, 12, 13, 14, 15, 105, 154, 155, 156};
const Array<int> FLOOR_IMAGE_ID_ARRAY{0, 19, 20, 21, 22, 23, 82, 83, 84, 85, 95};

// clang-format off
/// The layout codes of the ground floor. Upper floors are floor throughout.
const Array<int> GROUND_LAYOUT{
    0, 0, 0, 0,  0, 0,  0, 0,  0, 0, 0, 0, 0, 0,
    0, 0, 0, 0,  0, 0,  0, 0,  0, 0, 0, 0, 0, 0,
    0, 0, 0, 0,  0, 0,  0, 0,  0, 0, 0, 0, 0, 0,
    0, 0, 0, 0,  0, 0,  0, 0,  0, 0, 0, 0, 0, 0,
    0, 0, 0, 0,  0, 0,  0, 0,  0, 0, 0, 0, 0, 0,
    2, 9, 1, 1,  1, 1,  1, 1,  1, 0, 0, 0, 0, 0,
    2, 5, 1, 1,  1, 1,  1, 1,  1, 0, 0, 0, 0, 0,
    2, 7, 6, 6, 11, 1,  1, 1,  1, 0, 0, 0, 0, 0,
    2, 2, 2, 4,  5, 1,  1, 1,  1, 0, 0, 0, 0, 0,
    2, 2, 2, 3,  7, 6, 11, 1,  1, 0, 0, 0, 0, 0,
    2, 2, 2, 3,  8, 8,  5, 1,  1, 0, 0, 0, 0, 0,
    2, 2, 2, 2,  2, 2,  5, 1,  1, 0, 0, 0, 0, 0,
    2, 2, 2, 2,  2, 2,  7, 6, 10, 0, 0, 0, 0, 0,
    2, 2, 2, 2,  2, 2,  2, 2,  2, 0, 0, 0, 0, 0};
// clang-format on

constexpr int FALLBACK_DOOR_ID = 1;

// The first row of door type wins; FALLBACK_DOOR_ID serves only when the table has none.
FurnitureData* DoorFurniture() {
  const Table<FurnitureData>& furniture = DataManager::GetInstance()->furnitureData_;
  FurnitureData* door = furniture.FindIf([](const FurnitureData* row) { return row->type_ == ObjChip::OBJ_TYPE_DOOR; });
  return door ? door : furniture[FALLBACK_DOOR_ID];
}

}  // namespace

Room::Room(int width, int height, int floor, RoomData* roomData, bool isPreview)
    : floor_(floor), roomData_(roomData), width_(width), height_(height) {
  InitMapChips(width, height, floor, roomData);
  InitObjChips(roomData);
  PlaceDoor();
  InitStaffs(roomData);
  // Comes last, so that the route search receives a floor whose tiles and door are in place.
  if (!isPreview) office::Company().astar_->AddNodeArray(this);
}

void Room::InitMapChips(int width, int height, int floor, RoomData* roomData) {
  mapChips_.clear();
  for (int my = 0; my < height; ++my) {
    for (int mx = 0; mx < width; ++mx) {
      // GROUND_LAYOUT is 14 by 14, so a ground floor must be 14 wide for its rows to line up. Tile
      // (3, 7) reads entry 3 + 7 * 14 = 101, which is code 6: outdoors, with image 14.
      const int code = floor == 0 ? GROUND_LAYOUT[mx + my * width] : LAYOUT_CODE_FLOOR;
      const bool isOutdoors = code != LAYOUT_CODE_FLOOR;
      const int image = isOutdoors ? MAPCHIP_IMAGE_ID_ARRAY[code] : FLOOR_IMAGE_ID_ARRAY[roomData->floorImgId_];
      mapChips_.emplace_back(mx, my, image, this).isOutdoors_ = isOutdoors;
    }
  }
}

void Room::InitObjChips(RoomData* roomData) {
  const Array<Array<int>>& map = roomData->objMap_;
  objMapHeight_ = map.Length();
  // The first row sets the width for the whole map, so there must be a first row, and no later row
  // may be shorter.
  objMapWidth_ = map[0].Length();
  objChips_.clear();
  for (int iy = 0; iy < objMapHeight_; ++iy) {
    for (int ix = 0; ix < objMapWidth_; ++ix) objChips_.emplace_back(ix, iy, map[iy][ix], nullptr, this);
  }
  // Waits until the array is full, because parent_ holds addresses of its elements and growth
  // could move them.
  SetupBigChipsParent();
}

void Room::InitStaffs(RoomData* roomData) {
  // After a remodel to a smaller design, members beyond its desks keep their slots.
  while (!staffs_.empty() && !staffs_.back()) staffs_.pop_back();
  // Never cuts off a member: with 6 slots, the last member in the fifth and a design of 4 desks,
  // the loop drops one slot and 5 remain. Gaps further down stay, since a slot's position is its
  // member's id_.
  staffs_.resize(std::max(staffs_.Length(), roomData->deskNum_));
}

void Room::SetupBigChipsParent() {
  for (ObjChip& center : objChips_) {
    if (center.type_ != ObjChip::OBJ_TYPE_BIG_CENTER) continue;
    // All nine tiles must lie on the map, as TileAt throws otherwise; a large slot's middle can't
    // be on the edge.
    office::ForEachOfSlot(*this, center.index_, [&](ObjChip& tile, Vector2D offset) {
      // The middle stays without a parent, so CenterOf returns the tile itself there.
      if (&tile == &center) return;
      tile.parent_ = &center;
      tile.dx_ = offset.x;
      tile.dy_ = offset.y;
    });
  }
}

void Room::PlaceDoor() {
  const auto tile = std::ranges::find(objChips_, ObjChip::OBJ_TYPE_DOOR, &ObjChip::type_);
  // Only the first door tile is considered, and one that already holds an object is left as it is.
  if (tile != objChips_.end() && !tile->HasObj()) tile->PlaceObj(DoorFurniture(), true);
}

void Room::Remodel(RoomData* roomData) {
  InitMapChips(width_, height_, floor_, roomData);
  InitObjChips(roomData);
  PlaceDoor();
  roomData_ = roomData;
  InitStaffs(roomData);
  // Must follow the new tiles and door, or routes would be planned on the old design.
  office::Company().astar_->RebuildNodeArray(this);

  // The new tiles list nobody, and old routes may lead through furniture.
  for (const Ref<Staff>& staff : staffs_) {
    if (!staff) continue;
    // GetObjChip answers null for this index, so it stands for no tile at all.
    staff->oldIndex_ = {-1, -1};
    staff->route_.clear();
  }
}

void Room::Update() {
  // Staff go before tiles, so a tile's update sees what staff did in the same tick. No update may
  // add or remove slots while this loop walks staffs_.
  for (const Ref<Staff>& staff : staffs_) {
    if (staff) staff->Update();
  }
  for (ObjChip& tile : objChips_) tile.Update();
}

void Room::UpdateFukidashi() {
  for (const Ref<Staff>& staff : staffs_) {
    if (!staff) continue;
    staff->UpdateFukidashi();
    staff->UpdateFukidashi_();
  }
}

ObjChip* Room::GetObjChip(int ix, int iy) {
  // Each axis is checked by itself: an ix equal to objMapWidth_ would otherwise land on the first
  // tile of the next row.
  if (ix < 0 || iy < 0 || ix >= objMapWidth_ || iy >= objMapHeight_) return nullptr;
  return &objChips_[ix + iy * objMapWidth_];
}

ObjChip* Room::GetObjChip(int index) { return index >= 0 && index < objChips_.Length() ? &objChips_[index] : nullptr; }

void Room::SetObjChip(int ix, int iy, ObjChip obj) {
  // The tile is overwritten in place, so pointers to it stay valid; an index off the map is
  // silently ignored.
  if (ObjChip* tile = GetObjChip(ix, iy)) *tile = std::move(obj);
}

std::optional<Vector2D> Room::GetDoorIndex() const {
  const auto tile = std::ranges::find(objChips_, ObjChip::OBJ_TYPE_DOOR, &ObjChip::type_);
  if (tile != objChips_.end()) return tile->index_;
  Log::Info("[Room.getDoor] ドアがない!");
  return std::nullopt;
}

int Room::GetFloorWidthOffset() const {
  // A floor 14 tiles wide starts 7 tiles left of the view's middle, then half a tile back: 6.5
  // tiles in all.
  return GameView::GetInstance()->GetGameWidth() / 2 - width_ * MapChip::WIDTH / 2 + MapChip::WIDTH / 2;
}

int Room::GetBottomY() const {
  // Floors stack upwards, so floor 2 starts at 2 * -180 = -360; each row of map chips then adds
  // half a chip's height.
  return GetFloorHeightOffset() + height_ * MapChip::HEIGHT / 2 + Camera::GetInstance()->GetY();
}
