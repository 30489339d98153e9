/*
 * Checks the arithmetic of the office camera: steps from held keys, resistance beyond the limits
 * and the slowing of a flick. The functions need no room or screen, only numbers.
 */
#include <gtest/gtest.h>

#include "game/model/office/CameraMotion.h"

namespace {

TEST(CameraMotion, KeysGetFasterAndFollowTheTilesEdges) {
  // Steps are 3 at first, 6 from tick 4 and 12 from tick 21. Diagonal ones go two across for one
  // down, like the tiles. Of opposite keys, up and right win.
  const struct {
    camera_motion::Directions held;
    int ticks;
    Vector2D step;
  } cases[] = {
      {{.up = true}, 3, {0, 3}},
      {{.down = true}, 4, {0, -6}},
      {{.left = true}, 20, {6, 0}},
      {{.right = true}, 21, {-12, 0}},
      {{.up = true, .right = true}, 0, {-4, 2}},
      {{.down = true, .left = true}, 21, {10, -5}},
      {{.up = true, .down = true}, 0, {0, 3}},
      {{.left = true, .right = true}, 0, {-3, 0}},
  };
  for (const auto& c : cases) EXPECT_EQ(camera_motion::KeyStep(c.held, c.ticks), c.step) << &c - cases;
}

TEST(CameraMotion, BeyondALimitStepsShrinkAndTheCameraComesBack) {
  constexpr camera_motion::Limits limits{-20, 100};
  EXPECT_EQ(camera_motion::Soften(12, 100, limits), 12);
  // 20 beyond the limit leaves 9 of 12, 45 beyond leaves nothing, and 70 beyond turns the step
  // round.
  EXPECT_EQ(camera_motion::Soften(12, 120, limits), 9);
  EXPECT_EQ(camera_motion::Soften(-12, -65, limits), 0);
  EXPECT_LT(camera_motion::Soften(12, 170, limits), 0);

  for (const auto& [start, end] : {std::pair(200, 100), std::pair(-120, -20), std::pair(7, 7)}) {
    int position = start;
    for (int tick = 0; tick < 20; ++tick) position = camera_motion::PullBack(position, limits);
    EXPECT_EQ(position, end);
  }
}

TEST(CameraMotion, AFlickCarriesItsFractionsAndStops) {
  Vector3D speed(10, 0, -10), rest;
  for (const int pixels : {10, 5, 3, 2, 1, 1, 0, 0}) {
    // Both arguments change with each call: the speed falls, and rest keeps the part of a pixel
    // that couldn't be moved yet.
    EXPECT_EQ(camera_motion::FlickStep(speed, rest), Vector2D(-pixels, pixels));
  }
  EXPECT_NEAR(rest.x_, 0.52, 0.01);
}

}  // namespace
