#pragma once

#include <algorithm>
#include <initializer_list>
#include <string>

/// Small helpers for numbers and lists, and numbers as fixed-point texts.
class Extensions {
 public:
  static constexpr bool IsAny(int source, std::initializer_list<int> values) {
    return std::ranges::find(values, source) != values.end();
  }
  /// A new list of the same elements.
  template <class List>
  static List Clone(const List& source) {
    return source;
  }
  /// The fraction, with the sign of the number.
  static double GetDecimals(double value);
  static float GetDecimals(float value) { return static_cast<float>(GetDecimals(double{value})); }
  /// `figures` places before the point, filled with blanks, and `decimals` behind it, cut and not rounded.
  static std::string ToString(double value, int figures, int decimals);
};
