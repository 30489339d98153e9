/*
 * Judges fonts by their measures and by the pixels they leave. Draw runs a piece of drawing code
 * and gives back a Picture, on which the tests count ink or which they compare pixel by pixel with
 * a second drawing, so no stored reference pictures are needed. FontFace is tried on its own with
 * a font file that is cut shorter and shorter.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "base/Text.h"
#include "engine/Colors.h"
#include "engine/gui/Gui.h"
#include "engine/render/Font.h"
#include "engine/render/FontFace.h"
#include "support/TestFolder.h"

using namespace engine;

namespace {

constexpr Color BLACK{0, 0, 0, 1};

// Belongs to the system, not to the test data: SurvivesDamagedFiles needs this font to be
// installed and works on a copy of it.
const std::string FONT_FILE = "/usr/share/fonts/truetype/migmix/migu-1m-regular.ttf";

// Whatever is not counted as white is ink, so the rectangle has to lie within the picture.
int Ink(const Picture& picture, int x, int y, int width, int height) {
  return width * height - picture.Count(WHITE, x, y, width, height);
}

}  // namespace

TEST(Font, IsFoundByName) {
  const std::shared_ptr<Font> font = Font::Load("Fonts/default");
  ASSERT_TRUE(font);
  EXPECT_EQ(Font::Load("Fonts/default"), font);
  EXPECT_EQ(Font::Load("Fonts/default-ja"), nullptr);
  for (const char32_t character : U"A¥あ漢ｶﾞＡ～〜・…◆○★♪①⑳") {
    // The loop over the literal also meets its closing zero, which is let pass.
    EXPECT_TRUE(character == 0 || font->HasCharacter(character)) << std::hex << std::uint32_t(character);
  }
  EXPECT_FALSE(font->HasCharacter(U'😀'));
}

TEST(Font, MeasuresInHalvesOfItsSize) {
  struct Case {
    const char* text;
    int size;
    float width, height;
  };
  // Narrow characters take half of the size and wide ones all of it: the seven narrow ones of the
  // fourth case make 7 * 5 = 35. The widest line sets the width, each line adds the size to the
  // height, even an empty text has one line, and a broken byte counts as one narrow character.
  constexpr Case CASES[] = {{"", 12, 0, 12},         {"a", 15, 7.5f, 15},        {"漢字", 15, 30, 15},
                            {"ｶﾞﾁｬ ..", 10, 35, 10}, {"a\n漢字\nb", 10, 20, 30}, {"\xFF", 10, 5, 10}};
  const std::shared_ptr<Font> font = Font::Load("Fonts/default");
  for (const Case& test : CASES) {
    EXPECT_EQ(font->Width(test.text, test.size), test.width) << test.text;
    EXPECT_EQ(font->Height(test.text, test.size), test.height) << test.text;
  }
}

TEST(Font, DrawsInsideOfItsLine) {
  const std::shared_ptr<Font> font = Font::Load("Fonts/default");
  for (const int size : {12, 24, 54}) {
    for (const FontStyle style : {FontStyle::Normal, FontStyle::Bold, FontStyle::Italic, FontStyle::BoldItalic}) {
      const Picture picture = Draw(200, 100, [&] { font->Draw("漢A\n国", 20, 10, size, style, BLACK); });
      EXPECT_GT(Ink(picture, 20, 10, size, size), size * size / 8);
      EXPECT_GT(Ink(picture, 20 + size, 10, size / 2, size), size);
      // The second line may run out of the picture: at size 54 it starts at 64, and only 90 - 54 =
      // 36 rows are left to look at.
      EXPECT_GT(Ink(picture, 20, 10 + size, size, std::min(size, 90 - size)), 0);
      EXPECT_EQ(Ink(picture, 0, 0, 200, 10), 0) << size;
      // Slanted glyphs may reach left of their start by up to a tenth of the size, 5 pixels at
      // size 54.
      EXPECT_EQ(Ink(picture, 0, 0, 20 - size / 10, 100), 0) << size;
    }
  }
}

TEST(Font, LettersStayWholeInAGroupBetweenPixels) {
  const std::shared_ptr<Font> font = Font::Load("Fonts/default");
  const auto draw = [&](float at) {
    return Draw(90, 40, [&] {
      gui::BeginGroup({at, at, 80, 30});
      font->Draw("game", 0, 0, 24, FontStyle::Normal, BLACK);
      gui::EndGroup();
    });
  };
  // A group at 4.5 has to look exactly like one at 5, so glyphs go to whole pixels instead of
  // being blurred over two.
  const Picture whole = draw(5), between = draw(4.5f);
  for (int y = 0; y < 40; ++y) {
    for (int x = 0; x < 90; ++x) ASSERT_EQ(whole.At(x, y), between.At(x, y)) << x << ", " << y;
  }
}

TEST(Font, DrawsMoreDifferentGlyphsThanTheAtlasHolds) {
  const std::shared_ptr<Font> font = Font::Load("Fonts/default");
  const auto draw = [&] { font->Draw("永", 0, 0, 90, FontStyle::Normal, BLACK); };
  const Picture before = Draw(90, 90, draw);
  const Picture meanwhile = Draw(90, 90, [&] {
    draw();  // and is still to be sent when its place in the atlas is given to others
    // These are drawn at x = 100, right of the 90 pixels of the picture, so they leave no ink in
    // it. The range ends at U+5D9F, before 永 at U+6C38, so the loop doesn't ask for that glyph
    // again.
    for (char32_t character = 0x4E00; character < 0x4E00 + 4000; ++character) {
      font->Draw(ToUtf8(std::u32string(1, character)), 100, 0, 90, FontStyle::Normal, BLACK);
    }
  });
  const Picture after = Draw(90, 90, draw);
  for (int y = 0; y < 90; ++y) {
    for (int x = 0; x < 90; ++x) {
      ASSERT_EQ(before.At(x, y), meanwhile.At(x, y)) << x << ", " << y;
      // Shows that the glyph also comes out the same when it is drawn anew after the others.
      ASSERT_EQ(before.At(x, y), after.At(x, y)) << x << ", " << y;
    }
  }
}

TEST(Font, RendersTextsAsPicturesWithRoomForTheOutline) {
  const std::shared_ptr<Font> font = Font::Load("Fonts/default");
  const Picture plain(font->Render("木", 30, FontStyle::Normal, {1, 0, 0, 0.5f}));
  const Picture outlined(font->Render("木", 30, FontStyle::Normal, {1, 0, 0, 0.5f}, 3));
  EXPECT_EQ(plain.Width(), 30);
  // The outline adds its 3 pixels on both sides, 30 + 2 * 3 = 36, which moves the glyph itself by
  // 3 in the check below.
  EXPECT_EQ(outlined.Width(), 36);
  for (int y = 0; y < 30; ++y) {
    for (int x = 0; x < 30; ++x) {
      // The 1 allows for a rounding difference of one step.
      EXPECT_GE(outlined.At(x + 3, y + 3).a + 1, plain.At(x, y).a) << x << ", " << y;
      // Red stays full even where the glyph is transparent: the colour is not multiplied by the
      // alpha.
      EXPECT_EQ(plain.At(x, y).r, 255);
    }
  }
  // Half of 255 is 127.5, rounded up.
  EXPECT_EQ(plain.At(15, 15).a, 128);  // on the trunk
}

TEST(FontFace, SurvivesDamagedFiles) {
  EXPECT_THROW(FontFace("/nowhere/font.ttf"), FileNotFoundException);

  const TestFolder folder;
  const std::string file = folder / "font.ttf";
  std::filesystem::copy_file(FONT_FILE, file);
  std::uintmax_t length = std::filesystem::file_size(file);
  int drawn = 0;
  // Whole numbers make this end: 10, 7, 4, 2, 1, 0. The first round works on the undamaged file,
  // and each further one cuts the same file again.
  for (; length > 0; length = length * 7 / 10) {
    std::filesystem::resize_file(file, length);
    try {
      const FontFace face(file);
      for (const char32_t character : U"Ag漢字") drawn += face.Draw(character, 24, false, 2).width;
    } catch (const IllegalFileException&) {
    }
  }
  EXPECT_GT(drawn, 0);
  // The last round left a single byte. The braces are needed, as FontFace(file) would declare a
  // new variable named file.
  EXPECT_THROW(FontFace{file}, IllegalFileException);
}
