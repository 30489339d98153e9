#pragma once

#include <array>

class PinchEmulation;
struct ReplayFrame;

/// A desktop's mouse as a pointer. On a phone the left button is a finger, see TouchInput.
class MousePointer {
 public:
  /// Once a frame. `zooms`: the wheel belongs to the pinch.
  void Update(PinchEmulation& pinch, bool zooms);
  bool IsRightDown() const { return right_; }
  /// A button is held in the recording that is played.
  bool IsReplayInput() const { return isReplayed_ && (isPressed_ || right_); }

 private:
  ReplayFrame Read();
  void UpdatePress(bool pressed, bool isRightClick, float x, float y);
  void Send(int action, bool isRightClick) const;

  bool isPressed_ = false, right_ = false, isReplayed_ = false;
  float x_ = 0, y_ = 0;  // last told; y down
};
