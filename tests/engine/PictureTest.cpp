/*
 * Checks the picture decoder on small stored files of several formats, and the PNG encoder by a
 * round trip. The table of files drives both the test of whole pictures and the one of damaged
 * ones. A refusal shows as a picture of width 0, not as an exception, so each test of bad input
 * looks at the width alone.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "engine/Colors.h"
#include "engine/render/Pixmap.h"

using engine::DecodePicture;

namespace {

constexpr Pixel CLEAR{0, 0, 0, 0};

/// All show the same 16 x 12 picture: quarters in red, green and blue, the last one clear or white.
struct File {
  const char* name;
  Pixel lastQuarter;
  // Zero for the lossless formats; the JPEGs may be off by up to 8, since their compression shifts
  // colours a little.
  int tolerance;
};
constexpr File FILES[] = {{"palette.png", CLEAR, 0},
                          {"interlaced16.png", CLEAR, 0},
                          {"interlaced.gif", CLEAR, 0},
                          {"baseline.jpg", WHITE, 8},
                          {"progressive.jpg", WHITE, 8}};

// A file that can't be opened gives empty bytes and no error, as its stream iterator is at the end
// at once.
Bytes LoadPicture(const std::string& name) {
  std::ifstream file(std::string(TEST_DATA) + "/pictures/" + name, std::ios::binary);
  return std::vector<std::uint8_t>(std::istreambuf_iterator<char>(file), {});
}

// A view without a copy: the bytes must outlive it, and count must not exceed their number.
std::span<const std::uint8_t> First(const Bytes& bytes, std::size_t count) { return std::span(bytes).first(count); }

}  // namespace

TEST(DecodePicture, KeepsTheStoredValuesOfSixteenBits) {
  EXPECT_EQ(Picture(DecodePicture(LoadPicture("gray16.png"))).At(0, 0), (Pixel{64, 64, 64}));
}

TEST(DecodePicture, ReadsEveryFormatUpright) {
  for (const File& file : FILES) {
    SCOPED_TRACE(file.name);
    const Picture picture(DecodePicture(LoadPicture(file.name)));
    ASSERT_EQ(picture.Width(), 16);
    ASSERT_EQ(picture.Height(), 12);
    const auto expect = [&](int x, int y, const Pixel& color) {
      EXPECT_TRUE(AreNear(picture.At(x, y), color, file.tolerance)) << picture.At(x, y) << " at " << x << ", " << y;
    };
    // Each point lies two pixels in from a corner, well inside its quarter of 8 x 6. Upside down,
    // red and blue would change places; mirrored, red and green.
    expect(2, 2, {255, 0, 0});
    expect(13, 2, {0, 255, 0});
    expect(2, 9, {0, 0, 255});
    expect(13, 9, file.lastQuarter);
  }
}

TEST(DecodePicture, RefusesWhatIsCutOffOrDamaged) {
  for (const File& file : FILES) {
    SCOPED_TRACE(file.name);
    const Bytes whole = LoadPicture(file.name);
    // The last bytes only say that nothing follows.
    constexpr int TRAILER = 16;
    for (int length = 0; length < whole.Length() - TRAILER; ++length) {
      EXPECT_EQ(DecodePicture(First(whole, length)).width, 0) << "cut at " << length;
    }
    // Whatever a single wrong byte does, it must be survived.
    for (int position = 0; position < whole.Length(); ++position) {
      // No result is expected, as a wrong byte may still leave a valid picture; the test fails if
      // the decoder crashes or throws.
      for (const int value : {0x00, 0x7F, 0xFF}) {
        Bytes damaged = whole;
        damaged[position] = static_cast<std::uint8_t>(value);
        DecodePicture(damaged);
      }
    }
  }
}

TEST(DecodePicture, DoesNotBelieveWildSizes) {
  struct Header {
    const char* name;
    int width, height;  // where the sizes lie
    bool bigEndian;
    int bytes;
  };
  constexpr Header HEADERS[] = {{"interlaced.gif", 6, 8, false, 2}, {"palette.png", 16, 20, true, 4}};
  for (const Header& header : HEADERS) {
    Bytes picture = LoadPicture(header.name);
    for (const int place : {header.width, header.height}) {
      // The same byte throughout reads alike in either byte order: two give 32,639 and four give
      // 2,139,062,143, both still positive as signed numbers.
      for (int i = 0; i < header.bytes; ++i) picture[place + i] = 0x7F;
    }
    EXPECT_EQ(DecodePicture(picture).width, 0) << header.name;
  }
}

TEST(EncodePng, KeepsEveryPixel) {
  engine::Pixmap picture(3, 2);
  // The 24 bytes run from 0 to 253 without a repeat, so swapped channels, rows or a changed alpha
  // would show.
  for (std::size_t i = 0; i < picture.rgba.size(); ++i) picture.rgba[i] = static_cast<std::uint8_t>(i * 11);
  const engine::Pixmap read = DecodePicture(EncodePng(picture));
  EXPECT_EQ(read.width, 3);
  EXPECT_EQ(read.rgba, picture.rgba);
}
