/*
 * Checks sprites that stand in a text like characters: the room they take, their place and size,
 * and their animation. Sprites are registered by name with TextLayout, and a text calls them up
 * with a pic tag. Counting red pixels finds the sprite, counting blue ones the characters around
 * it.
 */
#include <gtest/gtest.h>

#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/resources/SpriteBytes.h"
#include "framework/resources/sprites/Seb.h"
#include "support/Pixels.h"

namespace {

/// A red box of 6 x 4.
class PictographTest : public testing::Test {
 protected:
  static constexpr int WIDTH = 60, HEIGHT = 30;

  PictographTest() {
    const Sprite box{
        .FrameNo = 0, .TexId = Sprite::TEXID_FRECT, .W = 6, .H = 4, .X = 0, .Y = 0, .Color = Graphics::RED};
    // The 1, 2 and 3 are the space on the left, the shift down and the space on the right, so the
    // box takes 1 + 6 + 3 = 10 at font size 12.
    TextLayout::AddPictograph("box", New<Seb>(SpriteBytes(1, {{box}})), 0, 0, 1, 2, 3, 100, false);
  }
  // The names are kept statically and would otherwise reach later tests.
  ~PictographTest() override { TextLayout::ClearPictographs(); }

  static Picture Show(const std::string& text, int size) {
    return Draw(WIDTH, HEIGHT, [&] {
      const PaintScope pass;
      pass.Get()->SetFont(Font(size));
      TextLayout::Draw(*pass.Get(), text, 0, 0, Graphics::BLUE, Graphics::ANCHOR_DEFAULT);
    });
  }
};

}  // namespace

TEST_F(PictographTest, StandsAmongTheCharactersAndGrowsWithThem) {
  // An unknown name still takes the width of a full character, 12.
  EXPECT_EQ(Font(12).StringWidth2("■<pic=box>■<pic=none>"), 12 + 10 + 12);
  // The 4 replaces the left space of 1, and size 24 doubles everything: (4 + 6 + 3) * 2 = 26.
  EXPECT_EQ(Font(24).StringWidth2("<pic=box,,,4>"), 26);
  const Picture small = Show("■<pic=box>■", 12);
  // The box begins at 12 + 1 and 2 down; its 24 pixels are all the red there is, so nothing is cut
  // or drawn twice.
  EXPECT_EQ(small.Count(RED, 13, 2, 6, 4), 24);
  EXPECT_EQ(small.Count(RED, 0, 0, WIDTH, HEIGHT), 24);
  EXPECT_EQ(small.Count(BLUE, 13, 0, 9, 12), 0);
  EXPECT_GT(small.Count(BLUE, 22, 0, 12, 12), 50);
  const Picture large = Show("<pic=box,,,4>", 24);
  EXPECT_EQ(large.Count(RED, 8, 4, 12, 8), 96);
  EXPECT_EQ(large.Count(RED, 0, 0, WIDTH, HEIGHT), 96);
}

TEST_F(PictographTest, AnimatesByTheDrawsOfItsText) {
  const Sprite first{.FrameNo = 0, .TexId = Sprite::TEXID_FRECT, .W = 4, .H = 4, .Color = Graphics::RED};
  Sprite second = first;
  second.FrameNo = 1;
  second.Color = Graphics::BLUE;
  TextLayout::AddPictograph("lamp", New<Seb>(SpriteBytes(2, {{first, second}})), 0);
  std::vector<Pixel> shown;
  // Each Show is one draw. With 2 as the last value a frame stays for two draws, and the fifth
  // draw is back at the first frame.
  for (int draw = 0; draw < 5; ++draw) shown.push_back(Show("<pic=lamp,∞,2>", 12).At(1, 1));
  EXPECT_EQ(shown, (std::vector{RED, RED, BLUE, BLUE, RED}));

  TextLayout::AddPictograph("still", New<Seb>(SpriteBytes(0, {})), Pictograph::ALL_FRAMES);
  // The character appears in the first 12 pixels, so sprites without frames take no room.
  EXPECT_GT(Show("<pic=still><pic=still,3>■", 12).Count(BLUE, 0, 0, 12, 12), 50) << "a sprite without frames";
}
