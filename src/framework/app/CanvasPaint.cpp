#include <algorithm>
#include <exception>
#include <functional>

#include "framework/app/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/Offscreen.h"
#include "framework/platform/AdMobView.h"

namespace {

/// Does something with one mesh manager, or with all for -1.
template <class Action>
void ForEachManager(Graphics& g, int meshId, Action action) {
  const auto& managers = g.MeshManagers();
  for (int id = 0; id < managers.Length(); ++id) {
    if (managers[id] && (meshId == -1 || id == meshId)) std::invoke(action, *managers[id]);
  }
}

}  // namespace

Canvas::Canvas() = default;

Canvas::~Canvas() = default;

Canvas& Canvas::GetInstance() {
  static Canvas canvas;
  return canvas;
}

Graphics* Canvas::BeginPaint(Graphics* g, int meshId) {
  if (!g) {
    if (graphics_) return nullptr;
    if (!graphicsBuffer_) graphicsBuffer_ = std::make_unique<Graphics>();
    g = graphics_ = graphicsBuffer_.get();
  }
  if (!g->IsGUI()) ForEachManager(*g, meshId, &MeshManager::BeginMesh);
  return OpenPass(*g, meshId);
}

void Canvas::EndPaint(Graphics* g, int meshId) {
  if (!g) return;
  if (!g->IsGUI()) ForEachManager(*g, meshId, &MeshManager::EndMesh);
  g->EndGLRender(true);
  ClosePass(*g);
  if (const Ref<Image> image = g->GetRenderImage(); image && !g->GetOffscreen()) {
    Offscreen::RenderOnto(image,
                          [&] { ForEachManager(*g, meshId, [](MeshManager& manager) { manager.RenderMesh({}); }); });
  }
}

Graphics* Canvas::BeginAlterStaticRender(Graphics* g, int meshId) { return g ? OpenPass(*g, meshId) : nullptr; }

void Canvas::EndAlterStaticRender(Graphics* g, int meshId) {
  if (!g) return;
  ForEachManager(*g, meshId, &MeshManager::EndAlterRender);
  ClosePass(*g);
}

void Canvas::AbandonPaint(Graphics* g) {
  if (!g) return;
  g->Abandon();
  ClosePass(*g);
}

Graphics* Canvas::OpenPass(Graphics& g, int meshId) {
  g.ResetRender();
  g.SetFont(defaultFont_);
  if (meshId != -1 && !g.IsGUI()) g.SetCurrentMeshManager(meshId);
  passes_.push_back(&g);
  Graphics::SetCurrent(&g);
  return &g;
}

void Canvas::ClosePass(Graphics& g) {
  if (&g == graphics_) graphics_ = nullptr;
  std::erase(passes_, &g);
  if (!passes_.empty()) Graphics::SetCurrent(passes_.back());
}

PaintScope::PaintScope(Graphics* g, int meshId)
    : context_(Canvas::GetInstance().BeginPaint(g, meshId)), meshId_(meshId), failures_(std::uncaught_exceptions()) {}

PaintScope::~PaintScope() noexcept(false) {
  if (!context_) return;
  if (std::uncaught_exceptions() > failures_) {
    Canvas::GetInstance().AbandonPaint(context_);
  } else {
    Canvas::GetInstance().EndPaint(context_, meshId_);
  }
}
