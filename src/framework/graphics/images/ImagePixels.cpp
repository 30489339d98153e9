/*
 * Reads and writes pixels in coordinates that count from the top, and converts them to the
 * texture's order. Reads go through FindPixels, which also finds the block of an image packed into
 * an atlas. Writes go through ChangePixels, which works on the image's own texture and does
 * nothing without one. A fade set by SetAlpha is baked into the texture, so ChangePixels lifts it
 * for the time of a change and `ownAlpha_` keeps the unfaded values. The setters that take a
 * caller's pixels call SetNativePixels first and Apply after it.
 */
#include <algorithm>

#include "base/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/Image.h"
#include "framework/graphics/images/ImageAtlas.h"

// Pixels as callers see them, the top row first. Textures have their lowest row first.

using engine::Color;

namespace {

/// By the alpha bytes of a block, whose y counts from the lower edge. Next to nothing counts as clear.
int FindAlphaType(const engine::Texture2D& texture, const Rect& block) {
  if (!texture.HasAlpha()) return Image::ALPHATYPE_OPAQUE;
  int clear = 0, solid = 0;
  for (int row = block.Y; row < block.Bottom(); ++row) {
    // A pixel takes four bytes with alpha last, hence the + 3 here and the steps of 4 below.
    const std::uint8_t* alpha = &texture.Pixels()[(std::size_t(row) * texture.Width() + block.X) * 4 + 3];
    for (int column = 0; column < block.Width; ++column) {
      clear += alpha[column * 4] < 3;
      solid += alpha[column * 4] == 255;
    }
  }
  // Whatever is neither clear nor solid is translucent. Of 4 pixels with 1 clear and 2 solid, one
  // is left over, which gives OPATRANS; without a solid one it would be TRANSPARENT. If none is
  // left over, a single clear pixel is enough for ALPHATEST.
  const bool translucent = clear + solid < block.Width * block.Height;
  if (translucent) return solid == 0 ? Image::ALPHATYPE_TRANSPARENT : Image::ALPHATYPE_OPATRANS;
  return clear == 0 ? Image::ALPHATYPE_OPAQUE : Image::ALPHATYPE_ALPHATEST;
}

/// The part between 0 and the end.
void Clamp(int& position, int& length, int end) {
  // The end is computed from the old position, so this comes before the position changes. Position
  // -3 with length 10 and end 5 gives last 5, position 0 and length 5. A part wholly outside ends
  // with length 0. The 64-bit sum can't overflow.
  const int last = static_cast<int>(std::clamp<std::int64_t>(std::int64_t(position) + length, 0, end));
  position = std::clamp(position, 0, end);
  length = last - position;
}

/// The pixels of a rectangle in a caller's list.
template <class Pixel>
std::span<Pixel> Block(std::span<Pixel> pixels, int off, int width, int height) {
  // Counted in 64 bits, so that a huge width and height can't wrap around and pass the check.
  const std::int64_t count = std::int64_t(width) * height;
  if (off < 0 || width < 0 || height < 0 || off + count > std::ssize(pixels)) throw ArgumentException("too few pixels");
  return pixels.subspan(static_cast<std::size_t>(off), static_cast<std::size_t>(count));
}

/// Each pixel converted, and the rows in the opposite order.
template <class Pixel, class Convert>
auto TurnOver(std::span<const Pixel> pixels, int width, Convert convert) {
  std::vector<std::decay_t<std::invoke_result_t<Convert, Pixel>>> turned(pixels.size());
  auto to = turned.end();
  // Needs whole rows, that is, a size divisible by `width`. The target walks back from the end
  // while the source walks forward: {a, b, c, d} with width 2 becomes {c, d, a, b}. An empty list
  // never enters the loop.
  for (auto row = pixels.begin(); row != pixels.end(); row += width)
    std::transform(row, row + width, to -= width, convert);
  return turned;
}

}  // namespace

// Alpha

int Image::GetAlphaType() {
  // A fade decides before the cached type, which describes the unfaded picture: at 0 every pixel
  // is clear, and below 255 none is solid.
  if (alpha_ == 0) return ALPHATYPE_ALPHATEST;
  if (alpha_ < 255) return ALPHATYPE_TRANSPARENT;
  if (alphaType_ != ALPHATYPE_UNKNOWN) return alphaType_;
  return OnUiThread(*this, [](Image& image) {
    const bool isReadable = image.GetAtlasRegion() || dynamic_cast<const engine::Texture2D*>(image.image_.get());
    // This answer is not stored in `alphaType_`, so the next call looks again.
    if (!isReadable) return ALPHATYPE_OPAQUE;  // for now
    const auto [texture, block] = image.FindPixels();
    return image.alphaType_ = FindAlphaType(*texture, block);
  });
}

