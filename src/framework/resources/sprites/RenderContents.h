#pragma once

#include <functional>
#include <string>

#include "base/Ref.h"
#include "framework/runtime/geometry/RectF.h"

class Graphics;
class Seb;

/// One thing to draw: a frame of an animation, a drawing of one's own, or that over the frame.
struct RenderContents {
  /// The rectangle lies at the drawing position.
  using RenderMethodDelegate = std::function<void(Graphics& g, const RectF& rectangle)>;

  RenderContents(const Ref<::Seb>& seb, int frame = 0, int blendMode = 0, int blendColor = 0);
  RenderContents(const Ref<::Seb>& seb, int frame, RenderMethodDelegate method, int blendMode = 0, int blendColor = 0);
  RenderContents(RenderMethodDelegate method, const Rect& rectangle, int blendMode = 0, int blendColor = 0);

  void Draw(Graphics& g, float x, float y) const;
  /// The name of the animation.
  std::string ToString() const;

  Ref<::Seb> Seb;
  int Frame = 0;
  int BlendMode = 0, BlendColor = 0;  // as Graphics::SetBlendMode takes them
  Rect Rectangle;
  RenderMethodDelegate RenderMethod;
};
