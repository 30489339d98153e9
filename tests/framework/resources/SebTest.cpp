/*
 * Checks how Seb reads sprite files and answers questions about them without drawing: sprites by
 * frame and layer, bounds, groups of layers by depth, and the frame counter that runs by itself.
 * Files are mostly made by SpriteBytes through Animation, with optional chunks behind the layers,
 * and GetSprite and the measuring methods work on what was read. Auto animation is a static
 * switch, so its test turns it off again.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "framework/io/Bytes.h"
#include "framework/resources/SpriteBytes.h"
#include "framework/resources/sprites/Seb.h"

using testing::ElementsAre;

namespace {

constexpr int NONE = Sprite::TEXID_NONE, HIDELINE = Sprite::TEXID_HIDELINE, HIDERECT = Sprite::TEXID_HIDERECT;

Sprite PictureSprite(int frame, int x, int y, int width, int height) {
  return {.FrameNo = frame, .TexId = 1, .W = width, .H = height, .X = x, .Y = y};
}

Sprite Mark(int texId, int x, int y, int width, int height) {
  return {.FrameNo = 0, .TexId = texId, .W = width, .H = height, .X = x, .Y = y};
}

Seb Animation(int frames, const std::vector<std::vector<Sprite>>& layers, const Bytes& chunks = {}) {
  return Seb(SpriteBytes(frames, layers, chunks));
}

}  // namespace

TEST(Seb, ReadsEveryKindOfSprite) {
  // Some values, such as 256, 300 and -300, don't fit in a byte. The sprites are asked for at the
  // frames where they stand, so no movement between them comes in.
  const std::vector<Sprite> sprites = {
      {.FrameNo = 0, .TexId = 200, .U = 256, .V = 3, .W = 300, .H = 4, .X = -300, .Y = 500, .ReverseU = true},
      {.FrameNo = 1, .TexId = 5, .U = 1, .V = 2, .W = 3, .H = 4, .ReverseV = true, .Blend = 1, .Color = 0x40123456},
      {.FrameNo = 4, .TexId = Sprite::TEXID_FRECT, .W = 9, .H = 8, .Blend = 2, .Color = 0x7FFF0000},
      {.FrameNo = 5, .TexId = HIDELINE, .U = -7, .V = 6, .W = 5, .H = -4, .X = 3, .Y = 2},
  };
  Seb seb = Animation(6, {sprites});
  for (const Sprite& sprite : sprites) EXPECT_EQ(seb.GetSprite(sprite.FrameNo, 0), sprite) << sprite.FrameNo;

  // An opaque blend is none.
  Seb opaque = Animation(1, {{{.FrameNo = 0, .TexId = 5, .W = 1, .H = 1, .Blend = 1}}});
  EXPECT_EQ(opaque.GetSprite(0, 0).Blend, Sprite::BLEND_NONE);
}

TEST(Seb, ReadsFilesWithoutAVersion) {
  // Two layers of one frame: an image and a filled rectangle, whose colour lies in the two last values.
  Seb seb(
      Hex("0 2 0 1  0 1 0 0  0 0 0 7 0 1 0 2 0 3 0 4 0 5 0 6 0 1 0 0"
          "         0 1 0 0  0 0 FF FE 0 0 0 0 0 3 0 4 0 5 0 6 40 FF 12 34"));
  const Sprite image{.FrameNo = 0, .TexId = 7, .U = 1, .V = 2, .W = 3, .H = 4, .X = 5, .Y = 6, .ReverseU = true};
  EXPECT_EQ(seb.GetSprite(0, 0), image);
  EXPECT_EQ(seb.GetSprite(0, 1).Blend, Sprite::BLEND_ADD);
  // The stored top byte 40 comes out as alpha 80 with additive blending; the other three bytes are
  // unchanged.
  EXPECT_EQ(static_cast<unsigned>(seb.GetSprite(0, 1).Color), 0x80FF1234u);
}

TEST(Seb, RefusesDamagedFiles) {
  const Bytes chunk = Hex("0 0 0 E 52 45 43 54 0 1 0 1 0 2 0 3 0 4");
  const std::vector<std::vector<Sprite>> layers = {{PictureSprite(0, 0, 0, 4, 4), PictureSprite(3, 6, 0, 4, 4)},
                                                   {Mark(Sprite::TEXID_FRECT, 0, 0, 1, 1)}};
  const Bytes file = SpriteBytes(4, layers, chunk);
  const int withoutChunk = file.Length() - chunk.Length();
  for (int length = 0; length < file.Length(); ++length) {
    // Cut exactly before the chunk, the file is complete, as chunks are optional; a cut anywhere
    // else must be noticed.
    if (length == withoutChunk) continue;
    EXPECT_THROW(Seb(std::span(file).first(length)), IOException) << length;
  }
  // Whatever stands in the place of a value, reading comes to an end.
  for (int i = 0; i < file.Length(); ++i) {
    for (const int value : {0x00, 0x7F, 0x80, 0xFF}) {
      Bytes changed = file;
      changed[i] = static_cast<std::uint8_t>(value);
      // A changed byte may still give a readable file, so both outcomes pass; an exception of
      // another kind would fail the test.
      try {
        Seb seb(changed);
      } catch (const IOException&) {
      }
    }
  }
  // Within a layer the frame numbers must rise.
  const std::vector<Sprite> backwards = {PictureSprite(2, 0, 0, 1, 1), PictureSprite(1, 0, 0, 1, 1)};
  EXPECT_THROW(Animation(3, {backwards}), IllegalFileException);
}

TEST(Seb, GlidesFromSpriteToSprite) {
  // The position runs evenly between two sprites, while the size stays that of the earlier one. At
  // frame 7, 3 of 10 steps are done: x is 3, and y, at -0.3, is cut to 0, as is -0.9 at frame 13.
  Seb seb = Animation(20, {{PictureSprite(4, 0, 0, 8, 8), PictureSprite(14, 10, -1, 4, 4)}, {}});
  const struct { int frame, x, y, width; } cases[] = {{4, 0, 0, 8}, {7, 3, 0, 8}, {13, 9, 0, 8}, {14, 10, -1, 4}};
  for (const auto& [frame, x, y, width] : cases) {
    const Sprite sprite = seb.GetSprite(frame, 0);
    EXPECT_THAT((std::array{sprite.X, sprite.Y, sprite.W}), ElementsAre(x, y, width)) << frame;
  }
  // Before the first sprite, after the last and in an empty layer the answer is an empty sprite; a
  // layer that doesn't exist throws.
  EXPECT_FALSE(seb.GetSprite(3, 0));
  EXPECT_FALSE(seb.GetSprite(15, 0));
  EXPECT_FALSE(seb.GetSprite(4, 1));
  EXPECT_THROW(seb.GetSprite(4, 2), IndexOutOfRangeException);
}

TEST(Seb, MirrorsAboutTheDrawingPosition) {
  Seb seb = Animation(6, {{{.FrameNo = 5, .TexId = 1, .W = 5, .H = 7, .X = 3, .Y = 1}}});
  const Sprite plain = seb.GetSprite(5, 0), mirrored = seb.GetSprite(10005, 0);
  // 10005 is frame 5 mirrored. Half of the odd width counts as 2, so x becomes -(3 + 2) - 2 = -7.
  EXPECT_EQ(mirrored.X, -7);
  EXPECT_TRUE(mirrored.ReverseU);
  EXPECT_EQ(seb.GetBRect(10005), Rect(-7, 1, 5, 7));
  EXPECT_EQ(seb.GetBRect(10005, 0), seb.GetBRect(10005));

  seb.SetCacheSize(2);
  // Asked for beforehand so that the checks below would notice if the cache still gave the old
  // sprite after Reverse.
  seb.GetSprite(5, 0);
  seb.Reverse(true, false);
  EXPECT_EQ(seb.GetSprite(10005, 0), plain);
  EXPECT_EQ(seb.GetSprite(5, 0), mirrored);
  seb.SetFlip(true);
  EXPECT_EQ(seb.GetSprite(5, 0).X, -7);
  EXPECT_FALSE(seb.GetSprite(5, 0).ReverseU);
  EXPECT_FALSE(Seb(seb.GetData()).IsFlipHorizontal()) << "another animation of the same file";
}

TEST(Seb, MeasuresWhatIsSeen) {
  const std::vector<Sprite> first = {PictureSprite(1, -200, 5, 300, 10), PictureSprite(2, 0, 0, 4, 4)};
  const Bytes chunks = Hex("0 0 0 5 4E 4F 4E 45 0  0 0 0 16 52 45 43 54 0 2 0 0 0 0 0 0 0 0 0 1 0 2 0 3 0 4");
  Seb seb = Animation(4, {first, {Mark(HIDERECT, 50, 50, 9, 9)}}, chunks);
  EXPECT_EQ(seb.GetBRect(0), Rect(0, 0, 0, 0));
  EXPECT_EQ(seb.GetBRect(1), Rect(-200, 5, 300, 10));
  // Joins the frames: y 5 to 15 of frame 1 and 0 to 4 of frame 2 give 0 to 15. The mark isn't
  // counted.
  EXPECT_EQ(seb.GetBRect(), Rect(-200, 0, 300, 15));
  // Frame 1 has a rectangle in the chunks; frame 2 has none and gets its bounds.
  EXPECT_EQ(seb.GetPixelRect(1), Rect(1, 2, 3, 4));
  EXPECT_EQ(seb.GetPixelRect(2), Rect(0, 0, 4, 4));
  EXPECT_TRUE(seb.CheckEmpty(0));
  EXPECT_FALSE(seb.CheckEmpty(1));
}

TEST(Seb, AnswersWhereALayerShowsNothing) {
  Seb seb = Animation(2, {{}, {Mark(NONE, 3, 3, 0, 0)}});
  EXPECT_EQ(seb.GetBRect(0, 0), Rect(0, 0, 0, 0));
  EXPECT_TRUE(seb.CheckEmpty(0));
  EXPECT_EQ(seb.GetPixel(0, 0, 0, 0), 0);
  EXPECT_EQ(static_cast<unsigned>(seb.GetTextureColor(0, 0)), 0xFF000000u);
  EXPECT_TRUE(seb.GetDepthInfo(0, 1).empty());
}

TEST(Seb, PartsLayersByDepth) {
  const Sprite image = Mark(1, 0, 0, 4, 4);
  const auto layers = [](const std::vector<Sprite>& sprites) {
    std::vector<std::vector<Sprite>> result;
    for (const Sprite& sprite : sprites) result.push_back({sprite});
    return result;
  };
  Seb seb = Animation(1, layers({image, image, Mark(HIDERECT, 10, 20, 8, 5), Mark(NONE, 0, 0, 0, 0), image,
                                 Mark(HIDERECT, 0, 7, 2, 1), Mark(HIDELINE, 1, 2, 3, 4), image}));
  // The second argument multiplies heights, and the third is the height used without a rectangle
  // mark: 3 * 2 = 6 for the first group, 5 * 2 = 10 for the second. Layers with marks or nothing
  // belong to no group, so the second starts at 4.
  const std::vector<DepthInfo> groups = seb.GetDepthInfo(0, 2, 3);
  ASSERT_EQ(groups.size(), 3u);
  EXPECT_THAT((std::array{groups[0].start, groups[0].length, groups[0].depth}), ElementsAre(0, 2, 6));
  EXPECT_THAT((std::array{groups[1].start, groups[1].length, groups[1].depth}), ElementsAre(4, 1, 10));
  // The mark's point is the middle of its bottom row: 10 + 8 / 2 and 20 + 5 - 1.
  EXPECT_THAT((std::array{groups[1].x, groups[1].y}), ElementsAre(14, 24));
  EXPECT_THAT((std::array{groups[2].start, groups[2].length, groups[2].depth}), ElementsAre(7, 1, 6));
  // The line runs from (1, 2) to (4, 6); its y values times 2 are 4 and 12.
  EXPECT_THAT(groups[2].depthLines, ElementsAre(DepthInfo::Line{1, 4, 4, 12}));
  EXPECT_EQ(seb.GetDepthInfo(0, 0)[1].depth, 0);
  EXPECT_EQ(seb.GetDepthInfo(0, 3)[1].depth, 15);
  EXPECT_TRUE(seb.GetDepthInfo(0, 1, 0, 5)[1].isDefaultDepth);
  EXPECT_TRUE(seb.GetDepthInfo(1, 1).empty());
}

TEST(Seb, AdvancesByItselfWhileItIsDrawn) {
  Seb seb = Animation(4, {{}});
  EXPECT_FALSE(seb.PushThisFrameRender());
  Seb::SetAutoAnimation(true);
  const Finally reset([] { Seb::SetAutoAnimation(false); });
  const auto update = [&](bool isDrawn) {
    // The order matters: what was drawn since the last update advances first, and then that record
    // is cleared for the new one.
    Seb::ThisFrameRenderAnimation();
    Seb::ResetThisFrameRender();
    if (!isDrawn) return -1;
    EXPECT_TRUE(seb.PushThisFrameRender());
    EXPECT_FALSE(seb.PushThisFrameRender()) << "drawn twice in one update";
    return seb.GetCurFrame();
  };
  for (const int frame : {0, 1, 2, 3, 0, 1}) EXPECT_EQ(update(true), frame);
  update(false);
  EXPECT_EQ(update(true), 0) << "it was out of sight";

  // This one counts as drawn and is destroyed at once; the update after it must not reach for it.
  Seb(seb.GetData()).PushThisFrameRender();
  update(true);
}
