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
    // Further fingers: finger n adds the bit 256 << n.
    ACTION_POINTER_DOWN = 5,
    ACTION_POINTER_UP = 6,
    ACTION_POINTER_1_UP = 6,
    ACTION_POINTER_2_DOWN = 261,
    ACTION_POINTER_2_UP = 262,
  };

  struct Pointer {
    int id = 0;
    float x = 0, y = 0;
    float dx = 0, dy = 0, seconds = 0;  // since the last frame; y up, as the device counts
  };

  int action = ACTION_DOWN;
  std::vector<Pointer> pointers;
  bool isMousePointer = false, isRightClick = false;
};
