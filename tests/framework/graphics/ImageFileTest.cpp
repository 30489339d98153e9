/*
 * Feeds hand-made bytes to the header readers of Image and to ImageOptions. Whole data is compared
 * with known values, then cut shorter byte by byte to see how the readers end. Option data goes
 * two ways: through ImageOptions::Parse to see the parsed fields, and through Image::LoadOptimize
 * to see the lookups on them.
 */
#include <gtest/gtest.h>

#include "framework/graphics/images/Image.h"
#include "framework/io/streams/InputStream.h"

namespace {

/// A GIF of 3 x 2 pixels up to its first frame: the colours are the whole picture's or, behind two extensions, the
/// frame's own.
Bytes GifHeader(bool ownColors) {
  // Width and height are stored low byte first. 0x80 announces a colour table, whose size bits of
  // 0 mean two colours; without it a reader has to go on to the frame.
  Bytes gif = {'G', 'I', 'F', '8', '9', 'a', 3, 0, 2, 0, std::uint8_t(ownColors ? 0 : 0x80), 0, 0};
  if (ownColors) {
    // The comment has two blocks, of 1 and 2 bytes, before its closing 0, so a reader must step
    // from block to block to reach the ','.
    const Bytes frame = {'!', 0xF9, 4, 0,   0, 0, 0, 0, '!', 0xFE, 1, 'a', 2,
                         'b', 'c',  0, ',', 0, 0, 0, 0, 3,   0,    2, 0,   0x80};
    gif.insert(gif.end(), frame.begin(), frame.end());
  }
  gif.insert(gif.end(), 6, 7);
  return gif;
}

// Numbers are stored high byte first: 0, 0, 1, 2 is a width of 0x102.
const Bytes PNG_HEADER = {0x89, 'P', 'N', 'G', 13, 10, 26, 10, 0, 0, 0, 13, 'I', 'H', 'D', 'R', 0, 0, 1, 2, 0, 0, 0, 3};

/// A comment before a progressive frame.
const Bytes JPEG_HEADER = {0xFF, 0xD8, 0xFF, 0xFE, 0, 4, 1, 2, 0xFF, 0xFF, 0xC2, 0, 17, 8, 0, 9, 1, 0, 3};

}  // namespace

// The JPEG comment's length of 4 counts its own two bytes, a spare 0xFF precedes the frame marker,
// and the height (0, 9) comes before the width (1, 0).
TEST(ImageFile, TellsFormatAndSize) {
  const struct {
    Bytes data;
    std::string format;
    Image::AreaSize size;
  } files[] = {{GifHeader(false), "gif", {3, 2}},
               {PNG_HEADER, "png", {0x102, 3}},
               {JPEG_HEADER, "jpg", {0x100, 9}},
               {{1, 2, 3}, "", {}},
               {{}, "", {}}};
  for (const auto& file : files) {
    EXPECT_EQ(Image::GetFileFormat(file.data), file.format);
    EXPECT_EQ(Image::GetAreaSize(file.data), file.size) << file.format;
    for (int length = 0; length < file.data.Length(); ++length) {
      const std::span<const std::uint8_t> cut(file.data.data(), static_cast<std::size_t>(length));
      try {
        const Image::AreaSize size = Image::GetAreaSize(cut);
        // A cut header may give the full size or none, but no wrong one; throwing is left to JPEG.
        EXPECT_TRUE(size == file.size || size == Image::AreaSize()) << file.format << length;
      } catch (const IllegalFileException&) {
        EXPECT_EQ(Image::GetFileFormat(cut), "jpg");
      }
    }
  }
}

TEST(ImageFile, NamesItsOptionFile) {
  EXPECT_EQ(Image::GetOptionFile("chara/face01.png,bin"), "chara/face01.opt");
  // Only the last dot starts the extension; a name without one gets .opt appended.
  EXPECT_EQ(Image::GetOptionFile("img/bg.night.png"), "img/bg.night.opt");
  EXPECT_EQ(Image::GetOptionFile("face"), "face.opt");
}

TEST(ImageFile, PaletteReplacesColorsOfGifs) {
  for (const bool ownColors : {false, true}) {
    const Bytes before = GifHeader(ownColors);
    Bytes gif = before;
    Image::OverwritePaletteData(gif, Bytes{1, 2, 3, 4});  // one colour and a rest
    EXPECT_EQ(Bytes(gif.end() - 6, gif.end()), (Bytes{1, 2, 3, 7, 7, 7}));
    EXPECT_TRUE(std::equal(before.begin(), before.end() - 6, gif.begin()));

    Image::OverwritePaletteData(gif, Bytes(100, 9));
    EXPECT_EQ(Bytes(gif.end() - 6, gif.end()), Bytes(6, 9));

    EXPECT_EQ(Image::GetPaletteInfo(gif), (Image::PaletteInfo{gif.Length() - 6, 2}));
    // Starts at colour 1 of the table and colour 2 of the source. Five are asked for, but the
    // table has room for one, so just 3, 3, 3 arrives.
    Image::OverwritePaletteData(gif, Bytes{1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 4}, 1, 2, 5);
    EXPECT_EQ(Bytes(gif.end() - 6, gif.end()), (Bytes{9, 9, 9, 3, 3, 3}));

    // No result is compared here: the call only has to return for a table that is cut off or not
    // reached.
    for (int length = 0; length < before.Length(); ++length) {
      Bytes cut(before.begin(), before.begin() + length);
      Image::OverwritePaletteData(cut, Bytes(100, 9));
    }
  }
  Bytes png = PNG_HEADER;
  Image::OverwritePaletteData(png, Bytes(100, 9));
  EXPECT_EQ(png, PNG_HEADER);
}

