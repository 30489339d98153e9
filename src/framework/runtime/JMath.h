/*
 * Offers basic mathematics as static functions, the comparisons as templates for any number type
 * and the rest on double.
 */
#pragma once

#include <cmath>

class JMath {
 public:
  static constexpr double E = 2.718281828459045, PI = 3.141592653589793;

  template <class T>
  static constexpr T Abs(T a) {
    // The lowest value of a signed integer type has no positive counterpart and must not be
    // passed.
    return a < 0 ? -a : a;
  }
  /// A NaN in either place gives b.
  template <class T>
  static constexpr T Max(T a, T b) {
    return a >= b ? a : b;
  }
  template <class T>
  static constexpr T Min(T a, T b) {
    return a <= b ? a : b;
  }
  /// `min` wins over a smaller `max`.
  template <class T>
  static constexpr T Clamp(T value, T min, T max) {
    // The upper limit comes first so that the lower one has the last word: Clamp(5, 10, 3) goes to
    // 3, then 10.
    if (value > max) value = max;
    return value < min ? min : value;
  }

  static double Ceil(double a) { return std::ceil(a); }
  static double Floor(double a) { return std::floor(a); }
  static double Sqrt(double a) { return std::sqrt(a); }
  // Radians
  static double Sin(double a) { return std::sin(a); }
  static double Cos(double a) { return std::cos(a); }
  static double Tan(double a) { return std::tan(a); }
  static constexpr double ToDegrees(double radians) { return radians * 180 / PI; }
  static constexpr double ToRadians(double degrees) { return degrees * PI / 180; }
};
