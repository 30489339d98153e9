/*
 * Tests points, segments, circles and rectangles against each other and finds where lines meet.
 * The work is done on PointF; the overloads for Vector3D drop the height, call the flat version
 * and put the result back on the ground with OnGround. Yes-or-no tests compare signs of cross
 * products or squared distances, while the functions that return a point solve for the share of
 * the way along a line. Nothing is stored between calls.
 */
#include <algorithm>
#include <cmath>

#include "framework/runtime/math/NuvraMath.h"

namespace {

/// Whether p1 and p2 lie strictly on the same side of the line a1-a2.
bool OnSameSide(const PointF& a1, const PointF& a2, const PointF& p1, const PointF& p2) {
  // Equal signs make the product positive. A point on the line makes it 0, so touching does not
  // count as being on one side.
  return (a1 - a2).Cross(p1 - a1) * (a1 - a2).Cross(p2 - a1) > 0;
}

float Length2(const PointF& a, const PointF& b) { return (b - a).Length2(); }

// The Y of the plane becomes z, and the height becomes 0.
Vector3D OnGround(const PointF& p) { return {p.X, 0, p.Y}; }

/// Where the segments AB and CD cross. Ints stay exact up to the divisions.
template <class T>
std::optional<PointF> Crossing(BasicPoint<T> a, BasicPoint<T> b, BasicPoint<T> c, BasicPoint<T> d) {
  // Solves a + r * alongAb = c + s * alongCd. For (0, 0)-(4, 4) and (0, 4)-(4, 0) the denominator
  // is -32 and both shares are -16 / -32 = 0.5, so they cross at (2, 2).
  const BasicPoint<T> r = b - a, s = d - c, q = c - a;
  const float denominator = static_cast<float>(r.Cross(s));
  // Parallel segments end here, and so does a segment without length.
  if (denominator == 0) return std::nullopt;
  const float alongCd = static_cast<float>(q.Cross(r)) / denominator;
  const float alongAb = static_cast<float>(q.Cross(s)) / denominator;
  // Shares of exactly 0 and 1 pass, so segments that meet at an end point do cross.
  if (alongCd < 0 || alongCd > 1 || alongAb < 0 || alongAb > 1) return std::nullopt;

  // Vertical and horizontal segments give their own coordinate, free of rounding.
  const PointF cross = PointF(a) + PointF(r) * alongAb;
  // The height is that of A and is not interpolated.
  return PointF(c.X == d.X ? c.X : cross.X, c.Y == d.Y ? c.Y : cross.Y, a.H);
}

template <class T>
bool Store(const std::optional<PointF>& point, std::array<T, 2>* cross) {
  // Without a crossing the caller's array keeps its old content.
  if (point && cross) *cross = {ConvertNumber<T>(point->X), ConvertNumber<T>(point->Y)};
  return point.has_value();
}

}  // namespace

bool NuvraMath::CheckHitPointCircle(const PointF& p, const CircleF& circle) {
  return Length2(p, circle.Position) <= circle.Radius * circle.Radius;
}

bool NuvraMath::CheckHitPointBox(const PointF& p, const PointF& min, const PointF& max) {
  return min.X <= p.X && p.X <= max.X && min.Y <= p.Y && p.Y <= max.Y && min.H <= p.H && p.H <= max.H;
}

bool NuvraMath::CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3) {
  // Seen from p, the corners turn the same way all round only if p is inside. Accepting both signs
  // makes the order of the corners irrelevant, and a 0 means that p is in line with an edge.
  const PointF a = v1 - p, b = v2 - p, c = v3 - p;
  const float ab = a.Cross(b), bc = b.Cross(c), ca = c.Cross(a);
  return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

bool NuvraMath::IsContainPoint(std::span<const PointF> polygon, float x, float y) {
  const PointF p(x, y);
  const auto side = [&](std::size_t i) {
    const PointF &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
    return (p - from).Cross(from - to);
  };
  // Must come before side(0), which would read a missing corner and take a remainder by 0.
  if (polygon.empty()) return true;
  // The first edge decides which sign the others must have, so the polygon may run either way
  // round. When it gives 0, any other sign fails; a 0 from a later edge passes.
  const float first = side(0);
  for (std::size_t i = 1; i < polygon.size(); ++i) {
    const float other = side(i);
    if ((first >= 0 && other < 0) || (first <= 0 && other > 0)) return false;
  }
  return true;
}

bool NuvraMath::IsContainPoint(std::span<const Vector3D> polygon, float x, float z) {
  // The temporary vector lives until the call returns, which is as long as the span needs it.
  return IsContainPoint(std::vector<PointF>(polygon.begin(), polygon.end()), x, z);
}

bool NuvraMath::CheckHitCircle(const CircleF& a, const CircleF& b) {
  const float reach = a.Radius + b.Radius;
  return Length2(a.Position, b.Position) <= reach * reach;
}

bool NuvraMath::CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
  // Both halves are needed. (0, 0)-(1, 0) and (2, 0)-(3, 0) lie on one line, so every cross
  // product is 0 and only the bounding boxes tell them apart.
  return CheckLineCrossRough(a1, a2, b1, b2) && CheckLineCrossLeftRight(a1, a2, b1, b2);
}

bool NuvraMath::CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
  return std::max(a1.X, a2.X) >= std::min(b1.X, b2.X) && std::max(b1.X, b2.X) >= std::min(a1.X, a2.X) &&
         std::max(a1.Y, a2.Y) >= std::min(b1.Y, b2.Y) && std::max(b1.Y, b2.Y) >= std::min(a1.Y, a2.Y);
}

bool NuvraMath::CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
  return !OnSameSide(a1, a2, b1, b2) && !OnSameSide(b1, b2, a1, a2);
}

