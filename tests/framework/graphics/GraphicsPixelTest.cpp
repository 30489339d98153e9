/*
 * Checks the exact pixels that shapes, clips and images cover. A Case pairs a drawing lambda with
 * the boxes it should fill, both in design units, and ExpectPixels runs it at the three scales on
 * the four roads, twelve pictures in all. FindWrongPixel then works out the expected colour of
 * each pixel from the boxes and names the first that differs. Boxes for images come from Quarters,
 * which adds the small growth that images get at their outer edges. The clip test and the last two
 * draw their pictures without ExpectPixels.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>
#include <vector>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/GraphicsRoads.h"

// Which pixels a draw covers, on every road and at the scales of real displays.

namespace {

// Design units. The pictures are 80, 133 and 180 pixels wide, as 133.2 is cut.
constexpr int SIZE = 40;
constexpr Pixel YELLOW{255, 255, 0};

// In design units, with red as the default because ExpectPixels sets that colour before it draws.
struct Box {
  engine::Rect box;
  Pixel color = RED;

  /// The centre of the pixel lies inside. On an edge it belongs to the box on the right, or above.
  bool Covers(int x, int y, float scale) const {
    // At 450 percent a box from 10 with size 5 reaches from 45 to 67.5, which is the very centre
    // of pixel 67. Across, that pixel is left out and the columns are 45 to 66; downwards it
    // counts and the rows are 45 to 67.
    const float centreX = static_cast<float>(x) + 0.5f, centreY = static_cast<float>(y) + 0.5f, unit = scale / 100;
    return centreX >= box.x * unit && centreX < (box.x + box.width) * unit && centreY > box.y * unit &&
           centreY <= (box.y + box.height) * unit;
  }
};
using Boxes = std::vector<Box>;

/// The first pixel that isn't as the boxes tell, white outside of them.
std::string FindWrongPixel(const Picture& picture, const Boxes& boxes, float scale) {
  for (int y = 0; y < picture.Height(); ++y) {
    for (int x = 0; x < picture.Width(); ++x) {
      // The first box that covers the pixel decides, so where boxes overlap their order matters if
      // the colours differ.
      const auto box = std::ranges::find_if(boxes, [&](const Box& box) { return box.Covers(x, y, scale); });
      const Pixel expected = box == boxes.end() ? WHITE : box->color;
      if (picture.At(x, y) == expected) continue;
      std::ostringstream text;
      text << x << ", " << y << " is " << picture.At(x, y) << " and not " << expected;
      return text.str();
    }
  }
  // A text instead of a flag, so that a failed comparison prints the place and both colours.
  return "none";
}

// The lambda is called once for each scale and road, so it has to set up all it needs itself.
struct Case {
  const char* name;
  std::function<void(Graphics& g)> draw;
  Boxes boxes;
};

void ExpectPixels(const std::vector<Case>& cases) {
  for (const Case& test : cases) {
    for (const float scale : SCALES) {
      for (const Road road : ROADS) {
        SCOPED_TRACE(testing::Message() << test.name << " at " << scale << ", " << road);
        const Picture picture = DrawThrough(road, scale, SIZE, SIZE, [&](Graphics& g) {
          g.SetColor(Graphics::RED);
          test.draw(g);
        });
        EXPECT_EQ(FindWrongPixel(picture, test.boxes, scale), "none");
      }
    }
  }
}

}  // namespace

TEST(GraphicsPixels, ShapesCoverThePixelsWhoseCentresLieInside) {
  // An outline 5 wide and 3 high. DrawRect reaches it with 4 and 2, as its far edges are drawn one
  // unit further, DrawRect2 with its full size and DrawRectPoint with an end point that lies just
  // outside.
  const Boxes frame = {{{10, 10, 5, 1}}, {{10, 12, 5, 1}}, {{10, 11, 1, 1}}, {{14, 11, 1, 1}}};
  // A plain line includes both its ends: from 20 to 25 it covers 6 units, in either direction. A
  // wide one covers only the 5 between them, and with width 3 it lies at 18 to 21 around y = 20
  // but at 9 to 12 around x = 10. The translucent outline of one row must be blended once, or it
  // would be darker than 255, 127, 127.
  ExpectPixels({
      {"FillRect", [](Graphics& g) { g.FillRect(10, 10, 5, 3); }, {{{10, 10, 5, 3}}}},
      {"FillRect between pixels",
       [](Graphics& g) { g.FillRect(1.3f, 2.6f, 5.2f, 0.9f); },
       {{{1.3f, 2.6f, 5.2f, 0.9f}}}},
      {"FillRect over the edge", [](Graphics& g) { g.FillRect(-5, 35, 10, 10); }, {{{0, 35, 5, 5}}}},
      {"FillRect without size", [](Graphics& g) { g.FillRect(5, 5, 0, 5); }, {}},
      {"DrawRect", [](Graphics& g) { g.DrawRect(10, 10, 4, 2); }, frame},
      {"DrawRect2", [](Graphics& g) { g.DrawRect2(10, 10, 5, 3); }, frame},
      {"DrawRect2 without height", [](Graphics& g) { g.DrawRect2(10, 10, 5, 0); }, {}},
      {"DrawRect2 one row high, translucent",
       [](Graphics& g) { g.DrawRect2(10, 10, 5, 1, static_cast<int>(0x80FF0000)); },
       {{{10, 10, 5, 1}, {255, 127, 127}}}},
      {"DrawRectPoint", [](Graphics& g) { g.DrawRectPoint(10, 10, 15, 13); }, frame},
      {"DrawLine down", [](Graphics& g) { g.DrawLine(10, 20, 10, 25); }, {{{10, 20, 1, 6}}}},
      {"DrawLine up", [](Graphics& g) { g.DrawLine(10, 25, 10, 20); }, {{{10, 20, 1, 6}}}},
      {"DrawLine left", [](Graphics& g) { g.DrawLine(10, 20, 9, 20); }, {{{9, 20, 2, 1}}}},
      {"DrawLine wide", [](Graphics& g) { g.DrawLine(10, 20, 15, 20, 3); }, {{{10, 18, 5, 3}}}},
      {"DrawLine wide down", [](Graphics& g) { g.DrawLine(10, 20, 10, 25, 3); }, {{{9, 20, 3, 5}}}},
      {"DrawLine without length", [](Graphics& g) { g.DrawLine(10, 20, 10, 20, 2); }, {}},
      {"FillRoundRect without radius", [](Graphics& g) { g.FillRoundRect(3, 3, 9, 5, 0); }, {{{3, 3, 9, 5}}}},
  });
}

TEST(GraphicsPixels, OriginAndMatricesMoveThem) {
  ExpectPixels({
      {"origin",
       [](Graphics& g) {
         // Origins add up: 10 + 1 + 1 = 12 and 5 + 1 + 1 = 7.
         const OriginGuard origin(g, 10, 5);
         const OriginGuard more(g, 1, 1);
         g.FillRect(1, 1, 4, 4);
       },
       {{{12, 7, 4, 4}}}},
      {"scaled about its place",
       [](Graphics& g) {
         // The rectangle's own corner is the fixed point. Scaled about 0, 0 it would begin at 20,
         // 30.
         const MatrixGuard matrix(g, Matrix::Scale(2, 3));
         g.FillRect(10, 10, 4, 2);
       },
       {{{10, 10, 8, 6}}}},
      {"turned about its place",
       [](Graphics& g) {
         // Turned about the corner 20, 10, the width of 8 points down and the height of 3 to the
         // left, from 20 back to 17.
         const MatrixGuard matrix(g, Matrix::Rotate(90));
         g.FillRect(20, 10, 8, 3);
       },
       {{{17, 10, 3, 8}}}},
      {"the newest first",
       [](Graphics& g) {
         const MatrixGuard outer(g, Matrix::Scale(2, 2));
         // The inner matrix acts first, so the shift of 3 is doubled to 6 and the rectangle begins
         // at 16. The other way round it would begin at 13.
         const MatrixGuard inner(g, Matrix::Translate(3, 0));
         g.FillRect(10, 10, 2, 2);
       },
       {{{16, 10, 4, 4}}}},
      {"together about one point",
       [](Graphics& g) {
         const MatrixGuard matrix(g, Matrix::Scale(2, 2));
         float x = 10, y = 10;
         // The guard makes 10, 10 the common fixed point, so the distance of 4 is doubled as well
         // and the second rectangle begins at 18. About its own corner it would stay at 14. The
         // guard may change x and y, so draw with the variables and not with the numbers they
         // began with.
         const LocalCoordinationGuard place(g, x, y);
         g.FillRect(x, y, 2, 2);
         g.FillRect(x + 4, y, 2, 2);
       },
       {{{10, 10, 4, 4}}, {{18, 10, 4, 4}}}},
      {"a round rectangle as a whole",
       [](Graphics& g) {
         // The whole shape doubles from its corner. Parts scaled about their own corners would not
         // meet in this box.
         const MatrixGuard matrix(g, Matrix::Scale(2, 2));
         g.FillRoundRect(10, 10, 5, 5, 0);
       },
       {{{10, 10, 10, 10}}}},
      {"squeezed",
       [](Graphics& g) {
         int x = 10, width = 10;
         // May change x and width, which is why they are variables. What is drawn with them must
         // still end up between 10 and 20.
         g.BeginStretchArea(x, width, 20);
         g.FillRect(static_cast<float>(x), 0, static_cast<float>(width), 4);
         g.EndStretchArea();
       },
       {{{10, 0, 10, 4}}}},
  });
}

TEST(GraphicsPixels, TheClipCutsAtWholePixels) {
  for (const engine::Rect& clip : {engine::Rect{10, 10, 5, 5}, {0.99f, 0, 10, 10}, {3.4f, 7.7f, 0.9f, 20}}) {
    for (const float scale : SCALES) {
      // Clip edges are cut down to whole pixels, unlike those of shapes, where centres decide. The
      // 0.01 keeps a product that float rounding left just under a whole number from losing a
      // pixel.
      const auto edge = [scale](float units) { return static_cast<int>(units * scale / 100 + 0.01f); };
      // Both edges are cut and then subtracted; cutting the width itself would differ. For 3.4 and
      // 0.9 at 200 percent the edges 6.8 and 8.6 become 6 and 8, a width of 2, while 1.8 would
      // become 1.
      const int left = edge(clip.x), width = edge(clip.x + clip.width) - left;
      const int top = edge(clip.y), height = edge(clip.y + clip.height) - top;
      for (const Road road : ROADS) {
        SCOPED_TRACE(testing::Message() << clip.x << ", " << clip.y << " at " << scale << ", " << road);
        const Picture picture = DrawThrough(road, scale, SIZE, SIZE, [&](Graphics& g) {
          const ClipGuard guard(g, clip.x, clip.y, clip.width, clip.height);
          g.FillRect(0, 0, SIZE, SIZE, Graphics::RED);
        });
        // The first count shows that the clip is full, the second that nothing lies outside of it.
        EXPECT_EQ(picture.Count(RED, left, top, width, height), width * height);
        EXPECT_EQ(picture.Count(RED, 0, 0, picture.Width(), picture.Height()), width * height);
      }
    }
  }
}

TEST(GraphicsPixels, FiguresBecomeTheClip) {
  // The shapes drawn since SetFigureClipBegin are the clip for this fill. It must be ended before
  // the fill and cleared after it, as it would otherwise hold for later drawing.
  const auto fillAll = [](Graphics& g) {
    g.SetFigureClipEnd();
    g.FillRect(0, 0, SIZE, SIZE);
    g.ClearFigureClip();
  };
  ExpectPixels({
      {"instead of the rectangle",
       [=](Graphics& g) {
         const ClipGuard clip(g, 0, 0, 10, 10);
         // With true the figure replaces the rectangle: the L reaches to 24, far beyond the clip
         // of 10.
         g.SetFigureClipBegin(true);
         g.FillRect(4, 4, 4, 20);
         g.FillRect(4, 20, 20, 4);
         fillAll(g);
       },
       {{{4, 4, 4, 20}}, {{4, 20, 20, 4}}}},
      {"taken out of the rectangle",
       [=](Graphics& g) {
         const ClipGuard clip(g, 0, 0, 10, 10);
         // Here the rectangle stays in force and the figure is a hole in it. From 0 to 10 the
         // middle part, 2 to 8, is missing, and the figure's lower half lies outside anyway.
         g.SetFigureClipBegin(false);
         g.SetFigureClipMode(false);
         g.FillRect(2, 0, 6, 20);
         fillAll(g);
       },
       {{{0, 0, 2, 10}}, {{8, 0, 2, 10}}}},
      {"until it is cleared",
       [=](Graphics& g) {
         // No figure is drawn, so the clip is empty and the large fill leaves no pixel. The small
         // one after clearing is seen.
         g.SetFigureClipBegin(true);
         fillAll(g);
         g.FillRect(10, 10, 4, 4);
       },
       {{{10, 10, 4, 4}}}},
  });
}

namespace {

/// Each quarter in a colour of its own: red, green, blue, yellow.
Ref<Image> MakeQuarters(int size) {
  const Ref<Image> image = Image::CreateImage(size, size, Image::Format::ARGB32);
  // The size has to be even, otherwise the last row and column stay uncoloured.
  const int half = size / 2;
  image->Clear(0, 0, half, half, Graphics::RED);
  image->Clear(half, 0, half, half, Graphics::LIME);
  image->Clear(0, half, half, half, Graphics::BLUE);
  image->Clear(half, half, half, half, Graphics::YELLOW);
  return image;
}

/// What images cover: a little more than they were asked to on the outside.
Boxes Quarters(float x, float y, float width, float height, std::array<Pixel, 4> colors = {RED, GREEN, BLUE, YELLOW}) {
  // Half of the expansion goes to each side.
  constexpr float GROWN = Graphics::DefaultImageExpand / 2;
  // Only the outer edges move. For x = 10 and width 8 the left boxes run from 10 - GROWN to 14 and
  // the right ones from 14 to 18 + GROWN, so the seam stays in the middle. The colours go top
  // left, top right, bottom left, bottom right.
  const float halfWidth = width / 2 + GROWN, halfHeight = height / 2 + GROWN;
  const float left = x - GROWN, top = y - GROWN, middle = x + width / 2, centre = y + height / 2;
  return {{{left, top, halfWidth, halfHeight}, colors[0]},
          {{middle, top, halfWidth, halfHeight}, colors[1]},
          {{left, centre, halfWidth, halfHeight}, colors[2]},
          {{middle, centre, halfWidth, halfHeight}, colors[3]}};
}

/// An image of which one colour is seen.
Boxes Whole(float x, float y, float width, float height, Pixel color) {
  return Quarters(x, y, width, height, {color, color, color, color});
}

Case Flipped(const char* name, int mode, std::array<Pixel, 4> colors) {
  return {name,
          [mode](Graphics& g) {
            g.SetFlipMode(mode);
            g.DrawImage(MakeQuarters(8), 10, 20);
          },
          Quarters(10, 20, 8, 8, colors)};
}

}  // namespace

TEST(GraphicsPixels, ImagesShowTheirSourceInPlace) {
  // When a source leaves the texture, the rest is stretched over the full place: -4 to 8 is cut to
  // 0 to 8 and fills all 12 units, with the seam at 16. A source wholly outside draws nothing.
  ExpectPixels({
      {"whole", [](Graphics& g) { g.DrawImage(MakeQuarters(8), 10, 20); }, Quarters(10, 20, 8, 8)},
      {"a part", [](Graphics& g) { g.DrawImage(MakeQuarters(16), 4, 6, 4, 4, 8, 8); }, Quarters(4, 6, 8, 8)},
      {"scaled", [](Graphics& g) { g.DrawScaledImage(MakeQuarters(8), 2, 2, 20, 12, 0, 0, 8, 8); },
       Quarters(2, 2, 20, 12)},
      {"a source beyond the texture is cut to it and fills the place",
       [](Graphics& g) { g.DrawImage(MakeQuarters(8), 10, 10, -4, 0, 12, 8); }, Quarters(10, 10, 12, 8)},
      {"a source outside of it", [](Graphics& g) { g.DrawImage(MakeQuarters(8), 10, 10, 8, 0, 4, 4); }, {}},
      Flipped("mirrored", Graphics::FLIP_HORIZONTAL, {GREEN, RED, YELLOW, BLUE}),
      Flipped("upside down", Graphics::FLIP_VERTICAL, {BLUE, YELLOW, RED, GREEN}),
      Flipped("turned half", Graphics::FLIP_ROTATE, {YELLOW, BLUE, GREEN, RED}),
      Flipped("turned left", Graphics::FLIP_ROTATE_LEFT, {GREEN, YELLOW, RED, BLUE}),
      Flipped("turned right", Graphics::FLIP_ROTATE_RIGHT, {BLUE, RED, YELLOW, GREEN}),
      {"under a matrix",
       [](Graphics& g) {
         const MatrixGuard matrix(g, Matrix::Scale(2, 2));
         // The matrix doubles the growth too, so half of it gives the usual amount that Quarters
         // expects.
         const ImageExpandGuard expand(g, Graphics::DefaultImageExpand / 2);
         g.DrawImage(MakeQuarters(8), 10, 10);
       },
       Quarters(10, 10, 16, 16)},
      {"a whole turn in its design size",
       [](Graphics& g) {
         const Ref<Image> image = MakeQuarters(32);
         // 32 texels count as 8 units, so the place is 8 x 8 without any size being passed.
         image->SetStandardResolution(8, 8);
         g.DrawImageArc(image, 10, 20, 0, 360);
       },
       Quarters(10, 20, 8, 8)},
      {"repeated in its design size",
       [](Graphics& g) {
         const Ref<Image> image = MakeQuarters(32);
         image->SetStandardResolution(8, 8);
         // The source begins in the middle of the 8-unit tile and wraps: yellow first, then blue,
         // green and red from the neighbouring repeats. The plain boxes show that a repeated image
         // isn't grown.
         g.DrawImageRepeat(image, 4, 6, 4, 4, 8, 8);
       },
       {{{4, 6, 4, 4}, YELLOW}, {{8, 6, 4, 4}, BLUE}, {{4, 10, 4, 4}, GREEN}, {{8, 10, 4, 4}, RED}}},
      {"not grown",
       [](Graphics& g) {
         const ImageExpandGuard expand(g, 0);
         g.DrawImage(MakeQuarters(8), 10, 10, 0, 0, 4, 4);
       },
       {{{10, 10, 4, 4}}}},
  });
}

TEST(GraphicsPixels, TheImageClipCutsSourceAndPlace) {
  // 16 units from x = 2 are cut at 10, which leaves 8, half of the source. Mirrored, the visible
  // left side is the right half of the texture, so the cut has to take the flip into account.
  const auto designed = [](int flipMode) {
    return [flipMode](Graphics& g) {
      const Ref<Image> image = MakeQuarters(32);
      image->SetStandardResolution(16, 16);
      g.SetFlipMode(flipMode);
      const ImageClipGuard clip(g, 0, 0, 10, 40);
      g.DrawImage(image, 2, 4);
    };
  };
  // The place is shortened before the image is grown, so Whole and Quarters expect the small
  // growth at the cut edge too.
  ExpectPixels({
      {"the left half",
       [](Graphics& g) {
         const ImageClipGuard clip(g, 0, 0, 10, 40);
         g.DrawImage(MakeQuarters(8), 6, 6, 0, 0, 8, 4);
       },
       Whole(6, 6, 4, 4, RED)},
      {"the left half of a mirrored one",
       [](Graphics& g) {
         const ImageClipGuard clip(g, 0, 0, 10, 40);
         g.SetFlipMode(Graphics::FLIP_HORIZONTAL);
         g.DrawImage(MakeQuarters(8), 6, 6, 0, 0, 8, 4);
       },
       Whole(6, 6, 4, 4, GREEN)},
      {"in its design size", designed(Graphics::FLIP_NONE), Quarters(2, 4, 8, 16, {RED, RED, BLUE, BLUE})},
      {"mirrored in its design size", designed(Graphics::FLIP_HORIZONTAL),
       Quarters(2, 4, 8, 16, {GREEN, GREEN, YELLOW, YELLOW})},
      {"nothing left",
       [](Graphics& g) {
         const ImageClipGuard clip(g, 0, 0, 5, 40);
         g.DrawImage(MakeQuarters(8), 6, 6);
       },
       {}},
      {"shapes don't care",
       [](Graphics& g) {
         const ImageClipGuard clip(g, 0, 0, 5, 5);
         g.FillRect(10, 10, 4, 4);
       },
       {{{10, 10, 4, 4}}}},
  });
}

TEST(GraphicsPixels, ABlockIsMovedAsAWhole) {
  const Picture picture = DrawThrough(Road::Batched, 100, SIZE, SIZE, [](Graphics& g) {
    g.FillRect(0, 0, 5, 5, Graphics::RED);
    // Set after the rectangle and yet it moves it, since the matrix holds for the whole block when
    // that is drawn. Its y points up, so -4 moves the box 4 down.
    g.SetGLMatrix(engine::Mat4::Translation(3, -4, 0));
  });
  EXPECT_EQ(FindWrongPixel(picture, {{{3, 4, 5, 5}}}, 100), "none");
}

TEST(GraphicsPixels, WhatIsSetBackBeyondTheFarthestDepthIsNotSeen) {
  for (const Road road : {Road::Batched, Road::Offscreen}) {
    const Picture picture = DrawThrough(road, 100, SIZE, SIZE, [](Graphics& g) {
      g.SetCameraDepth(30'000);
      g.FillRect(20, 0, 5, 5, Graphics::RED);  // lies at the very back
      g.SetDepth(0);
      g.FillRect(20, 10, 5, 5, Graphics::BLUE);
    });
    // The blue box is the only one listed, so a single red pixel fails.
    EXPECT_EQ(FindWrongPixel(picture, {{{20, 10, 5, 5}, BLUE}}, 100), "none") << road;
  }
}
