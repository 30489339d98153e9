/*
 * Samples the pad's buttons into buttons_, with the frames held, the edges and the form that was
 * on top at the press. Press, PressEdge and the like answer from that state unless IsBlocked,
 * while GetButton, GetAxis and Analog ask the device directly. Update has to run just once a
 * frame: a second call would count the frame twice and wipe the edges.
 */
#include "framework/app/JoystickState.h"

#include <cmath>
#include <string_view>

#include "engine/Input.h"
#include "framework/app/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/runtime/Config.h"

using engine::Input;
using namespace keys;

namespace {

// An axis counts as a pressed button above this value, so exactly 0.5 isn't a press, though the
// dead zone in Analog lets 0.5 through.
constexpr float PRESSED = 0.5f;

/// How the device reports a button: by a key code or as an axis of that name.
struct Source {
  // 0 means that there is no key code and the axis is used.
  int code = 0;
  std::string_view axis = {};
  // -1 lets two opposite buttons share one axis: at -0.8 Left sees 0.8, which is over PRESSED, and
  // Right sees -0.8.
  float sign = 1;
};

constexpr Source SourceOf(int index) {
  constexpr int pad = engine::key::Pad0;
  switch (index) {
    case JoystickState::A:
      return {pad};
    case JoystickState::B:
      return {pad + 1};
    case JoystickState::X:
      // The codes don't follow the enum, where X comes before Y, so an index can't simply be added
      // to pad.
      return {pad + 3};
    case JoystickState::Y:
      return {pad + 2};
    case JoystickState::L:
      return {pad + 4};
    case JoystickState::R:
      return {pad + 5};
    case JoystickState::ZL:
      return {0, "axis13"};
    case JoystickState::ZR:
      return {0, "axis12"};
    case JoystickState::Left:
      return {0, "rightstick1vertical", -1};
    case JoystickState::Up:
      return {0, "dpad1_horizontal", -1};
    case JoystickState::Right:
      return {0, "rightstick1vertical"};
    case JoystickState::Down:
      return {0, "dpad1_horizontal"};
    case JoystickState::StickLLeft:
      return {0, "leftstick1horizontal"};
    case JoystickState::StickLUp:
      return {0, "leftstick1vertical"};
    case JoystickState::StickRLeft:
      return {0, "joystick1_right_trigger"};
    case JoystickState::StickRUp:
      return {0, "rightstick1horizontal"};
    default:
      // Among others Plus, Minus and the right and down halves of the sticks end here. They have
      // neither code nor axis, so they read as not pressed and 0.
      return {};
  }
}

/// A stick as a whole is no button.
constexpr bool IsStick(int index) { return index >= JoystickState::StickLLeft; }

struct PadKey {
  int key, index;
};
constexpr PadKey KEY_TO_JOYSTICK[] = {
    {KEY_A, JoystickState::A},
    {KEY_B, JoystickState::B},
    {KEY_X, JoystickState::X},
    {KEY_Y, JoystickState::Y},
    {KEY_L, JoystickState::L},
    {KEY_R, JoystickState::R},
    {KEY_ZL, JoystickState::ZL},
    {KEY_ZR, JoystickState::ZR},
    {KEY_PLUS, JoystickState::Plus},
    {KEY_MINUS, JoystickState::Minus},
    {KEY_LEFT, JoystickState::Left},
    {KEY_UP, JoystickState::Up},
    {KEY_RIGHT, JoystickState::Right},
    {KEY_DOWN, JoystickState::Down},
    {KEY_LSTICK_LEFT, JoystickState::StickLLeft},
    {KEY_LSTICK_UP, JoystickState::StickLUp},
    {KEY_LSTICK_RIGHT, JoystickState::StickLRight},
    {KEY_LSTICK_DOWN, JoystickState::StickLDown},
    {KEY_RSTICK_LEFT, JoystickState::StickRLeft},
    {KEY_RSTICK_UP, JoystickState::StickRUp},
    {KEY_RSTICK_RIGHT, JoystickState::StickRRight},
    {KEY_RSTICK_DOWN, JoystickState::StickRDown},
};

int EnterOf(const FormBase& form) {
  // Pad button A confirms only on a form that gives it the Enter key of the number pad; on others
  // the answer is -1.
  return form.GetJoystickKeycode(FormBase::JOYIDX_A) == engine::key::KeypadEnter ? JoystickState::A : -1;
}

int BackOf(const FormBase& form) {
  return form.GetJoystickKeycode(FormBase::JOYIDX_B) == engine::key::Backspace ? JoystickState::B : -1;
}

}  // namespace

void JoystickState::Update() {
  for (int index = 0; index < MAX; ++index) Sample(index);
  if (!IsScreenCursor()) pointer_ = {Analog(StickLLeft, false), Analog(StickLUp, false)};
}

