#include <png.h>

#include "base/Finally.h"
#include "engine/render/PictureFormats.h"

namespace engine {

Pixmap DecodePng(std::span<const std::uint8_t> file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  const Finally free([&] { png_image_free(&image); });
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return {};
  if (!IsPossibleSize(image.width, image.height, file.size())) return {};

  image.format = PNG_FORMAT_RGBA;
  Pixmap picture(static_cast<int>(image.width), static_cast<int>(image.height));
  const int upwards = -picture.width * 4;
  if (!png_image_finish_read(&image, nullptr, picture.rgba.data(), upwards, nullptr)) return {};
  return picture;
}

}  // namespace engine
