#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/render/Geometry.h"

/// Triangles of one material that go to the driver as one mesh. Keeps its memory when it is emptied.
class MeshGroup {
 public:
  /// The indexes of one primitive. Has no group any more when that was emptied, or the primitive was removed.
  struct Span {
    MeshGroup* group = nullptr;
    int first = 0, count = 0;
  };
  /// Corners of a primitive. Indexes count from its first vertex; colours may be empty.
  struct Primitive {
    std::span<const engine::Vec3> vertices;
    std::span<const engine::Vec2> texturePoints;
    std::span<const engine::Color> colors;
    std::span<const int> indices;
  };

  MeshGroup() = default;
  ~MeshGroup() { Reset(); }
  MeshGroup(const MeshGroup&) = delete;
  MeshGroup& operator=(const MeshGroup&) = delete;

  void Reset();
  /// The next primitive belongs into another group.
  bool IsFull() const { return vertices_.size() >= 60'000 || indices_.size() >= 55'000; }
  /// z of the vertices becomes depth + z * depthScale.
  void Add(const Primitive& primitive, float depth, float depthScale);

  /// Keeps hold of the primitive that was added last.
  std::shared_ptr<Span> Record(int indexCount);
  void Remove(Span& span);
  bool HasRemovals() const { return hasRemovals_; }
  /// Closes the gaps that removed primitives left.
  void CloseGaps();

  int GetIndexCount() const { return static_cast<int>(indices_.size()); }
  int GetVertexCount() const { return static_cast<int>(vertices_.size()); }
  std::span<const engine::Vec3> Vertices() const { return vertices_; }

  /// With the current material.
  void Draw(const engine::Mat4& transform);

 private:
  std::vector<engine::Vec3> vertices_;
  std::vector<engine::Vec2> texturePoints_;
  std::vector<engine::Color> colors_;  // empty: white
  std::vector<int> indices_;
  std::vector<std::shared_ptr<Span>> recorded_;
  bool hasRemovals_ = false;
};
