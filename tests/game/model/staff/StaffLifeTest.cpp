/*
 * Runs staff members through office life and battle, one update at a time, and checks where they
 * end up. The office tests fill a floor, update the room until a wanted state comes up, and count
 * how the tiles list the member, to find leftover entries and reservations. Planning and the start
 * of team work are driven on the member directly. The battle tests put a clone of the leader into
 * the develop form and measure its states in ticks. The waiting helpers have limits, so a state
 * that does not come cannot hang a test.
 */
#include <map>
#include <utility>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "resources/ResHuman.h"
#include "robot/GameTest.h"
#include "robot/Staffing.h"

namespace {

using StaffLife = GameTest;

DataManager& Rows() { return *DataManager::GetInstance(); }

Room& AddFullFloor(Robot& robot, RoomData* design) {
  Room& room = *robot.Company().AddRoom(design);
  FillFloor(robot, room);
  return room;
}

void TickUntil(Room& room, const std::function<bool()>& condition, int limit = 3000) {
  // The condition is looked at before an update, so one that already holds costs no tick. With a
  // limit of 100 the room gets 100 updates, then the wait throws.
  while (!condition()) {
    if (limit-- == 0) throw RobotFailure("the floor waited in vain");
    room.Update();
  }
}

void TickUntilAtWork(Room& room, const Ref<Staff>& staff) {
  TickUntil(room, [&] { return staff->state_ == Staff::STATE_WORK && staff->IsSitting(); });
}

/// How often the tiles list the member, standing or reserving.
int Listings(const Room& room, FastVector<Staff*> ObjChip::*list, const Ref<Staff>& staff) {
  int count = 0;
  // Counts entries and not tiles, so a member listed twice on one tile gives 2.
  for (const ObjChip& tile : room.objChips_) count += std::ranges::count((tile.*list).Elements(), staff.get());
  return count;
}

int TicksUntil(Staff& fighter, int state) {
  int ticks = 0;
  // Gives 0 when the fighter is already in the state and 1000 when it is not reached, so a timeout
  // shows up as a wrong number and not as an exception.
  for (; fighter.developState_ != state && ticks < 1000; ++ticks) fighter.Update();
  return ticks;
}

// Relies on the walking ids lying side by side from right to down.
bool IsWalkingPose(int sebId) { return sebId >= RESHUMAN_SEB_WALK_RIGHT && sebId <= RESHUMAN_SEB_WALK_DOWN; }

TEST_F(StaffLife, OnEveryFloorDesignPeopleWorkChatAndUseThingsWithoutGettingLost) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    for (RoomData* design : Rows().roomData_) {
      SCOPED_TRACE(design->id_);
      Room& room = AddFullFloor(robot, design);
      std::map<int, int> ticksInState;
      // Indexed by the member's id_, which must therefore stay below the floor's maximum.
      Array<int> lastSeated(room.GetMaxStaffsNum());
      for (int tick = 0; tick < 6000; ++tick) {
        room.Update();
        if (tick == 4000) room.OnStartReinforce();  // everybody dashes back
        if (tick == 4300) room.OnEndReinforce();
        if (tick == 5000) room.OnStartReinforce();
        if (tick == 5003) room.OnEndReinforce();  // on the way
        for (const Ref<Staff>& staff : room.staffs_) {
          ASSERT_TRUE(staff->state_ != Staff::STATE_MOVE || staff->route_.empty() || IsWalkingPose(staff->sebId_));
          ++ticksInState[staff->state_];
          if (staff->IsSitting()) lastSeated[staff->id_] = tick;
          // Nobody may be out of a seat for 1000 ticks in a row; that would mean a member who is
          // stuck or lost.
          ASSERT_LT(tick - lastSeated[staff->id_], 1000);
          ASSERT_TRUE(tick < 500 || staff->state_ != Staff::STATE_WAIT_BACK_OF_DOOR) << "walked off the floor";
          // Tick 4299 is the last before the team work ends and 299 after the call back, so by now
          // the whole floor must be seated, each member listed on one tile and holding no
          // reservation.
          if (tick != 4299) continue;
          EXPECT_TRUE(staff->IsSitting() && staff->IsTyping());
          EXPECT_EQ(Listings(room, &ObjChip::staffs_, staff), 1);
          EXPECT_EQ(Listings(room, &ObjChip::reservedStaffs_, staff), 0);
        }
      }
      EXPECT_GT(ticksInState[Staff::STATE_USE_EQUIPMENT], 0);
      EXPECT_GT(ticksInState[Staff::STATE_TALK], 0);
      room.RemoveAllStaffs();
      robot.Company().rooms_.pop_back();
    }
  });
}

