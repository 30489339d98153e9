/*
 * Draws images whose pixels come from a halved texture, from an option file's pieces, from a
 * shared atlas or from recorded text, and compares the result pixel by pixel. Most tests build an
 * image, hand a drawing lambda to DrawThrough together with a scale in percent, and count colours
 * in the Picture that comes back. Drawing calls speak in design units but expectations in pixels,
 * so at 200 percent a place of 1, 1 is looked for at 2, 2.
 */
#include <gtest/gtest.h>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/GraphicsRoads.h"
#include "framework/graphics/offscreen/Offscreen.h"

// Images that don't lie in a texture of their own, as they are drawn.

namespace {

/// An option file: bytes, with pieces as 16-bit numbers.
class OptionFile {
 public:
  OptionFile(std::initializer_list<int> head) { Add(head); }
  OptionFile& Add(std::initializer_list<int> bytes) {
    for (const int byte : bytes) data_.push_back(static_cast<std::uint8_t>(byte));
    return *this;
  }
  /// Image, place in the cell, source rectangle.
  OptionFile& Piece(std::initializer_list<int> numbers) {
    // High byte first. The image number -1 becomes 0xFF, 0xFF, so negative numbers pass through as
    // well.
    for (const int number : numbers) Add({number >> 8 & 0xFF, number & 0xFF});
    return *this;
  }
  const std::vector<std::uint8_t>& Data() const { return data_; }

 private:
  std::vector<std::uint8_t> data_;
};

/// Red on the left, green on the right of 8 pixels.
Ref<Image> MakeHalves() {
  const Ref<Image> image = MakeImage(8, 8, Graphics::RED);
  image->Clear(4, 0, 4, 8, Graphics::LIME);
  return image;
}

// Says nothing about pixels outside the box. A test that cares about them adds a count of white or
// another box.
void ExpectBox(const Picture& picture, Pixel color, int x, int y, int width, int height) {
  EXPECT_EQ(picture.Count(color, x, y, width, height), width * height) << color << " at " << x << ", " << y;
}

}  // namespace

TEST(GraphicsImages, AHalvedTextureGetsItsDetailBackWhenThatIsNeeded) {
  // Upright stripes of one pixel, red and blue.
  const Ref<Image> stripes = MakeImage(8, 8, Graphics::RED);
  for (int x = 1; x < 8; x += 2) stripes->Clear(x, 0, 1, 8, Graphics::BLUE);
  const Bytes file = stripes->GetTexture2D()->EncodePng();
  for (const Road road : ROADS) {
    SCOPED_TRACE(testing::Message() << road);
    const auto draw = [&](const Ref<Image>& image, float size) {
      return DrawThrough(road, 100, 80, 80,
                         [&](Graphics& g) { g.DrawScaledImage(image, 0, 0, size, size, 0, 0, 8, 8); });
    };
    // Drawn at half size, each target pixel takes in one red and one blue column, hence 128 in
    // both channels. Each call loads a new image, so that both halves of the test start from a
    // halved one.
    const auto loadHalved = [&] {
      const Ref<Image> image = Image::Load(file, Image::Format::ARGB32, Image::Filter::Bilinear);
      ExpectBox(draw(image, 4), {128, 0, 128}, 0, 0, 4, 4);
      EXPECT_TRUE(image->GetImage()->IsHalved());
      return image;
    };

    const Ref<Image> zoomed = loadHalved();
    const Picture enlarged = draw(zoomed, 72);
    // At size 72 a texel is 9 pixels wide. Pixel 22 has its centre at 22.5 / 9 = 2.5, the middle
    // of the red column 2, and pixel 31 that of the blue column 3. From the halved texture both
    // would be purple.
    EXPECT_TRUE(AreNear(enlarged.At(22, 30), RED, 30)) << enlarged.At(22, 30);
    EXPECT_TRUE(AreNear(enlarged.At(31, 30), BLUE, 30)) << enlarged.At(31, 30);
    draw(zoomed, 4);
    EXPECT_FALSE(zoomed->GetImage()->IsHalved()) << "it may zoom again at once";
    // One small draw keeps the full texture, a long row of them gives it up again.
    for (int i = 0; i < 300; ++i) draw(zoomed, 4);
    EXPECT_TRUE(zoomed->GetImage()->IsHalved());

    const Ref<Image> changed = loadHalved();
    // Reading has to give the original columns 2 and 3, not their mixture. The change after it
    // must then show in a small draw too: 4 of 8 rows are 2 of 4 pixels.
    EXPECT_EQ(changed->GetARGBPixels(2, 0, 2, 1), (std::vector{Graphics::RED, Graphics::BLUE}));
    changed->Clear(0, 0, 8, 4, Graphics::LIME);
    ExpectBox(draw(changed, 4), GREEN, 0, 0, 4, 2);
  }
}

