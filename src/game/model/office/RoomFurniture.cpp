/*
 * Places and removes furniture on a floor's tiles and answers questions about what stands there.
 * Changes begin with a check that leaves the tiles alone (TryPlace, TryDestroy), and the acting
 * method goes on only if that check allows it. A large piece lies on several tiles that share one
 * furniture row, so it is written to or cleared from its whole slot together. The searches and
 * counts scan objChips_ in order, and they differ in two ways that matter to callers: whether a
 * large piece counts once, and whether a piece still in its box counts.
 */
#include <algorithm>

#include "framework/runtime/Log.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/office/Office.h"
#include "game/model/office/Room.h"

namespace {

constexpr int MUSHROOM_DESK_ID = 10;

/// A large piece counts once, at its centre.
bool HoldsWholePiece(const ObjChip& tile) { return tile.HasObj() && !tile.IsChild(); }

// The flag is looked up on the desk already standing there, not on the new one. That desk must
// also be unpacked and of another row, so putting the same desk on top of itself is refused.
bool IsDeskUpgrade(const ObjChip& tile, const FurnitureData* desk) {
  return tile.type_ == ObjChip::OBJ_TYPE_DESK && tile.HasObj() && tile.HasInstalled() &&
         tile.furnitureData_->Check(FurnitureData::FLAG_OVERRIDE) && tile.furnitureData_ != desk;
}

template <class Test>
int CountTiles(const Room& room, Test test) {
  return static_cast<int>(std::ranges::count_if(room.objChips_, test));
}

template <class Test>
ObjChip* FindTile(Room& room, Test test) {
  const auto found = std::ranges::find_if(room.objChips_, test);
  return found == room.objChips_.end() ? nullptr : &*found;
}

/// Null when no tile passes.
template <class Test>
ObjChip* DrawTileByLot(Room& room, FastVector<ObjChip*>& candidates, Test test) {
  candidates.RemoveAllElementsKeep();
  for (ObjChip& tile : room.objChips_) {
    if (test(tile)) candidates.AddElement(&tile);
  }
  // Leaves before the draw, so Random is not asked to choose among zero tiles.
  if (candidates.IsEmpty()) return nullptr;
  const int drawn = GameWorld::Random(candidates.Size());
  return candidates.ElementAt(drawn);
}

/// Counts what is still in its box, too: else an exchange would leave the floor over its limit until it is unpacked.
int SumOverFurniture(const Room& room, int FurnitureData::*value) {
  int sum = 0;
  for (const ObjChip& tile : room.objChips_) {
    if (HoldsWholePiece(tile)) sum += tile.furnitureData_->*value;
  }
  return sum;
}

}  // namespace

// The tile's type must equal the piece's in both modes. A plain placement wants a bare tile or a
// desk that may be upgraded. A replacement wants an unpacked piece to swap out, or a bare tile
// that is not a desk place.
bool Room::TryPlace(int ix, int iy, FurnitureData* furnitureData, bool isReplacement) {
  const ObjChip* tile = GetObjChip(ix, iy);
  if (!tile || tile->type_ != furnitureData->type_) return false;
  if (!isReplacement) return !tile->HasObj() || IsDeskUpgrade(*tile, furnitureData);
  return tile->HasObj() ? tile->HasInstalled() : tile->type_ != ObjChip::OBJ_TYPE_DESK;
}

bool Room::PlaceObj(int ix, int iy, FurnitureData* furnitureData, bool immediately) {
  if (!TryPlace(ix, iy, furnitureData)) return false;
  ObjChip& tile = *GetObjChip(ix, iy);
  if (tile.HasObj()) {
    // Must come before the tile takes the new piece, because the count is given back through the
    // row the tile still points to.
    tile.furnitureData_->MinusNum();
    tile.PlaceObj(furnitureData, immediately);
    tile.AddExplosionEffect();
  } else if (tile.type_ == ObjChip::OBJ_TYPE_BIG_CENTER) {
    // Each part of the slot gets the same row; CheckTiles in RoomSave.cpp refuses a save in which
    // a part differs from its centre.
    office::ForEachOfSlot(*this, tile.index_,
                          [&](ObjChip& part, Vector2D) { part.PlaceObj(furnitureData, immediately); });
  } else {
    tile.PlaceObj(furnitureData, immediately);
  }
  return true;
}

// Fills bare desk tiles in tile order and stops quietly when they run out, so fewer than `num`
// desks may appear and the caller isn't told.
void Room::PlaceDesk(int num) {
  FurnitureData* desk = office::FindFurniture(FurnitureData::FLAG_INIT_DESK);
  if (!desk) throw InvalidOperationException("the furniture table has no standard desk");
  for (int placed = 0; placed < num; ++placed) {
    ObjChip* tile = GetEmptyObjTypeOf(ObjChip::OBJ_TYPE_DESK);
    if (!tile) return;
    tile->PlaceObj(desk, true);
  }
}

