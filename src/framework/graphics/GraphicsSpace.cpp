/*
 * Keeps the transforms that lead from design units to the target and maps points and boxes through
 * them. Origin, scale and render rectangle make up the world matrix, which UpdateWorldMatrix
 * rebuilds whenever a method here changes the origin or scale. Local matrices are stacked
 * separately; while they are in use, BeginLocalCoordination moves the origin to the place of a
 * draw and zeroes the caller's coordinates. The GetTrans methods read the result for drawing and
 * clipping.
 */
#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/runtime/Log.h"

// Transforms from design units to the target.

namespace {

RectangleF Between(engine::Vec2 from, engine::Vec2 to) { return {from.x, from.y, to.x, to.y}; }

int Half(int length) { return length / 2; }
// Rounded to a whole unit, so that centring an odd length doesn't put a whole position between two
// units.
float Half(float length) { return static_cast<float>(ToInt(length * 0.5f)); }

template <class T>
std::array<T, 2> AnchoredCorner(T x, T y, T width, T height, int anchor) {
  // The centre flag wins over the right one, and with neither x is the left edge. For x = 100 and
  // a width of 30 that gives 85, 70 or 100.
  if (anchor & Graphics::ANCHOR_CENTER) {
    x -= Half(width);
  } else if (anchor & Graphics::ANCHOR_RIGHT) {
    x -= width;
  }
  if (anchor & Graphics::ANCHOR_MIDDLE) {
    y -= Half(height);
  } else if (anchor & Graphics::ANCHOR_BOTTOM) {
    y -= height;
  }
  return {x, y};
}

}  // namespace

// Place on the target

void Graphics::ClearRenderRect() {
  // Set before SetOrigin, which builds the world matrix from it.
  renderRect_ = {0, 0, width_, height_};
  SetOrigin(0, 0);
  ClearClip();
}

void Graphics::SetRenderRect(int x, int y, int width, int height) {
  // The scale is a percentage: 30 units at 200 are 60 pixels. The small addition keeps a product
  // that comes out just under a whole number from losing a pixel.
  const auto pixels = [this](int units) { return ToInt(scale_ * static_cast<float>(units) / 100 + 0.01f); };
  renderRect_ = {pixels(x), pixels(y), pixels(width), pixels(height)};
  SetOrigin(0, 0);
  ClearClip();
}

void Graphics::Screen(int width, int height) {
  constexpr int screenSize = 1024;
  const int wholeWidth = isGUI_ ? screenSize : width_, wholeHeight = isGUI_ ? screenSize : height_;
  // The background must cover the whole target, so origin, scale and render rectangle are put
  // aside. SetRenderRect at the end builds the matrix again.
  transforms_.SetWorld(Matrix());
  SetRenderMode(OP_ADD, 128, 127);
  SetColor(BLACK);
  FillRect(0, 0, static_cast<float>(wholeWidth), static_cast<float>(wholeHeight));
  SetRenderMode();
  // Centres the area: 240 within 1024 starts at 392.
  SetRenderRect((wholeWidth - width) / 2, (wholeHeight - height) / 2, width, height);
}

void Graphics::Scale(float percent) {
  // renderRect_ keeps the pixels it was given under the old scale, so a new scale should be set
  // before SetRenderRect.
  scale_ = percent;
  UpdateWorldMatrix();
}

void Graphics::UpdateWorldMatrix() {
  const auto [x, y] = origin_.Get();
  // The order matters: the origin is scaled, the render rectangle is in pixels and isn't. With
  // origin 10, scale 200 and a rectangle at 5, the point 3 lands on (3 + 10) * 2 + 5 = 31.
  transforms_.SetWorld(Matrix::Translate(x, y)
                           .PostScale(scale_ / 100, scale_ / 100)
                           .PostTranslate(static_cast<float>(renderRect_.X), static_cast<float>(renderRect_.Y)));
}

// Origin

void Graphics::SetOrigin(float x, float y) {
  origin_.Set({x, y});
  UpdateWorldMatrix();
}

void Graphics::PushOrigin() { origin_.Push(); }

void Graphics::PushOrigin(float x, float y, bool concat) {
  const engine::Vec2 old = origin_.Get();
  origin_.Push();
  // With concat the new origin counts from the old one: 10 and 5 give 15, otherwise 5.
  SetOrigin(concat ? old.x + x : x, concat ? old.y + y : y);
}

void Graphics::PopOrigin() {
  // The matrix still holds the dropped origin until it is rebuilt; if nothing was popped, it is
  // left as it is.
  if (origin_.Pop()) UpdateWorldMatrix();
}

