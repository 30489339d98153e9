/*
 * Works out both edges of a thick line and the wedge that fills a bend. The constructor shifts the
 * middle line along its normal to either side, and Joint crosses the edges of two such lines.
 */
#include "framework/graphics/ThickLine.h"

#include <cmath>

#include "base/Numbers.h"
#include "framework/runtime/math/NuvraMath.h"

using engine::Vec2;

namespace {

std::optional<Vec2> Crossing(const ThickLine::Segment& a, const ThickLine::Segment& b) {
  std::array<float, 2> cross;
  if (!NuvraMath::CheckHitLine(a.from.x, a.from.y, a.to.x, a.to.y, b.from.x, b.from.y, b.to.x, b.to.y, &cross)) {
    return {};
  }
  return Vec2{cross[0], cross[1]};
}

}  // namespace

ThickLine::ThickLine(Vec2 from, Vec2 to, float width) : middle_{from, to} {
  const float dx = to.x - from.x, dy = to.y - from.y, length = std::sqrt(dx * dx + dy * dy);
  // A line without length gets no normal, which avoids dividing by zero and lets both edges fall
  // together.
  const Vec2 normal = length > 0.00001f ? Vec2{dy / length, -dx / length} : Vec2{};
  const auto edge = [&](float distance) {
    const float x = normal.x * distance, y = normal.y * distance;
    return Segment{{from.x + x, from.y + y}, {to.x + x, to.y + y}};
  };
  // A rightward line of width 3 has its near edge 1 below and its far edge 2 above.
  const float half = static_cast<float>(ToInt(width * 0.5f));
  near_ = edge(-half);
  far_ = edge(width - half);
}

std::optional<std::array<Vec2, 3>> ThickLine::Joint(const ThickLine& before) const {
  if (!(before.middle_.to == middle_.from)) return {};
  // The edges that cross lie inside the bend; the wedge spans from there to the two outer ends.
  if (const auto corner = Crossing(near_, before.near_)) return {{*corner, far_.from, before.far_.to}};
  if (const auto corner = Crossing(far_, before.far_)) return {{*corner, near_.from, before.near_.to}};
  return {};
}
