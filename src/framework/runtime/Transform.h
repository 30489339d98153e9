#pragma once

#include <array>

#include "framework/runtime/Vector3D.h"

/// Moves, scales and turns points in space. What is added last acts on a point first.
class Transform {
 public:
  /// A 4 x 4 matrix row by row, for column vectors.
  using Values = std::array<float, 16>;

  Transform() = default;
  explicit Transform(const Values& values) : mtx_(values) {}
  const Values& GetValues() const { return mtx_; }

  void Multiply(const Transform& t);
  // These throw ArgumentException for an infinite number.
  void Translate(const Vector3D& v);
  void Scale(const Vector3D& v);
  /// By degrees about an axis, which must not be all 0.
  void Rotate(const Vector3D& axis, float angle);
  /// Becomes the view from a position to another point.
  void LookAt(const Vector3D& position, const Vector3D& look, const Vector3D& up);
  void Transpose();

  Vector3D TransVector(const Vector3D& v) const;

 private:
  Values mtx_{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
};
