/*
 * Turns the keyboard, wheel and pad of a frame into key bits held or released on the keypad that
 * has the focus. Each pass on the UI thread first settles the focus and whether the wheel zooms,
 * which the key rows then rely on, and ends by letting the current keypad decide its state. isOn_
 * remembers each row between frames, so OnKeyDown and OnKeyUp hear only of changes.
 */
#include "framework/app/KeyDecision.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/Input.h"
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/app/KInput.h"
#include "framework/app/KeyTable.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/SurfaceManagerBase.h"
#include "framework/forms/UIComponent.h"

using engine::Input;
namespace key = engine::key;

namespace {

bool Contains(std::initializer_list<int> keyCodes, int keyCode) {
  return std::find(keyCodes.begin(), keyCodes.end(), keyCode) != keyCodes.end();
}

bool IsDialogOpen() { return IApplication::Exists() && IApplication::GetCurrentApp().GetGuiDialog().IsOpen(); }

/// Shift together with Control means something else.
bool IsHeldAlone(int keyCode) {
  if (!Input::Key(keyCode)) return false;
  // Only Shift gives way; Control still counts as pressed beside it.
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
  if (Config::JOYSTICK_ENABLE) canvas_.Joystick().Update();
  // A device noted later in this pass, as IsCodePressed does, becomes visible in the next one.
  KInput::PublishInputDevice();
  Keypad::InvalidKeyRepeat = false;
  // Kept for the whole pass, because the steps below get the bare pointer and a key may close the
  // form.
  const Ref<FormBase> top = FormManagerBase::FindTopForm();

  wheelKeys_.Update(top.get());
  canvas_.Touches().CheckReleased();
  focus_ = &GetFocusKeypad();
  wheelZooms_ = IsWheelZoom();
  CancelDialog();
  UpdateKeys(top.get());
  pinch_.UpdateByKeys(wheelZooms_);
  if (Config::JOYSTICK_ENABLE) UpdatePadKeys();
  canvas_.Capture().Update();
  if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) UpdateMouse();
  // Comes after keys, pad and mouse, so that all of them count in this frame.
  canvas_.CurrentKeypad().DecideKeyState();
  wheelKeys_.EndFrame();
}

void KeyDecision::CancelDialog() {
  if (!Input::Key(key::Escape) || !IsDialogOpen()) return;
  IApplication::GetCurrentApp().GetGuiDialog().Cancel();
  // UpdateKeys reads the same held Escape again in this pass. The guard keeps PressMenuOrBack from
  // passing it to the form manager as a back key once the dialog is closed.
  canvas_.Guard().SetKey();
}

// Whose keys

Keypad& KeyDecision::GetFocusKeypad() {
  // Lifts floating components over the rest: one on layer 2 counts as 1002 and beats layer 500 of
  // the top form.
  constexpr int overAllForms = 1000;
  // Stays the answer when no component takes keys.
  Keypad* focus = &canvas_.ScreenKeypad();
  int highest = std::numeric_limits<int>::min();
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  const int count = manager ? manager->GetFormsNum() : 0;
  for (int index = 0; index < count; ++index) {
    const Ref<FormBase> form = manager->GetForm(index);
    if (!form) break;
    for (const Ref<UIComponent>& component : form->Components()) {
      const bool floats = component->DisplayMode == DisplayModes::Float;
      const int order = component->Layer + (floats ? overAllForms : 0);
      // Of the forms below the top one, only floating components can get the keys.
      const bool isReachable = floats || index == count - 1;
      const bool takesKeys = component->IsVisible() && component->Enable && component->GetKeypad();
      // An equal order isn't skipped, so on a tie the later component or the higher form wins.
      if (!isReachable || !takesKeys || order < highest) continue;
      highest = order;
      focus = component->GetKeypad();
    }
  }
  return *focus;
}

bool KeyDecision::IsWheelZoom() {
  constexpr int zooms = 2;
  const Ref<SurfaceBase> view = Canvas::GetInstance().GetGameView();
  const int mode = view ? view->GetMouseWheelMode() : 0;
  // A mode other than 0 is the view's own choice, and of these only 2 zooms. With 0 the wheel
  // zooms only when a world view is the sole form.
  if (mode != 0) return mode == zooms;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  return manager && manager->GetFormsNum() == 1 && manager->GetTopForm()->IsWorldView();
}

// Keyboard

