/*
 * Builds ring pieces, pie slices and rounded boxes out of flat faces. ForEachPiece cuts an arc
 * into short angle spans, Ellipse turns the ends of each span into points, and the faces gathered
 * by AddFace are sent with one DrawShape per arc. Rounded boxes use slices for their corners and
 * rectangles for the rest.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/math/JMath.h"

// Arcs and what is made of them. Angles are degrees, 0 right and 90 up.

namespace {

using engine::Vec2;

struct Ellipse {
  Vec2 center;
  float radiusX, radiusY;

  /// `inset`: how much smaller it is than its box on each side.
  Ellipse(float x, float y, float width, float height, float inset = 0)
      : center{x + width / 2, y + height / 2}, radiusX(width / 2 - inset), radiusY(height / 2 - inset) {}
  Vec2 At(float angle) const {
    // The sine is subtracted because y grows downwards while 90 degrees is up: with radius 10
    // around (0, 0), 90 gives (0, -10).
    const double radians = JMath::ToRadians(angle);
    return {center.x + radiusX * static_cast<float>(std::cos(radians)),
            center.y - radiusY * static_cast<float>(std::sin(radians))};
  }
};

/// Calls visit(from, to) for the pieces of an arc: they end at multiples of `step`, the first is up to two steps long.
template <class Visit>
void ForEachPiece(float startAngle, float arcAngle, float step, Visit visit) {
  const float arc = std::clamp(arcAngle, -360.f, 360.f);
  float start = std::fmod(startAngle, 360.f);
  if (start < 0) start += 360;
  // A backward arc becomes a forward one over the same span: 90 with -30 runs from 60 to 90.
  if (arc < 0) start += arc;
  const float end = start + std::abs(arc);

  // From 90 with step 8, `to` begins at 8 * 12 + 8 = 104, so the pieces end at 104, 112 and so on.
  float from = start, to = step * static_cast<float>(ToInt((start + step) / step)) + step;
  if (to < start) to += step;
  for (; from < end; to += step) {
    to = std::min(to, end);
    visit(from, to);
    from = to;
  }
}

}  // namespace

void Graphics::DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth) {
  const LocalCoordinationGuard place(*this, x, y);
  // On the screen a line without width is as thin as can be seen.
  if (lineWidth == 0 && IsRenderGUIMode()) lineWidth = 100 / scale_;
  const Ellipse outer(x, y, width, height), inner(x, y, width, height, lineWidth);
  // Larger boxes get more pieces: 50 x 50 gives (200 / 50 + 1) * 8 + 8 = 48, which is 7.5 degrees
  // each. The least is 16.
  const float steps = (2 * (std::abs(width) + std::abs(height)) / 50 + 1) * 8 + 8;
  ForEachPiece(startAngle, arcAngle, 360 / static_cast<float>(ToInt(steps)), [&](float from, float to) {
    AddFace({inner.At(from), outer.At(from), outer.At(to), inner.At(to)});
  });
  DrawShape("* DrawArc");
}

void Graphics::DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle) {
  DrawArc(x, y, width - 1, height - 1, startAngle, arcAngle, 1);
}

void Graphics::FillArc(float x, float y, float width, float height, float startAngle, float arcAngle) {
  const LocalCoordinationGuard place(*this, x, y);
  const Ellipse rim(x, y, width, height);
  ForEachPiece(startAngle, arcAngle, 8, [&](float from, float to) { AddFace({rim.center, rim.At(from), rim.At(to)}); });
  DrawShape("* FillArc");
}

void Graphics::FillArc(float x, float y, float width, float height, float startAngle, float arcAngle, int color) {
  const ColorGuard guard(*this, color);
  FillArc(x, y, width, height, startAngle, arcAngle);
}

void Graphics::FillRoundRect(float x, float y, float width, float height, float radius) {
  const LocalCoordinationGuard place(*this, x, y);
  const float size = radius * 2, right = x + width, bottom = y + height;
  FillArc(x, y, size, size, 90, 90);
  FillArc(right - size, y, size, size, 0, 90);
  FillArc(right - size, bottom - size, size, size, 270, 90);
  FillArc(x, bottom - size, size, size, 180, 90);
  // For 100 x 40 with radius 10 the side strips are 10 x 20 and the middle is 80 x 40. The parts
  // meet without overlapping, so a translucent color is not laid on twice.
  FillRect(x, y + radius, radius, height - size);
  FillRect(x + radius, y, width - size, height);
  FillRect(right - radius, y + radius, radius, height - size);
}

void Graphics::FillRoundRect(float x, float y, float width, float height, float radius, int color) {
  const ColorGuard guard(*this, color);
  FillRoundRect(x, y, width, height, radius);
}
