/*
 * Works out screen layouts from plain numbers, with no game running, and checks how a window is
 * shared between the view and the pad. The first test compares pad mode and view with exact
 * values; the second goes through window sizes and checks only the limits that every one of them
 * must keep.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/SurfaceLayout.h"

namespace {

TEST(SurfaceLayout, ThePadTakesWhatTheViewLeaves) {
  constexpr int FULL = GamePad::MODE_FULL, PLAIN = GamePad::MODE_PLAIN, OVERLAP = GamePad::MODE_OVERLAP;
  const struct {
    const char* name;
    SurfaceLayout::Screen screen;
    int mode;
    // X, Y, width and height in pixels. A fixed height of 320 at scale 200 takes 640 of 800
    // pixels; the pad keeps 105 as in the upright case, and the 55 left over lie above the view.
    std::array<int, 4> view;
  } cases[] = {
      {"upright", {480, 800, 200, 150, 0, PLAIN}, PLAIN, {0, 0, 480, 695}},
      {"the full pad", {480, 800, 200, 150, 0, FULL}, FULL, {0, 0, 480, 560}},
      {"no room for the full pad", {480, 700, 200, 150, 0, FULL}, PLAIN, {0, 0, 480, 631}},
      {"just room for a strip", {480, 540, 200, 150, 0, PLAIN}, PLAIN, {0, 0, 480, 480}},
      {"a status bar", {480, 560, 200, 150, 15, PLAIN}, PLAIN, {0, 0, 480, 495}},
      {"nearly square", {480, 539, 200, 150, 0, PLAIN}, OVERLAP, {0, 0, 480, 539}},
      {"wide", {1280, 720, 300, 225, 0, FULL}, OVERLAP, {0, 0, 1280, 720}},
      {"a fixed height", {480, 800, 200, 150, 0, PLAIN, 320}, PLAIN, {0, 55, 480, 640}},
      {"too little room for it", {480, 700, 200, 150, 0, PLAIN, 320}, PLAIN, {0, 0, 480, 631}},
  };
  for (const auto& c : cases) {
    const SurfaceLayout layout(c.screen);
    EXPECT_EQ(layout.padMode, c.mode) << c.name;
    EXPECT_EQ((std::array{layout.view.X, layout.view.Y, layout.view.Width, layout.view.Height}), c.view) << c.name;
  }
}

TEST(SurfaceLayout, EveryViewHasRoomForWindowsTabsAndKeys) {
  for (const auto& [width, height] :
       {std::pair{1280, 720}, {1024, 768}, {1366, 768}, {1600, 500}, {900, 900}, {480, 539}, {700, 800}, {720, 900}}) {
    SCOPED_TRACE(std::to_string(width) + "x" + std::to_string(height));
    // Makes the shorter side 240 units long: 720 pixels give a scale of 300 percent.
    const float scale = std::min(width, height) / 2.4f;
    const SurfaceLayout layout({width, height, scale, scale * 3 / 4, 0, GamePad::MODE_PLAIN});
    const float unit = layout.viewScale / 100;
    EXPECT_GE(layout.view.Height / unit, 319.9f);
    // The small addition keeps a width that is whole but for rounding from being floored to one
    // unit less.
    const float widthInUnits = layout.view.Width / unit + 0.01f;
    EXPECT_LT((widthInUnits - std::floor(widthInUnits)) * unit, 0.5f) << "a black line at the right edge";

    const float keys = 2 * 82 * layout.padScale / 100, tabs = 240 * unit;
    EXPECT_TRUE(layout.padMode == GamePad::MODE_PLAIN || keys + tabs <= width);
  }
}

}  // namespace
