/*
 * Plugs virtual SDL joysticks into a running Player and reads the result through Input. Tilt and
 * Hold only change the state of the device; it takes a Step of the player until Input shows it.
 */
#include <SDL.h>

#include "engine/PlayerFixture.h"
#include "engine/input/Input.h"

using engine::Input;

namespace {

/// A game pad without hardware.
class VirtualPad {
 public:
  VirtualPad() {
    const int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                SDL_CONTROLLER_BUTTON_MAX, 0);
    pad_ = SDL_JoystickOpen(index);
  }
  ~VirtualPad() {
    // The index of a device shifts when others come or go, so the pad is found by its instance id,
    // which stays the same. This has to happen before the pad is closed, as the id is read from
    // it.
    for (int index = 0; index < SDL_NumJoysticks(); ++index) {
      if (SDL_JoystickGetDeviceInstanceID(index) == SDL_JoystickInstanceID(pad_)) SDL_JoystickDetachVirtual(index);
    }
    SDL_JoystickClose(pad_);
  }
  VirtualPad(const VirtualPad&) = delete;
  VirtualPad& operator=(const VirtualPad&) = delete;

  void Tilt(SDL_GameControllerAxis axis, float value) {
    // Expects -1 to 1; -1 becomes -32767, and a value beyond the range may not fit into Sint16.
    SDL_JoystickSetVirtualAxis(pad_, axis, static_cast<Sint16>(value * 32767));
  }
  void Hold(SDL_GameControllerButton button) { SDL_JoystickSetVirtualButton(pad_, button, SDL_PRESSED); }

 private:
  SDL_Joystick* pad_;
};

class PadTest : public PlayerFixture {
 protected:
  // Without this hint SDL drops joystick events while no window of the program has the focus.
  PadTest() { SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"); }
};

}  // namespace

TEST_F(PadTest, AllActAsOneAndLetGoWhenTheyAreUnplugged) {
  engine::Player player(options_, Factory());
  auto first = std::make_unique<VirtualPad>();
  // Stays plugged in and untouched, so its resting sticks must not outweigh what the first pad
  // does.
  const VirtualPad second;
  player.Step();
  first->Tilt(SDL_CONTROLLER_AXIS_LEFTX, -1);
  first->Hold(SDL_CONTROLLER_BUTTON_DPAD_DOWN);
  first->Hold(SDL_CONTROLLER_BUTTON_A);
  player.Step();
  EXPECT_EQ(Input::Axis("leftstick1horizontal"), -1);
  EXPECT_EQ(Input::Axis("dpad1_horizontal"), 1);
  EXPECT_TRUE(Input::Key(engine::key::Pad0));

  // Unplugged with stick and buttons still held, so nothing reports their release.
  first.reset();
  player.Step();
  player.Step();
  EXPECT_EQ(Input::Axis("leftstick1horizontal"), 0);
  EXPECT_EQ(Input::Axis("dpad1_horizontal"), 0);
  EXPECT_FALSE(Input::Key(engine::key::Pad0));
}
