/*
 * Checks what can stand on an office floor, how pieces are placed, moved, removed and used, and
 * how a tile is saved. The fixture fills the shared furniture table with six rows and builds a
 * small preview room from a design of eight by six tiles. Tests place pieces through the room and
 * then look at single tiles, which know their furniture and, for a large piece, the middle tile
 * they belong to. Rows and room are shared within a test, so changing a row also changes the
 * pieces already placed.
 */
#include <gtest/gtest.h>

#include "game/data/SaveContext.h"
#include "game/data/SaveSlots.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/office/Room.h"

namespace {

/// A preview floor of a small design, which needs no company.
class FloorPlanTest : public testing::Test {
 protected:
  // Column first, then row, matching the codes in the object map below, which is read the other
  // way round as row and column.
  static constexpr Vector2D SHELF{1, 0}, SIDE_SHELF{7, 1}, DESK{1, 1}, OTHER_DESK{2, 1}, DOOR{6, 1};
  static constexpr Vector2D SLOT{1, 4}, OTHER_SLOT{5, 4};

  FloorPlanTest() {
    vacant_->passMap_.assign(9, Array<int>(9, FurnitureData::PASS_TYPE_PASSABLE));
    bath_->passMap_.assign(9, Array<int>(9, FurnitureData::PASS_TYPE_NO_WAY));
    // The only open square of the bath. The first index is the row, and three squares make a tile,
    // so row 5 and column 2 belong to the tile left of the middle.
    bath_->passMap_[5][2] = FurnitureData::PASS_TYPE_PASSABLE;
    design_.deskNum_ = 2;
    design_.floorImgId_ = 1;
    // 1 is a place for equipment, 2 for a desk, 5 the door and 6 outdoors. Each 4 is the middle of
    // a large slot and the eight 3s around it are its other tiles.
    design_.objMap_ = {{6, 1, 6, 6, 6, 6, 6, 6}, {0, 2, 2, 0, 0, 0, 5, 1}, {0, 0, 0, 0, 0, 0, 0, 6},
                       {3, 3, 3, 0, 3, 3, 3, 6}, {3, 4, 3, 0, 3, 4, 3, 6}, {3, 3, 3, 0, 3, 3, 3, 6}};
    design_.objDir_.assign(6, Array<int>(8, RoomData::DIR_UP));
    // Built only here, since the room reads the finished design and looks up the door among the
    // furniture rows.
    room_.emplace(4, 4, 1, &design_, true);
  }
  ~FloorPlanTest() override { furniture_.Clear(); }

  /// Tests before this one may have loaded the packaged rows.
  static Table<FurnitureData>& EmptyFurniture() {
    Table<FurnitureData>& furniture = DataManager::GetInstance()->furnitureData_;
    furniture.Clear();
    return furniture;
  }
  FurnitureData* AddRow(int type, int flag = 0) {
    auto row = std::make_unique<FurnitureData>();
    // The id is the row's position in the table, which depends on the order of the AddRow calls.
    row->id_ = furniture_.Length(), row->type_ = type, row->flag_ = flag, row->useBonus_ = {10, 0, 1};
    furniture_.Add(std::move(row));
    return furniture_[furniture_.Length() - 1];
  }
  ObjChip& At(Vector2D index) { return *room_->GetObjChip(index); }
  bool Place(Vector2D at, FurnitureData* piece, bool installed = true) {
    return room_->PlaceObj(at.x, at.y, piece, installed);
  }

