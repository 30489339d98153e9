/*
 * Measures directions and angles, builds the circles of a triangle and unit normals, and projects
 * a point onto the screen. The circles share one path: SidesOf gives the lengths, Weighted mixes
 * the corners by weights made from them, and a division by the sum of the weights yields the
 * center. Only TransPoint changes an argument, the matrix it is given.
 */
#include <algorithm>
#include <cmath>

#include "framework/runtime/geometry/Transform.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/NuvraMath.h"

namespace {

/// The lengths of a triangle's sides, each named after the opposite corner.
struct Sides {
  float a, b, c;
};

Sides SidesOf(const PointF& a, const PointF& b, const PointF& c) {
  return {(c - b).Length(), (a - c).Length(), (b - a).Length()};
}

PointF Weighted(const PointF& a, float weightA, const PointF& b, float weightB, const PointF& c, float weightC) {
  return {weightA * a.X + weightB * b.X + weightC * c.X, weightA * a.Y + weightB * b.Y + weightC * c.Y};
}

/// Vectors of about the length 1 stay as they are.
PointF UnitVector(float x, float y) {
  const PointF vector(x, y);
  const float length2 = vector.Length2();
  // Without length this divides 0 by 0, and the NaN travels on to the caller.
  return length2 > 0.9999f && length2 < 1.0001f ? vector : vector / std::sqrt(length2);
}

}  // namespace

float NuvraMath::VecToAngle(float x, float z) {
  // Settled without Atan2; the zero vector gets 0 here.
  if (x == 0) return z < 0 ? 180 : 0;
  const float angle = FastMath::Atan2(z, x);
  return x < 0 ? std::fmod(angle + 180, 360.0f) : angle;
}

float NuvraMath::VecToAngle(float v1x, float v1y, float v2x, float v2y) {
  const PointF v1 = UnitVector(v1x, v1y), v2 = UnitVector(v2x, v2y);
  const float cosine = v1.Dot(v2);
  if (std::isnan(cosine)) return cosine;
  // Rounding can push the cosine slightly past 1 or -1, where no angle exists.
  const float angle = FastMath::Acos(std::clamp(cosine, -1.0f, 1.0f));
  // The cosine cannot tell left from right, but the cross product can: from (1, 0) to (0, -1) it
  // is negative, so 90 becomes 270.
  return v1.Cross(v2) < 0 ? 360 - angle : angle;
}

float NuvraMath::GetDifferenceAngle(float angle1, float angle2) {
  const float difference = std::abs(angle2 - angle1);
  if (!(difference > 180)) return difference;
  // Moves angle1 by one full turn: 350 and 10 differ by 340, so 350 becomes -10 and the result is
  // 20. One turn is enough only for directions from 0 to 360.
  return std::abs(angle2 - (angle2 < angle1 ? angle1 - 360 : angle1 + 360));
}

int NuvraMath::GetLineSide(float px, float py, float x1, float y1, float x2, float y2) {
  const float side = PointF(x2 - x1, y2 - y1).Cross({px - x1, py - y1});
  return (side > 0) - (side < 0);
}

float NuvraMath::GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy) {
  return std::abs(PointF(bx - ax, by - ay).Cross({cx - ax, cy - ay})) / 2;
}

std::array<float, 3> NuvraMath::GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
  const PointF a(ax, ay), b(bx, by), c(cx, cy);
  const Sides sides = SidesOf(a, b, c);
  const float a2 = sides.a * sides.a, b2 = sides.b * sides.b, c2 = sides.c * sides.c;
  const float area = GetTriangleArea(ax, ay, bx, by, cx, cy);
  // These weights add up to 16 * area². For (0, 0), (4, 0), (0, 3) they are 0, 288 and 288, which
  // sum to 576, so the center is (2, 1.5) and the radius 60 / 24 = 2.5.
  const PointF sum = Weighted(a, a2 * (b2 + c2 - a2), b, b2 * (c2 + a2 - b2), c, c2 * (a2 + b2 - c2));
  const PointF center = sum / (16 * area * area);
  return {center.X, center.Y, sides.a * sides.b * sides.c / (4 * area)};
}

std::array<float, 3> NuvraMath::GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                                  int side) {
  const PointF a(ax, ay), b(bx, by), c(cx, cy);
  Sides sides = SidesOf(a, b, c);
  // A negative length puts the circle outside, beside that side.
  if (side == 0) sides.c = -sides.c;
  if (side == 1) sides.a = -sides.a;
  if (side == 2) sides.b = -sides.b;
  // For (0, 0), (4, 0), (0, 3) the sides are 5, 3 and 4. Their sum 12 gives the inscribed circle
  // at (1, 1) with radius 1; side 0 makes it 5 + 3 - 4 = 4, for (3, -3) with radius 3.
  const float around = sides.a + sides.b + sides.c;
  const PointF center = Weighted(a, sides.a, b, sides.b, c, sides.c) / around;
  return {center.X, center.Y, 2 * GetTriangleArea(ax, ay, bx, by, cx, cy) / around};
}

Vector3D NuvraMath::GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3) {
  Vector3D normal;
  // The order of the points decides which way the normal faces: swapping p2 and p3 turns it round.
  normal.Cross(p2 - p1, p3 - p1);
  normal.Normalize();
  return normal;
}

PointF NuvraMath::GetNormalVector2D(const PointF& v1, const PointF& v2) {
  const PointF direction = (v2 - v1).Normalize();
  // A quarter turn: the direction (0, 1) gives (1, 0).
  return {direction.Y, -direction.X};
}

std::array<float, 2> NuvraMath::GetNormalVector2D(float x1, float y1, float x2, float y2) {
  const PointF normal = GetNormalVector2D({x1, y1}, {x2, y2});
  return {normal.X, normal.Y};
}

std::array<float, 3> NuvraMath::TransPoint(float x, float y, float z, Transform& viewMatrix, int viewAngle) {
  constexpr float CENTER = 120;
  viewMatrix.Translate(x, y, z);
  Vector3D point;
  // After the translation the matrix takes the origin to where the point appears in the view.
  viewMatrix.TransVector(point, point);
  // The angle is halved as an int, so 45 counts as 22 degrees to each side. At 90 the tangent is
  // 1, and a point with x equal to its depth lands on the edge, at 240.
  const float scale = CENTER / FastMath::Tan(static_cast<float>(viewAngle / 2)) / point.z_;
  return {point.x_ * scale + CENTER, point.y_ * scale + CENTER, point.z_};
}
