#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <optional>
#include <span>

#include "base/Array.h"
#include "framework/runtime/geometry/CircleF.h"
#include "framework/runtime/geometry/Hit.h"
#include "framework/runtime/geometry/RectF.h"
#include "framework/runtime/geometry/Vector3D.h"

class Transform;

/// Geometry in the plane, with angles in degrees. A Vector3D converts to its point on the ground. Left and
/// counter-clockwise hold where Y points up; on a screen, where it points down, they are mirrored.
class NuvraMath {
 public:
  static constexpr float PI = 3.1415927f;

  // Points in areas. The edges of a rectangle lie outside, those of everything else inside.
  static constexpr bool CheckHitPointRect(auto x, auto y, auto rcx, auto rcy, auto rcw, auto rch) {
    return rcx < x && x < rcx + rcw && rcy < y && y < rcy + rch;
  }
  template <class T>
  static constexpr bool CheckHitPointRect(const BasicPoint<T>& p, const BasicRect<T>& rc) {
    return CheckHitPointRect(p.X, p.Y, rc.X, rc.Y, rc.Width, rc.Height);
  }
  static bool CheckHitPointCircle(const PointF& p, const CircleF& circle);
  static bool CheckHitPointCircle(const Vector3D& pos1, const Vector3D& pos2, float r) {
    return CheckHitPointCircle(pos1, {pos2, r});
  }
  /// With the heights.
  static bool CheckHitPointBox(const PointF& p, const PointF& min, const PointF& max);
  static bool CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3);
  /// In a convex polygon. Its first edge lies outside.
  static bool IsContainPoint(std::span<const PointF> polygon, float x, float y);
  static bool IsContainPoint(std::span<const Vector3D> polygon, float x, float z);

  // Two areas that overlap or touch.
  static constexpr bool CheckHitRect(auto x1, auto y1, auto w1, auto h1, auto x2, auto y2, auto w2, auto h2) {
    return x1 + w1 >= x2 && x2 + w2 >= x1 && y2 + h2 >= y1 && y1 + h1 >= y2;
  }
  template <class T>
  static constexpr bool CheckHitRect(const BasicRect<T>& a, const BasicRect<T>& b) {
    return CheckHitRect(a.X, a.Y, a.Width, a.Height, b.X, b.Y, b.Width, b.Height);
  }
  /// Each holds x, y, width and height.
  static bool CheckHitRect(const Array<int>& a, const Array<int>& b) {
    return CheckHitRect(a[0], a[1], a[2], a[3], b[0], b[1], b[2], b[3]);
  }
  static bool CheckHitCircle(const CircleF& a, const CircleF& b);
  static bool CheckHitCircle(const Vector3D& pos1, float rad1, const Vector3D& pos2, float rad2) {
    return CheckHitCircle({pos1, rad1}, {pos2, rad2});
  }

  // Segments against segments, rectangles and circles.
  /// Whether the segments a and b touch or overlap.
  static bool CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
  static bool CheckHitLinePlane(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                float b2y) {
    return CheckHitLinePlane({a1x, a1y}, {a2x, a2y}, {b1x, b1y}, {b2x, b2y});
  }
  /// The first half of CheckHitLinePlane: the bounding boxes touch.
  static bool CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
  static bool CheckLineCrossRough(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                  float b2y) {
    return CheckLineCrossRough({a1x, a1y}, {a2x, a2y}, {b1x, b1y}, {b2x, b2y});
  }
  /// The second half: neither segment lies strictly on one side of the other's line.
  static bool CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
  static bool CheckLineCrossLeftRight(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                      float b2y) {
    return CheckLineCrossLeftRight({a1x, a1y}, {a2x, a2y}, {b1x, b1y}, {b2x, b2y});
  }

  /// Where the segments AB and CD cross. Parallel ones never do, even when they overlap.
  static Hit CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d);
  static bool CheckHitLine(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy,
                           std::array<float, 2>* cross = nullptr);
  /// The point is cut toward zero.
  static bool CheckHitLine(int ax, int ay, int bx, int by, int cx, int cy, int dx, int dy,
                           std::array<int, 2>* cross = nullptr);
  static bool CheckHitLineRect(const PointF& p1, const PointF& p2, float rcx, float rcy, float rcw, float rch);
  /// Where the segment enters the circle. No hit when it starts inside.
  static Hit CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle);
  /// The segment from `pos1` to `pos1 + vec1`.
  static bool CheckHitLineCircle(const Vector3D& pos1, const Vector3D& vec1, const Vector3D& pos2, float r,
                                 Vector3D* cross = nullptr);

  /// Where the infinite lines v1-v2 and v3-v4 cross; infinite or NaN when they are parallel.
  static PointF GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4);
  static Vector3D GetCrossLine(const Vector3D& v1, const Vector3D& v2, const Vector3D& v3, const Vector3D& v4);
  static Vector3D GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y);
  static void GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y,
                           float& cx, float& cy);
  /// The point of the infinite line a1-a2 that is nearest to p. None when a1 and a2 are the same.
  static Hit GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p);
  static std::optional<Vector3D> GetCrossPlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& p);

  /// The direction of (x, z), from 0 to 360: 0 for +z, 90 for +x.
  static float VecToAngle(float x, float z);
  /// The turn from one vector to the other, from 0 to 360. NaN when one has no length.
  static float VecToAngle(float v1x, float v1y, float v2x, float v2y);
  /// The smaller difference of two directions, up to 180.
  static float GetDifferenceAngle(float angle1, float angle2);
  /// 1 when p lies left of the line from the first point to the second, -1 when right, 0 when on it.
  static int GetLineSide(float px, float py, float x1, float y1, float x2, float y2);

  static constexpr float DotProduct(float v1x, float v1y, float v2x, float v2y) { return v1x * v2x + v1y * v2y; }
  /// Of AB and CD.
  static constexpr auto DotProduct(auto ax, auto ay, auto bx, auto by, auto cx, auto cy, auto dx, auto dy) {
    return (bx - ax) * (dx - cx) + (by - ay) * (dy - cy);
  }
  /// Of AB and AC.
  static constexpr auto DotProduct(auto ax, auto ay, auto bx, auto by, auto cx, auto cy) {
    return DotProduct(ax, ay, bx, by, ax, ay, cx, cy);
  }
  static float GetDistance(float x1, float y1, float x2, float y2) { return std::sqrt(GetDistanceSq(x1, y1, x2, y2)); }
  static float GetDistanceSq(float x1, float y1, float x2, float y2) { return PointF(x2 - x1, y2 - y1).Length2(); }

  // The triangle ABC. A circle is x, y and radius.
  static float GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy);
  static std::array<float, 3> GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    return GetEscribedCircle(ax, ay, bx, by, cx, cy, -1);
  }
  static std::array<float, 3> GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
  /// Outside the triangle beside AB, BC or CA, for the sides 0, 1 and 2; inside for any other.
  static std::array<float, 3> GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                                int side = 0);

  // Unit normals: of the plane through three points, and of a line, to its right.
  static Vector3D GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3);
  static PointF GetNormalVector2D(const PointF& v1, const PointF& v2);
  static std::array<float, 2> GetNormalVector2D(float x1, float y1, float x2, float y2);

  // A throw: any two of angle, speed and distance give the third.
  /// NaN when the speed is too low.
  static float GetArrivalAngle(float speed, float gravity, float distance);
  static float GetArrivalDistance(float speed, float gravity, float angle);
  static float GetArrivalSpeed(float gravity, float angle, float distance);

  /// 1 for an exponent below 1.
  static int Pow(int x, int y);
  /// Rounded down, but one below a square gives the root of that square: 8 gives 3.
  static std::int64_t Sqrt(std::int64_t c);
  static float Cbrt(float c);

  static void Sort(Array<int>& list);
  /// Sorts the rows by their element `target`, ascending. Returns a copy in ascending or descending order.
  static Array<Array<int>> QSort(Array<Array<int>>& data, int target, bool ascending);
  /// The rows from `first` to `last` only.
  static void QuickSort(Array<Array<int>>& data, int first, int last, int target);

  /// The grid points from one point straight to another, both included. `isXInc` is set when x moves at every step.
  static Array<Point> GetLine(int x1, int y1, int x2, int y2, bool* isXInc = nullptr);

  /// A point in space as x and y on a screen of 240 x 240, and its depth. Moves `viewMatrix` to the point.
  static std::array<float, 3> TransPoint(float x, float y, float z, Transform& viewMatrix, int viewAngle);
};
