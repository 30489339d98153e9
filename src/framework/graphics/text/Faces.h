#pragma once

#include <span>
#include <vector>

#include "engine/render/Geometry.h"
#include "framework/graphics/Rectangle.h"

/// What one draw puts on the target: convex faces of four corners each; a triangle repeats its last one. Its arrays lie
/// as meshes take them and keep their memory.
class Faces {
 public:
  void Clear();
  /// Pixels of the target, y down; z is a depth.
  void Add(engine::Vec3 point, engine::Vec2 texturePoint = {}, engine::Color color = {});
  void Add(engine::Vec2 point) { Add({point.x, point.y, 0}); }
  void SetColor(engine::Color color);
  /// Leaves only what lies within the box.
  void Cut(const Rectangle& box);
  /// From y down to y up.
  void TurnOver(float height);

  bool IsEmpty() const { return points_.empty(); }
  std::span<const engine::Vec3> Points() const { return points_; }
  std::span<const engine::Vec2> TexturePoints() const { return texturePoints_; }
  std::span<const engine::Color> Colors() const { return colors_; }
  /// Two triangles for each face.
  std::span<const int> Indices();

 private:
  std::vector<engine::Vec3> points_;
  std::vector<engine::Vec2> texturePoints_;
  std::vector<engine::Color> colors_;
  std::vector<int> indices_;
};
