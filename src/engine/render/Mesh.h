#pragma once

#include <span>

#include "engine/render/Geometry.h"
#include "engine/render/GlName.h"

namespace engine {

/// Triangles kept in GPU buffers. Drawn with the current material.
class Mesh {
 public:
  /// Replaces all content. `colors` may be empty (white); `triangles` are indexes into the vertices. Vertices behind
  /// the last one in use cost nothing.
  void Set(std::span<const Vec3> vertices, std::span<const Vec2> texturePoints, std::span<const Color> colors,
           std::span<const int> triangles);
  void Clear() { indexCount_ = 0; }
  int TriangleCount() const { return indexCount_ / 3; }

  /// At once, in the view of the camera that is rendering: x and y in pixels of its target, y up, z from 0 (near) to
  /// 1,500,000 (far).
  void DrawNow(const Mat4& transform) const;

 private:
  GlName vertexArray_, vertexBuffer_, indexBuffer_;
  int indexCount_ = 0;
  bool hasColors_ = false;
};

}  // namespace engine
