/*
 * Draws small animations on a 60 x 40 canvas and checks which pixels come out in which colour.
 * Tests describe layers of sprites, put them into a SetOfOne, which gives the animation its images
 * and manager, draw them through Show and compare the picture with ExpectBoxes. Expected boxes
 * follow from the drawing position plus the sprite's own offset. The rotated cases call Draw
 * directly, as Show demands the same pixels with and without a matrix.
 */
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/SpriteBytes.h"
#include "framework/resources/sprites/RenderContents.h"
#include "framework/resources/sprites/Seb.h"
#include "support/Pixels.h"

namespace {

constexpr Pixel GRAY{128, 128, 128};
constexpr int WIDTH = 60, HEIGHT = 40;

/// Draws at once and under a local matrix that changes nothing: the same pixels, one for each design unit.
Picture Show(const std::function<void(Graphics& g)>& draw) {
  // The callback runs twice, so it must draw the same on both runs; checks inside it are made
  // twice as well.
  const Picture plain = Draw(WIDTH, HEIGHT, [&] {
    const PaintScope pass;
    draw(*pass.Get());
  });
  const Picture turned = Draw(WIDTH, HEIGHT, [&] {
    const PaintScope pass;
    const MatrixGuard matrix(*pass.Get(), Matrix());
    draw(*pass.Get());
  });
  int different = 0;
  for (int y = 0; y < HEIGHT; ++y) {
    for (int x = 0; x < WIDTH; ++x) different += !(plain.At(x, y) == turned.At(x, y));
  }
  EXPECT_EQ(different, 0) << "pixels under a matrix";
  return plain;
}

struct Box {
  int x, y, width, height;
};

/// The boxes, and nothing else, have this colour.
void ExpectBoxes(const Picture& picture, Pixel color, const std::vector<Box>& boxes) {
  // A box must be full of the colour, and the count over the whole canvas must equal the sum of
  // the areas. Boxes must therefore not overlap, or shared pixels would count twice; an empty list
  // says that the colour doesn't occur.
  int area = 0;
  for (const auto& [x, y, width, height] : boxes) {
    EXPECT_EQ(picture.Count(color, x, y, width, height), width * height) << color << " at " << x << ", " << y;
    area += width * height;
  }
  EXPECT_EQ(picture.Count(color, 0, 0, WIDTH, HEIGHT), area) << color;
}

/// 8 x 8: red, with a green column at the right and a blue row at the bottom.
Seb::Images MakeImages() {
  Draw(8, 8, [] {});
  const Ref<Image> image = Image::CreateImage(8, 8, Image::Format::ARGB32, Image::Filter::Point);
  image->Clear(Graphics::RED);
  image->Clear(7, 0, 1, 8, Graphics::LIME);
  // Blue comes last and takes the corner, so the green column is 7 high and the blue row 8 wide.
  image->Clear(0, 7, 8, 1, Graphics::BLUE);
  return {image};
}

Sprite Picture8(int x, int y) { return {.FrameNo = 0, .TexId = 0, .W = 8, .H = 8, .X = x, .Y = y}; }

Sprite Fill(int color, int x, int y, int width, int height, int frame = 0) {
  return {.FrameNo = frame, .TexId = Sprite::TEXID_FRECT, .W = width, .H = height, .X = x, .Y = y, .Color = color};
}

/// A set with the images, whose animation is drawn.
class SetOfOne {
 public:
  explicit SetOfOne(const std::vector<std::vector<Sprite>>& layers, int frames = 1) : seb(SpriteBytes(frames, layers)) {
    set_.img = MakeImages();
    // The animation keeps pointing at set_, so the object has to stay where it was made. Joining
    // them waits for the body because set_ is built after seb.
    seb.SetManager(&set_);
  }

  Seb seb;

 private:
  ResourceManager set_;
};

}  // namespace

