#pragma once

#include <array>
#include <string>

class FormBase;
class UIComponent;

/// The keys of one focus: written by key events during a frame, committed once per frame, then asked.
class Keypad {
 public:
  static constexpr int KEYBUFFER_SIZE = 60;

  Keypad() = default;
  explicit Keypad(const FormBase& form) : form_(&form) {}
  explicit Keypad(const UIComponent& component) : component_(&component) {}

  /// Commits what happened since the last frame.
  void DecideKeyState();

  int GetKeyState() const { return keyState_; }
  /// What is held now, not committed yet.
  int GetKeypadState() const { return keyStateWork_; }
  bool CheckKeyState(int key) const { return (keyState_ & key) != 0; }
  /// Newly pressed; the reported bits are consumed.
  bool CheckKeyPulse(int key);
  /// The same, but only the back event is consumed.
  bool GetKeyPulse(int key);
  // Intervals are frames.
  bool CheckKeyRepeat(int key, int interval) const;
  bool CheckKeyDouble(int key, int interval) const;
  void ClearKeyBuffer();
  /// The last committed key came from a device, not from the program.
  bool CheckPhysicalKey() const { return physicalInput_; }
  // As the canvas answers
  bool GetJoystickPress(int index) const;
  bool GetJoystickDown(int index) const;
  std::string ToString() const;

  // Events
  void KeyDown(int key, bool pulse, bool physical);
  void KeyUp(int key, bool physical);
  /// Held for exactly one frame.
  void KeyClick(int key, bool physical);
  /// Newly pressed in this very frame.
  void KeyClickImmediate(int key, bool physical);
  void Back() { keyBackWork_ = true; }
  // The same from a device, which reports both ends
  void Hold(int key, bool physical);
  void Release(int key) { keyStateWork_ &= ~key; }

  /// The wheel acts as an arrow key in this frame: it repeats at once.
  static inline bool InvalidKeyRepeat = false;

 private:
  /// The state some frames ago; 1 is the newest.
  int StateBefore(int frames) const;

  const FormBase* form_ = nullptr;
  const UIComponent* component_ = nullptr;
  std::array<int, KEYBUFFER_SIZE> keyBuffer_{};
  int keyBufIndex_ = 0;
  int keyStateWork_ = 0, keyState_ = 0, keyPulse_ = 0, keyPulseInvalid_ = 0, keyEventState_ = 0;
  bool keyBack_ = false, keyBackWork_ = false;
  bool physicalInput_ = false, physicalInputWork_ = false;
};
