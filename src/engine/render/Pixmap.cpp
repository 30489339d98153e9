/*
 * Turns picture files into pixels and back. The first bytes of a file choose its decoder, whose
 * result is passed on as it is. Pixels lie lowest row first in memory while PNG files begin at the
 * top, so encoding turns the rows around.
 */
#include "engine/render/Pixmap.h"

#include <png.h>

#include <algorithm>

#include "engine/render/PictureFormats.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

struct Decoder {
  std::string_view signature;
  Pixmap (*decode)(std::span<const std::uint8_t>);
};
constexpr Decoder DECODERS[] = {{"\x89PNG", DecodePng}, {"\xFF\xD8", DecodeJpeg}, {"GIF8", DecodeGif}};

}  // namespace

// The casts come before the product, as 32768 x 32768 x 4 would overflow an int. The bytes start
// as zeros, which is transparent black.
Pixmap::Pixmap(int width, int height)
    : width(width), height(height), rgba(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4) {}

bool IsPossibleSize(std::int64_t width, std::int64_t height, std::size_t fileSize) {
  // No format packs more than this into a byte: a PNG picture of one bit a pixel, all of one colour.
  constexpr std::int64_t PIXELS_PER_BYTE = 1032 * 8;
  const std::int64_t longest = MaxTextureSize();
  if (width < 1 || height < 1 || width > longest || height > longest) return false;
  // For 4096 x 4096 pixels the quotient is 2032, so a file of 2031 bytes is refused.
  return width * height / PIXELS_PER_BYTE <= static_cast<std::int64_t>(fileSize);
}

Pixmap DecodePicture(std::span<const std::uint8_t> picture) {
  const std::string_view text(reinterpret_cast<const char*>(picture.data()), picture.size());
  for (const Decoder& decoder : DECODERS) {
    if (text.starts_with(decoder.signature)) return decoder.decode(picture);
  }
  return {};
}

Bytes EncodePng(const Pixmap& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = picture.width;
  image.height = picture.height;
  image.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  Bytes file;
  file.resize(size);
  // A negative stride tells libpng that the first row in memory is the bottom one.
  const int upwards = -picture.width * 4;
  if (!png_image_write_to_memory(&image, file.data(), &size, 0, picture.rgba.data(), upwards, nullptr)) {
    throw ArgumentException(std::string("picture can't be written: ") + image.message);
  }
  // libpng has set size to the bytes it wrote, which replaces the upper bound from before.
  file.resize(size);
  return file;
}

}  // namespace engine
