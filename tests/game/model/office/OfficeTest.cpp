/*
 * Drives an added office floor, and separately the camera, through a running game and checks their
 * state after known numbers of updates. Apart from the camera case, each case adds a floor with
 * AddFloor and then staffs or furnishes it; where time has to pass, Room::Update is called once
 * per tick. The started game already holds a floor at index 0, so the added one is found at index
 * 1. Furniture counts live in the DataManager tables and not in the room, so they are compared
 * alongside the tiles. Two cases also carry a floor through its saved form.
 */
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "robot/GameTest.h"

namespace {

using OfficeTest = GameTest;

constexpr int FOUR_DESKS = 0, SIX_DESKS = 1;  // designs
// These index furnitureData_, just as the designs above index roomData_, so they must follow the
// tables if rows there move.
constexpr int PLAIN_DESK = 2, PEN_DESK = 3, LEANING_SHELF = 14, FOOT_BATH = 56, YOUNG_LOG = 78, GROWN_LOG = 87;

RoomData* Design(int id) { return DataManager::GetInstance()->roomData_[id]; }
FurnitureData* Furniture(int id) { return DataManager::GetInstance()->furnitureData_[id]; }

// The company employs the person before the room takes him in. A refusal by AddStaff is reported,
// but the person is still returned.
Ref<Staff> Hire(Player& company, Room& room) {
  const Ref<Staff> staff = Staff::CreateStaff(0);
  company.Employ(staff);
  EXPECT_TRUE(room.AddStaff(staff));
  return staff;
}

// The reference points at the room held by the company, so it is good for as long as the company
// keeps that room.
Room& AddFloor(Player& company, int design, int members = 0) {
  Room& room = *company.AddRoom(Design(design));
  for (int i = 0; i < members; ++i) Hire(company, room);
  return room;
}

// Picks a free tile of the type the piece needs and dereferences it unchecked, so the floor must
// still have such a spot. Passing false for installed leaves the piece in its box until enough
// updates have run.
ObjChip& Furnish(Room& room, int id, bool installed = true) {
  ObjChip& tile = *room.GetEmptyObjTypeOf(Furniture(id)->type_);
  EXPECT_TRUE(room.PlaceObj(tile.index_.x, tile.index_.y, Furniture(id), installed));
  return tile;
}

void Tick(Room& room, int ticks) {
  for (int tick = 0; tick < ticks; ++tick) room.Update();
}

Bytes Saved(const Room& room) {
  SaveWriter out;
  room.Serialize(out);
  return out.TakeBytes();
}

TEST_F(OfficeTest, FurnitureIsDeliveredUsedAndRemoved) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Room& room = AddFloor(company, SIX_DESKS);

    const int popups = company.popupMessages_.Size();
    ObjChip& bath = Furnish(room, FOOT_BATH, false);
    // Delivery ends exactly 45 ticks after buildTime_: at buildTime_ + 44 the bath is still boxed,
    // and the single tick below installs it and brings one popup message.
    Tick(room, Furniture(FOOT_BATH)->buildTime_ + 44);
    EXPECT_FALSE(bath.HasInstalled());
    Tick(room, 1);
    EXPECT_TRUE(bath.HasInstalled());
    EXPECT_EQ(company.popupMessages_.Size(), popups + 1);
    // Removal is asked for one tile over on both axes from the tile used for placing. It must
    // still find the whole bath and bring its table count back to 0.
    EXPECT_EQ(room.DestroyObj(bath.index_.x + 1, bath.index_.y - 1), Room::DESTROY_RESULT_OK);
    EXPECT_FALSE(room.HasEquip(FOOT_BATH));
    EXPECT_EQ(Furniture(FOOT_BATH)->num_, 0);

    const int plainDesks = Furniture(PLAIN_DESK)->num_;
    ObjChip& desk = Furnish(room, PLAIN_DESK);
    // Placing a desk on an occupied desk tile swaps it. The plain desk's count returns to its
    // value before Furnish, so the replaced piece must be subtracted.
    EXPECT_TRUE(room.PlaceObj(desk.index_.x, desk.index_.y, Furniture(PEN_DESK)));
    EXPECT_TRUE(desk.HasInstalled());
    EXPECT_EQ(Furniture(PLAIN_DESK)->num_, plainDesks);

