/*
 * Collects key events in work fields and turns them into one stable state per frame. KeyDown,
 * Hold, KeyUp and KeyClick write the work fields, DecideKeyState commits them, and the Check
 * methods read the result. Committed states also go into a ring of 60 frames, from which repeats
 * and double presses are found.
 */
#include "framework/app/input/Keypad.h"

#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormBase.h"
#include "framework/forms/UIComponent.h"

using enum KeyBits::Key;

void Keypad::DecideKeyState() {
  keyBack_ = keyBackWork_;
  keyBackWork_ = false;

  // keyEventState_ keeps a key that went down and up again between two commits, so that it is seen
  // for one frame.
  const int state = keyStateWork_ | keyEventState_;
  // Needs the old keyState_, so it has to come before the next line. Keys sent with `pulse` false
  // are held without counting as newly pressed.
  keyPulse_ = state & ~keyState_ & ~keyPulseInvalid_;
  keyState_ = state;
  keyPulseInvalid_ = keyEventState_ = 0;
  // The main soft keys act once, however long they are held.
  keyStateWork_ &= ~(KEY_SOFT1 | KEY_SOFT2);

  keyBuffer_[static_cast<std::size_t>(keyBufIndex_)] = state;
  keyBufIndex_ = (keyBufIndex_ + 1) % KEYBUFFER_SIZE;

  physicalInput_ = physicalInputWork_;
  physicalInputWork_ = false;
}

bool Keypad::CheckKeyPulse(int key) {
  const bool pulse = GetKeyPulse(key);
  if (key != KEY_BACK) keyPulse_ &= ~key;
  return pulse;
}

bool Keypad::GetKeyPulse(int key) {
  if (key == KEY_BACK) return std::exchange(keyBack_, false);
  return (keyPulse_ & key) != 0;
}

// keyBufIndex_ points at the next place to write. With index 0, one frame ago is -1, which becomes
// 59. Beyond 60 frames the ring wraps round to newer states.
int Keypad::StateBefore(int frames) const {
  const int index = (keyBufIndex_ - frames) % KEYBUFFER_SIZE;
  return keyBuffer_[static_cast<std::size_t>(index < 0 ? index + KEYBUFFER_SIZE : index)];
}

// With interval 10 it is true in the first frame of a press, false for the next nine, and true in
// each frame from the eleventh on.
bool Keypad::CheckKeyRepeat(int key, int interval) const {
  if (InvalidKeyRepeat) return CheckKeyState(key);
  if (!(StateBefore(1) & key)) return false;
  if (!(StateBefore(2) & key)) return true;
  for (int frame = 3; frame <= interval + 1; ++frame) {
    // Another key starts the wait anew.
    const int state = StateBefore(frame);
    if (!(state & key) || (state & ~key)) return false;
  }
  return true;
}

// True only in the frame of the second press. Going back from the gap, the first state that isn't
// empty decides, and it must hold no other key.
bool Keypad::CheckKeyDouble(int key, int interval) const {
  if (interval < 1 || !(StateBefore(1) & key) || (StateBefore(2) & key)) return false;
  for (int frame = 3; frame <= interval + 2; ++frame) {
    const int state = StateBefore(frame);
    if (state != 0) return (state & ~key) == 0;
  }
  return false;
}

void Keypad::ClearKeyBuffer() {
  keyBuffer_.fill(0);
  keyBufIndex_ = 0;
  keyPulse_ = keyEventState_ = keyStateWork_ = keyState_ = 0;
}

void Keypad::KeyDown(int key, bool pulse, bool physical) {
  keyStateWork_ |= key;
  keyEventState_ |= key;
  keyPulseInvalid_ = pulse ? keyPulseInvalid_ & ~key : keyPulseInvalid_ | key;
  physicalInputWork_ = physical;
}

void Keypad::Hold(int key, bool physical) {
  keyStateWork_ |= key;
  physicalInputWork_ = physical;
}

void Keypad::KeyUp(int key, bool physical) {
  keyStateWork_ &= ~key;
  physicalInputWork_ = physical;
}

void Keypad::KeyClick(int key, bool physical) {
  keyEventState_ |= key;
  physicalInputWork_ = physical;
}

// Goes past the work fields, so it counts at once and is gone with the next commit; keyState_
// doesn't show it.
void Keypad::KeyClickImmediate(int key, bool physical) {
  keyPulse_ |= key;
  physicalInput_ = physical;
}

bool Keypad::GetJoystickPress(int index) const { return Canvas::GetInstance().GetJoystickPress(index); }
bool Keypad::GetJoystickDown(int index) const { return Canvas::GetInstance().GetJoystickDown(index); }

std::string Keypad::ToString() const {
  std::string owner = "default";
  if (component_) owner = component_->GetName();
  if (form_) owner = form_->ToString();
  return "[" + owner + "] " + std::to_string(keyPulse_);
}
