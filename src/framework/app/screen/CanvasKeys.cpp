/*
 * Answers a screen's questions about keys and carries out key presses made by the program. A query
 * first meets the input guard, which makes it answer false while it holds; then Ask sends the key
 * to the current keypad as key bits, or to the joystick as an index. GetKeyPulse and
 * CheckKeyDouble ask the keypad alone. Presses go into the focus keypad instead, and all but KeyUp
 * are also reported to the surface manager when there is one.
 */
#include "framework/app/IApplication.h"
#include "framework/app/input/KInput.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

namespace {

/// ZL and ZR act as soft keys; 0 for all others.
int SoftKeyOf(int key) {
  if (key == Canvas::KEY_ZR) return Canvas::KEY_SOFT4;
  return key == Canvas::KEY_ZL ? Canvas::KEY_SOFT3 : 0;
}

/// Routes a key query to the keypad (key bits) or the pad (index).
template <class AskKeypad, class AskPad>
bool Ask(int key, AskKeypad keypad, AskPad pad) {
  // ZL and ZR are asked of the keypad under two names, the soft key and the key itself, and never
  // reach the pad.
  if (const int softKey = SoftKeyOf(key)) return keypad(softKey) || keypad(key);
  const int index = Canvas::GetJoystickIndex(key);
  // A negative index means that the pad has no such button, so the keypad answers.
  return index >= 0 ? pad(index) : keypad(key);
}

}  // namespace

// What screens ask

bool Canvas::CheckKeyState(int key) {
  if (CheckInputGuard()) return false;
  const bool padConfirms = Config::USE_FORMEDITOR || Config::FRAMEWORK;
  // In these configurations the pad's OK button counts as a held KEY_SELECT. If it isn't pressed,
  // the usual route still decides.
  if (key == KEY_SELECT && padConfirms && GetJoystickPress(GetJoystickKeyOK())) return true;
  const auto keypad = [this](int bits) { return CurrentKeypad().CheckKeyState(bits); };
  return Ask(key, keypad, [this](int index) { return GetJoystickPress(index); });
}

bool Canvas::CheckKeyPulse(int key) {
  // Counted before the guard is asked, so that a query is recorded even when the guard turns it
  // down.
  keys_.CountQuery(key);
  if (CheckInputGuard()) return false;
  const auto keypad = [this](int bits) { return CurrentKeypad().CheckKeyPulse(bits); };
  return Ask(key, keypad, [this](int index) { return GetJoystickUp(index); });
}

bool Canvas::GetKeyPulse(int key) {
  keys_.CountQuery(key);
  return !CheckInputGuard() && CurrentKeypad().GetKeyPulse(key);
}

bool Canvas::CheckKeyRepeat(int key, int interval) {
  keys_.CountQuery(key);
  if (CheckInputGuard()) return false;
  const auto keypad = [=, this](int bits) { return CurrentKeypad().CheckKeyRepeat(bits, interval); };
  // The interval matters to the keypad only; a pad button answers with GetJoystickDown whatever
  // the interval.
  return Ask(key, keypad, [this](int index) { return GetJoystickDown(index); });
}

bool Canvas::CheckKeyDouble(int key, int interval) {
  keys_.CountQuery(key);
  return !CheckInputGuard() && CurrentKeypad().CheckKeyDouble(key, interval);
}

bool Canvas::CheckJoystickGuard() {
  constexpr int framesAtRest = 2;
  const int frame = IApplication::TotalFrames();
  // The guard holds while any joystick input lasts. The first check without input drops the flag
  // and notes the frame: noted at frame 100, it still blocks frames 100 and 101 and lets 102
  // through.
  if (inputGuardJoystick_) {
    if (KInput::anyJoystick) return true;
    inputGuardJoystick_ = false;
    inputGuardJoystickAppFrame_ = frame;
  }
  return frame < inputGuardJoystickAppFrame_ + framesAtRest;
}

// What the program presses

void Canvas::KeyDown(int key, bool pulse) {
  if (key == KEY_NONE) return;
  GetFocusKeypad().KeyDown(key, pulse, beginPhysicalInput_);
  if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}

void Canvas::KeyUp(int key) {
  if (key != KEY_NONE) GetFocusKeypad().KeyUp(key, beginPhysicalInput_);
}

void Canvas::KeyClick(int key) {
  if (key == KEY_NONE) return;
  GetFocusKeypad().KeyClick(key, beginPhysicalInput_);
  if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}

void Canvas::KeyClickImmediate(int key) {
  if (key == KEY_NONE) return;
  GetFocusKeypad().KeyClickImmediate(key, beginPhysicalInput_);
  if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}

void Canvas::ClearKeyBuffer() {
  Host::Get().RunOnUiThread(
      [this] {
        CurrentKeypad().ClearKeyBuffer();
        if (surfaceManager_) {
          for (const Ref<SurfaceBase>& surface : surfaceManager_->GetSurfaceList()) surface->ClearTouchEvent();
        }
        touches_.Invalidate();
      },
      true);
}
