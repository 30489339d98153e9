/*
 * Exercises the staff list, the list of the waiting room and the StaffMove class behind them. Most
 * tests open a list through the main menu or directly, act on it by taps, keys, drags or the
 * wheel, and then read the list's own fields or the staff. The leader test uses StaffMove without
 * any screen: it makes one move, calls Settle and checks the whole company. Bench members belong
 * to the company's staffs_ but are counted apart from those on the floors.
 */
#include "engine/input/VirtualInput.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/model/staff/StaffMove.h"
#include "game/play/RealTimeForm.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Staffing.h"

namespace {

using StaffListTest = GameTest;

TEST_F(StaffListTest, ASwapWithTheWaitingRoomKeepsEverybodyAndIsSavedEvenWhenAllScreensAreClosed) {
  Play([](Robot& robot) {
    robot.Start();
    Hire(robot, 5, BENCH);
    // The name marks this member for the second block, where the objects are new ones. It ends in
    // a control character, which has to survive saving too.
    Hire(robot, 6, BENCH)->SetLastName("Waiting\b");
    // The list is opened to find a partner for the member in slot 2. Button 0 leads on to the
    // waiting room, where card 1 is the second person hired above.
    robot.Open(SubForm::CreateStaffList(SubForm::STAFF_LIST_MODE_SELECT_CHANGE_FLOOR,
                                        robot.Company().GetRoom(0)->GetStaff(2), 2));
    robot.Tap(GameView::ID_BUTTON, 0);
    robot.WaitFor(SubForm::TYPE_SUB_STAFF_LIST);
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
    robot.Settle();
    // The screens are taken away from outside instead of being closed one by one. No save is
    // requested here, so the game has to store the swap by itself.
    AppData::GetInstance()->RemoveAllSubForms(false);
    robot.Step(5);
    robot.Settle();
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetRoom(0)->GetStaff(2)->GetLastName(), "Waiting\b");
    // Three on the floor and two waiting, as before the swap: nobody was lost or doubled.
    EXPECT_EQ(robot.Company().GetStaffsNum(), 3);
    EXPECT_EQ(robot.Company().GetSubStaffsNum(), 2);
  });
}

TEST_F(StaffListTest, EveryMoveLeavesOneLeaderOnAFloorWithThePendingChallenge) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Room& ground = *company.GetRoom(0);
    Room& upstairs = *company.AddRoom(DataManager::GetInstance()->roomData_[0]);
    const Ref<Staff> waiting = Hire(robot, 5, BENCH);
    // The pending challenge belongs to the leadership, so the flag has to pass on whenever
    // somebody else becomes leader.
    company.GetLeader()->BitOn(Staff::FLAG_SPECIAL_CHALLENGE);

    using Move = std::function<void(StaffMove&, Ref<Staff>)>;
    // The moves run one after another on the same company, so each starts from what the last one
    // left. Swapping desks or changing floors keeps the leader. Going to the bench, by swap or
    // directly, or leaving the company passes the leadership to another member.
    const std::pair<Move, bool> MOVES[] = {
        {[&](StaffMove& move, Ref<Staff> leader) { move.Swap(leader, ground.GetStaff(1)); }, true},
        {[&](StaffMove& move, Ref<Staff> leader) { move.Swap(ground.GetStaff(2), leader); }, true},
        {[&](StaffMove& move, Ref<Staff> leader) { move.ToFloor(leader, upstairs, 3); }, true},
        {[&](StaffMove& move, Ref<Staff> leader) { move.Swap(waiting, leader); }, false},
        {[&](StaffMove& move, Ref<Staff> leader) { move.ToBench(leader); }, false},
        {[&](StaffMove& move, Ref<Staff> leader) { move.Dismiss(leader); }, false},
    };
    for (const auto& [make, keepsLeader] : MOVES) {
      const Ref<Staff> before = company.GetLeader();
      StaffMove move(company);
      make(move, before);
      // The leader is read only after Settle, and it is compared with the one noted before the
      // move.
      move.Settle();
      const Ref<Staff> leader = company.GetLeader();
      EXPECT_EQ(leader == before, keepsLeader);
      // Looking the leader up by unique id must give the same object that the company names as
      // leader.
      EXPECT_EQ(company.GetStaffByUniqueId(leader->uniqueId_), leader);
      for (const Ref<Staff>& staff : company.staffs_) {
        // Checked over the whole staff, bench included, so a former leader who keeps the role or
        // the flag is found as well.
        EXPECT_EQ(staff->IsLeader(), staff == leader);
        EXPECT_EQ(staff->Check(Staff::FLAG_SPECIAL_CHALLENGE), staff == leader);
      }
      // Whoever is employed is either on a floor or on the bench, also after the dismissal has
      // made the staff smaller.
      EXPECT_EQ(company.GetStaffsNum() + company.GetSubStaffsNum(), company.staffs_.Size());
    }
  });
}

TEST_F(StaffListTest, TheTopBarIsAwayJustWhileTheListShowsItsStrip) {
  Play([](Robot& robot) {
    robot.Start();
    const RealTimeForm& bar = *AppData::GetInstance()->frmRealTime_;
    robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_STAFF);
    robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
    robot.Open(SubForm::CreateDialog("?"));
    EXPECT_TRUE(bar.IsReplacedByStrip()) << "the list shows behind a dialog";
    robot.Back();
    robot.Open(SubForm::CreateStaffMenu(robot.Company().GetLeader()));
    EXPECT_FALSE(bar.IsReplacedByStrip()) << "the menu covers the list";
    robot.Leave();
    EXPECT_FALSE(bar.IsReplacedByStrip());
  });
}