namespace {

// Writes 14 bytes, each value as 16 bits with the high byte first; -3 becomes 0xFF, 0xFD.
void AppendPiece(Bytes& file, const ImageOptions::Piece& piece) {
  for (const int value : {piece.image, piece.x, piece.y, piece.sourceX, piece.sourceY, piece.width, piece.height}) {
    file.push_back(static_cast<std::uint8_t>(value >> 8));
    file.push_back(static_cast<std::uint8_t>(value));
  }
}

constexpr ImageOptions::Piece OWN = {-1, 0, 0, 200, 40, 16, 16}, OTHER = {1, 2, -3, 300, 0, 16, 16};

/// Two blocks, of which the second one is empty.
Bytes GridFile() {
  // Block size 254 x 32, 2 columns, 1 row, then the number of pieces before each block's pieces. A
  // first byte of 255 would mean regions, so 254 is the widest block.
  Bytes file = {254, 32, 2, 1, 2};
  AppendPiece(file, OWN);
  AppendPiece(file, OTHER);
  file.push_back(0);
  return file;
}

ImageOptions Parse(std::span<const std::uint8_t> file) {
  ByteArrayInputStream stream(file);
  return ImageOptions::Parse(stream);
}

Bytes RegionFile() {
  Bytes file = {255, 1, 1, 255, 10, 20, 30};
  AppendPiece(file, OTHER);
  return file;
}

}  // namespace

TEST(ImageOptions, ReadsBlocksAndRegions) {
  const ImageOptions grid = Parse(GridFile());
  EXPECT_TRUE(grid.IsGrid());
  EXPECT_EQ(grid.blockWidth, 254);
  EXPECT_EQ(grid.blockHeight, 32);
  EXPECT_EQ(grid.Cell(0, 0), (std::vector{OWN, OTHER}));
  EXPECT_TRUE(grid.Cell(1, 0).empty());
  EXPECT_THROW(grid.Cell(0, 1), std::out_of_range);

  const ImageOptions regions = Parse(RegionFile());
  EXPECT_FALSE(regions.IsGrid());
  EXPECT_EQ(regions.regions, (std::vector<ImageOptions::Region>{{255, 10, 20, 30}}));
  EXPECT_EQ(regions.cells, (std::vector<std::vector<ImageOptions::Piece>>{{OTHER}}));
}

TEST(ImageOptions, AreLookedUpInTheirImage) {
  Image image;
  EXPECT_EQ(image.GetOptimize(0, 0, 0), std::nullopt);
  image.LoadOptimize(GridFile(), {});
  EXPECT_EQ(image.GetOptimize(0, 0, 1), OTHER);
  // An empty block gives nullopt, a block outside the grid throws.
  EXPECT_EQ(image.GetOptimize(1, 0, 0), std::nullopt);
  EXPECT_THROW(image.GetOptimize(2, 0, 0), IndexOutOfRangeException);
  EXPECT_EQ(image.GetOptimize(0, 0), OWN);
  // Just the sign bit is set, 0x80 and 0x8000: it picks the second piece, while the remaining
  // bits, all 0, name block 0.
  EXPECT_EQ(image.GetOptimize(std::int8_t{-128}), OTHER);
  EXPECT_EQ(image.GetOptimize(std::int16_t{-32768}), OTHER);
  EXPECT_THROW(image.GetOptimize(0, 1), IndexOutOfRangeException);

  image.LoadOptimize(RegionFile(), {});
  EXPECT_EQ(image.GetOptimizeSeb(0), (ImageOptions::Region{255, 10, 20, 30}));
  EXPECT_THROW(image.GetOptimizeSeb(1), IndexOutOfRangeException);
}

TEST(ImageOptions, RefusesDamagedFiles) {
  for (const Bytes& file : {GridFile(), RegionFile()}) {
    for (int length = 0; length < file.Length(); ++length) {
      EXPECT_THROW(Parse({file.data(), static_cast<std::size_t>(length)}), EOFException) << length;
    }
  }
  // Zero block sizes and counts of 200 are refused as illegal, not as a file that ends too early.
  const Bytes impossible[] = {{0, 32, 1, 1, 0}, {32, 0, 1, 1, 0}, {32, 32, 200, 1, 0}, {32, 32, 1, 1, 200}, {255, 200}};
  for (const Bytes& file : impossible) EXPECT_THROW(Parse(file), IllegalFileException);
}
