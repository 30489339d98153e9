/*
 * Paints the bodies of windows, buttons, fields and balloons as stacks of rounded boxes. Each of
 * the public functions describes its shape as layers from back to front, relative to the shape's
 * own corner, and hands them to Draw. Render works the stack out in software, pixel by pixel, and
 * Draw keeps the resulting texture in a map whose key is the list of layers. So a shape that only
 * moves needs no new picture, while a new size, colour or pressed state is rendered once more.
 */
#include "engine/gui/Panels.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <span>
#include <vector>

#include "engine/gui/Gui.h"
#include "engine/render/Texture.h"

namespace engine::gui {

namespace {

/// A rounded box, its colour running from top to bottom.
struct Layer {
  Rect box;
  float topRadius, bottomRadius;
  Color top, bottom;

  // Lets a list of layers be the key of the picture map. A field missing in Values would let two
  // different shapes share one texture.
  auto operator<=>(const Layer& other) const { return Values() <=> other.Values(); }
  std::array<float, 14> Values() const {
    return {box.x, box.y, box.width, box.height, topRadius, bottomRadius, top.r,
            top.g, top.b, top.a,     bottom.r,   bottom.g,  bottom.b,     bottom.a};
  }
};

// The shift binds tighter than the mask, so 0x2a5c43 gives 42, 92 and 67, each divided by 255.
constexpr Color Rgb(int value, float alpha = 1) {
  return {(value >> 16) / 255.0f, (value >> 8 & 255) / 255.0f, (value & 255) / 255.0f, alpha};
}

Color Mix(Color a, Color b, float part) {
  const auto mix = [&](float from, float to) { return from + (to - from) * part; };
  return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

Color Lighter(Color color, float part) { return Mix(color, {1, 1, 1, color.a}, part); }
Color Darker(Color color, float part) { return Mix(color, {0, 0, 0, color.a}, part); }

Rect Inset(const Rect& box, float by) { return {box.x + by, box.y + by, box.width - 2 * by, box.height - 2 * by}; }

/// How much of the pixel around x, y lies in the layer.
float Coverage(const Layer& layer, float x, float y) {
  const float halfWidth = layer.box.width / 2, halfHeight = layer.box.height / 2;
  const float fromMiddle = y - layer.box.y - halfHeight;
  // The upper and the lower half have their own radius, held to half of the width and height so
  // that corners can't overlap.
  const float radius = std::min({fromMiddle < 0 ? layer.topRadius : layer.bottomRadius, halfWidth, halfHeight});
  const float dx = std::abs(x - layer.box.x - halfWidth) - halfWidth + radius;
  const float dy = std::abs(fromMiddle) - halfHeight + radius;
  // Signed distance from the outline, negative inside. Turned round and shifted by half a pixel,
  // it is the covered part: with a straight edge at 10.25, the pixel centred on 10.5 lies 0.25
  // outside and gets 0.25, one centred on the edge gets 0.5.
  const float outside = std::hypot(std::max(dx, 0.0f), std::max(dy, 0.0f)) + std::min(std::max(dx, dy), 0.0f) - radius;
  return std::clamp(0.5f - outside, 0.0f, 1.0f);
}

// Colours aren't multiplied by their alpha, so the sum is divided by the resulting alpha. Red of
// alpha 0.25 over the empty start of Render stays full red at 0.25 instead of turning dark. Two
// fully transparent colours return early, as they would divide by zero.
Color Over(Color above, Color below) {
  const float rest = below.a * (1 - above.a), alpha = above.a + rest;
  if (alpha == 0) return below;
  const auto mix = [&](float a, float b) { return (a * above.a + b * rest) / alpha; };
  return {mix(above.r, below.r), mix(above.g, below.g), mix(above.b, below.b), alpha};
}

std::uint8_t ToByte(float value) { return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); }

Pixmap Render(int width, int height, std::span<const Layer> layers) {
  Pixmap picture(width, height);
  for (int y = 0; y < height; ++y) {
    // Rows lie in the pixmap from bottom to top: with height 3, y = 0 is written to row 2, the
    // last one.
    std::uint8_t* pixel = picture.rgba.data() + static_cast<std::size_t>(height - 1 - y) * width * 4;
    for (int x = 0; x < width; ++x) {
      Color color{0, 0, 0, 0};
      for (const Layer& layer : layers) {
        const float centerY = y + 0.5f;
        const float coverage = Coverage(layer, x + 0.5f, centerY);
        if (coverage == 0) continue;
        // In a partly covered pixel the centre may lie just outside the box, so the part can leave
        // 0 to 1 slightly; ToByte clamps the outcome.
        Color paint = Mix(layer.top, layer.bottom, (centerY - layer.box.y) / layer.box.height);
        paint.a *= coverage;
        color = Over(paint, color);
      }
      for (const float value : {color.r, color.g, color.b, color.a}) *pixel++ = ToByte(value);
    }
  }
  return picture;
}

/// Draws the layers at x, y. Their picture is made once for each form and size.
void Draw(float x, float y, float width, float height, const std::vector<Layer>& layers) {
  constexpr std::size_t MOST_PICTURES = 64;
  // The map itself is never destroyed, so no texture is freed during static destruction.
  static auto& pictures = *new std::map<std::vector<Layer>, std::unique_ptr<Texture2D>>;
  // Emptied as a whole once it holds 65 pictures, and before the reference below is taken, which
  // clearing would leave dangling.
  if (pictures.size() > MOST_PICTURES) pictures.clear();

  const int pixelWidth = static_cast<int>(std::ceil(width)), pixelHeight = static_cast<int>(std::ceil(height));
  if (pixelWidth <= 0 || pixelHeight <= 0) return;
  // The key holds no pixel size, so the layers must determine it; the callers here build them from
  // the size they pass.
  std::unique_ptr<Texture2D>& picture = pictures[layers];
  if (!picture) picture = std::make_unique<Texture2D>(Render(pixelWidth, pixelHeight, layers));
  const Rect place{std::round(x), std::round(y), static_cast<float>(pixelWidth), static_cast<float>(pixelHeight)};
  DrawTexture(place, *picture);
}

}  // namespace

void DrawWindow(const Rect& box, float titleHeight, float scale) {
  constexpr Color FRAME = Rgb(0x2a5c43), RING = Rgb(0x6ad9ca), PAPER = Rgb(0xfdfefa), SHADOW = Rgb(0x12382a, 0.25f);
  constexpr Color TITLE_TOP = Rgb(0x4a7f6a), TITLE_BOTTOM = Rgb(0x2c5544);
  const Rect whole{0, 0, box.width, box.height};
  const Rect inner = Inset(whole, 3 * scale);
  const Rect title{inner.x, inner.y, inner.width, titleHeight};
  const Rect shadow{scale, 2 * scale, box.width, box.height};
  // Of the frame, 1.2 design pixels stay visible at the edge, then the ring up to 3, where the
  // paper begins.
  std::vector<Layer> layers{{shadow, 7 * scale, 7 * scale, SHADOW, SHADOW},
                            {whole, 7 * scale, 7 * scale, FRAME, FRAME},
                            {Inset(whole, 1.2f * scale), 6 * scale, 6 * scale, RING, RING},
                            {inner, 4.5f * scale, 4.5f * scale, PAPER, PAPER}};
  // The upper radius equals that of the paper below it, so the corners match; the lower edge is
  // straight.
  if (titleHeight > 0) layers.push_back({title, 4.5f * scale, 0, TITLE_TOP, TITLE_BOTTOM});
  // The shadow is shifted by one design pixel to the right and two down, so the picture must be
  // that much larger or it would be cut off.
  Draw(box.x, box.y, box.width + scale, box.height + 2 * scale, layers);
}

void DrawButton(const Rect& box, Color color, bool pressed, float scale) {
  const float depth = 1.5f * scale, radius = 5 * scale;
  // A pressed face sinks by 70% of the depth while the foot stays. At scale 2 the foot shows 3
  // pixels below a raised face and 0.9 below a pressed one.
  const float top = pressed ? depth * 0.7f : 0;
  const Rect face{0, top, box.width, box.height - depth};
  const Rect inside = Inset(face, scale);
  const Rect gloss{3 * scale, top + 2 * scale, box.width - 6 * scale, std::min(5 * scale, face.height * 0.35f)};
  const Color outline = Darker(color, 0.45f), foot = Darker(color, 0.55f);
  const Color shine{1, 1, 1, 0.45f * std::max({color.r, color.g, color.b})};  // a dark button has a bright label
  Draw(box.x, box.y, box.width, box.height,
       {{{0, depth, box.width, box.height - depth}, radius, radius, foot, foot},
        {face, radius, radius, outline, outline},
        {inside, 4 * scale, 4 * scale, Lighter(color, 0.3f), Darker(color, 0.12f)},
        {gloss, 2.5f * scale, 2.5f * scale, shine, shine}});
}

void DrawField(const Rect& box, Color color, bool focused, float scale) {
  const Color outline = focused ? Rgb(0x57b0f8) : Rgb(0x9fb4ae);
  const Rect whole{0, 0, box.width, box.height};
  Draw(box.x, box.y, box.width, box.height,
       {{whole, 3 * scale, 3 * scale, outline, outline},
        {Inset(whole, (focused ? 1.2f : 0.8f) * scale), 2.2f * scale, 2.2f * scale, color, color}});
}

void DrawBalloon(const Rect& box, float scale) {
  constexpr Color OUTLINE = Rgb(0x5a463a), PAPER = Rgb(0xfffdf4);
  const Rect whole{0, 0, box.width, box.height};
  Draw(box.x, box.y, box.width, box.height,
       {{whole, 6 * scale, 6 * scale, OUTLINE, OUTLINE},
        {Inset(whole, 1.1f * scale), 5 * scale, 5 * scale, PAPER, PAPER}});
}

}  // namespace engine::gui
