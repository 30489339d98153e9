/*
 * Draws an animation frame first and the caller's own drawing over it, both under one blend guard
 * that lasts until Draw returns. The constructors with an animation end in the one with a
 * rectangle and take that rectangle from the frame, so the animation must not be null.
 */
#include "framework/resources/sprites/RenderContents.h"

#include <optional>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/sprites/Seb.h"

RenderContents::RenderContents(const Ref<::Seb>& seb, int frame, int blendMode, int blendColor)
    : RenderContents(seb, frame, nullptr, blendMode, blendColor) {}

RenderContents::RenderContents(const Ref<::Seb>& seb, int frame, RenderMethodDelegate method, int blendMode,
                               int blendColor)
    : RenderContents(std::move(method), seb->GetBRect(frame), blendMode, blendColor) {
  // A constructor that delegates cannot initialise members itself, so these follow once the other
  // has run.
  Seb = seb;
  Frame = frame;
}

RenderContents::RenderContents(RenderMethodDelegate method, const Rect& rectangle, int blendMode, int blendColor)
    : BlendMode(blendMode), BlendColor(blendColor), Rectangle(rectangle), RenderMethod(std::move(method)) {}

void RenderContents::Draw(Graphics& g, float x, float y) const {
  std::optional<BlendModeGuard> blend;
  if (BlendMode != Graphics::BLEND_NONE) blend.emplace(g, BlendMode, BlendColor);
  if (Seb) Seb->Draw(g, x, y, Frame, ::Seb::ALL_LAYERS);
  if (!RenderMethod) return;
  const LocalCoordinationGuard origin(g, x, y);
  RectF place = Rectangle;
  place.X += x;
  place.Y += y;
  RenderMethod(g, place);
}

std::string RenderContents::ToString() const { return Seb ? Seb->GetName() : "RenderContents"; }
