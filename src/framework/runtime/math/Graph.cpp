/*
 * Turns a moment in time into a place on a curve, by plain arithmetic that keeps no state between
 * calls.
 */
#include "framework/runtime/math/Graph.h"

#include "framework/runtime/math/FastMath.h"

namespace {

constexpr float PI = 3.1415927f;

}  // namespace

float Graph::Progress(float t, float edging) {
  const float bend = FastMath::Sin(t * PI * 180 / PI);  // not t * 180: the roundings are part of the curve
  // The bend is 0 at both ends, so they stay put. An edging of -100 cancels the slope of 1 at the
  // start.
  return t + edging / 314.15927f * bend;
}

int Graph::Lerp(int v1, int v2, int length, int frame) {
  constexpr std::int64_t SCALE = 100000000;
  const std::int64_t done = frame < length ? frame : length - 1;
  // This also keeps a length of 1 or less away from the division.
  if (done < 1) return v1;
  const std::int64_t step = Div<std::int64_t>((std::int64_t{v2} - v1) * SCALE, length * (length + 1) / 2);
  // Adds up length, length - 1 and so on, one term for each frame done: from 0 to 100 in 4 frames
  // gives 0, 40, 70, 90.
  const std::int64_t weight = done * length - done * (done - 1) / 2;
  return static_cast<int>((v1 * SCALE + step * weight) / SCALE);
}

std::array<int, 2> Graph::Bezier(int x1, int y1, int x2, int y2, int x3, int y3, int t) {
  const std::int64_t end = t, start = 4096 - end;
  const auto at = [&](int v1, int v2, int v3) {
    // The three weights add up to 4096 * 4096, which is divided out last.
    return static_cast<int>((end * end * v3 + (start * v1 + 2 * end * v2) * start) / (4096 * 4096));
  };
  return {at(x1, x2, x3), at(y1, y2, y3)};
}

std::array<float, 2> Graph::BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int t) {
  const float end = static_cast<float>(t), start = static_cast<float>(4096 - t);
  const auto at = [&](float v1, float v2, float v3) {
    return (end * v3 * end + ((v2 + v2) * end * start + start * v1 * start)) / (4096 * 4096);
  };
  return {at(x1, x2, x3), at(y1, y2, y3)};
}
