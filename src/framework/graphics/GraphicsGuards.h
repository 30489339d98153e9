#pragma once

#include "framework/graphics/Graphics.h"

// One guard for each pair of operations: what it changes holds until the scope is left, however that happens.

template <void (Graphics::*Pop)()>
class GraphicsGuard {
 public:
  ~GraphicsGuard() { (g_.*Pop)(); }
  GraphicsGuard(const GraphicsGuard&) = delete;
  GraphicsGuard& operator=(const GraphicsGuard&) = delete;

 protected:
  explicit GraphicsGuard(Graphics& g) : g_(g) {}

 private:
  Graphics& g_;
};

/// Cuts the clip to a box.
struct [[nodiscard]] ClipGuard : GraphicsGuard<&Graphics::PopClip> {
  ClipGuard(Graphics& g, float x, float y, float width, float height) : GraphicsGuard(g) {
    g.ClipRect(x, y, width, height, true);
  }
  /// Only puts it back.
  explicit ClipGuard(Graphics& g) : GraphicsGuard(g) { g.PushClip(); }
};

struct [[nodiscard]] ClipEnableGuard : GraphicsGuard<&Graphics::PopClipEnable> {
  ClipEnableGuard(Graphics& g, bool enable) : GraphicsGuard(g) { g.PushClipEnable(enable); }
};

struct [[nodiscard]] ImageClipGuard : GraphicsGuard<&Graphics::PopImageClip> {
  ImageClipGuard(Graphics& g, float x, float y, float width, float height) : GraphicsGuard(g) {
    g.PushImageClip(x, y, width, height);
  }
};

struct [[nodiscard]] CullingGuard : GraphicsGuard<&Graphics::PopCulling> {
  CullingGuard(Graphics& g, float x, float y, float width, float height) : GraphicsGuard(g) {
    g.PushCulling(x, y, width, height);
  }
};

struct [[nodiscard]] ImageExpandGuard : GraphicsGuard<&Graphics::PopImageExpand> {
  ImageExpandGuard(Graphics& g, float expand) : GraphicsGuard(g) { g.PushImageExpand(expand); }
};

/// Moves the origin by x, y.
struct [[nodiscard]] OriginGuard : GraphicsGuard<&Graphics::PopOrigin> {
  OriginGuard(Graphics& g, float x, float y) : GraphicsGuard(g) { g.PushOrigin(x, y, true); }
  /// Only puts it back.
  explicit OriginGuard(Graphics& g) : GraphicsGuard(g) { g.PushOrigin(); }
};

/// Sets the origin, wherever it was.
struct [[nodiscard]] AbsoluteOriginGuard : GraphicsGuard<&Graphics::PopOrigin> {
  AbsoluteOriginGuard(Graphics& g, float x, float y) : GraphicsGuard(g) { g.PushOrigin(x, y); }
};

struct [[nodiscard]] MatrixGuard : GraphicsGuard<&Graphics::PopMatrix> {
  MatrixGuard(Graphics& g, const Matrix& matrix) : GraphicsGuard(g) { g.PushMatrix(matrix); }
};

/// x and y become 0 when a matrix is in force.
struct [[nodiscard]] LocalCoordinationGuard : GraphicsGuard<&Graphics::EndLocalCoordination> {
  LocalCoordinationGuard(Graphics& g, float& x, float& y) : GraphicsGuard(g) { g.BeginLocalCoordination(x, y); }
};

struct [[nodiscard]] RenderModeGuard : GraphicsGuard<&Graphics::PopRenderMode> {
  RenderModeGuard(Graphics& g, int op, int srcRatio, int dstRatio) : GraphicsGuard(g) {
    g.PushRenderMode(op, srcRatio, dstRatio);
  }
  /// Only puts it back.
  explicit RenderModeGuard(Graphics& g) : GraphicsGuard(g) { g.PushRenderMode(); }
};

struct [[nodiscard]] BlendModeGuard : GraphicsGuard<&Graphics::PopBlendMode> {
  BlendModeGuard(Graphics& g, int mode, int color) : GraphicsGuard(g) { g.PushBlendMode(mode, color); }
};

struct [[nodiscard]] FontGuard : GraphicsGuard<&Graphics::PopFont> {
  explicit FontGuard(Graphics& g) : GraphicsGuard(g) { g.PushFont(); }
  FontGuard(Graphics& g, const Font& font) : GraphicsGuard(g) { g.PushFont(font); }
  FontGuard(Graphics& g, int size) : GraphicsGuard(g) { g.PushFont(size); }
};

struct [[nodiscard]] RenderQueueGuard : GraphicsGuard<&Graphics::PopRenderQueue> {
  RenderQueueGuard(Graphics& g, int queue) : GraphicsGuard(g) { g.PushRenderQueue(queue); }
};

struct [[nodiscard]] DepthOffsetGuard : GraphicsGuard<&Graphics::PopDepthOffset> {
  DepthOffsetGuard(Graphics& g, float offset) : GraphicsGuard(g) { g.PushDepthOffset(offset); }
};

/// Everything that is pushed inside of it is popped.
struct [[nodiscard]] StateGuard : GraphicsGuard<&Graphics::EndState> {
  explicit StateGuard(Graphics& g) : GraphicsGuard(g) { g.BeginState(); }
};

struct [[nodiscard]] FillGuard : GraphicsGuard<&Graphics::EndFill> {
  explicit FillGuard(Graphics& g) : GraphicsGuard(g) { g.BeginFill(); }
};

/// For a value that has no stack.
template <class Value, Value (Graphics::*Get)() const, void (Graphics::*Set)(Value)>
class [[nodiscard]] GraphicsValueGuard {
 public:
  GraphicsValueGuard(Graphics& g, Value value) : GraphicsValueGuard(g) { (g.*Set)(value); }
  /// Only puts it back.
  explicit GraphicsValueGuard(Graphics& g) : g_(g), value_((g.*Get)()) {}
  ~GraphicsValueGuard() { (g_.*Set)(value_); }
  GraphicsValueGuard(const GraphicsValueGuard&) = delete;
  GraphicsValueGuard& operator=(const GraphicsValueGuard&) = delete;

 private:
  Graphics& g_;
  Value value_;
};

using ColorGuard = GraphicsValueGuard<int, &Graphics::GetColor, &Graphics::SetColor>;
using FlipGuard = GraphicsValueGuard<int, &Graphics::GetFlipMode, &Graphics::SetFlipMode>;
using ScaleGuard = GraphicsValueGuard<float, &Graphics::GetScale, &Graphics::Scale>;
using LinearFilterGuard = GraphicsValueGuard<bool, &Graphics::IsLinearFilter, &Graphics::LinearFilter>;

/// Whether translated texts are drawn in a smaller font.
struct [[nodiscard]] LocalizeSettingGuard {
  explicit LocalizeSettingGuard(bool scale) { Font::PushLocalizeSetting(scale); }
  ~LocalizeSettingGuard() { Font::PopLocalizeSetting(); }
  LocalizeSettingGuard(const LocalizeSettingGuard&) = delete;
  LocalizeSettingGuard& operator=(const LocalizeSettingGuard&) = delete;
};

/// A batched block. When the scope is left by a failure what it collected is dropped.
class [[nodiscard]] GLRenderGuard {
 public:
  GLRenderGuard(Graphics& g, bool clipEnable);
  ~GLRenderGuard() noexcept(false);
  GLRenderGuard(const GLRenderGuard&) = delete;
  GLRenderGuard& operator=(const GLRenderGuard&) = delete;

 private:
  Graphics& g_;
  int failures_;
};
