/*
 * Draws text into small pictures and measures the pixels it leaves, so that one way of drawing can
 * be compared with another. DrawOnScreen makes the picture at a given scale, FindInk reduces it to
 * a box in units, and ExpectMoved compares two such boxes within a tolerance counted in pixels.
 * Tests that draw keep a LanguageHost alive and change its language or scale between drawings.
 * Font scale, line space and the configured language are static, so a test that changes them puts
 * them back for the tests after it.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "base/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/GraphicsRoads.h"
#include "framework/graphics/text/FontTextures.h"
#include "framework/graphics/text/TextContents.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/io/FakeHost.h"
#include "framework/language/Language.h"

namespace {

// Colours are ARGB with alpha in the highest byte, so EDGE and PAPER are opaque.
constexpr int INK = Graphics::BLACK, EDGE = 0xFFE07030, PAPER = 0xFFFFF8E8;

// Both answers are read from the fields at each call, so a test can switch language or scale while
// the host is in use.
struct LanguageHost : FakeHost {
  std::string LanguageCode() override { return japanese ? "ja-JP" : "en-US"; }
  bool Japanese() override { return japanese; }
  float ScaleRatio() override { return scale; }

  bool japanese = true;
  float scale = 200;
};

/// A screen of 100 x 60 units.
Picture DrawOnScreen(float scale, const std::function<void(Graphics&)>& draw) {
  // The scale is the number of pixels for 100 units: 200 gives a picture of 200 x 120 pixels.
  return Draw(static_cast<int>(scale), static_cast<int>(scale * 0.6f), [&] {
    Graphics g;
    g.Scale(scale);
    draw(g);
  });
}

/// The pixels that aren't white, in units.
RectangleF FindInk(const Picture& picture, float scale) {
  // Starts inside out, so the first inked pixel sets all four sides. A picture without ink keeps
  // left 100 and right 0.
  Rectangle box{picture.Width(), picture.Height(), 0, 0};
  for (int y = 0; y < picture.Height(); ++y) {
    for (int x = 0; x < picture.Width(); ++x) {
      if (AreNear(picture.At(x, y), {255, 255, 255})) continue;
      // Right and bottom lie one past the last pixel: a single pixel at x = 5 gives 5 to 6, a
      // width of 1.
      box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1), std::max(box.bottom, y + 1)};
    }
  }
  const auto units = [=](int pixels) { return static_cast<float>(pixels) * 100 / scale; };
  return {units(box.left), units(box.top), units(box.right), units(box.bottom)};
}

/// `pixels`: by how many they may differ.
void ExpectMoved(const RectangleF& from, const RectangleF& to, float x, float y, float scale, float pixels = 1.1f) {
  // At scale 200 a pixel is half a unit, so the usual 1.1 pixels allow 0.55 units.
  const float tolerance = pixels * 100 / scale;
  EXPECT_NEAR(to.left, from.left + x, tolerance);
  EXPECT_NEAR(to.right, from.right + x, tolerance);
  EXPECT_NEAR(to.top, from.top + y, tolerance);
  EXPECT_NEAR(to.bottom, from.bottom + y, tolerance);
}

// Uses up to about 90 units below `y`, which lets LooksTheSameInBatches place one block at 8 and
// the next at 120.
void DrawForms(Graphics& g, const std::string& text, float y) {
  g.DrawString(text, 8, y);
  g.DrawStringBold(text, 88, y, EDGE);
  g.DrawStringShadow(text, 168, y, 0x60000000);
  y += 18;
  TextContents shrunk(text, 0xFF2060C0, TextContents::Styles::Shadow);
  // Five full-width characters take 60 units at size 12, so a limit of 40 forces the text to
  // shrink.
  shrunk.WidthMax = 40;
  shrunk.Draw(g, 8, y, Graphics::ANCHOR_DEFAULT);
  g.DrawText(text, 88, y, 40);
  g.DrawTextBold(text, 168, y, 60, EDGE);
  y += 18;
  g.DrawString2("<co=e02020>赤</co>い<br>" + text, 8, y);
  const FontGuard large(g, 20);
  g.PushFontTexture(true);
  {
    // Ends with its block, before the font texture setting is popped, so white doesn't reach the
    // lines below.
    const ColorGuard white(g, Graphics::WHITE);
    g.DrawStringBold(text, 88, y, INK);
  }
  g.PopFontTexture();

  // Around points and lines that show where they belong
  y += 40;
  // `large` is still alive here, so the small size needs a guard of its own. Both end with the
  // function, the later one first.
  const FontGuard usual(g, Font::SIZE_SMALL);
  constexpr int HORIZONTAL[] = {Graphics::ANCHOR_LEFT, Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT};
  constexpr int VERTICAL[] = {Graphics::ANCHOR_TOP, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM};
  constexpr float COLUMNS[] = {8, 120, 232};
  g.DrawLine(0, y, 240, y, 1, EDGE);
  for (int i = 0; i < 3; ++i) {
    g.DrawLine(COLUMNS[i], y - 14, COLUMNS[i], y + 14, 1, EDGE);
    // Pairs the anchors diagonally: left with top, centre with middle, right with bottom.
    g.DrawString(text, COLUMNS[i], y, HORIZONTAL[i] | VERTICAL[i]);
  }
}

}  // namespace

TEST(Text, IsPlacedByItsAnchor) {
  LanguageHost language;
  const struct {
    int anchor;
    // Fractions of the text's own size: -0.5 in x moves it left by half its width, -1 in y moves
    // it up by a whole line of 12 units.
    float x, y;  // in widths and heights
  } cases[] = {{Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, -0.5f, 0},
               {Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE, -1, -0.5f},
               {Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM, 0, -1}};
  for (const float scale : SCALES) {
    language.scale = scale;
    const auto draw = [&](int anchor) {
      return FindInk(DrawOnScreen(scale, [&](Graphics& g) { g.DrawString("位置gy", 50, 30, anchor); }), scale);
    };
    const RectangleF plain = draw(Graphics::ANCHOR_DEFAULT);
    const float width = Font().StringWidthF("位置gy");
    // Glyphs may leave a little room at their sides, so the ink only has to begin within a unit of
    // the point.
    EXPECT_NEAR(plain.left, 50, 1);
    EXPECT_NEAR(plain.top, 30, 1);
    for (const auto& [anchor, x, y] : cases) ExpectMoved(plain, draw(anchor), width * x, 12 * y, scale);
  }
}

TEST(Text, OutlineAndShadowLieAroundIt) {
  LanguageHost language;
  for (const float scale : SCALES) {
    const auto ink = [&](auto draw) { return FindInk(DrawOnScreen(scale, draw), scale); };
    const RectangleF plain = ink([](Graphics& g) { g.DrawString("文字", 20, 20); });
    const RectangleF bold = ink([](Graphics& g) { g.DrawStringBold("文字", 20, 20, EDGE); });
    const RectangleF shadow = ink([](Graphics& g) { g.DrawStringShadow("文字", 20, 20, EDGE); });
    // The outline adds one unit on every side. Taking it off again must give the box of the plain
    // text.
    ExpectMoved(plain, {bold.left + 1, bold.top + 1, bold.right - 1, bold.bottom - 1}, 0, 0, scale);
    // The shadow adds a unit only at the right and the bottom, so left and top are compared as
    // they are.
    ExpectMoved(plain, {shadow.left, shadow.top, shadow.right - 1, shadow.bottom - 1}, 0, 0, scale);

    const RectangleF picture = ink([](Graphics& g) {
      g.PushFontTexture(true);
      g.DrawStringBold("文字", 20, 20, EDGE);
    });
    // Text that goes through a font texture may lie up to 2.1 pixels off, about one unit at scale
    // 200.
    ExpectMoved(bold, picture, 0, 0, scale, 2.1f);
  }
}

TEST(Text, FormatsCountInOtherLanguages) {
  LanguageHost language;
  const auto ink = [&](std::string_view format) {
    return FindInk(DrawOnScreen(200, [&](Graphics& g) { g.DrawString(TextFormat(format), "■", 20, 20); }), 200);
  };
  const RectangleF plain = ink("");
  // In Japanese the size and the offsets of a format have no effect, hence exact equality.
  EXPECT_EQ(ink("10,+5,+3"), plain);
  language.japanese = false;
  // Size 12 is what the Japanese text had, so only the offsets 5 and 3 remain as a difference.
  ExpectMoved(plain, ink("12,+5,+3"), 5, 3, 200);
  // Smaller, about the middle of the line.
  const RectangleF smaller = ink("");
  EXPECT_NEAR(smaller.Height(), plain.Height() * 10 / 12, 1);
  // Top plus bottom is twice the middle, so the middles may differ by half a unit.
  EXPECT_NEAR(smaller.top + smaller.bottom, plain.top + plain.bottom, 1);
}

TEST(Text, TheScaleOfALanguageCountsOnce) {
  LanguageHost language;
  language.japanese = false;
  const std::function<void(Graphics&)> ways[] = {
      [](Graphics& g) { g.DrawString("■", 20, 20); },
      [](Graphics& g) {
        TextLayout::Draw(g, "■", 20, 20, 60, 30, INK, 1, Graphics::ANCHOR_DEFAULT);  // with room for two lines
      },
      [](Graphics& g) {
        const Ref<Image> image = Image::CreateImage(64, 32, Image::Format::ARGB32);
        Graphics(image).DrawString("■", 10, 4);
        // The string lies at 10, 4 in the image, so drawing the image at 10, 16 puts it at 20, 20
        // like the first way.
        g.DrawImage(image, 10, 16);
      }};
  for (const auto& draw : ways) {
    const auto height = [&](int percent) {
      Font::SetScale(percent);
      // Runs after the height has been measured, since the return value is computed before locals
      // are destroyed. Without it the changed scale would stay for later drawings.
      const Finally restore([] { Font::SetScale(100); });
      return FindInk(DrawOnScreen(450, draw), 450).Height();
    };
    // A scale that counted twice would give 64 percent of the height instead of 80.
    EXPECT_NEAR(height(80), height(100) * 8 / 10, 0.3f);
  }
}

TEST(Text, IsShrunkToItsWidth) {
  LanguageHost language;
  const auto height = [](const TextContents& text) {
    return FindInk(DrawOnScreen(450, [&](Graphics& g) { text.Draw(g, 10, 10, Graphics::ANCHOR_DEFAULT); }), 450)
        .Height();
  };
  TextContents text("■■■■■");
  const float full = height(text);
  text.WidthMax = 50;
  // Five squares of 12 units need 60. To fit into 50 the size falls to 10, and the height falls
  // with it.
  EXPECT_NEAR(height(text), full * 10 / 12, 0.5f);
  text.WidthMax = 1;
  EXPECT_NEAR(height(text), full * 3 / 12, 0.5f);  // never below 3

  DrawOnScreen(200, [&](Graphics& g) {
    EXPECT_EQ(g.DrawText("社員が五人", 90, 10, -50), 50);
    EXPECT_EQ(g.TextWidth("社員が五人", 50), 50);
    // The limit of 1 can't be met: the width stops at 20, which is 4 units for each of the five
    // characters.
    EXPECT_EQ(g.TextWidth("社員が五人", 1), 20);

    const std::vector<std::string> labels = {"はい", "いいえ"};
    // The longest label has three characters and needs 36 units at size 12, so -1 says that
    // nothing has to change. For 30 units the size is 30 / 3 = 10, and for 1 it stops at 5.
    EXPECT_EQ(g.GetFontSize(36, labels), -1);
    EXPECT_EQ(g.GetFontSize(30, labels), 10);
    EXPECT_EQ(g.GetFontSize(1, labels), 5);

    // Only translated labels become smaller.
    const auto choose = [&](int chosen) {
      // Host and Config must name the same language before Init runs, so it comes last.
      language.japanese = chosen == Language::JAPANESE;
      Config::LANGUAGE = chosen;
      Language::Init();
    };
    // Keeps the former language by value and must be created before the first choose(), which
    // overwrites it.
    const Finally restore([&, before = Config::LANGUAGE] { choose(before); });
    choose(Language::JAPANESE);
    EXPECT_EQ(g.BeginReduceFont(27, labels), 0);
    choose(Language::ENGLISH);
    // English text is drawn at 10/12 of its size, so the longest label takes 30 units and fits.
    // For 27 it has to go down to 9 units a character.
    EXPECT_EQ(g.BeginReduceFont(30, labels), 0);
    g.EndReduceFont();
    EXPECT_EQ(g.BeginReduceFont(27, labels), 1);
    EXPECT_EQ(g.StringWidth("いいえ"), 27);
    g.EndReduceFont();
    // The nominal size is 12 again, although English text is drawn smaller.
    EXPECT_EQ(g.GetFont().GetHeight(), 12);
  });
}

TEST(Text, LinesThatAreHigherThanTheirBoxBeginAtItsTop) {
  LanguageHost language;
  const auto ink = [](auto draw) { return FindInk(DrawOnScreen(200, draw), 200); };
  const RectangleF plain = ink([](Graphics& g) { g.DrawString2("■<br>■", 20, 30); });
  // The offsets are those of a single line of 12 units: half of it for the middle, all of it for
  // the bottom. Counting both lines would give -12 and -24.
  const std::pair<int, float> cases[] = {{Graphics::ANCHOR_MIDDLE, -6}, {Graphics::ANCHOR_BOTTOM, -12}, {0, 0}};
  for (const auto& test : cases) {
    const RectangleF box =
        ink([&](Graphics& g) { g.DrawText("■<br>■", 20, 30, 70, Graphics::ANCHOR_LEFT | test.first); });
    ExpectMoved(plain, box, 0, test.second, 200);
  }
}

TEST(Text, OutlinesFollowTheSpaceBetweenLines) {
  LanguageHost language;
  const auto ink = [](auto draw) { return FindInk(DrawOnScreen(200, draw), 200); };
  Graphics::SetLineSpace(10);
  const RectangleF plain = ink([](Graphics& g) { g.DrawString("■\n■", 20, 5); });
  const RectangleF bold = ink([](Graphics& g) { g.DrawStringBold("■\n■", 20, 5, EDGE); });
  // The line space is static and would otherwise shift the lines of later tests. Both pictures
  // have been measured by now.
  Graphics::SetLineSpace(0);
  // Two lines of 12 units reach 24 at most, so more than 28 shows that the space between them
  // counts.
  EXPECT_GT(plain.Height(), 28);
  // One unit of outline above and one below. An outline that ignored the line space would end
  // about 10 units too high.
  EXPECT_NEAR(bold.Height(), plain.Height() + 2, 0.6f);
}

TEST(Text, CharactersAreCountedInUnitsOfUtf16) {
  LanguageHost language;
  const auto ink = [](auto draw) { return FindInk(DrawOnScreen(200, draw), 200); };
  EXPECT_EQ(ink([](Graphics& g) {
              g.DrawChars(u"新人社員", 20, 20, 2, 2);
              // Start 1 and length 2 reach past the two characters. It is called within the
              // compared drawing, so anything drawn before the exception would show as extra ink.
              EXPECT_THROW(g.DrawChars(u"社員", 0, 0, 1, 2), ArgumentOutOfRangeException);
            }),
            ink([](Graphics& g) { g.DrawString("社員", 20, 20); }));
}

TEST(TextContents, TheStyleBringsItsSecondColour) {
  using Styles = TextContents::Styles;
  EXPECT_EQ(TextContents("a").Color2, 0);
  // A shadow without a colour of its own gets black at a quarter of full alpha.
  EXPECT_EQ(TextContents("a", INK, Styles::Shadow).Color2, 0x40000000);
  TextContents text("a", INK, Styles::Bold, EDGE);
  // The cast value counts as bold, and a change of style leaves the given second colour alone.
  text.SetStyle(static_cast<Styles>(7));
  EXPECT_TRUE(text.IsBold());
  EXPECT_EQ(text.Color2, EDGE);
}

TEST(Text, WaitsInBatchesAndGoesWithPictures) {
  LanguageHost language;
  for (const float scale : SCALES) {
    const auto ink = [&](auto draw) { return FindInk(DrawOnScreen(scale, draw), scale); };
    const RectangleF plain = ink([](Graphics& g) { g.DrawString("文字", 20, 20); });
    EXPECT_EQ(plain, ink([](Graphics& g) {
                // Ends with the lambda, so the waiting text is drawn before the picture is
                // measured.
                const GLRenderGuard batch(g, true);
                g.DrawString("文字", 20, 20);
              }));

    for (const int density : {1, 2}) {
      const Ref<Image> image = Image::CreateImage(64 * density, 32 * density, Image::Format::ARGB32);
      // At density 2 the image has 128 x 64 pixels but still stands for 64 x 32 units, so it takes
      // the same room on the screen. The scale of `inner` grows with the density to match.
      image->SetStandardResolution(64, 32);
      Graphics inner(image);
      inner.Scale(static_cast<float>(density) * 100);
      inner.DrawString("文字", 10, 4);
      ExpectMoved(plain, ink([&](Graphics& g) { g.DrawImage(image, 10, 16); }), 0, 0, scale);
    }
  }
}

TEST(Text, PicturesOfTextsServeEveryAlpha) {
  LanguageHost language;
  const auto draw = [](int color) {
    return DrawOnScreen(200, [=](Graphics& g) {
      g.PushFontTexture(true);
      g.DrawString("■", 20, 20, Graphics::ANCHOR_DEFAULT, color);
    });
  };
  // Pixel 52 is unit 26 at this scale, inside the square that begins at 20. Alpha 0x80 leaves 127
  // of the white behind it.
  EXPECT_TRUE(AreNear(draw(0x80FF0000).At(52, 52), {255, 127, 127}));
  EXPECT_TRUE(AreNear(draw(0xFFFF0000).At(52, 52), {255, 0, 0}));

  const FontTextures::Text text{"■", 24, engine::FontStyle::Normal, Graphics::RED, 0};
  const Ref<Image> picture = FontTextures::Get(*Font::GetDefaultGUIFont(), text);
  EXPECT_EQ(FontTextures::Get(*Font::GetDefaultGUIFont(), text), picture);
  // Looks before it counts: the picture must survive 40 rounds and be gone after the 41st, even
  // though the test still holds a Ref to it.
  for (int frame = 0; frame <= 40; ++frame) {
    EXPECT_FALSE(picture->IsDisposed());
    ++Config::checkCount_;
    Image::UnuseExpirationImages();
  }
  EXPECT_TRUE(picture->IsDisposed());
}

/// All forms for a person's eye: pictures/Texts.png in the folder where the test runs.
TEST(Text, LooksTheSameInBatches) {
  LanguageHost language;
  language.scale = 300;
  const auto draw = [&](bool batched) {
    return Draw(720, 720, [&] {
      Graphics g;
      g.Scale(language.scale);
      if (batched) g.BeginGLRender(true);
      g.FillRect(0, 0, 240, 240, PAPER);
      // The language changes in the middle of a batch, so text that is still waiting must keep the
      // form it had when it was added.
      language.japanese = true;
      DrawForms(g, "社員を募集", 8);
      language.japanese = false;
      DrawForms(g, "Hire staff", 120);
      g.EndGLRender();
    });
  };
  const Picture plain = draw(false), batched = draw(true);
  std::filesystem::create_directories("pictures");
  plain.SavePng("pictures/Texts.png");
  int different = 0;
  for (int y = 0; y < plain.Height(); ++y) {
    // Counts pixels that differ by more than a tolerance of 3, since blending in another order may
    // round differently.
    for (int x = 0; x < plain.Width(); ++x) different += !AreNear(plain.At(x, y), batched.At(x, y), 3);
  }
  EXPECT_EQ(different, 0);
}