TEST(SebDrawing, ShowsPicturesShapesAndBlends) {
  // The second frame: the picture mirrored both ways, a translucent and an added box, an outline and a line.
  Sprite mirrored = Picture8(2, 2);
  mirrored.ReverseU = mirrored.ReverseV = true;
  mirrored.FrameNo = 1;
  Sprite half = Fill(static_cast<int>(0x80000000), 20, 0, 4, 4, 1), added = Fill(0xFF0000FF, 30, 0, 4, 4, 1);
  half.Blend = Sprite::BLEND_ALPHA;
  added.Blend = Sprite::BLEND_ADD;
  // Outlines and lines reach one pixel beyond their size: the 4 x 4 outline covers 5 x 5, the line
  // of 5 covers 6.
  Sprite outline = Fill(Graphics::GRAY, 40, 0, 4, 4, 1), line = Fill(Graphics::GRAY, 50, 0, 5, 0, 1);
  outline.TexId = Sprite::TEXID_RECT;
  line.TexId = Sprite::TEXID_LINE;
  // Frame 0 holds just the plain picture; the other sprites begin at frame 1. The added blue box
  // lies in a later layer than the red one below it, which gives magenta.
  SetOfOne set({{Picture8(0, 0), mirrored}, {half}, {Fill(Graphics::RED, 30, 0, 4, 4, 1)}, {added}, {outline}, {line}},
               2);

  const Picture plain = Show([&](Graphics& g) { set.seb.Draw(g, 10, 10); });
  ExpectBoxes(plain, GREEN, {{17, 10, 1, 7}});
  ExpectBoxes(plain, BLUE, {{10, 17, 8, 1}});

  const Picture other = Show([&](Graphics& g) {
    set.seb.Draw(g, 0, 10, 3, Seb::ALL_LAYERS);  // wraps to frame 1
    // Mirroring and blending must not leak into what is drawn next.
    EXPECT_EQ(g.GetFlipMode(), Graphics::FLIP_NONE);
    EXPECT_EQ(g.GetRenderModeOperator(), Graphics::OP_REPL);
  });
  ExpectBoxes(other, GREEN, {{2, 13, 1, 7}});
  ExpectBoxes(other, BLUE, {{2, 12, 8, 1}});
  EXPECT_TRUE(AreNear(other.At(21, 11), {127, 127, 127}));
  EXPECT_EQ(other.At(31, 11), (Pixel{255, 0, 255}));
  ExpectBoxes(other, GRAY, {{40, 10, 5, 1}, {40, 14, 5, 1}, {40, 11, 1, 3}, {44, 11, 1, 3}, {50, 10, 6, 1}});
}

TEST(SebDrawing, BlendsUnderTheContext) {
  Sprite sprite = Fill(static_cast<int>(0x80000000), 0, 0, 4, 4);
  sprite.Blend = Sprite::BLEND_ALPHA;
  SetOfOne set({{sprite}});
  const Picture picture = Show([&](Graphics& g) {
    const RenderModeGuard mode(g, Graphics::OP_REPL, 128, 0);
    set.seb.Draw(g, 0, 0);
  });
  // The sprite's alpha of 0x80 and the context's 128 multiply to about a quarter, so black takes
  // 255 down to 191.
  EXPECT_TRUE(AreNear(picture.At(1, 1), {191, 191, 191})) << picture.At(1, 1);
}

TEST(SebDrawing, TakesOtherImages) {
  // The second layer asks for image 5, which the set doesn't have. It shows once a custom image
  // has that number, either in the call or in the manager.
  SetOfOne set({{Picture8(0, 0)}, {{.FrameNo = 0, .TexId = 5, .W = 8, .H = 8, .X = 20}}});
  const Ref<Image> blue = Image::CreateImage(8, 8, Image::Format::ARGB32);
  blue->Clear(Graphics::BLUE);
  const Seb::Images images{blue};
  const Seb::CustomImages custom{{5, blue}};
  ExpectBoxes(Show([&](Graphics& g) { set.seb.Draw(g, 0, 0, images, Seb::ALL_LAYERS); }), BLUE, {{0, 0, 8, 8}});
  ExpectBoxes(Show([&](Graphics& g) { set.seb.Draw(g, 0, 0, images, 1, &custom); }), BLUE, {{20, 0, 8, 8}});
  set.seb.GetManager()->CustomImages = custom;
  set.seb.SetOffset(3, 2);
  ExpectBoxes(Show([&](Graphics& g) { set.seb.Draw(g, 0, 0, 0, 1); }), BLUE, {{23, 2, 8, 8}});
}

