/*
 * Draws rectangles and lines as faces, each through AddFace and then one DrawShape. The other
 * rectangle methods lead to FillRect or DrawRect and differ in how they count the far edge. Lines
 * are rectangles of their own width, joined to the previous one inside a line graph through
 * lastLine_. BeginFill and EndFill bracket a rendering block and may be nested.
 */
#include <algorithm>
#include <cmath>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Host.h"

// Rectangles and lines.

using engine::Vec2;

// Rectangles

void Graphics::FillRect(float x, float y, float width, float height) {
  // Must come before the corners are worked out, since it may move the origin to x, y and set both
  // to 0.
  const LocalCoordinationGuard place(*this, x, y);
  AddFace({{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}});
  DrawShape("* FillRect");
}

void Graphics::FillRect(float x, float y, float width, float height, int color) {
  const ColorGuard guard(*this, color);
  FillRect(x, y, width, height);
}

void Graphics::FillRectPoint(float left, float top, float right, float bottom) {
  // The right and bottom edges aren't part of the area: from 10 to 15 is 5 wide.
  FillRect(left, top, right - left, bottom - top);
}

void Graphics::FillRectPoint(float left, float top, float right, float bottom, int color) {
  FillRect(left, top, right - left, bottom - top, color);
}

void Graphics::ClearRect(float x, float y, float width, float height) {
  // Paints over with the host's background colour; nothing is made transparent.
  FillRect(x, y, width, height, Host::Get().BackColor());
}

void Graphics::DrawRect(float x, float y, float width, float height) {
  // Opposite sides would overlap.
  const auto hasNoInside = [](float length) { return length >= -1 && length <= 1; };
  if (hasNoInside(width) || hasNoInside(height)) return FillRect(x, y, width + 1, height + 1);
  const LocalCoordinationGuard place(*this, x, y);
  // The far sides lie at x + width and y + height: a width of 4 from 10 covers 10 to 15.
  const float right = x + width + 1, bottom = y + height + 1;
  const Vec2 outer[] = {{x, y}, {right, y}, {right, bottom}, {x, bottom}};
  const Vec2 inner[] = {{x + 1, y + 1}, {right - 1, y + 1}, {right - 1, bottom - 1}, {x + 1, bottom - 1}};
  for (int side = 0; side < 4; ++side) {
    const int next = (side + 1) % 4;
    // Each side is a quad slanted at both ends, so neighbours meet along the diagonal and no
    // corner is covered twice.
    AddFace({outer[side], outer[next], inner[next], inner[side]});
  }
  DrawShape("* DrawRect");
}

void Graphics::DrawRect(float x, float y, float width, float height, int color) {
  const ColorGuard guard(*this, color);
  DrawRect(x, y, width, height);
}

// Here width and height are the full outer size: 5 by 4 covers exactly that, where DrawRect would
// cover 6 by 5.
void Graphics::DrawRect2(float x, float y, float width, float height) { DrawRect(x, y, width - 1, height - 1); }

void Graphics::DrawRect2(float x, float y, float width, float height, int color) {
  DrawRect(x, y, width - 1, height - 1, color);
}

void Graphics::DrawRectPoint(float left, float top, float right, float bottom) {
  DrawRect2(left, top, right - left, bottom - top);
}

void Graphics::DrawRectPoint(float left, float top, float right, float bottom, int color) {
  DrawRect2(left, top, right - left, bottom - top, color);
}

// Lines

void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth) {
  if (lineWidth == 1 && !lineGraph_ && (x1 == x2 || y1 == y2)) {
    // Both end points belong to the line, so from 3 to 7 it is 5 long. A line graph doesn't take
    // this way because its joints need a ThickLine.
    return FillRect(std::min(x1, x2), std::min(y1, y2), std::abs(x2 - x1) + 1, std::abs(y2 - y1) + 1);
  }
  // Built from the caller's coordinates, not the moved ones, so that it can be compared with
  // lastLine_ even if the local origin differs between the two draws.
  const ThickLine line({x1, y1}, {x2, y2}, lineWidth);
  float x = x1, y = y1;
  const LocalCoordinationGuard place(*this, x, y);
  const auto moved = [dx = x - x1, dy = y - y1](const Vec2& point) { return Vec2{point.x + dx, point.y + dy}; };
  AddFace({moved(line.Near().from), moved(line.Near().to), moved(line.Far().to), moved(line.Far().from)});
  if (lineGraph_ && lastLine_ && IsRenderGUIMode()) {
    // The triangle fills the gap at the bend and goes out in the same DrawShape as the line.
    if (const auto joint = line.Joint(*lastLine_))
      AddFace({moved((*joint)[0]), moved((*joint)[1]), moved((*joint)[2])});
  }
  lastLine_ = line;
  DrawShape("* DrawLine");
}

void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int color) {
  const ColorGuard guard(*this, color);
  DrawLine(x1, y1, x2, y2, lineWidth);
}

void Graphics::BeginLineGraph() {
  lineGraph_ = true;
  // The first line of a graph must not be joined to one drawn earlier, as DrawLine sets lastLine_
  // outside graphs too.
  lastLine_.reset();
}

void Graphics::EndLineGraph() {
  lineGraph_ = false;
  lastLine_.reset();
}

// Fill blocks

void Graphics::BeginFill() {
  // Only the outermost block starts rendering; inner ones just raise the count.
  if (fillCount_++ > 0) return;
  ClearGravityPoints();
  BeginGLRender(true);
}

void Graphics::EndFill() {
  // A surplus EndFill is ignored, so the count never goes below zero.
  if (fillCount_ == 0) return;
  if (--fillCount_ == 0) EndGLRender();
}
