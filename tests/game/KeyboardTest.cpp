/*
 * Plays through menus without touch, by keys in one test and by a pad in the other. The helpers
 * press a key, let some frames pass and look at the robot's state again, so progress hangs on
 * conditions and not on a fixed script.
 */
#include "engine/input/VirtualInput.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

// The 7 frames after each key give the screen time to react before the next key arrives.
void PressEach(Robot& robot, std::initializer_list<const char*> keys) {
  for (const char* key : keys) {
    robot.Press(key);
    robot.Skip(7);
  }
}

/// The first entry would cost coins; the last one sells.
void SellSurplus(Robot& robot) {
  PressEach(robot, {"up", "return"});
  // The stock is read once, before the first sale, so there is one press for each item held at
  // that moment.
  for (int items = robot.Company().GetItemStock(); items > 0; --items) PressEach(robot, {"return"});
  PressEach(robot, {"right-shift"});
}

// The condition is checked before each press, so nothing is pressed if it already holds. A full
// item box would stop the road, hence the detour to sell; after 1000 rounds the robot gives up
// instead of looping forever.
void ConfirmUntil(Robot& robot, const std::function<bool()>& condition) {
  for (int presses = 0; !condition(); ++presses) {
    if (presses == 1000) robot.Fail("the select key leads nowhere");
    if (robot.TopType() == SubForm::TYPE_ITEM_BOX_FULL) {
      SellSurplus(robot);
    } else {
      PressEach(robot, {"return"});
    }
  }
}

TEST_F(GameTest, TheFirstTitleIsSoldByKeyboardAlone) {
  Play([](Robot& robot) {
    robot.Step(30);
    robot.WillType("Robo");
    PressEach(robot, {"up", "return", "down"});  // the nickname, then OK
    ConfirmUntil(robot, [&] { return robot.TopType() == SubForm::TYPE_START_GAME; });
    robot.WillType("Acme");
    PressEach(robot, {"return", "down", "down"});
    ConfirmUntil(robot, [&] { return RefCast<GameForm>(robot.Top()) && robot.FramesOnTop() > 5; });
    PressEach(robot, {"left", "right"});  // the last tab, then the first
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_DEVELOP_MAIN_MENU);
    ConfirmUntil(robot, [&] { return robot.Company().IsSelling(); });
    ConfirmUntil(robot, [] { return !AppData::GetInstance()->proposal_; });
    EXPECT_EQ(robot.Company().gameRecordList_.Size(), 1);
    EXPECT_EQ(robot.Company().companyName_, "Acme\b");
  });
}

TEST_F(GameTest, APadOpensAndLeavesTheMenu) {
  Play([](Robot& robot) {
    // The stick is held for 2 frames and then rests at the centre for 8, so that the next tilt
    // counts as a new one.
    const auto tilt = [&](float stickX) {
      engine::VirtualInput::SetAxis("leftstick1horizontal", stickX);
      robot.Step(2);
      engine::VirtualInput::SetAxis("leftstick1horizontal", 0);
      robot.Step(8);
    };
    robot.Start();
    tilt(-1);
    tilt(1);
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_DEVELOP_MAIN_MENU);
    // The menu is opened anew for each button, as either must lead back by itself within 30
    // frames.
    for (const char* back : {"pad1", "pad5"}) {  // B, the right shoulder
      robot.Press("pad0");
      robot.SettleUntil(SubForm::TYPE_PLATFORM_SELECT);
      robot.Settle();
      robot.Press(back);
      robot.WaitFor(SubForm::TYPE_DEVELOP_MAIN_MENU, 30);
    }
  });
}

}  // namespace
