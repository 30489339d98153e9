#pragma once

#include <cmath>

class JMath {
 public:
  static constexpr double E = 2.718281828459045, PI = 3.141592653589793;

  // The unary plus turns a masked number into the plain one.
  static constexpr auto Abs(const auto& a) { return a < 0 ? -a : +a; }
  // Numbers of different types meet in the wider one. A NaN in either place gives b.
  static constexpr auto Max(const auto& a, const auto& b) { return a >= b ? +a : +b; }
  static constexpr auto Min(const auto& a, const auto& b) { return a <= b ? +a : +b; }
  /// `min` wins over a smaller `max`.
  static constexpr auto Clamp(const auto& value, const auto& min, const auto& max) {
    const auto lowered = value > max ? +max : +value;
    return lowered < min ? +min : lowered;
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
