#pragma once

#include <concepts>
#include <limits>

#include "framework/runtime/geometry/PointF.h"

/// What a hit test found: the point of contact, and how far along the tested segment it lies, from 0 to 1. Tests false
/// when there was none.
struct Hit {
  static constexpr float NONE = std::numeric_limits<float>::quiet_NaN();

  PointF CrossPoint{NONE, NONE, NONE};
  float DeltaTime = NONE;

  constexpr Hit() = default;
  /// A hit without a place, or a miss.
  constexpr Hit(std::same_as<bool> auto isHit) : DeltaTime(isHit ? 1 : NONE) {}
  constexpr Hit(const PointF& cross, float deltaTime) : CrossPoint(cross), DeltaTime(deltaTime) {}
  constexpr Hit(float x, float y, float h, float deltaTime) : Hit(PointF(x, y, h), deltaTime) {}

  constexpr bool IsHit() const { return DeltaTime == DeltaTime; }
  constexpr explicit operator bool() const { return IsHit(); }
};
