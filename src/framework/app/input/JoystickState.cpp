/*
 * Samples the pad's buttons into counts of held frames and answers queries from these samples.
 * Update has to run once a frame before the queries, since edges last until the next sample. Axis
 * values skip the samples and are read from the device at the moment of the call. Most button
 * queries also pass through IsBlocked, which hides the state without stopping the counting.
 */
#include "framework/app/input/JoystickState.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/input/Input.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"

using engine::Input;
using enum Canvas::Key;
using enum Canvas::JoystickIndex;

namespace {

constexpr float PRESSED = 0.5f;

/// How the device reports a button: by a key code or as an axis of that name.
struct Source {
  // 0 means that there is no key code and the axis decides. With neither, the button reads as not
  // held and its axis as 0.
  int code = 0;
  std::string_view axis = {};
  // Lets two opposite buttons share one axis: at -0.8 Left reads 0.8 and Right -0.8, so only Left
  // is above PRESSED.
  float sign = 1;
};

constexpr Source SourceOf(int index) {
  constexpr int pad = engine::key::Pad0;
  switch (index) {
    case JOYSTICK_INDEX_A:
      return {pad};
    case JOYSTICK_INDEX_B:
      return {pad + 1};
    case JOYSTICK_INDEX_X:
      return {pad + 3};
    case JOYSTICK_INDEX_Y:
      return {pad + 2};
    case JOYSTICK_INDEX_L:
      return {pad + 4};
    case JOYSTICK_INDEX_R:
      return {pad + 5};
    case JOYSTICK_INDEX_ZL:
      return {0, "axis13"};
    case JOYSTICK_INDEX_ZR:
      return {0, "axis12"};
    case JOYSTICK_INDEX_Left:
      return {0, "rightstick1vertical", -1};
    case JOYSTICK_INDEX_Up:
      return {0, "dpad1_horizontal", -1};
    case JOYSTICK_INDEX_Right:
      return {0, "rightstick1vertical"};
    case JOYSTICK_INDEX_Down:
      return {0, "dpad1_horizontal"};
    case JOYSTICK_INDEX_StickLLeft:
      return {0, "leftstick1horizontal"};
    case JOYSTICK_INDEX_StickLUp:
      return {0, "leftstick1vertical"};
    case JOYSTICK_INDEX_StickRLeft:
      return {0, "joystick1_right_trigger"};
    case JOYSTICK_INDEX_StickRUp:
      return {0, "rightstick1horizontal"};
    default:
      return {};
  }
}

/// A stick as a whole is no button.
constexpr bool IsStick(int index) { return index >= JOYSTICK_INDEX_StickLLeft; }

struct PadKey {
  int key, index;
};
constexpr PadKey KEY_TO_JOYSTICK[] = {
    {KEY_A, JOYSTICK_INDEX_A},
    {KEY_B, JOYSTICK_INDEX_B},
    {KEY_X, JOYSTICK_INDEX_X},
    {KEY_Y, JOYSTICK_INDEX_Y},
    {KEY_L, JOYSTICK_INDEX_L},
    {KEY_R, JOYSTICK_INDEX_R},
    {KEY_ZL, JOYSTICK_INDEX_ZL},
    {KEY_ZR, JOYSTICK_INDEX_ZR},
    {KEY_PLUS, JOYSTICK_INDEX_Plus},
    {KEY_MINUS, JOYSTICK_INDEX_Minus},
    {KEY_LEFT, JOYSTICK_INDEX_Left},
    {KEY_UP, JOYSTICK_INDEX_Up},
    {KEY_RIGHT, JOYSTICK_INDEX_Right},
    {KEY_DOWN, JOYSTICK_INDEX_Down},
    {KEY_LSTICK_LEFT, JOYSTICK_INDEX_StickLLeft},
    {KEY_LSTICK_UP, JOYSTICK_INDEX_StickLUp},
    {KEY_LSTICK_RIGHT, JOYSTICK_INDEX_StickLRight},
    {KEY_LSTICK_DOWN, JOYSTICK_INDEX_StickLDown},
    {KEY_RSTICK_LEFT, JOYSTICK_INDEX_StickRLeft},
    {KEY_RSTICK_UP, JOYSTICK_INDEX_StickRUp},
    {KEY_RSTICK_RIGHT, JOYSTICK_INDEX_StickRRight},
    {KEY_RSTICK_DOWN, JOYSTICK_INDEX_StickRDown},
};

// A confirms only on a form that maps it to the keypad's Enter; otherwise the form has no such
// button and the result is -1.
int EnterOf(const FormBase& form) {
  return form.GetJoystickKeycode(FormBase::JOYIDX_A) == engine::key::KeypadEnter ? JOYSTICK_INDEX_A : -1;
}

int BackOf(const FormBase& form) {
  return form.GetJoystickKeycode(FormBase::JOYIDX_B) == engine::key::Backspace ? JOYSTICK_INDEX_B : -1;
}

}  // namespace

