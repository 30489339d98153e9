#pragma once

#include <cmath>

#include "base/Exceptions.h"

DECLARE_EXCEPTION(ArithmeticException, Exception);

/// Arithmetic in floats, trigonometry in degrees.
class FastMath {
 public:
  static constexpr float Abs(float a) { return a < 0 ? -a : a; }
  static constexpr float Add(float x, float y) { return x + y; }
  static constexpr float Sub(float x, float y) { return x - y; }
  static constexpr float Mul(float x, float y) { return x * y; }
  static constexpr float Div(float x, float y) { return x / y; }
  static float Sqrt(float x) { return std::sqrt(x); }

  static float Sin(float a);
  static float Cos(float a);
  /// 0 for an infinite angle or a NaN.
  static float Tan(float a);
  /// Throws ArithmeticException outside -1 to 1 and ArgumentException for a NaN.
  static float Asin(float a);
  static float Acos(float a);
  static float Atan(float a);
  /// The angle of the line through the point (x, y), from 0 to 180.
  static float Atan2(float x, float y);

  /// Fixed point with 4096 for 1. Throws ArgumentException when an int can't hold it.
  static int FloatToInnerInt(float value);
  static float InnerIntToFloat(int value) { return static_cast<float>(value) / 4096; }
};
