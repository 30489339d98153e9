/*
 * Goes through the commands of a member's menu: power-up, evolution, change of floor, dismissal,
 * the bench and the leadership, along with the status and state lists nearby. The helpers of the
 * fixture choose a command and agree to the question that follows, so the tests mainly state the
 * situation and its outcome. Most run in the company called Grown, and their slot, card and
 * headcount numbers depend on how it is staffed. Lasting effects are checked in a second Play
 * block, which loads the saved game.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Staffing.h"

namespace {

class StaffMenuTest : public GameTest {
 protected:
  // The numbers that the menu's cells and buttons answer to, combined with VALUE_SELECT when
  // tapped.
  static constexpr int POWER_UP = 0, EVOLVE = 2, CHANGE_FLOOR = 3, DISMISS = 4, SWITCH_BENCH = 5, MAKE_LEADER = 6;

  // Settles first, so that the menu has come to rest before it is tapped. Dismissal and the bench
  // are buttons, the other commands are cells of the list, and the two kinds have different ids.
  static void Choose(Robot& robot, int command) {
    robot.Settle();
    const bool isButton = command == DISMISS || command == SWITCH_BENCH;
    robot.Tap(isButton ? GameView::ID_DLGCMD : GameView::ID_LIST, GameView::VALUE_SELECT | command);
  }

  static void Agree(Robot& robot) {
    robot.Tap("はい");
    robot.Settle();
  }

  /// From the member's menu until the farewell scene has closed.
  static void Dismiss(Robot& robot) {
    Choose(robot, DISMISS);
    ConfirmDismissal(robot);
  }
};

TEST_F(StaffMenuTest, TheMemberWhomTheCameraFollowsGoesToTheBenchAndBack) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    GameForm& office = *AppData::GetInstance()->frmGame_;
    const Ref<Staff> leader = robot.Company().GetLeader();
    office.StartCatch(leader);
    robot.Step(40);
    // Without the camera on the leader the later check for a lost focus would prove nothing, so
    // the test stops here if it fails.
    ASSERT_EQ(office.GetFocusedStaff(), leader);
    robot.Open(SubForm::CreateStaffMenu(leader));
    Choose(robot, SWITCH_BENCH);
    Agree(robot);
    robot.Step(20);
    EXPECT_EQ(robot.Top().get(), &office);
    EXPECT_FALSE(office.GetFocusedStaff());
    // Two people were waiting already, so the leader gets slot 2, and the next member on the
    // ground floor takes over the leadership.
    EXPECT_EQ(MemberAt(robot, BENCH, 2), leader);
    EXPECT_EQ(robot.Company().GetLeader(), MemberAt(robot, 0, 1));

    robot.Open(SubForm::CreateStaffMenu(leader));
    // Somebody on the bench cannot be made leader, so the command is not offered.
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | MAKE_LEADER));
    Choose(robot, SWITCH_BENCH);
    Agree(robot);
    // The way back leads to the desk that was left empty, but the leadership does not come back
    // with it.
    EXPECT_EQ(MemberAt(robot, 0, 0), leader);
    EXPECT_FALSE(leader->IsLeader());
  });
}

TEST_F(StaffMenuTest, DismissalLeavesAGiftAndKeepsTheChosenLeader) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Player& company = robot.Company();
    const Ref<Staff> chosen = MemberAt(robot, 2, 1);
    // The name identifies the chosen leader after loading, when this reference is of no more use.
    chosen->SetLastName("Chosen\b");
    robot.Open(SubForm::CreateStaffMenu(chosen));
    Choose(robot, MAKE_LEADER);
    Agree(robot);
    robot.Back();

    const int items = company.GetItemStock();
    for (const int floor : {0, BENCH}) {
      robot.Open(SubForm::CreateStaffMenu(MemberAt(robot, floor, 0)));
      Dismiss(robot);
      EXPECT_TRUE(SubForm::OnStack().empty()) << "the menu goes with its member";
      EXPECT_FALSE(MemberAt(robot, floor, 0));
    }
    // One gift for each of the two dismissals. The headcount of 12 is likewise the fourteen from
    // the start less two.
    EXPECT_EQ(company.GetItemStock(), items + 2);
    EXPECT_EQ(company.staffs_.Size(), 12);
  });
  // The first block never asks for a save, so the game itself must have stored the dismissals and
  // the chosen leader.
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetLeader()->GetLastName(), "Chosen\b");
    EXPECT_EQ(robot.Company().GetStaffsNum() + robot.Company().GetSubStaffsNum(), 12);
  });
}

TEST_F(StaffMenuTest, AnEmptyItemBoxLeadsToTheShopAndAnOverfullOneMustBeCleared) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    EmptyItemBox();
    robot.Open(SubForm::CreateStaffMenu(MemberAt(robot, 1, 0)));
    Choose(robot, POWER_UP);
    Agree(robot);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_ITEM_SHOP);
    robot.Back();

    // Fills the box exactly to its capacity. The farewell gift is then one too many, and the
    // window for clearing the box has to appear. Going back from the shop has uncovered the menu
    // that Dismiss needs.
    Item(2)->Add(robot.Company().GetItemCapacity());
    Dismiss(robot);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_ITEM_BOX_FULL);
  });
}

TEST_F(StaffMenuTest, OnlyBelowTheTopJobAnHourglassIsRecommended) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = MemberAt(robot, 1, 1);
    // The top job comes second because the promotions stay with the member.
    for (const bool isTopJob : {false, true}) {
      while (isTopJob && !staff->IsJobRankMax()) staff->EvolveJob();
      // Set after the promotions, so the limit is reached in both passes and evolving is refused
      // whatever the job.
      staff->evolvedCount_ = staff->staffData_->evolveMaxNum_;
      robot.Open(SubForm::CreateStaffMenu(staff));
      Choose(robot, EVOLVE);
      robot.SettleUntil([&] { return robot.Shows("進化可能回数を超えています。"); });
      // The two hints exclude each other: at the top job the member is told so, and below it the
      // hourglass is recommended.
      EXPECT_EQ(robot.Shows("これが一番上の職業です。"), isTopJob);
      EXPECT_EQ(robot.Shows("「もう一度の砂時計」"), !isTopJob);
      robot.Leave();
    }
  });
}

TEST_F(StaffMenuTest, TheLastMemberOfAFloorStays) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    // Leaves slot 0 as the only one on the ground floor.
    for (const int slot : {1, 2}) robot.Company().GetRoom(0)->MoveStaffToWaitingRoom(MemberAt(robot, 0, slot));
    robot.Open(SubForm::CreateStaffMenu(MemberAt(robot, 0, 0)));
    // All three commands would empty the floor. The menu stays open after a refusal, so the next
    // one can be chosen from the same place.
    for (const int command : {CHANGE_FLOOR, DISMISS, SWITCH_BENCH}) {
      Choose(robot, command);
      robot.Step(10);
      EXPECT_TRUE(robot.Shows(command == DISMISS ? "最後の１人は解雇できません。" : "最後の１人は移動できません。"))
          << command;
    }
  });
}

TEST_F(StaffMenuTest, PagingSkipsGapsAndAMoveEndsInOneList) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    // Makes the gap in slot 1 that the arrows have to skip.
    robot.Company().GetRoom(1)->MoveStaffToWaitingRoom(MemberAt(robot, 1, 1));
    robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_STAFF);
    robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
    // Kept so that its selection can be read later, after the paging in the menu above it.
    const Ref<SubForm> list = RefCast<SubForm>(robot.Top());
    robot.Open(SubForm::CreateStaffMenu(MemberAt(robot, 1, 0)));
    // From slot 0 the left arrow wraps round to slot 4, the right one returns to 0, and the next
    // goes to 2 because slot 1 is empty.
    for (const auto& [arrow, slot] :
         {std::pair{GameView::KEYID_LEFT, 4}, {GameView::KEYID_RIGHT, 0}, {GameView::KEYID_RIGHT, 2}}) {
      robot.Tap(GameView::ID_ARROW, arrow);
      EXPECT_TRUE(robot.Shows(MemberAt(robot, 1, slot)->GetFullName())) << slot;
    }

    Choose(robot, CHANGE_FLOOR);
    robot.Settle();
    robot.Back();
    robot.WaitFor(SubForm::TYPE_STAFF_MENU);
    // Each floor takes 12 cards and the top floor comes first, so 12 + 2 is slot 2 on floor 1: the
    // selection has followed the arrows.
    EXPECT_EQ(list->select_, 12 + 2) << "the second block of cards is the middle floor";

    const Ref<Staff> moved = MemberAt(robot, 1, 2);
    Choose(robot, CHANGE_FLOOR);
    robot.Settle();
    // 24 + 3 is slot 3 in the third block, the ground floor.
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | (24 + 3));
    robot.Settle();
    EXPECT_EQ(MemberAt(robot, 0, 3), moved);
    // The menu and the list used for choosing are both gone, and only one list remains.
    EXPECT_EQ(SubForm::OnStack().Length(), 1);
    robot.Leave();
  });
}

TEST_F(StaffMenuTest, TheStatusExplainsTheSkillAndStaysWhileAFloorCostsTooMuch) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Ref<Staff> staff = MemberAt(robot, 1, 0);
    robot.Open(SubForm::CreateStaffStatus(staff, SubForm::STAFF_STATUS_STEP_NORMAL));
    // Too short a hold to bring up the explanation, so return still acts on the status itself. The
    // longer hold of 20 below opens it, and either a key or a tap elsewhere closes it.
    robot.Hold(GameView::ID_OVER, GameView::VALUE_1, 8);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_STAFF_STATUS);
    robot.Press("return");
    robot.SettleUntil(SubForm::TYPE_POWER_UP_ITEM_LIST, 200);
    robot.Back();
    for (const bool byKey : {false, true}) {
      robot.Hold(GameView::ID_OVER, GameView::VALUE_1, 20);
      robot.WaitFor(SubForm::TYPE_SKILL_INFO, 5);
      robot.Step(5);
      byKey ? robot.Press("return") : robot.TapAt(120, 200);
      robot.WaitFor(SubForm::TYPE_STAFF_STATUS, 5);
    }

    // Keeps the old cost and sets one beyond the floor's limit, so the close button must be
    // refused. Putting it back is what lets the same button work afterwards.
    const int cost = std::exchange(staff->cost_, 99);
    robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_CLOSE);
    robot.Settle();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_STAFF_STATUS);
    staff->cost_ = cost;
    robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_CLOSE);
    EXPECT_TRUE(SubForm::OnStack().empty());
  });
}

TEST_F(StaffMenuTest, TheStateListWrapsOverTheFloorsAndLeadsToTheirSkills) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    robot.Open(SubForm::CreateStaffStateList(0, 0, false));
    // One step down from floor 0 wraps to the top floor, which is why the skill is compared with a
    // member of floor 2.
    robot.Press("down");
    robot.Tap("スキル確認");
    robot.WaitFor(SubForm::TYPE_STAFF_SKILL_LIST);
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 3);
    robot.WaitFor(SubForm::TYPE_SKILL_INFO);
    const std::string& explanation = MemberAt(robot, 2, 3)->GetSkill()->explain_;
    // Compares only the text before the first tag or line break, so "abc<x" is looked for as
    // "abc". Without either, find_first_of gives npos and substr takes the whole text.
    EXPECT_TRUE(robot.Shows(explanation.substr(0, explanation.find_first_of("<\n"))));
    robot.Back();
    robot.Tap("体力確認");
    robot.WaitFor(SubForm::TYPE_STAFF_STATE_LIST, 5);
  });
}

}  // namespace