    ObjChip& log = Furnish(room, YOUNG_LOG);
    const int gauge = Furniture(YOUNG_LOG)->useBonus_[FurnitureData::USE_BONUS_GAUGE];
    // One tick takes the gauge amount off the points and keeps the remainder: were the gauge 10,
    // 12 points would become 2. The same tick turns the young log into the grown one and moves the
    // count from one table row to the other.
    log.usePoint_[ObjChip::USE_POINT_NOW] = gauge + 2;
    log.useNum_ = 5 * gauge;
    Tick(room, 1);
    EXPECT_EQ(log.usePoint_[ObjChip::USE_POINT_NOW], 2);
    EXPECT_EQ(log.furnitureData_, Furniture(GROWN_LOG));
    EXPECT_EQ(std::pair(Furniture(YOUNG_LOG)->num_, Furniture(GROWN_LOG)->num_), std::pair(0, 1));
  });
}

TEST_F(OfficeTest, StaffComeAndGo) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Room& room = AddFloor(company, FOUR_DESKS);

    // A desk that is taken while in its box stays with its owner.
    ObjChip& boxed = Furnish(room, PEN_DESK, false);
    const Ref<Staff> first = Hire(company, room), second = Hire(company, room);
    // The second hire loses his desk, which makes him a rival for the boxed one. During the 200
    // ticks it must stay with the first, and the second must end with deskId_ -1.
    room.DestroyObj(room.GetObjChip(second->deskId_)->index_.x, room.GetObjChip(second->deskId_)->index_.y, true);
    Tick(room, 200);
    EXPECT_EQ(boxed.staffId_, first->id_);
    EXPECT_EQ(second->deskId_, -1);
    EXPECT_NE(first->GetState(), Staff::STATE_WAIT_BACK_OF_DOOR);

    // Moving a piece frees it of its reservation.
    ObjChip& shelf = Furnish(room, LEANING_SHELF);
    shelf.ReserveUse(first.get());
    ASSERT_TRUE(ObjChip::Replace(&shelf, room.GetEmptyObjTypeOf(ObjChip::OBJ_TYPE_EQUIP)));
    EXPECT_EQ(shelf.GetUsersNum(), 0);

    // Leaving the floor has to clear every link to the person: his room pointer, the desk's
    // staffId_ and both staff lists of each tile. A link left behind would keep the room working
    // with someone who is gone.
    ASSERT_TRUE(room.MoveStaffToWaitingRoom(first));
    EXPECT_EQ(first->room_, nullptr);
    EXPECT_EQ(boxed.staffId_, -1);
    for (const ObjChip& tile : room.objChips_) {
      EXPECT_FALSE(tile.staffs_.Contains(first.get()) || tile.reservedStaffs_.Contains(first.get()));
    }

    while (room.IsEmptyOfStaff()) Hire(company, room);
    // IsEmptyOfStaff stays true while there is still a place, so the loop above fills the floor.
    // The desk count comes to four although one was removed earlier, and the next hire is accepted
    // as sub staff instead of being refused.
    EXPECT_EQ(room.GetDesksNum(), 4);
    EXPECT_TRUE(Hire(company, room)->IsSubStaff());
  });
}

TEST_F(OfficeTest, AFloorWithAProjectStaysOutOfPlanning) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Room& room = AddFloor(company, FOUR_DESKS, 1);
    company.StartPlanning();
    ASSERT_TRUE(room.IsInPlanning());
    room.OnStartPlatformDevelop();
    EXPECT_FALSE(room.IsInPlanning());
    // Planning was started for the company and is not ended here, yet someone who joins now must
    // take the floor's own state: the platform flag and not the planning flag.
    const Ref<Staff> newcomer = Hire(company, room);
    EXPECT_FALSE(newcomer->Check(Staff::FLAG_PLANNING));
    EXPECT_TRUE(newcomer->Check(Staff::FLAG_PLATFORM_DEVELOP));
  });
}

