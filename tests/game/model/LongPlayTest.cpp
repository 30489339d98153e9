/*
 * Plays a grown company for 40'000 ticks while changing it at random, and looks for broken rules
 * after every 20. In each round Meddler may hire, move, punch or dismiss staff or change the
 * furniture, then the rooms are updated, StallWatch looks for members who are stuck, and
 * Invariants checks the company as a whole. The dice have a fixed seed, and the first failure ends
 * the run.
 */
#include <map>
#include <random>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/model/staff/StaffMove.h"
#include "robot/GameTest.h"
#include "robot/Invariants.h"
#include "robot/Staffing.h"

namespace {

/// Changes the company at random, through the operations that its screens use.
class Meddler {
 public:
  explicit Meddler(Robot& robot) : robot_(robot), company_(robot.Company()) {}

  void Meddle() {
    Room& room = *company_.GetRoom(Below(company_.GetRoomsNum()));
    const Ref<Staff> member = room.GetStaff(Below(room.GetMaxStaffsNum()));
    // Out of eight throws one hires, two move a member, one punches and four change the furniture.
    switch (Below(8)) {
      case 0:
        if (room.IsEmptyOfStaff()) Hire(robot_, Below(40), room.floor_);
        return;
      case 1:
      case 2:
        // The last member is left alone, since Move may dismiss the one it gets.
        if (member && company_.GetStaffsNum() > 1) Move(member);
        return;
      case 3:
        if (member) member->OnPunch();
        return;
      default:
        return Furnish(room);
    }
  }

 private:
  // The count must be above 0, as it is the divisor.
  int Below(int count) { return static_cast<int>(dice_() % count); }

  void Move(const Ref<Staff>& member) {
    Room& room = *company_.GetRoom(Below(company_.GetRoomsNum()));
    const Ref<Staff> other = Below(2) ? room.GetStaff(Below(room.GetMaxStaffsNum())) : company_.GetSubStaff(Below(3));
    StaffMove move(company_);
    // An empty seat or the member itself can't be swapped. Then half of the throws try another
    // floor, and the rest, including those that hit the member's own floor, are shared between
    // bench and dismissal.
    if (other && other != member) {
      move.Swap(member, other);
    } else if (Below(2) && &room != member->room_) {
      move.ToFloor(member, room);
    } else if (Below(2)) {
      move.ToBench(member);
    } else {
      move.Dismiss(member);
    }
    move.Settle();
  }

  void Furnish(Room& room) {
    const auto& pieces = DataManager::GetInstance()->furnitureData_;
    // Most random pairs of place and piece don't fit, so this tries up to 100 times and stops at
    // the first change that succeeds.
    for (int attempt = 0; attempt < 100; ++attempt) {
      ObjChip& tile = room.objChips_[Below(room.objChips_.Length())];
      ObjChip& other = room.objChips_[Below(room.objChips_.Length())];
      const auto [x, y] = tile.index_;
      FurnitureData* const piece = pieces[Below(pieces.Length())];
      if (room.TryPlace(x, y, piece) && room.PlaceObj(x, y, piece)) return;
      const bool canSwap = room.TryReplacePickUp(x, y) && tile.type_ == other.type_ &&
                           room.TryPlace(other.index_.x, other.index_.y, tile.furnitureData_, true);
      if (canSwap && ObjChip::Replace(&tile, &other)) return;
      // Reached only when neither placing nor swapping worked, and then tried once in twenty
      // times.
      if (Below(20) == 0 && room.TryDestroy(x, y) == Room::DESTROY_RESULT_OK) {
        room.DestroyObj(x, y);
        return;
      }
    }
  }

  Robot& robot_;
  Player& company_;
  std::mt19937 dice_{7};
};

/// Finds members who stand still away from their desks or never leave them, and reservations that never end.
class StallWatch {
 public:
  void Look(const Room& room, int tick) {
    for (const Ref<Staff>& staff : room.staffs_) {
      if (!staff) continue;
      Seen& seen = seen_[staff->uniqueId_];
      const std::tuple pose(staff->state_, staff->x_, staff->y_);
      // The exchange stores the new pose and returns the one from the last look. Working at a desk
      // counts as movement, because a member rightly stays still there.
      if (std::exchange(seen.pose, pose) != pose || staff->state_ == Staff::STATE_WORK) seen.moved = tick;
      if (!HasReservation(room, *staff)) seen.unreserved = tick;
      if (!staff->IsSitting() || staff->IsDash()) seen.up = tick;
      // An assertion leaves only this method, so the loop of the test asks HasFailure itself.
      ASSERT_LT(tick - seen.up, 20'000) << "never leaves the desk";
      ASSERT_LT(tick - seen.moved, 5000) << "frozen in state " << staff->state_;
      ASSERT_LT(tick - seen.unreserved, 3000) << "reserving in state " << staff->state_;
    }
  }

 private:
  struct Seen {
    std::tuple<int, float, float> pose;
    int moved = 0, unreserved = 0, up = 0;  // the last ticks at which it was so
  };

  static bool HasReservation(const Room& room, const Staff& staff) {
    // Compares addresses, so a reservation counts only for this very member.
    return std::ranges::any_of(room.objChips_, [&](const ObjChip& tile) {
      return std::ranges::count(tile.reservedStaffs_.Elements(), &staff) > 0;
    });
  }

  std::map<int, Seen> seen_;
};

TEST_F(GameTest, TheInvariantsHoldThroughLongPlay) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Player& company = robot.Company();
    Meddler meddler(robot);
    StallWatch stalls;
    for (int tick = 0; tick < 40'000 && !HasFailure(); tick += 20) {
      // Meddles in every third round and stops at 32'000. The last 8'000 ticks pass undisturbed,
      // longer than the limits for frozen members and for reservations.
      if (tick % 60 == 0 && tick < 32'000) meddler.Meddle();
      // Planning starts at 3'000, 12'000 and so on, and 3'000 ticks after each start the player is
      // away for seven hours.
      if (tick % 9'000 == 3'000) company.StartPlanning();
      if (tick % 9'000 == 6'000) {
        robot.Away(7h);
        robot.Settle();
      }
      for (const auto& room : company.rooms_) {
        for (int i = 0; i < 20; ++i) room->Update();
        stalls.Look(*room, tick);
      }
      ASSERT_EQ(Invariants::FindBroken(company), std::nullopt) << "tick " << tick;
    }
  });
}

}  // namespace
