/*
 * Puts furniture on a floor's tiles, takes it off, swaps it between tiles, and works out
 * directions, points and passability from a tile's index and neighbours. Placing and removing also
 * keep the furniture table's count of pieces, which a large piece changes once although it fills
 * nine tiles. Removing and swapping both end the running use of a tile and tell the staff who
 * reserved it. A finished use feeds a stock of points, which the tick update later moves into the
 * gauge.
 */
#include "game/model/office/ObjChip.h"

#include <algorithm>
#include <utility>

#include "framework/runtime/Log.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Office.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/EffectKind.h"

namespace {

/// Ticks before new use points begin to flow into the gauge.
constexpr int USE_POINT_DELAY = 10;
/// A pass map has so many cells across for each tile.
constexpr int PASS_CELLS = 3;
/// The corners of the floor, where two people who talk would stand in the wall.
constexpr std::array<Vector2D, 6> NO_TALK_TILES{{{1, 1}, {1, 2}, {2, 1}, {7, 8}, {8, 7}, {8, 8}}};

bool IsInDelivery(const ObjChip& tile) { return tile.HasObj() && !tile.HasInstalled(); }

// Ownership counts stay as they are, since both pieces remain in place somewhere. A desk's
// staffId_ is not swapped either: the owner keeps the tile and gets the other desk.
void SwapPieces(ObjChip& a, ObjChip& b) {
  // A box is opened by its age, which must move with it.
  if (IsInDelivery(a) || IsInDelivery(b)) {
    std::swap(a.frame_, b.frame_);
    std::swap(a.workFloat_, b.workFloat_);
  }
  std::swap(a.furnitureData_, b.furnitureData_);
  std::swap(a.flag_, b.flag_);
}

// The staff must be told before the list is emptied, or nobody would hear of it. A piece still in
// its box keeps workFloat_, which holds the height and speed of its jump.
void EndAllUse(ObjChip& tile) {
  tile.NotifyReservedStaffsEquipDestroyed();
  tile.reservedStaffs_.RemoveAllElements();
  tile.active_ = false;
  tile.sebFrame_ = 0;
  if (!IsInDelivery(tile)) tile.workFloat_.fill(0);
}

void SwapUse(ObjChip& a, ObjChip& b) {
  std::swap(a.usePoint_, b.usePoint_);
  std::swap(a.useNum_, b.useNum_);
  EndAllUse(a);
  EndAllUse(b);
}

}  // namespace

ObjChip::ObjChip(int ix, int iy, int type, FurnitureData* furnitureData, Room* room)
    : index_(ix, iy), type_(type), room_(room), floor_(room ? room->floor_ : 0), furnitureData_(furnitureData) {}

void ObjChip::PlaceObj(FurnitureData* fd, bool immediately) {
  furnitureData_ = fd;
  frame_ = sebFrame_ = useNum_ = 0;
  if (fd->type_ == OBJ_TYPE_DESK) {
    // A desk follows the room's design. Equipment in row 0 faces {0, 1} and in the last column
    // {-1, 0}, so both look into the floor; elsewhere direction_ stays as it was.
    direction_ = room_->roomData_->objDir_[index_.y][index_.x];
  } else if (fd->type_ == OBJ_TYPE_EQUIP && index_.y == 0) {
    direction_ = DIRECTION_RIGHT;
  } else if (fd->type_ == OBJ_TYPE_EQUIP && index_.x == room_->objMapWidth_ - 1) {
    direction_ = DIRECTION_DOWN;
  }
  if (!IsChild()) fd->PlusNum();
  if (immediately) flag_ |= FLAG_INSTALLED;
}

void ObjChip::RemoveObj(bool effect) {
  FurnitureData* removed = std::exchange(furnitureData_, nullptr);
  if (!removed) throw InvalidOperationException("no furniture to remove");
  if (!IsChild()) removed->MinusNum();
  if (removed->stockMaxUpValue_ > 0) office::Company().AdjustProposalStock();
  flag_ = useNum_ = 0;
  std::ranges::fill(usePoint_, 0);
  // furnitureData_ is null by now, so the tile no longer counts as in delivery and workFloat_ is
  // cleared even for a piece removed in its box.
  EndAllUse(*this);
  if (IsUsedByStaff()) {
    if (const Ref<Staff> owner = room_->GetStaff(staffId_)) owner->OnDeskDestroyed();
    staffId_ = -1;
  }
  if (effect) AddExplosionEffect();
}

bool ObjChip::Replace(ObjChip* src, ObjChip* dest) {
  // Only src decides the size, so dest must be a slot of the same kind. For large slots any of the
  // nine tiles may be passed, as both are led back to their centres.
  const bool isLarge = office::IsLargeSlot(*src);
  ObjChip& from = isLarge ? office::CenterOf(*src) : *src;
  ObjChip& to = isLarge ? office::CenterOf(*dest) : *dest;
  if (&from == &to) return false;
  if (from.type_ == OBJ_TYPE_DESK && !to.HasObj()) return false;

  if (!isLarge) {
    SwapPieces(from, to);
    SwapUse(from, to);
    return true;
  }
  office::ForEachOfSlot(*from.room_, from.index_, [&](ObjChip& part, Vector2D offset) {
    ObjChip& counterpart = office::TileAt(*to.room_, to.index_ + offset);
    SwapPieces(part, counterpart);
    // A large piece keeps its use points on this one tile, so they are swapped once. The pieces go
    // first because ending the use looks at which piece now lies here.
    if (offset == office::LARGE_USE_OFFSET) SwapUse(part, counterpart);
  });
  return true;
}

