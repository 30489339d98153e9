#pragma once

#include "framework/runtime/geometry/Rect.h"

/// How the game view and the pad share the screen. Lengths are pixels, scales percent.
struct SurfaceLayout {
  struct Screen {
    int width, height;          // without the banner strip
    float viewScale, padScale;  // at which 240 and 320 units fit the shorter side
    int statusBarHeight = 0;
    int padChoice;       // the player's GamePad::MODE_*, where there is room for either
    int viewHeight = 0;  // wanted, in the view's units; 0: all the room
  };

  explicit SurfaceLayout(const Screen& screen);

  int padMode;
  Rect view;
  float viewScale, padScale;  // those of the screen, or smaller where windows and keys need room

 private:
  void FitUnits(int side, int other);
  void MakeRoomForCornerKeys();
};