TEST(GraphicsImages, BlocksArePutTogetherFromTheirPieces) {
  // In the pieces below, image -1 is the texture of the image itself and 0 the first entry of the
  // array. The second block's strip sits 2 units down in its cell.
  const Ref<Image> other = MakeImage(8, 8, Graphics::BLUE);
  const Ref<Image> image = MakeHalves();
  // Two blocks of 8 x 8. The first shows the right half of the texture on its left and nothing on its right, the second
  // a strip of the other image.
  image->LoadOptimize(
      OptionFile{8, 8, 2, 1}.Add({1}).Piece({-1, 0, 0, 4, 0, 4, 8}).Add({1}).Piece({0, 0, 2, 0, 0, 8, 4}).Data(),
      std::array{other});
  for (const Road road : ROADS) {
    SCOPED_TRACE(testing::Message() << road);
    const Picture picture = DrawThrough(road, 200, 30, 20, [&](Graphics& g) {
      g.DrawImage(image, 1, 1);
      g.DrawImage(image, 20, 1, 2, 0, 4, 8);    // from the middle of a piece to beyond its end
      g.DrawImage(image, 20, 11, 16, 0, 8, 8);  // there is no third block
    });
    ExpectBox(picture, GREEN, 2, 2, 8, 16);
    ExpectBox(picture, BLUE, 18, 6, 16, 8);
    // The source spans 2 to 6, but the piece ends at 4. Two units remain, 4 pixels at this scale,
    // and they aren't stretched over the place.
    ExpectBox(picture, GREEN, 40, 2, 4, 16);
    // The three boxes are all that may be coloured, so the draw from the absent third block must
    // leave nothing.
    EXPECT_EQ(picture.Count(WHITE, 0, 0, 60, 40), 60 * 40 - 8 * 16 - 16 * 8 - 4 * 16);
  }
}

TEST(GraphicsImages, RegionsTurnAsAWhole) {
  const Ref<Image> image = MakeHalves();
  // A region of 8 x 4 at 16, 16 of the picture, whose two pieces changed places.
  image->LoadOptimize(
      OptionFile{255, 1}.Add({2, 16, 16, 8, 4}).Piece({-1, 0, 0, 4, 0, 4, 4}).Piece({-1, 4, 0, 0, 0, 4, 4}).Data(), {});
  for (const Road road : ROADS) {
    SCOPED_TRACE(testing::Message() << road);
    const Picture picture = DrawThrough(road, 200, 30, 20, [&](Graphics& g) {
      g.DrawImage(image, 1, 1, 16, 16, 8, 4);
      g.DrawImage(image, 1, 10, 0, 0, 8, 4);  // no region
      // Mirroring has to swap the two pieces. Were each one mirrored in its own place, green would
      // stay on the left, as a piece has a single colour.
      g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
      g.DrawImage(image, 15, 1, 16, 16, 8, 4);
    });
    ExpectBox(picture, GREEN, 2, 2, 8, 8);
    ExpectBox(picture, RED, 10, 2, 8, 8);
    ExpectBox(picture, RED, 30, 2, 8, 8);
    ExpectBox(picture, GREEN, 38, 2, 8, 8);
    ExpectBox(picture, WHITE, 0, 12, 60, 28);
  }
}

TEST(GraphicsImages, AnAtlasShowsTheSame) {
  const auto draw = [](const Ref<Image>& image) {
    return [&image](Graphics& g) {
      g.DrawImage(image, 1, 1);
      g.DrawImage(image, 11, 1, 2, 2, 10, 4);  // beyond its edge lies a neighbour
      const BlendModeGuard grey(g, Graphics::BLEND_GRAYSCALE, 0);
      g.DrawScaledImage(image, 1, 11, 16, 8, 0, 0, 8, 8);
    };
  };
  // Opens a window before the images are made.
  Draw(8, 8, [] {});
  const Ref<Image> image = MakeHalves(), neighbour = MakeImage(8, 8, Graphics::BLUE);
  // The reference must be drawn before the images get their atlas id, otherwise the atlas would be
  // compared with itself.
  const Picture alone = DrawThrough(Road::Screen, 300, 30, 20, draw(image));
  ASSERT_EQ(image->SetImageAtlasId(7), Image::Result::Success);
  // The solid blue neighbour shares the atlas, so a sample taken beyond the image's edge would
  // show up as a difference.
  ASSERT_EQ(neighbour->SetImageAtlasId(7), Image::Result::Success);
  for (const Road road : ROADS) {
    const Picture packed = DrawThrough(road, 300, 30, 20, draw(image));
    int different = 0;
    for (int y = 0; y < alone.Height(); ++y) {
      for (int x = 0; x < alone.Width(); ++x) different += !AreNear(alone.At(x, y), packed.At(x, y));
    }
    EXPECT_EQ(different, 0) << road;
  }
}

