/*
 * Decodes a PNG held in memory into RGBA rows, bottom row first. DecodePng sets up the library and
 * owns all that must be freed, while ReadPng does the reading and is where errors jump back to.
 * ReadPngBytes feeds it from a span that shrinks with each call and raises such an error when the
 * bytes run out.
 */
#include <png.h>

#include <algorithm>

#include "base/Finally.h"
#include "engine/render/PictureFormats.h"

namespace engine {

namespace {

void ReadPngBytes(png_structp png, png_bytep into, std::size_t count) {
  auto& rest = *static_cast<std::span<const std::uint8_t>*>(png_get_io_ptr(png));
  if (count > rest.size()) png_error(png, "cut short");
  std::copy_n(rest.begin(), count, into);
  rest = rest.subspan(count);
}

/// libpng leaves this function by longjmp, so it holds nothing with a destructor. No gamma is applied.
bool ReadPng(png_structp png, png_infop info, std::size_t fileSize, Pixmap& picture) {
  if (setjmp(png_jmpbuf(png))) return false;
  png_read_info(png, info);
  const png_uint_32 width = png_get_image_width(png, info), height = png_get_image_height(png, info);
  if (!IsPossibleSize(width, height, fileSize)) return false;
  // This and the next three calls bring each kind of PNG to 4 bytes a pixel: palettes and low
  // depths are expanded, 16 bits become 8, grey becomes RGB, and an alpha of 255 is added where
  // there is none.
  png_set_expand(png);
  png_set_scale_16(png);
  png_set_gray_to_rgb(png);
  png_set_add_alpha(png, 0xff, PNG_FILLER_AFTER);
  const int passes = png_set_interlace_handling(png);
  png_read_update_info(png, info);

  picture = Pixmap(static_cast<int>(width), static_cast<int>(height));
  // An interlaced file takes several passes over the same rows, each adding pixels to those
  // already there; others take one.
  for (int pass = 0; pass < passes; ++pass) {
    for (std::size_t row = height; row-- > 0;) png_read_row(png, &picture.rgba[row * width * 4], nullptr);
  }
  return true;
}

}  // namespace

Pixmap DecodePng(std::span<const std::uint8_t> file) {
  const auto fail = [](png_structp png, png_const_charp) { png_longjmp(png, 1); };
  const auto ignore = [](png_structp, png_const_charp) {};
  png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, fail, ignore);
  // Gives null when `png` is null, so the one check of `info` below covers both.
  png_infop info = png_create_info_struct(png);
  const Finally free([&] { png_destroy_read_struct(&png, &info, nullptr); });
  if (!info) return {};

  // Taken now, because reading shortens `file`, and the size check needs the length of the whole.
  const std::size_t fileSize = file.size();
  png_set_read_fn(png, &file, ReadPngBytes);
  Pixmap picture;
  if (!ReadPng(png, info, fileSize, picture)) return {};
  return picture;
}

}  // namespace engine
