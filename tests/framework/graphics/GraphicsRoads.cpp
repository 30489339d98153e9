/*
 * Brings the same drawing lambda to a target in four ways and returns the pixels. DrawThrough
 * turns design units into pixels, then either renders into an image and copies its pixels, or
 * opens a paint pass on the screen, where DrawOnScreen adds a local matrix or a block. Guards
 * inside DrawOnScreen end before the pass does, so a block is closed while its context is still
 * lent.
 */
#include "framework/graphics/GraphicsRoads.h"

#include <ostream>

#include "framework/app/screen/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/offscreen/Offscreen.h"

namespace {

Picture DrawInImage(float scale, int width, int height, const std::function<void(Graphics& g)>& draw) {
  Draw(width, height, [] {});  // opens a window
  const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
  Offscreen::Render(image, [&](Graphics& g, Offscreen& offscreen) {
    offscreen.Clear(Graphics::WHITE);
    g.Scale(scale);
    g.SetClipEnable(true);
    draw(g);
    return true;
  });
  const std::span<const std::uint8_t> pixels = image->GetTexture2D()->Pixels();
  engine::Pixmap picture(width, height);
  std::ranges::copy(pixels, picture.rgba.begin());
  return Picture(std::move(picture));
}

void DrawOnScreen(Road road, Graphics& g, const std::function<void(Graphics& g)>& draw) {
  if (road == Road::Batched) {
    const GLRenderGuard block(g, true);
    draw(g);
  } else if (road == Road::Turned) {
    const MatrixGuard matrix(g, Matrix());
    draw(g);
  } else {
    draw(g);
  }
}

}  // namespace

std::ostream& operator<<(std::ostream& out, Road road) {
  // In the order of the enum, which is the index; a new road needs its name at the same position.
  constexpr const char* NAMES[] = {"screen", "turned", "batched", "offscreen"};
  return out << NAMES[static_cast<int>(road)];
}

Picture DrawThrough(Road road, float scale, int width, int height, const std::function<void(Graphics& g)>& draw) {
  // Cuts the fraction: 40 units at 333 percent are 133 pixels.
  const auto pixels = [scale](int units) { return static_cast<int>(static_cast<float>(units) * scale / 100); };
  if (road == Road::Offscreen) return DrawInImage(scale, pixels(width), pixels(height), draw);
  return Draw(pixels(width), pixels(height), [&] {
    const PaintScope pass;
    pass.Get()->Scale(scale);
    DrawOnScreen(road, *pass.Get(), draw);
  });
}