void ObjChip::DecideDirection() {
  // Away from a blocked neighbour; the last one in this order decides.
  constexpr std::array<std::pair<Vector2D, int>, 4> AWAY_FROM{
      {{{0, -1}, DIRECTION_RIGHT}, {{-1, 0}, DIRECTION_UP}, {{1, 0}, DIRECTION_DOWN}, {{0, 1}, DIRECTION_LEFT}}};
  direction_ = DIRECTION_RIGHT;
  for (const auto& [offset, direction] : AWAY_FROM) {
    // A place outside the floor counts as blocked. With {0, -1} and {1, 0} both blocked, RIGHT is
    // set first and DOWN replaces it.
    const ObjChip* neighbour = room_->GetObjChip(index_ + offset);
    if (!neighbour || neighbour->HasObj()) direction_ = direction;
  }
}

void ObjChip::AddExplosionEffect() const {
  const auto [x, y] = office::TilePoint(index_);
  surroundings::AddEffect(effects::Explosion{x + 2, y - 10, floor_});
}

int ObjChip::GetId() const { return index_.x + index_.y * room_->objMapWidth_; }

ObjChip* ObjChip::GetChild() const {
  if (!office::IsLargeSlot(*this)) return nullptr;
  return room_->GetObjChip((parent_ ? parent_->index_ : index_) + Vector2D(-1, 1));
}

int ObjChip::GetReverseDirection() const {
  switch (direction_) {
    case DIRECTION_RIGHT:
      return DIRECTION_LEFT;
    case DIRECTION_LEFT:
      return DIRECTION_RIGHT;
    case DIRECTION_UP:
      return DIRECTION_DOWN;
    case DIRECTION_DOWN:
      return DIRECTION_UP;
    default:
      Log::Info("[ObjChip.getReverseDirection] 謎の向き ");
      return DIRECTION_RIGHT;
  }
}

std::array<Vector2D, 4> ObjChip::GetStandingPositions() const {
  const auto [x, y] = office::TilePoint(index_);
  return {{{x + 34, y + 25}, {x + 6, y + 11}, {x + 34, y + 11}, {x + 6, y + 25}}};
}

bool ObjChip::IsPassable() const {
  const FurnitureData* piece = HasObj() ? furnitureData_ : office::FindFurniture(FurnitureData::FLAG_VACANT);
  if (!piece) throw InvalidOperationException("the furniture table has no empty place");
  // The map has nine cells each way, and dx_ and dy_ of -1, 0 and 1 start at cells 0, 3 and 6. A
  // small piece has offsets of 0 and so reads the middle block, 3 to 5. One passable cell is
  // enough.
  const int top = PASS_CELLS * (dy_ + 1), left = PASS_CELLS * (dx_ + 1);
  for (int row = top; row < top + PASS_CELLS; ++row) {
    for (int column = left; column < left + PASS_CELLS; ++column) {
      if (piece->passMap_[row][column] == FurnitureData::PASS_TYPE_PASSABLE) return true;
    }
  }
  return false;
}

bool ObjChip::IsCanSetToTalkGoal() const {
  return type_ != OBJ_TYPE_PASS || std::ranges::find(NO_TALK_TILES, index_) == NO_TALK_TILES.end();
}

bool ObjChip::GetDeskDir() const {
  const ObjChip* next = room_->GetObjChip(index_.x + 1, index_.y);
  return !next || next->type_ == OBJ_TYPE_DESK;
}

Vector2D ObjChip::GetStandingOffset() const {
  if (type_ != OBJ_TYPE_EQUIP) return {};
  return {index_.y == 0 ? 10 : -10, 10};
}

void ObjChip::OnUseComplate(Staff* staff) {
  reservedStaffs_.RemoveElement(staff);
  useNum_ = std::min(useNum_ + 1, USE_NUM_MAX);
  if (HasObj()) AddUsePointStock(1);
}

void ObjChip::NotifyReservedStaffsEquipDestroyed() {
  // Walks an array taken from the list, in case a handler changes the reservations meanwhile.
  for (Staff* staff : reservedStaffs_.ToArray()) staff->OnEquipDestroyed();
}

void ObjChip::AddUsePointStock(int point) {
  if (type_ != OBJ_TYPE_EQUIP && !office::IsLargeSlot(*this)) return;
  usePoint_[USE_POINT_STOCK] += point;
  // Each new use starts the wait again, so uses in quick succession gather in the stock before any
  // point flows.
  usePoint_[USE_POINT_FRAME] = USE_POINT_DELAY;
}
