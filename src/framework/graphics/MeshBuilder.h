#pragma once

#include <array>
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Mesh.h"
#include "framework/graphics/Rectangle.h"

class Material;
class MeshManager;
class MeshRecord;

/// Collects the triangles that are drawn with one material. Each primitive lies a step nearer than the one before.
class MeshBuilder {
 public:
  static constexpr float DEPTH_STEP = 0.125f;

  /// Up to some 60,000 vertices that go to the driver as one mesh.
  struct Group {
    std::vector<engine::Vec3> vertices;
    std::vector<engine::Vec2> texturePoints;
    std::vector<engine::Color> colors;
    std::vector<int> indices;
    std::unique_ptr<engine::Mesh> mesh = std::make_unique<engine::Mesh>();
    bool change = false;
  };
  struct Layer {
    int layer = 0;
    std::vector<std::unique_ptr<Group>> groups;
    std::size_t currentGroup = 0;
    Group& Current() const { return *groups[currentGroup]; }
    int GetIndexCount() const;
  };

  MeshBuilder(MeshManager& manager, bool vertexColor);

  void Reset();

  using Quad = std::array<engine::Vec3, 4>;
  /// Corners from the top left, clockwise; u, v and their extent in texture coordinates.
  void AddQuad(const Quad& corners, float u, float v, float width, float height, engine::Color color = {});
  void AddQuad(const RectangleF& area, float u, float v, float width, float height, engine::Color color = {});
  /// Triangles with their indexes counted from the first of these vertices.
  void AddTriangles(std::span<const engine::Vec3> vertices, std::span<const engine::Vec2> texturePoints,
                    std::span<const engine::Color> colors, std::span<const int> indices);

  Layer& GetLayer();
  const std::map<int, Layer>& Layers() const { return layers_; }
  int GetTriangleCount() const;
  int GetVertexCount() const;
  bool HasVertexColor() const { return vertexColor_; }

  /// Ended frames in a row in which nothing was added.
  int emptyFrames_ = 0;

 private:
  friend class MeshManager;

  Group& ReadyAddition(int vertices);

  MeshManager& manager_;
  bool vertexColor_;
  std::map<int, Layer> layers_;
};
