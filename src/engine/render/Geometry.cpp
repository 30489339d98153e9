/*
 * Computes matrices and colour bytes for drawing; the element in a given row and column is
 * m[column * 4 + row] throughout.
 */
#include "engine/render/Geometry.h"

#include <algorithm>
#include <cmath>

namespace engine {

// Clamping comes first, because a part above 1 would not fit into a byte. 0.5 gives 127.5, which
// rounds to 128.
std::uint8_t ToByte(float part) { return static_cast<std::uint8_t>(std::lround(std::clamp(part, 0.f, 1.f) * 255)); }

Mat4 Mat4::Translation(float x, float y, float z) { return {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, y, z, 1}}; }

Mat4 Mat4::Scale(float x, float y, float z) { return {{x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1}}; }

// Maps near to -1 and far to 1: with 0 and 10, a z of 10 gives 10 * 0.2 - 1 = 1. Opposite edges
// must differ, as their distance is a divisor.
Mat4 Mat4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
  const float width = right - left, height = top - bottom, depth = far - near;
  return {{2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 2 / depth, 0, -(right + left) / width,
           -(top + bottom) / height, -(far + near) / depth, 1}};
}

Mat4 Mat4::operator*(const Mat4& b) const {
  Mat4 product;
  for (int column = 0; column < 4; ++column) {
    for (int row = 0; row < 4; ++row) {
      float sum = 0;
      for (int i = 0; i < 4; ++i) sum += m[i * 4 + row] * b.m[column * 4 + i];
      product.m[column * 4 + row] = sum;
    }
  }
  return product;
}

// The point counts as having a fourth part of 1, which is what adds the translation in m[12] to
// m[14].
Vec3 Mat4::operator*(const Vec3& p) const {
  return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13],
          m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14]};
}

}  // namespace engine
