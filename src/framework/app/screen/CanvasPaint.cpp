/*
 * Opens and closes drawing passes on graphics contexts. OpenPass lends the canvas's own context
 * when the caller brings none; EndPass finishes the meshes, and ClosePass takes the pass off the
 * stack passes_ and makes the enclosing one current again. AbandonPaint closes a pass without
 * finishing its meshes. PaintScope ties a pass to a C++ scope and chooses between ending and
 * abandoning it.
 */
#include <algorithm>
#include <cassert>
#include <exception>
#include <functional>

#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/offscreen/Offscreen.h"

namespace {

/// Does something with one mesh manager, or with all for -1.
template <class Action>
void ForEachManager(Graphics& g, int meshId, Action action) {
  const auto& managers = g.MeshManagers();
  // With three managers, -1 gives the ids 0 to 2, while 1 gives only 1. Empty slots are passed
  // over.
  const int first = meshId == -1 ? 0 : meshId, last = meshId == -1 ? managers.Length() - 1 : meshId;
  for (int id = first; id <= last; ++id) {
    if (managers[id]) std::invoke(action, *managers[id]);
  }
}

}  // namespace

Graphics* Canvas::BeginPaint(Graphics* g, int meshId) { return OpenPass(g, meshId, true); }

void Canvas::EndPaint(Graphics* g, int meshId) {
  if (!g) return;
  EndPass(*g, meshId, true);
  // A context that draws into an image without an offscreen has its finished meshes rendered onto
  // that image here.
  if (const Ref<Image> image = g->GetRenderImage(); image && !g->GetOffscreen()) {
    Offscreen::RenderOnto(image,
                          [&] { ForEachManager(*g, meshId, [](MeshManager& manager) { manager.RenderMesh({}); }); });
  }
}

Graphics* Canvas::BeginAlterStaticRender(Graphics* g, int meshId) { return OpenPass(g, meshId, false); }

void Canvas::EndAlterStaticRender(Graphics* g, int meshId) {
  if (g) EndPass(*g, meshId, false);
}

void Canvas::AbandonPaint(Graphics* g) {
  if (!g) return;
  g->Abandon();
  ClosePass(*g);
}

Graphics* Canvas::OpenPass(Graphics* g, int meshId, bool beginsMeshes) {
  assert(Host::Get().CheckUiThread());
  const bool lends = !g;
  // The own context is lent to one pass at a time. A second request gets null, which EndPaint,
  // EndAlterStaticRender, AbandonPaint and PaintScope accept as nothing to do.
  if (lends && graphics_) return nullptr;
  if (lends && !graphicsBuffer_) graphicsBuffer_ = std::make_unique<Graphics>();
  if (lends) g = graphicsBuffer_.get();

  if (beginsMeshes && !g->IsGUI()) ForEachManager(*g, meshId, &MeshManager::BeginMesh);
  g->ResetRender();
  g->SetFont(defaultFont_);
  if (meshId != -1 && !g->IsGUI()) g->SetCurrentMeshManager(meshId);
  // The pass is registered only after the steps above, so a throw in them leaves neither a loan
  // nor a stack entry behind.
  if (lends) graphics_ = g;
  passes_.push_back(g);
  Graphics::SetCurrent(g);
  return g;
}

void Canvas::EndPass(Graphics& g, int meshId, bool endsMeshes) {
  try {
    if (!g.IsGUI()) ForEachManager(g, meshId, endsMeshes ? &MeshManager::EndMesh : &MeshManager::EndAlterRender);
    g.EndGLRender(true);
  } catch (...) {
    // Without this a failed pass would stay on the stack, and a lent context would never be free
    // again.
    AbandonPaint(&g);
    throw;
  }
  ClosePass(g);
}

void Canvas::ClosePass(Graphics& g) {
  if (&g == graphics_) graphics_ = nullptr;
  // Passes inside of it that a failure left open end with it: their contexts may be gone.
  passes_.erase(std::ranges::find(passes_, &g), passes_.end());
  if (!passes_.empty()) Graphics::SetCurrent(passes_.back());
}

PaintScope::PaintScope(Graphics* g, int meshId)
    : context_(Canvas::GetInstance().BeginPaint(g, meshId)), meshId_(meshId), failures_(std::uncaught_exceptions()) {}

PaintScope::~PaintScope() noexcept(false) {
  if (!context_) return;
  // Counts are compared because a scope may itself be opened while another exception unwinds: one
  // at both ends still means a normal exit, one more means that this scope failed.
  if (std::uncaught_exceptions() > failures_) {
    Canvas::GetInstance().AbandonPaint(context_);
  } else {
    Canvas::GetInstance().EndPaint(context_, meshId_);
  }
}
