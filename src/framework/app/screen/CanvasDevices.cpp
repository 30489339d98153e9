/*
 * Turns raw key, touch and device reports into what the canvas answers. A key code is first
 * checked for being the form's own or ignored, then becomes a bit that is held in keypads and
 * passed to the surfaces; back and menu keys may also press a soft key or go to the form manager.
 * Touch events go to the surface manager. The remaining methods say what the wheel and zoom keys
 * mean, which device is in use and whether there is input, with replays taking the place of live
 * input.
 */
#include <algorithm>
#include <initializer_list>

#include "engine/input/Input.h"
#include "framework/app/IApplication.h"
#include "framework/app/debug/ActionReplay.h"
#include "framework/app/input/KInput.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/runtime/Host.h"

// What keyboard, fingers, mouse and pad tell the canvas.

namespace key = engine::key;

namespace {

bool IsReplaying() { return ActionReplay::ActiveMode() == ActionReplay::Modes::Play; }

/// Screens of the form editor read the numeric keypad themselves.
bool BelongsToForm(int keyCode) {
  // Digits are recognised both by key number and by character code, and only while the top form is
  // a SubFormEx.
  if (!Config::USE_FORMEDITOR || Config::FENRO_EDITOR) return false;
  const int id = Canvas::GetKeyID(keyCode);
  const bool dials = (id >= Canvas::KEYID_0 && id <= Canvas::KEYID_POUND) || (keyCode >= '0' && keyCode <= '9');
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  return dials && top && top->IsSubFormEx();
}

/// 0 for -1.
int BitOf(int keyId) { return keyId < 0 ? 0 : 1 << keyId; }

}  // namespace

// Keys

bool Canvas::IsIgnored(int keyCode) const {
  // Mobile devices report these for their own buttons until it is clear that there is a keyboard or a pad.
  const bool isPhone = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::FENRO_EDITOR;
  const bool isDoubtful = keyCode == 'e' || keyCode == 'q' || keyCode == KeyTable::F11 || keyCode == KeyTable::F12;
  return isPhone && isDoubtful && !keys_.HasConfirmKey() && !joystick_.HasJoystick();
}

// True means the key was dealt with, even when a form keeps it for itself and no keypad hears of
// it; false means it was ignored.
bool Canvas::OnKeyDown(int keyCode, const KeyEvent& event, Keypads keypads) {
  if (BelongsToForm(keyCode)) return true;
  if (IsIgnored(keyCode)) return false;
  if (surfaceManager_) surfaceManager_->OnKeyDown(keyCode, event);
  const int id = GetKeyID(keyCode);
  // Key number 3 becomes bit 8. A key without a number, or one whose bit is disabled, gives 0 and
  // skips the keypads, yet the surfaces have already had its raw code and it may still act as menu
  // or back.
  if (const int bit = BitOf(id) & ~disableKeyBits_) {
    if (keypads.empty()) keypad_.Hold(bit, beginPhysicalInput_);
    for (Keypad* const keypad : keypads) keypad->Hold(bit, beginPhysicalInput_);
    if (surfaceManager_) surfaceManager_->OnKeyDown(id);
  }
  PressMenuOrBack(keyCode);
  return true;
}

bool Canvas::OnKeyUp(int keyCode, const KeyEvent& /*event*/, Keypads keypads) {
  if (BelongsToForm(keyCode)) return true;
  if (IsIgnored(keyCode)) return false;
  const int id = GetKeyID(keyCode);
  if (const int bit = BitOf(id) & ~disableKeyBits_) {
    if (keypads.empty()) keypad_.Release(bit);
    for (Keypad* const keypad : keypads) keypad->Release(bit);
    if (surfaceManager_) surfaceManager_->OnKeyUp(id);
  }
  return true;
}

// A soft key whose label means back or menu takes precedence and is pressed as a pulse. Only
// without one does back reach the form manager, and then not while input is guarded; menu does
// nothing in that case.
void Canvas::PressMenuOrBack(int keyCode) {
  constexpr int allSoftKeys = 4;
  const bool isBack = keyCode == key::Backspace || keyCode == key::Escape;
  if ((!isBack && keyCode != 'm') || Host::Get().Terminating()) return;

  const int softKey = isBack ? labels_.ShownBackKey(allSoftKeys) : labels_.ShownMenuKey(allSoftKeys);
  if (isBack) GetFocusKeypad().Back();
  if (softKey != KEY_NONE) return KeyDown(softKey, true);
  FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (isBack && manager && !CheckInputGuard()) manager->ProcessBackKey(keyCode == key::Escape);
}

// Pointers

int Canvas::GetMouseWheelMode() const {
  const Ref<SurfaceBase> view = GetGameView();
  const int mode = view ? view->GetMouseWheelMode() : 0;
  // The game view's own choice wins; any other value falls through to the default, which zooms
  // only if the sole open form is a world view.
  if (mode == WHEEL_SCROLLS || mode == WHEEL_ZOOMS) return mode;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  // The count is tested first, so GetTopForm is asked only when a form is open.
  const bool showsWorld = manager && manager->GetFormsNum() == 1 && manager->GetTopForm()->IsWorldView();
  return showsWorld ? WHEEL_ZOOMS : WHEEL_SCROLLS;
}

float Canvas::GetZoomKeys() const {
  if (GetMouseWheelMode() != WHEEL_ZOOMS) return 0;
  const auto isHeld = [](std::initializer_list<int> keyCodes) {
    return std::ranges::any_of(keyCodes, engine::Input::Key);
  };
  // Negated to fit the zoom's sign: a raw reading of -0.5 asks for 0.5, which is nearer.
  const float stick = Config::JOYSTICK_ENABLE ? -GetJoystickAxis(JOYSTICK_INDEX_StickRUp) : 0;
  // With the GUI open the keys don't zoom, only the stick does. Otherwise a held key overrides the
  // stick, and minus wins over plus.
  if (IApplication::Exists() && IApplication::GetCurrentApp().IsGUIOpen()) return stick;
  if (isHeld({'-', key::KeypadMinus})) return -1;
  if (isHeld({'+', key::KeypadPlus})) return 1;
  // Some devices report the unshifted key instead of the plus sign.
  return stick == 0 && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && isHeld({':', '='}) ? 1 : stick;
}

bool Canvas::OnTouchEvent(const MotionEvent& event) {
  if (surfaceManager_) surfaceManager_->OnReceiveTouchEvent(event);
  return true;
}

// Which device

void Canvas::SetCurrentInputDevice(InputDevices device, float x, float y) {
  // Outside the game view a known device is kept, and an unknown one becomes Keyboard.
  if (CheckInGameView(x, y)) {
    lastInputDeviceWork_ = device;
  } else if (lastInputDeviceWork_ == InputDevices::Unknown) {
    lastInputDeviceWork_ = InputDevices::Keyboard;
  }
}

bool Canvas::IsPointingDevice() const {
  // Reads the device decided for this frame, not the one just reported.
  return lastInputDevice_ == InputDevices::Touch || lastInputDevice_ == InputDevices::Mouse || IsScreenCursor();
}

bool Canvas::IsFingerTouch() const {
  return (!TouchInput::Fingers().empty() && !IsReplaying()) || keys_.IsReplayInput();
}

bool Canvas::IsAnyInput() const {
  // Live keys and pad are left out during a replay; recorded input still counts through
  // IsFingerTouch.
  return ((KInput::anyKey || KInput::anyJoystick) && !IsReplaying()) || IsFingerTouch();
}

// The pad

void Canvas::InitJoystick() {
  joystick_.Init();
  hints_ = {};
}