int Graphics::GetOriginX() const { return ToInt(GetOriginFX()); }

int Graphics::GetOriginY() const { return ToInt(GetOriginFY()); }

// Local matrices

void Graphics::PushMatrix(const Matrix& matrix) { transforms_.Push(matrix); }

void Graphics::PopMatrix() {
  if (!transforms_.Pop()) Log::Info("PopMatrix の呼び出し回数が PushMatrix を超えています");
}

// The caller must go on with the changed x and y, as the origin now contains the old values.
// Without a local matrix they stay as they are.
void Graphics::BeginLocalCoordination(float& x, float& y) {
  if (!CheckLocalMatrix()) return;
  transforms_.BeginCoordinates(x, y);
  x = y = 0;
}

void Graphics::BeginLocalCoordination(float& x) {
  float y = 0;
  BeginLocalCoordination(x, y);
}

void Graphics::BeginLocalCoordination(int& x, int& y) {
  if (!CheckLocalMatrix()) return;
  transforms_.BeginCoordinates(static_cast<float>(x), static_cast<float>(y));
  x = y = 0;
}

void Graphics::BeginLocalCoordination(int& x) {
  int y = 0;
  BeginLocalCoordination(x, y);
}

void Graphics::BeginStretchArea(int& x, int& width, int widthMin) {
  if (width >= widthMin) return;
  // A width of 50 with a minimum of 100 gives a scale of 0.5: the caller draws as if 100 wide and
  // it fits into 50. One area is remembered at a time.
  stretchArea_ = {x, width, widthMin, static_cast<float>(width) / static_cast<float>(widthMin)};
  PushMatrix(Matrix::Scale(stretchArea_->scale, 1));
  // Comes after the push, so that the origin is set within the stretched coordinates and x becomes
  // the fixed left edge.
  BeginLocalCoordination(x);
  width = widthMin;
}

void Graphics::EndStretchArea() {
  // May be called after a BeginStretchArea that had nothing to do. Otherwise the two steps are
  // undone in reverse order.
  if (!stretchArea_) return;
  stretchArea_.reset();
  EndLocalCoordination();
  PopMatrix();
}

// Places as they lie on the target

engine::Vec2 Graphics::GetTransPoint(float x, float y) const {
  GetScreenMatrix().MapPoints(x, y);
  return {x, y};
}

engine::Vec2 Graphics::GetTransPointGUI(float x, float y) const {
  const engine::Vec2 point = GetTransPoint(x, y);
  // Counts from the corner of the clip region instead of the target's.
  return {point.x - static_cast<float>(clipRegion_.left), point.y - static_cast<float>(clipRegion_.top)};
}

engine::Vec2 Graphics::GetTransPointGL(float x, float y) const {
  const engine::Vec2 point = GetTransPoint(x, y);
  // Measures y from the bottom: at a height of 480, 100 becomes 380.
  return {point.x, FlipHeight() - point.y};
}

RectangleF Graphics::GetTransRect(float x, float y, float width, float height) const {
  return GetTransRect({x, y, x + width, y + height});
}

RectangleF Graphics::GetTransRect(const RectangleF& box) const {
  // Maps two opposite corners only, so the result fits the box as long as the matrix doesn't
  // rotate or skew it.
  return Between(GetTransPoint(box.left, box.top), GetTransPoint(box.right, box.bottom));
}

RectangleF Graphics::GetTransRectGUI(float x, float y, float width, float height) const {
  return GetTransRectGUI({x, y, x + width, y + height});
}

RectangleF Graphics::GetTransRectGUI(const RectangleF& box) const {
  return Between(GetTransPointGUI(box.left, box.top), GetTransPointGUI(box.right, box.bottom));
}

std::array<engine::Vec2, 4> Graphics::GetTransRectGL(float x, float y, float width, float height) const {
  return GetTransRectGL({x, y, x + width, y + height});
}

std::array<engine::Vec2, 4> Graphics::GetTransRectGL(const RectangleF& box) const {
  // All four corners are mapped, clockwise from the top left as seen before mapping, so a rotated
  // box keeps its shape.
  return {GetTransPointGL(box.left, box.top), GetTransPointGL(box.right, box.top),
          GetTransPointGL(box.right, box.bottom), GetTransPointGL(box.left, box.bottom)};
}

std::array<int, 2> Graphics::GetAnchorPosition(int x, int y, int width, int height, int anchor) {
  return AnchoredCorner(x, y, width, height, anchor);
}

std::array<float, 2> Graphics::GetAnchorPositionF(float x, float y, float width, float height, int anchor) {
  return AnchoredCorner(x, y, width, height, anchor);
}
