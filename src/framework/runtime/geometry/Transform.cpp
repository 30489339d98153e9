/*
 * Builds up a matrix for points in space and applies it to them. Translate, Scale and Rotate each
 * make a small matrix and hand it to Multiply, which puts it on the right; RotateQuat goes through
 * Rotate. LookAt and Invert finish a separate Transform before assigning it, so an exception
 * leaves the old matrix in place. Points are worked out from the first three rows alone.
 */
#include "framework/runtime/geometry/Transform.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "framework/runtime/JSystem.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/JMath.h"

namespace {

// Looks for infinities only; a NaN goes on into the matrix.
void CheckFinite(const Vector3D& v) {
  if (std::isinf(v.x_) || std::isinf(v.y_) || std::isinf(v.z_)) throw ArgumentException();
}

// Works on a copy, so the caller's vector keeps its length. A vector of three zeros throws
// ArithmeticException.
Vector3D Normalized(Vector3D v) {
  v.Normalize();
  return v;
}

// Tests the int before the cast, which would turn -1 into a huge index.
std::size_t Checked(int index) {
  if (index < 0 || index >= 16) throw IndexOutOfRangeException("matrix element " + std::to_string(index));
  return static_cast<std::size_t>(index);
}

}  // namespace

void Transform::Set(std::span<const float> matrix) {
  JSystem::Arraycopy(matrix, 0, mtx_, 0, static_cast<int>(matrix.size()));
}

void Transform::Get(std::span<float> matrix) const {
  JSystem::Arraycopy(mtx_, 0, matrix, 0, static_cast<int>(matrix.size()));
}

void Transform::Set(int index, float value) { mtx_[Checked(index)] = value; }

float Transform::Get(int index) const { return mtx_[Checked(index)]; }

void Transform::Multiply(const Transform& t) {
  // Summed up apart from mtx_, since every element of a row is needed until the row is done, and
  // `t` may be this very object.
  Values product{};
  for (std::size_t row = 0; row < 16; row += 4) {
    for (std::size_t column = 0; column < 4; ++column) {
      for (std::size_t k = 0; k < 4; ++k) product[row + column] += mtx_[row + k] * t.mtx_[k * 4 + column];
    }
  }
  mtx_ = product;
}

void Transform::Translate(const Vector3D& v) {
  CheckFinite(v);
  // The offsets fill the fourth column, indexes 3, 7 and 11. They run along the axes as already
  // scaled and turned: after Scale(2, 2, 2), Translate(1, 0, 0) moves by 2.
  Multiply(Transform({1, 0, 0, v.x_, 0, 1, 0, v.y_, 0, 0, 1, v.z_, 0, 0, 0, 1}));
}

void Transform::Scale(const Vector3D& v) {
  CheckFinite(v);
  Multiply(Transform({v.x_, 0, 0, 0, 0, v.y_, 0, 0, 0, 0, v.z_, 0, 0, 0, 0, 1}));
}

void Transform::Rotate(const Vector3D& axis, float angle) {
  CheckFinite(axis);
  if (std::isinf(angle)) throw ArgumentException();
  // With the angle 0 a zero axis gets past this line, and Normalized throws ArithmeticException
  // instead.
  if (axis.x_ == 0 && axis.y_ == 0 && axis.z_ == 0 && angle != 0) throw ArgumentException();
  const auto [x, y, z] = Normalized(axis);
  const float s = FastMath::Sin(angle), c = FastMath::Cos(angle), t = 1 - c;
  // For the axis (0, 0, 1) and 90 degrees, s is 1, c about 0 and t about 1, which takes (1, 0, 0)
  // to about (0, 1, 0).
  Multiply(Transform({c + x * x * t, x * y * t - z * s, x * z * t + y * s, 0,  //
                      x * y * t + z * s, c + y * y * t, y * z * t - x * s, 0,  //
                      x * z * t - y * s, y * z * t + x * s, c + z * z * t, 0,  //
                      0, 0, 0, 1}));
}

void Transform::RotateQuat(const Vector3D& v, float w) {
  const float length = std::sqrt(v.Dot(v));
  // A common factor of `v` and `w` cancels out in atan2, so no normalizing is needed: (0, 0, 1)
  // with w 1 gives 2 * 45 = 90 degrees. Length 0 names no axis and turns nothing.
  if (length != 0) Rotate(v, static_cast<float>(2 * JMath::ToDegrees(std::atan2(length, w))));
}

void Transform::LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up) {
  const Vector3D forward = Normalized(look - position);
  up.Normalize();
  Vector3D side, above;
  side.Cross(forward, up);
  above.Cross(side, forward);
  // The rows are the axes of the view. Points ahead get a positive z, and since `above` is
  // negated, higher points get a smaller y.
  Transform view({side.x_, side.y_, side.z_, 0,           //
                  -above.x_, -above.y_, -above.z_, 0,     //
                  forward.x_, forward.y_, forward.z_, 0,  //
                  0, 0, 0, 1});
  // Acts on a point before the turn does, so `position` itself lands on (0, 0, 0).
  view.Translate(position * -1);
  *this = view;
}

void Transform::Transpose() {
  // The copy is needed because element 1 takes element 4 and later element 4 takes the old element
  // 1.
  const Values rows = mtx_;
  for (std::size_t i = 0; i < 16; ++i) mtx_[i] = rows[i % 4 * 4 + i / 4];
}

// Takes the last row for 0, 0, 0, 1 and never reads it.
void Transform::Invert() {
  const auto column = [&](std::size_t c) { return Vector3D(mtx_[c], mtx_[c + 4], mtx_[c + 8]); };
  const Vector3D origin = column(3);
  // Each row of the inverse stands at right angles to the two other columns.
  Transform inverse;
  for (std::size_t r = 0; r < 3; ++r) {
    Vector3D row;
    row.Cross(column((r + 1) % 3), column((r + 2) % 3));
    const float determinant = row.Dot(column(r));
    if (determinant == 0) throw ArithmeticException("a matrix without an inverse");
    row = row / determinant;
    // The fourth number undoes the translation: scale 2 with offset 6 gives 0.5 and -3, which
    // takes 8 back to 1.
    std::ranges::copy(std::array{row.x_, row.y_, row.z_, -row.Dot(origin)}, &inverse.mtx_[r * 4]);
  }
  *this = inverse;
}

void Transform::TransVector(const Vector3D& v, Vector3D& result) const {
  result = v;
  TransVector(result.x_, result.y_, result.z_);
}

void Transform::TransVector(float& x, float& y, float& z) const {
  const auto row = [&](std::size_t r) { return mtx_[r] * x + mtx_[r + 1] * y + mtx_[r + 2] * z + mtx_[r + 3]; };
  // The tuple holds all three results before the first is assigned; otherwise row(4) would already
  // see the new x.
  std::tie(x, y, z) = std::tuple(row(0), row(4), row(8));
}

void Transform::TransVectorXY(float& x, float& y) const {
  float z = 0;
  TransVector(x, y, z);
}

void Transform::TransVectorXZ(float& x, float& z) const {
  float y = 0;
  TransVector(x, y, z);
}
