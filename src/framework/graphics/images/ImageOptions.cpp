/*
 * Decodes the table that tells how a picture is composed of pieces and answers an image's queries
 * about it. Parse reads strictly in file order, and LoadOptimize stores the result in `options_`
 * with weak references to the images that the pieces index. The lookups only read this state.
 * Without a table, the lookup by block returns nothing, while those by running index throw.
 */
#include "framework/graphics/images/ImageOptions.h"

#include <algorithm>
#include <array>
#include <ranges>

#include "framework/graphics/images/Image.h"
#include "framework/io/streams/StreamUtil.h"

// A file starts with a byte 255 and the number of regions, or with the size of a block and the numbers of columns and
// rows. Then follow the regions or, row by row, the blocks: the number of pieces, a region's source rectangle, and
// seven 16-bit numbers for each piece.

namespace {

constexpr int REGIONS = 255;

int ReadCount(InputStream& file) {
  const int count = StreamUtil::ReadByte(file);
  if (count < 0) throw IllegalFileException("a negative count in an option file");
  return count;
}

ImageOptions::Piece ReadPiece(InputStream& file) {
  ImageOptions::Piece piece;
  // The list gives the order of the fields in the file, so it must not be rearranged.
  for (int* value : {&piece.image, &piece.x, &piece.y, &piece.sourceX, &piece.sourceY, &piece.width, &piece.height}) {
    *value = StreamUtil::ReadShort(file);
  }
  return piece;
}

ImageOptions::Region ReadRegion(InputStream& file) {
  ImageOptions::Region region;
  for (int* value : {&region.u, &region.v, &region.width, &region.height}) *value = StreamUtil::ReadUnsignedByte(file);
  return region;
}

// Adding 128 moves an image index of -128 to 127 into the tested range: -1 becomes 127 and passes.
// The other values must lie in 0 to 255 themselves, so an x of 256 fails.
bool FitsIntoBytes(const ImageOptions::Piece& piece) {
  const auto isByte = [](int value) { return value >= 0 && value <= 255; };
  return std::ranges::all_of(
      std::array{piece.image + 128, piece.x, piece.y, piece.sourceX, piece.sourceY, piece.width, piece.height}, isByte);
}

}  // namespace

ImageOptions ImageOptions::Parse(InputStream& file) {
  ImageOptions options;
  const int width = StreamUtil::ReadUnsignedByte(file);
  // 255 is taken as the mark for regions, so a block is at most 254 wide.
  const bool isGrid = width != REGIONS;
  int cellCount = 0;
  if (isGrid) {
    options.blockWidth = width;
    options.blockHeight = StreamUtil::ReadUnsignedByte(file);
    if (options.blockWidth == 0 || options.blockHeight == 0) throw IllegalFileException("blocks without a size");
    options.columns = ReadCount(file);
    options.rows = ReadCount(file);
    // With 3 columns and 2 rows, 6 cells follow; Cell(1, 1) then finds index 1 * 3 + 1 = 4.
    cellCount = options.columns * options.rows;
  } else {
    cellCount = ReadCount(file);
  }

  for (int i = 0; i < cellCount; ++i) {
    const int pieces = ReadCount(file);
    // A region's rectangle stands between the number of its pieces and the pieces, so it is read
    // here and not earlier.
    if (!isGrid) options.regions.push_back(ReadRegion(file));
    std::vector<Piece>& cell = options.cells.emplace_back();
    for (int k = 0; k < pieces; ++k) cell.push_back(ReadPiece(file));
  }
  return options;
}

// What an image tells of them

void Image::LoadOptimize(std::span<const std::uint8_t> optionFile, std::span<const Ref<Image>> images) {
  ByteArrayInputStream stream(optionFile);
  LoadOptimize(stream, images);
}

void Image::LoadOptimize(InputStream& optionFile, std::span<const Ref<Image>> images) {
  // When Parse throws, the assignment does not happen and the former options stay.
  options_ = ImageOptions::Parse(optionFile);
  options_->images.assign(images.begin(), images.end());
}

std::optional<ImageOptions::Piece> Image::GetOptimize(int bx, int by, int passIndex) const {
  if (!options_ || !options_->IsGrid()) return std::nullopt;
  if (bx < 0 || bx >= options_->columns || by < 0 || by >= options_->rows || passIndex < 0) {
    throw IndexOutOfRangeException("no such block in " + ToString());
  }
  const std::vector<ImageOptions::Piece>& pieces = options_->Cell(bx, by);
  // A pass past the last piece is no error, so a caller can count passes up until nothing comes
  // back. A block outside the grid throws above.
  if (passIndex >= std::ssize(pieces)) return std::nullopt;
  return pieces[static_cast<std::size_t>(passIndex)];
}

ImageOptions::Piece Image::GetOptimize(int type, int index) const {
  if (options_) {
    for (const ImageOptions::Piece& piece : options_->cells | std::views::join) {
      // Type 0 selects pieces that fit into bytes, any other type those that don't. The && lets
      // `index` count down only on pieces of the wanted type: with index 1, the first match lowers
      // it to 0 and the second is returned.
      if (FitsIntoBytes(piece) == (type == 0) && index-- == 0) return piece;
    }
  }
  throw IndexOutOfRangeException("no such piece in " + ToString());
}

ImageOptions::Region Image::GetOptimizeSeb(int index) const {
  if (!options_ || index < 0 || index >= std::ssize(options_->regions)) {
    throw IndexOutOfRangeException("no such region in " + ToString());
  }
  return options_->regions[static_cast<std::size_t>(index)];
}