void Image::SetAlpha(int alpha) {
  OnUiThread(*this, [alpha = std::clamp(alpha, 0, 255)](Image& image) {
    if (alpha != image.alpha_ && image.GetTexture2D()) image.ApplyAlpha(alpha);
  });
}

void Image::ApplyAlpha(int alpha) {
  engine::Texture2D& texture = *GetTexture2D();
  const std::span<std::uint8_t> rgba = texture.ChangePixels();
  if (ownAlpha_.empty()) {
    // Taken only on the first fade. Later fades start from these values and not from faded ones,
    // so they don't add up: an own alpha of 200 faded to 128 gives 200 * 128 / 255 = 100, and a
    // return to 255 gives 200 again.
    for (std::size_t i = 3; i < rgba.size(); i += 4) ownAlpha_.push_back(rgba[i]);
  }
  for (std::size_t i = 0; i < ownAlpha_.size(); ++i) {
    rgba[i * 4 + 3] = static_cast<std::uint8_t>(ownAlpha_[i] * alpha / 255);
  }
  texture.Apply();
  // At 255 the texture holds its own alpha again. Dropping the copy makes the next fade take a new
  // one, which includes pixels changed in between.
  if (alpha == 255) ownAlpha_.clear();
  alpha_ = alpha;
}

// Reading

Image::Pixels Image::FindPixels() const {
  const AtlasRegion* region = GetAtlasRegion();
  engine::Texture2D* const texture = region ? region->Page()->GetTexture2D() : GetTexture2D();
  if (!texture) return {};
  Rect block = region ? region->place : Rect(0, 0, texture->Width(), texture->Height());
  // Turns the top edge into the lowest row: in a texture 100 high, a block at Y 10 with height 20
  // ends at 30 and gets Y 70.
  block.Y = texture->Height() - block.Bottom();
  return {texture, block};
}

std::vector<Color> Image::GetNativePixels(int x, int y, int width, int height) const {
  return OnUiThread(*this, [=](const Image& image) {
    const auto [texture, block] = image.FindPixels();
    // `y` counts down from the block's upper edge. For a block from 70 to 90, y 0 and height 5
    // start the read at row 85, which gives the top five rows.
    return texture ? texture->Read(block.X + x, block.Bottom() - y - height, width, height) : std::vector<Color>();
  });
}

std::vector<Color> Image::GetPixels(int x, int y, int width, int height) const {
  return TurnOver<Color>(GetNativePixels(x, y, width, height), width, std::identity());
}

std::vector<int> Image::GetARGBPixels(int x, int y, int width, int height) const {
  return TurnOver<Color>(GetNativePixels(x, y, width, height), width, Graphics::ColorToArgb);
}

std::vector<int> Image::GetRGBPixels(int x, int y, int width, int height) const {
  return TurnOver<Color>(GetNativePixels(x, y, width, height), width, Graphics::ColorToRgb);
}

void Image::GetPixels(int x, int y, int width, int height, std::span<Color> pixels, int off) const {
  // Without a texture the list read is empty, and the caller's pixels stay as they are.
  std::ranges::copy(GetPixels(x, y, width, height), Block(pixels, off, width, height).begin());
}

void Image::GetARGBPixels(int x, int y, int width, int height, std::span<int> pixels, int off) const {
  std::ranges::copy(GetARGBPixels(x, y, width, height), Block(pixels, off, width, height).begin());
}

void Image::GetRGBPixels(int x, int y, int width, int height, std::span<int> pixels, int off) const {
  std::ranges::copy(GetRGBPixels(x, y, width, height), Block(pixels, off, width, height).begin());
}

Color Image::GetPixel(int x, int y) const {
  const std::vector<Color> pixels = GetNativePixels(x, y, 1, 1);
  return pixels.empty() ? Color() : pixels.front();
}

int Image::GetARGBPixel(int x, int y) const { return Graphics::ColorToArgb(GetPixel(x, y)); }

int Image::GetRGBPixel(int x, int y) const { return Graphics::ColorToRgb(GetPixel(x, y)); }

