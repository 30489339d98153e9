#include "framework/runtime/geometry/Vector3D.h"

#include <cmath>

#include "framework/runtime/math/FastMath.h"

void Vector3D::Normalize() {
  if (x_ == 0 && y_ == 0 && z_ == 0) throw ArithmeticException();
  const float length = std::sqrt(Dot(*this));
  if (length != 0) *this = *this / length;  // the squares of tiny numbers vanish
}
