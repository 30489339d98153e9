/*
 * Runs planning rounds inside a simulated company and checks how proposals are ordered, who hands
 * them in and what a round leaves behind. The tests set fields of Player and Staff directly, then
 * let the Robot step the game until a condition holds or a form turns up. Where a test has several
 * sessions, Later moves time on between them and the company comes back from the save. Rounds and
 * cases within one test share the same company, so their order matters.
 */
#include <map>
#include <set>
#include <tuple>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/JobData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/model/staff/StaffMove.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

using PlayerPlanningTest = GameTest;

TEST_F(PlayerPlanningTest, PlansStandByGenreThenGradeAndTheNewestOfEqualsFirst) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    int number = 0;
    // Each pair is a genre row and a grade, and quality_ only serves as a serial number from 1 to
    // 7. The expected order reads: plan 3 of genre 7, then 6, 1, 5, 4 of genre 5 with grades 3, 3,
    // 2, 1, then 2 and 7 of genre 2. Plans 1 and 6 are equal, so the later insert comes first.
    for (const auto& [genreId, grade] : {std::pair{5, 3}, {2, 4}, {7, 0}, {5, 1}, {5, 2}, {5, 3}, {2, 0}}) {
      const Ref<Proposal> plan = New<Proposal>();
      plan->SetIdea(IdeaData::TYPE_GENRE, DataManager::GetInstance()->ideaData_[genreId]);
      plan->grade_ = grade;
      plan->quality_ = ++number;
      company.InsertProposal(plan);
    }
    Array<int> order;
    for (const Ref<Proposal>& plan : company.proposalList_) order.push_back(plan->quality_);
    EXPECT_EQ(order, (Array<int>{3, 6, 1, 5, 4, 2, 7}));
  });
}

TEST_F(PlayerPlanningTest, PlanningStartsAnewWhenOnlyPeopleWhoHaveLeftHandedInPlans) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    constexpr int nobody = 1'000'000;
    company.StartPlanning();
    company.AddProposal(World().GetIdeaList(IdeaData::TYPE_GENRE, false)[0]->id_, nobody, 100);
    company.UseSpeedDevelop();
    // With the elapsed time at its full length the round is over at the next update, without being
    // played through.
    company.planningElapsedTime_ = company.GetPlanningTimeMillis();

    robot.SettleUntil([&] { return company.IsWaitingPlan() && !company.IsCompletedPlanning(); });
    // The restart has to drop the orphaned plan and the speed-up as well, not just reset the time.
    EXPECT_TRUE(company.proposalList_.IsEmpty());
    EXPECT_FALSE(company.IsSpeedDevelop());
    EXPECT_TRUE(company.GetLeader()->Check(Staff::FLAG_PLANNING));
  });
}

TEST_F(PlayerPlanningTest, EverybodyHandsInAPlanWhereverTheTimePasses) {
  const auto expectAllPlans = [](Robot& robot) {
    robot.SettleUntil(SubForm::TYPE_PROPOSAL_ARRIVAL);
    EXPECT_EQ(robot.Company().proposalList_.Size(), robot.Company().GetStaffsNum());
  };
  Play([&](Robot& robot) {
    robot.Start(Companies::Grown);
    robot.Company().StartPlanning();  // while the new ones are on their way to their desks
    // Saved before the speed-up, so this save holds a round that is still running.
    robot.Save();
    robot.Company().UseSpeedDevelop();
    expectAllPlans(robot);
  });
  Later(1h);
  Play([&](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    expectAllPlans(robot);
    robot.Step(60);
  });
  Play([](Robot& robot) {  // the same plans, not drawn anew
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.WaitFor<GameForm>();
    EXPECT_EQ(robot.Company().proposalList_.Size(), robot.Company().GetStaffsNum());
  });
}