TEST(SebDrawing, PutsAnchorsOnThePlace) {
  // Together the boxes cover 8 x 6 from (3, 5), with blue 6 from the left and at the top. Centred
  // on (30, 20) the whole begins at (26, 17), so blue is at (32, 17). An axis without an anchor
  // keeps the sprites' own offset: with RIGHT alone, y is 20 + 5 = 25.
  SetOfOne set({{Fill(Graphics::RED, 3, 5, 8, 6)}, {Fill(Graphics::BLUE, 9, 5, 2, 2)}});
  const struct {
    int anchor;
    Box blue;
  } cases[] = {
      {0, {39, 25, 2, 2}},
      {Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP, {36, 20, 2, 2}},
      {Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, {32, 17, 2, 2}},
      {Graphics::ANCHOR_RIGHT, {28, 25, 2, 2}},
      {Graphics::ANCHOR_BOTTOM, {39, 14, 2, 2}},
  };
  for (const auto& [anchor, blue] : cases) {
    SCOPED_TRACE(anchor);
    ExpectBoxes(Show([&](Graphics& g) { set.seb.DrawAnchor(g, 30, 20, anchor); }), BLUE, {blue});
  }
  // About the point of the anchor.
  const Picture turned = Draw(WIDTH, HEIGHT, [&] {
    const PaintScope pass;
    const MatrixGuard matrix(*pass.Get(), Matrix::Rotate(180));
    set.seb.DrawAnchor(*pass.Get(), 30, 20, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP);
  });
  ExpectBoxes(turned, BLUE, {{22, 18, 2, 2}});
}

TEST(SebDrawing, CoversAreas) {
  using enum Seb::WrapModes;
  // Repeat lays the 8 x 8 picture side by side and cuts the last one, so width 20 shows green at 7
  // and 15. Scale stretches: 8 to 32 makes the column 4 wide. Magnify enlarges but doesn't shrink:
  // width 4 cuts the green off, height 16 doubles the blue row. Ratio takes percentages, 200
  // giving 16. Clamp continues the last column and row, from 7 up to 20. A size of -1 stands for
  // the picture's own, and 0 draws nothing.
  const struct {
    Seb::WrapModes across, down;
    float width, height;
    std::vector<Box> green, blue;
  } cases[] = {
      {Repeat, Repeat, 20, 12, {{7, 0, 1, 7}, {15, 0, 1, 7}, {7, 8, 1, 4}, {15, 8, 1, 4}}, {{0, 7, 20, 1}}},
      {Repeat, Repeat, -1, -1, {{7, 0, 1, 7}}, {{0, 7, 8, 1}}},
      {Scale, Repeat, 32, 12, {{28, 0, 4, 7}, {28, 8, 4, 4}}, {{0, 7, 32, 1}}},
      {Magnify, Magnify, 4, 16, {}, {{0, 14, 4, 2}}},
      {Ratio, Ratio, 200, 100, {{14, 0, 2, 7}}, {{0, 7, 16, 1}}},
      {Clamp, Clamp, 20, 15, {{7, 0, 13, 7}}, {{0, 7, 20, 8}}},
      {Clamp, Clamp, 5, 5, {}, {}},
      {Repeat, Repeat, 0, 20, {}, {}},
  };
  SetOfOne set({{Picture8(1, 2)}});
  for (const auto& [across, down, width, height, green, blue] : cases) {
    SCOPED_TRACE(testing::Message() << static_cast<int>(across) << " " << width << " x " << height);
    const Picture picture = Show([&](Graphics& g) {
      const ImageExpandGuard exact(g, 0);
      // The position cancels the sprite's offset of (1, 2), so the area begins at (0, 0).
      set.seb.DrawRect(g, -1, -2, width, height, 0, across, down);
    });
    ExpectBoxes(picture, GREEN, green);
    ExpectBoxes(picture, BLUE, blue);
  }
}

TEST(SebDrawing, CoversByPercent) {
  SetOfOne set({{Fill(Graphics::RED, 0, 0, 10, 10)}, {Fill(Graphics::BLUE, 20, 0, 10, 10)}});
  // The percentages act on a sprite's size and not on its place: blue becomes 15 x 5 but still
  // begins at 20.
  const Picture picture = Show([&](Graphics& g) { set.seb.DrawRatio(g, 0, 0, 150, 50, 0); });
  ExpectBoxes(picture, RED, {{0, 0, 15, 5}});
  ExpectBoxes(picture, BLUE, {{20, 0, 15, 5}});
}

TEST(SebDrawing, RepeatingNothingEnds) {
  // Neither a sprite of width 0 nor a layer without sprites gives a step to move on by, so a loop
  // that merely waits for the end of the area would not stop.
  SetOfOne set({{Fill(Graphics::RED, 0, 0, 0, 4)}, {}});
  const Picture picture = Show([&](Graphics& g) {
    set.seb.DrawRepeat(g, 0, 0, 20, 20, 0);
    set.seb.DrawRepeatLayer(g, 0, 0, 20, 20, 0, 1);
  });
  ExpectBoxes(picture, WHITE, {{0, 0, WIDTH, HEIGHT}});
}

