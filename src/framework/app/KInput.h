#pragma once

enum class InputDevices { Unknown, Touch, Keyboard, Mouse, Joystick };

/// What the devices do in this frame, seen as a whole, and which of them the player uses.
class KInput {
 public:
  /// Once a frame, before the keys are decided.
  static void Update();

  /// Any key, pad button or finger is held.
  static inline bool anyKey = false;
  static inline bool anyJoystick = false;
  /// One of the keys that mean something; set while the keys are decided.
  static inline bool anyKeyboard = false;
  static float GetMouseWheel() { return wheel_; }

  /// The last one that was used; a change is seen when the next keys are decided.
  static InputDevices GetCurrentInputDevice() { return lastInputDevice_; }
  static void SetCurrentInputDevice(InputDevices device) { lastInputDeviceWork_ = device; }
  /// Touched or clicked at a place outside of the game's view: no device of its own, but no longer unknown.
  static void SetCurrentInputDevice(InputDevices device, bool inGameView);
  static void PublishInputDevice() { lastInputDevice_ = lastInputDeviceWork_; }

 private:
  static bool IsPadUsed();

  static inline float wheel_ = 0;
  static inline InputDevices lastInputDevice_ = InputDevices::Unknown, lastInputDeviceWork_ = InputDevices::Unknown;
};
