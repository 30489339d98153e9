#pragma once

#include <algorithm>
#include <initializer_list>
#include <string>

/// Small questions about numbers, and numbers as fixed-point texts.
class Extensions {
 public:
  static constexpr bool IsAny(int source, std::initializer_list<int> values) {
    return std::ranges::find(values, source) != values.end();
  }
  /// The fraction, with the sign of the number.
  static double GetDecimals(double value);
  static float GetDecimals(float value) { return static_cast<float>(GetDecimals(double{value})); }
  /// `figures` places before the point, filled with blanks, and `decimals` behind it, cut and not rounded.
  static std::string ToString(double value, int figures, int decimals);
};