TEST_F(OfficeTest, ASmallerDesignKeepsStaffAndLeader) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Room& room = AddFloor(company, SIX_DESKS, 6);
    // The leader is the last of six, so he is one of those for whom the four-desk design has no
    // desk. Losing him in the remodel would show both in the count and in the leader check after
    // loading.
    company.SetLeader(room.GetStaff(5));
    Tick(room, 300);
    room.RemoveAllFurnitures();
    room.Remodel(Design(FOUR_DESKS));
    room.PlaceAllStaffsToDoor();
    // Counts the wandering ticks seen, since the tile check in the loop would also pass if nobody
    // ever strolled.
    int strollTicks = 0;
    for (int tick = 0; tick < 1000; ++tick) {
      room.Update();
      for (const Ref<Staff>& staff : room.staffs_) {
        if (staff->state_ != Staff::STATE_MOVE || staff->moveMode_ != Staff::MOVE_MODE_WANDER) continue;
        ++strollTicks;
        ASSERT_EQ(room.GetObjChip(staff->objIndex_)->type_, ObjChip::OBJ_TYPE_PASS) << "off the floor";
      }
    }
    EXPECT_GT(strollTicks, 0);
    EXPECT_EQ(room.GetStaffsNum(), 6);
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    Room& room = *robot.Company().GetRoom(1);
    EXPECT_EQ(room.GetStaffsNum(), 6);
    // Both sides are objects made by loading, so the leader must be linked to the very person in
    // the room's list and not to a second copy.
    EXPECT_EQ(robot.Company().GetLeader(), room.GetStaff(5));
  });
}

TEST_F(OfficeTest, AFloorLoadsWholeOrNotAtAll) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Room& room = AddFloor(company, SIX_DESKS, 3);
    Furnish(room, FOOT_BATH);
    Tick(room, 500);
    const Bytes bytes = Saved(room);
    const auto load = [](Room& into, std::span<const std::uint8_t> block) {
      SaveReader in(block, AppData::LAST_SAVEDATA_VERSION);
      into.Deserialize(in);
    };
    // Tries each proper prefix, from no bytes up to one short of the full block. Every one must
    // end in an IOException, and a fresh room is used each time so that no attempt builds on the
    // one before.
    for (std::size_t length = 0; length < bytes.size(); ++length) {
      Room cut;
      EXPECT_THROW(load(cut, std::span(bytes).first(length)), IOException) << "cut at " << length;
    }

    // Read out before the next line puts another room into slot 1, after which `room` must not be
    // used. The id is carried over so that the loaded room is saved with the same one.
    const int routeGrid = room.routeNodeArrayId_;
    Room& loaded = *(company.rooms_[1] = std::make_unique<Room>());
    load(loaded, bytes);
    loaded.DeserializeFinal();
    loaded.routeNodeArrayId_ = routeGrid;
    EXPECT_EQ(Saved(loaded), bytes);
    // The many failed loads above must leave nothing in this count, and replacing the first room
    // does not lower it.
    EXPECT_EQ(Furniture(FOOT_BATH)->num_, 2);  // once placed, once read
  });
}

TEST_F(OfficeTest, TheCameraGlidesToItsTargetAndKeepsItsLimits) {
  Play([](Robot& robot) {
    robot.Start();
    Camera& camera = *Camera::GetInstance();
    camera.SetTargetPos(-80, 290);
    camera.ChangeState(Camera::STATE_AUTO);
    // Arrival takes exactly 21 updates: the flag is still false before the last of them and true
    // after it.
    for (int tick = 0; tick < 21; ++tick) {
      EXPECT_FALSE(camera.isArrived_);
      camera.Update();
    }
    EXPECT_TRUE(camera.isArrived_);
    EXPECT_EQ(Vector2D(camera.GetBaseX(), camera.GetBaseY()), Vector2D(-80, 290));

    camera.ChangeState(Camera::STATE_MANUAL);
    // Both coordinates lie far outside the limits. One update already pulls the height to within
    // 100 of its limit, and the 80 that follow bring the camera to rest on the limits. The low x
    // ends at the right limit and the high y at the top one.
    camera.SetPosition(-5000, 5000);
    camera.Update();
    EXPECT_EQ(camera.GetBaseY(), camera.GetLimitTopY() + 100);
    for (int tick = 0; tick < 80; ++tick) camera.Update();
    EXPECT_EQ(Vector2D(camera.GetBaseX(), camera.GetBaseY()), Vector2D(camera.GetLimitRight(), camera.GetLimitTopY()));
    EXPECT_EQ(camera.cursorHideWait_, 0);
  });
}

}  // namespace
