/*
 * Drives hiring through the running game: which applicants are drawn, how the street scene ends,
 * whether the album marks a member as found, and where a newcomer is put. A hiring usually passes
 * from the status window in its join step through a tap on the hire button and WelcomeNewcomer,
 * and only then is the company's staff compared. Where a test has two Play blocks, the second
 * continues the saved game, so it sees just what the first one got saved. Some tests change table
 * rows or costs directly to force a situation, and these changes last for the rest of the block.
 */
#include <set>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/staff/Applicants.h"
#include "robot/GameTest.h"
#include "robot/Staffing.h"

namespace {

class HiringTest : public GameTest {
 protected:
  static constexpr int APPLICANT = 43;  // costs 5

  static DataManager& Tables() { return *DataManager::GetInstance(); }

  /// The values of a column among many applicants.
  static std::set<int> Drawn(int StaffData::*column, bool fromMeeting = false) {
    // A set drops repeats and keeps its values sorted, so the last element is the highest one
    // drawn. The expectations below name exact sets, so 1500 draws have to be enough for the
    // rarest value to turn up.
    std::set<int> values;
    for (int i = 0; i < 1500; ++i) values.insert(Tables().staffData_[ChooseApplicant(fromMeeting)]->*column);
    return values;
  }

  static Ref<SubForm> OpenApplicant(Robot& robot) {
    // The caller keeps the reference so that it can still read the result after the window has
    // closed.
    const Ref<SubForm> status = SubForm::CreateStaffStatus(
        Staff::CreateStaff(APPLICANT), SubForm::STAFF_STATUS_STEP_JOIN, {.isRemovesSubForms = false});
    robot.Open(status);
    return status;
  }

  // Hiring at cost 0 takes up desks without using the floor's cost limit, so a full floor and an
  // exhausted one stay separate conditions.
  static void Fill(Robot& robot, int floor) {
    while (robot.Company().GetRoom(floor)->IsEmptyOfStaff()) Hire(robot, 8, floor)->cost_ = 0;
  }
  // Raises the cost of the member in slot 0 until 4 is left. With a limit of 50 and a total of 20
  // it adds 26, and an applicant who costs 5 no longer fits although desks may be free. Slot 0 has
  // to be occupied.
  static void Exhaust(Robot& robot, int floor) {
    const Room& room = *robot.Company().GetRoom(floor);
    MemberAt(robot, floor, 0)->cost_ += room.GetCostMax() - room.GetTotalCost() - 4;
  }
};

TEST_F(HiringTest, ApplicantsComeByCharismaAndRegion) {
  Play([](Robot& robot) {
    robot.Start();
    // A reference into the avatar, so the assignments below change what the next draw sees.
    int& charisma = robot.Company().avatar_->params_[Avatar::PARAM_CHARISMA];
    // The pairs sit on the edges: 199 still stops at rank 2 while 200 reaches 3, and from 600 up
    // to 9999 the top stays 4.
    for (const auto& [value, topRank] : {std::pair{199, 2}, {200, 3}, {600, 4}, {9999, 4}}) {
      charisma = value;
      EXPECT_EQ(*Drawn(&StaffData::rank_).rbegin(), topRank) << value;
    }
    EXPECT_EQ(Drawn(&StaffData::area_), std::set{0});
    // Charisma is still 9999 here, yet a meeting also yields ranks 5 and 6 and nobody below 3.
    EXPECT_EQ(Drawn(&StaffData::rank_, true), (std::set{3, 4, 5, 6}));

    Tables().areaData_[0]->isAdvanced_ = true;  // its people have rank 2
    EXPECT_EQ(Drawn(&StaffData::area_), std::set{0}) << "nobody there has the rank that was drawn";
    // At 200 rank 2 can be drawn again, so the people of the advanced area appear beside those of
    // area 0.
    charisma = 200;
    EXPECT_EQ(Drawn(&StaffData::area_), (std::set{0, 1}));

    // With the whole table flagged as special no ordinary candidate is left, and the draw must
    // still return somebody: the row with id 27.
    for (StaffData* row : Tables().staffData_) row->BitOn(StaffData::FLAG_SPECIAL);
    EXPECT_EQ(Drawn(&StaffData::id_), std::set{27});
  });
}

TEST_F(HiringTest, AHurriedStreetEndsInOneDecisionAndOneSavedMember) {
  Play([](Robot& robot) {
    robot.Start();
    Tables().eventData_[EventData::EV_RECRUIT_NETWORK]->execScript_.clear();
    robot.Open(SubForm::CreateHopeJoin(false, true, {}, false, APPLICANT));
    // A key held down hurries the scene along. Its repeats must not open the decision more than
    // once, hence the exact count of one.
    robot.Hold(GameView::ID_KEYPRESS, 0, 40);
    EXPECT_EQ(FormManager::GetInstance()->CountSubFormTypeOf(SubForm::TYPE_STAFF_STATUS), 1);
    // The album mark is set as soon as the applicant's status is shown, before the decision.
    EXPECT_TRUE(Tables().staffData_[APPLICANT]->find_);
    robot.Tap("採用!!");
    robot.WaitFor(SubForm::TYPE_NEWCOMER);
    EXPECT_EQ(robot.Company().staffs_.Size(), 3) << "not before the welcome";
    WelcomeNewcomer(robot);
    robot.Settle();
    EXPECT_TRUE(SubForm::OnStack().empty());
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().staffs_.Size(), 4);
    // Slots count from 0, so slot 3 is the fourth member, the one who joined after the first
    // three.
    EXPECT_EQ(MemberAt(robot, 0, 3)->staffData_->id_, APPLICANT);
    EXPECT_EQ(MemberAt(robot, 0, 3)->vx_, 0) << "the walker stays on the street";
  });
}

