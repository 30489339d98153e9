#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "base/Ref.h"
#include "engine/render/Geometry.h"
#include "framework/graphics/meshes/MeshBuilder.h"
#include "framework/graphics/meshes/MeshRecord.h"

class Graphics;
class Offscreen;

/// The meshes of one context and frame: a builder for each material, drawn by layer, then queue, the newest first.
class MeshManager {
 public:
  static constexpr float DEPTH_MAX = 1'500'000;  // farthest; 0 is nearest

  /// Without a target it draws on the screen.
  MeshManager(Graphics& graphics, Offscreen* offscreen);
  ~MeshManager();

  Graphics& GetGraphics() const { return graphics_; }
  /// False for the static part of a target.
  bool IsDynamic() const;
  MeshBuilder& GetMeshBuilder(const Ref<Material>& material);

  // A frame: what is drawn between Begin and End is what Render shows, as often as it is called.
  void BeginMesh();
  void EndMesh();
  void RenderMesh(const engine::Mat4& transform);
  /// Instead of EndMesh when a picture was not begun anew but added to and deleted from.
  void EndAlterRender();
  /// A record was deleted: EndAlterRender is due.
  bool IsAltered() const;
  /// An image was disposed: the picture must be drawn again.
  bool CheckBrokenMesh() const;
  /// Drops what was collected with such images; BeginMesh does.
  void RemoveInvalidMeshes();
  /// Drops all builders.
  void Clear();

  // Depth of what is drawn next
  /// Nearer the larger it is; with `back` counted from the far end.
  void SetDepth(int depth, bool back = false);
  int GetDepthBack() const;
  static int GetDepthMin() { return -749'999; }
  static int GetDepthMax() { return 750'000; }
  /// To the nearest depth that was left by SetDepth in this frame.
  void SetDepthFront();
  float GetDepth() const { return currentDepth_; }
  void SetDepthLayer(int layer) { currentDepthLayer_ = layer; }
  int GetDepthLayer() const { return currentDepthLayer_; }

  /// A layer of a builder with its place in the order.
  struct LayerMesh {
    /// Material and all; the groups under this transform.
    void Draw(const engine::Mat4& transform) const;
    void AddToLog() const;

    MeshBuilder* builder;
    MeshBuilder::Layer* layer;
    int queue;
  };
  /// What the frame consists of, in the order of drawing.
  const std::vector<LayerMesh>& LayerMeshes() const { return layerMeshes_; }

  /// Recording is on while this is set.
  std::shared_ptr<MeshRecord> meshRecord_;

 private:
  friend class MeshBuilder;

  /// The depth of the next primitive, a step nearer than the last one.
  float StepDepth();
  /// How far apart depths must lie to be told apart.
  float DepthScale() const;
  /// With a shallow depth buffer, depths are compressed to fit.
  bool IsScaled() const;
  void UpdateLayerMeshes();
  template <class Condition>
  void RemoveBuilders(Condition condition);

  Graphics& graphics_;
  Offscreen* offscreen_;
  std::unordered_map<const Material*, std::unique_ptr<MeshBuilder>> meshList_;
  std::vector<MeshBuilder*> sortedMeshList_;  // by queue, the newest first
  std::vector<LayerMesh> layerMeshes_;
  float currentDepth_ = 0, frontDepth_ = 0;
  int currentDepthLayer_ = 0;
};
