#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <type_traits>

#include "base/Numbers.h"

/// Easing and motion curves.
class Graph {
 public:
  /// The value at a frame on the way from v0 to v1, which takes `length` frames. `edging` bends the way, in percent: 0
  /// is a steady pace, 80 starts fast and settles gently, -100 starts from rest. Counts in int, in int64 when one of
  /// the numbers is, in float when one is.
  static auto Easing(auto v0, auto v1, auto length, auto frame, auto edging) {
    using Sum = decltype(v0 + v1 + length + frame + edging);
    using Number = std::conditional_t<std::is_floating_point_v<Sum>, float, Sum>;
    return Ease<Number>(v0, v1, length, frame, static_cast<float>(edging));
  }

  /// From v1 toward v2 in steps that shrink evenly. Stops a little short of v2.
  static int Lerp(int v1, int v2, int length, int frame);

  /// x and y of the quadratic Bézier curve from the first point to the third; t runs from 0 to 4096.
  static std::array<int, 2> Bezier(int x1, int y1, int x2, int y2, int x3, int y3, int t);
  static std::array<float, 2> BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int t);

 private:
  template <class Number>
  static Number Ease(Number v0, Number v1, Number length, Number frame, float edging);
  /// The part of the way that is done after the part t of the time.
  static float Progress(float t, float edging);
};

template <class Number>
Number Graph::Ease(Number v0, Number v1, Number length, Number frame, float edging) {
  if (frame < 0) return v0;
  if (frame >= length) return v1;
  const float progress = Progress(static_cast<float>(frame) / static_cast<float>(length), edging);
  const float value = progress * static_cast<float>(v1 - v0) + static_cast<float>(v0);
  const auto [low, high] = std::minmax(v0, v1);
  if constexpr (std::is_integral_v<Number>) {
    return std::clamp(Truncate<Number>(value), low, high);
  } else {
    return std::clamp(value, low, high);
  }
}
