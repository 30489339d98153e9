#pragma once

#include <functional>
#include <string>

#include "base/Ref.h"
#include "framework/runtime/RectF.h"

class Graphics;
class Seb;

/// One thing to draw: a frame of an animation, a drawing of one's own, or that over the frame.
struct RenderContents {
  /// The rectangle lies at the drawing position.
  using RenderMethodDelegate = std::function<void(Graphics& g, const RectF& rectangle)>;

  explicit RenderContents(const Ref<Seb>& animation, int frame = 0, RenderMethodDelegate method = {});
  RenderContents(RenderMethodDelegate method, const Rect& rectangle);

  void Draw(Graphics& g, float x, float y) const;
  /// The name of the animation.
  std::string ToString() const;

  Ref<Seb> seb;
  int frame = 0;
  RenderMethodDelegate renderMethod;
  Rect rectangle;
  int blendMode = 0, blendColor = 0;  // as Graphics::SetBlendMode takes them
};
