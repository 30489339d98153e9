/*
 * Finds out once a frame whether keys, the pad or a finger are in use, and which device was used
 * last. The device goes into lastInputDeviceWork_ first and is read only after PublishInputDevice,
 * so it doesn't change while the keys of a frame are decided.
 */
#include "framework/app/KInput.h"

#include <algorithm>
#include <array>

#include "engine/Input.h"
#include "framework/app/Canvas.h"
#include "framework/runtime/Config.h"

using engine::Input;

namespace {

constexpr std::array STICK_AXES = {JoystickState::StickLLeft, JoystickState::StickLUp, JoystickState::StickRLeft,
                                   JoystickState::StickRUp};

}  // namespace

void KInput::Update() {
  anyKey = Input::AnyKey();
  anyKeyboard = false;
  wheel_ = Config::FENRO_EDITOR ? Input::Axis("Mouse ScrollWheel") : 0;
  anyJoystick = IsPadUsed();
  if (anyJoystick) SetCurrentInputDevice(InputDevices::Joystick);
  // A finger is noted after the pad, so in the same frame a touch in the game's view wins.
  if (Input::Touches().empty()) return;
  const engine::Vec2 finger = TouchInput::PlaceOf(Input::Touches().front());
  SetCurrentInputDevice(InputDevices::Touch, Canvas::GetInstance().CheckInGameView(finger.x, finger.y));
}

void KInput::SetCurrentInputDevice(InputDevices device, bool inGameView) {
  if (inGameView) {
    lastInputDeviceWork_ = device;
  } else if (lastInputDeviceWork_ == InputDevices::Unknown) {
    lastInputDeviceWork_ = InputDevices::Keyboard;
  }
}

bool KInput::IsPadUsed() {
  for (int button = 0; button < JoystickState::MAX; ++button) {
    if (JoystickState::GetButton(button)) return true;
  }
  // GetButton leaves the sticks out, so their axes are asked here. Any value but 0 counts, without
  // a dead zone.
  return std::ranges::any_of(STICK_AXES, [](int axis) { return JoystickState::GetAxis(axis) != 0; });
}
