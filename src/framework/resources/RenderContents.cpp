/*
 * Draws an animation frame, a callback's drawing or both, the callback last so that it lies on
 * top.
 */
#include "framework/resources/RenderContents.h"

#include <optional>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/Seb.h"

// The animation must not be null, as its bounds are read at once.
RenderContents::RenderContents(const Ref<Seb>& animation, int frame, RenderMethodDelegate method)
    : seb(animation), frame(frame), renderMethod(std::move(method)), rectangle(animation->GetBRect(frame)) {}

RenderContents::RenderContents(RenderMethodDelegate method, const Rect& rectangle)
    : renderMethod(std::move(method)), rectangle(rectangle) {}

void RenderContents::Draw(Graphics& g, float x, float y) const {
  // Declared out here so that the guard lives to the end of Draw and covers the callback too.
  std::optional<BlendModeGuard> blend;
  if (blendMode != Graphics::BLEND_NONE) blend.emplace(g, blendMode, blendColor);
  if (seb) seb->Draw(g, x, y, frame, Seb::ALL_LAYERS);
  if (!renderMethod) return;
  const LocalCoordinationGuard origin(g, x, y);
  RectF place = rectangle;
  place.X += x;
  place.Y += y;
  renderMethod(g, place);
}

std::string RenderContents::ToString() const { return seb ? seb->GetName() : "RenderContents"; }
