/*
 * Collects a frame's primitives in one builder per material and draws them sorted by layer and
 * queue. BeginMesh empties the builders and sets the depth back, drawing code then sets depths and
 * adds through GetMeshBuilder, and EndMesh or EndAlterRender builds the list that RenderMesh goes
 * through. That list and the sorted one point to builders that meshList_ owns, so all three must
 * change together.
 */
#include "framework/graphics/meshes/MeshManager.h"

#include <algorithm>
#include <cmath>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "engine/render/Draw.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/meshes/Material.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/Profiler.h"

namespace {

constexpr float FIRST_DEPTH = 1'498'976;  // room for what SetDepth puts at the back
constexpr int MIDDLE_DEPTH = 750'000;
// Far larger than the shaders' own queues of 2000 to 3000, so that the layer decides before the
// queue.
constexpr int LAYER_QUEUE = 100'000;
constexpr int MAX_EMPTY_FRAMES = 100;

/// Whether it moves by whole pixels at most.
bool KeepsPixels(const engine::Mat4& transform) {
  // True with scale 1, no turn or slant, and a shift in x and y without fraction.
  const auto& m = transform.m;
  return m[0] == 1 && m[1] == 0 && m[4] == 0 && m[5] == 1 && m[12] == std::round(m[12]) && m[13] == std::round(m[13]);
}

}  // namespace

MeshManager::MeshManager(Graphics& graphics, Offscreen* offscreen) : graphics_(graphics), offscreen_(offscreen) {
  BeginMesh();
}

MeshManager::~MeshManager() = default;

bool MeshManager::IsDynamic() const { return !offscreen_ || &graphics_ != offscreen_->graStatics_.get(); }

MeshBuilder& MeshManager::GetMeshBuilder(const Ref<Material>& material) {
  std::unique_ptr<MeshBuilder>& builder = meshList_[material.get()];
  if (!builder) {
    builder = std::make_unique<MeshBuilder>(*this, material);
    const auto queue = [](const MeshBuilder* other) { return other->GetMaterial().RenderQueue(); };
    // The lower bound places a new builder before those of equal queue, hence the newest first.
    // The place is chosen once and doesn't follow a later change of the offset.
    const auto place = std::ranges::lower_bound(sortedMeshList_, material->RenderQueue(), {}, queue);
    sortedMeshList_.insert(place, builder.get());
  }
  return *builder;
}

template <class Condition>
void MeshManager::RemoveBuilders(Condition condition) {
  // The owning map comes last: the condition is asked through the pointers of the other two lists,
  // which would otherwise dangle.
  std::erase_if(layerMeshes_, [&](const LayerMesh& mesh) { return condition(*mesh.builder); });
  std::erase_if(sortedMeshList_, [&](const MeshBuilder* builder) { return condition(*builder); });
  std::erase_if(meshList_, [&](const auto& entry) { return condition(*entry.second); });
}

void MeshManager::RemoveInvalidMeshes() {
  RemoveBuilders([](const MeshBuilder& builder) { return builder.GetMaterial().IsBroken(); });
}

void MeshManager::Clear() {
  RemoveBuilders([](const MeshBuilder&) { return true; });
}

// Frames

void MeshManager::BeginMesh() {
  // Broken builders are dropped whole; the others are only emptied and keep their memory.
  RemoveInvalidMeshes();
  for (MeshBuilder* builder : sortedMeshList_) builder->Reset();
  layerMeshes_.clear();
  currentDepthLayer_ = 0;
  frontDepth_ = currentDepth_ = FIRST_DEPTH;
}

void MeshManager::EndAlterRender() { UpdateLayerMeshes(); }

void MeshManager::EndMesh() {
  // Empty frames count only while the main window is on top. A builder goes at the 100th in a row,
  // and a single triangle starts the count again.
  if (Host::Get().IsMainWindowOnTop()) {
    for (MeshBuilder* builder : sortedMeshList_) {
      builder->emptyFrames_ = builder->GetTriangleCount() > 0 ? 0 : builder->emptyFrames_ + 1;
    }
    RemoveBuilders([](const MeshBuilder& builder) { return builder.emptyFrames_ >= MAX_EMPTY_FRAMES; });
  }
  UpdateLayerMeshes();
}

void MeshManager::UpdateLayerMeshes() {
  layerMeshes_.clear();
  for (MeshBuilder* builder : sortedMeshList_) {
    for (MeshBuilder::Layer& layer : builder->Layers()) {
      // Removed indexes still count until the gaps are closed, so this precedes the test for an
      // empty layer.
      for (const auto& group : layer.groups) group->CloseGaps();
      if (layer.GetIndexCount() == 0) continue;
      // Queue 3000 in layer 1 gives 103,000 and so comes after everything in layer 0.
      const int queue = builder->GetMaterial().RenderQueue() + layer.number * LAYER_QUEUE;
      // The upper bound keeps builders of equal queue in the order of sortedMeshList_.
      const auto place = std::ranges::upper_bound(layerMeshes_, queue, {}, &LayerMesh::queue);
      layerMeshes_.insert(place, {builder, &layer, queue});
    }
  }
}