// Press counts, the controller type and the key codes of ZL and ZR are kept.
void JoystickState::Init() {
  pointer_ = {};
  pointerDeadZone_ = POINTER_DEAD_ZONE;
  keyReverse_ = hasJoystick_ = false;
}

void JoystickState::Update() {
  for (int index = 0; index < JOYSTICK_INDEX_MAX; ++index) Sample(index);
  // With the other controller type the pointer stays at the zeros that SetControllerType left.
  if (GetControllerType() != CONTROLLER_TYPE_JOYSTICK) return;
  const float x = GetAxis(JOYSTICK_INDEX_StickLLeft), y = GetAxis(JOYSTICK_INDEX_StickLUp);
  // The third value is the distance from the centre, which GetPointer checks against the dead
  // zone: 0.3 and 0.4 give 0.5.
  pointer_ = {x, y, std::hypot(x, y)};
}

void JoystickState::Sample(int index) {
  Button& button = At(index);
  button.pressEdge = button.releaseEdge = false;
  if (!IsHeld(index)) {
    // The count still holds the last frame's value here, so the edge appears once, in the first
    // frame after a hold.
    button.releaseEdge = button.press > 0;
    button.press = 0;
    return;
  }
  hasJoystick_ = true;
  // Noted only when the press begins and kept after the release, so WasPressedOn can still compare
  // it in the frame of the release edge.
  if (button.press == 0) button.form = FormManagerBase::FindTopForm();
  // The count is tested before it grows. With a repeat interval of 10 the edge is set in the first
  // held frame, then in each one from the 11th on.
  button.pressEdge = button.press == 0 || button.press >= canvas_.GetKeyRepeatInterval();
  ++button.press;
}

// With the form editor in use, the keys z and c stand in for ZL and ZR.
bool JoystickState::IsHeld(int index) {
  if (GetButton(index)) return true;
  if (!Config::USE_FORMEDITOR) return false;
  return (index == JOYSTICK_INDEX_ZL && Input::Key('z')) || (index == JOYSTICK_INDEX_ZR && Input::Key('c'));
}

// Directions of the sticks are not held by this test however far they are pushed, so their press
// counts stay 0; read them with GetAxis or Analog.
bool JoystickState::GetButton(int index) {
  const int code = SourceOf(index % JOYSTICK_INDEX_MAX).code;
  if (code != 0) return Input::Key(code);
  return !IsStick(index) && GetAxis(index) > PRESSED;
}

float JoystickState::GetAxis(int index) {
  const Source source = SourceOf(index);
  const float value = source.axis.empty() ? 0 : Input::Axis(source.axis) * source.sign;
  const bool isLogged = Config::PRINT && value != 0 && (index == JOYSTICK_INDEX_Up || index == JOYSTICK_INDEX_Down);
  if (isLogged) Log::Println(std::string(source.axis) + " " + std::to_string(value));
  return value;
}

