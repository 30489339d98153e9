/*
 * Keeps the clip both as the exact rectangle that was asked for and as whole pixel edges that
 * faces are cut to. ApplyClip does the cutting and flushes the batch when the edges change. A
 * figure clip goes through begin, optional mode changes, end and clear, and each step flushes
 * first so that earlier faces are drawn under the state they were made for.
 */
#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

// The clip. Its rectangle cuts faces before they are sent; only figures need the stencil.

namespace {

/// Edges on whole pixels; a little more, so that 12.999999 is 13.
int Edge(float position) { return ToInt(position + 0.01f); }

}  // namespace

void Graphics::SetClipPixels(const RectF& clip) {
  CheckClip();
  clipRect_.Set(clip);
  // Edges are rounded rather than sizes, so clips from 0 to 10.4 and from 10.4 to 20 meet at 10.
  clipRegion_ = {Edge(clip.X), Edge(clip.Y), Edge(clip.Right()), Edge(clip.Bottom())};
}

void Graphics::SetClip(float x, float y, float width, float height) {
  const LocalCoordinationGuard place(*this, x, y);
  // Replaces the clip and may widen it, whereas ClipRect can only narrow it.
  const RectangleF box = GetTransRect(x, y, width, height);
  SetClipPixels({box.left, box.top, box.Width(), box.Height()});
}

void Graphics::ClipRect(float x, float y, float width, float height, bool push) {
  if (push) PushClip();
  const LocalCoordinationGuard place(*this, x, y);
  const RectangleF box = GetTransRect(x, y, width, height);
  const RectF& old = clipRect_.Get();
  const float left = std::max(box.left, old.X), top = std::max(box.top, old.Y);
  // An old clip of 0 to 100 and a box of 80 to 150 leave 80 with width 20. A box from 150 on would
  // give -50, which becomes an empty clip.
  SetClipPixels({left, top, std::max(std::min(box.right, old.Right()) - left, 0.f),
                 std::max(std::min(box.bottom, old.Bottom()) - top, 0.f)});
}

void Graphics::PushClip(float x, float y, float width, float height) {
  PushClip();
  SetClip(x, y, width, height);
}

void Graphics::PopClip() {
  // Set again through SetClipPixels, because clipRegion_ is derived and is not on the stack.
  if (clipRect_.Pop()) SetClipPixels(clipRect_.Get());
}

void Graphics::ClearClip() { SetClipPixels(renderRect_); }

std::array<int, 4> Graphics::GetClip() const {
  const RectF& clip = clipRect_.Get();
  const PointF margin = Host::Get().CanvasMargin();
  return {ToInt(clip.X - margin.X), ToInt(clip.Y - margin.Y), ToInt(clip.Width), ToInt(clip.Height)};
}

bool Graphics::SetClipEnable(bool enable) {
  clipEnable_.Set(enable);
  return true;
}

bool Graphics::PushClipEnable(bool enable) {
  PushClipEnable();
  return SetClipEnable(enable);
}

bool Graphics::CheckClip() const {
  static bool told = false;
  if (!IsClipEnable() && !std::exchange(told, true)) Log::Info("クリップが無効です");
  return IsClipEnable();
}

/// False when nothing is left to draw.
bool Graphics::ApplyClip() {
  if (!IsClipEnable() || setFigureClip_ || useFigureClip_) return !faces_.IsEmpty();
  // Batches are drawn by queue, whatever the order of calls, but never across a change of the clip.
  if (!IsRenderGUIMode() && batchClip_ != clipRegion_) {
    if (batchClip_) FlushBatch();
    // Stored after the flush, which resets batchClip_ through BeginMeshes. An empty value means
    // that nothing has been clipped since the last flush.
    batchClip_ = clipRegion_;
  }
  faces_.Cut(clipRegion_);
  return !faces_.IsEmpty();
}

void Graphics::FlushBatch() {
  FlushGLRender(true);
  if (!offscreen_ || !isDynamic_) return;
  offscreen_->Flush();
  GLClear(true, false, false);
}

// Figures

void Graphics::SetFigureClipBegin(bool clear) {
  if (!CheckClip()) return;
  FlushBatch();
  GLClear(true, false, true);
  // Set before the rectangle is drawn, so that its face counts as part of the figure.
  setFigureClip_ = true;
  isFigureClipMask_ = false;
  if (clear) return;
  // The rectangle is the figure to begin with.
  const RectF box = clipRegion_.ToRect();
  FillClipRect(box.X, box.Y, box.Width, box.Height);
}

void Graphics::FillClipRect(float x, float y, float width, float height) {
  using engine::Vec2;
  // The corners are pixels already and go into faces_ without being transformed.
  for (const Vec2 corner : {Vec2{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}}) faces_.Add(corner);
  DrawFaces({}, "* FillClipRect");
}

void Graphics::SetFigureClipMode(bool clip) {
  if (setFigureClip_) FlushBatch();
  isFigureClipMask_ = !clip;
}

void Graphics::SetFigureClipEnd() {
  if (!setFigureClip_) return;
  // The last shapes must be flushed while setFigureClip_ still holds, or they would be drawn as
  // ordinary content.
  FlushBatch();
  setFigureClip_ = isFigureClipMask_ = false;
  useFigureClip_ = true;
}

void Graphics::ClearFigureClip() {
  if (useFigureClip_) FlushBatch();
  useFigureClip_ = false;
}
