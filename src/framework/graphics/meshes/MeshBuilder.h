#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "base/Ref.h"
#include "framework/graphics/meshes/MeshGroup.h"

class Image;
class Material;
class MeshManager;

/// Collects the triangles that are drawn with one material.
class MeshBuilder {
 public:
  /// Layers lie above each other whatever the depth in them.
  struct Layer {
    explicit Layer(int number) : number(number) {}
    /// The group that takes the next primitive.
    MeshGroup& Ready();
    int GetIndexCount() const;

    int number;
    std::vector<std::unique_ptr<MeshGroup>> groups;
    std::size_t current = 0;
  };

  MeshBuilder(MeshManager& manager, Ref<Material> material);
  ~MeshBuilder();

  void Reset();
  /// One primitive, a step nearer than the one before. Indexes count from its first vertex.
  void AddTriangles(std::span<const engine::Vec3> vertices, std::span<const engine::Vec2> texturePoints,
                    std::span<const engine::Color> colors, std::span<const int> indices);

  Material& GetMaterial() const { return *material_; }
  std::deque<Layer>& Layers() { return layers_; }
  int GetTriangleCount() const;
  int GetVertexCount() const;
  /// False when its material takes all vertices as white.
  bool HasVertexColor() const;

  /// False: all primitives lie at the depth that was set.
  inline static bool DepthStepEnable = true;
  /// Ended frames in a row in which nothing was added.
  int emptyFrames_ = 0;

 private:
  Layer& GetLayer(int number);

  MeshManager& manager_;
  Ref<Material> material_;
  Ref<Image> image_;          // stays while it is part of the picture
  std::deque<Layer> layers_;  // draw lists point into it
};
