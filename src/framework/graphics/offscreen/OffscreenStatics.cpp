/*
 * Draws the unmoving part of an offscreen into mesh managers and sets the matrices that place its
 * parts. UpdateStatics is the entry that picks the work: a full RenderStatics when nothing was
 * drawn yet or a mesh broke, then an alter pass when a manager reports changes. The render methods
 * return at once without graStatics_, and otherwise set isEmpty_ when they are through.
 */
#include <algorithm>
#include <functional>

#include "base/Finally.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/offscreen/Offscreen.h"

// The static part, which is kept as meshes, and where the parts are shown.

void Offscreen::UpdateStatics() {
  // Checked before the early return, so that broken dynamic meshes are also noticed in an
  // offscreen without statics.
  if (graDynamics_->GetMeshManager().CheckBrokenMesh()) isEmpty_ = true;
  if (!graStatics_) return;
  const auto any = [this](auto question) {
    // Entries may be null and are skipped.
    return std::ranges::any_of(graStatics_->MeshManagers(),
                               [&](const auto& manager) { return manager && std::invoke(question, *manager); });
  };
  if (!staticRendered_ || any(&MeshManager::CheckBrokenMesh)) RenderStatics();
  // Asked after the full render, so it sees the state that this left. The empty method begins and
  // ends the pass without drawing.
  if (any(&MeshManager::IsAltered)) RenderAlterStatics({});
}

void Offscreen::RenderStatics() {
  if (!graStatics_) return;
  if (staticRender_) {
    const PaintScope paint(graStatics_.get());
    paint.Get()->Scale(static_cast<float>(useDensity_) * 100);
    staticRender_(*paint.Get(), *this);
  }
  // Set even without a staticRender_, or UpdateStatics would come back here on each call.
  staticRendered_ = isEmpty_ = true;
}

void Offscreen::RenderMultiStatics(int id, const MultiRenderMethod& method) {
  if (!graStatics_) return;
  const PaintScope paint(graStatics_.get(), id);
  paint.Get()->Scale(static_cast<float>(useDensity_) * 100);
  method(*paint.Get(), *this, id);
  isEmpty_ = true;
}

void Offscreen::RenderAlterStatics(const RenderMethod& method) {
  if (!graStatics_) return;
  Canvas& canvas = Canvas::GetInstance();
  Graphics& g = *canvas.BeginAlterStaticRender(graStatics_.get(), -1);
  // Ends the pass also when the method throws.
  const Finally end([&] { canvas.EndAlterStaticRender(&g, -1); });
  g.Scale(static_cast<float>(useDensity_) * 100);
  if (method) method(g, *this);
  isEmpty_ = true;
}

// Transforms

engine::Mat4 Offscreen::MakeTransform(float x, float y, float depth, float scaleX, float scaleY) const {
  const float density = static_cast<float>(useDensity_);
  // Drawing has y downwards, the engine upwards, hence the minus. At density 2, x 10 and y 20
  // become a shift of 20, -40. The scale applies first and so leaves the shift alone.
  return engine::Mat4::Translation(x * density, -y * density, -depth) * engine::Mat4::Scale(scaleX, scaleY, 1);
}

void Offscreen::SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY) {
  SetStaticsTransform(MakeTransform(x, y, depth, scaleX, scaleY));
}

void Offscreen::SetStaticsTransform(const engine::Mat4& transform) {
  // Kept apart from the list, for ids that are added later.
  staticTransformGen_ = transform;
  std::ranges::fill(staticTransform_, transform);
}

void Offscreen::SetMultiStaticsTransform(int id, float x, float y, float depth, float scaleX, float scaleY) {
  SetMultiStaticsTransform(id, MakeTransform(x, y, depth, scaleX, scaleY));
}

void Offscreen::SetMultiStaticsTransform(int id, const engine::Mat4& transform) {
  // Ids skipped by the growth get the general transform: with 2 entries, id 5 makes 6, and 2 to 4
  // are copies of it.
  if (id >= staticTransform_.Length()) staticTransform_.resize(static_cast<std::size_t>(id) + 1, staticTransformGen_);
  staticTransform_[id] = transform;
}

void Offscreen::SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY) {
  SetDynamicsTransform(MakeTransform(x, y, depth, scaleX, scaleY));
}