// The order of the tests decides which reason is reported: a piece that is in use and also raises
// the stock limit answers USED_BY_STAFF. Desks are never reported as holding stock.
int Room::TryDestroy(int ix, int iy) {
  const ObjChip* tile = GetObjChip(ix, iy);
  if (!tile || tile->type_ == ObjChip::OBJ_TYPE_DOOR) return DESTROY_RESULT_FAILED;
  if (tile->IsUsedByStaff()) return DESTROY_RESULT_USED_BY_STAFF;
  if (!tile->HasObj()) return DESTROY_RESULT_FAILED;
  const bool holdsStock = tile->type_ != ObjChip::OBJ_TYPE_DESK && tile->furnitureData_->stockMaxUpValue_ > 0;
  return holdsStock ? DESTROY_RESULT_STOCK : DESTROY_RESULT_OK;
}

// `force` overrides the in-use and stock answers but not FAILED. The result of the check is
// returned even after a forced removal, so a value other than OK doesn't mean that the piece is
// still there.
int Room::DestroyObj(int ix, int iy, bool force) {
  const int result = TryDestroy(ix, iy);
  if (result == DESTROY_RESULT_FAILED || (result != DESTROY_RESULT_OK && !force)) return result;
  ObjChip& tile = *GetObjChip(ix, iy);
  // Any tile of a large piece may be given; the centre is looked up from it and the whole slot is
  // cleared.
  if (office::IsLargeSlot(tile)) {
    office::ForEachOfSlot(*this, office::CenterOf(tile).index_, [](ObjChip& part, Vector2D) { part.RemoveObj(); });
  } else {
    tile.RemoveObj();
  }
  office::World().ReserveAutoSave();
  return result;
}

bool Room::TryReplacePickUp(int ix, int iy) {
  const ObjChip* tile = GetObjChip(ix, iy);
  return tile && tile->type_ != ObjChip::OBJ_TYPE_DOOR && tile->HasObj();
}

// Asks no TryDestroy, so doors and pieces in use go too, and reserves no autosave.
void Room::RemoveAllFurnitures() {
  for (ObjChip& tile : objChips_) {
    if (tile.HasObj()) tile.RemoveObj(false);
  }
}

void Room::AddExplosionEffect(int xi, int yi) {
  const ObjChip& tile = office::TileAt(*this, {xi, yi});
  tile.AddExplosionEffect();
  // A part of a large piece sets off a second explosion, one tile before the centre on both axes:
  // with the centre at (5, 5) that is (4, 4).
  if (tile.IsChild()) office::TileAt(*this, tile.parent_->index_ + Vector2D(-1, -1)).AddExplosionEffect();
}

// The tile must have furniture but no owner, and -1 stands for no owner. A desk still in its box
// will do.
ObjChip* Room::GetStaffEmptyObjTypeOf(int type) {
  ObjChip* found = FindTile(
      *this, [type](const ObjChip& tile) { return tile.type_ == type && tile.HasObj() && tile.staffId_ == -1; });
  if (!found) Log::Info("[ObjChip.getStaffEmptyObjTypeOf] 空いている机がない");
  return found;
}

ObjChip* Room::GetEmptyObjTypeOf(int type) {
  return FindTile(*this, [type](const ObjChip& tile) { return tile.type_ == type && !tile.HasObj(); });
}

FastVector<ObjChip*> Room::GetEmptyObjChipList(int type) {
  FastVector<ObjChip*> tiles;
  for (ObjChip& tile : objChips_) {
    if (tile.type_ == type && !tile.HasObj()) tiles.AddElement(&tile);
  }
  return tiles;
}

ObjChip* Room::GetRandomEmptyChip() {
  // The outdoors and the places along the walls can be empty too, but nobody strolls there.
  return DrawTileByLot(*this, work_, [](const ObjChip& tile) { return tile.type_ == ObjChip::OBJ_TYPE_PASS; });
}

// Passage tiles must be fit as a goal for a talk; for other types the piece must be unpacked.
ObjChip* Room::GetRandomObjChipTypeOf(int type) {
  ObjChip* drawn = DrawTileByLot(*this, work_, [type](const ObjChip& tile) {
    if (tile.type_ != type) return false;
    return type == ObjChip::OBJ_TYPE_PASS ? tile.IsCanSetToTalkGoal() : tile.HasObj() && tile.HasInstalled();
  });
  // The lot falls on the centre, but the tile handed back lies LARGE_USE_OFFSET away from it.
  if (drawn && type == ObjChip::OBJ_TYPE_BIG_CENTER) return GetObjChip(drawn->index_ + office::LARGE_USE_OFFSET);
  return drawn;
}

std::optional<Vector2D> Room::GetRandomIndex() const {
  Array<Vector2D> free;
  for (const ObjChip& tile : objChips_) {
    if (!tile.HasObj()) free.push_back(tile.index_);
  }
  if (free.empty()) {
    Log::Info("[Room.getRandomIndex] いける場所がない");
    return std::nullopt;
  }
  const int drawn = GameWorld::Random(free.Length());
  return free[drawn];
}

