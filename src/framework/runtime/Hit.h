#pragma once

#include <limits>

#include "framework/runtime/PointF.h"

/// What a hit test found: the point of contact, and how far along the tested way it lies, from 0 to 1. Tests false when
/// there was none.
struct Hit {
  static constexpr float NONE = std::numeric_limits<float>::quiet_NaN();

  PointF CrossPoint{NONE, NONE, NONE};
  float DeltaTime = NONE;

  constexpr explicit operator bool() const { return DeltaTime == DeltaTime; }
};
