/*
 * Decodes the first frame of a GIF held in memory into RGBA rows, bottom row first. The library
 * pulls its bytes through ReadInput, which shortens the span as it goes. Records are read in file
 * order: extensions before the frame may name a transparent colour, and the first image record
 * ends the work. A file that breaks off before or within that frame gives an empty picture.
 */
#include <gif_lib.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "engine/render/PictureFormats.h"

namespace engine {
namespace {

using Input = std::span<const std::uint8_t>;

// Returning fewer bytes than were asked for is how the library learns that the file has ended.
int ReadInput(GifFileType* gif, GifByteType* target, int length) {
  Input& input = *static_cast<Input*>(gif->UserData);
  const std::size_t count = std::min(input.size(), static_cast<std::size_t>(std::max(length, 0)));
  std::memcpy(target, input.data(), count);
  input = input.subspan(count);
  return static_cast<int>(count);
}

struct Closer {
  void operator()(GifFileType* gif) const { DGifCloseFile(gif, nullptr); }
};

/// Takes the transparent colour out of an extension; false when the file ends within it.
bool ReadExtension(GifFileType* gif, int& transparent) {
  int code;
  GifByteType* block;
  if (DGifGetExtension(gif, &code, &block) == GIF_ERROR) return false;
  GraphicsControlBlock control;
  // The first byte of a block is its length and the data follow it. A block of the wrong length is
  // refused and leaves `transparent` as it was.
  if (code == GRAPHICS_EXT_FUNC_CODE && block && DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK) {
    transparent = control.TransparentColor;
  }
  // The remaining blocks must be read even when nothing in them is wanted, or the next record
  // would be looked for in their midst.
  while (block) {
    if (DGifGetExtensionNext(gif, &block) == GIF_ERROR) return false;
  }
  return true;
}

/// Interlaced pictures send every eighth row first, then the rows between.
std::vector<int> RowOrder(int height, bool interlaced) {
  // First row and step of each pass. A height of 10 gives 0 8, then 4, then 2 6, then 1 3 5 7 9.
  constexpr int PASSES[][2] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}};
  std::vector<int> rows;
  for (const auto& [first, step] : PASSES) {
    if (interlaced) {
      for (int row = first; row < height; row += step) rows.push_back(row);
    }
  }
  for (int row = 0; !interlaced && row < height; ++row) rows.push_back(row);
  return rows;
}

bool ReadFrame(GifFileType* gif, int transparent, Pixmap& picture) {
  if (DGifGetImageDesc(gif) == GIF_ERROR) return false;
  const GifImageDesc& frame = gif->Image;
  const ColorMapObject* colors = frame.ColorMap ? frame.ColorMap : gif->SColorMap;
  // The frame may be smaller than the picture but must lie wholly within it, because the pixels
  // below are written without further checks.
  const bool inside = frame.Left >= 0 && frame.Top >= 0 && frame.Width > 0 && frame.Height > 0 &&
                      frame.Left + frame.Width <= picture.width && frame.Top + frame.Height <= picture.height;
  if (!colors || !inside) return false;

  std::vector<GifPixelType> line(frame.Width);
  for (const int row : RowOrder(frame.Height, frame.Interlace)) {
    if (DGifGetLine(gif, line.data(), frame.Width) == GIF_ERROR) return false;
    // The file counts rows from the top, the picture from the bottom: with a height of 10 and a
    // frame at top 2, its row 0 goes to row 7.
    const int y = picture.height - 1 - (frame.Top + row);
    std::uint8_t* pixel = picture.rgba.data() + (std::size_t(y) * picture.width + frame.Left) * 4;
    for (const GifPixelType index : line) {
      // Transparent pixels and indexes beyond the palette leave the background as it is.
      // NO_TRANSPARENT_COLOR is -1 and so equals no index.
      if (index != transparent && index < colors->ColorCount) {
        const GifColorType& color = colors->Colors[index];
        pixel[0] = color.Red, pixel[1] = color.Green, pixel[2] = color.Blue, pixel[3] = 255;
      }
      pixel += 4;
    }
  }
  return true;
}

}  // namespace

/// The first frame, on a transparent background.
Pixmap DecodeGif(std::span<const std::uint8_t> file) {
  // Declared before `gif`, which keeps a pointer to it and is closed first.
  Input input = file;
  const std::unique_ptr<GifFileType, Closer> gif(DGifOpen(&input, ReadInput, nullptr));
  if (!gif || !IsPossibleSize(gif->SWidth, gif->SHeight, file.size())) return {};

  Pixmap picture(gif->SWidth, gif->SHeight);
  int transparent = NO_TRANSPARENT_COLOR;
  GifRecordType record;
  while (DGifGetRecordType(gif.get(), &record) == GIF_OK) {
    if (record == IMAGE_DESC_RECORD_TYPE) return ReadFrame(gif.get(), transparent, picture) ? picture : Pixmap();
    if (record != EXTENSION_RECORD_TYPE || !ReadExtension(gif.get(), transparent)) break;
  }
  return {};
}

}  // namespace engine
