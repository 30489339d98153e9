/*
 * Works the tab menu through the ways a player has: taps, keys and direct selection. A logging
 * screen takes the place of one tab, so that the test can see which hook ran last while the tabs
 * slide. The other tests check that the keys still work after screens were closed in different
 * ways, and that taps reach the tabs at several window sizes.
 */
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

MenuForm& TabMenu() { return *AppData::GetInstance()->frmMenu_; }

/// A tab screen that notes its hooks.
class LoggingTab : public SubForm {
 public:
  // Takes the type of the meeting tab, whose place in subMenus_ it fills.
  LoggingTab() : SubForm(TYPE_MEETING_MENU) {}

  bool Init() override { return Note("Init"); }
  bool Update() override { return Note("Update"); }
  bool Finish() override { return Note("Finish"); }
  void Draw(Graphics& /*g*/) override {}

  std::string lastHook;

 private:
  // Keeps just the latest hook, which is enough to tell a tab that goes on running from one that
  // was started or ended. The true is handed on as the result of the hook.
  bool Note(const char* hook) {
    lastHook = hook;
    return true;
  }
};

TEST_F(GameTest, TabsSlideAndEndTheOpenScreen) {
  Play([](Robot& robot) {
    robot.Start();
    MenuForm& menu = TabMenu();
    const Ref<LoggingTab> meeting = New<LoggingTab>();
    menu.subMenus_[MenuForm::MENU_MEETING] = meeting;
    const Ref<SubForm> system = menu.subMenus_[MenuForm::MENU_SYSTEM];

    // The tab that was only passed on the way doesn't slide.
    menu.SelectMenu(MenuForm::MENU_SHOP);
    // Chosen before a single frame has run, so the shop was never shown. MENU_END below means that
    // no old tab has to slide out.
    menu.SelectMenu(MenuForm::MENU_MEETING);
    robot.Step();
    EXPECT_EQ(menu.oldSelMenu_, MenuForm::MENU_END);
    // The new tab starts just outside the right edge and reaches 0 two steps later, so a slide
    // takes three steps in all.
    EXPECT_EQ(meeting->x_, GameView::GetInstance()->GetGameWidth());
    robot.Step(2);
    EXPECT_EQ(robot.Top(), meeting);
    EXPECT_TRUE(meeting->IsAlive()) << "or this frame would show no tab screen";
    EXPECT_EQ(meeting->x_, 0);

    // Choosing the tab that is already open must change nothing: no slide begins, and the screen
    // is neither started again nor ended.
    menu.SelectMenu(MenuForm::MENU_MEETING);
    robot.Step();
    EXPECT_FALSE(menu.IsSliding());
    EXPECT_EQ(meeting->lastHook, "Update");

    // Held for longer than a slide, the key still moves by one tab.
    menu.SelectMenu(MenuForm::MENU_SHOP);
    // The three steps of the slide are over, and the tab that left must have been ended by then.
    robot.Step(3);
    EXPECT_EQ(meeting->lastHook, "Finish");
    robot.SettleUntil(SubForm::TYPE_SHOP_MENU);
    engine::VirtualInput::HoldKey(engine::key::FromName("right"), true);
    robot.Step(5);
    engine::VirtualInput::HoldKey(engine::key::FromName("right"), false);
    robot.Step(5);
    EXPECT_EQ(robot.Top(), system);
    // Passing through several tabs may not leave their screens behind on the stack.
    EXPECT_EQ(FormManager::GetInstance()->GetFormsNum(), 2);
  });
}

TEST_F(GameTest, TheKeysOpenTheMenuHoweverAStaffListWasLeft) {
  Play([](Robot& robot) {
    robot.Start();
    const auto close = [&] { robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_CLOSE); };
    const auto openStatus = [&] {
      robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_STAFF);
      robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
      robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT);
      robot.SettleUntil(SubForm::TYPE_STAFF_MENU);
    };
    // Three ways of leaving a staff list: back from choosing a user for an item, back from
    // choosing a new floor, and the close shortcut pressed on a status screen opened above the
    // list and its menu.
    const std::function<void()> ways[] = {
        [&] {
          robot.Open(SubForm::CreateStaffList(SubForm::STAFF_LIST_MODE_SELECT_USE_ITEM, nullptr, 0));
          robot.Back();
        },
        [&] {
          robot.Open(
              SubForm::CreateStaffList(SubForm::STAFF_LIST_MODE_SELECT_CHANGE_FLOOR, robot.Company().GetLeader(), 0));
          robot.Back();
        },
        [&] {
          openStatus();
          robot.Open(SubForm::CreateStaffStatus(robot.Company().GetLeader(), SubForm::STAFF_STATUS_STEP_NORMAL));
          close();
        }};
    for (const auto& leave : ways) {
      leave();
      robot.Step(5);
      // No screen may be left over, or the key below would go to that one instead of opening the
      // menu.
      ASSERT_EQ(robot.TopType(), -1);
      robot.Press("right");
      robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
      // Closes the list again, so that the next way also begins without an open screen.
      robot.Leave();
    }
    // From the closed menu, right opened the staff list; left must begin at the other end with the
    // system tab and then move on to the shop.
    robot.Press("left");
    robot.SettleUntil(SubForm::TYPE_SYSTEM_MENU);
    robot.Press("left");
    robot.SettleUntil(SubForm::TYPE_SHOP_MENU);
  });
}

TEST_F(GameTest, ATabTakesTapsUpToItsTop) {
  Play([](Robot& robot) {
    robot.Start();
    const TouchComponent& tab = *GameView::GetInstance()->GetComponent(GameView::ID_MAINMENU, MenuForm::MENU_SYSTEM);
    // Aims 6 above the drawn edge, where the tab still has to take the tap.
    robot.TapAt(tab.drawn.Center().X, tab.drawn.Top() - 6);
    robot.SettleUntil(SubForm::TYPE_SYSTEM_MENU);
  });
}

TEST_F(GameTest, KeysInTheCornersLeaveTheOuterTabsFree) {
  setup_.player.height = 360;
  for (const int width : {330, 480, 640}) {
    setup_.player.width = width;
    Play([&](Robot& robot) {
      // The first width makes the company, and the wider windows continue it, so 330 has to stay
      // first in the list.
      width == 330 ? robot.Start() : robot.Continue();
      const GameView& view = *GameView::GetInstance();
      ASSERT_EQ(GamePad::GetInstance()->GetMode(), GamePad::MODE_OVERLAP);
      // The keys at the side may reach up to the first tab but not over it. The tap below tries
      // the tab at the other end.
      EXPECT_LE(view.GetSideSoftWidth(), TabMenu().GetMenuX(MenuForm::MENU_DEVELOP)) << width;
      robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_SYSTEM);
      robot.SettleUntil(SubForm::TYPE_SYSTEM_MENU);
    });
  }
}

}  // namespace
