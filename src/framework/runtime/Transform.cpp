/*
 * Builds up a 4 x 4 matrix step by step and applies it to points. Translate, Scale and Rotate
 * check their input and then go through Multiply, which puts the new matrix on the right of the
 * current one. LookAt drops what was there before and sets the matrix anew.
 */
#include "framework/runtime/Transform.h"

#include <cmath>

#include "framework/runtime/FastMath.h"

namespace {

void CheckFinite(const Vector3D& v) {
  if (std::isinf(v.x_) || std::isinf(v.y_) || std::isinf(v.z_)) throw ArgumentException();
}

Vector3D Normalized(Vector3D v) {
  v.Normalize();
  return v;
}

}  // namespace

void Transform::Multiply(const Transform& t) {
  // Summed up apart from mtx_, since each old row is read for four results. So t may also be this
  // object itself.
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
  Multiply(Transform({1, 0, 0, v.x_, 0, 1, 0, v.y_, 0, 0, 1, v.z_, 0, 0, 0, 1}));
}

void Transform::Scale(const Vector3D& v) {
  CheckFinite(v);
  Multiply(Transform({v.x_, 0, 0, 0, 0, v.y_, 0, 0, 0, 0, v.z_, 0, 0, 0, 0, 1}));
}

void Transform::Rotate(const Vector3D& axis, float angle) {
  CheckFinite(axis);
  if (std::isinf(angle)) throw ArgumentException();
  if (axis.x_ == 0 && axis.y_ == 0 && axis.z_ == 0 && angle != 0) throw ArgumentException();
  const auto [x, y, z] = Normalized(axis);
  // Turning by 90 degrees about (0, 0, 1) has s = 1 and c = 0, and takes (1, 0, 0) to (0, 1, 0).
  const float s = FastMath::Sin(angle), c = FastMath::Cos(angle), t = 1 - c;
  Multiply(Transform({c + x * x * t, x * y * t - z * s, x * z * t + y * s, 0,  //
                      x * y * t + z * s, c + y * y * t, y * z * t - x * s, 0,  //
                      x * z * t - y * s, y * z * t + x * s, c + z * z * t, 0,  //
                      0, 0, 0, 1}));
}

void Transform::LookAt(const Vector3D& position, const Vector3D& look, const Vector3D& up) {
  const Vector3D forward = Normalized(look - position);
  Vector3D side, above;
  side.Cross(forward, Normalized(up));
  above.Cross(side, forward);
  // The rows are the axes of the view. The second is negated, so y grows downward.
  mtx_ = {side.x_,    side.y_,    side.z_,    0,  //
          -above.x_,  -above.y_,  -above.z_,  0,  //
          forward.x_, forward.y_, forward.z_, 0,  //
          0,          0,          0,          1};
  // Must come after the axes are set: it then acts first and brings the position to the origin
  // before the turn.
  Translate(position * -1);
}

void Transform::Transpose() {
  const Values rows = mtx_;
  // Row and column change places: i = 1 reads rows[4].
  for (std::size_t i = 0; i < 16; ++i) mtx_[i] = rows[i % 4 * 4 + i / 4];
}

Vector3D Transform::TransVector(const Vector3D& v) const {
  const auto row = [&](std::size_t r) {
    return mtx_[r] * v.x_ + mtx_[r + 1] * v.y_ + mtx_[r + 2] * v.z_ + mtx_[r + 3];
  };
  // The fourth row isn't used, so nothing is divided by a w.
  return {row(0), row(4), row(8)};
}