void JoystickState::Sample(int index) {
  Button& button = At(index);
  // Cleared in each sample, so an edge lasts for one frame.
  button.pressEdge = button.releaseEdge = false;
  if (!GetButton(index)) {
    // Has to be read before press is reset, as the old count is what tells a release from a button
    // at rest.
    button.releaseEdge = button.press > 0;
    button.press = 0;
    return;
  }
  hasJoystick_ = true;
  // Noted only as the press begins, so a form that opens while the button is held doesn't take the
  // press over.
  if (button.press == 0) button.form = FormManagerBase::FindTopForm();
  // Tested before press is raised. With an interval of 10 the first frame is an edge, the counts 1
  // to 9 are not, and from the eleventh frame on each one is.
  button.pressEdge = button.press == 0 || button.press >= Canvas::GetInstance().GetKeyRepeatInterval();
  ++button.press;
}

bool JoystickState::GetButton(int index) {
  const Source source = SourceOf(index % MAX);
  if (source.code != 0) return Input::Key(source.code);
  return !IsStick(index % MAX) && GetAxis(index) > PRESSED;
}

float JoystickState::GetAxis(int index) {
  const Source source = SourceOf(index % MAX);
  return source.axis.empty() ? 0 : Input::Axis(source.axis) * source.sign;
}

bool JoystickState::IsBlocked() {
  // Sampling goes on while this is true. A button held through a block of 20 frames makes
  // HoldDown(index, 15) true as soon as the block ends, but its first edge has gone by unseen.
  return !Config::JOYSTICK_ENABLE || InvalidJoystick || guard_.Check() || guard_.CheckJoystick();
}

bool JoystickState::Press(int index) { return !IsBlocked() && At(index).press > 0; }
bool JoystickState::PressEdge(int index) { return !IsBlocked() && At(index).pressEdge; }
bool JoystickState::ReleaseEdge(int index) { return !IsBlocked() && At(index).releaseEdge; }
// Doesn't ask the guard or InvalidJoystick, so a count is seen even while Press says no.
int JoystickState::GetPressCount(int index) const { return Config::JOYSTICK_ENABLE ? At(index).press : 0; }
bool JoystickState::HoldDown(int index, int frames) { return !IsBlocked() && At(index).press >= frames; }

float JoystickState::Analog(int index, bool deadZone) const {
  const float value = Config::JOYSTICK_ENABLE ? GetAxis(index) : 0;
  // The rest isn't rescaled: 0.4 becomes 0 and 0.6 stays 0.6.
  return deadZone && std::abs(value) < PRESSED ? 0 : value;
}

bool JoystickState::AnalogPress(int index, bool deadZone) { return !IsBlocked() && Analog(index, deadZone) != 0; }

std::optional<engine::Vec2> JoystickState::GetPointer() const {
  // The dead zone is a circle over both axes. At 0.08 on each the length is about 0.113, which
  // passes a radius of 0.1 although neither axis would alone.
  if (std::hypot(pointer_.x, pointer_.y) < pointerDeadZone_) return std::nullopt;
  return pointer_;
}

std::optional<int> JoystickState::IndexOfKey(int key) {
  if (!(key & KEY_GAMEPAD)) return std::nullopt;
  for (const PadKey& pad : KEY_TO_JOYSTICK) {
    // All bits of the table's code have to be set in the key: 0110 is found in 1110 but not in
    // 0100. When several rows fit, the first one wins.
    if ((pad.key & ~key) == 0) return pad.index;
  }
  return std::nullopt;
}

int JoystickState::GetKeycode(int index) const {
  if (index == ZL) return keycodeZL_;
  return index == ZR ? keycodeZR_ : 0;
}

void JoystickState::SetControllerType(ControllerType type) {
  type_ = type;
  // Update doesn't write the pointer while there is a screen cursor, so an old direction would
  // otherwise stay.
  pointer_ = {};
}

void JoystickState::ChangeControllerType() {
  SetControllerType(IsScreenCursor() ? ControllerType::Joystick : ControllerType::ScreenCursor);
}

// Test the result for -1 before passing it to Press or its like, since At throws for a negative
// index.
int JoystickState::GetEnterButton(const FormBase& form) const { return keyReverse_ ? BackOf(form) : EnterOf(form); }
int JoystickState::GetBackButton(const FormBase& form) const { return keyReverse_ ? EnterOf(form) : BackOf(form); }

// Once the form is gone the lock gives null, so a new form at the same address isn't taken for it.
bool JoystickState::WasPressedOn(int index, const FormBase& form) const { return At(index).form.lock().get() == &form; }
