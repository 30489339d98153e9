#include <gtest/gtest.h>

#include <cmath>

#include "framework/runtime/FastMath.h"
#include "framework/runtime/Transform.h"

namespace {

void ExpectNear(const Vector3D& actual, const Vector3D& expected) {
  EXPECT_NEAR(actual.x_, expected.x_, 1e-5);
  EXPECT_NEAR(actual.y_, expected.y_, 1e-5);
  EXPECT_NEAR(actual.z_, expected.z_, 1e-5);
}

TEST(Transform, AppliesTheLatestChangeFirst) {
  Transform t;
  t.Scale({2, 2, 2});
  t.Translate({1, 0, 0});
  ExpectNear(t.TransVector({0, 0, 0}), {2, 0, 0});
  ExpectNear(t.TransVector({1, 2, 3}), {4, 4, 6});
}

TEST(Transform, TurnsAboutAnAxisOfAnyLength) {
  Transform t;
  t.Rotate({0, 0, 5}, 90);
  ExpectNear(t.TransVector({1, 0, 0}), {0, 1, 0});
  EXPECT_THROW(t.Rotate({0, 0, 0}, 30), ArgumentException);
  EXPECT_THROW(t.Rotate({0, 0, 0}, 0), ArithmeticException);
  EXPECT_THROW(t.Translate({INFINITY, 0, 0}), ArgumentException);
  ExpectNear(t.TransVector({1, 0, 0}), {0, 1, 0});
}

TEST(Transform, LooksFromAPositionToAPoint) {
  Transform t;
  t.LookAt({0, 0, -10}, {0, 0, 0}, {0, 2, 0});
  ExpectNear(t.TransVector({0, 0, 0}), {0, 0, 10});
  ExpectNear(t.TransVector({0, 1, 0}), {0, -1, 10});
  EXPECT_THROW(t.LookAt({1, 1, 1}, {1, 1, 1}, {0, 1, 0}), ArithmeticException);
}

TEST(Transform, TransposesRowsAndColumns) {
  Transform t;
  t.Translate({7, 0, 0});
  t.Transpose();
  EXPECT_EQ(t.GetValues()[12], 7);
  EXPECT_EQ(t.GetValues()[3], 0);
}

TEST(Vector3D, NormalizesAndCrosses) {
  Vector3D v(3, 0, 4);
  v.Normalize();
  ExpectNear(v, {0.6f, 0, 0.8f});
  EXPECT_THROW(Vector3D().Normalize(), ArithmeticException);
  Vector3D x(1, 0, 0);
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
  EXPECT_EQ(FastMath::FloatToInnerInt(1.5f), 6144);
  EXPECT_EQ(FastMath::InnerIntToFloat(6144), 1.5f);
  EXPECT_EQ(FastMath::FloatToInnerInt(-0.0001f), 0);
  EXPECT_THROW(FastMath::FloatToInnerInt(600000), ArgumentException);
}

}  // namespace
