/*
 * Checks points, sizes, rectangles, cylinders, paddings and directions. Each value may carry an
 * empty mark beside its numbers, which decides equality and the text "null". The tests follow that
 * mark through arithmetic and conversions, and settle rounding, edges and division by zero.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "base/Exceptions.h"
#include "framework/runtime/geometry/CylinderF.h"
#include "framework/runtime/geometry/Dir.h"
#include "framework/runtime/geometry/PaddingF.h"
#include "framework/runtime/geometry/PointF.h"
#include "framework/runtime/geometry/RectF.h"
#include "framework/runtime/geometry/SizeF.h"

namespace {

TEST(GeometryValues, EmptyStandsForNone) {
  Point stepped = Point::Null;
  // Stepping changes the numbers but keeps the mark. A unary plus takes it off, which brings the
  // 1, 1, 1 to light.
  EXPECT_TRUE((++stepped).IsEmpty());
  EXPECT_EQ(+stepped, Point(1, 1, 1));
  EXPECT_FALSE(Point::Null);
  EXPECT_TRUE(Point(0, 0, 0));
  EXPECT_NE(Point::Null, Point(0, 0, 0));
  // Empty values are equal whatever their numbers.
  EXPECT_EQ(Point(1, 2, 3, true), Point::Null);
  // Only the cylinder's own mark counts, not those of the circle and point it is made from.
  EXPECT_EQ(Cylinder(1, 2, 3, 4, 5), Cylinder(Circle(Point(1, 2, 3, true), 4, true), 5));

  Size size = Size::Null;
  // Set writes the numbers only, so the size stays empty.
  size.Set(3, 4);
  EXPECT_TRUE(size.IsEmpty());
  const PointF nowhere(NAN, 0, 0);
  EXPECT_NE(nowhere, nowhere);
}

TEST(GeometryValues, TellTheirNumbers) {
  EXPECT_EQ(Point(1, 2, 3).ToString(), "( X:1 Y:2 H:3 )");
  EXPECT_EQ(PointF(1.5f, 2, 0).ToString(), "( X:1.5 Y:2 H:0 )");
  EXPECT_EQ(Cylinder(1, 2, 3, 4, 5).ToString(), "( X:1 Y:2 H:3 Height:5 Radius:4 )");
  EXPECT_EQ(Size::Null.ToString(), "null");
}

TEST(GeometryValues, CalculateNumberByNumber) {
  // Int division cuts toward zero: -7 / 2 is -3.
  EXPECT_EQ(Point(7, -7, 1) / 2, Point(3, -3, 0));
  EXPECT_EQ(Point(5, 5, 5) / 0, Point(0, 0, 0));
  EXPECT_EQ(Point(1, 2, 3) * Point(2, 3, 4) - 1, Point(1, 5, 11));
  EXPECT_EQ(Location(1, 2, 3) + Location(1, 1, 1), Location(2, 3, 4));
  EXPECT_EQ(Point(1, 2, 3) + PointF(0.5f, 0, 0), PointF(1.5f, 2, 3));
  EXPECT_EQ(-PointF(1, -2, 0), PointF(-1, 2, 0));
  EXPECT_FALSE((+Point::Null).IsEmpty());

  PointF point(1, 2, 3);
  point *= 2;
  EXPECT_EQ(point, PointF(2, 4, 6));
  // Only X and Y make up the length, 5 for 3 and 4; H stays 7. With a length of 0 the point is
  // left as it is.
  EXPECT_EQ(PointF(3, 4, 7).Normalize(), PointF(0.6f, 0.8f, 7));
  EXPECT_EQ(PointF(0, 0, 5).Normalize(), PointF(0, 0, 5));
  EXPECT_TRUE(Point::Null.Normalize().IsEmpty());
}

TEST(GeometryValues, ConvertBetweenIntAndFloat) {
  EXPECT_EQ(Point(PointF(2.9f, -2.9f, 0.5f)), Point(2, -2, 0));
  // A point loses its empty mark on the way from float to int, but a rectangle keeps it.
  EXPECT_FALSE(Point(PointF::Null).IsEmpty());
  EXPECT_TRUE(Rect(RectF::Null).IsEmpty());
  EXPECT_EQ(Cylinder(CylinderF(1.5f, 2.5f, 0, 3.7f, 9.9f)), Cylinder(1, 2, 0, 3, 9));
  const PaddingF padding = Padding(1, 2, 3, 4);
  // Left and right give 1 + 3 = 4, top and bottom 2 + 4 = 6.
  EXPECT_EQ(padding.Size(), SizeF(4, 6));
}

TEST(Rect, HasItsLeftAndTopEdgeInside) {
  const Rect rect(0, 0, 10, 10);
  EXPECT_TRUE(rect.Contains(0, 0));
  EXPECT_TRUE(rect.Contains(9, 9));
  EXPECT_FALSE(rect.Contains(10, 5));
  EXPECT_FALSE(rect.Contains(5, 10));
  EXPECT_FALSE(Rect(0, 0, 10, 10, true).Contains(5, 5));
  // A negative width is halved like any other: -3 / 2 gives -1.
  EXPECT_EQ(Rect(0, 0, -3, 5).Center(), Point(-1, 2, 0));
  EXPECT_EQ(Rect(1, 2, 3, 4) * 0.5f, RectF(0.5f, 1, 1.5f, 2));
  EXPECT_EQ(Rect(1, 2, 3, 4) / 2, Rect(0, 1, 1, 2));
}

TEST(Dir, LeadsStraightToACell) {
  const Location from(5, 5, 0);
  EXPECT_EQ(Dir::GetDirect(from, {5, 0, 0}, false), Dir::UP);
  // True allows a single step only, and this cell is five away. With false, any distance in a
  // straight line will do.
  EXPECT_EQ(Dir::GetDirect(from, {5, 0, 0}, true), -1);
  EXPECT_EQ(Dir::GetDirect(from, {8, 7, 0}, false), -1);
  EXPECT_EQ(Dir::GetDirect(from, from, false), -1);
  for (int dir = 0; dir < Dir::END; ++dir) EXPECT_EQ(Dir::GetDirect(from, from + Dir::GetCellOffset(dir), true), dir);
  EXPECT_THROW(Dir::GetCellOffset(4), IndexOutOfRangeException);
}

}  // namespace
