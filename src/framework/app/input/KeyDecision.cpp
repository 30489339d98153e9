/*
 * Merges keyboard, mouse wheel and pad into key events for one keypad, once a frame on the UI
 * thread. DecideOnUiThread first picks the keypad with the focus, then UpdateKeys goes through the
 * table of keys and sends the changes since the last frame. After the pad and desktop steps, the
 * current keypad settles its state from what arrived.
 */
#include "framework/app/input/KeyDecision.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "base/Finally.h"
#include "engine/gui/Widgets.h"
#include "engine/input/Input.h"
#include "framework/app/IApplication.h"
#include "framework/app/input/KInput.h"
#include "framework/app/input/KeyEvent.h"
#include "framework/app/input/KeyTable.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/UIComponent.h"
#include "framework/runtime/geometry/Point.h"

using engine::Input;
namespace key = engine::key;

namespace {

bool Contains(std::initializer_list<int> keyCodes, int keyCode) {
  return std::find(keyCodes.begin(), keyCodes.end(), keyCode) != keyCodes.end();
}

bool IsDialogOpen() { return IApplication::Exists() && IApplication::GetCurrentApp().IsGUIOpen(); }

/// A dialog takes the keys that move and choose. In its text field a space is a letter.
bool IsDialogKey(int keyCode) {
  // While a text field is being typed in, space is held back from the screens like other letters.
  if (keyCode == key::Space) return !engine::gui::IsTyping();
  return Contains({key::Up, key::Down, key::Left, key::Right, key::Return}, keyCode);
}

/// Shift together with Control means something else.
bool IsHeldAlone(int keyCode) {
  // Only the Control key of the same side matters: left Shift with right Control still counts as
  // Shift.
  if (!Input::Key(keyCode)) return false;
  if (keyCode == key::LeftShift) return !Input::Key(key::LeftControl);
  return keyCode != key::RightShift || !Input::Key(key::RightControl);
}

bool IsCombination() {
  return (Input::Key(key::LeftShift) && Input::Key(key::LeftControl)) ||
         (Input::Key(key::RightShift) && Input::Key(key::RightControl));
}

}  // namespace

void KeyDecision::Decide() {
  Host::Get().RunOnUiThread([this] { DecideOnUiThread(); }, true);
}

void KeyDecision::DecideOnUiThread() {
  if (Config::JOYSTICK_ENABLE) canvas_.joystick_.Update();
  canvas_.lastInputDevice_ = canvas_.lastInputDeviceWork_;
  Keypad::InvalidKeyRepeat = false;
  // Looked up once, so that the steps below judge the whole frame by the same form, even if a key
  // sent on the way changes which one is on top.
  const Ref<FormBase> top = FormManagerBase::FindTopForm();

  wheelKeys_.Update(top.get());
  canvas_.touches_.CheckReleased();
  // Has to come before UpdateKeys, because Send passes focus_ on.
  focus_ = &GetFocusKeypad();
  wheelZooms_ = canvas_.GetMouseWheelMode() == Canvas::WHEEL_ZOOMS;
  CancelDialog();
  UpdateKeys(top.get());
  if (Config::FENRO_EDITOR && Input::KeyUp(KeyTable::F6)) canvas_.ChangeJoystickButtonType();
  if (Config::JOYSTICK_ENABLE) UpdatePadKeys();
  if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) UpdateDesktop();
  canvas_.CurrentKeypad().DecideKeyState();
  const bool mouseRests = KInput::anyKeyboard || KInput::anyJoystick || !TouchInput::Fingers().empty();
  if (mouseRests && IApplication::Exists()) IApplication::GetCurrentApp().SetMouseCursor(Point::Null);
  wheelKeys_.EndFrame();
}

void KeyDecision::CancelDialog() {
  if (!Input::Key(key::Escape) || !IsDialogOpen()) return;
  IApplication::GetCurrentApp().CancelGUI_Dialog();
  canvas_.SetInputGuardKey();
}

