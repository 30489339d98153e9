#include "framework/app/Canvas.h"
#include "framework/forms/SurfaceManagerBase.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

using namespace keys;

namespace {

constexpr int DOUBLE_INTERVAL = 4;
/// What tables of keys hold where there is none.
constexpr int NO_KEY = -1;

/// ZL and ZR act as soft keys; 0 for all others.
int SoftKeyOf(int key) {
  if (key == KEY_ZR) return KEY_SOFT4;
  return key == KEY_ZL ? KEY_SOFT3 : 0;
}

}  // namespace

// What screens ask

bool Canvas::CheckKeyState(int key) {
  if (guard_.Check()) return false;
  if (const int softKey = SoftKeyOf(key)) return CurrentKeypad().CheckKeyState(softKey);
  if (const auto button = JoystickState::IndexOfKey(key)) return joystick_.Press(*button);
  const bool padConfirms = Config::USE_FORMEDITOR || Config::FRAMEWORK;
  if (key == KEY_SELECT && padConfirms && joystick_.Press(joystick_.GetKeyOK())) return true;
  return CurrentKeypad().CheckKeyState(key);
}

bool Canvas::CheckKeyPulse(int key) {
  keys_.Wheel().CountQuery(key);
  if (guard_.Check()) return false;
  if (const int softKey = SoftKeyOf(key)) return CurrentKeypad().CheckKeyPulse(softKey);
  // A pad's button acts when it is let go.
  if (const auto button = JoystickState::IndexOfKey(key)) return joystick_.ReleaseEdge(*button);
  return CurrentKeypad().CheckKeyPulse(key);
}

bool Canvas::GetKeyPulse(int key) {
  keys_.Wheel().CountQuery(key);
  return !guard_.Check() && CurrentKeypad().GetKeyPulse(key);
}

bool Canvas::CheckKeyRepeat(int key, int interval) {
  keys_.Wheel().CountQuery(key);
  if (guard_.Check()) return false;
  if (interval == 0) interval = keyRepeatInterval_;
  if (const int softKey = SoftKeyOf(key)) return CurrentKeypad().CheckKeyRepeat(softKey, interval);
  if (const auto button = JoystickState::IndexOfKey(key)) return joystick_.PressEdge(*button);
  return CurrentKeypad().CheckKeyRepeat(key, interval);
}

bool Canvas::CheckKeyDouble(int key, int interval) {
  keys_.Wheel().CountQuery(key);
  return !guard_.Check() && CurrentKeypad().CheckKeyDouble(key, interval == 0 ? DOUBLE_INTERVAL : interval);
}

// What the program presses

void Canvas::KeyDown(int key, bool pulse, bool physical) {
  if (key == NO_KEY) return;
  keys_.GetFocusKeypad().KeyDown(key, pulse, physical);
  if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}

void Canvas::KeyUp(int key, bool physical) {
  if (key != NO_KEY) keys_.GetFocusKeypad().KeyUp(key, physical);
}

void Canvas::KeyClick(int key, bool physical) {
  if (key == NO_KEY) return;
  keys_.GetFocusKeypad().KeyClick(key, physical);
  if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}

void Canvas::KeyClickImmediate(int key, bool physical) {
  if (key == NO_KEY) return;
  keys_.GetFocusKeypad().KeyClickImmediate(key, physical);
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
