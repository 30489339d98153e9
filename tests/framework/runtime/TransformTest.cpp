/*
 * Checks the transformation matrix, the vectors it maps, trigonometry in degrees and fixed-point
 * numbers. A change is multiplied in so that the one made last acts on a point first, and the
 * tests see this by sending points through the matrix. A refused Rotate, Translate or LookAt must
 * leave the matrix as it was.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "framework/runtime/geometry/Transform.h"
#include "framework/runtime/math/FastMath.h"

namespace {

void ExpectNear(const Vector3D& actual, const Vector3D& expected) {
  EXPECT_NEAR(actual.x_, expected.x_, 1e-5);
  EXPECT_NEAR(actual.y_, expected.y_, 1e-5);
  EXPECT_NEAR(actual.z_, expected.z_, 1e-5);
}

Vector3D Mapped(const Transform& t, Vector3D v) {
  // The same vector is source and target, so TransVector may not overwrite a coordinate that it
  // still has to read.
  t.TransVector(v, v);
  return v;
}

TEST(Transform, AppliesTheLatestChangeFirst) {
  Transform t;
  t.Scale({2, 2, 2});
  t.Translate({1, 0, 0});
  // The origin first moves to x = 1 and is then doubled to 2. The other order would give 1.
  ExpectNear(Mapped(t, {0, 0, 0}), {2, 0, 0});
  ExpectNear(Mapped(t, {1, 2, 3}), {4, 4, 6});
}

TEST(Transform, TurnsAboutAnAxisOfAnyLength) {
  Transform t;
  t.Rotate({0, 0, 5}, 90);
  ExpectNear(Mapped(t, {1, 0, 0}), {0, 1, 0});
  EXPECT_THROW(t.Rotate({0, 0, 0}, 30), ArgumentException);
  EXPECT_THROW(t.Rotate({0, 0, 0}, 0), ArithmeticException);
  EXPECT_THROW(t.Translate({INFINITY, 0, 0}), ArgumentException);
  // The quarter turn is still there after the three refused changes.
  ExpectNear(Mapped(t, {1, 0, 0}), {0, 1, 0});
}

TEST(Transform, LooksFromAPositionToAPoint) {
  Transform t;
  Vector3D up(0, 2, 0);
  t.LookAt({0, 0, -10}, {0, 0, 0}, up);
  // LookAt also brings the caller's `up` to length 1.
  ExpectNear(up, {0, 1, 0});
  // Seen from z = -10, the origin lies 10 ahead on the positive z axis. A point above it gets a
  // negative y, so y runs downward in the view.
  ExpectNear(Mapped(t, {0, 0, 0}), {0, 0, 10});
  ExpectNear(Mapped(t, {0, 1, 0}), {0, -1, 10});
  EXPECT_THROW(t.LookAt({1, 1, 1}, {1, 1, 1}, up), ArithmeticException);
  EXPECT_THROW(t.LookAt({INFINITY, 0, 0}, {0, 0, 0}, up), ArgumentException);
  ExpectNear(Mapped(t, {0, 0, 0}), {0, 0, 10});
}

TEST(Transform, TransposesRowsAndColumns) {
  Transform t;
  t.Translate({7, 0, 0});
  t.Transpose();
  // The shift in x was at index 3, the end of the first row, and is now at 12, the start of the
  // last.
  EXPECT_EQ(t.Get(12), 7);
  EXPECT_EQ(t.Get(3), 0);
}

TEST(Transform, MapsPointsOfAPlane) {
  Transform t;
  // Three rows of four, with the shift at each row's end. For (1, 2) in the XY plane, x is 1*1 +
  // 2*2 + 4 = 9 and y is 5*1 + 6*2 + 8 = 25. In the XZ plane the 2 stands for z: 1*1 + 3*2 + 4 =
  // 11 and 9*1 + 11*2 + 12 = 43.
  t.Set(std::array<float, 12>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});
  float x = 1, y = 2;
  t.TransVectorXY(x, y);
  EXPECT_EQ(std::pair(x, y), std::pair(9.0f, 25.0f));
  x = 1, y = 2;
  t.TransVectorXZ(x, y);
  EXPECT_EQ(std::pair(x, y), std::pair(11.0f, 43.0f));
  EXPECT_THROW(t.Set(std::array<float, 17>{}), ArgumentException);
  EXPECT_THROW(t.Get(16), IndexOutOfRangeException);
}

TEST(Transform, TurnsByAQuaternionAndTakesPointsBack) {
  Transform t;
  t.Translate(5, 6, 7);
  // This quaternion isn't of length 1 but still means a quarter turn about z. (1, 1, 1) is scaled
  // to (2, 3, 4), turned to (-3, 2, 4) and moved to (2, 8, 11).
  t.RotateQuat(0, 0, 1, 1);
  t.Scale(2, 3, 4);
  ExpectNear(Mapped(t, {1, 1, 1}), {2, 8, 11});
  t.Invert();
  ExpectNear(Mapped(t, {2, 8, 11}), {1, 1, 1});
  // With y scaled to 0 the matrix flattens space and has no inverse.
  t.Scale(1, 0, 1);
  EXPECT_THROW(t.Invert(), ArithmeticException);
}

TEST(Vector3D, NormalizesAndCrosses) {
  Vector3D v(3, 0, 4);
  v.Normalize();
  ExpectNear(v, {0.6f, 0, 0.8f});
  EXPECT_THROW(Vector3D().Normalize(), ArithmeticException);
  Vector3D x(1, 0, 0);
  // The result goes into an operand. If x were overwritten before z is computed from it, the
  // result would be all 0.
  x.Cross(x, {0, 1, 0});
  ExpectNear(x, {0, 0, 1});
  EXPECT_EQ(PointF(Vector3D(1, 2, 3)), PointF(1, 3, 2));
}

TEST(FastMath, CountsInDegrees) {
  EXPECT_FLOAT_EQ(FastMath::Sin(30), 0.5f);
  EXPECT_EQ(FastMath::Tan(INFINITY), 0);
  const std::array<float, 3> directions[] = {{1, 1, 45}, {1, -1, 135}, {-1, 0, 180}, {0, 1, 90}};
  for (const auto& [x, y, angle] : directions) EXPECT_FLOAT_EQ(FastMath::Atan2(x, y), angle);
  try {
    FastMath::Asin(1.5f);
    FAIL();
  } catch (const ArithmeticException& failure) {
    EXPECT_EQ(failure.Message(), "asin OutOfRange:1.5 / [-1, 1]");
  }
}

TEST(FastMath, ConvertsFixedPoint) {
  // One is 4096, so 1.5 gives 6144. -0.0001 is about -0.4 and becomes 0, not -1, and 600000 would
  // exceed an int.
  EXPECT_EQ(FastMath::FloatToInnerInt(1.5f), 6144);
  EXPECT_EQ(FastMath::InnerIntToFloat(6144), 1.5f);
  EXPECT_EQ(FastMath::FloatToInnerInt(-0.0001f), 0);
  EXPECT_THROW(FastMath::FloatToInnerInt(600000), ArgumentException);
}

}  // namespace
