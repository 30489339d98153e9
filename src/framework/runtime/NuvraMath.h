#pragma once

#include <cstdint>
#include <span>

#include "base/Array.h"
#include "framework/runtime/CircleF.h"
#include "framework/runtime/Hit.h"
#include "framework/runtime/RectF.h"
#include "framework/runtime/Vector3D.h"

class Transform;

/// Geometry on the plane, in degrees. A Vector3D passes as its point on the ground. Turns are counter-clockwise where Y
/// points up; on a screen, where it points down, they go the other way.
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
  /// With the heights.
  static bool CheckHitPointBox(const PointF& p, const PointF& min, const PointF& max);
  static bool CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3);
  /// In a convex polygon. Its first edge lies outside.
  static bool IsContainPoint(std::span<const PointF> polygon, float x, float y);

  // Two areas that overlap or touch.
  static constexpr bool CheckHitRect(auto x1, auto y1, auto w1, auto h1, auto x2, auto y2, auto w2, auto h2) {
    return x1 + w1 >= x2 && x2 + w2 >= x1 && y2 + h2 >= y1 && y1 + h1 >= y2;
  }
  template <class T>
  static constexpr bool CheckHitRect(const BasicRect<T>& a, const BasicRect<T>& b) {
    return CheckHitRect(a.X, a.Y, a.Width, a.Height, b.X, b.Y, b.Width, b.Height);
  }
  static bool CheckHitCircle(const CircleF& a, const CircleF& b);

  // The way from one point to another against something.
  /// Whether the segments a and b touch. Also true when one lies upon the other.
  static bool CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
  /// Where the segments AB and CD cross. Parallel ones never do.
  static Hit CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d);
  static bool CheckHitLineRect(const PointF& p1, const PointF& p2, const RectF& rc);
  /// Where the way enters the circle. There is no hit when it starts inside.
  static Hit CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle);

  /// Where the endless lines v1-v2 and v3-v4 cross; not finite when they are parallel.
  static PointF GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4);
  /// The point nearest to p on the endless line a1-a2. None when a1 and a2 are the same.
  static Hit GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p);

  /// The direction of (x, z), from 0 to 360: 0 for +z, 90 for +x.
  static float VecToAngle(float x, float z);
  /// The turn from one vector to the other, from 0 to 360. NaN when one has no length.
  static float VecToAngle(float v1x, float v1y, float v2x, float v2y);
  /// The smaller way around between two angles.
  static float GetDifferenceAngle(float angle1, float angle2);
  /// 1 when p lies left of the way from a to b, -1 when right, 0 when on its line.
  static int GetLineSide(const PointF& p, const PointF& a, const PointF& b);

  static float GetTriangleArea(const PointF& a, const PointF& b, const PointF& c);
  static CircleF GetInscribedCircle(const PointF& a, const PointF& b, const PointF& c);
  static CircleF GetCircumscribedCircle(const PointF& a, const PointF& b, const PointF& c);
  /// Outside the triangle beside AB, BC or CA, for the sides 0, 1 and 2.
  static CircleF GetEscribedCircle(const PointF& a, const PointF& b, const PointF& c, int side = 0);

  static Vector3D GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3);
  /// The way from v1 to v2 turned clockwise, with the length 1.
  static PointF GetNormalVector2D(const PointF& v1, const PointF& v2);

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

  /// Sorts the rows by their element `target`, ascending. Returns them in that order or in the opposite one.
  static Array<Array<int>> QSort(Array<Array<int>>& data, int target, bool ascending);

  /// The grid points from one point straight to another, both included. `isXInc` is set when x moves at every step.
  static Array<Point> GetLine(int x1, int y1, int x2, int y2, bool* isXInc = nullptr);

  /// A point in space on a screen of 240 x 240, with its depth as z. Moves `viewMatrix` to the point.
  static Vector3D TransPoint(float x, float y, float z, Transform& viewMatrix, int viewAngle);
};
