/*
 * Writes a floor with its tiles and staff to a save and builds it again. Values carry no names, so
 * the writing and reading methods must keep the same order and widths. Loading has two steps:
 * Deserialize reads the floor, links its parts and refuses what the rules can't work with, and
 * DeserializeFinal follows once the company can find the floor by its number. Counts of placed
 * furniture are not read from the floor but rebuilt from its tiles in that second step.
 */
#include <algorithm>

#include "game/data/SaveContext.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Astar.h"
#include "game/model/office/Office.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"

// A floor:
//   int32 width and height in floor tiles, then in object tiles; the tiles, row by row
//   int32 floor number, design id, staff count; the staff; int32 route grid id (not read), flags
// A tile:
//   int8 ix, iy, type; int16 furniture id or -1; int8 floor, parent ix and iy or -1, direction; int32 frame
//   bool active; int8 staff slot or -1; int32 flags; int16 sprite frame; int8 uses; int8 count, int16 use points

namespace {

constexpr int VERSION_FLOORS = 5;
constexpr int FLOOR_TILES_MAX = 14;
constexpr int OBJECT_TILES_MAX = 127;  // an index is stored in a signed byte

// Both limits are allowed values.
int ReadByteIn(SaveReader& in, int least, int most) {
  const int value = in.ReadByte();
  if (value < least || value > most) SaveReader::Fail("a tile with the value " + std::to_string(value));
  return value;
}

void ReadTiles(SaveReader& in, Room& room) {
  room.objMapWidth_ = in.ReadIntIn(1, OBJECT_TILES_MAX);
  room.objMapHeight_ = in.ReadIntIn(1, OBJECT_TILES_MAX);
  room.objChips_.clear();
  for (int iy = 0; iy < room.objMapHeight_; ++iy) {
    for (int ix = 0; ix < room.objMapWidth_; ++ix) {
      // The reference holds only for this round, because the next emplace_back may move the tiles.
      // That is also why a tile keeps just its parent's index until all are read.
      ObjChip& tile = room.objChips_.emplace_back(ix, iy, ObjChip::OBJ_TYPE_PASS, nullptr, &room);
      tile.Deserialize(in);
      // Deserialize has overwritten the index, so this compares the saved one with the place in
      // the row order: the second tile must say (1, 0).
      if (tile.index_ != Vector2D(ix, iy)) SaveReader::Fail("a tile out of its place");
    }
  }
}

/// What the rules and the drawing take for granted.
void CheckTiles(Room& room) {
  const Array<Array<int>>& map = room.roomData_->objMap_;
  // map[0] is reached only when the number of rows matches, and that is at least 1.
  if (map.Length() != room.objMapHeight_ || map[0].Length() != room.objMapWidth_) {
    SaveReader::Fail("a floor of another size than its design");
  }
  for (const ObjChip& tile : room.objChips_) {
    if (tile.floor_ != room.floor_) SaveReader::Fail("a tile of another floor");
    if (tile.type_ == ObjChip::OBJ_TYPE_BIG && !tile.IsChild()) SaveReader::Fail("a large slot without a centre");
    if (tile.IsChild() && tile.furnitureData_ != tile.parent_->furnitureData_) SaveReader::Fail("a torn large piece");
    // A part of a large piece is of another type than the furniture on it, so the centre's type is
    // compared instead.
    if (tile.HasObj() && tile.furnitureData_->type_ != (tile.IsChild() ? tile.parent_ : &tile)->type_) {
      SaveReader::Fail("furniture on the wrong kind of tile");
    }
  }
  if (!room.GetDoorIndex()) SaveReader::Fail("a floor without a door");
}

/// A member whose slot is taken or impossible gets the first free one.
void SeatStaff(Room& room, const Array<Ref<Staff>>& members) {
  Array<Ref<Staff>>& slots = room.staffs_;
  slots.assign(Room::STAFF_CAPACITY_MAX, nullptr);
  Array<Ref<Staff>> displaced;
  // The first to claim a slot keeps it. The others wait until everyone has been looked at, so they
  // can't take a slot that a later member rightly holds: ids 0, 2, 2 end as 0, 2, 1.
  for (const Ref<Staff>& staff : members) {
    const bool isFree = staff->id_ >= 0 && staff->id_ < slots.Length() && !slots[staff->id_];
    (isFree ? slots[staff->id_] : displaced.emplace_back()) = staff;
  }
  for (const Ref<Staff>& staff : displaced) {
    // Always finds a free slot, because ReadFloorStaff lets in no more members than there are
    // slots.
    staff->id_ = static_cast<int>(std::ranges::find(slots, Ref<Staff>()) - slots.begin());
    slots[staff->id_] = staff;
    // The desk names its owner by slot, so it has to follow the new id.
    if (ObjChip* desk = room.GetObjChip(staff->deskId_)) desk->staffId_ = staff->id_;
  }
  room.InitStaffs(room.roomData_);
}

void ReadFloorStaff(SaveReader& in, Room& room) {
  Array<Ref<Staff>> members;
  for (int count = in.ReadIntIn(0, Room::STAFF_CAPACITY_MAX); count > 0; --count) {
    const Ref<Staff>& staff = members.emplace_back(Staff::CreateStaff(-1));
    staff->Deserialize(in);
    staff->BitOff(Staff::FLAG_WAITING_ROOM);
    staff->floor_ = room.floor_;
    const ObjChip* desk = room.GetObjChip(staff->deskId_);
    // -1 means no desk. The check comes before SeatStaff, which may write an owner to that tile.
    if (staff->deskId_ != -1 && (!desk || desk->type_ != ObjChip::OBJ_TYPE_DESK)) {
      SaveReader::Fail("a member whose desk is no desk");
    }
    office::Company().Employ(staff);
  }
  SeatStaff(room, members);
}

}  // namespace