TEST_F(HiringTest, TheAlbumKnowsEverybodyWhoWorksHere) {
  constexpr int PRIZES[] = {106, 107};
  const auto isFound = [](int id) { return Tables().staffData_[id]->find_; };
  Play([&](Robot& robot) {
    robot.Start();
    for (const int id : PRIZES) {
      robot.Open(SubForm::CreateStaffStatus(Staff::CreateStaff(id), SubForm::STAFF_STATUS_STEP_JOIN,
                                            {.isRemovesSubForms = false}));
      robot.Tap("採用!!");
      WelcomeNewcomer(robot);
      robot.Settle();
      EXPECT_TRUE(isFound(id));
      Tables().staffData_[id]->find_ = false;  // as older saves have it
    }
    robot.Save();
  });
  Play([&](Robot& robot) {
    robot.Continue();
    // The mark was cleared before saving, so it can only be true here if loading restores it for
    // people who are employed.
    for (const int id : PRIZES) EXPECT_TRUE(isFound(id));
  });
}

TEST_F(HiringTest, TheNewcomerGetsTheLowestFloorThatSuitsOrTheBench) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    // The floor is where the newcomer must end up. A null notice means that no message is awaited.
    struct Case {
      std::function<void()> prepare;
      int floor;
      const char* notice;
    };
    // The cases build on each other and must stay in this order. First floor 0 has no desk and
    // floor 1 no cost left, so floor 2 takes the newcomer. Then floor 2 runs out of cost as well,
    // and after that out of desks, but the free desk on floor 1 keeps the reason a matter of cost.
    // Only when floor 1 is filled too does the notice speak of space.
    const Case CASES[] = {
        {[&] { Fill(robot, 0), Exhaust(robot, 1); }, 2, nullptr},
        {[&] { Exhaust(robot, 2); }, BENCH, "コストがあふれるので、"},
        {[&] { Fill(robot, 2); }, BENCH, "コストがあふれるので、"},  // floor 1 still has a desk
        {[&] { Fill(robot, 1); }, BENCH, "空きがないので、"},
    };
    for (const auto& [prepare, floor, notice] : CASES) {
      prepare();
      OpenApplicant(robot);
      robot.Tap("採用!!");
      WelcomeNewcomer(robot);
      if (notice) robot.WaitUntil([&] { return robot.Shows(notice); }, 100);
      robot.Settle();
      const Ref<Staff> newcomer = robot.Company().staffs_.LastElement();
      EXPECT_EQ(newcomer->staffData_->id_, APPLICANT);
      // The member's own id_ serves as the slot on the floor or bench, unlike staffData_->id_,
      // which names the table row.
      EXPECT_EQ(MemberAt(robot, floor, newcomer->id_), newcomer);
      EXPECT_EQ(newcomer->GetHpRatio(), 100);
    }

    while (robot.Company().GetEmptySubStaffNum() > 0) Hire(robot, 8, BENCH);
    // Desks and bench are all taken now, so hiring leads to the staff list to make room. Going
    // back twice and agreeing gives the applicant up, and the headcount must not have changed.
    const int employed = robot.Company().staffs_.Size();
    const Ref<SubForm> status = OpenApplicant(robot);
    robot.Tap("採用!!");
    robot.SettleUntil(SubForm::TYPE_STAFF_LIST, 300);
    robot.Back();
    robot.SettleUntil(SubForm::TYPE_STAFF_STATUS, 300);
    robot.Back();
    robot.Tap("はい");
    robot.Settle();
    EXPECT_EQ(status->GetResult(), 1);
    EXPECT_EQ(robot.Company().staffs_.Size(), employed);
  });
}

}  // namespace
