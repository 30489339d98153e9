/*
 * Computes in plain arithmetic what a colour should become under each render and blend mode, and
 * compares this with what is drawn. Blended first applies the tint to the drawn colour, then
 * Expect mixes the result with the ground, one colour part at a time. Every case runs on all of
 * ROADS, for a filled shape and for an image, so a difference between the roads shows up as well
 * as a wrong formula. The later tests cover grey copies, invisible fills and polygons.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/GraphicsRoads.h"

// What becomes of colours under every render and blend mode, for shapes and images, on every road.

namespace {

using engine::Color;

// The ground is opaque; the drawn colour has an alpha of 0xCC, which is 204 / 255 = 0.8, so alpha
// and the ratios both leave their mark on the result.
constexpr int GROUND = static_cast<int>(0xFFC86432), DRAWN = static_cast<int>(0xCC64B4DC);
constexpr int TINT = static_cast<int>(0x80FF4000);
constexpr int REPL = Graphics::OP_REPL, ADD = Graphics::OP_ADD, SUB = Graphics::OP_SUB;

struct ColorCase {
  int op, srcRatio, dstRatio;
  int blendMode = Graphics::BLEND_NONE;
};
std::ostream& operator<<(std::ostream& out, const ColorCase& test) {
  return out << test.op << " " << test.srcRatio << "/" << test.dstRatio << ", blend " << test.blendMode;
}

float Blended(float part, float tint, float amount, int blendMode) {
  // Moves the colour towards the tint by the tint's alpha, whereas BLEND_LIGHT below multiplies
  // the two.
  if (blendMode == Graphics::BLEND_COLOR) return tint * amount + part * (1 - amount);
  if (blendMode == Graphics::BLEND_LIGHT) return part * tint * amount;
  return part;
}

/// One part of the colour that is seen afterwards.
float Expect(const ColorCase& test, float ground, float drawn, float alpha) {
  const float s = static_cast<float>(test.srcRatio) / 255, d = static_cast<float>(test.dstRatio) / 255;
  // Ratios that add up to 255 are a plain cross-fade and are treated apart from the others.
  const bool isWhole = test.srcRatio + test.dstRatio == 255;
  // The second ratio plays no part here, and the first one darkens the drawn colour without
  // letting more of the ground through.
  if (test.op == REPL) return ground * (1 - alpha) + drawn * s * alpha;
  // With 128/127, red goes from 200 under a drawn 100 to 200 * (1 - 0.8 * 0.502) + 100 * 0.8 *
  // 0.502, about 160.
  if (test.op == ADD && isWhole) return ground * (1 - alpha * s) + drawn * alpha * s;
  // The ground is dimmed just where something is drawn, by alpha. With 128/64 it keeps 1 - 0.8 *
  // 0.749, about 0.4, so red is 80 + 40 = 120. Subtracting with ratios that add up to 255 leaves
  // the ground whole.
  const float left = isWhole ? ground : ground * (1 - alpha * (1 - d));
  // The limits are reached: adding with 255/255 gives red 200 + 80 = 280, which is held at 255.
  return std::clamp(test.op == ADD ? left + drawn * alpha * s : left - drawn * alpha * s, 0.f, 1.f);
}

Pixel Expect(const ColorCase& test) {
  const Color ground = Graphics::ArgbToColor(GROUND), drawn = Graphics::ArgbToColor(DRAWN);
  const Color tint = Graphics::ArgbToColor(TINT);
  // Takes a pointer to a member, so that red, green and blue go through the same formulas. Adding
  // 0.5 rounds to the nearest value, as the cast cuts off.
  const auto part = [&](float Color::*part) {
    const float blended = Blended(drawn.*part, tint.*part, tint.a, test.blendMode);
    return static_cast<int>(Expect(test, ground.*part, blended, drawn.a) * 255 + 0.5f);
  };
  return {part(&Color::r), part(&Color::g), part(&Color::b)};
}

}  // namespace

TEST(GraphicsColors, RenderAndBlendModesAreTheSameOnEveryRoad) {
  const ColorCase cases[] = {{REPL, 255, 0},
                             {REPL, 128, 0},
                             {ADD, 255, 0},
                             {ADD, 128, 127},
                             {ADD, 60, 195},
                             {ADD, 255, 255},
                             {ADD, 100, 255},
                             {ADD, 128, 64},
                             {ADD, 0, 64},
                             {SUB, 255, 255},
                             {SUB, 100, 255},
                             {SUB, 100, 155},
                             {SUB, 128, 64},
                             {REPL, 255, 0, Graphics::BLEND_COLOR},
                             {ADD, 128, 127, Graphics::BLEND_COLOR},
                             {ADD, 255, 255, Graphics::BLEND_LIGHT},
                             {REPL, 255, 0, Graphics::BLEND_LIGHT}};
  for (const ColorCase& test : cases) {
    for (const Road road : ROADS) {
      SCOPED_TRACE(testing::Message() << test << ", " << road);
      const Picture picture = DrawThrough(road, 100, 20, 10, [&](Graphics& g) {
        g.FillRect(0, 0, 20, 10, GROUND);
        // Set after the ground is filled, so that the ground itself is drawn plainly.
        const RenderModeGuard renderMode(g, test.op, test.srcRatio, test.dstRatio);
        const BlendModeGuard blendMode(g, test.blendMode, TINT);
        g.FillRect(1, 1, 8, 8, DRAWN);
        // Covers columns 11 to 18 and the shape above 1 to 8, which leaves column 10 between them
        // for the check of the ground.
        g.DrawImage(MakeImage(8, 8, DRAWN), 11, 1);
      });
      EXPECT_TRUE(AreNear(picture.At(5, 5), Expect(test), 2))
          << "shape " << picture.At(5, 5) << ", not " << Expect(test);
      EXPECT_TRUE(AreNear(picture.At(15, 5), Expect(test), 2))
          << "image " << picture.At(15, 5) << ", not " << Expect(test);
      // Adding with 0/255 takes nothing from the drawn colour and all of the ground, so this
      // yields the ground's own colour.
      EXPECT_TRUE(AreNear(picture.At(10, 5), Expect({ADD, 0, 255}), 1)) << "the ground beside them";
    }
  }
}

TEST(GraphicsColors, GreyCopiesAreMadeOfWhatIsShown) {
  for (const Road road : ROADS) {
    const Picture picture = DrawThrough(road, 100, 20, 10, [&](Graphics& g) {
      const BlendModeGuard grey(g, Graphics::BLEND_GRAYSCALE, 0);
      const Ref<Image> image = MakeImage(8, 8, static_cast<int>(0xFF0A141E));
      g.DrawImage(image, 1, 1);
      // The source starts at -4, so half of it lies outside the image, and still all 64 pixels
      // must come out grey.
      g.DrawImage(image, 10, 1, -4, 0, 8, 8);
    });
    SCOPED_TRACE(testing::Message() << road);
    // The grey is the plain mean of the parts: (10 + 20 + 30) / 3 = 20.
    EXPECT_EQ(picture.Count({20, 20, 20}, 1, 1, 8, 8), 64);
    EXPECT_EQ(picture.Count({20, 20, 20}, 10, 1, 8, 8), 64);
  }
}

TEST(GraphicsColors, WhatCannotBeSeenHidesNothing) {
  for (const Road road : ROADS) {
    const Picture picture = DrawThrough(road, 100, 10, 10, [&](Graphics& g) {
      g.DrawImage(MakeImage(8, 8, static_cast<int>(0x80FF0000)), 1, 1);
      // A fill with alpha 0 over everything, drawn after the translucent image. It must neither
      // cover the image nor keep it from showing.
      g.FillRect(0, 0, 10, 10, 0);
    });
    // Half-transparent red over white keeps 255 * (1 - 128 / 255) = 127 of green and blue.
    EXPECT_TRUE(AreNear(picture.At(5, 5), {255, 127, 127})) << road << ": " << picture.At(5, 5);
  }
}

TEST(GraphicsColors, PolygonsAreAsTranslucentAsTheirCorners) {
  constexpr int FAINT = static_cast<int>(0xE6FFFFFF);
  constexpr engine::Vec3 CORNERS[] = {{1, 1, 0}, {9, 1, 0}, {9, 9, 0}, {1, 9, 0}};
  constexpr engine::Vec2 TEXTURE_POINTS[] = {{0, 0}, {8, 0}, {8, 8}, {0, 8}};
  constexpr int COLORS[] = {FAINT, FAINT, FAINT, FAINT}, INDICES[] = {0, 1, 2, 0, 2, 3};
  // The index 4 points past the four corners.
  constexpr int BROKEN[] = {0, 1, 2, 0, 2, 4};
  for (const Road road : ROADS) {
    const Picture picture = DrawThrough(road, 100, 10, 10, [&](Graphics& g) {
      EXPECT_THROW(g.DrawPolygons({}, CORNERS, {}, {}, BROKEN), IndexOutOfRangeException);  // and leaves nothing behind
      g.DrawPolygons(MakeImage(8, 8, Graphics::BLACK), CORNERS, TEXTURE_POINTS, COLORS, INDICES);
      g.DrawPolygons(New<Image>(), CORNERS, TEXTURE_POINTS, COLORS, INDICES);  // has no texture
    });
    // Black with the corners' alpha of 0xE6, which is 230, leaves 255 - 230 = 25 of the white
    // ground. A trace of the failed call or of the image without a texture would change this.
    EXPECT_TRUE(AreNear(picture.At(7, 3), {25, 25, 25})) << road << ": " << picture.At(7, 3);
  }
}
