/*
 * Checks the toolkit's plain functions for ratios, curves, texts and areas, with the stress on
 * limits: zero divisors, values out of range and areas that only touch.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "framework/graphics/Graphics.h"
#include "game/screens/toolkit/Lib.h"

TEST(Lib, RatiosStayInTheirRange) {
  EXPECT_EQ(Lib::GetRatio(50, 200), 25);
  EXPECT_EQ(Lib::GetRatio(300, 200), 100);
  EXPECT_EQ(Lib::GetRatio(5, 0), 0);
  EXPECT_EQ(Lib::GetRatio(-5, 10), 0);
  EXPECT_EQ(Lib::GetRatio(INFINITY, 10.0), 0);
  EXPECT_EQ(Lib::GetRatio(80, 100, 250), 200);
  // 82 percent of 250 would be 205, which is past 200.
  EXPECT_EQ(Lib::GetRatio(82, 100, 250), 250) << "beyond the last whole hundred it is full";
}

TEST(Lib, CurvesGoThereAndBack) {
  // The curve climbs to 10 at frame 10, half of its length, is back at 0 at frame 20 and stays
  // there.
  for (const auto& [frame, height] : {std::pair{0, 0}, {10, 10}, {20, 0}, {25, 0}}) {
    EXPECT_EQ(Lib::SinCurve(10, 20, frame), height) << frame;
    EXPECT_EQ(Lib::Easing2(0, 10, 20, frame, 80), height) << frame;
  }
  // A length of 0 must give 0 instead of dividing by it.
  EXPECT_EQ(Lib::SinCurve(10, 0, 5), 0);
}

TEST(Lib, MeasuresAndWritesTexts) {
  // Counts columns: the Latin letter and the half-width kana take one each, the full-width kana
  // two.
  EXPECT_EQ(Lib::GetStringLength("aｱあ"), 4);
  EXPECT_EQ(Lib::ConvertToPointNumberStr(5), "0.05");
  EXPECT_EQ(Lib::ConvertToPointNumberStr(123), "1.23");
  for (const auto& [percent, factor] : {std::pair{200, "2"}, {150, "1.5"}, {105, "1.05"}, {1000, "10"}}) {
    EXPECT_EQ(Lib::PercentAsFactor(percent), factor);
  }
}

TEST(Lib, PlacesAndCutsAreas) {
  const auto place = [](int anchor) {
    // Places a box of 20 by 10 in an area of 100 by 50 at 1, 2. Centred, x is 1 + 80 / 2 = 41; at
    // the right it is 1 + 80 = 81.
    const auto [x, y] = Lib::GetAnchorPos(20, 10, 1, 2, 100, 50, anchor);
    return std::pair(x, y);
  };
  EXPECT_EQ(place(Graphics::ANCHOR_CENTER), std::pair(41, 22));
  EXPECT_EQ(place(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM), std::pair(41, 42));
  EXPECT_EQ(place(Lib::ANCHOR_HEIGHT_CENTER | Graphics::ANCHOR_RIGHT), std::pair(81, 22));

  EXPECT_EQ(Lib::ClipArea(0, 0, 100, 100, 90, -5, 20, 20), (Lib::Area{90, 0, 10, 15}));
  // Starts exactly at the right edge, so no pixel is shared and there is no area at all.
  EXPECT_EQ(Lib::ClipArea(0, 0, 100, 100, 100, 0, 5, 5), std::nullopt);
}
