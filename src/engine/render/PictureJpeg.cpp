/*
 * Decodes a JPEG held in memory into RGBA rows, bottom row first. Errors, warnings of damaged data
 * and too many scans all jump back to the setjmp in Decode, which then reports failure. DecodeJpeg
 * owns the codec and the picture outside that jump, so it can free the decoder on every path and
 * discard a half-filled picture.
 */
#include <csetjmp>
#include <cstdio>
// These two first: jpeglib.h needs their names.
#include <jpeglib.h>

#include "engine/render/PictureFormats.h"

namespace engine {
namespace {

// A small file can ask for thousands of passes over a large picture.
constexpr int MAX_SCANS = 100;

struct Codec {
  jpeg_decompress_struct jpeg{};
  jpeg_error_mgr errors{};
  jpeg_progress_mgr progress{};
  std::jmp_buf failed;
};

[[noreturn]] void Fail(j_common_ptr jpeg) { std::longjmp(static_cast<Codec*>(jpeg->client_data)->failed, 1); }

void FailOnDamage(j_common_ptr jpeg, int level) {
  // The library reports damaged data with level -1 and mere trace messages with 0 and above. It
  // would otherwise carry on after a warning and fill in the rest.
  if (level < 0) Fail(jpeg);
}

void FailOnManyScans(j_common_ptr jpeg) {
  if (reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number > MAX_SCANS) Fail(jpeg);
}

/// Errors leave by longjmp, so nothing in it may need a destructor.
bool Decode(Codec& codec, std::span<const std::uint8_t> file, Pixmap& picture) {
  jpeg_decompress_struct& jpeg = codec.jpeg;
  jpeg.err = jpeg_std_error(&codec.errors);
  codec.errors.error_exit = Fail;
  codec.errors.emit_message = FailOnDamage;
  codec.progress.progress_monitor = FailOnManyScans;
  // Set before the decoder is created, since creation can already fail and Fail finds the jump
  // target through it.
  jpeg.client_data = &codec;
  if (setjmp(codec.failed)) return false;

  jpeg_create_decompress(&jpeg);
  // Creating the decoder clears this field, so it can't be set together with the error handlers.
  jpeg.progress = &codec.progress;
  jpeg_mem_src(&jpeg, file.data(), file.size());
  jpeg_read_header(&jpeg, TRUE);
  if (!IsPossibleSize(jpeg.image_width, jpeg.image_height, file.size())) return false;

  picture = Pixmap(static_cast<int>(jpeg.image_width), static_cast<int>(jpeg.image_height));
  // Reading the header chooses a default colour space, so this has to come after it and before
  // decompression starts.
  jpeg.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&jpeg);
  while (jpeg.output_scanline < jpeg.output_height) {
    // The first line of the file goes to the last row: with a height of 10, scanline 0 is stored
    // in row 9.
    JSAMPROW row = picture.rgba.data() + std::size_t(picture.height - 1 - jpeg.output_scanline) * picture.width * 4;
    jpeg_read_scanlines(&jpeg, &row, 1);
  }
  jpeg_finish_decompress(&jpeg);
  return true;
}

}  // namespace

Pixmap DecodeJpeg(std::span<const std::uint8_t> file) {
  Codec codec;
  Pixmap picture;
  const bool whole = Decode(codec, file, picture);
  // Also right when creation failed: the codec starts zeroed, and the library frees nothing when
  // it has no memory manager.
  jpeg_destroy_decompress(&codec.jpeg);
  return whole ? std::move(picture) : Pixmap();
}

}  // namespace engine
