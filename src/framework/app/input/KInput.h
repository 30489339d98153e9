#pragma once

#include <array>
#include <cstdint>

#include "engine/input/Input.h"

/// This frame's input, merged over all devices.
class KInput {
 public:
  /// Once a frame, before the keys are decided.
  static void Update();

  // Held, pressed in this frame, released in this frame
  static bool GetKey(int keyCode) { return engine::Input::Key(keyCode); }
  static bool GetKeyDown(int keyCode) { return engine::Input::KeyDown(keyCode); }
  static bool GetKeyUp(int keyCode) { return engine::Input::KeyUp(keyCode); }
  /// 0 outside of the editor.
  static float GetMouseWheel() { return wheel_; }
  static bool IsMouseWheelMove() { return false; }

  /// Any key, pad button or finger is held.
  static inline bool anyKey = false;
  static inline bool anyJoystick = false;
  /// One of the keys that mean something; set while the keys are decided.
  static inline bool anyKeyboard = false;

  /// The virtual key of a PC for each key code; 0: none.
  static const std::array<std::uint8_t, 512> KEY_TABLE;

 private:
  static inline float wheel_ = 0;
};
