#pragma once

#include "framework/runtime/geometry/Vector3D.h"
#include "game/model/office/Vector2D.h"

/// How keys, flicks and the limits move the camera in one tick.
namespace camera_motion {

struct Directions {
  bool up = false, down = false, left = false, right = false;
  bool Any() const { return up || down || left || right; }
};

/// The range of one axis. Beyond it the camera hangs on a rubber band.
struct Limits {
  int low, high;
};

/// What is added to the camera's position, after the directions have been held for `ticksHeld` ticks.
Vector2D KeyStep(Directions held, int ticksHeld);
/// A step shrinks with the distance beyond the limits, and is 0 at 45 pixels.
int Soften(int step, int position, Limits limits);
/// The next position on the way back between the limits.
int PullBack(int position, Limits limits);
/// What is added to the camera's position. Slows `speed` down and keeps the fractions of pixels in `rest`.
Vector2D FlickStep(Vector3D& speed, Vector3D& rest);

}  // namespace camera_motion
