#pragma once

#include <array>
#include <optional>

#include "engine/render/Geometry.h"

/// A line as it is drawn: where it was asked for, and both edges. The part of its width that doesn't halve into whole
/// units lies on the far side: above a rightward line, to the right of a downward one.
class ThickLine {
 public:
  struct Segment {
    engine::Vec2 from, to;
  };

  ThickLine(engine::Vec2 from, engine::Vec2 to, float width);

  const Segment& Near() const { return near_; }
  const Segment& Far() const { return far_; }
  /// The wedge that stays open between this line and one that ends where it begins; none when they don't join.
  std::optional<std::array<engine::Vec2, 3>> Joint(const ThickLine& before) const;

 private:
  Segment middle_, near_, far_;
};
