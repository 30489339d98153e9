#include "framework/graphics/ThickLine.h"

#include <cmath>

#include "base/Numbers.h"

using engine::Vec2;

namespace {

/// Where two segments meet.
std::optional<Vec2> Crossing(const ThickLine::Segment& a, const ThickLine::Segment& b) {
  const Vec2 u{a.to.x - a.from.x, a.to.y - a.from.y}, v{b.to.x - b.from.x, b.to.y - b.from.y};
  const float turn = u.x * v.y - u.y * v.x;
  if (turn == 0) return {};
  const Vec2 gap{b.from.x - a.from.x, b.from.y - a.from.y};
  const float onA = (gap.x * v.y - gap.y * v.x) / turn, onB = (gap.x * u.y - gap.y * u.x) / turn;
  if (onA < 0 || onA > 1 || onB < 0 || onB > 1) return {};
  return Vec2{a.from.x + u.x * onA, a.from.y + u.y * onA};
}

}  // namespace

ThickLine::ThickLine(Vec2 from, Vec2 to, float width) : middle_{from, to} {
  const float dx = to.x - from.x, dy = to.y - from.y, length = std::sqrt(dx * dx + dy * dy);
  const Vec2 normal = length > 0.00001f ? Vec2{dy / length, -dx / length} : Vec2{};
  const auto edge = [&](float distance) {
    const float x = normal.x * distance, y = normal.y * distance;
    return Segment{{from.x + x, from.y + y}, {to.x + x, to.y + y}};
  };
  const float half = static_cast<float>(ToInt(width * 0.5f));
  near_ = edge(-half);
  far_ = edge(width - half);
}

std::optional<std::array<Vec2, 3>> ThickLine::Joint(const ThickLine& before) const {
  if (!(before.middle_.to == middle_.from)) return {};
  if (const auto corner = Crossing(near_, before.near_)) return {{*corner, far_.from, before.far_.to}};
  if (const auto corner = Crossing(far_, before.far_)) return {{*corner, near_.from, before.near_.to}};
  return {};
}
