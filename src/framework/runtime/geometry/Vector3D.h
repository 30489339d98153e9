#pragma once

#include "framework/runtime/geometry/PointF.h"

/// A position or a movement in space. y points up; the ground is the plane of x and z.
struct Vector3D {
  float x_ = 0, y_ = 0, z_ = 0;

  constexpr Vector3D() = default;
  constexpr Vector3D(float x, float y, float z) : x_(x), y_(y), z_(z) {}
  /// On the ground, with y as the height.
  constexpr operator PointF() const { return {x_, z_, y_}; }
  constexpr std::array<float, 3> Numbers() const { return {x_, y_, z_}; }

  constexpr float GetX() const { return x_; }
  constexpr float GetY() const { return y_; }
  constexpr float GetZ() const { return z_; }
  constexpr void SetX(float x) { x_ = x; }
  constexpr void SetY(float y) { y_ = y; }
  constexpr void SetZ(float z) { z_ = z; }
  constexpr void Set(float x, float y, float z) { *this = {x, y, z}; }
  constexpr void Set(const Vector3D& v) { *this = v; }
  constexpr void Add(float x, float y, float z) { *this = {x_ + x, y_ + y, z_ + z}; }
  constexpr void Add(const Vector3D& v) { Add(v.x_, v.y_, v.z_); }
  /// Gives it the length 1. Throws ArithmeticException when all three are 0.
  void Normalize();
  /// Becomes u x v. Either may be this vector.
  constexpr void Cross(const Vector3D& u, const Vector3D& v) {
    *this = {u.y_ * v.z_ - u.z_ * v.y_, u.z_ * v.x_ - u.x_ * v.z_, u.x_ * v.y_ - u.y_ * v.x_};
  }
  constexpr void Cross(const Vector3D& v) { Cross(*this, v); }
  static constexpr float Dot(const Vector3D& u, const Vector3D& v) { return u.Dot(v); }
  constexpr float Dot(const Vector3D& v) const { return x_ * v.x_ + y_ * v.y_ + z_ * v.z_; }

  friend constexpr Vector3D operator+(const Vector3D& a, const Vector3D& b) {
    return {a.x_ + b.x_, a.y_ + b.y_, a.z_ + b.z_};
  }
  friend constexpr Vector3D operator-(const Vector3D& a, const Vector3D& b) {
    return {a.x_ - b.x_, a.y_ - b.y_, a.z_ - b.z_};
  }
  friend constexpr Vector3D operator*(const Vector3D& a, float f) { return {a.x_ * f, a.y_ * f, a.z_ * f}; }
  friend constexpr Vector3D operator/(const Vector3D& a, float f) { return {a.x_ / f, a.y_ / f, a.z_ / f}; }

  // As three floats; defined with the streams.
  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);
};
