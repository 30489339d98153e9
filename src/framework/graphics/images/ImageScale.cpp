/*
 * Resizes pictures in two ways. Resize on an image cuts out a rectangle and picks one old pixel
 * for each new one, while ThreadedScale stretches a whole texture, optionally mixes neighbours,
 * and shares the rows among the cores. Both compute from a copy of the old pixels, taken before
 * the texture is replaced or resized.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/images/ImageAtlas.h"

// Pictures of another size.

using engine::Color;

namespace {

/// Where a new pixel lies between two old ones, in one direction.
struct Between {
  int first, second;
  float part;

  // From 4 pixels to 8, index 3 lies at 3 * 3 / 8 = 1.125 when bilinear: first 1, second 2, part
  // 0.125. Otherwise 3 * 4 / 8 picks pixel 1, and part 0 leaves it unmixed.
  Between(int index, int length, int oldLength, bool bilinear) {
    const float place = static_cast<float>(index) * static_cast<float>(oldLength - 1) / static_cast<float>(length);
    first = bilinear ? ToInt(place) : index * oldLength / length;
    // The last pixel has no successor and is mixed with itself.
    second = std::min(first + 1, oldLength - 1);
    part = bilinear ? place - static_cast<float>(first) : 0;
  }
};

/// The pixels of `texture` that show its rectangle `source` in the new size, the lowest row first.
std::vector<Color> PickPixels(const engine::Texture2D& texture, const Rect& source, int width, int height) {
  const int oldWidth = texture.Width(), oldHeight = texture.Height();
  const std::vector<Color> old = texture.Read(0, 0, oldWidth, oldHeight);
  std::vector<Color> picked;
  for (int row = 0; row < height; ++row) {
    // `source.Y` counts from the top but `row` from below. With an old height of 10, all of it as
    // source and a new height of 5, row 0 reads old row 0 and row 4 reads 10 - 10 * 1 / 5 = 8.
    // Outside the texture, the clamp repeats the edge.
    const int y = std::clamp(oldHeight - source.Y - source.Height * (height - row) / height, 0, oldHeight - 1);
    for (int column = 0; column < width; ++column) {
      const int x = std::clamp(source.X + column * source.Width / width, 0, oldWidth - 1);
      picked.push_back(old[std::size_t(y) * oldWidth + x]);
    }
  }
  return picked;
}

}  // namespace

void Image::Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight) {
  OnUiThread(*this, [=](Image& image) {
    if (image.atlasRegion_) throw InvalidOperationException("アトラス化されています");
    image.ChangePixels([&](const engine::Texture2D& texture) {
      std::vector<Color> pixels = PickPixels(texture, {srcX, srcY, srcWidth, srcHeight}, width, height);
      // The pixels must be picked before this, as `texture` is the one being replaced.
      image.ReplaceTexture(width, height, texture.GetFormat());
      image.SetNativePixels(0, 0, width, height, std::move(pixels));
      image.Apply();
    });
  });
}

void Image::Resize(float percent) {
  const auto scaled = [=](int length) { return ToInt(static_cast<float>(length) * percent / 100); };
  Resize(scaled(width_), scaled(height_));
}

void Image::Resize(engine::Texture2D& texture, int width, int height, engine::Filter filter) {
  ThreadedScale(texture, width, height, filter != engine::Filter::Point);
}

void Image::ThreadedScale(engine::Texture2D& texture, int width, int height, bool useBilinear) {
  // Also keeps Between from dividing by a length of 0.
  if (width < 1 || height < 1) throw ArgumentOutOfRangeException("a picture without pixels");
  const int oldWidth = texture.Width(), oldHeight = texture.Height();
  const std::vector<Color> old = texture.Read(0, 0, oldWidth, oldHeight);
  const auto mixInRow = [&](int row, const Between& x) {
    const Color* const pixels = &old[std::size_t(row) * oldWidth];
    return ColorLerpUnclamped(pixels[x.first], pixels[x.second], x.part);
  };
  std::vector<Color> scaled(std::size_t(width) * height);
  // Each call writes only its own row of `scaled` and otherwise reads, so the threads need no
  // lock.
  ForEachOnAllCores(std::size_t(height), [&](std::size_t row) {
    const Between y(static_cast<int>(row), height, oldHeight, useBilinear);
    for (int column = 0; column < width; ++column) {
      const Between x(column, width, oldWidth, useBilinear);
      scaled[row * width + column] = ColorLerpUnclamped(mixInRow(y.first, x), mixInRow(y.second, x), y.part);
    }
  });
  texture.Resize(width, height);
  texture.Write(0, 0, width, height, scaled);
  texture.Apply();
}

// Values outside 0 to 1 go beyond the two colours: from 0 to 1 at 1.5 gives 1.5.
Color Image::ColorLerpUnclamped(Color from, Color to, float value) {
  const auto mix = [=](float a, float b) { return a + (b - a) * value; };
  return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}
