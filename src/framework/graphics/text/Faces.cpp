/*
 * Collects the four-cornered faces of one draw in parallel arrays, clips them to a box and
 * supplies the indices that turn each into two triangles. Four entries in a row form one face, so
 * points have to arrive in fours, in order around the face, and the three arrays must grow and
 * shrink together. Cutting sends a face through a polygon with a variable number of corners and
 * splits the result into faces again. It works in y-down pixels, so it belongs before the flip to
 * y up.
 */
#include "framework/graphics/text/Faces.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

struct Corner {
  engine::Vec3 point;
  engine::Vec2 texturePoint;
  engine::Color color;
};

float Mix(float a, float b, float part) { return a + (b - a) * part; }

Corner Between(const Corner& a, const Corner& b, float part) {
  const engine::Color &p = a.color, &q = b.color;
  return {{Mix(a.point.x, b.point.x, part), Mix(a.point.y, b.point.y, part), Mix(a.point.z, b.point.z, part)},
          {Mix(a.texturePoint.x, b.texturePoint.x, part), Mix(a.texturePoint.y, b.texturePoint.y, part)},
          {Mix(p.r, q.r, part), Mix(p.g, q.g, part), Mix(p.b, q.b, part), Mix(p.a, q.a, part)}};
}

/// A face on its way through the four edges of a box, each of which can add corners: half as many again at the worst.
class Polygon {
 public:
  void Add(const Corner& corner) { corners_[count_++] = corner; }
  int Count() const { return count_; }
  // An index past the end yields the last corner, which is how Faces::Cut closes a triangle as a
  // face of four.
  const Corner& operator[](int i) const { return corners_[std::min(i, count_ - 1)]; }

  /// Keeps what lies on the positive side of an edge.
  template <class Distance>
  void Cut(Distance distance) {
    const Polygon whole = std::exchange(*this, {});
    for (int i = 0; i < whole.count_; ++i) {
      const Corner &from = whole.corners_[i], &to = whole.corners_[(i + 1) % whole.count_];
      const float before = distance(from.point), after = distance(to.point);
      if (before >= 0) Add(from);
      // The signs differ here, so the divisor isn't 0: with distances 3 and -1 the new corner lies
      // 3 / 4 of the way along. Texture point and colour are mixed by the same part, so the
      // picture doesn't shift at the cut.
      if ((before < 0) != (after < 0)) Add(Between(from, to, before / (before - after)));
    }
  }

 private:
  std::array<Corner, 20> corners_;
  int count_ = 0;
};

struct Edges {
  float left, top, right, bottom;

  bool Holds(const engine::Vec3& point) const {
    return point.x >= left && point.x <= right && point.y >= top && point.y <= bottom;
  }
  void Cut(Polygon& polygon) const {
    polygon.Cut([this](const engine::Vec3& point) { return point.x - left; });
    polygon.Cut([this](const engine::Vec3& point) { return right - point.x; });
    polygon.Cut([this](const engine::Vec3& point) { return point.y - top; });
    polygon.Cut([this](const engine::Vec3& point) { return bottom - point.y; });
  }
};

}  // namespace

void Faces::Clear() {
  points_.clear();
  texturePoints_.clear();
  colors_.clear();
}

void Faces::Add(engine::Vec3 point, engine::Vec2 texturePoint, engine::Color color) {
  points_.push_back(point);
  texturePoints_.push_back(texturePoint);
  colors_.push_back(color);
}

void Faces::SetColor(engine::Color color) { std::ranges::fill(colors_, color); }

void Faces::Cut(const Rectangle& box) {
  const Edges edges{static_cast<float>(box.left), static_cast<float>(box.top), static_cast<float>(box.right),
                    static_cast<float>(box.bottom)};
  if (std::ranges::all_of(points_, [&](const engine::Vec3& point) { return edges.Holds(point); })) return;

  // The rest is added behind the whole, which then goes.
  const std::size_t whole = points_.size();
  for (std::size_t first = 0; first < whole; first += 4) {
    Polygon polygon;
    for (std::size_t i = first; i < first + 4; ++i) polygon.Add({points_[i], texturePoints_[i], colors_[i]});
    edges.Cut(polygon);
    // Fans out from corner 0, two triangles at a time: five corners give 0, 1, 2, 3 and 0, 3, 4,
    // 4. Fewer than three give nothing, so a face outside the box vanishes.
    for (int next = 1; next + 1 < polygon.Count(); next += 2) {
      for (const int i : {0, next, next + 1, next + 2}) {
        Add(polygon[i].point, polygon[i].texturePoint, polygon[i].color);
      }
    }
  }
  const auto drop = [whole](auto& values) { values.erase(values.begin(), values.begin() + std::ptrdiff_t(whole)); };
  drop(points_);
  drop(texturePoints_);
  drop(colors_);
}

void Faces::TurnOver(float height) {
  for (engine::Vec3& point : points_) point.y = height - point.y;
}

// The pattern depends only on a face's place, so the indices outlast Clear and are merely
// extended. The second face starts at 6 / 6 * 4 = 4 and gets 4, 5, 6, 4, 6, 7. The span holds
// until a later call has to grow the array.
std::span<const int> Faces::Indices() {
  const std::size_t count = points_.size() / 4 * 6;
  while (indices_.size() < count) {
    const int first = static_cast<int>(indices_.size() / 6 * 4);
    for (const int corner : {0, 1, 2, 0, 2, 3}) indices_.push_back(first + corner);
  }
  return std::span(indices_).first(count);
}
