/*
 * Tests points, circles, rectangles and segments against each other and finds where lines cross.
 * Most of it rests on the signs of cross products and on squared lengths, which spare a square
 * root. CheckHitLinePlane only says whether segments touch and serves CheckHitLineRect for the
 * four edges, whereas the functions that return a Hit also compute the place and give an empty Hit
 * when there is none. Comparisons are exact, without a tolerance, and nothing is kept between
 * calls.
 */
#include <algorithm>
#include <cmath>

#include "framework/runtime/NuvraMath.h"

namespace {

/// Whether the boxes around the segments touch.
bool CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
  return std::max(a1.X, a2.X) >= std::min(b1.X, b2.X) && std::max(b1.X, b2.X) >= std::min(a1.X, a2.X) &&
         std::max(a1.Y, a2.Y) >= std::min(b1.Y, b2.Y) && std::max(b1.Y, b2.Y) >= std::min(a1.Y, a2.Y);
}

/// Whether p1 and p2 lie strictly on the same side of the line a1-a2.
bool OnSameSide(const PointF& a1, const PointF& a2, const PointF& p1, const PointF& p2) {
  // Equal signs multiply to a positive number. A point on the line itself gives 0 and so counts
  // for neither side, which lets segments that merely touch pass as a hit.
  return (a1 - a2).Cross(p1 - a1) * (a1 - a2).Cross(p2 - a1) > 0;
}

float Length2(const PointF& a, const PointF& b) { return (b - a).Length2(); }

}  // namespace

bool NuvraMath::CheckHitPointCircle(const PointF& p, const CircleF& circle) {
  return Length2(p, circle.Position) <= circle.Radius * circle.Radius;
}

bool NuvraMath::CheckHitPointBox(const PointF& p, const PointF& min, const PointF& max) {
  return min.X <= p.X && p.X <= max.X && min.Y <= p.Y && p.Y <= max.Y && min.H <= p.H && p.H <= max.H;
}

bool NuvraMath::CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3) {
  const PointF a = v1 - p, b = v2 - p, c = v3 - p;
  const float ab = a.Cross(b), bc = b.Cross(c), ca = c.Cross(a);
  // Accepting either sign lets the corners run in either direction; a 0 means that p is on the
  // line of an edge.
  return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

bool NuvraMath::IsContainPoint(std::span<const PointF> polygon, float x, float y) {
  const PointF p(x, y);
  const auto side = [&](std::size_t i) {
    const PointF &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
    return (p - from).Cross(from - to);
  };
  // Has to come before side(0), which would read polygon[0] and take a remainder by 0.
  if (polygon.empty()) return true;
  const float first = side(0);
  for (std::size_t i = 1; i < polygon.size(); ++i) {
    const float other = side(i);
    // A first side of 0 meets both conditions, so any nonzero side after it rejects the point. A 0
    // from a later edge rejects nothing.
    if ((first >= 0 && other < 0) || (first <= 0 && other > 0)) return false;
  }
  return true;
}

bool NuvraMath::CheckHitCircle(const CircleF& a, const CircleF& b) {
  const float reach = a.Radius + b.Radius;
  return Length2(a.Position, b.Position) <= reach * reach;
}

bool NuvraMath::CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
  // The boxes are needed for segments on one line, where all cross products are 0: (0,0)-(1,0) and
  // (2,0)-(3,0) are told apart only by them.
  return CheckLineCrossRough(a1, a2, b1, b2) && !OnSameSide(a1, a2, b1, b2) && !OnSameSide(b1, b2, a1, a2);
}

Hit NuvraMath::CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d) {
  const PointF r = b - a, s = d - c, q = c - a;
  const float denominator = r.Cross(s);
  if (denominator == 0) return {};
  // Shares of the way along each segment, from 0 to 1. For (0,0)-(4,0) and (1,-1)-(1,1) the
  // denominator is 8 in size, alongCd 0.5 and alongAb 0.25, which gives (1,0).
  const float alongCd = q.Cross(r) / denominator, alongAb = q.Cross(s) / denominator;
  if (alongCd < 0 || alongCd > 1 || alongAb < 0 || alongAb > 1) return {};

  // Upright and level segments give their own coordinate, free of rounding.
  const float x = c.X == d.X ? c.X : a.X + alongAb * r.X;
  const float y = c.Y == d.Y ? c.Y : a.Y + alongAb * r.Y;
  return {{x, y, a.H}, 1};
}

bool NuvraMath::CheckHitLineRect(const PointF& p1, const PointF& p2, const RectF& rc) {
  // A segment wholly inside crosses no edge, so its ends are tested first.
  if (CheckHitPointRect(p1, rc) || CheckHitPointRect(p2, rc)) return true;
  const PointF topLeft(rc.X, rc.Y), topRight(rc.Right(), rc.Y);
  const PointF bottomLeft(rc.X, rc.Bottom()), bottomRight(rc.Right(), rc.Bottom());
  return CheckHitLinePlane(p1, p2, topLeft, topRight) || CheckHitLinePlane(p1, p2, bottomLeft, bottomRight) ||
         CheckHitLinePlane(p1, p2, topLeft, bottomLeft) || CheckHitLinePlane(p1, p2, topRight, bottomRight);
}

Hit NuvraMath::CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle) {
  const PointF way = p2 - p1, start = p1 - circle.Position;
  if (way.X == 0 && way.Y == 0) return {};
  const float a = way.Length2(), b = 2 * way.Dot(start);
  const float discriminant = b * b - 4 * a * (start.Length2() - circle.Radius * circle.Radius);
  if (discriminant < 0) return {};
  // The smaller root is the entry, and it is negative when the way starts inside. From (0,0) to
  // (10,0) against radius 1 at (5,0): a = 100, b = -100, discriminant 400, time 0.4, so the hit is
  // at (4,0).
  const float time = (-b - std::sqrt(discriminant)) / (2 * a);
  if (time < 0 || time > 1) return {};
  return {p1 + way * time, time};
}

PointF NuvraMath::GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4) {
  // Each line as a * x + b * y + c = 0. For (0,0)-(2,2) and (0,2)-(2,0) the denominator is 8 and
  // the result (1,1).
  const float a1 = v2.Y - v1.Y, b1 = v1.X - v2.X, c1 = -a1 * v1.X - b1 * v1.Y;
  const float a2 = v4.Y - v3.Y, b2 = v3.X - v4.X, c2 = -a2 * v3.X - b2 * v3.Y;
  const float denominator = b1 * a2 - a1 * b2;
  return {(c1 * b2 - b1 * c2) / denominator, (a1 * c2 - c1 * a2) / denominator};
}

Hit NuvraMath::GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p) {
  const PointF way = a2 - a1;
  if (way.X == 0 && way.Y == 0) return {};
  // The factor isn't held between 0 and 1, so the point may lie beyond a1 or a2: on (0,0)-(2,0), p
  // = (3,4) gives 1.5 and thus (3,0).
  return {a1 + way * (way.Dot(p - a1) / way.Length2()), 1};
}
