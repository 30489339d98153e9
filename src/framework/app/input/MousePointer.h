#pragma once

#include <array>

struct ReplayFrame;

/// A desktop's mouse as a pointer. On touch devices the left button is a finger, see TouchInput.
class MousePointer {
 public:
  // Once a frame, in this order
  /// The mouse, or the recording that is played. `capture`: a picture of the screen was asked for.
  ReplayFrame Read(bool capture);
  void Update(const ReplayFrame& mouse);

  bool IsRightDown() const { return right_; }
  /// A button is held in the recording that is played.
  bool IsReplayInput() const { return isReplayed_ && (isPressed_ || right_); }

 private:
  void UpdatePress(bool pressed, bool isRightClick, float x, float y);
  void Send(int action, bool isRightClick) const;

  bool isPressed_ = false, right_ = false, isReplayed_ = false;
  float x_ = 0, y_ = 0;  // last told; y down
};