bool JoystickState::IsBlocked() {
  return canvas_.InvalidJoystick || canvas_.CheckInputGuard() || canvas_.CheckJoystickGuard() ||
         !Config::JOYSTICK_ENABLE;
}

// Counting goes on while the input is guarded, so a button held through the guard reads as pressed
// as soon as it ends. GetPressCount does not look at the guards at all.
bool JoystickState::Press(int index) { return !IsBlocked() && At(index).press > 0; }
bool JoystickState::PressEdge(int index) { return !IsBlocked() && At(index).pressEdge; }
bool JoystickState::ReleaseEdge(int index) { return !IsBlocked() && At(index).releaseEdge; }
int JoystickState::GetPressCount(int index) const { return Config::JOYSTICK_ENABLE ? At(index).press : 0; }

bool JoystickState::HoldDown(int index, int frames) {
  if (IsBlocked()) return false;
  const int press = At(index).press;
  if (Config::PRINT && press > 0) {
    Log::Println("GetJoystickHoldDown(" + std::to_string(index) + ")    " + std::to_string(press) + "/" +
                 std::to_string(frames));
  }
  // The count is 1 in the first held frame, so with 30 frames this turns true in the 30th and
  // stays so until the release.
  return press >= frames;
}

float JoystickState::Analog(int index, bool deadZone) {
  const float value = Config::JOYSTICK_ENABLE ? GetAxis(index) : 0;
  // Values at the limit pass unchanged: 0.4 becomes 0, while 0.5 stays 0.5. Nothing is rescaled,
  // so the result jumps from 0 to the limit.
  return deadZone && std::abs(value) < JOYSTICK_AXIS_ASOBI ? 0 : value;
}

bool JoystickState::AnalogPress(int index, bool deadZone) { return !IsBlocked() && Analog(index, deadZone) != 0; }

std::optional<JoystickState::Pointer> JoystickState::GetPointer(bool deadZone) const {
  if (deadZone && pointer_.back() < pointerDeadZone_) return std::nullopt;
  return pointer_;
}

int JoystickState::IndexOfKey(int key) {
  if (!(key & KEY_GAMEPAD)) return -1;
  for (const PadKey& pad : KEY_TO_JOYSTICK) {
    // The code's bits must all be in the key, while further bits do no harm. If several codes fit,
    // the first in the table wins: 0x1003 holds both KEY_A and KEY_B and gives A.
    if ((pad.key & ~key) == 0) return pad.index;
  }
  return -1;
}

int JoystickState::GetKeycode(int index) const {
  if (index == JOYSTICK_INDEX_ZL) return keycodeZL_;
  return index == JOYSTICK_INDEX_ZR ? keycodeZR_ : 0;
}

// A type outside CONTROLLER_TABLE, such as CONTROLLER_TYPE_REMOTECONTROLLER, changes nothing. The
// place in the table is stored, not the type: CONTROLLER_TYPE_SCREENCURSOR is 2 but has place 1.
void JoystickState::SetControllerType(int type) {
  const auto place = std::ranges::find(CONTROLLER_TABLE, type);
  if (place == CONTROLLER_TABLE.end()) return;
  controllerIndex_ = static_cast<std::size_t>(place - CONTROLLER_TABLE.begin());
  pointer_ = {};
}

void JoystickState::ChangeControllerType() {
  SetControllerType(CONTROLLER_TABLE[(controllerIndex_ + 1) % CONTROLLER_TABLE.size()]);
}

// Reversal swaps the buttons, but each still depends on the form's own mapping, so either result
// can be -1.
int JoystickState::GetEnterButton(const FormBase& form) const { return keyReverse_ ? BackOf(form) : EnterOf(form); }
int JoystickState::GetBackButton(const FormBase& form) const { return keyReverse_ ? EnterOf(form) : BackOf(form); }

// A form that has been destroyed locks to null and so matches no form.
bool JoystickState::WasPressedOn(int index, const FormBase& form) const { return At(index).form.lock().get() == &form; }
