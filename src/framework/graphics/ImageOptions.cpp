#include "framework/graphics/ImageOptions.h"

#include "framework/io/StreamUtil.h"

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

}  // namespace

ImageOptions ImageOptions::Parse(std::span<const std::uint8_t> data) {
  ByteArrayInputStream file(data);
  ImageOptions options;
  const int width = StreamUtil::ReadUnsignedByte(file);
  const bool isGrid = width != REGIONS;
  int cellCount = 0;
  if (isGrid) {
    options.blockWidth = width;
    options.blockHeight = StreamUtil::ReadUnsignedByte(file);
    if (options.blockWidth == 0 || options.blockHeight == 0) throw IllegalFileException("blocks without a size");
    options.columns = ReadCount(file);
    options.rows = ReadCount(file);
    cellCount = options.columns * options.rows;
  } else {
    cellCount = ReadCount(file);
  }

  for (int i = 0; i < cellCount; ++i) {
    const int pieces = ReadCount(file);
    if (!isGrid) options.regions.push_back(ReadRegion(file));
    std::vector<Piece>& cell = options.cells.emplace_back();
    for (int k = 0; k < pieces; ++k) cell.push_back(ReadPiece(file));
  }
  return options;
}
