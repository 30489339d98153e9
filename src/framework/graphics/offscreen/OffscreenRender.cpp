#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>

#include "base/Finally.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/meshes/Material.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Profiler.h"

// What happens while a target's camera renders: its parts are collected as meshes, which are then drawn together.

void Offscreen::Render() {
  const auto render = [this] {
    if (dispose_) return;
    const std::shared_ptr<Offscreen> self = weak_from_this().lock();  // its callbacks may drop it
    const Finally end([this] { onDemand_ = false; });
    onDemand_ = true;
    camera_.Render();
  };
  Host::Get().RunOnUiThread(render, true);
}

void Offscreen::DrawPicture() {
  const Profiler::Controller sample = Profiler::BeginSample("Offscreen");
  const Finally end([] { --rendering_; });
  ++rendering_;
  if (std::exchange(clear_, false)) Clear(0);
  UpdateStatics();
  const bool changed = RenderDynamics();
  if (dispose_) return;
  if (changed) {
    DrawMeshes();
    if (!blur_) MoveTasks();
  }
  UpdateBlur(changed);
  // What the picture shows is in use, whether it was drawn anew or not.
  for (const std::weak_ptr<Image>& last : lastImages_) {
    if (const Ref<Image> image = last.lock()) image->checkCount_ = Config::checkCount_;
  }
}

bool Offscreen::RenderDynamics() {
  const Ref<Image> image = image_;
  std::swap(lastTasks_, image->Tasks());
  bool changed = false;
  const Finally end([&] {
    if (image == image_) isEmpty_ = false;  // else it was resized meanwhile
    if (!changed) std::swap(lastTasks_, image->Tasks());
    lastTasks_.Clear();
  });

  const PaintScope paint(graDynamics_.get());
  paint.Get()->Scale(static_cast<float>(useDensity_) * 100);
  changed = !dynamicRender_ || dynamicRender_(*paint.Get(), *this);
  return changed;
}

void Offscreen::UpdateBlur(bool changed) {
  if (!blur_) return;
  bool& enabled = blurEffect_->enabled;
  if (!changed && enabled) {
    enabled = ++blurFrame_ <= blurCount_;
  } else if (changed && !enabled) {
    enabled = true;
    blurFrame_ = 0;
  }
}

// Drawing

/// Calls visit(manager, transform) for the dynamic part and each of the static ones.
template <class Visit>
void Offscreen::ForEachPart(Visit visit) const {
  const bool scaled = GetDepthBits() <= 16 && useLowDepthScaling_;
  const float depth = static_cast<float>(graDynamics_->GetCameraDepth()) * (scaled ? GetLowDepthScaling() : 1);
  const engine::Mat4 base = engine::Mat4::Translation(0, 0, std::trunc(depth));
  visit(graDynamics_->GetMeshManager(), dynamicTransform_ * base);
  if (!graStatics_) return;
  // Static parts are collected without knowing the height.
  const engine::Mat4 lift = engine::Mat4::Translation(0, static_cast<float>(camera_.target->Height()), 0) * base;
  int id = 0;
  for (const auto& manager : graStatics_->MeshManagers()) {
    if (manager) visit(*manager, (id < staticTransform_.Length() ? staticTransform_[id] : staticTransformGen_) * lift);
    ++id;
  }
}

void Offscreen::DrawMeshes() {
  lastImages_.clear();
  const MeshBuilder::Layer* last = nullptr;
  const auto draw = [&](const MeshManager::LayerMesh& mesh, const engine::Mat4& transform) {
    if (last && last->number != mesh.layer->number) graDynamics_->GLClear(true, false, false);
    last = mesh.layer;
    mesh.Draw(transform);
    if (const Ref<Image> image = mesh.builder->GetMaterial().GetImage()) lastImages_.push_back(image);
  };

  // Each part lies in the order of its queues already.
  constexpr int NONE = std::numeric_limits<int>::max();
  for (int queue = NextQueue(std::numeric_limits<int>::min()); queue != NONE; queue = NextQueue(queue)) {
    ForEachPart([&](const MeshManager& manager, const engine::Mat4& transform) {
      for (const MeshManager::LayerMesh& mesh : manager.LayerMeshes()) {
        if (mesh.queue == queue) draw(mesh, transform);
      }
    });
  }
}

/// The lowest queue above one that was drawn; the largest int when there is none.
int Offscreen::NextQueue(int drawn) const {
  int next = std::numeric_limits<int>::max();
  ForEachPart([&](const MeshManager& manager, const engine::Mat4&) {
    for (const MeshManager::LayerMesh& mesh : manager.LayerMeshes()) {
      if (mesh.queue > drawn) next = std::min(next, mesh.queue);
    }
  });
  return next;
}

/// Texts and the like were collected in place, but the meshes beside them were moved.
void Offscreen::MoveTasks() {
  if (dynamicTransform_ == engine::Mat4()) return;
  const float height = static_cast<float>(camera_.target->Height());
  const engine::Mat4 move =
      engine::Mat4::Translation(0, -height, 0) * dynamicTransform_ * engine::Mat4::Translation(0, height, 0);
  for (TextRenderTask& text : image_->Tasks().texts) {
    const engine::Vec3 moved = move * engine::Vec3{text.x, -text.y, 0};
    text.x = moved.x;
    text.y = -moved.y;
  }
  for (const auto& task : image_->Tasks().balloons) task->Transform(move);
}

void Offscreen::Flush() {
  if (dispose_) return;
  const Profiler::Controller sample = Profiler::BeginSample("Offscreen.Flush");
  MeshManager& manager = graDynamics_->GetMeshManager();
  manager.EndMesh();
  manager.RenderMesh(dynamicTransform_);
  manager.BeginMesh();
}

void Offscreen::Clear(int color) {
  const auto clear = [this, color] {
    if (dispose_) return;
    engine::Color ground = Graphics::ArgbToColor(color);
    if (!camera_.target->HasAlpha()) ground.a = 1;
    camera_.target->Clear(ground);
    isEmpty_ = true;
  };
  Host::Get().RunOnUiThread(clear, true);
}

void Offscreen::Clear(int r, int g, int b, int a) { Clear(Graphics::GetColorOfRGB(r, g, b, a)); }
