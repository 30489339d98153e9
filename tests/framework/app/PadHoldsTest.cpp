/*
 * Checks that holding a shoulder button on the title form opens the support form after a set
 * number of frames. The button is held through the virtual input while the player steps, and the
 * top form's name tells when the change has come.
 */
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/input/PadHolds.h"

using engine::Player;

using PadHoldsTest = ApplicationTest;

TEST_F(PadHoldsTest, AShoulderButtonOpensTheSupportScreenFromTheTitle) {
  constexpr int shoulder = engine::key::Pad0 + 4;
  module_.configuration.push_back({"JOYSTICK_ENABLE", true});
  module_.forms["form.SpForm"] = [this] { return New<TestForm>(script_, "SpForm"); };
  Player player(options_, Factory());
  FormManagerBase& manager = *FormManagerBase::GetInstance();
  manager.Push(New<TestForm>(script_, "TitleForm"));
  player.Step();
  manager.GetTopForm()->SetSoftLabel("ｻｲﾄ", "");

  engine::VirtualInput::HoldKey(shoulder, true);
  int frames = 0;
  while (manager.GetTopForm()->GetTypeName() != "SpForm" && frames < 200) {
    player.Step();
    ++frames;
  }
  // 4001 / 50 is 80 in whole numbers, so the form may open from the 80th frame on but before the
  // 100th. The loop's limit of 200 ends the test if it never opens.
  EXPECT_GE(frames, 4001 / 50);
  EXPECT_LT(frames, 100);
  engine::VirtualInput::HoldKey(shoulder, false);
  player.Step();
  Config::JOYSTICK_ENABLE = false;
}
