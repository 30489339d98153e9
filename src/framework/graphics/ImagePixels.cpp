/*
 * Reads and changes an image's pixels and keeps its alpha state in step. Reading goes through
 * FindPixels, so it works on an atlas page as well as on the image's own texture; writing ends in
 * SetPixels, which knows only the own texture. Work on textures is passed to the UI thread, where
 * helpers such as ApplyAlpha and SetPixels expect to run. SetPixels and Apply set alphaType_ back
 * to unknown, so that it is found anew when next asked for.
 */
#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/Image.h"
#include "framework/graphics/ImageAtlas.h"

// Pixels as callers see them: ARGB, the top row first. Textures have their lowest row first.

namespace {

/// By the alpha bytes of all pixels. Next to nothing counts as clear.
int FindAlphaType(std::span<const std::uint8_t> rgba) {
  std::size_t clear = 0, solid = 0;
  for (std::size_t i = 3; i < rgba.size(); i += 4) {
    clear += rgba[i] < 3;
    solid += rgba[i] == 255;
  }
  // Alphas of 0, 255, 255 and 128 count 1 clear and 2 solid, 3 of 4, so something is translucent;
  // the solid ones make it ALPHATYPE_OPATRANS.
  const bool translucent = clear + solid < rgba.size() / 4;
  if (translucent) return solid == 0 ? Image::ALPHATYPE_TRANSPARENT : Image::ALPHATYPE_OPATRANS;
  return clear == 0 ? Image::ALPHATYPE_OPAQUE : Image::ALPHATYPE_ALPHATEST;
}

/// The part between 0 and the end.
void Clamp(int& position, int& length, int end) {
  // Position -5 and length 20 with end 10 become 0 and 10. The sum is made in 64 bits so that
  // large values don't overflow.
  const int last = static_cast<int>(std::clamp<std::int64_t>(std::int64_t(position) + length, 0, end));
  position = std::clamp(position, 0, end);
  length = last - position;
}

}  // namespace

int Image::GetAlphaType() {
  // Found once and kept. Without a texture of its own the image can't be examined and the type
  // stays unknown, which counts as opaque below.
  if (alphaType_ == ALPHATYPE_UNKNOWN) {
    OnUiThread(*this, [](Image& image) {
      const auto texture = dynamic_cast<const engine::Texture2D*>(image.image_.get());
      if (texture) image.alphaType_ = FindAlphaType(texture->Pixels());
    });
  }
  // The alpha set for the whole image overrules what its pixels say.
  if (alpha_ == 0) return ALPHATYPE_ALPHATEST;
  if (alpha_ < 255) return ALPHATYPE_TRANSPARENT;
  return alphaType_ == ALPHATYPE_UNKNOWN ? ALPHATYPE_OPAQUE : alphaType_;
}

void Image::SetAlpha(int alpha) {
  OnUiThread(*this, [=](Image& image) {
    if (image.GetTexture2D()) image.ApplyAlpha(std::clamp(alpha, 0, 255));
  });
}

void Image::ApplyAlpha(int alpha) {
  engine::Texture2D& texture = *GetTexture2D();
  const std::span<std::uint8_t> rgba = texture.ChangePixels();
  // Each change starts from the pixels' own alpha, so that rounding doesn't add up: 200 at 128
  // gives 100, and back at 255 gives 200 again. Empty means that the texture itself holds the own
  // values.
  if (ownAlpha_.empty()) {
    for (std::size_t i = 3; i < rgba.size(); i += 4) ownAlpha_.push_back(rgba[i]);
  }
  for (std::size_t i = 0; i < ownAlpha_.size(); ++i) {
    rgba[i * 4 + 3] = static_cast<std::uint8_t>(ownAlpha_[i] * alpha / 255);
  }
  texture.Apply();
  if (alpha == 255) ownAlpha_.clear();
  alpha_ = alpha;
}

Image::Pixels Image::FindPixels() const {
  const AtlasRegion* region = GetAtlasRegion();
  if (region) return {region->Page()->GetTexture2D(), region->place.X, region->place.Y};
  return {GetTexture2D(), 0, 0};
}

int Image::GetARGBPixel(int x, int y) const { return GetARGBPixels(x, y, 1, 1).front(); }

int Image::GetARGBPixelBilinear(float x, float y) const {
  return OnUiThread(*this, [=](const Image& image) {
    const Pixels pixels = image.FindPixels();
    if (!pixels.texture) return Graphics::WHITE;
    const float width = static_cast<float>(pixels.texture->Width());
    const float height = static_cast<float>(pixels.texture->Height());
    const float u = (static_cast<float>(pixels.x) + x) / width;
    // Turns y round, as v counts from the lowest row: on a page 512 high, y 0 of an image at 10
    // gives 501 / 512.
    const float v = (height - 1 - static_cast<float>(pixels.y) - y) / height;
    return Graphics::ColorToArgb(pixels.texture->Sample(u, v));
  });
}

std::vector<int> Image::GetARGBPixels(int x, int y, int width, int height) const {
  return OnUiThread(*this, [=](const Image& image) {
    // Stays white when the image has no texture.
    std::vector<int> argb(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), Graphics::WHITE);
    const auto [texture, left, top] = image.FindPixels();
    if (!texture) return argb;
    // The lowest wanted row: 20 rows from the top of an image at 10 on a page 512 high start at
    // 482. The loop then takes rows from the back, to put the top one first.
    const int bottom = texture->Height() - top - y - height;
    const std::vector<engine::Color> colors = texture->Read(left + x, bottom, width, height);
    for (int row = 0; row < height; ++row) {
      const auto from = colors.end() - std::ptrdiff_t(row + 1) * width;
      std::transform(from, from + width, argb.begin() + std::ptrdiff_t(row) * width, Graphics::ColorToArgb);
    }
    return argb;
  });
}

