#pragma once

#include <array>
#include <limits>

#include "base/Exceptions.h"
#include "engine/render/DrawBatch.h"

namespace engine {

/// A fixed-capacity stack that always keeps its bottom element.
template <class T, int DEPTH>
class NestedValue {
 public:
  T& Top() { return values_[top_]; }
  void Push() {
    if (top_ + 1 == DEPTH) throw InvalidOperationException("drawing state nested too deep: something isn't closed");
    values_[top_ + 1] = values_[top_];
    ++top_;
  }
  void Pop() {
    if (top_ > 0) --top_;
  }

 private:
  std::array<T, DEPTH> values_{};
  int top_ = 0;
};

/// Where GUI drawing is cut off and where its origin lies, in pixels of the target from the top left.
struct GuiGroup {
  static constexpr float FAR = std::numeric_limits<float>::max();
  float left = -FAR, top = -FAR, right = FAR, bottom = FAR;
  Vec2 origin;
};

/// The current render state.
struct DrawState {
  RenderTexture* target = nullptr;  // none: the screen
  NestedValue<Mat4, 32> matrix;
  NestedValue<GuiGroup, 32> group;

  // The current material.
  Paint paint;
  Source source = Source::Plain;
  bool vertexColor = true;
};
DrawState& CurrentDrawState();
/// Null when there is no window.
RenderTexture* CurrentTarget();

/// Draws into another target with a view of its own and leaves everything as it was.
class DrawScope {
 public:
  DrawScope(RenderTexture& target, const Mat4& view);
  ~DrawScope();
  DrawScope(const DrawScope&) = delete;
  DrawScope& operator=(const DrawScope&) = delete;

 private:
  DrawState outer_;
};

}  // namespace engine