TEST_F(StaffLife, ExhaustionFreesThePieceAndTeamWorkCallsOneBackVisibly) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    Room& room = AddFullFloor(robot, Rows().roomData_[0]);
    const Ref<Staff> staff = room.GetStaff(0);
    const auto tireOut = [&] {
      // With one point left and no stock to refill it, the member soon has to go home.
      staff->hp_ = 1;
      staff->recoveryHpStock_ = 0;
      TickUntil(room, [&] { return staff->state_ == Staff::STATE_STAY_HOME; });
      room.Update();
    };

    TickUntil(
        room, [&] { return staff->state_ == Staff::STATE_USE_EQUIPMENT; }, 20000);
    tireOut();
    EXPECT_EQ(Listings(room, &ObjChip::reservedStaffs_, staff), 0);
    TickUntilAtWork(room, staff);
    EXPECT_GE(staff->GetHpRatio(), 40);

    tireOut();
    ASSERT_EQ(staff->alpha_, 0);
    staff->RecoverHpMax();
    room.OnStartReinforce();
    // Eleven updates are enough to become fully visible but not to sit down, so the member is seen
    // coming back instead of appearing in the chair.
    for (int tick = 0; tick < 11; ++tick) room.Update();
    EXPECT_FALSE(staff->IsSitting());
    EXPECT_EQ(staff->alpha_, 255);
  });
}

TEST_F(StaffLife, AWalkThatFailsFreesThePieceAndKeepsTheLeader) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    Room& room = AddFullFloor(robot, Rows().roomData_[0]);
    const Ref<Staff> staff = room.GetStaff(0);
    robot.Company().SetLeader(staff);
    const auto setOutForEquipment = [&] {
      // An empty route in this mode is the moment when the piece is reserved but the way to it is
      // not yet laid, which lets the test break the walk there.
      TickUntil(
          room, [&] { return staff->moveMode_ == Staff::MOVE_MODE_GOTO_EQUIPMENT && staff->route_.empty(); }, 50000);
      ASSERT_EQ(Listings(room, &ObjChip::reservedStaffs_, staff), 1);
    };

    setOutForEquipment();
    staff->GotoDesk();
    EXPECT_EQ(Listings(room, &ObjChip::reservedStaffs_, staff), 0);

    setOutForEquipment();
    staff->SetPos(-500, 0);  // no route starts here
    // A search without result must put the member back to work and release the piece.
    staff->SearchRoute();
    EXPECT_EQ(staff->state_, Staff::STATE_WORK);
    EXPECT_EQ(Listings(room, &ObjChip::reservedStaffs_, staff), 0);

    staff->moveMode_ = Staff::MOVE_MODE_GOTO_DESK;
    staff->ResetObjIndex();  // the arrival finds no desk
    staff->AddRouteNode({0, 0});
    // Announced before the call, because the arrival reports this failure. The member then starts
    // again from behind the door and is still leader.
    robot.ExpectFailure("the goal is no tile");
    staff->OnArriveNextNode(0, 0);
    EXPECT_EQ(staff->state_, Staff::STATE_WAIT_BACK_OF_DOOR);
    EXPECT_TRUE(staff->IsLeader());
    TickUntilAtWork(room, staff);
  });
}

TEST_F(StaffLife, APunchedLeaderComesBackAsLeader) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    const Ref<Staff> leader = robot.Company().GetLeader();
    Room& room = *leader->room_;
    TickUntilAtWork(room, leader);
    leader->OnPunch();
    TickUntil(
        room, [&] { return leader->alpha_ == 0; }, 20);
    // Being out of sight is not the same as having left: the leader keeps the post meanwhile, and
    // the return must not add a second tile entry.
    EXPECT_TRUE(leader->IsLeader());
    EXPECT_FALSE(leader->IsSitting());
    TickUntilAtWork(room, leader);
    EXPECT_EQ(Listings(room, &ObjChip::staffs_, leader), 1);
  });
}

