#pragma once

#include <vector>

/// What pointers did, as the canvas tells the touch surfaces: in drawn pixels, origin top left.
struct MotionEvent {
  enum Action : int {
    ACTION_DOWN = 0,  // the first finger, or the mouse
    ACTION_UP = 1,    // the last one
    ACTION_MOVE = 2,
    ACTION_CANCEL = 3,
    ACTION_OUTSIDE = 4,
    // Further fingers; the bits from 256 up tell which.
    ACTION_POINTER_DOWN = 5,
    ACTION_POINTER_UP = 6,
    ACTION_POINTER_1_DOWN = 5,
    ACTION_POINTER_1_UP = 6,
    ACTION_POINTER_2_DOWN = 261,
    ACTION_POINTER_2_UP = 262,
    ACTION_POINTER_3_DOWN = 517,
    ACTION_POINTER_3_UP = 518,
    ACTION_POINTER_4_DOWN = 773,
    ACTION_POINTER_4_UP = 774,
    ACTION_POINTER_5_DOWN = 1029,
    ACTION_POINTER_5_UP = 1030,
  };

  struct Pointer {
    int id = 0;
    float x = 0, y = 0;
    float dx = 0, dy = 0, seconds = 0;  // since the last frame; y up, as the device counts
  };

  int GetAction() const { return action; }
  bool IsMousePointer() const { return isMousePointer; }
  bool IsRightClick() const { return isRightClick; }
  int GetPointerCount() const { return static_cast<int>(pointers.size()); }
  // A missing pointer reads as 0.
  Pointer GetPointer(int index) const { return index >= 0 && index < GetPointerCount() ? pointers[index] : Pointer(); }
  int GetPointerId(int index) const { return GetPointer(index).id; }
  float GetX(int index = 0) const { return GetPointer(index).x; }
  float GetY(int index = 0) const { return GetPointer(index).y; }
  float GetDeltaX(int index = 0) const { return GetPointer(index).dx; }
  float GetDeltaY(int index = 0) const { return GetPointer(index).dy; }
  float GetDeltaTime(int index = 0) const { return GetPointer(index).seconds; }
  /// Of the first pointer, in pixels a second; 0 when it didn't move.
  float SpeedX() const { return Speed(GetDeltaX()); }
  float SpeedY() const { return Speed(GetDeltaY()); }

  int action = ACTION_DOWN;
  std::vector<Pointer> pointers;
  bool isMousePointer = false, isRightClick = false;

 private:
  float Speed(float distance) const { return GetDeltaTime() > 0 ? distance / GetDeltaTime() : 0; }
};