void KeyDecision::UpdateKeys(const FormBase* top) {
  const std::span<const KeyTable::Row> rows = KeyTable::Rows();
  for (std::size_t row = 0; row < rows.size(); ++row) {
    // The first code stands for the whole row. The others are further keys with the same effect,
    // and 0 fills up a short row.
    const int keyCode = rows[row].front();
    bool pressed = std::ranges::any_of(rows[row], [&](int code) { return code != 0 && IsCodePressed(code, top); });
    // Set before the pad is asked, so a pad button alone doesn't pass for a keyboard.
    if (pressed) hasKeyboard_ = true;
    if (Config::JOYSTICK_ENABLE && IsPressedByPad(keyCode, top)) pressed = true;
    // Stores the new state and goes on if it is the old one, so a key held for 50 frames is
    // reported down once.
    if (std::exchange(isOn_.at(row), pressed) == pressed) continue;
    pressed ? OnKeyDown(keyCode) : OnKeyUp(keyCode);
  }
}

bool KeyDecision::IsCodePressed(int keyCode, const FormBase* top) {
  const bool isArrow = Contains({key::Up, key::Down, key::Left, key::Right}, keyCode);
  // A key held as the dialog opens now reads as not pressed, so unless the pad holds it too,
  // UpdateKeys sends its OnKeyUp.
  if (IsDialogOpen() && !isArrow && keyCode != key::Return) return false;
  const bool steersCursor = isArrow || Contains({key::KeypadEnter, key::Return, 'a', 'd', 's', 'w'}, keyCode);
  // These keys are left out while the pad steers a cursor, for the keyboard and the wheel alike.
  if (steersCursor && canvas_.Joystick().IsScreenCursor()) return false;
  if (Input::Key(keyCode)) {
    KInput::anyKeyboard = true;
    KInput::SetCurrentInputDevice(InputDevices::Keyboard);
    // The device is noted above even when Shift is turned down here because of Control.
    return IsHeldAlone(keyCode);
  }
  return !wheelZooms_ && wheelKeys_.Presses(keyCode, IsCombination(), top);
}

bool KeyDecision::IsIgnored(int keyCode) const {
  // A phone reports these for buttons of its own until it is clear that there is a keyboard or a pad.
  return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !hasConfirmKey_ && !canvas_.Joystick().HasJoystick() &&
         Contains({'e', 'q', KeyTable::F11, KeyTable::F12}, keyCode);
}

int KeyDecision::KeyBitOf(int keyCode) const {
  const int id = KeyTable::GetKeyId(keyCode);
  // Gives 0 for a code without an id and for a disabled key. OnKeyDown then holds nothing, but the
  // surfaces still get the code itself.
  return id < 0 ? 0 : keys::BitOf(id) & ~disableKeyBits_;
}

void KeyDecision::OnKeyDown(int keyCode) {
  // Comes before IsIgnored, as this key shows that there is a keyboard; from then on 'e', 'q', F11
  // and F12 count on a phone too.
  if (keyCode == key::KeypadEnter) hasConfirmKey_ = true;
  if (IsIgnored(keyCode)) return;
  SurfaceManagerBase* const surfaces = canvas_.GetSurfaceManager();
  if (surfaces) surfaces->OnKeyCodeDown(keyCode);
  if (const int bit = KeyBitOf(keyCode)) {
    focus_->Hold(bit);
    if (surfaces) surfaces->OnKeyDown(bit);
  }
  PressMenuOrBack(keyCode);
}

void KeyDecision::OnKeyUp(int keyCode) {
  if (IsIgnored(keyCode)) return;
  if (const int bit = KeyBitOf(keyCode)) focus_->Release(bit);
}

void KeyDecision::PressMenuOrBack(int keyCode) {
  constexpr int allSoftKeys = 4;
  const bool isBack = keyCode == key::Backspace || keyCode == key::Escape;
  if ((!isBack && keyCode != 'm') || Host::Get().Terminating()) return;

  const SoftLabels& labels = canvas_.Labels();
  const int softKey = isBack ? labels.ShownBackKey(allSoftKeys) : labels.ShownMenuKey(allSoftKeys);
  // The focused keypad hears of back even if a soft key takes the press below.
  if (isBack) focus_->Back();
  // A soft key that is shown takes the press, and the form manager doesn't get it as well.
  if (softKey != 0) return canvas_.KeyDown(softKey, true, true);
  FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (isBack && manager && !canvas_.Guard().Check()) manager->ProcessBackKey(keyCode == key::Escape);
}
