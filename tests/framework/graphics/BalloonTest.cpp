/*
 * Draws speech balloons over a plain green ground and measures the box of all pixels that differ
 * from it. The box shows how size, borders, masks and clipping act on the balloon without
 * comparing its artwork. Balloon keeps its border and template in static state and takes its
 * sprites from Nuvralib::resource, so the fixture loads them at the start and resets all three at
 * the end.
 */
#include <cmath>

#include "base/Finally.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsRoads.h"
#include "framework/graphics/TextFixture.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/graphics/text/Balloon.h"

namespace {

constexpr int GREEN_GROUND = 0xFF008000;

class BalloonTest : public TextFixture {
 protected:
  BalloonTest() {
    Draw(1, 1, [] {});  // opens a window
    Nuvralib::Load();
  }
  ~BalloonTest() override {
    Balloon::SetBorder(NAN, NAN, NAN, NAN);
    // Must come before MakeTemplate, which without the sprites leaves no template for later tests.
    Nuvralib::resource = nullptr;
    Balloon::MakeTemplate();
  }

  /// The edges of what is drawn on a screen of 120 x 60, in units.
  static Rectangle Covered(const std::function<void(Graphics&)>& draw) {
    // At scale 200 a unit is two pixels, so the picture is 240 x 120 pixels and the box is halved
    // at the end.
    const Picture picture = DrawThrough(Road::Screen, 200, 120, 60, [&](Graphics& g) {
      g.FillRect(0, 0, 120, 60, GREEN_GROUND);
      draw(g);
    });
    // Starts inside out, so that the first pixel found sets all four edges. If none is found,
    // right stays 0 and an empty box is returned.
    Rectangle box{240, 120, 0, 0};
    for (int y = 0; y < 120; ++y) {
      for (int x = 0; x < 240; ++x) {
        if (AreNear(picture.At(x, y), {0, 128, 0}, 8)) continue;
        box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1), std::max(box.bottom, y + 1)};
      }
    }
    return box.right == 0 ? Rectangle() : Rectangle(box.left / 2, box.top / 2, box.right / 2, box.bottom / 2);
  }
  static Rectangle Covered(Balloon balloon) {
    return Covered([&](Graphics& g) { balloon.Draw(g, 60, 40); });
  }
};

void ExpectNear(const Rectangle& box, const Rectangle& expected) {
  EXPECT_NEAR(box.left, expected.left, 1);
  EXPECT_NEAR(box.top, expected.top, 1);
  EXPECT_NEAR(box.right, expected.right, 1);
  EXPECT_NEAR(box.bottom, expected.bottom, 1);
}

/// Of a text 36 wide, with its tip at 60, 40.
const Rectangle WHOLE{38, 22, 80, 40};

}  // namespace

TEST_F(BalloonTest, IsSizedToItsTextWithAndWithoutTheTemplate) {
  Balloon balloon("がんばる");
  ExpectNear(Covered(balloon), WHOLE);
  Balloon::MakeTemplate();
  ASSERT_TRUE(Balloon::HasTemplate());
  ExpectNear(Covered(balloon), WHOLE);
  // The colour tags take no width, so the box is that of the bare text.
  ExpectNear(Covered(Balloon("<co=ff0000>がん</co>ばる")), WHOLE);
  balloon.FontSize = 12;
  // Four characters of 12 take 48, and with the same 6 around them as in WHOLE the box is 54 wide,
  // from 32 to 86.
  ExpectNear(Covered(balloon), {32, 19, 86, 40});
  // A limit of 30 allows four characters of 7, which take 28. A limit of 10 would ask for 2, but
  // the size stops at 5.
  for (const auto& [widthMax, size] : {std::pair(30, 7), std::pair(10, 5)}) {
    balloon.WidthMax = widthMax;
    Covered(balloon);
    EXPECT_EQ(seen_.back().size, size);
  }
}

TEST_F(BalloonTest, StaysWithinBordersAndLosesItsTailThere) {
  Balloon::SetBorder(70, NAN, NAN, NAN);
  // The balloon is still 42 wide but pushed from 38 to 70. Its tip at 60 lies beyond the border,
  // so the tail is missing and the bottom rises from 40 to 38.
  ExpectNear(Covered(Balloon("がんばる")), {70, 22, 112, 38});
}

TEST_F(BalloonTest, MasksCutASideOffOrHideIt) {
  // A mask across a full side cuts that side off, and one that misses the balloon changes nothing.
  // One that lies inside it, covers just a corner or covers it all hides the whole balloon.
  const std::pair<Rect, Rectangle> cases[] = {
      {{0, 30, 120, 30}, {38, 22, 80, 30}},
      {{0, 0, 120, 30}, {38, 30, 80, 40}},
      {{0, 0, 50, 60}, {50, 22, 80, 40}},
      {{70, 0, 50, 60}, {38, 22, 70, 40}},
      {{0, 0, 30, 60}, WHOLE},
      {{55, 28, 4, 4}, {}},
      {{0, 0, 45, 25}, {}},
      {{0, 0, 120, 60}, {}},
  };
  for (const auto& [mask, visible] : cases) {
    SCOPED_TRACE(mask.ToString());
    Balloon balloon("がんばる");
    balloon.AddMask(mask.X, mask.Y, mask.Width, mask.Height);
    ExpectNear(Covered(balloon), visible);
  }
}

TEST_F(BalloonTest, DrawnIntoAPictureItIsShownWithItAndClippedThere) {
  const Ref<Image> picture = Image::CreateImage(120, 60, Image::Format::ARGB32);
  Offscreen::Render(picture, [](Graphics& g, Offscreen&) {
    g.SetClipEnable(true);
    g.SetClip(0, 0, 60, 60);
    Balloon("がんばる").Draw(g, 50, 30);
    // MaskBalloon is given pixels while the clip above is in units, so the scale in percent is
    // turned into pixels per unit.
    const int density = static_cast<int>(g.GetScale()) / 100;
    g.MaskBalloon(0, 0, 120 * density, 20 * density);
    return true;
  });
  // Drawn at 10, 10, the tip at 50, 30 lands on 60, 40 as in WHOLE. The clip at 60 then cuts the
  // right side at 70, and the mask down to 20 cuts the top at 30.
  ExpectNear(Covered([&](Graphics& g) { g.DrawImage(picture, 10, 10); }), {38, 30, 70, 40});
  // At half size, the visible part from 28, 20 to 60, 30 becomes 14, 10 to 30, 15.
  ExpectNear(Covered([&](Graphics& g) { g.DrawScaledImage(picture, 0, 0, 60, 30, 0, 0, 120, 60); }), {14, 10, 30, 15});
}

TEST_F(BalloonTest, WithoutTheSpritesOnlyItsTextIsDrawn) {
  Nuvralib::resource = nullptr;
  Balloon::MakeTemplate();
  EXPECT_FALSE(Balloon::HasTemplate());
  // With the sprites the balloon is 18 high, so a height under 11 leaves room for the text alone.
  EXPECT_LT(Covered(Balloon("がんばる")).Height(), 11);
  EXPECT_EQ(seen_.back().text, "がんばる");
}
