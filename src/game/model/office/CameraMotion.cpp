/*
 * Computes single camera steps from held keys, limits and flick speed. Nothing is stored here: the
 * caller keeps the tick count, the speed and the fractions between calls.
 */
#include "game/model/office/CameraMotion.h"

#include "base/Numbers.h"
#include "framework/runtime/math/FastMath.h"

namespace camera_motion {
namespace {

struct Pace {
  int straight, diagonal;
};
constexpr Pace FIRST_PACE{3, 4}, SECOND_PACE{6, 8}, TOP_PACE{12, 10};
constexpr int SECOND_PACE_TICKS = 4, TOP_PACE_TICKS = 21;

constexpr float FLICK_FRICTION = 1.75f, FLICK_STOP_SPEED = 0.5f;

int TakeWholePixels(float& rest) {
  const int pixels = ToInt(rest);
  rest -= static_cast<float>(pixels);
  return pixels;
}

}  // namespace

Vector2D KeyStep(Directions held, int ticksHeld) {
  const Pace pace = ticksHeld < SECOND_PACE_TICKS ? FIRST_PACE : ticksHeld < TOP_PACE_TICKS ? SECOND_PACE : TOP_PACE;
  const int x = held.right ? -1 : held.left ? 1 : 0;
  const int y = held.up ? 1 : held.down ? -1 : 0;
  if (x != 0 && y != 0) return {x * pace.diagonal, y * (pace.diagonal / 2)};  // along the tiles' edges
  return {x * pace.straight, y * pace.straight};
}

int Soften(int step, int position, Limits limits) {
  // Negative or 0 between the limits, where the step passes unchanged. At 30 pixels beyond them
  // the cosine of 60 degrees halves it.
  const int overshoot = position > limits.high ? position - limits.high : limits.low - position;
  if (overshoot <= 0) return step;
  return ToInt(FastMath::Cos(static_cast<float>(2 * overshoot)) * static_cast<float>(step));
}

int PullBack(int position, Limits limits) {
  // The extra pixel ensures arrival, since a quarter of less than 4 rounds to 0. From 20 beyond,
  // the distance goes 14, 10, 7, 5, 3, 2, 1, 0.
  if (position > limits.high) return position - ((position - limits.high) / 4 + 1);
  if (position < limits.low) return position + (limits.low - position) / 4 + 1;
  return position;
}

Vector2D FlickStep(Vector3D& speed, Vector3D& rest) {
  if (speed.x_ == 0 && speed.z_ == 0) return {};
  // The speed counts before friction: 7 moves the camera by -7 and leaves 4 for the next tick.
  rest.Add(speed);
  speed = speed / FLICK_FRICTION;
  if (FastMath::Abs(speed.x_) < FLICK_STOP_SPEED) speed.x_ = 0;
  if (FastMath::Abs(speed.z_) < FLICK_STOP_SPEED) speed.z_ = 0;
  return {-TakeWholePixels(rest.x_), -TakeWholePixels(rest.z_)};
}

}  // namespace camera_motion
