#pragma once

/// A key of a device went down or up. Codes are those of engine/input/Input.h.
class KeyEvent {
 public:
  static constexpr int ACTION_DOWN = 0, ACTION_UP = 1;
  static constexpr int KEYCODE_BACK = 27, KEYCODE_HOME = 278, KEYCODE_FOCUS = 311;

  KeyEvent(int action, int keyCode) : action_(action), keyCode_(keyCode) {}

  int GetAction() const { return action_; }
  int GetKeyCode() const { return keyCode_; }
  int GetRepeatCount() const { return 0; }

 private:
  int action_, keyCode_;
};