void KeyDecision::Send(int keyCode, bool down) {
  // Set up before the input begins, so that it is also ended when a key handler throws.
  const Finally end([this] { canvas_.EndPhysicalInput(); });
  canvas_.BeginPhysicalInput();
  if (down) {
    canvas_.OnKeyDown(keyCode, {KeyEvent::ACTION_DOWN, keyCode}, {&focus_, 1});
  } else {
    canvas_.OnKeyUp(keyCode, {KeyEvent::ACTION_UP, keyCode}, {&focus_, 1});
  }
}

bool KeyDecision::IsGameSkip() const {
  return Config::FENRO_EDITOR &&
         (mouse_.IsRightDown() || Input::Key(key::LeftControl) || Input::Key(key::RightControl));
}

// Whose keys

Keypad& KeyDecision::GetFocusKeypad() {
  // Lifts floating components above the others as long as layers stay below 1000: a floating one
  // on layer 5 has order 1005 and beats a fixed one on layer 20.
  constexpr int overAllForms = 1000;
  Keypad* focus = &canvas_.keypad_;
  int highest = std::numeric_limits<int>::min();
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  const int count = manager ? manager->GetFormsNum() : 0;
  for (int index = 0; index < count; ++index) {
    const Ref<FormBase> form = manager->GetForm(index);
    if (!form) break;
    for (const Ref<UIComponent>& component : form->Components()) {
      const bool floats = component->DisplayMode == DisplayModes::Float;
      const int order = component->Layer + (floats ? overAllForms : 0);
      // Floating components are reachable on every form, the others just on the last one.
      const bool isReachable = floats || index == count - 1;
      const bool takesKeys = component->IsVisible() && component->Enable && component->GetKeypad();
      // An equal order is not skipped, so among equals the later component takes the keys. If none
      // qualifies, the canvas's own keypad keeps them.
      if (!isReachable || !takesKeys || order < highest) continue;
      highest = order;
      focus = component->GetKeypad();
    }
  }
  return *focus;
}

// Keyboard

void KeyDecision::UpdateKeys(const FormBase* top) {
  const std::span<const KeyTable::Row> rows = KeyTable::Rows();
  for (std::size_t row = 0; row < rows.size(); ++row) {
    // The first code of a row is the one sent; the others are alternatives for it, and 0 marks an
    // empty place.
    const int keyCode = rows[row].front();
    bool pressed = std::ranges::any_of(rows[row], [&](int code) { return code != 0 && IsCodePressed(code, top); });
    if (pressed) hasKeyboard_ = true;
    if (Config::JOYSTICK_ENABLE && IsPressedByPad(keyCode, top)) pressed = true;
    // Stores the new state and compares it with the old one, so a key held for three frames sends
    // one down and, after it, one up.
    if (std::exchange(isOn_.at(row), pressed) == pressed) continue;
    if (keyCode == key::KeypadEnter) hasConfirmKey_ = true;
    Send(keyCode, pressed);
  }
}

bool KeyDecision::IsCodePressed(int keyCode, const FormBase* top) {
  // An open dialog keeps its own keys too: those pass here, while the rest read as not pressed.
  if (IsDialogOpen() && !IsDialogKey(keyCode)) return false;
  const bool steersCursor =
      Contains({key::Up, key::Down, key::Left, key::Right, key::KeypadEnter, key::Return, 'a', 'd', 's', 'w'}, keyCode);
  // With a cursor on the screen, the keys that move it or confirm are not sent as keys.
  if (steersCursor && canvas_.IsScreenCursor()) return false;
  if (Input::Key(keyCode)) {
    // Set before the check for Shift with Control, so the keyboard counts as used even if the
    // combination suppresses the key.
    KInput::anyKeyboard = true;
    canvas_.SetCurrentInputDevice(InputDevices::Keyboard);
    return IsHeldAlone(keyCode);
  }
  // The wheel can stand in for a key that is not held itself, unless the wheel is set to zoom.
  return !wheelZooms_ && wheelKeys_.Presses(keyCode, IsCombination(), top);
}
