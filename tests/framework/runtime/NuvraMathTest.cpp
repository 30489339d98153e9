/*
 * Checks the geometry, angle, root and grid helpers with shapes small enough to work out by hand.
 * Many cases sit exactly on an edge, because the helpers disagree on whether an edge counts, and
 * callers can depend on either answer. Flat points are compared in x and y, while 3D vectors are
 * projected to the ground, so their y is ignored in crossings and angles use x and z. Results
 * without a meaning show up as a false hit, an empty optional or a NaN, depending on the function.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "framework/runtime/geometry/Transform.h"
#include "framework/runtime/math/NuvraMath.h"

namespace {

using testing::ElementsAre;

// A point must lie strictly inside: x = 15 is the right edge of 10 + 5 and misses. Two rectangles
// already hit when they touch, as at x = 10.
TEST(NuvraMath, RectanglesExcludeEdgesForPointsAndIncludeThemForEachOther) {
  EXPECT_FALSE(NuvraMath::CheckHitPointRect(10, 10, 10, 10, 5, 5));
  EXPECT_TRUE(NuvraMath::CheckHitPointRect(11, 11, 10, 10, 5, 5));
  EXPECT_FALSE(NuvraMath::CheckHitPointRect(Point(15, 12), Rect(10, 10, 5, 5)));
  EXPECT_TRUE(NuvraMath::CheckHitPointRect(10.5f, 11, 10, 10, 5, 5));
  EXPECT_TRUE(NuvraMath::CheckHitRect(0, 0, 10, 10, 10, 0, 5, 5));
  EXPECT_FALSE(NuvraMath::CheckHitRect(RectF(0, 0, 10, 10), RectF(10.5f, 0, 5, 5)));
}

TEST(NuvraMath, TrianglesOfEitherTurnIncludeTheirEdges) {
  const PointF a(0, 0), b(10, 0), c(0, 10);
  // Each point is tried with the corners in both orders, so the answer must not depend on the
  // turn. (5, 5) lies on the slanted edge x + y = 10.
  for (const PointF& inside : {PointF(2, 2), PointF(5, 0), a, PointF(5, 5)}) {
    EXPECT_TRUE(NuvraMath::CheckHitPointTriangle(inside, a, b, c)) << inside.ToString();
    EXPECT_TRUE(NuvraMath::CheckHitPointTriangle(inside, a, c, b)) << inside.ToString();
  }
  EXPECT_FALSE(NuvraMath::CheckHitPointTriangle({6, 6}, a, b, c));
}

TEST(NuvraMath, PolygonsExcludeTheirFirstEdge) {
  const PointF square[] = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};
  EXPECT_TRUE(NuvraMath::IsContainPoint(square, 5, 5));
  // Only the edge from the first to the second corner is left out: this point on the right edge
  // counts, while (5, 0) does not.
  EXPECT_TRUE(NuvraMath::IsContainPoint(square, 10, 5));
  EXPECT_FALSE(NuvraMath::IsContainPoint(square, 5, 0));
  EXPECT_FALSE(NuvraMath::IsContainPoint(square, 15, 5));
}

TEST(NuvraMath, CirclesAndBoxesIncludeTheirEdges) {
  // 3, 4 and 5 form a right triangle, so the point lies exactly on the circle; the circles below
  // touch at 5 + 3 = 8.
  EXPECT_TRUE(NuvraMath::CheckHitPointCircle({3, 4}, {0, 0, 0, 5}));
  EXPECT_FALSE(NuvraMath::CheckHitPointCircle({3, 4.1f}, {0, 0, 0, 5}));
  EXPECT_TRUE(NuvraMath::CheckHitCircle({0, 0, 0, 5}, {8, 0, 0, 3}));
  // The last two vectors are opposite corners. Both have y = 2, so the box is flat and y = 3
  // misses.
  EXPECT_TRUE(NuvraMath::CheckHitPointBox(Vector3D(1, 2, 3), Vector3D(0, 2, 0), Vector3D(1, 2, 3)));
  EXPECT_FALSE(NuvraMath::CheckHitPointBox(Vector3D(1, 3, 3), Vector3D(0, 2, 0), Vector3D(1, 2, 3)));
}

TEST(NuvraMath, SegmentsCross) {
  const PointF a(0, 0), b(10, 0);
  const Hit hit = NuvraMath::CheckHitLine(a, b, {5, -5}, {5, 5});
  EXPECT_TRUE(hit);
  EXPECT_EQ(hit.CrossPoint, PointF(5, 0));
  EXPECT_FALSE(NuvraMath::CheckHitLine(a, b, {0, 1}, {10, 1}));
  EXPECT_FALSE(NuvraMath::CheckHitLine(a, b, {11, -5}, {11, 5}));
  EXPECT_TRUE(NuvraMath::CheckHitLine(a, b, b, {20, 5}));

  // On the same line as a and b, 5 to 20 overlaps 0 to 10, while 11 to 20 begins after it. In the
  // third case both points lie on the same side of the diagonal.
  EXPECT_TRUE(NuvraMath::CheckHitLinePlane(a, b, {5, 0}, {20, 0}));
  EXPECT_FALSE(NuvraMath::CheckHitLinePlane(a, b, {11, 0}, {20, 0}));
  EXPECT_FALSE(NuvraMath::CheckHitLinePlane(a, {10, 10}, {6, 5}, {10, 0}));

  EXPECT_TRUE(NuvraMath::CheckHitLineRect({0, 12}, {20, 12}, 10, 10, 5, 5));
  // A segment wholly inside counts as a hit, although it crosses no edge.
  EXPECT_TRUE(NuvraMath::CheckHitLineRect({12, 12}, {13, 13}, 10, 10, 5, 5));
  EXPECT_FALSE(NuvraMath::CheckHitLineRect({0, 12}, {9, 12}, 10, 10, 5, 5));
}

TEST(NuvraMath, CutsTheCrossingOfIntsTowardZero) {
  std::array<int, 2> cut{};
  std::array<float, 2> exact{};
  EXPECT_TRUE(NuvraMath::CheckHitLine(0, 0, 3, 1, 0, 1, 3, 0, &cut));
  EXPECT_TRUE(NuvraMath::CheckHitLine(0, 0, 3, 1, 0, 1, 3, 0, &exact));
  // These segments are parallel. The miss must leave the earlier crossing in cut, which is checked
  // afterwards.
  EXPECT_FALSE(NuvraMath::CheckHitLine(0, 0, 3, 1, 0, 1, 3, 2, &cut));
  EXPECT_THAT(cut, ElementsAre(1, 0));
  EXPECT_THAT(exact, ElementsAre(1.5f, 0.5f));
}

TEST(NuvraMath, VectorsMeetOnTheGround) {
  const Vector3D a(0, 7, 1), b(1, 8, 1), c(5, 9, 5), d(5, 9, 6);
  // On the ground the first line is z = 1 and the second x = 5; the heights 7 to 9 are dropped and
  // the result has y = 0.
  EXPECT_THAT(NuvraMath::GetCrossLine(a, b, c, d).Numbers(), ElementsAre(5, 0, 1));
  // This is the foot of the perpendicular from c onto the line through a and b. With a given twice
  // there is no direction, so there is no result.
  EXPECT_THAT(NuvraMath::GetCrossPlane(a, b, c).value().Numbers(), ElementsAre(5, 0, 1));
  EXPECT_FALSE(NuvraMath::GetCrossPlane(a, a, c));
  EXPECT_TRUE(NuvraMath::IsContainPoint(std::array{a, b, c}, 1, 1.5f));
  Vector3D entry;
  // The second vector is a movement, not an end point: from z = -5 the segment runs 16 along z and
  // meets the circle around z = 5 with radius 2 at z = 3.
  EXPECT_TRUE(NuvraMath::CheckHitLineCircle({5, 1, -5}, {0, 1, 16}, c, 2, &entry));
  EXPECT_THAT(entry.Numbers(), ElementsAre(5, 0, 3));
}

TEST(NuvraMath, SegmentsEnterCircles) {
  const CircleF circle(0, 0, 0, 5);
  const Hit hit = NuvraMath::CheckHitLineCircle({-10, 0, 0}, {10, 0, 4}, circle);
  // The edge at x = -5 is reached after 5 of 20 units, a quarter of the way, and the third
  // coordinate has then grown from 0 to 1.
  EXPECT_FLOAT_EQ(hit.DeltaTime, 0.25f);
  EXPECT_EQ(hit.CrossPoint, PointF(-5, 0, 1));
  EXPECT_EQ(NuvraMath::CheckHitLineCircle({-10, 0}, {-5, 0}, circle).DeltaTime, 1);
  // Only entering counts: a start inside the circle gives no hit, nor does a segment without
  // length.
  EXPECT_FALSE(NuvraMath::CheckHitLineCircle({0, 0}, {10, 0}, circle));
  EXPECT_FALSE(NuvraMath::CheckHitLineCircle({-10, 0}, {-10, 0}, circle));
}

TEST(NuvraMath, LinesHaveNoEnds) {
  EXPECT_EQ(NuvraMath::GetCrossLine({0, 0}, {1, 0}, {5, 5}, {5, 6}), PointF(5, 0));
  // Parallel lines do not throw; the caller has to test the result for finite numbers.
  EXPECT_FALSE(std::isfinite(NuvraMath::GetCrossLine({0, 0}, {1, 0}, {0, 1}, {1, 1}).X));
  EXPECT_EQ(NuvraMath::GetCrossPlane({0, 0}, {1, 0}, {5, 5}).CrossPoint, PointF(5, 0));
  EXPECT_FALSE(NuvraMath::GetCrossPlane({1, 1}, {1, 1}, {5, 5}));
}

TEST(NuvraMath, MeasuresAngles) {
  // Angles start at 0 along positive z and grow towards positive x, from 0 up to 360. The negative
  // zero must still give 180, and a vector without length gives 0.
  const std::array<float, 3> directions[] = {{0, 1, 0},    {1, 0, 90}, {0, -1, 180}, {-0.0f, -1, 180},
                                             {-1, 0, 270}, {0, 0, 0},  {-1, 1, 315}, {1, 1, 45}};
  for (const auto& [x, z, angle] : directions) EXPECT_FLOAT_EQ(NuvraMath::VecToAngle(x, z), angle) << x << " " << z;
  EXPECT_FLOAT_EQ(NuvraMath::VecToAngle(1, 0, 0, 3), 90);
  EXPECT_FLOAT_EQ(NuvraMath::VecToAngle(1, 0, 0, -3), 270);
  // Between two vectors, in contrast, a zero length gives a NaN.
  EXPECT_TRUE(std::isnan(NuvraMath::VecToAngle(1, 0, 0, 0)));
  EXPECT_EQ(NuvraMath::GetDifferenceAngle(10, 350), 20);
  // The difference takes the shorter way round: 350 - 10 = 340, and 360 - 340 = 20.
  EXPECT_EQ(NuvraMath::GetDifferenceAngle(350, 10), 20);
  EXPECT_EQ(NuvraMath::GetDifferenceAngle(0, 190), 170);
  EXPECT_EQ(NuvraMath::GetLineSide(0, 1, 0, 0, 1, 0), 1);
  EXPECT_EQ(NuvraMath::GetLineSide(0, -1, 0, 0, 1, 0), -1);
  EXPECT_EQ(NuvraMath::GetNormalVector2D({0, 0}, {0, 5}), PointF(1, 0));
}

TEST(NuvraMath, FindsTheCirclesOfATriangle) {
  // The sides are 3, 4 and 5. Half the perimeter is 6, so the inner radius is 6 / 6 = 1; the outer
  // circle is centred on the middle of the longest side. The escribed circle touches the side of
  // length 4 from outside, with radius 6 / (6 - 4) = 3.
  EXPECT_EQ(NuvraMath::GetTriangleArea(0, 0, 4, 0, 0, 3), 6);
  EXPECT_THAT(NuvraMath::GetInscribedCircle(0, 0, 4, 0, 0, 3), ElementsAre(1, 1, 1));
  EXPECT_THAT(NuvraMath::GetCircumscribedCircle(0, 0, 4, 0, 0, 3), ElementsAre(2, 1.5f, 2.5f));
  EXPECT_THAT(NuvraMath::GetEscribedCircle(0, 0, 4, 0, 0, 3), ElementsAre(3, -3, 3));
}

TEST(NuvraMath, ThrowsAsFarAsAskedFor) {
  // The angle found for a distance of 30 is fed back into the other two functions, so the three
  // formulas have to agree. A distance out of reach gives a NaN.
  const float angle = NuvraMath::GetArrivalAngle(20, 10, 30);
  EXPECT_NEAR(NuvraMath::GetArrivalDistance(20, 10, angle), 30, 1e-3);
  EXPECT_NEAR(NuvraMath::GetArrivalSpeed(10, angle, 30), 20, 1e-3);
  EXPECT_TRUE(std::isnan(NuvraMath::GetArrivalAngle(1, 10, 30)));
}

/// The root as it was first defined, by ten steps from above.
std::int64_t SteppedRoot(std::int64_t c) {
  // Without this, the first step would bring a to 0 and the second would divide by it.
  if (c == 0) return 0;
  std::int64_t a = 1;
  while (a * a < c) ++a;
  // The number of steps matters. One below a square, the value swings between two results: for 8
  // it goes 3, 2, 3, and after ten steps it is 3, not the rounded-down root 2.
  for (int i = 0; i < 10; ++i) a = (a + c / a) / 2;
  return a;
}

TEST(NuvraMath, FindsRoots) {
  for (std::int64_t c = 0; c <= 30000; ++c) ASSERT_EQ(NuvraMath::Sqrt(c), SteppedRoot(c)) << c;
  // The largest integer whose square fits in 64 signed bits.
  constexpr std::int64_t LARGE = 3037000499;
  EXPECT_EQ(NuvraMath::Sqrt(LARGE * LARGE), LARGE);
  EXPECT_EQ(NuvraMath::Sqrt(LARGE * LARGE - 2), LARGE - 1);
  EXPECT_EQ(NuvraMath::Sqrt(std::numeric_limits<std::int64_t>::max()), LARGE);
  EXPECT_EQ(NuvraMath::Cbrt(-8), -2);
  EXPECT_TRUE(std::isnan(NuvraMath::Cbrt(NAN)));
  EXPECT_EQ(NuvraMath::Pow(2, 10), 1024);
  // A negative exponent gives 1, not a fraction.
  EXPECT_EQ(NuvraMath::Pow(3, -2), 1);
}

TEST(NuvraMath, SortsRows) {
  Array<Array<int>> rows{{1, 5}, {2, 3}, {3, 5}};
  // The call also sorts the rows it is given, in ascending order, while the returned array is
  // descending. That is why {2, 3} is last in one and first in the other.
  const Array<Array<int>> descending = NuvraMath::QSort(rows, 1, false);
  EXPECT_EQ(descending[2], (Array<int>{2, 3}));
  EXPECT_EQ(rows[0], (Array<int>{2, 3}));
}

TEST(NuvraMath, DrawsLinesOnAGrid) {
  bool isXInc = false;
  // The longer axis advances by one per point and the other is rounded: y is 1/3 at x = 1 and 2/3
  // at x = 2. The flag tells whether x was the longer axis.
  EXPECT_THAT(NuvraMath::GetLine(0, 0, 3, 1, &isXInc), ElementsAre(Point(0, 0), Point(1, 0), Point(2, 1), Point(3, 1)));
  EXPECT_TRUE(isXInc);
  EXPECT_THAT(NuvraMath::GetLine(0, 0, -1, -3, &isXInc),
              ElementsAre(Point(0, 0), Point(0, -1), Point(-1, -2), Point(-1, -3)));
  EXPECT_FALSE(isXInc);
  EXPECT_THAT(NuvraMath::GetLine(2, 2, 2, 2), ElementsAre(Point(2, 2)));
}

TEST(NuvraMath, ProjectsPoints) {
  Transform view;
  // At 90 degrees half the view is as wide as the depth, so 1 and 2 at depth 10 are 1/10 and 2/10
  // of a half. The expected values fit a half of 120: 120 + 12 and 120 + 24.
  EXPECT_THAT(NuvraMath::TransPoint(1, 2, 10, view, 90), testing::Pointwise(testing::FloatEq(), {132, 144, 10}));
}

}  // namespace