namespace {

/// Nine pieces of 4 x 4: red corners, green edges and a blue centre. As frames, all at one place, or as layers, side by
/// side. `shift` is where the first one lies.
std::vector<std::vector<Sprite>> NinePieces(bool asLayers, int shift) {
  std::vector<std::vector<Sprite>> layers(asLayers ? 9 : 1);
  for (int i = 0; i < 9; ++i) {
    const int column = i % 3, row = i / 3;
    const int color = i == 4 ? Graphics::BLUE : i % 2 == 0 ? Graphics::RED : Graphics::LIME;
    // Outside of the box the first column and row hang out, and all others begin at its edges.
    const int x = shift < 0 ? (column == 0 ? shift : 0) : asLayers ? column * 4 : 0;
    const int y = shift < 0 ? (row == 0 ? shift : 0) : asLayers ? row * 4 : 0;
    // As frames the pieces share layer 0 and are numbered 0 to 8; as layers each is frame 0 of its
    // own.
    layers[asLayers ? i : 0].push_back(Fill(color, x, y, 4, 4, asLayers ? 0 : i));
  }
  return layers;
}

}  // namespace

TEST(SebDrawing, PutsBarsAndBoxesTogether) {
  for (const bool asLayers : {false, true}) {
    for (const int shift : {0, -4}) {
      SCOPED_TRACE(testing::Message() << (asLayers ? "layers" : "frames") << (shift < 0 ? " outside" : " inside"));
      SetOfOne set(NinePieces(asLayers, shift), asLayers ? 1 : 9);
      // The same place on the screen: the size counts without the ends when they hang out.
      const int size = shift < 0 ? 12 : 20;
      // Inside, 20 from 10 covers 10 to 30. Outside, 12 from 14 covers 14 to 26, and the ends of 4
      // on both sides make it 10 to 30 again.
      const float x = static_cast<float>(10 - shift), y = static_cast<float>(10 - shift);

      const Picture box = Show([&](Graphics& g) {
        asLayers ? set.seb.DrawRectLayer(g, x, y, size, size, 0, 0) : set.seb.DrawRect(g, x, y, size, size, 0);
      });
      ExpectBoxes(box, RED, {{10, 10, 4, 4}, {26, 10, 4, 4}, {10, 26, 4, 4}, {26, 26, 4, 4}});
      ExpectBoxes(box, GREEN, {{14, 10, 12, 4}, {14, 26, 12, 4}, {10, 14, 4, 12}, {26, 14, 4, 12}});
      ExpectBoxes(box, BLUE, {{14, 14, 12, 12}});

      // Under a matrix they turn as a whole, about the drawing position.
      const Picture turned = Draw(WIDTH, HEIGHT, [&] {
        const PaintScope pass;
        const MatrixGuard matrix(*pass.Get(), Matrix::Rotate(180));
        asLayers ? set.seb.DrawRectLayer(*pass.Get(), 30, 30, size, size, 0, 0)
                 : set.seb.DrawRect(*pass.Get(), 30, 30, size, size, 0);
      });
      // The first corner begins at 30 + shift and is 4 wide, so half a turn about 30 puts it at 26
      // - shift: 26 inside, 30 outside.
      const int end = 26 - shift;
      ExpectBoxes(turned, BLUE, {{end - 12, end - 12, 12, 12}});
      ExpectBoxes(turned, RED,
                  {{end, end, 4, 4}, {end - 16, end, 4, 4}, {end, end - 16, 4, 4}, {end - 16, end - 16, 4, 4}});

      const Picture bar = Show([&](Graphics& g) {
        // The layer form puts the top of the bar on the given y, whereas the frame form adds the
        // pieces' own y, -4 when outside, and needs 10 - shift to land on 10.
        asLayers ? set.seb.DrawHorizontalLayer(g, x, 10, size, 0, 0)
                 : set.seb.DrawHorizontal(g, x, 10 - shift, size, 0);
      });
      ExpectBoxes(bar, RED, {{10, 10, 4, 4}, {26, 10, 4, 4}});
      ExpectBoxes(bar, GREEN, {{14, 10, 12, 4}});
    }
  }
}

