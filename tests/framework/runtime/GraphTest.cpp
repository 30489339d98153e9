/*
 * Checks curves that lead from one value to another over a number of frames, and Bezier points
 * along a range of 0 to 4096.
 */
#include <gtest/gtest.h>

#include "framework/runtime/math/Graph.h"

namespace {

TEST(Graph, EasesFromValueToValue) {
  struct Case {
    int v0, v1, length, frame, edging, value;
  };
  // Edging adds a bulge to the straight line: halfway, 80 gives 50 + 80 / pi, cut to 75. With 300
  // it would pass the end, so it is held at 100.
  const Case cases[] = {
      {0, 100, 10, -1, 80, 0}, {0, 100, 10, 10, 80, 100}, {0, 100, 10, 99, 80, 100}, {0, 100, 10, 5, 0, 50},
      {0, 100, 10, 5, 80, 75}, {100, 0, 10, 5, 0, 50},    {0, 100, 0, 0, 80, 100},   {0, 100, 10, 5, 300, 100},
      {0, -100, 3, 1, 0, -33}, {7, 7, 10, 5, 80, 7},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(Graph::Easing(c.v0, c.v1, c.length, c.frame, c.edging), c.value) << c.v1 << " " << c.frame;
  }
  EXPECT_EQ(Graph::Easing(std::int64_t{0}, std::int64_t{1} << 40, 4, 2, 0), std::int64_t{1} << 39);
  EXPECT_FLOAT_EQ(Graph::Easing(0, 1.0f, 10, 5, 80), 0.5f + 0.8f / 3.1415927f);
}

TEST(Graph, LerpSlowsDown) {
  EXPECT_EQ(Graph::Lerp(0, 100, 10, 0), 0);
  EXPECT_EQ(Graph::Lerp(0, 100, 10, 1), 18);
  // The steps shrink: frame 1 matches 10/55 of the way, frame 9 54/55. Later frames stay there,
  // short of the end.
  EXPECT_EQ(Graph::Lerp(0, 100, 10, 9), 98);
  EXPECT_EQ(Graph::Lerp(0, 100, 10, 50), 98);
  EXPECT_EQ(Graph::Lerp(5, 5, 10, 3), 5);
  // The distance of 4000000000 doesn't fit an int, so it needs wider arithmetic.
  EXPECT_EQ(Graph::Lerp(-2000000000, 2000000000, 10, 9), 1927272727);
}

TEST(Graph, BezierRunsFromTheFirstPointToTheThird) {
  const auto at = [](int t) { return Graph::Bezier(0, 10, 2048, 4096, 4096, 20, t); };
  EXPECT_EQ(at(0), (std::array{0, 10}));
  EXPECT_EQ(at(4096), (std::array{4096, 20}));
  // The middle point pulls but isn't reached: halfway, y is half of 4096.
  EXPECT_EQ(Graph::Bezier(0, 0, 2048, 4096, 4096, 0, 2048), (std::array{2048, 2048}));
  EXPECT_EQ(Graph::BezierF(0, 0, 2048, 4096, 4096, 0, 2048), (std::array{2048.0f, 2048.0f}));
}

}  // namespace
