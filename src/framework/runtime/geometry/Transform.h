#pragma once

#include <array>
#include <span>

#include "framework/runtime/geometry/Vector3D.h"

/// Moves, scales and turns points in space. What is added last acts on a point first.
class Transform {
 public:
  /// A 4 x 4 matrix row by row, for column vectors.
  using Values = std::array<float, 16>;

  Transform() = default;
  explicit Transform(const Values& values) : mtx_(values) {}

  void SetIdentity() { *this = {}; }
  void Set(const Transform& t) { *this = t; }
  // The first elements, as many as `matrix` holds. More than 16 throw ArgumentException.
  void Set(std::span<const float> matrix);
  void Get(std::span<float> matrix) const;
  void Set(int index, float value);
  float Get(int index) const;

  void Multiply(const Transform& t);
  // These throw ArgumentException for an infinite number.
  void Translate(const Vector3D& v);
  void Translate(float x, float y, float z) { Translate({x, y, z}); }
  void Scale(const Vector3D& v);
  void Scale(float x, float y, float z) { Scale({x, y, z}); }
  /// By degrees about an axis, which must not be all 0.
  void Rotate(const Vector3D& axis, float angle);
  void Rotate(float x, float y, float z, float angle) { Rotate({x, y, z}, angle); }
  /// By a quaternion of any length, whose real part is `w`.
  void RotateQuat(const Vector3D& v, float w);
  void RotateQuat(float x, float y, float z, float w) { RotateQuat({x, y, z}, w); }
  /// Becomes the view from a position to another point. `up` gets the length 1.
  void LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up);
  void Transpose();
  /// Becomes its inverse. Throws ArithmeticException when there is none.
  void Invert();

  /// `result` may be `v`.
  void TransVector(const Vector3D& v, Vector3D& result) const;
  void TransVector(float& x, float& y, float& z) const;
  // Points whose third number is 0.
  void TransVectorXY(float& x, float& y) const;
  void TransVectorXZ(float& x, float& z) const;

 private:
  Values mtx_{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
};