TEST_F(StaffLife, WhoeverLeavesAFloorLeavesNoTraceAndSettlesOnTheNext) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    Room* here = &AddFullFloor(robot, Rows().roomData_[0]);
    Room* there = robot.Company().AddRoom(Rows().roomData_[0]);
    const Ref<Staff> staff = here->GetStaff(0);
    // The modes are different moments at which a member can be taken off a floor, with a tile or a
    // reservation possibly held. The member returns to the first floor at the end of a round,
    // ready for the next mode.
    for (const int mode : {Staff::MOVE_MODE_GOTO_DESK, Staff::MOVE_MODE_SIT_DOWN, Staff::MOVE_MODE_GOTO_EQUIPMENT,
                           Staff::MOVE_MODE_TO_STAND_TALKING, Staff::MOVE_MODE_GO_HOME}) {
      SCOPED_TRACE(mode);
      if (mode == Staff::MOVE_MODE_GOTO_DESK) staff->GotoDesk();  // while still in the door's queue
      if (mode == Staff::MOVE_MODE_GO_HOME) staff->hp_ = 1, staff->recoveryHpStock_ = 0;
      TickUntil(
          *here, [&] { return staff->moveMode_ == mode; }, 50000);
      here->RemoveStaff(staff);
      EXPECT_EQ(Listings(*here, &ObjChip::staffs_, staff) + Listings(*here, &ObjChip::reservedStaffs_, staff), 0);

      there->AddStaff(staff, true);
      TickUntilAtWork(*there, staff);
      there->RemoveStaff(staff);
      here->AddStaff(staff, true);
    }
  });
}

TEST_F(StaffLife, APlanIsHandedInOnceElevenStepsAfterItIsComplete) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    Player& company = robot.Company();
    const Ref<Staff> staff = company.GetLeader();
    TickUntilAtWork(*staff->room_, staff);
    // The second job is so fast that its planning takes no time. Nobody tells the member that the first round is over.
    for (const int speed : {50, 400}) {
      staff->GetJob()->speed_ = speed;
      company.RemoveAllProposals();
      staff->BitOn(Staff::FLAG_SPECIAL_CHALLENGE);
      staff->ForgetPlan();
      staff->OnStartPlanning();
      // The slow job gets the whole planning time at once, the fast one a single millisecond;
      // either must reach the target quality in this one call.
      staff->UpdatePlanning2(speed == 50 ? company.GetPlanningTimeMillis() : 1);
      EXPECT_EQ(staff->planQuality_, staff->targetQualityPoint_);
      for (int step = 1; step <= 20; ++step) {
        staff->UpdatePlanning2(1);
        // Ten more steps pass without a proposal, the eleventh adds it, and steps 12 to 20 must
        // not add another.
        ASSERT_EQ(company.proposalList_.Size(), step < 11 ? 0 : 1) << step;
      }
      EXPECT_TRUE(company.proposalList_.FirstElement()->Check(Proposal::FLAG_SPECIAL_DEVELOP));
      EXPECT_FALSE(staff->Check(Staff::FLAG_SPECIAL_CHALLENGE));
    }
  });
}

TEST_F(StaffLife, TeamWorkLeavesNoMarkOfTheWorkBefore) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    const Ref<Staff> staff = robot.Company().GetLeader();
    constexpr int all = Staff::FLAG_PLANNING | Staff::FLAG_REINFORCE | Staff::FLAG_PLATFORM_DEVELOP;
    // The three kinds of work start one after the other on the same member, so from the second on
    // a start has to clear the mark of the one before.
    for (const auto& [start, mark] : {std::pair{&Staff::OnStartPlanning, Staff::FLAG_PLANNING},
                                      {&Staff::OnStartReinforce, Staff::FLAG_REINFORCE},
                                      {&Staff::OnStartPlatformDevelop, Staff::FLAG_PLATFORM_DEVELOP}}) {
      std::invoke(start, *staff);
      EXPECT_EQ(staff->flag_ & all, mark);
    }
  });
}

TEST_F(StaffLife, MotivationIsCappedByTheRankAndCopied) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    const Ref<Staff> staff = robot.Company().GetLeader();
    // High enough for the rank to set the limit. The expected ratios fit 100 plus half the rank,
    // 105 for 10 and 149 for 98, and stop at 150.
    staff->proposalChoiceCount_ = 500;
    for (const auto& [rank, ratio] : {std::pair{10, 105}, {98, 149}, {200, 150}}) {
      robot.Company().rank_ = rank;
      EXPECT_EQ(staff->GetMotivationParamUpRatio(), ratio);
      EXPECT_EQ(staff->Clone()->GetTotalParam(), staff->GetTotalParam());
    }
    EXPECT_NE(staff->Clone()->uniqueId_, staff->uniqueId_);
  });
}