void Room::Serialize(SaveWriter& out) const {
  for (int size : {width_, height_, objMapWidth_, objMapHeight_}) out.WriteInt(size);
  for (const ObjChip& tile : objChips_) tile.Serialize(out);
  out.WriteInt(floor_);
  out.WriteRow(roomData_);
  // Only taken slots are written below, so the count has to leave out the empty ones.
  out.WriteInt(GetStaffsNum());
  for (const Ref<Staff>& staff : staffs_) {
    if (staff) staff->Serialize(out);
  }
  out.WriteInt(routeNodeArrayId_);
  out.WriteInt(flag_);
  out.RaiseVersion(VERSION_FLOORS);
}

void Room::Deserialize(SaveReader& in) {
  width_ = in.ReadIntIn(1, FLOOR_TILES_MAX);
  height_ = in.ReadIntIn(1, FLOOR_TILES_MAX);
  ReadTiles(in, *this);
  floor_ = in.ReadIntIn(0, FLOOR_MAX - 1);
  roomData_ = in.ReadRow(DataManager::GetInstance()->roomData_);
  // Must come before CheckTiles, which follows parent_ to the centre. The check in turn needs
  // floor_ and roomData_, which are saved after the tiles.
  SetupBigChipsParent();
  CheckTiles(*this);
  ReadFloorStaff(in, *this);
  // The old grid id is of no use, but its bytes must be passed or flag_ would be read from the
  // wrong place.
  in.Skip(sizeof(std::int32_t));
  flag_ = in.ReadInt();

  InitMapChips(width_, height_, floor_, roomData_);
  PlaceDoor();
  office::Company().astar_->AddNodeArray(this);
}

void Room::DeserializeFinal() {
  // Proves that the company lists this floor under its own number before anything relies on it.
  if (office::Company().GetRoom(floor_) != this) SaveReader::Fail("floors out of order");
  for (const Ref<Staff>& staff : staffs_) {
    if (staff) staff->DeserializeFinal();
  }
  for (ObjChip& tile : objChips_) tile.DeserializeFinal();
}

void ObjChip::Serialize(SaveWriter& out) const {
  const Vector2D parent = parent_ ? parent_->index_ : Vector2D(-1, -1);
  for (int value : {index_.x, index_.y, type_}) out.WriteByte(value);
  out.WriteShort(HasObj() ? furnitureData_->id_ : -1);
  for (int value : {floor_, parent.x, parent.y, direction_}) out.WriteByte(value);
  out.WriteInt(frame_);
  out.WriteBool(active_);
  out.WriteByte(staffId_);
  out.WriteInt(flag_);
  out.WriteShort(sebFrame_);
  out.WriteByte(useNum_);
  out.WriteByte(usePoint_.Length());
  for (int points : usePoint_) out.WriteShort(points);
}

void ObjChip::Deserialize(SaveReader& in) {
  const Table<FurnitureData>& furniture = DataManager::GetInstance()->furnitureData_;
  index_.x = in.ReadByte();
  index_.y = in.ReadByte();
  type_ = ReadByteIn(in, OBJ_TYPE_PASS, OBJ_TYPE_OUTDOOR);
  const int furnitureId = in.ReadShort();
  furnitureData_ = furnitureId == -1 ? nullptr : furniture[SaveReader::CheckId(furniture, furnitureId)];
  floor_ = in.ReadByte();
  const int parentX = in.ReadByte();
  const int parentY = in.ReadByte();
  // A single -1 is enough to mean no parent.
  if (parentX != -1 && parentY != -1) parentIndex_.emplace(parentX, parentY);
  direction_ = ReadByteIn(in, DIRECTION_RIGHT, DIRECTION_DOWN);
  // Stops one short of the largest int, so that the next count up can't overflow.
  frame_ = in.ReadIntIn(0, std::numeric_limits<int>::max() - 1);
  active_ = in.ReadBool();
  staffId_ = ReadByteIn(in, -1, Room::STAFF_CAPACITY_MAX - 1);
  flag_ = in.ReadInt();
  sebFrame_ = std::max<int>(in.ReadShort(), 0);
  useNum_ = ReadByteIn(in, 0, USE_NUM_MAX);
  // At least USE_POINT_END entries, so that each index below it exists; the upper limit is what
  // the signed length byte can hold.
  usePoint_ = Array<int>(ReadByteIn(in, USE_POINT_END, std::numeric_limits<std::int8_t>::max()));
  for (int& points : usePoint_) points = in.ReadShort();
}

void ObjChip::DeserializeFinal() {
  // Parts with a parent are passed over, so a large piece counts once.
  if (HasObj() && !parentIndex_) furnitureData_->PlusNum();
}
