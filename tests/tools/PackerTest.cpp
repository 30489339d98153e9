/*
 * Runs the packer over small source trees in a temporary folder and compares the bytes, pictures
 * and messages that come out. Sources writes the files and packs them; Svg and Filled make
 * drawings of a known size and colour, and Look turns a packed picture back into a short text. The
 * first two tests fix the binary layouts byte by byte, and the others go the whole way from the
 * written sources.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "framework/io/Bytes.h"
#include "support/TestFolder.h"
#include "tools/pack/Packer.h"
#include "tools/pack/SpriteFile.h"

using testing::ElementsAre;
using testing::Key;
using testing::StartsWith;

namespace {

/// A tree of sources as people write them.
class Sources {
 public:
  void Write(const std::string& name, const std::string& text) const {
    const std::filesystem::path path = folder_ / ("assets/" + name);
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
  }

  // Reads the sources anew on each call, while the picture cache keeps its place in the test's
  // folder, so a second call can use what the first one left there.
  std::map<std::string, Bytes> Pack() const {
    std::vector<std::string> files;
    const std::vector<pack::Package> packages = pack::Package::ReadAll(folder_ / "assets", files);
    pack::PictureCache pictures(folder_ / "pictures");
    return pack::Packer(packages, pictures, files).MakeData();
  }

  /// Without the folder.
  std::string MistakeIn(const std::string& file) const {
    try {
      Pack();
    } catch (const pack::Mistake& mistake) {
      // Cuts the path off only if the message blames the expected file. With another file to
      // blame, the message comes back whole, and a case that starts with ":" fails and shows it.
      const std::string start = folder_ / ("assets/" + file);
      return mistake.Message().starts_with(start) ? mistake.Message().substr(start.size()) : mistake.Message();
    }
    return "none";
  }

 private:
  TestFolder folder_;
};

std::string Svg(int width, int height, const std::string& content) {
  return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(width) + "\" height=\"" +
         std::to_string(height) + "\">" + content + "</svg>";
}

std::string Filled(const std::string& color) { return "<rect width='100%' height='100%' fill='" + color + "'/>"; }

/// Size and the middle pixel.
std::string Look(const Bytes& png) {
  const pack::Pixels picture = pack::DecodePng(png);
  const auto [width, height] = picture.size;
  // Each pixel takes 4 bytes, row after row: in a 12x8 picture the middle is pixel 4 * 12 + 6 =
  // 54, at byte 216.
  const std::uint8_t* middle = &picture.rgba[static_cast<std::size_t>((height / 2 * width + width / 2) * 4)];
  char text[40];
  snprintf(text, sizeof text, "%dx%d #%02x%02x%02x%02x", width, height, middle[0], middle[1], middle[2], middle[3]);
  return text;
}

std::string ToText(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

}  // namespace

TEST(PackFile, LiesAsItsReadersExpect) {
  EXPECT_EQ(pack::MakePackFile({}), Hex("0 0 0 0 0 0 0 0 0 0 0 0"));
  // The name and the content each follow their length in four bytes, high byte first: 5 before
  // "a.txt" and 2 before "hi".
  EXPECT_EQ(pack::MakePackFile({{"a.txt", TextBytes("hi")}}),
            Hex("0 0 0 0  0 0 0 6  0 0 0 1  0 0 0 5 61 2E 74 78 74  0 0 0 0  0 0 0 2  0  0 0 0 2 68 69"));
}

TEST(SpriteFile, LiesAsItsReadersExpect) {
  const pack::Piece piece{.image = 3, .size = {16, 16}, .at = {-8, -8}};
  // Sizes and positions take two bytes, high byte first, with negative numbers in two's
  // complement: -8 is FF F8 and 16 is 0 10.
  EXPECT_EQ(pack::MakeSpriteFile({{piece}}),
            Hex("FF  0 1  0 1  0 1  0 0  0 3  FF F8  FF F8  0  0 0  0 0  0 10  0 10  0"));
}

TEST(Packer, RendersDrawingsTwinsTemplatesAndBoxes) {
  Sources sources;
  // An image of 3x2 units comes out as 12x8, four pixels to a unit; "pixels 2x2" sets the size of
  // image 5 directly instead.
  sources.Write("shop/set.txt",
                "folder\n"
                "image 1 3x2\nimage 2 2x2\nenglish image 2 4x2\nimage 3-4 1x1\nimage 5 8x8 pixels 2x2\nimage 6 9x9\n"
                "image 7 4x2\n pieces 2x2 from 0,0 of shop 1-2\nsprite 2 image 2\n");
  sources.Write("shop/001-red.svg", Svg(3, 2, Filled("#ff0000")));
  sources.Write("shop/002-word.ja.svg", Svg(2, 2, Filled("#00ff00")));
  sources.Write("shop/002-word.en.svg", Svg(4, 2, Filled("#0000ff")));
  // The template gives one picture for each row of the table of the same name: row 4 puts #040506
  // in place of $color, which 004.png shows below.
  sources.Write("shop/dots.svg.in", Svg(1, 1, Filled("$color")));
  sources.Write("shop/dots.tsv", "image\tcolor\n3\t#010203\n4\t#040506\n");
  sources.Write("shop/005-veil.svg", Svg(8, 8, "<g opacity='.5'>" + Filled("#ffffff") + "</g>"));

  const std::map<std::string, Bytes> data = sources.Pack();
  EXPECT_EQ(ToText(data.at("shop/img.txt")),
            "1\t001.png,bin,bi,3x2\n2\t002.png,bin,bi,2x2,e4x2\n3\t003.png,bin,bi,1x1\n4\t004.png,bin,bi,1x1\n"
            "5\t005.png,bin,bi,8x8\n6\t006.png,bin,bi,9x9\n7\t007.png,bin,bi,4x2");
  EXPECT_EQ(Look(data.at("shop/001.png")), "12x8 #ff0000ff");
  EXPECT_EQ(Look(data.at("shop/002.png")), "8x8 #00ff00ff");
  EXPECT_EQ(Look(data.at("shop/English.lproj/002.png")), "16x8 #0000ffff");
  EXPECT_EQ(Look(data.at("shop/004.png")), "4x4 #040506ff");
  // Half of 255 is rounded up to 80 in hex, and the white keeps its full value beside that alpha
  // instead of being multiplied by it.
  EXPECT_EQ(Look(data.at("shop/005.png")), "2x2 #ffffff80");
  // Image 6 has no drawing here, so only the size of what takes its place is checked, not the
  // colour.
  EXPECT_THAT(Look(data.at("shop/006.png")), StartsWith("36x36"));
  // Two pieces of 2x2 units stand side by side. The middle, at x 8 of 16, is the first column of
  // the second piece and so has the green of image 2.
  EXPECT_EQ(Look(data.at("shop/007.png")), "16x8 #00ff00ff");
  EXPECT_TRUE(data.contains("shop/English.lproj/002.seb")) << "the whole of an image that has another size";
  EXPECT_EQ(sources.Pack(), data) << "the second time from the cache";
}

TEST(Packer, GivesClearPixelsTheColourBesideThem) {
  Sources sources;
  sources.Write("a/set.txt", "folder\nimage 0 4x1 pixels 4x1");
  sources.Write("a/000-half.svg", Svg(4, 1, "<rect width='2' height='1' fill='#ff8000'/>"));
  const pack::Pixels picture = pack::DecodePng(sources.Pack().at("a/000.png"));
  // The rectangle covers the first two of four pixels, so bytes 8 to 11 are the first clear one.
  // Its colour must match its neighbour's, or smoothing across the edge would mix in another
  // colour.
  const std::vector<std::uint8_t> third(picture.rgba.begin() + 8, picture.rgba.begin() + 12);
  EXPECT_THAT(third, ElementsAre(0xFF, 0x80, 0, 0));
}

TEST(Packer, PacksSeveralListsTogether) {
  // Both event folders have a list of their own but end up in one event.dat. Without the word
  // "folder" in a list the result is one .dat instead of loose files.
  Sources sources;
  sources.Write("event/0/set.txt", "image 0 1x1\nsprite 0");
  sources.Write("event/12/set.txt", "image 0 1x1");
  sources.Write("texts/a.txt", "hello");
  EXPECT_THAT(sources.Pack(), ElementsAre(Key("event.dat"), Key("texts.dat")));
}

TEST(Packer, NamesThePlaceOfAMistake) {
  const struct {
    const char *name, *text, *message;
  } cases[] = {
      {"001-a.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='2' height='2'/>",
       ": is drawn in 2x2, its set.txt says 1x1"},
      {"002-b.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='1' height='1'/>", ": picture 2 isn't listed in"},
      {"001-a.svg", "<svg xmlns='http://www.w3.org/2000/svg'\n width='1' height='1'><rect></svg>", ":2: "},
      {"a.svg.in", "<svg\n fill='$ink'/>", ":2: the table has no column \"ink\""},
      {"set.txt", "image 1 1x1\r\n", ":1: ends in a carriage return"},
      {"set.txt", "image 1\n", ":1: \"\" is no size"},
      {"Big.txt", "", ": the name must be in lower case"},
  };
  // Each case starts from a good list with image 1 in 1x1 and adds one broken file; the set.txt
  // cases write over that list.
  for (const auto& [name, text, message] : cases) {
    Sources sources;
    sources.Write("a/set.txt", "image 1 1x1");
    // The table has a color column but no ink, so the template case fails on its variable and not
    // for want of a table.
    if (std::string_view(name).ends_with(".in")) sources.Write("a/a.tsv", "image\tcolor\n1\t#fff\n");
    sources.Write("a/" + std::string(name), text);
    // Only the start is compared, which leaves the wording after ":2: " open in the case of broken
    // XML.
    EXPECT_THAT(sources.MistakeIn("a/" + std::string(name)), StartsWith(message)) << name;
  }
}
