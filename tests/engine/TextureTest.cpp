/*
 * Checks textures both as pixels in memory and as they appear when drawn. Written pixels can be
 * read back at once, but draws show them only after Apply. The last test follows a texture and a
 * render target beyond the life of their window.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/Colors.h"
#include "engine/Window.h"
#include "engine/gui/Gui.h"
#include "engine/render/Texture.h"

using namespace engine;

namespace {

constexpr Color CLEAR_BLUE{0, 0, 1, 0.2f};

}  // namespace

TEST(Texture, ReadsBackWhatWasWritten) {
  Texture2D texture(4, 3);
  texture.Write(1, 1, 2, 1, std::array{RED, CLEAR_BLUE});
  // The pixel at (0, 1) was never written and reads as clear.
  EXPECT_EQ(texture.Read(0, 1, 3, 1), (std::vector<Color>{{0, 0, 0, 0}, RED, CLEAR_BLUE}));
  // Two pixels from column 3 on would reach column 4, one past the edge.
  EXPECT_THROW(texture.Read(3, 0, 2, 1), ArgumentOutOfRangeException);
  EXPECT_THROW(texture.Write(0, -1, 1, 1, std::array{RED}), ArgumentOutOfRangeException);
  EXPECT_THROW(texture.Write(0, 0, 2, 2, std::array{RED}), ArgumentException);
  EXPECT_THROW(texture.Resize(MaxTextureSize() + 1, 1), ArgumentOutOfRangeException);

  Texture2D solid(2, 1, Format::RGB565);
  solid.Write(0, 0, 1, 1, std::array{CLEAR_BLUE});
  // RGB565 stores no alpha, so the 0.2 comes back as 1.
  EXPECT_EQ(solid.Read(0, 0, 2, 1), (std::vector<Color>{{0, 0, 1, 1}, {0, 0, 0, 1}}));
}

TEST(Texture, SamplesBetweenPixels) {
  Texture2D texture(2, 1);
  texture.Write(0, 0, 2, 1, std::array{RED, GREEN});
  // The pixel centres lie at 0.25 and 0.75: 0 is held at red, and 0.5 is halfway between both.
  // With repetition, 1 lies halfway between the last pixel and the first.
  EXPECT_EQ(texture.Sample(0, 0.5f), RED);
  EXPECT_EQ(texture.Sample(0.5f, 0.5f), (Color{0.5f, 0.5f, 0, 1}));
  texture.SetRepeat(true);
  EXPECT_EQ(texture.Sample(1, 0.5f), (Color{0.5f, 0.5f, 0, 1}));
}

TEST(Texture, ChangesShowAfterApplyAndOnlyInLaterDraws) {
  Texture2D texture(1, 2);
  texture.Write(0, 0, 1, 2, std::array{RED, RED});
  texture.Apply();
  const Picture picture = Draw(30, 10, [&] {
    gui::DrawTexture({0, 0, 10, 10}, texture);
    texture.Write(0, 0, 1, 1, std::array{GREEN});
    gui::DrawTexture({10, 0, 10, 10}, texture);
    texture.Apply();
    gui::DrawTexture({20, 0, 10, 10}, texture);
  });
  // The first two draws are both fully red, 20 x 10 pixels: the second came before Apply, and the
  // first isn't changed by it later.
  EXPECT_EQ(picture.Count({255, 0, 0}, 0, 0, 20, 10), 200);
  EXPECT_EQ(picture.Count({255, 0, 0}, 20, 0, 10, 5), 50);  // row 0 is the lower one
  EXPECT_EQ(picture.Count({0, 255, 0}, 20, 5, 10, 5), 50);
}

TEST(Texture, TakesPixelsFromARenderTarget) {
  Draw(8, 8, [] {});
  RenderTexture target(4, 4);
  target.Clear({1, 0, 0, 0.2f});
  Texture2D texture(4, 4, Format::RGB24);
  texture.ReadTarget(target, 0, 0, 2, 2, 1, 1);
  // The block of 2 x 2 lands at (1, 1), so row 1 is red in columns 1 and 2. Without alpha in the
  // format, untouched pixels read as solid black.
  EXPECT_EQ(texture.Read(0, 1, 4, 1), (std::vector<Color>{{0, 0, 0, 1}, RED, RED, {0, 0, 0, 1}}));
  EXPECT_THROW(texture.ReadTarget(target, 3, 0, 2, 2, 0, 0), ArgumentOutOfRangeException);
}

TEST(Texture, LivesLongerThanItsWindowAndEndsOnAnyThread) {
  Texture2D texture(1, 1);
  texture.Write(0, 0, 1, 1, std::array{GREEN});
  auto target = std::make_unique<RenderTexture>(4, 4);
  const std::int64_t memory = TextureMemory();
  {
    const Window window("short", 8, 8, true);
    target->Clear(RED);
    Draw(8, 8, [&] { gui::DrawTexture({0, 0, 8, 8}, texture); });
  }
  gui::DrawTexture({0, 0, 8, 8}, texture);

  const Picture picture = Draw(8, 8, [&] {
    gui::DrawTexture({0, 0, 4, 8}, texture);  // sent again to the new window
    gui::DrawTexture({4, 0, 4, 8}, *target);  // empty in it
  });
  EXPECT_EQ(picture.Count({0, 255, 0}, 0, 0, 4, 8), 32);
  // The red went away with the old window, so the white background shows through.
  EXPECT_EQ(picture.Count({255, 255, 255}, 4, 0, 4, 8), 32);
  std::thread([&] { target.reset(); }).join();
  Draw(8, 8, [] {});
  // The target's 4 x 4 pixels of 4 bytes are off the count, although another thread let go of it.
  EXPECT_EQ(TextureMemory(), memory - 4 * 4 * 4);
}