TEST_F(StaffListTest, WhoHasBeenLookedAtIsNewUntilTheListCloses) {
  Play([](Robot& robot) {
    robot.Start();
    // Both start out as new. Only the first on the bench gets looked at below, so the second shows
    // that the flag is not cleared for the whole list.
    const Ref<Staff> waiting = Hire(robot, 5, BENCH), unseen = Hire(robot, 6, BENCH);
    robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_STAFF);
    robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
    robot.Tap(GameView::ID_BUTTON, 0);
    robot.WaitFor(SubForm::TYPE_SUB_STAFF_LIST);
    robot.Step(5);
    // While the list is open the flag stays, even for the member already looked at. Closing the
    // list clears it.
    EXPECT_TRUE(waiting->Check(Staff::FLAG_NEW));
    robot.Back();
    robot.WaitFor(SubForm::TYPE_STAFF_LIST);
    EXPECT_FALSE(waiting->Check(Staff::FLAG_NEW));
    EXPECT_TRUE(unseen->Check(Staff::FLAG_NEW));
  });
}

TEST_F(StaffListTest, TheKeyboardReachesTheWaitingRoomAndTheWayThere) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_STAFF);
    robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
    // Three steps down lead to the button of the waiting room, which return then presses. In the
    // waiting room one step up reaches the way back.
    for (int row = 0; row < 3; ++row) robot.Press("down");
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_SUB_STAFF_LIST);
    robot.Press("up");
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_STAFF_LIST);

    robot.Press("down");
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_STAFF_MENU);
    robot.Settle();
    // One step up in the menu reaches the command that asks whether to move the member to the
    // waiting room.
    robot.Press("up");
    robot.Press("return");
    robot.WaitUntil([&] { return robot.Shows("控え室へ移動しますか？"); }, 20);
  });
}

TEST_F(StaffListTest, TheKeysNeverMoveTheCursorOutOfSight) {
  Play([](Robot& robot) {
    robot.Start(Companies::FiveFloors);
    const Ref<SubForm> list = SubForm::CreateStaffList(SubForm::STAFF_LIST_MODE_SELECT_USE_ITEM, nullptr, 0);
    robot.Open(list);
    constexpr int PITCH = 52, ROWS = 3;
    const auto expectInSight = [&] {
      // The place of the cursor's row in the view: its row times the pitch, shifted by the scroll
      // offset, which is negative once the list has moved up. Row 4 with an offset of -104 gives
      // 208 - 104 = 104, the third and last visible row. The upper limit of 105 allows one unit of
      // slack.
      const int top = list->cursorPos_.y * PITCH + list->touchScroll_;
      EXPECT_GE(top, 0) << list->cursorPos_.y;
      EXPECT_LE(top, (ROWS - 1) * PITCH + 1) << list->cursorPos_.y;
    };
    for (int row = 0; row < 6; ++row) {
      robot.Press("up");
      expectInSight();
    }
    // Half a pitch leaves the list between two rows. The steps that follow let it come to rest
    // before the keys are tried again.
    robot.Drag(GameView::ID_CAMERA, 0, 0, PITCH / 2, 4, 10);
    robot.Step(30);
    for (const char* key : {"down", "up", "up", "up"}) {
      robot.Press(key);
      expectInSight();
    }
  });
}

TEST_F(StaffListTest, AScrolledListTellsOfTheFloorInSight) {
  Play([](Robot& robot) {
    robot.Start(Companies::FiveFloors);
    const Ref<SubForm> list = SubForm::CreateStaffList(SubForm::STAFF_LIST_MODE_BROWSE, nullptr, 0);
    robot.Open(list);
    // The notches add up over the passes: 10 forward reach floor 2 and 5 back floor 1. The last
    // pass takes back more than is left, and the list must stop at floor 0.
    for (const auto& [notches, floor] : {std::pair(10, 2), {-5, 1}, {-10, 0}}) {
      engine::VirtualInput::SetAxis("Mouse ScrollWheel", 0.1f * static_cast<float>(notches));
      robot.Step(3);
      EXPECT_EQ(list->page_, floor);
    }
  });
}

TEST_F(StaffListTest, AMemberWithoutADeskCanBeChosenAndTooHighACostKeepsTheListOpen) {
  Play([](Robot& robot) {
    robot.Start();
    Room& ground = *robot.Company().GetRoom(0);
    // Slots 0 to capacity - 1 have desks. With a capacity of 4 this is slot 5, which needs six
    // entries, so the vector is enlarged before anybody is moved there.
    const int slot = ground.GetStaffsCapacity() + 1;
    const Ref<Staff> deskless = Hire(robot, 5, BENCH);
    ground.staffs_.resize(slot + 1);  // as a smaller design leaves them
    ASSERT_TRUE(StaffMove(robot.Company()).ToFloor(deskless, ground, slot));
    robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_STAFF);
    robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | slot);
    robot.SettleUntil(SubForm::TYPE_STAFF_MENU, 200);
    robot.Back();

    // This one member now uses up the whole limit of the floor, so closing the list has to be
    // refused. With the cost back at 0 the test can leave.
    deskless->cost_ = ground.GetCostMax();
    robot.Back();
    robot.Settle();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_STAFF_LIST);
    deskless->cost_ = 0;
    robot.Leave();
  });
}

}  // namespace