// Gives the tile next to the piece on the side it faces. An index off the map is logged but still
// returned: a piece at (0, 3) with the direction (-1, 0) gives (-1, 3).
Vector2D Room::GetIndexToUseEquipment(const ObjChip* obj) const {
  if (!obj) throw NullReferenceException("no tile to use");
  const Vector2D index = obj->index_ + obj->GetDirectionVector();
  if (index.x >= objMapWidth_) Log::Info("[Room.getIndexToUseEquipment] index.x >= objMapWidth_");
  if (index.y >= objMapHeight_) Log::Info("[Room.getIndexToUseEquipment] index.y >= objMapHeight_");
  if (index.x < 0) Log::Info("[Room.getIndexToUseEquipment] index.x < 0");
  if (index.y < 0) Log::Info("[Room.getIndexToUseEquipment] index.y < 0");
  return index;
}

int Room::GetDesksNum() const { return GetEquipsNum(ObjChip::OBJ_TYPE_DESK); }

// A desk place with no desk on it counts as empty too, so true doesn't promise that a desk is
// standing there.
bool Room::ThereIsEmptyDesk() const {
  return std::ranges::any_of(objChips_, [](const ObjChip& tile) {
    return tile.type_ == ObjChip::OBJ_TYPE_DESK && !(tile.HasObj() && tile.IsUsedByStaff());
  });
}

bool Room::HasObjTypeOf(int type) const {
  return std::ranges::any_of(objChips_, [type](const ObjChip& tile) { return tile.type_ == type && tile.HasObj(); });
}

bool Room::HasEquip(int furnitureDataId) const {
  return std::ranges::any_of(
      objChips_, [&](const ObjChip& tile) { return tile.HasObj() && tile.furnitureData_->id_ == furnitureDataId; });
}

// One entry for each piece, so a row that stands on the floor twice is listed twice.
FastVector<FurnitureData*> Room::GetEquipList() const {
  FastVector<FurnitureData*> rows;
  for (const ObjChip& tile : objChips_) {
    if (HoldsWholePiece(tile) && tile.type_ != ObjChip::OBJ_TYPE_DOOR) rows.AddElement(tile.furnitureData_);
  }
  return rows;
}

int Room::GetEquipsNum(int type) const {
  return CountTiles(*this, [type](const ObjChip& tile) { return tile.type_ == type && HoldsWholePiece(tile); });
}

// Counts unpacked pieces only, while the overload for a single row also counts those in their
// boxes, and desks.
int Room::GetFurnituresNum() const {
  return CountTiles(*this, [](const ObjChip& tile) {
    return tile.HasInstalled() && tile.type_ != ObjChip::OBJ_TYPE_DESK && tile.type_ != ObjChip::OBJ_TYPE_BIG &&
           tile.type_ != ObjChip::OBJ_TYPE_DOOR;
  });
}

int Room::GetFurnituresNum(const FurnitureData* furniture) const {
  return CountTiles(*this, [furniture](const ObjChip& tile) {
    return tile.furnitureData_ == furniture && tile.type_ != ObjChip::OBJ_TYPE_BIG &&
           tile.type_ != ObjChip::OBJ_TYPE_DOOR;
  });
}

// Adds up what the pieces give to one job group. With 5 for everyone, 3 for group 1 and 4 for
// group 2, group 1 gets 8. Desks are left out, but pieces still in their boxes count.
int Room::GetEquipParam(int type, int jobGroup) const {
  int sum = 0;
  for (const ObjChip& tile : objChips_) {
    if (!HoldsWholePiece(tile)) continue;
    const FurnitureData& piece = *tile.furnitureData_;
    if (piece.type_ == ObjChip::OBJ_TYPE_DESK || piece.paramType_ != type) continue;
    if (piece.Check(FurnitureData::FLAG_EVERYONE) || piece.paramTarget_ == jobGroup) sum += piece.paramValue_;
  }
  return sum;
}

int Room::GetCostMax() const { return roomData_->costMax_ + SumOverFurniture(*this, &FurnitureData::costMaxUpValue_); }

int Room::GetStockPlusNum() const { return SumOverFurniture(*this, &FurnitureData::stockMaxUpValue_); }

// Every desk place needs the mushroom desk and every equipment place a young or grown log, all
// unpacked. A bare or boxed place gets the id -1 and so fails the test; tiles of other types are
// ignored.
bool Room::IsShiitakeRoom() const {
  return std::ranges::all_of(objChips_, [](const ObjChip& tile) {
    const int id = tile.HasObj() && tile.HasInstalled() ? tile.furnitureData_->id_ : -1;
    if (tile.type_ == ObjChip::OBJ_TYPE_DESK) return id == MUSHROOM_DESK_ID;
    return tile.type_ != ObjChip::OBJ_TYPE_EQUIP || id == office::YOUNG_LOG_ID || id == office::GROWN_LOG_ID;
  });
}