TEST(GraphicsImages, TilesOfAFillBlockMeetWithoutSeams) {
  const Ref<Image> tile = MakeImage(8, 8, static_cast<int>(0x80FF0000));
  const Picture picture = DrawThrough(Road::Screen, 450, 60, 20, [&](Graphics& g) {
    const FillGuard fill(g);
    // A tile is 36 pixels wide and starts at 10.35, so the joints fall between pixel edges. The
    // tiles are half transparent: on white they give 255, 127, 127, a pixel covered twice would be
    // a stronger red and a gap would be white.
    for (int i = 0; i < 6; ++i) g.DrawImage(tile, 2.3f + static_cast<float>(i) * 8, 2);
    g.DrawImage(tile, 55, 2, 0, 0, 1, 8);  // its own corners don't meet
  });
  const Pixel color = picture.At(20, 20);
  EXPECT_TRUE(AreNear(color, {255, 127, 127}));
  // The tiles reach from 10.35 to 226.35, so the 210 pixels from 12 on lie inside and cross all
  // five joints.
  EXPECT_EQ(picture.Count(color, 12, 20, 210, 1), 210);
  EXPECT_EQ(picture.At(250, 20), color);
}

TEST(GraphicsImages, WhatLiesBesideASourceNeverShows) {
  Draw(8, 8, [] {});
  const Ref<Image> sheet = MakeImage(96, 32, Graphics::BLUE);
  sheet->Clear(32, 0, 32, 32, Graphics::RED);
  // Four texels make a design unit, so the source 8, 0, 8, 8 below is exactly the red third,
  // texels 32 to 63, with blue on both sides.
  sheet->SetStandardResolution(24, 8);
  for (const Image::Filter filter : {Image::Filter::Point, Image::Filter::Bilinear}) {
    sheet->SetFilterMode(filter);
    for (const float scale : {200.f, 333.f, 450.f}) {
      const Picture picture = DrawThrough(Road::Screen, scale, 200, 20, [&](Graphics& g) {
        // The odd step of 12.07 puts the copies at differing fractions of a pixel, where a sample
        // could slip over the source's edge.
        for (int i = 0; i < 16; ++i) g.DrawImage(sheet, static_cast<float>(i) * 12.07f + 1, 2, 8, 0, 8, 8);
      });
      const int width = picture.Width(), height = picture.Height();
      // Red and white together must fill the picture, so a single purple or half covered pixel
      // fails.
      EXPECT_EQ(picture.Count(RED, 0, 0, width, height) + picture.Count(WHITE, 0, 0, width, height), width * height)
          << scale;
    }
  }
}

TEST(GraphicsImages, WhatLiesOutsideOfTheCullingIsSkipped) {
  const Ref<Image> image = MakeImage(8, 8, Graphics::RED);
  const Picture picture = DrawThrough(Road::Screen, 100, 40, 10, [&](Graphics& g) {
    const CullingGuard culling(g, 0, 0, 10, 10);
    g.DrawImage(image, 10, 0);  // touches it
    g.DrawImage(image, 20, 0);
    // Under a local matrix culling doesn't apply, not even when the matrix changes nothing, so the
    // image at 30 is drawn although it lies far outside.
    const MatrixGuard matrix(g, Matrix());
    g.DrawImage(image, 30, 0);
  });
  ExpectBox(picture, RED, 10, 0, 8, 8);
  ExpectBox(picture, WHITE, 18, 0, 12, 10);
  ExpectBox(picture, RED, 30, 0, 8, 8);
}

TEST(GraphicsImages, TextsInAPictureFollowItAndStaySharp) {
  Draw(8, 8, [] {});
  const Ref<Image> image = Image::CreateImage(100, 60, Image::Format::ARGB32);
  Offscreen::Render(image, [](Graphics& g, Offscreen&) {
    g.SetFont(Font(20));
    g.DrawString("資金 120", 10, 20, Graphics::ANCHOR_DEFAULT, Graphics::NAVY);
    return true;
  });
  // The 100 x 60 image lands on 150 x 90 pixels. Enlarging its stored pixels would blur the text,
  // so equality with the direct drawing shows that the text was drawn for the target's size.
  const Picture shown = DrawThrough(Road::Screen, 300, 80, 50,
                                    [&](Graphics& g) { g.DrawScaledImage(image, 12, 8, 50, 30, 0, 0, 100, 60); });
  const Picture direct = DrawThrough(Road::Screen, 300, 80, 50, [&](Graphics& g) {
    // The same text halved: 12 + 10 / 2 = 17, 8 + 20 / 2 = 18, and font 10 for 20. The clip stands
    // in for the borders of the image.
    const ClipGuard clip(g, 12, 8, 50, 30);
    g.SetFont(Font(10));
    g.DrawString("資金 120", 17, 18, Graphics::ANCHOR_DEFAULT, Graphics::NAVY);
  });
  // Without this, two empty pictures would pass as equal.
  EXPECT_LT(direct.Count(WHITE, 0, 0, 240, 150), 240 * 150);
  for (int y = 0; y < 150; ++y) {
    for (int x = 0; x < 240; ++x) ASSERT_EQ(shown.At(x, y), direct.At(x, y)) << x << ", " << y;
  }
}