Hit NuvraMath::CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d) {
  const std::optional<PointF> cross = Crossing(a, b, c, d);
  // The 1 is fixed. It is not the share of the way, as it is in CheckHitLineCircle.
  return cross ? Hit(*cross, 1) : Hit();
}

bool NuvraMath::CheckHitLine(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy,
                             std::array<float, 2>* cross) {
  return Store(Crossing<float>({ax, ay}, {bx, by}, {cx, cy}, {dx, dy}), cross);
}

bool NuvraMath::CheckHitLine(int ax, int ay, int bx, int by, int cx, int cy, int dx, int dy,
                             std::array<int, 2>* cross) {
  return Store(Crossing<int>({ax, ay}, {bx, by}, {cx, cy}, {dx, dy}), cross);
}

bool NuvraMath::CheckHitLineRect(const PointF& p1, const PointF& p2, float rcx, float rcy, float rcw, float rch) {
  const RectF rc(rcx, rcy, rcw, rch);
  // A segment that lies wholly inside meets none of the four sides, so its ends are tested first.
  // Ends on the border fail here but are caught by the sides below.
  if (CheckHitPointRect(p1, rc) || CheckHitPointRect(p2, rc)) return true;
  const PointF topLeft(rc.X, rc.Y), topRight(rc.Right(), rc.Y);
  const PointF bottomLeft(rc.X, rc.Bottom()), bottomRight(rc.Right(), rc.Bottom());
  return CheckHitLinePlane(p1, p2, topLeft, topRight) || CheckHitLinePlane(p1, p2, bottomLeft, bottomRight) ||
         CheckHitLinePlane(p1, p2, topLeft, bottomLeft) || CheckHitLinePlane(p1, p2, topRight, bottomRight);
}

Hit NuvraMath::CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle) {
  const PointF direction = p2 - p1, start = p1 - circle.Position;
  // Without a direction, `a` would be 0 and the division below would fail, so a single point never
  // hits, even inside the circle.
  if (direction.X == 0 && direction.Y == 0) return {};
  const float a = direction.Length2(), b = 2 * direction.Dot(start);
  // Puts the moving point into the equation of the circle, a * t² + b * t + c = 0. From (0, 0) to
  // (10, 0) against radius 3 around (5, 0), this is 10000 - 6400 = 3600, and the time is (100 -
  // 60) / 200 = 0.2, at (2, 0).
  const float discriminant = b * b - 4 * a * (start.Length2() - circle.Radius * circle.Radius);
  if (discriminant < 0) return {};
  // The smaller root is the entry. It is negative when the start is already inside.
  const float time = (-b - std::sqrt(discriminant)) / (2 * a);
  if (time < 0 || time > 1) return {};
  return {p1 + direction * time, time};
}

bool NuvraMath::CheckHitLineCircle(const Vector3D& pos1, const Vector3D& vec1, const Vector3D& pos2, float r,
                                   Vector3D* cross) {
  // Everything is moved so that pos1 is the origin. The hit's point is relative to it, so the
  // crossing is worked out again from the time.
  const Hit hit = CheckHitLineCircle(PointF(), vec1, {pos2 - pos1, r});
  if (hit && cross) *cross = OnGround(pos1 + vec1 * hit.DeltaTime);
  return hit.IsHit();
}

PointF NuvraMath::GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4) {
  // Writes each line as a * x + b * y + c = 0 and solves the pair by determinants. (0, 0)-(2, 2)
  // and (0, 2)-(2, 0) give a denominator of 8 and the point (1, 1).
  const float a1 = v2.Y - v1.Y, b1 = v1.X - v2.X, c1 = -a1 * v1.X - b1 * v1.Y;
  const float a2 = v4.Y - v3.Y, b2 = v3.X - v4.X, c2 = -a2 * v3.X - b2 * v3.Y;
  const float denominator = b1 * a2 - a1 * b2;
  return {(c1 * b2 - b1 * c2) / denominator, (a1 * c2 - c1 * a2) / denominator};
}

Vector3D NuvraMath::GetCrossLine(const Vector3D& v1, const Vector3D& v2, const Vector3D& v3, const Vector3D& v4) {
  return GetCrossLine(v1.x_, v1.z_, v2.x_, v2.z_, v3.x_, v3.z_, v4.x_, v4.z_);
}

Vector3D NuvraMath::GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x,
                                 float v4y) {
  return OnGround(GetCrossLine({v1x, v1y}, {v2x, v2y}, {v3x, v3y}, {v4x, v4y}));
}

void NuvraMath::GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y,
                             float& cx, float& cy) {
  const Vector3D cross = GetCrossLine(v1x, v1y, v2x, v2y, v3x, v3y, v4x, v4y);
  cx = cross.x_;
  // The vector lies on the ground, so the plane's y is found in z_.
  cy = cross.z_;
}

Hit NuvraMath::GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p) {
  const PointF direction = a2 - a1;
  if (direction.X == 0 && direction.Y == 0) return {};
  // The share along the line is not limited to 0 to 1: for (0, 0)-(4, 0) and p = (6, 3) it is 24 /
  // 16 = 1.5, and the foot is (6, 0), beyond a2.
  return {a1 + direction * (direction.Dot(p - a1) / direction.Length2()), 1};
}

std::optional<Vector3D> NuvraMath::GetCrossPlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& p) {
  // The conversions pick the overload for PointF; plain Vector3D arguments would select this very
  // function.
  const Hit foot = GetCrossPlane(PointF(a1), PointF(a2), PointF(p));
  return foot ? std::optional(OnGround(foot.CrossPoint)) : std::nullopt;
}
