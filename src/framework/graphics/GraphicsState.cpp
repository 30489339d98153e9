/*
 * Puts a drawing context into its starting state and saves, sets and restores the parts of it that
 * are stacked. The constructors end in Init, which makes sure of a mesh manager and then calls
 * ResetRender, where the target's size is read before the rest is reset. The Push methods with
 * arguments save the current value first and then set the new one. BeginState and EndState bracket
 * code that may push: one notes how deep the stacks are, the other pops back to that.
 */
#include "engine/render/Camera.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/offscreen/Offscreen.h"

// Construction, reset and simple state.

Graphics* Graphics::current_ = nullptr;

Graphics::Graphics() : isGUI_(true) { Init({}); }

Graphics::Graphics(const Ref<Image>& image) { Init(image); }

Graphics::Graphics(Offscreen& offscreen, bool dynamic) : offscreen_(&offscreen), isDynamic_(dynamic) { Init({}); }

Graphics::~Graphics() {
  // Keeps the static pointer from outliving the context.
  if (current_ == this) current_ = nullptr;
}

void Graphics::Init(const Ref<Image>& image) {
  // An empty image leaves render_ as it is.
  if (image) render_ = image;
  if (meshManagers_.empty()) meshManagers_.push_back(std::make_unique<MeshManager>(*this, offscreen_));
  linearFilter_ = true;
  font_.useFontTexture_ = DefaultUseFontTexture;
  useFontTextureStack_.clear();
  ResetRender();
}

void Graphics::ResetRender() {
  ReadTargetSize();

  origin_.Reset({});
  transforms_.Reset();
  if (isGUI_) stretchArea_.reset();  // a picture may be drawn in the midst of the screen's
  scale_ = 100;
  clipRect_.Reset({});
  batchClip_.reset();
  clipEnable_.Reset(true);
  setFigureClip_ = useFigureClip_ = isFigureClipMask_ = false;
  ClearRenderRect();
  SetClipEnable(isGUI_);

  color_ = BLACK;
  renderMode_.Reset({});
  blendMode_.Reset({});
  faces_.Clear();
  fillCount_ = 0;
  gravityPoints_.clear();

  flipmode_ = FLIP_NONE;
  imageClip_.Reset(RectF::Null);
  culling_.Reset(RectF::Null);
  imageExpand_ = DefaultImageExpand;
  imageExpandStack_.clear();

  meshId_ = 0;
  depthOffset_.Reset(0);
  cameraDepth_ = 0;
  renderQueue_.Reset(0);
  // Depths noted earlier mean nothing once the stacks are reset. An EndState whose BeginState came
  // before the reset finds this empty and returns.
  stateStack_.clear();
  ResetText();
}

void Graphics::Dispose(bool keep) {
  if (keep) return;
  // The first manager stays, empty, so that late drawing is harmless.
  meshManagers_.resize(1);
  meshManagers_[0] = std::make_unique<MeshManager>(*this, offscreen_);
  meshId_ = 0;
}

// A target image wins over the screen. A context that has neither keeps the size it had.
void Graphics::ReadTargetSize() {
  if (const Ref<Image> image = GetRenderImage()) {
    width_ = image->GetWidth();
    height_ = image->GetHeight();
  } else if (isGUI_) {
    width_ = engine::Camera::Main().PixelWidth();
    height_ = engine::Camera::Main().PixelHeight();
  }
}

Ref<Image> Graphics::GetRenderImage() const { return offscreen_ ? offscreen_->GetImage() : render_; }

// Render mode

void Graphics::SetRenderMode(int op, int srcRatio) { SetRenderMode(op, srcRatio, op == OP_ADD ? 255 - srcRatio : 255); }

// With OP_ADD a sum of exactly 256 takes one from the destination, so 128 and 128 are stored as
// 128 and 127. Other sums are stored as given.
void Graphics::SetRenderMode(int op, int srcRatio, int dstRatio) {
  // Halves are written as 128 and 128.
  if (op == OP_ADD && srcRatio + dstRatio == 256) --dstRatio;
  renderMode_.Set({op, srcRatio, dstRatio});
}

void Graphics::PushRenderMode(int op, int srcRatio, int dstRatio) {
  PushRenderMode();
  SetRenderMode(op, srcRatio, dstRatio);
}

// Blend mode

void Graphics::SetBlendMode(int mode, int color) {
  // Checked before Set, so a bad mode leaves the current one in force.
  if (mode < BLEND_NONE || mode > BLEND_GRAYSCALE) throw ArgumentException("blend mode " + std::to_string(mode));
  blendMode_.Set({mode, color});
}

void Graphics::PushBlendMode(int mode, int color) {
  PushBlendMode();
  SetBlendMode(mode, color);
}

// Images

void Graphics::PushImageClip(float x, float y, float width, float height) {
  PushImageClip();
  SetImageClip(x, y, width, height);
}

void Graphics::PushImageExpand(float expand) {
  PushImageExpand();
  SetImageExpand(expand);
}

void Graphics::PopImageExpand() {
  // One Pop too many leaves the value in force.
  if (imageExpandStack_.empty()) return;
  imageExpand_ = imageExpandStack_.back();
  imageExpandStack_.pop_back();
}

void Graphics::PushCulling(float x, float y, float width, float height) {
  PushCulling();
  SetCulling(x, y, width, height);
}

// All stacks at once

void Graphics::BeginState() {
  // Filled by position, so the order here must be that of the members of StackDepths.
  stateStack_.push_back({clipRect_.Depth(), fontStack_.size(), renderMode_.Depth(), transforms_.Depth(),
                         blendMode_.Depth(), clipEnable_.Depth(), origin_.Depth(), renderQueue_.Depth(),
                         imageClip_.Depth(), culling_.Depth(), imageExpandStack_.size()});
}

// With a noted font depth of 2 and a present one of 4, PopFont runs twice. A stack that is already
// below its noted depth is left alone: what was popped too far doesn't come back.
void Graphics::EndState() {
  if (stateStack_.empty()) return;
  // A copy, as the entry itself goes with pop_back.
  const StackDepths depths = stateStack_.back();
  stateStack_.pop_back();
  while (clipRect_.Depth() > depths.clip) PopClip();
  while (fontStack_.size() > depths.font) PopFont();
  while (renderMode_.Depth() > depths.renderMode) PopRenderMode();
  while (transforms_.Depth() > depths.matrix) PopMatrix();
  while (blendMode_.Depth() > depths.blendMode) PopBlendMode();
  while (clipEnable_.Depth() > depths.clipEnable) PopClipEnable();
  while (origin_.Depth() > depths.origin) PopOrigin();
  while (renderQueue_.Depth() > depths.renderQueue) PopRenderQueue();
  while (imageClip_.Depth() > depths.imageClip) PopImageClip();
  while (culling_.Depth() > depths.culling) PopCulling();
  while (imageExpandStack_.size() > depths.imageExpand) PopImageExpand();
}
