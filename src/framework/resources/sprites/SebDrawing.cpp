/*
 * Draws a frame of a sprite animation, one layer or all of them, with images from its own set, a
 * given list or custom ones. The Draw overloads settle the frame and the way images are found,
 * DrawLayers fetches the sprites in rising layer order, and DrawSprite sets up position and
 * blending before a shape or a picture is drawn. Functions that draw currentFrame_ call
 * PushThisFrameRender first, as that may set the frame back to 0. DrawAnchor works out an offset
 * from the bounds of the frame and uses it in place of offset_.
 */
#include <optional>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"

namespace {

/// Where a picture is drawn, and how far the animation is moved from there.
struct Place {
  float x, y;
  std::array<float, 2> offset;
};

/// The sprite's own blending, under that of the context.
std::optional<RenderMode> BlendOf(const Graphics& g, const Sprite& sprite) {
  constexpr int full = 255;
  int strength = sprite.Color >> 24 & full;
  if (g.GetRenderModeOperator() == Graphics::OP_REPL) strength = strength * g.GetRenderModeSrcRatio() / full;
  switch (sprite.Blend) {
    case Sprite::BLEND_ALPHA:
      return {{Graphics::OP_ADD, strength, full - strength}};
    case Sprite::BLEND_ADD:
      return {{Graphics::OP_ADD, strength, full}};
    case Sprite::BLEND_SUB:
      return {{Graphics::OP_SUB, strength, full}};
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

void DrawPicture(Graphics& g, float x, float y, const Sprite& sprite, const Ref<Image>& image) {
  const int flip = (sprite.ReverseU ? Graphics::FLIP_HORIZONTAL : 0) | (sprite.ReverseV ? Graphics::FLIP_VERTICAL : 0);
  if (flip == Graphics::FLIP_NONE) return g.DrawImage(image, x, y, sprite.U, sprite.V, sprite.W, sprite.H);
  // Set up before the mode changes, so that the flip also ends when drawing throws. It goes back
  // to FLIP_NONE, not to a mode that was set earlier.
  const Finally unflip([&g] { g.SetFlipMode(Graphics::FLIP_NONE); });
  g.SetFlipMode(flip);
  g.DrawImage(image, x, y, sprite.U, sprite.V, sprite.W, sprite.H);
}

/// `findImage` gives the image of a texture id.
template <class FindImage>
void DrawSprite(Graphics& g, const Place& place, const Sprite& sprite, const FindImage& findImage) {
  // Marks and empty sprites end here, so `findImage` is never asked for a negative id.
  if (!sprite.IsDrawn()) return;
  float x = place.x, y = place.y;
  const float left = place.offset[0] + static_cast<float>(sprite.X),
              top = place.offset[1] + static_cast<float>(sprite.Y);
  // Both guards live in optionals outside of their branches, because they must last until the
  // drawing below is done.
  std::optional<MatrixGuard> matrix;
  // With a local matrix the shift goes into the matrix and x, y stay at the place; else it is
  // added to them. For a place at 100, an offset of 5 and a sprite at -16, that is 100 under a
  // shift of -11, or 89 directly.
  if (g.CheckLocalMatrix()) {
    matrix.emplace(g, Matrix::Translate(left, top));
  } else {
    x += left;
    y += top;
  }
  std::optional<RenderModeGuard> mode;
  if (const auto blend = BlendOf(g, sprite)) mode.emplace(g, blend->op, blend->srcRatio, blend->dstRatio);
  if (sprite.IsShape()) {
    DrawShape(g, x, y, sprite);
  } else {
    DrawPicture(g, x, y, sprite, findImage(sprite.TexId));
  }
}

template <class FindImage>
void DrawLayers(Graphics& g, Seb& seb, const Place& place, int frame, int layer, const FindImage& findImage) {
  if (layer != Seb::ALL_LAYERS) return DrawSprite(g, place, seb.GetSprite(frame, layer), findImage);
  for (int i = 0; i < seb.GetLayersNum(); ++i) DrawSprite(g, place, seb.GetSprite(frame, i), findImage);
}

void DrawLayers(Graphics& g, Seb& seb, const Place& place, int frame, int layer) {
  DrawLayers(g, seb, place, frame, layer, [&seb](int texId) {
    // A custom image may have a number beyond those of the set.
    const ResourceManager* const set = seb.GetManager();
    // Here a custom image counts only for ids behind the end of the set, so it can't replace one
    // of the set's own. FindImage, in contrast, prefers custom images for any id.
    const bool isExtra = set && texId >= set->img.Length() && set->CustomImages.contains(texId);
    return isExtra ? set->CustomImages.at(texId) : seb.GetImage(texId);
  });
}

// The flip mark is taken off before the remainder and put back after it, as it would distort the
// result. Of 8 frames, 10 becomes 2 and keeps its mark.
int Wrapped(const Seb& seb, int frame) {
  return Seb::GetFlipFrame(Rem(Seb::GetRemoveFlipFrame(frame), seb.GetMaxFrame()), Seb::IsFlipFrame(frame));
}

}  // namespace

void Seb::Draw(Graphics& g, float x, float y) {
  PushThisFrameRender();
  DrawLayers(g, *this, {x, y, offset_}, currentFrame_, ALL_LAYERS);
}

void Seb::Draw(Graphics& g, float x, float y, int frame, int layer) {
  DrawLayers(g, *this, {x, y, offset_}, Wrapped(*this, frame), layer);
}

void Seb::Draw(Graphics& g, float x, float y, const Images& images, int layer, const CustomImages* custom) {
  PushThisFrameRender();
  DrawFrame(g, x, y, images, currentFrame_, layer, custom);
}

// The frame is used as given, without the wrapping that Draw with a frame number does, so callers
// must pass one that GetSprite accepts.
void Seb::DrawFrame(Graphics& g, float x, float y, const Images& images, int frame, int layer,
                    const CustomImages* custom) {
  DrawLayers(g, *this, {x, y, offset_}, frame, layer, [&](int texId) { return FindImage(images, custom, texId); });
}

// Neither reads nor registers the current frame: the caller brings the sprite, and only offset_ is
// taken from the animation.
void Seb::Draw(Graphics& g, float x, float y, const Images& images, const Sprite& sprite,
               const CustomImages* custom) const {
  DrawSprite(g, {x, y, offset_}, sprite, [&](int texId) { return FindImage(images, custom, texId); });
}

Ref<Image> Seb::FindImage(const Images& images, const CustomImages* custom, int texId) const {
  return custom && custom->contains(texId) ? custom->at(texId) : GetImage(images, texId);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int anchor) {
  PushThisFrameRender();
  DrawAnchor(g, x, y, currentFrame_, anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int frame, int anchor) {
  DrawAnchor(g, x, y, frame, ALL_LAYERS, anchor);
}

// The frame is wrapped first, so that the one measured is the one drawn. The anchor position is
// computed from 0, 0 and passed as the offset, which lets DrawSprite put it into a local matrix as
// well. Even a single layer is placed by the bounds of the whole frame.
void Seb::DrawAnchor(Graphics& g, float x, float y, int frame, int layer, int anchor) {
  const int shown = Wrapped(*this, frame);
  ClearOffset();
  DrawLayers(g, *this, {x, y, GetAnchorPosition(0, 0, shown, anchor)}, shown, layer);
}

std::array<float, 2> Seb::GetAnchorPosition(float x, float y, int frame, int anchor) const {
  constexpr int horizontal = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT;
  constexpr int vertical = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;
  const RectF bound = GetBRect(frame);
  // Only a direction with an anchor flag is freed from the bound's own position; the other keeps
  // the sprite's origin. A bound that starts at -10 moves x from 0 to 10, so its left edge comes
  // to lie at 0.
  if (anchor & horizontal) x -= bound.X;
  if (anchor & vertical) y -= bound.Y;
  return Graphics::GetAnchorPositionF(x, y, bound.Width, bound.Height, anchor);
}
