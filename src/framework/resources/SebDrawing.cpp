/*
 * Paints one frame of an animation layer by layer, the lowest first, so that higher layers cover
 * it. Seb::Draw settles the frame and the layers; DrawSprite then places each sprite, sets its
 * blending and paints a shape or a part of an image. The guard in DrawSprite limits the pushed
 * matrix and render mode to that one sprite.
 */
#include <optional>

#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/Seb.h"

namespace {

constexpr int FULL = 255;

/// The sprite's own blending, under that of the context.
std::optional<RenderMode> BlendOf(const Graphics& g, const Sprite& sprite) {
  int strength = sprite.Color >> 24 & FULL;
  // A context that replaces at 128 halves a strength of 128 to 64.
  if (g.GetRenderModeOperator() == Graphics::OP_REPL) strength = strength * g.GetRenderModeSrcRatio() / FULL;
  switch (sprite.Blend) {
    case Sprite::BLEND_ALPHA:
      // A strength of 128 leaves 127 for the background; the other two blendings keep the
      // background at 255.
      return {{Graphics::OP_ADD, strength, FULL - strength}};
    case Sprite::BLEND_ADD:
      return {{Graphics::OP_ADD, strength, FULL}};
    case Sprite::BLEND_SUB:
      return {{Graphics::OP_SUB, strength, FULL}};
    default:
      return std::nullopt;
  }
}

void DrawShape(Graphics& g, float x, float y, const Sprite& sprite) {
  const auto width = static_cast<float>(sprite.W), height = static_cast<float>(sprite.H);
  g.SetColor(sprite.Color | Graphics::BLACK);
  if (sprite.TexId == Sprite::TEXID_LINE) g.DrawLine(x, y, x + width, y + height);
  if (sprite.TexId == Sprite::TEXID_RECT) g.DrawRect(x, y, width, height);
  if (sprite.TexId == Sprite::TEXID_FRECT) g.FillRect(x, y, width, height);
}

void DrawSprite(Graphics& g, float x, float y, const Ref<Image>& image, const Sprite& sprite) {
  const StateGuard state(g);
  const auto offsetX = static_cast<float>(sprite.X), offsetY = static_cast<float>(sprite.Y);
  if (g.CheckLocalMatrix()) {
    g.PushMatrix(Matrix::Translate(offsetX, offsetY));
  } else {
    x += offsetX;
    y += offsetY;
  }
  if (const auto blend = BlendOf(g, sprite)) g.PushRenderMode(blend->op, blend->srcRatio, blend->dstRatio);
  // Shapes need no image, so they come before the test that drops a sprite without one.
  if (sprite.IsShape()) return DrawShape(g, x, y, sprite);
  if (!image) return;
  g.SetFlipMode((sprite.ReverseU ? Graphics::FLIP_HORIZONTAL : 0) | (sprite.ReverseV ? Graphics::FLIP_VERTICAL : 0));
  g.DrawImage(image, x, y, sprite.U, sprite.V, sprite.W, sprite.H);
  g.SetFlipMode(Graphics::FLIP_NONE);
}

}  // namespace

void Seb::Draw(Graphics& g, float x, float y, int frame, int layer) {
  // The flip is taken off before wrapping and put back after it: of 10 frames, flipped frame 12
  // becomes flipped frame 2.
  const int shown = GetFlipFrame(Rem(GetRemoveFlipFrame(frame), GetMaxFrame()), IsFlipFrame(frame));
  const int first = layer == ALL_LAYERS ? 0 : layer, last = layer == ALL_LAYERS ? GetLayersNum() - 1 : layer;
  for (int index = first; index <= last; ++index) {
    if (const Sprite sprite = GetSprite(shown, index)) DrawSprite(g, x, y, GetImage(sprite.TexId), sprite);
  }
}
