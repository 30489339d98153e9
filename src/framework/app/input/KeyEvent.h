#pragma once

/// A key of a device went down or up. Codes are those of engine/input/Input.h.
class KeyEvent {
 public:
  static constexpr int ACTION_DOWN = 0, ACTION_UP = 1;

  KeyEvent(int action, int keyCode) : action_(action), keyCode_(keyCode) {}

  int GetAction() const { return action_; }
  int GetKeyCode() const { return keyCode_; }

 private:
  int action_, keyCode_;
};