void Image::SetARGBPixel(int x, int y, int color) { SetARGBPixels(x, y, 1, 1, {&color, 1}); }

void Image::SetARGBPixels(int x, int y, int width, int height, std::span<const int> pixels) {
  if (Host::Get().CheckUiThread()) return SetPixels(x, y, width, height, pixels);
  // The caller's span may be gone when this runs, so the work carries its own copy.
  OnUiThread(*this, [=, own = std::vector(pixels.begin(), pixels.end())](Image& image) {
    image.SetPixels(x, y, width, height, own);
  });
}

void Image::SetPixels(int x, int y, int width, int height, std::span<const int> pixels) {
  engine::Texture2D* const texture = GetTexture2D();
  if (!texture) return;
  // Multiplied in 64 bits, so that a huge size can't wrap round and pass. Surplus pixels are
  // ignored.
  if (std::int64_t(width) * height > std::ssize(pixels)) throw ArgumentException("too few pixels");
  std::vector<engine::Color> colors(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
  for (int row = 0; row < height; ++row) {
    const auto from = pixels.begin() + std::ptrdiff_t(row) * width;
    std::transform(from, from + width, colors.end() - std::ptrdiff_t(row + 1) * width, Graphics::ArgbToColor);
  }
  // Noted first, since ApplyAlpha changes alpha_. The own alphas are put back before writing and
  // collected anew afterwards; otherwise the second ApplyAlpha would bring back those from before
  // the write.
  const int alpha = alpha_;
  if (alpha < 255) ApplyAlpha(255);
  texture->Write(x, texture->Height() - y - height, width, height, colors);
  texture->Apply();
  if (alpha < 255) ApplyAlpha(alpha);
  alphaType_ = ALPHATYPE_UNKNOWN;
}

void Image::Apply() {
  OnUiThread(*this, [](Image& image) {
    if (engine::Texture2D* const texture = image.GetTexture2D()) texture->Apply();
    image.alphaType_ = ALPHATYPE_UNKNOWN;
  });
}

void Image::Clear(int color) { Clear(0, 0, width_, height_, color); }

void Image::Clear(int x, int y, int width, int height, int color) {
  OnUiThread(*this, [=](Image& image) {
    int left = x, top = y, across = width, down = height;
    Clamp(left, across, image.width_);
    Clamp(top, down, image.height_);
    // Nothing of the area lies inside the image.
    if (across < 1 || down < 1) return;
    const std::vector<int> pixels(static_cast<std::size_t>(across) * static_cast<std::size_t>(down), color);
    image.SetPixels(left, top, across, down, pixels);
  });
}

void Image::ReplaceTexture(int width, int height, engine::Format format) {
  // Read before SetTexture puts the new texture in place; image_ must not be null here.
  const engine::Filter filter = image_->GetFilter();
  SetTexture(std::make_shared<engine::Texture2D>(width, height, format));
  image_->SetFilter(filter);
}

void Image::SetTransparentEnabled(bool enabled) {
  OnUiThread(*this, [=](Image& image) {
    const engine::Texture2D* const texture = image.GetTexture2D();
    if (!texture) return;
    std::vector<int> pixels = image.GetARGBPixels(0, 0, image.width_, image.height_);
    for (int& pixel : pixels) {
      // Compared without alpha: with a transparent colour of 0xFF00FF, the pixel 0xFFFF00FF
      // becomes 0x00FF00FF.
      if (enabled && ((pixel ^ image.transparentColor_) & 0xFFFFFF) == 0) pixel &= 0xFFFFFF;
    }
    const engine::Format format = enabled ? engine::Format::ARGB32 : engine::Format::RGB24;
    // Exchanged only when the alpha channel has to come or go. The pixels had to be read before,
    // as this gives up the old texture.
    if (texture->HasAlpha() != enabled) image.ReplaceTexture(image.width_, image.height_, format);
    image.SetPixels(0, 0, image.width_, image.height_, pixels);
  });
}

void Image::Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight) {
  if (GetAtlasRegion()) throw InvalidOperationException("アトラス化されています");
  OnUiThread(*this, [=](Image& image) {
    if (!image.image_) return;
    // Keeps the old texture alive: source still refers to it after ReplaceTexture has changed
    // image_.
    const std::shared_ptr<engine::Texture> old = image.image_;
    const engine::Texture2D& source = *image.GetTexture2D();
    image.ReplaceTexture(width, height, source.GetFormat());

    const float sourceWidth = static_cast<float>(source.Width()), sourceHeight = static_cast<float>(source.Height());
    std::vector<engine::Color> colors;
    for (int row = 0; row < height; ++row) {
      // Row 0 is the lowest. When 100 source rows become 50, row 0 reads at 0 and row 49 at 98.
      const int y = source.Height() - srcY - srcHeight * (height - row) / height;
      for (int column = 0; column < width; ++column) {
        const int x = srcX + column * srcWidth / width;
        colors.push_back(source.Sample(static_cast<float>(x) / sourceWidth, static_cast<float>(y) / sourceHeight));
      }
    }
    image.GetTexture2D()->Write(0, 0, width, height, colors);
    image.GetTexture2D()->Apply();
  });
}

void Image::ResizeRatio(float percent) {
  const auto scaled = [=](int length) { return ToInt(static_cast<float>(length) * percent / 100); };
  Resize(scaled(width_), scaled(height_));
}
