/*
 * Wraps the standard trigonometry for degrees: Sin, Cos and Tan convert the angle going in, the
 * inverse functions convert it coming out through Degrees.
 */
#include "framework/runtime/math/FastMath.h"

#include <cmath>

#include "base/Numbers.h"
#include "framework/runtime/math/JMath.h"
#include "framework/runtime/text/JString.h"

namespace {

float Degrees(double radians) { return static_cast<float>(JMath::ToDegrees(radians)); }

}  // namespace

float FastMath::Sin(float a) { return static_cast<float>(std::sin(JMath::ToRadians(a))); }

float FastMath::Cos(float a) { return static_cast<float>(std::cos(JMath::ToRadians(a))); }

float FastMath::Tan(float a) {
  if (!std::isfinite(a)) return 0;
  return static_cast<float>(std::tan(JMath::ToRadians(a)));
}

float FastMath::Asin(float a) {
  // Has to come first, as a NaN fails both comparisons below.
  if (std::isnan(a)) throw ArgumentException();
  if (a < -1 || a > 1) throw ArithmeticException("asin OutOfRange:" + JString::ValueOf(a) + " / [-1, 1]");
  return Degrees(std::asin(static_cast<double>(a)));
}

float FastMath::Acos(float a) { return Degrees(std::acos(static_cast<double>(a))); }

float FastMath::Atan(float a) { return Degrees(std::atan(static_cast<double>(a))); }

float FastMath::Atan2(float x, float y) {
  const float angle = Degrees(std::atan2(static_cast<double>(y), static_cast<double>(x)));
  // Folds opposite directions into one line: (-1, -1) gives -135 and so 45, the same as (1, 1).
  return y < 0 ? angle + 180 : angle;
}

int FastMath::FloatToInnerInt(float value) {
  // 2 to the power of 31, which a float holds exactly, unlike the largest int.
  constexpr float LIMIT = 2147483648.0f;
  const float fixed = value * 4096;
  if (std::abs(fixed) > LIMIT) throw ArgumentException();
  return ToInt(fixed);
}
