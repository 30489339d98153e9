#pragma once

#include "framework/forms/touch/MotionEvent.h"

/// A motion event as a surface keeps it until its next touch pass.
struct MotionEventRecord : MotionEvent {
  MotionEventRecord(const MotionEvent& event, int offset)
      : MotionEvent(event), touchOffset(isMousePointer ? 0 : offset) {}

  /// Where the first pointer points: a finger lies a little lower than that.
  float GetY() const { return GetY(0) + static_cast<float>(touchOffset); }
  /// Where a pointer lies.
  float GetY(int index) const { return MotionEvent::GetY(index); }
  /// Of the first pointer, in pixels a second; 0 when it didn't move.
  float SpeedX() const { return Speed(GetDeltaX()); }
  float SpeedY() const { return Speed(GetDeltaY()); }

  int touchOffset;  // 0 for the mouse

 private:
  float Speed(float distance) const { return GetDeltaTime() > 0 ? distance / GetDeltaTime() : 0; }
};