bool MeshManager::IsAltered() const {
  return std::ranges::any_of(layerMeshes_, [](const LayerMesh& mesh) {
    // The marks last until the gaps are closed, so this turns false again after EndAlterRender.
    return std::ranges::any_of(mesh.layer->groups, [](const auto& group) { return group->HasRemovals(); });
  });
}

bool MeshManager::CheckBrokenMesh() const {
  return std::ranges::any_of(sortedMeshList_,
                             [](const MeshBuilder* builder) { return builder->GetMaterial().IsBroken(); });
}

// Drawing

void MeshManager::LayerMesh::Draw(const engine::Mat4& transform) const {
  Material& material = builder->GetMaterial();
  // The texture is told only of transforms that scale, turn or shift by part of a pixel.
  if (const Ref<Image> image = KeepsPixels(transform) ? nullptr : material.GetImage(); image && image->GetImage()) {
    image->GetImage()->NoteDraw(false);
  }
  // Without a texture the layer is neither drawn nor logged.
  if (!material.SetPass()) return;
  for (const auto& group : layer->groups) {
    if (group->GetIndexCount() > 0) group->Draw(transform);
  }
  if (Log::IsLoggingDrawCall || Log::IsLoggingMesh) AddToLog();
}

void MeshManager::LayerMesh::AddToLog() const {
  const Material& material = builder->GetMaterial();
  const Ref<Image> image = material.GetImage();
  for (const auto& group : layer->groups) {
    if (group->GetIndexCount() == 0) continue;
    if (Log::IsLoggingDrawCall) {
      Log::AddLogDrawCall(&material, 1);
    }
    if (!Log::IsLoggingMesh) continue;
    for (const engine::Vec3& vertex : group->Vertices()) {
      Log::AddLogMesh(image.get(), vertex.x, vertex.y, vertex.z);
    }
  }
}

void MeshManager::RenderMesh(const engine::Mat4& transform) {
  const Profiler::Controller sample = Profiler::BeginSample("RenderMesh");
  engine::PushMatrix();
  // Restores the matrix however the function is left.
  const Finally pop(engine::PopMatrix);
  engine::Mat4 view = transform;
  if (!offscreen_) {
    // The screen's depth range is smaller.
    engine::LoadPixelMatrix();
    // Depth 0 stays 0 and the farthest, 1,500,000, becomes -99.9.
    view = transform * engine::Mat4::Scale(1, 1, -99.9f / DEPTH_MAX);
  }

  const MeshBuilder::Layer* last = nullptr;
  for (const LayerMesh& mesh : layerMeshes_) {
    // Clearing depth between layers lets a higher one cover a lower one whatever their depths.
    // Numbers are compared, not pointers, because each builder has its own Layer object for the
    // same number.
    if (last && last->number != mesh.layer->number) graphics_.GLClear(true, false, false);
    mesh.Draw(view);
    last = mesh.layer;
  }
}

// Depth

float MeshManager::DepthScale() const { return offscreen_ && Offscreen::GetDepthBits() > 16 ? 1.5f : 1024; }

float MeshManager::StepDepth() {
  // On the screen a step is 1024 * 0.105, about 107.5; in a target with a deep buffer it is 1.5 *
  // 0.105, about 0.16. The depth stops at 0, and from there on all primitives share it.
  if (MeshBuilder::DepthStepEnable) currentDepth_ = std::max(currentDepth_ - DepthScale() * 0.105f, 0.f);
  return currentDepth_;
}

bool MeshManager::IsScaled() const {
  return Offscreen::GetDepthBits() <= 16 && (!offscreen_ || offscreen_->useLowDepthScaling_);
}

// A larger value lies nearer. Unscaled, depth 10 becomes 749,990, and 10 from the back becomes
// 1,499,990.
void MeshManager::SetDepth(int depth, bool back) {
  if (back) depth += GetDepthBack();
  if (IsScaled()) depth = ToInt(static_cast<float>(depth) * Offscreen::GetLowDepthScaling());
  // Notes the depth reached so far before it is overwritten, for SetDepthFront.
  frontDepth_ = std::min(frontDepth_, currentDepth_);
  currentDepth_ = static_cast<float>(MIDDLE_DEPTH - depth);
}

int MeshManager::GetDepthBack() const {
  // Divided here because SetDepth multiplies by the same scaling afterwards, so that the back
  // still lands near DEPTH_MAX.
  return IsScaled() ? ToInt(static_cast<float>(-MIDDLE_DEPTH) / Offscreen::GetLowDepthScaling()) : -MIDDLE_DEPTH;
}

// frontDepth_ doesn't include the steps since the last SetDepth, so the nearer of the two is
// taken.
void MeshManager::SetDepthFront() { currentDepth_ = std::min(currentDepth_, frontDepth_); }