TEST(SebDrawing, TheMiddleOfLayersOutsideHasTheFullLength) {
  // The left end reaches 2 into the bar; the right end is only a line, so that the middle shows below it.
  SetOfOne set(
      {{Fill(Graphics::RED, -2, 0, 4, 4)}, {Fill(Graphics::LIME, 0, 0, 4, 4)}, {Fill(Graphics::RED, 0, 0, 4, 1)}});
  // The left end covers 8 to 12. The middle begins there and runs its full 12 to 24, though the
  // right end starts at 22; that one hides it in row 0 alone.
  const Picture picture = Show([&](Graphics& g) { set.seb.DrawHorizontalLayer(g, 10, 0, 12, 0, 0); });
  ExpectBoxes(picture, GREEN, {{12, 0, 10, 1}, {12, 1, 12, 3}});
}

TEST(SebDrawing, StretchesBarsToTheirThickness) {
  SetOfOne set(
      {{Fill(Graphics::RED, 0, 0, 4, 4, 0), Fill(Graphics::LIME, 0, 0, 4, 4, 1), Fill(Graphics::RED, 0, 0, 4, 4, 2)}},
      3);
  const Picture picture = Show([&](Graphics& g) {
    // The ends keep their length of 4 and take the thickness of 6; the middle fills the rest, 20 -
    // 4 - 4 = 12.
    set.seb.DrawHorizontalRect(g, 0, 0, 20, 6, 0);
    set.seb.DrawVerticalRect(g, 30, 0, 6, 20, 0);
    set.seb.DrawVertical(g, 40, 0, 0, 0);  // never shorter than its ends
  });
  ExpectBoxes(picture, RED, {{0, 0, 4, 6}, {16, 0, 4, 6}, {30, 0, 6, 4}, {30, 16, 6, 4}, {40, 0, 4, 8}});
  ExpectBoxes(picture, GREEN, {{4, 0, 12, 6}, {30, 4, 6, 12}});
}

TEST(SebDrawing, DrawsGroupsAtTheirDepths) {
  Sprite mark = Fill(0, 0, 0, 4, 5);
  mark.TexId = Sprite::TEXID_HIDERECT;
  SetOfOne set({{Fill(Graphics::RED, 0, 0, 4, 4)}, {mark}, {Fill(Graphics::BLUE, 8, 0, 4, 4)}});
  const Picture picture = Show([&](Graphics& g) {
    // The 8 lifts the picture to y 12 but stays out of the depth, which is 20 plus the mark's
    // height of 5.
    set.seb.Render(g, {10, 20, 8}, 0);
    EXPECT_EQ(g.GetDepth(), 25);
    set.seb.RenderLayer(g, {30, 20, 8}, 3, 0, 2);
    EXPECT_EQ(g.GetDepth(), 3);

    // Out of sight from here on. The mark's point is (2, 4).
    const Finally plainDepths([] { Seb::DepthMethod = nullptr; });
    Seb::DepthMethod = [](float x, float y) { return x + 10 * y; };
    // The mark's point gives 2 + 10 * 4 = 42, which is added to the depth of the call.
    set.seb.Render(g, {1000, 20}, 7, 0);
    EXPECT_EQ(g.GetDepth(), 7 + 42);
    // With a group handed over, the place goes through the method and replaces the 7: 1000 + 10 *
    // 20 = 1200.
    set.seb.Render(g, {1000, 20}, 7, 0, set.seb.GetDepthInfo(0, 1).back());
    EXPECT_EQ(g.GetDepth(), 1200 + 42);
  });
  ExpectBoxes(picture, RED, {{10, 12, 4, 4}});
  ExpectBoxes(picture, BLUE, {{18, 12, 4, 4}, {38, 12, 4, 4}});
}

TEST(RenderContents, DrawsAnAnimationAndAMethodOverIt) {
  const Ref<Seb> seb = New<Seb>(SpriteBytes(1, {{Fill(Graphics::RED, 4, 0, 8, 4)}}));
  // The method is given the animation's bounds at the drawing position, (14, 10) and 8 x 4, and
  // its blue covers the left half of the red.
  const RenderContents contents(seb, 0, [](Graphics& g, const RectF& place) {
    g.FillRect(place.X, place.Y, place.Width / 2, place.Height, Graphics::BLUE);
  });
  const Picture picture = Show([&](Graphics& g) { contents.Draw(g, 10, 10); });
  ExpectBoxes(picture, BLUE, {{14, 10, 4, 4}});
  ExpectBoxes(picture, RED, {{18, 10, 4, 4}});
}
