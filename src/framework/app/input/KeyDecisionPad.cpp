/*
 * Turns pad buttons and the right mouse button into key codes of a keyboard. IsPressedByPad
 * answers whether one key code is pressed now, while UpdatePadKeys walks through the buttons and
 * sends the codes assigned to them. Both read the edges kept in the canvas's joystick state.
 * UpdateDesktop reads the mouse, or a recording of it, and tells the canvas when the right button
 * changes.
 */
#include "engine/input/Input.h"
#include "framework/app/debug/ReplayFile.h"
#include "framework/app/input/KeyTable.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormBase.h"
#include "framework/runtime/Config.h"

// What the pad and a desktop's mouse press.

namespace key = engine::key;
using enum Canvas::JoystickIndex;

// mayDebug_ keeps DEBUG as it was at construction. UpdatePadKeys flips DEBUG itself, so asking
// DEBUG there would allow switching it off but not on again.
KeyDecision::KeyDecision(Canvas& canvas) : canvas_(canvas), mayDebug_(Config::DEBUG) {}

// Arrows count while held, the other keys in the frame their button is released. Negative y is up:
// -0.6 gives Up, 0.6 gives Down, 0.5 neither.
bool KeyDecision::IsPressedByPad(int keyCode, const FormBase* top) {
  constexpr float tilted = 0.5f;
  JoystickState& pad = canvas_.joystick_;
  const bool steers = canvas_.IsJoystick();
  const float x = pad.GetAxis(JOYSTICK_INDEX_StickLLeft), y = pad.GetAxis(JOYSTICK_INDEX_StickLUp);
  // A negative index stands for no button and must not reach ReleaseEdge.
  const auto isReleased = [&](int button) { return button >= 0 && pad.ReleaseEdge(button); };
  switch (keyCode) {
    case key::Up:
      return steers && (y < -tilted || pad.GetButton(JOYSTICK_INDEX_Up));
    case key::Down:
      return steers && (y > tilted || pad.GetButton(JOYSTICK_INDEX_Down));
    case key::Right:
      return steers && (x > tilted || pad.GetButton(JOYSTICK_INDEX_Right));
    case key::Left:
      return steers && (x < -tilted || pad.GetButton(JOYSTICK_INDEX_Left));
    case key::KeypadEnter:
      return steers && top && (isReleased(pad.GetEnterButton(*top)) || IsReleasedFor(JOYSTICK_INDEX_Y, keyCode, top));
    case key::Backspace:
      return top && isReleased(pad.GetBackButton(*top));
    case 'm':
      return IsReleasedFor(JOYSTICK_INDEX_X, keyCode, top);
    case KeyTable::F11:
      return isReleased(JOYSTICK_INDEX_ZL);
    case KeyTable::F12:
      return isReleased(JOYSTICK_INDEX_ZR);
    case key::LeftShift:
      return isReleased(JOYSTICK_INDEX_L);
    case key::RightShift:
      return isReleased(JOYSTICK_INDEX_R);
    default:
      return false;
  }
}

bool KeyDecision::IsReleasedFor(int button, int keyCode, const FormBase* top) {
  JoystickState& pad = canvas_.joystick_;
  return top && pad.ReleaseEdge(button) && top->GetJoystickKeycode(button) == keyCode && pad.WasPressedOn(button, *top);
}

void KeyDecision::UpdatePadKeys() {
  JoystickState& pad = canvas_.joystick_;
  if (mayDebug_ && pad.ReleaseEdge(JOYSTICK_INDEX_Minus)) {
    Config::DEBUG = !Config::DEBUG;
    Config::SHOW_FPS = Config::DEBUG.load();
    if (Config::DEBUG) canvas_.RaiseJoystickButtonDraw();
  }
  for (int button = 0; button < JOYSTICK_INDEX_MAX; ++button) {
    const int keyCode = pad.GetKeycode(button);
    // Down is sent before up, so a button with both edges in one frame still gives a complete key
    // press. A button without a key code sends nothing, but its release still reaches the hints.
    if (keyCode != 0 && pad.PressEdge(button)) Send(keyCode, true);
    if (!pad.ReleaseEdge(button)) continue;
    if (keyCode != 0) Send(keyCode, false);
    canvas_.hints_.Wear(button);
  }
}

void KeyDecision::UpdateDesktop() {
  constexpr int rightButtonKey = key::Keypad0 + 4;
  const ReplayFrame mouse = mouse_.Read(capture_.TakeWish());
  if (mouse.capture) ScreenCapture::Save();
  // Must be read before Update, which overwrites the state. Only a change is sent, so holding the
  // button gives a single key down.
  const bool wasDown = mouse_.IsRightDown();
  mouse_.Update(mouse);
  if (!Config::JOYSTICK_ENABLE || wasDown == mouse_.IsRightDown()) return;
  if (wasDown) {
    canvas_.OnKeyUp(rightButtonKey, {KeyEvent::ACTION_UP, rightButtonKey});
  } else {
    canvas_.OnKeyDown(rightButtonKey, {KeyEvent::ACTION_DOWN, rightButtonKey});
  }
}