  // Members are set up in the order of their declaration, so the table has to come before the rows
  // that are added to it, and their order gives the ids 0 to 5.
  Table<FurnitureData>& furniture_ = EmptyFurniture();
  FurnitureData* vacant_ = AddRow(ObjChip::OBJ_TYPE_BIG_CENTER, FurnitureData::FLAG_VACANT);
  FurnitureData* door_ = AddRow(ObjChip::OBJ_TYPE_DOOR);
  FurnitureData* desk_ = AddRow(ObjChip::OBJ_TYPE_DESK, FurnitureData::FLAG_INIT_DESK | FurnitureData::FLAG_OVERRIDE);
  FurnitureData* goodDesk_ = AddRow(ObjChip::OBJ_TYPE_DESK);
  FurnitureData* shelf_ = AddRow(ObjChip::OBJ_TYPE_EQUIP);
  FurnitureData* bath_ = AddRow(ObjChip::OBJ_TYPE_BIG_CENTER, FurnitureData::FLAG_EVERYONE);
  RoomData design_;
  std::optional<Room> room_;
};

TEST_F(FloorPlanTest, TheGroundFloorHasGroundsAroundItsPicture) {
  const Room ground(14, 14, 0, &design_, true);
  const auto tile = [&](int mx, int my) { return ground.mapChips_[mx + my * 14]; };
  for (int i = 0; i < 16; ++i) {
    // The picture is four by four tiles and starts at (5, 5) on the ground floor, whereas upstairs
    // it fills the whole map.
    EXPECT_EQ(tile(5 + i % 4, 5 + i / 4).imageId_, 19);
    EXPECT_EQ(room_->mapChips_[i].imageId_, 19);
  }
  EXPECT_EQ(tile(9, 5).imageId_, -1);
  EXPECT_EQ(tile(8, 12).imageId_, 155);
  EXPECT_TRUE(tile(8, 12).isOutdoors_);
  EXPECT_FALSE(tile(2, 5).isOutdoors_);

  EXPECT_EQ(room_->GetDoorIndex(), DOOR);
  EXPECT_EQ(At(DOOR).furnitureData_, door_);
  for (const Vector2D outside : {Vector2D(-1, 1), Vector2D(8, 0), Vector2D(0, 6)}) {
    EXPECT_EQ(room_->GetObjChip(outside), nullptr);
  }
}

TEST_F(FloorPlanTest, FurnitureGoesOnlyWhereTheDesignHasAPlace) {
  // One place is taken by an installed desk and one by a piece still in its box, so the cases
  // below meet both kinds of occupied place.
  Place(DESK, desk_);
  Place(SIDE_SHELF, shelf_, false);
  // The two results differ for the first desk: put down as new it can't replace itself, but moving
  // it there is allowed. A better desk may replace it either way, and a shelf in its box blocks
  // its place like an installed one. The slot takes the bath only at its middle tile.
  const struct {
    Vector2D at;
    FurnitureData* piece;
    bool asNew, asMoved;
  } cases[] = {
      {SHELF, shelf_, true, true},        {SHELF, desk_, false, false}, {{-1, 0}, shelf_, false, false},
      {SIDE_SHELF, shelf_, false, false}, {DESK, desk_, false, true},   {DESK, goodDesk_, true, true},
      {OTHER_DESK, desk_, true, false},   {SLOT, bath_, true, true},    {{0, 4}, bath_, false, false},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(room_->TryPlace(c.at.x, c.at.y, c.piece), c.asNew) << &c - cases;
    EXPECT_EQ(room_->TryPlace(c.at.x, c.at.y, c.piece, true), c.asMoved) << &c - cases;
  }

  Place(SHELF, shelf_);
  // The shelf at the top is used from the tile below it. Below the one at the side is outdoors, so
  // it is used from the left.
  EXPECT_EQ(room_->GetIndexToUseEquipment(SHELF), Vector2D(1, 1));
  EXPECT_EQ(room_->GetIndexToUseEquipment(SIDE_SHELF), Vector2D(6, 1));
}

TEST_F(FloorPlanTest, OnlyFreePiecesCanBeRemovedWithoutAsking) {
  const auto result = [&](Vector2D at) { return room_->TryDestroy(at.x, at.y); };
  room_->PlaceDesk(1);
  shelf_->stockMaxUpValue_ = 1;
  Place(SHELF, shelf_);
  EXPECT_EQ(result(DESK), Room::DESTROY_RESULT_OK);
  // 0 is a real staff slot and not a sign for an empty desk.
  At(DESK).staffId_ = 0;
  EXPECT_EQ(result(DESK), Room::DESTROY_RESULT_USED_BY_STAFF);
  EXPECT_EQ(result(SHELF), Room::DESTROY_RESULT_STOCK);
  EXPECT_EQ(result(OTHER_DESK), Room::DESTROY_RESULT_FAILED);
  EXPECT_EQ(result(DOOR), Room::DESTROY_RESULT_FAILED);
}

TEST_F(FloorPlanTest, ALargePieceCountsOnceAndMovesAsAWhole) {
  bath_->paramValue_ = 7, bath_->costMaxUpValue_ = 3;
  Place(SLOT, bath_);
  // (0, 4) is the tile of the bath that can be walked on. Its points have to travel to the
  // matching tile (4, 4) of the other slot.
  At({0, 4}).AddUsePointStock(2);
  // Any tile stands for the whole piece. (2, 5) lies in the same slot as (0, 3), so there is
  // nothing to move, while (6, 5) belongs to the other slot.
  EXPECT_FALSE(ObjChip::Replace(&At({0, 3}), &At({2, 5})));
  ASSERT_TRUE(ObjChip::Replace(&At({0, 3}), &At({6, 5})));

  EXPECT_EQ(bath_->num_, 1);
  EXPECT_EQ(room_->GetFurnituresNum(), 1);
  EXPECT_EQ(room_->GetEquipParam(0, 4), 7);
  EXPECT_EQ(room_->GetCostMax(), 3);
  EXPECT_EQ(At({4, 4}).usePoint_[ObjChip::USE_POINT_STOCK], 2);
  EXPECT_EQ(room_->GetRandomObjChipTypeOf(ObjChip::OBJ_TYPE_BIG_CENTER), &At({4, 4}));
  // The offsets run from (-1, -1) to (1, 1). The old slot has to be empty and open on all nine
  // tiles, and the new one open only where the bath has its gap.
  for (int i = 0; i < 9; ++i) {
    const Vector2D offset(i % 3 - 1, i / 3 - 1);
    EXPECT_FALSE(At(SLOT + offset).HasObj());
    EXPECT_TRUE(At(SLOT + offset).IsPassable());
    EXPECT_EQ(At(OTHER_SLOT + offset).IsPassable(), offset == Vector2D(-1, 0));
  }
}

TEST_F(FloorPlanTest, APieceInItsBoxRaisesTheLimitsAlready) {
  shelf_->costMaxUpValue_ = 4, shelf_->stockMaxUpValue_ = 2;
  Place(SHELF, shelf_, false);
  EXPECT_EQ(room_->GetCostMax(), 4);
  EXPECT_EQ(room_->GetStockPlusNum(), 2);
}

TEST_F(FloorPlanTest, AMovedBoxKeepsItsAge) {
  Place(SHELF, shelf_, false);
  At(SHELF).frame_ = 5;
  // A leftover age on the target tile, which must be overwritten by that of the arriving box.
  At(SIDE_SHELF).frame_ = 90000;
  ASSERT_TRUE(ObjChip::Replace(&At(SHELF), &At(SIDE_SHELF)));
  EXPECT_EQ(At(SIDE_SHELF).frame_, 5);
}

TEST_F(FloorPlanTest, UsePointsFlowInOneATickAfterAPause) {
  Place(SHELF, shelf_);
  ObjChip& tile = At(SHELF);
  tile.AddUsePointStock(3);
  for (int tick = 1; tick <= 13; ++tick) {
    tile.Update();
    // Nothing comes for nine ticks, then one point each at ticks 10, 11 and 12. The thirteenth
    // tick shows that it stops at the 3 that were stocked.
    EXPECT_EQ(tile.usePoint_[ObjChip::USE_POINT_NOW], std::clamp(tick - 9, 0, 3)) << tick;
  }
  EXPECT_EQ(tile.usePoint_[ObjChip::USE_POINT_FRAME], 19);
}

TEST_F(FloorPlanTest, EveryActionComesToAnEnd) {
  Place(SHELF, shelf_);
  shelf_->category_ = FurnitureData::CATEGORY_HIGH_TECH;
  room_->PlaceDesk(1);
  const auto ticksOfAction = [](ObjChip& tile) {
    tile.StartAction(0, 0);
    int ticks = 0;
    // The bound of 1000 turns an action that doesn't end into a wrong number instead of a test
    // that hangs.
    for (; tile.active_ && ticks < 1000; ++ticks) tile.Update();
    EXPECT_EQ(tile.workFloat_[2], 0);
    return ticks;
  };
  EXPECT_EQ(ticksOfAction(At(DESK)), 9);
  EXPECT_EQ(ticksOfAction(At(SHELF)), 1);
  // The tile looks at its row when the action starts, so changing the flag is enough to get
  // another action from the same shelf.
  shelf_->flag_ = FurnitureData::FLAG_HOLE;
  EXPECT_EQ(ticksOfAction(At(SHELF)), 27 + 61 + 27);
  shelf_->flag_ = FurnitureData::FLAG_ROCKET;
  const int flight = ticksOfAction(At(SHELF));
  EXPECT_GT(flight, 40);
  EXPECT_LT(flight, 400);
}

TEST_F(FloorPlanTest, ATileBlockHasItsLayoutAndIsNotTrusted) {
  Place(SLOT, bath_);
  ObjChip& tile = At({0, 4});
  // 258 and 300 don't fit into one byte, so the expected bytes also settle the order in which
  // larger numbers are written.
  tile.frame_ = 258, tile.useNum_ = 99, tile.usePoint_ = {1, 2, 300};
  SaveWriter out;
  tile.Serialize(out);
  const Bytes bytes = out.TakeBytes();
  EXPECT_EQ(bytes, (Bytes{0, 4, 3, 0, 5, 1, 1, 4, 0, 0, 0, 1, 2, 0, 255, 0, 0, 0, 1, 0, 0, 99, 3, 0, 1, 0, 2, 1, 44}));

  const auto read = [](std::span<const std::uint8_t> block) {
    SaveReader in(block, SaveSlots::LAST_SAVEDATA_VERSION);
    ObjChip loaded;
    loaded.Deserialize(in);
    return loaded;
  };
  // The parent of an outer tile is the middle of its slot, so it has to survive the save for the
  // large piece to stay together.
  EXPECT_EQ(read(bytes).parentIndex_, SLOT);
  EXPECT_EQ(read(bytes).usePoint_, tile.usePoint_);
  for (std::size_t length = 0; length < bytes.size(); ++length) {
    EXPECT_THROW(read(std::span(bytes).first(length)), IOException) << "cut at " << length;
  }
  // Type, furniture, direction, staff slot, count of use points
  for (const int position : {2, 4, 8, 14, 22}) {
    // A fresh copy for each position, so that just one byte is wrong at a time and each check has
    // to notice it alone.
    Bytes damaged = bytes;
    damaged[position] = 100;
    EXPECT_THROW(read(damaged), IOException) << "byte " << position;
  }
}

}  // namespace
