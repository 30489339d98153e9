/*
 * Fills an area with one layer of a frame, with a separate wrap mode for each direction. All
 * public functions end in DrawRectLayer, which nests two Cover calls: the outer one splits the
 * height, the inner one the width, and each pair of spans becomes one drawing call. The ratio
 * functions turn percentages into pixels first and then repeat the sprite.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/sprites/Seb.h"

using WrapModes = Seb::WrapModes;

namespace {

/// One direction of a piece of a fill: where it lies, and which part of the sprite it shows.
struct Span {
  float place, length;
  float source, sourceLength;
};

// In Ratio mode the wanted length is a percentage: 50 of a 32 pixel sprite gives 16. A -1 means
// the sprite's own length in every mode, and other negative values pass through to Cover, which
// draws nothing for them.
float LengthOf(float wanted, int own, WrapModes mode) {
  if (mode == WrapModes::Ratio && wanted >= 0) return static_cast<float>(own) * wanted / 100;
  return wanted == -1 ? static_cast<float>(own) : wanted;
}

/// Calls `draw` for each span that covers the length with sprites of the length `own`.
template <class Draw>
void Cover(float length, int own, WrapModes mode, const Draw& draw) {
  const auto whole = static_cast<float>(own), first = std::min(whole, length);
  // Besides empty areas this stops sprites of size 0, for which the Repeat loop would never
  // advance or end.
  if (!(first > 0)) return;
  switch (mode) {
    case WrapModes::Repeat:
      // The last tile is cut, not squeezed: 80 pixels with a sprite of 32 give tiles at 0, 32 and
      // 64, the last 16 long. Places are multiplied from the index, so that rounding errors don't
      // add up.
      for (int i = 0; static_cast<float>(i) * whole < length; ++i) {
        const float place = static_cast<float>(i) * whole, rest = std::min(whole, length - place);
        draw({place, rest, 0, rest});
      }
      break;
    case WrapModes::Magnify:
    case WrapModes::Ratio:
      // A shorter length cuts the sprite and a longer one stretches it: of 32 pixels, 20 show the
      // first 20 unscaled, while 80 show all 32 enlarged.
      draw({0, length, 0, first});
      break;
    case WrapModes::Scale:
      draw({0, length, 0, whole});
      break;
    case WrapModes::Clamp:
      draw({0, first, 0, first});
      // The last pixel is stretched over the rest: for 32 pixels in a length of 80, source pixel
      // 31 covers the remaining 48.
      if (first < length) draw({first, length - first, first - 1, 1});
      break;
  }
}

}  // namespace

void Seb::DrawRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int layer,
                        WrapModes horizontalWrap, WrapModes verticalWrap) {
  const Sprite sprite = GetSprite(frame, layer);
  const bool isFill = sprite.TexId == Sprite::TEXID_FRECT;
  const Ref<Image> image = GetImage(sprite.TexId);
  // A fill needs only its color, so a missing image stops the other sprites alone.
  if (!isFill && !image) return;

  const LocalCoordinationGuard place(g, x, y);
  if (isFill) g.SetColor(sprite.Color | Graphics::BLACK);
  const auto draw = [&](const Span& across, const Span& down) {
    constexpr float rounding = 0.001f;  // lengths that were computed fall a little short of whole pixels
    const float left = x + static_cast<float>(sprite.X) + across.place,
                top = y + static_cast<float>(sprite.Y) + down.place;
    if (isFill) return g.FillRect(left, top, across.length, down.length);
    g.DrawScaledImage(image, left, top, across.length, down.length, sprite.U + ToInt(across.source),
                      sprite.V + ToInt(down.source), ToInt(across.sourceLength + rounding),
                      ToInt(down.sourceLength + rounding));
  };
  Cover(LengthOf(height, sprite.H, verticalWrap), sprite.H, verticalWrap, [&](const Span& down) {
    Cover(LengthOf(width, sprite.W, horizontalWrap), sprite.W, horizontalWrap,
          [&](const Span& across) { draw(across, down); });
  });
}

void Seb::DrawRect(Graphics& g, float x, float y, float width, float height, int frame, WrapModes horizontalWrap,
                   WrapModes verticalWrap) {
  DrawRectLayer(g, x, y, width, height, frame, 0, horizontalWrap, verticalWrap);
}

void Seb::DrawRepeat(Graphics& g, float x, float y, int width, int height, int frame) {
  DrawRepeatLayer(g, x, y, width, height, frame, 0);
}

void Seb::DrawRepeatLayer(Graphics& g, float x, float y, int width, int height, int frame, int layer) {
  DrawRectLayer(g, x, y, static_cast<float>(width), static_cast<float>(height), frame, layer, WrapModes::Repeat,
                WrapModes::Repeat);
}

void Seb::DrawRatio(Graphics& g, float x, float y, float widthRatio, float heightRatio, int frame) {
  for (int layer = 0; layer < GetLayersNum(); ++layer) DrawRatioLayer(g, x, y, widthRatio, heightRatio, frame, layer);
}

void Seb::DrawRatioLayer(Graphics& g, float x, float y, float widthRatio, float heightRatio, int frame, int layer) {
  // Written as a negation so that NaN is turned away together with zero and negative ratios.
  if (!(widthRatio > 0 && heightRatio > 0)) return;
  // Measured per layer, so in DrawRatio each one grows from its own size. A bound 40 wide at 150
  // percent gives 60, which is filled with tiles and not stretched.
  const RectF own = GetBRect(frame, layer);
  const int width = ToInt(own.Width * widthRatio / 100), height = ToInt(own.Height * heightRatio / 100);
  DrawRepeatLayer(g, x, y, width, height, frame, layer);
}
