#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"

// Where design units lie on the target.

namespace {

int Half(int length) { return length / 2; }
float Half(float length) { return static_cast<float>(ToInt(length * 0.5f)); }

template <class T>
std::array<T, 2> AnchoredCorner(T x, T y, T width, T height, int anchor) {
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
  renderRect_ = {0, 0, width_, height_};
  SetOrigin(0, 0);
  ClearClip();
}

void Graphics::SetRenderRect(float x, float y, float width, float height) {
  const auto pixels = [this](float units) { return ToInt(scale_ * units / 100 + 0.01f); };
  renderRect_ = {pixels(x), pixels(y), pixels(width), pixels(height)};
  SetOrigin(0, 0);
  ClearClip();
}

void Graphics::Screen(int width, int height) {
  {
    ClearRenderRect();
    const RenderModeGuard half(*this, OP_ADD, 128, 127);
    const float units = 100 / scale_;
    FillRect(0, 0, static_cast<float>(width_) * units, static_cast<float>(height_) * units, BLACK);
  }
  SetRenderMode();
  SetRenderRect(static_cast<float>((width_ - width) / 2), static_cast<float>((height_ - height) / 2),
                static_cast<float>(width), static_cast<float>(height));
}

void Graphics::Scale(float percent) {
  scale_ = percent;
  UpdateWorldMatrix();
}

void Graphics::UpdateWorldMatrix() {
  const auto [x, y] = origin_.Get();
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
  SetOrigin(concat ? old.x + x : x, concat ? old.y + y : y);
}

void Graphics::PopOrigin() {
  if (origin_.Pop()) UpdateWorldMatrix();
}

int Graphics::GetOriginX() const { return ToInt(GetOriginFX()); }

int Graphics::GetOriginY() const { return ToInt(GetOriginFY()); }

// Local matrices

void Graphics::PushMatrix(const Matrix& matrix) { transforms_.Push(matrix); }

void Graphics::PopMatrix() {
  if (!transforms_.Pop()) Log::Info("PopMatrix の呼び出し回数が PushMatrix を超えています");
}

void Graphics::BeginLocalCoordination(float& x, float& y) {
  if (!CheckLocalMatrix()) return;
  transforms_.BeginCoordinates(x, y);
  x = y = 0;
}

void Graphics::BeginStretchArea(int& x, int& width, int widthMin) {
  if (width >= widthMin) return;
  stretchArea_ = {x, static_cast<float>(width) / static_cast<float>(widthMin)};
  PushMatrix(Matrix::Scale(stretchArea_->scale, 1));
  transforms_.BeginCoordinates(static_cast<float>(x), 0);
  x = 0;
  width = widthMin;
}

void Graphics::EndStretchArea() {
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

RectangleF Graphics::GetTransRect(float x, float y, float width, float height) const {
  const engine::Vec2 from = GetTransPoint(x, y), to = GetTransPoint(x + width, y + height);
  return {from.x, from.y, to.x, to.y};
}

std::array<int, 2> Graphics::GetAnchorPosition(int x, int y, int width, int height, int anchor) {
  return AnchoredCorner(x, y, width, height, anchor);
}

std::array<float, 2> Graphics::GetAnchorPositionF(float x, float y, float width, float height, int anchor) {
  return AnchoredCorner(x, y, width, height, anchor);
}