TEST_F(StaffLife, AFighterEntersChargesStrikesAndFalls) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    DevelopForm& battle = *AppData::GetInstance()->frmDevelop_;
    // The clone fights while the leader in the office stays a separate object. The last check
    // depends on this: finishing the battle must carry the defeat back to the original, which is
    // left with one hit point.
    const Ref<Staff> fighter = robot.Company().GetLeader()->Clone();
    const auto ticksUntil = [&](int state) { return TicksUntil(*fighter, state); };
    Enemy enemy;
    battle.staffs_ = {fighter};
    fighter->GetJob()->speed_ = 50;
    fighter->ChangeSkill(-1);
    fighter->SetEnemy(&enemy);
    fighter->ReadyToDevelop(true);

    EXPECT_EQ(ticksUntil(Staff::DEVELOP_STATE_EIEIO), 10);
    EXPECT_EQ(ticksUntil(Staff::DEVELOP_STATE_SIT_DOWN), 28);
    EXPECT_GT(fighter->phraseFukidashi_.frame_, 0);
    EXPECT_EQ(ticksUntil(Staff::DEVELOP_STATE_CHARGE), 4);
    EXPECT_EQ(fighter->GetSpeed(), 10);
    EXPECT_EQ(ticksUntil(Staff::DEVELOP_STATE_ATTACK), 49);
    EXPECT_GT(fighter->GetPower(), 0);
    EXPECT_EQ(ticksUntil(Staff::DEVELOP_STATE_CHARGE), 21);

    EnemySkillData stun;
    stun.stateEffect_ = EnemySkillData::STATE_EFFECT_SLEEP;
    stun.stateEffectRate_ = 100;
    fighter->OnSpecialAttacked(&stun);
    // At a rate of 100 the stun is certain and delays the blow: 51 ticks plus about 48 of sleep.
    EXPECT_NEAR(ticksUntil(Staff::DEVELOP_STATE_ATTACK), 51 + 48, 2);

    // Far more damage than the fighter can take, yet the fall is not immediate: the fighter still
    // counts as alive right after the hit and goes down 11 ticks later.
    fighter->OnAttacked(99999);
    EXPECT_TRUE(fighter->IsAlive());
    EXPECT_EQ(fighter->auraGauge_, Staff::AURA_GAUGE_MAX);
    EXPECT_EQ(ticksUntil(Staff::DEVELOP_STATE_DOWN), 11);
    fighter->OnStartStep();
    fighter->OnFinishDevelop();
    EXPECT_FALSE(fighter->IsAlive());
    EXPECT_EQ(robot.Company().GetLeader()->hp_, 1);
  });
}

TEST_F(StaffLife, EveryJobStrikesMoreOftenWithEachLevelOfTheUpgradeAndEachBetterSkill) {
  Play([](Robot& robot) {
    robot.Start(Companies::New);
    const Ref<Staff> fighter = robot.Company().GetLeader()->Clone();
    AppData::GetInstance()->frmDevelop_->staffs_ = {fighter};
    Enemy enemy;
    fighter->SetEnemy(&enemy);
    fighter->ReadyToDevelop(false);
    const auto ticksOfABlow = [&] {
      fighter->OnStartStep();
      // Runs off the first blow, then measures from one attack to the next. This takes two waits,
      // since waiting for ATTACK while still in it would return 0.
      TicksUntil(*fighter, Staff::DEVELOP_STATE_ATTACK);
      const int pause = TicksUntil(*fighter, Staff::DEVELOP_STATE_CHARGE);
      return pause + TicksUntil(*fighter, Staff::DEVELOP_STATE_ATTACK);
    };
    ManagementData& upgrade = *ManagementData::FindByType(ManagementData::EFFECT_TYPE_DEVELOP_SPEED_UP);
    for (const JobData* job : Rows().jobData_) {
      fighter->SetJobId(job->id_);
      fighter->RecoverHpMax();  // the weary make bugs, and make them fast
      fighter->ChangeSkill(-1);
      const int plain = ticksOfABlow();
      int ticks = plain;
      const auto expectFaster = [&](const std::string& with) {
        // Each result becomes the mark for the next, so a level or skill has to beat the one
        // before it and not just the plain time. For skills this needs a table that lists the
        // weaker ones first.
        const int before = std::exchange(ticks, ticksOfABlow());
        EXPECT_LT(ticks, before) << job->name_ << " with " << with;
      };
      while (!upgrade.IsLvMax()) {
        upgrade.LevelUp();
        expectFaster("level " + std::to_string(upgrade.lv_));
      }
      // The upgrade is a shared table row, so it is reset before the skills are measured and
      // before the next job takes its plain time.
      upgrade.lv_ = 1;
      ticks = plain;
      for (const SkillData* skill : Rows().skillData_) {
        if (skill->type_ != SkillData::TYPE_DEVELOP_SPEED_UP) continue;
        fighter->ChangeSkill(skill->id_);
        expectFaster(skill->name_);
      }
    }
  });
}

}  // namespace
