#pragma once

#include <array>
#include <cstdint>

namespace engine {

struct Vec2 {
  float x = 0, y = 0;
  bool operator==(const Vec2&) const = default;
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  bool operator==(const Vec3&) const = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Rect&) const = default;
};

/// Straight alpha, 0 to 1 each.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
};

/// A part of a colour as a byte, rounded as OpenGL does.
std::uint8_t ToByte(float part);

/// A 4 x 4 matrix for column vectors: (a * b) applies b first. Elements lie column after column.
struct Mat4 {
  std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  static Mat4 Translation(float x, float y, float z);
  static Mat4 Scale(float x, float y, float z);
  /// Shows the box between these edges; `near` is what lies in front, whichever of the two is larger.
  static Mat4 Orthographic(float left, float right, float bottom, float top, float near, float far);

  Mat4 operator*(const Mat4& b) const;
  /// For matrices without perspective.
  Vec3 operator*(const Vec3& point) const;
  bool operator==(const Mat4&) const = default;
};

}  // namespace engine