TEST_F(PlayerPlanningTest, WhoeverMovesTakesThePlanAlongAndHandsItInOnce) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Player& company = robot.Company();
    Room &ground = *company.GetRoom(0), &upstairs = *company.GetRoom(1), &top = *company.GetRoom(2);
    const Ref<Staff> quick = upstairs.GetStaff(0), benched = top.GetStaff(0);
    quick->GetJob()->speed_ = 400;  // plans in no time
    FestivalManager::GetInstance()->SetFestivalDevelop(true);
    company.StartPlanning();
    // Half the round has passed when the moving starts and quick has already completed, so both a
    // running time and a finished plan have to survive it.
    company.UpdatePlanning(company.GetPlanningTimeMillis() / 2);
    robot.WaitUntil([&] { return quick->Check(Staff::FLAG_PLANNING_COMPLETED); });

    using Plan = std::tuple<std::int64_t, int, bool>;
    // Keyed by uniqueId_ because rooms and slots change during the move; two snapshots are equal
    // only if the same people have the same progress.
    const auto plans = [&] {
      std::map<int, Plan> all;
      for (const Ref<Staff>& staff : company.staffs_) {
        all[staff->uniqueId_] = {staff->planningTotalElapsedTime_, staff->targetQualityPoint_,
                                 staff->Check(Staff::FLAG_FESTIVAL)};
      }
      return all;
    };
    const std::map<int, Plan> before = plans();
    StaffMove move(company);
    for (int slot = 0; slot < 3; ++slot) move.Swap(ground.GetStaff(slot), upstairs.GetStaff(slot));
    // Both are taken through a bench, a floor that is being reinforced and an ordinary floor,
    // since each stop could lose or restart a plan. The flag has to be off again before the last
    // step.
    for (const Ref<Staff>& staff : {quick, ground.GetStaff(1)}) {
      ASSERT_TRUE(move.ToBench(staff));
      top.BitOn(Room::FLAG_REINFORCING);
      ASSERT_TRUE(move.ToFloor(staff, top));
      top.BitOff(Room::FLAG_REINFORCING);
      ASSERT_TRUE(move.ToFloor(staff, ground));
    }
    ASSERT_TRUE(move.ToBench(benched));
    move.Settle();
    EXPECT_EQ(plans(), before);

    company.UpdatePlanning(company.GetPlanningTimeMillis());
    robot.SettleUntil(SubForm::TYPE_PROPOSAL_ARRIVAL);
    std::set<int> authors;
    // The set drops repeated authors, so its size proves that nobody is missing, while the equal
    // list size below proves that nobody handed in twice.
    for (const Ref<Proposal>& plan : company.proposalList_) authors.insert(plan->staffUniqueId_);
    EXPECT_EQ(std::ssize(authors), company.GetStaffsNum());
    EXPECT_EQ(company.proposalList_.Size(), company.GetStaffsNum());

    company.StartPlanning();
    // He left the floor in the previous round, so his old elapsed time must not come back with
    // him.
    ASSERT_TRUE(StaffMove(company).ToFloor(benched, top));
    EXPECT_EQ(benched->planningTotalElapsedTime_, 0) << "a new round";
  });
}

TEST_F(PlayerPlanningTest, ASpecialChallengeNeedsEarlierStartsOfTheDayAndComesOnceADay) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const Ref<Staff> leader = company.GetLeader();
    const std::int64_t now = company.GetCurrentTime(), dayBeforeYesterday = now - 48 * 3600000;
    struct Case {
      int startsToday;
      std::int64_t lastStart, lastChallenge;
      bool isPossible, isLeaderBusy = false;
    };
    // In turn: one start is too few, two are enough, a challenge has already come today, the two
    // starts are from an earlier day, and the leader's room is being reinforced.
    const Case cases[] = {{1, now, dayBeforeYesterday, false},
                          {2, now, dayBeforeYesterday, true},
                          {2, now, now, false},
                          {2, dayBeforeYesterday, dayBeforeYesterday, false},
                          {2, now, dayBeforeYesterday, false, true}};
    for (const Case& c : cases) {
      bool hasCome = false;
      // The flag is not taken off again, so the case with the busy leader has to stay the last
      // one.
      if (c.isLeaderBusy) leader->room_->BitOn(Room::FLAG_REINFORCING);
      // One hit in 30 starts is enough for a possible case, while an impossible one must not have
      // a single hit.
      for (int attempt = 0; attempt < 30; ++attempt) {
        // Written before each attempt, so that nothing the previous StartPlanning stored counts
        // towards this one.
        World().save_->ints[AppData::SAVEI_PLANNING_COUNT_TODAY] = c.startsToday;
        World().save_->lngs[AppData::SAVEL_PLANNING_LAST_TIME] = c.lastStart;
        World().save_->lngs[AppData::SAVEL_SPECIAL_CHALLENGE_LAST_TIME] = c.lastChallenge;
        leader->BitOff(Staff::FLAG_SPECIAL_CHALLENGE);
        company.StartPlanning();
        hasCome |= leader->Check(Staff::FLAG_SPECIAL_CHALLENGE);
      }
      EXPECT_EQ(hasCome, c.isPossible) << "case " << &c - cases;
    }
  });
}

}  // namespace
