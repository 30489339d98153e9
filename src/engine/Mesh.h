#pragma once

#include <span>

#include "engine/Geometry.h"

namespace engine {

/// Triangles that stay in graphics memory. Drawn with the current material.
class Mesh {
 public:
  Mesh() = default;
  ~Mesh();
  Mesh(const Mesh&) = delete;
  Mesh& operator=(const Mesh&) = delete;

  /// Replaces all content. `colors` may be empty (white); `triangles` are indexes into the vertices.
  void Set(std::span<const Vec3> vertices, std::span<const Vec2> texturePoints, std::span<const Color> colors,
           std::span<const int> triangles);
  void Clear();
  int TriangleCount() const { return indexCount_ / 3; }

  void DrawNow(const Mat4& transform) const;

 private:
  unsigned vertexArray_ = 0, vertexBuffer_ = 0, indexBuffer_ = 0;
  int indexCount_ = 0;
};

}  // namespace engine
