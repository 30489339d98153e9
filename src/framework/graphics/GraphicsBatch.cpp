/*
 * Collects drawing in mesh managers and renders it in one go when the outermost block ends or a
 * flush is forced. Blocks nest by a count, and labels drawn inside one wait in a list until the
 * meshes below them are rendered. Depth, render queue and the current manager decide where new
 * faces go. GLRenderGuard closes a block normally, or drops its content when an exception leaves
 * the scope.
 */
#include <cmath>
#include <exception>
#include <utility>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/Profiler.h"

// Batched blocks of the screen, depth and mesh managers.

void Graphics::BeginGLRender(bool clipEnable) {
  if (!isGUI_) return;
  if (IsGLRender()) {
    // A nested block replaces glMatrix_, so what the outer one collected has to be rendered with
    // the old matrix first.
    FlushGLRender();
  } else {
    BeginMeshes();
  }
  ++glRenderCount_;
  glMatrix_ = {};
  PushClipEnable(clipEnable);
}

void Graphics::EndGLRender(bool force) {
  while (IsGLRender()) {
    PopClipEnable();
    // Flushed before the count drops, because FlushGLRender does nothing outside of a block. Inner
    // blocks leave their meshes to a later flush.
    if (glRenderCount_ == 1) FlushGLRender();
    --glRenderCount_;
    if (!force) return;
  }
}

void Graphics::FlushGLRender(bool meshOnly) {
  if (!IsGLRender()) return;
  const Profiler::Controller sample = Profiler::BeginSample("FlushGLRender");
  constexpr int DEPTH_STEPS = 100, DEPTH_RANGE = 1'500'000;  // the screen tells only whole steps apart
  // Widened to 64 bits before multiplying, since a large camera depth times 100 overflows an int.
  // A depth of 40000 gives -4000000 / 1500000, cut to -2.
  const std::int64_t depth = std::int64_t{cameraDepth_} * -DEPTH_STEPS / DEPTH_RANGE;
  const engine::Mat4 view = glMatrix_ * engine::Mat4::Translation(0, 0, static_cast<float>(depth));
  bool drawn = false;
  for (const auto& manager : meshManagers_) {
    if (!manager) continue;
    manager->EndMesh();
    manager->RenderMesh(view);
    drawn = drawn || !manager->LayerMeshes().empty();
  }
  // Labels come after all meshes and so lie on top. With meshOnly they stay queued for a later
  // flush.
  if (!meshOnly) {
    for (const Label& label : labels_) ShowLabel(label.text, label.position, label.style, label.clip);
    labels_.clear();
  }
  if (drawn) GLClear(true, false, false);
  BeginMeshes();
}

void Graphics::BeginMeshes() {
  batchClip_.reset();
  for (const auto& manager : meshManagers_) {
    if (manager) manager->BeginMesh();
  }
}

void Graphics::Abandon() {
  labels_.clear();
  faces_.Clear();
  // No block is open after this, so an outer guard that ends normally finds nothing to close.
  glRenderCount_ = 0;
  fillCount_ = 0;
  BeginMeshes();
}

// Labels

void Graphics::DrawLabel(std::string_view text, engine::Vec2 position, const engine::gui::Style& style) {
  if (IsGLRender()) {
    // The text and the current clip are kept with the label, as both may have changed by the time
    // it is shown.
    labels_.push_back({std::string(text), position, style, clipRegion_});
  } else {
    ShowLabel(text, position, style, clipRegion_);
  }
}

void Graphics::ShowLabel(std::string_view text, engine::Vec2 position, const engine::gui::Style& style,
                         const Rectangle& clip) {
  if (!style.font) return;
  const float left = static_cast<float>(clip.left), top = static_cast<float>(clip.top);
  // Positions inside the group count from its corner: with the clip at 30, a label at 50 is drawn
  // at 20.
  engine::gui::BeginGroup({left, top, static_cast<float>(clip.Width()), static_cast<float>(clip.Height())});
  style.font->Draw(text, position.x - left, position.y - top, style.size, style.fontStyle, style.color);
  engine::gui::EndGroup();
  if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* DrawString", 1);
}

// Depth and order

void Graphics::SetDepth(float depth) {
  if (std::isnan(depth)) return;
  GetMeshManager().SetDepth(ToInt(depthScale_ * (GetDepthOffset() + depth)), false);
  // Kept without the offset, which is added only in the value for the manager.
  depth_ = depth;
}

void Graphics::SetDepthOffset(float offset) {
  depthOffset_.Set(offset);
  SetDepth(0);
}

void Graphics::PushDepthOffset(float offset) {
  PushDepthOffset();
  depthOffset_.Set(GetDepthOffset() + offset);
  GetMeshManager().SetDepth(ToInt(depthScale_ * GetDepthOffset()), false);
}

int Graphics::GetDepthBits() { return Offscreen::GetDepthBits(); }

void Graphics::PushRenderQueue(int queue) {
  PushRenderQueue();
  SetRenderQueue(queue);
}

// Mesh managers

void Graphics::SetCurrentMeshManager(int id) {
  if (id < 0) throw ArgumentOutOfRangeException("mesh manager " + std::to_string(id));
  // Ids that were skipped stay null, which is why the loops over the managers test each one.
  if (id >= meshManagers_.Length()) meshManagers_.resize(static_cast<std::size_t>(id) + 1);
  if (!meshManagers_[id]) {
    meshManagers_[id] = std::make_unique<MeshManager>(*this, offscreen_);
    meshManagers_[id]->BeginMesh();
  }
  meshId_ = id;
}

void Graphics::BeginMeshRecord() { GetMeshManager().meshRecord_ = std::make_shared<MeshRecord>(); }

// Takes the record from the manager that is current now, so it must be the one that was current at
// BeginMeshRecord.
std::shared_ptr<MeshRecord> Graphics::EndMeshRecord() { return std::exchange(GetMeshManager().meshRecord_, {}); }

// Guard

GLRenderGuard::GLRenderGuard(Graphics& g, bool clipEnable) : g_(g), failures_(std::uncaught_exceptions()) {
  g.BeginGLRender(clipEnable);
}

GLRenderGuard::~GLRenderGuard() noexcept(false) {
  // Compared with the count at construction, so a guard made while another exception is already
  // unwinding still ends normally.
  if (std::uncaught_exceptions() > failures_) {
    g_.Abandon();
  } else {
    g_.EndGLRender();
  }
}
