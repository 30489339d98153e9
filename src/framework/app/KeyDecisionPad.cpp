/*
 * Turns pad buttons, the left stick and the right mouse button into key codes. The arrow keys last
 * as long as stick or button is held, while the other keys in IsPressedByPad come only in the
 * frame in which a button is released. Buttons with a key code of their own, and the mouse, go
 * straight to OnKeyDown and OnKeyUp instead. Some answers depend on the top screen, which may be
 * null.
 */
#include "engine/Input.h"
#include "framework/app/Canvas.h"
#include "framework/app/KeyTable.h"
#include "framework/forms/FormBase.h"
#include "framework/runtime/Config.h"

// What the pad and a desktop's mouse press.

namespace key = engine::key;
using Pad = JoystickState;

// DEBUG is kept as it was at the start because UpdatePadKeys flips it: a test of DEBUG itself
// there would make switching it off final.
KeyDecision::KeyDecision(Canvas& canvas) : canvas_(canvas), mayDebug_(Config::DEBUG) {}

bool KeyDecision::IsPressedByPad(int keyCode, const FormBase* top) {
  constexpr float tilted = 0.5f;
  Pad& pad = canvas_.Joystick();
  // While the pad moves the screen cursor, arrows and Enter are off; Backspace and the keys below
  // it still work.
  const bool steers = !pad.IsScreenCursor();
  // Up is negative y. A tilt of exactly 0.5 doesn't count yet, 0.6 does.
  const float x = pad.Analog(Pad::StickLLeft, false), y = pad.Analog(Pad::StickLUp, false);
  const auto isReleased = [&](int button) { return button >= 0 && pad.ReleaseEdge(button); };
  switch (keyCode) {
    case key::Up:
      return steers && (y < -tilted || Pad::GetButton(Pad::Up));
    case key::Down:
      return steers && (y > tilted || Pad::GetButton(Pad::Down));
    case key::Right:
      return steers && (x > tilted || Pad::GetButton(Pad::Right));
    case key::Left:
      return steers && (x < -tilted || Pad::GetButton(Pad::Left));
    case key::KeypadEnter:
      return steers && top && (isReleased(pad.GetEnterButton(*top)) || IsReleasedFor(Pad::Y, keyCode, top));
    case key::Backspace:
      return top && isReleased(pad.GetBackButton(*top));
    case 'm':
      return IsReleasedFor(Pad::X, keyCode, top);
    case KeyTable::F11:
      return isReleased(Pad::ZL);
    case KeyTable::F12:
      return isReleased(Pad::ZR);
    case key::LeftShift:
      return isReleased(Pad::L);
    case key::RightShift:
      return isReleased(Pad::R);
    default:
      return false;
  }
}

bool KeyDecision::IsReleasedFor(int button, int keyCode, const FormBase* top) {
  Pad& pad = canvas_.Joystick();
  return top && pad.ReleaseEdge(button) && top->GetJoystickKeycode(button) == keyCode && pad.WasPressedOn(button, *top);
}

void KeyDecision::UpdatePadKeys() {
  Pad& pad = canvas_.Joystick();
  if (mayDebug_ && pad.ReleaseEdge(Pad::Minus)) {
    Config::DEBUG = !Config::DEBUG;
    Config::SHOW_FPS = Config::DEBUG.load();
    if (Config::DEBUG) canvas_.Hints().Renew();
  }
  for (int button = 0; button < Pad::MAX; ++button) {
    const int keyCode = pad.GetKeycode(button);
    // Down goes before up, so a button with both edges in one frame still gives a whole key press.
    if (keyCode != 0 && pad.PressEdge(button)) OnKeyDown(keyCode);
    if (!pad.ReleaseEdge(button)) continue;
    if (keyCode != 0) OnKeyUp(keyCode);
    canvas_.Hints().Wear(button);
  }
}

void KeyDecision::UpdateMouse() {
  constexpr int rightButtonKey = key::Keypad0 + 4;
  // Read before Update, which may change it; the key is sent only when the two differ.
  const bool wasDown = mouse_.IsRightDown();
  mouse_.Update(pinch_, wheelZooms_);
  if (!Config::JOYSTICK_ENABLE || wasDown == mouse_.IsRightDown()) return;
  focus_ = &canvas_.ScreenKeypad();
  wasDown ? OnKeyUp(rightButtonKey) : OnKeyDown(rightButtonKey);
}
