#pragma once

#include "framework/forms/MotionEvent.h"

/// A motion event as a surface keeps it until its next touch pass.
struct MotionEventRecord {
  MotionEventRecord(MotionEvent received, int touchOffset);

  /// Of the first pointer, in seconds; 0 when it didn't move.
  float SpeedX() const { return Speed(first.dx); }
  float SpeedY() const { return Speed(first.dy); }

  MotionEvent event;
  MotionEvent::Pointer first;  // a finger lies a little lower than what it points at: its y is corrected
  int touchOffset;             // by this much; 0 for the mouse

 private:
  float Speed(float distance) const { return first.seconds > 0 ? distance / first.seconds : 0; }
};
