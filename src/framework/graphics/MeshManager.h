#pragma once

#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "base/Ref.h"
#include "engine/Geometry.h"
#include "framework/graphics/Material.h"
#include "framework/graphics/MeshBuilder.h"

class Graphics;
class Offscreen;

/// Part of what was drawn, so that it can be taken out of a static picture again.
class MeshRecord {
 public:
  void Add(MeshBuilder::Group& group, int firstIndex, int count);
  /// Takes the recorded triangles out; false when there were none.
  bool Delete();
  void Combine(const MeshRecord& other);

 private:
  struct Span {
    MeshBuilder::Group* group;
    int firstIndex, count;
  };
  std::vector<Span> spans_;
};

/// The meshes of one context and frame: a builder for each material, drawn by layer, queue and age.
class MeshManager {
 public:
  static constexpr float DEPTH_MAX = 1'500'000;  // farthest; 0 is nearest

  MeshManager(Graphics& graphics, Offscreen* offscreen, bool dynamic);

  MeshBuilder& GetMeshBuilder(const Ref<Material>& material);

  void BeginMesh();
  void EndMesh();
  /// Into a target, with depth.
  void RenderMesh(const engine::Mat4& transform);
  /// On the screen, at once.
  void RenderMeshGL(const engine::Mat4& transform);
  void Clear();

  // Depth of what is drawn next
  void SetDepth(int depth, bool back);
  int GetDepthBack() const;
  void SetDepthFront();
  void SetDepthLayer(int layer) { currentDepthLayer_ = layer; }
  int GetDepthLayer() const { return currentDepthLayer_; }
  static int GetDepthMin() { return -749'999; }
  static int GetDepthMax() { return 750'000; }

  /// One mesh of the frame's draw list, in the order in which they are drawn.
  struct LayerMesh {
    Ref<Material> material;
    const MeshBuilder::Layer* layer = nullptr;
    int queue = 0;
  };
  const std::vector<LayerMesh>& LayerMeshes() const { return layerMeshes_; }

  Graphics& GetGraphics() const { return graphics_; }
  bool IsDynamic() const { return dynamic_; }

  float currentDepth_ = DEPTH_MAX / 2;
  /// Recording is on while this is set.
  std::shared_ptr<MeshRecord> meshRecord_;
  /// A record was deleted since the last frame: a static picture must be drawn again.
  bool alterStaticMesh_ = false;

 private:
  void UpdateLayerMeshes();
  void RemoveInvalidMeshes();

  Graphics& graphics_;
  Offscreen* offscreen_;
  bool dynamic_;
  std::map<const Material*, std::pair<Ref<Material>, std::unique_ptr<MeshBuilder>>> meshList_;
  std::vector<LayerMesh> layerMeshes_;
  float frontDepth_ = DEPTH_MAX;
  int currentDepthLayer_ = 0;
};