Color Image::GetPixelBilinear(float x, float y) const {
  return OnUiThread(*this, [=](const Image& image) {
    const auto [texture, block] = image.FindPixels();
    if (!texture) return Color();
    // At whole numbers lies the middle of a pixel, which is read unmixed.
    return texture->Sample((static_cast<float>(block.X) + x + 0.5f) / static_cast<float>(texture->Width()),
                           (static_cast<float>(block.Bottom()) - y - 0.5f) / static_cast<float>(texture->Height()));
  });
}

int Image::GetARGBPixelBilinear(float x, float y) const { return Graphics::ColorToArgb(GetPixelBilinear(x, y)); }

int Image::GetRGBPixelBilinear(float x, float y) const { return Graphics::ColorToRgb(GetPixelBilinear(x, y)); }

// Writing

void Image::ChangePixels(const std::function<void(engine::Texture2D&)>& change) {
  if (!GetTexture2D()) return;
  // Remembered here because ApplyAlpha(255) overwrites `alpha_`.
  const int alpha = alpha_;
  if (alpha < 255) ApplyAlpha(255);
  // Runs on leaving the function, also when `change` throws. ApplyAlpha asks for the texture anew,
  // so it fades the new one if `change` has replaced it.
  const Finally fade([&] {
    if (alpha < 255) ApplyAlpha(alpha);
  });
  alphaType_ = ALPHATYPE_UNKNOWN;
  change(*GetTexture2D());
}

// Expects the lowest row first, while `x` and `y` name the upper left corner as seen by callers.
void Image::SetNativePixels(int x, int y, int width, int height, std::vector<Color> pixels) {
  OnUiThread(*this, [=, pixels = std::move(pixels)](Image& image) {
    image.ChangePixels(
        [&](engine::Texture2D& texture) { texture.Write(x, texture.Height() - y - height, width, height, pixels); });
  });
}

void Image::Apply() {
  OnUiThread(*this, [](Image& image) { image.ChangePixels(&engine::Texture2D::Apply); });
}

void Image::SetPixels(int x, int y, int width, int height, std::span<const Color> pixels, int off) {
  SetNativePixels(x, y, width, height, TurnOver(Block(pixels, off, width, height), width, std::identity()));
  Apply();
}

void Image::SetARGBPixels(int x, int y, int width, int height, std::span<const int> pixels, int off) {
  SetNativePixels(x, y, width, height, TurnOver(Block(pixels, off, width, height), width, Graphics::ArgbToColor));
  Apply();
}

void Image::SetRGBPixels(int x, int y, int width, int height, std::span<const int> pixels, int off) {
  SetNativePixels(x, y, width, height, TurnOver(Block(pixels, off, width, height), width, Graphics::RgbToColor));
  Apply();
}

void Image::Clear(int x, int y, int width, int height, int color) {
  // Clipped first, so a rectangle that sticks out clears only its part inside the image. With a
  // single colour, the order of the rows doesn't matter.
  Clamp(x, width, width_);
  Clamp(y, height, height_);
  if (width < 1 || height < 1) return;
  SetNativePixels(x, y, width, height, std::vector(std::size_t(width) * height, Graphics::ArgbToColor(color)));
  Apply();
}

void Image::EraseColor(int r, int g, int b, int a) { EraseColor(Graphics::GetColorOfRGB(r, g, b, a)); }

void Image::ReplaceTexture(int width, int height, engine::Format format) {
  // Read before SetTexture, which puts another texture in place of the one that has the filter.
  const engine::Filter filter = image_->GetFilter();
  SetTexture(std::make_shared<engine::Texture2D>(width, height, format));
  image_->SetFilter(filter);
}

void Image::SetTransparentEnabled(bool enabled) {
  OnUiThread(*this, [=](Image& image) {
    image.ChangePixels([&](const engine::Texture2D& texture) {
      std::vector<int> pixels = image.GetARGBPixels(0, 0, image.width_, image.height_);
      for (int& pixel : pixels) {
        // The mask leaves alpha out of the comparison: 0xFF00FF00 matches a transparent colour of
        // 0x0000FF00 and becomes 0x0000FF00, with alpha 0.
        if (enabled && ((pixel ^ image.transparentColor_) & 0xFFFFFF) == 0) pixel &= 0xFFFFFF;
      }
      const engine::Format format = enabled ? engine::Format::ARGB32 : engine::Format::RGB24;
      // The pixels were copied out above, since the new texture doesn't contain them. `texture`
      // still means the old one and is not used after this.
      if (texture.HasAlpha() != enabled) image.ReplaceTexture(image.width_, image.height_, format);
      image.SetARGBPixels(0, 0, image.width_, image.height_, pixels);
    });
  });
}
