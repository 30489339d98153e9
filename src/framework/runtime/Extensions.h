#pragma once

#include <string>

/// Numbers as fixed-point texts.
class Extensions {
 public:
  /// What stands behind the point, with the sign of the number.
  static double GetDecimals(double value);
  static float GetDecimals(float value) { return static_cast<float>(GetDecimals(double{value})); }
  /// `figures` places before the point, filled with blanks, and `decimals` behind it, cut and not rounded.
  static std::string ToString(double value, int figures, int decimals);
};
