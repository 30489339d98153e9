#pragma once

#include <compare>

namespace pack {

struct Point {
  int x = 0, y = 0;
  auto operator<=>(const Point&) const = default;
};

struct Size {
  int width = 0, height = 0;
  auto operator<=>(const Size&) const = default;
};

/// From the first number up to the last one.
struct Range {
  int first = 0, last = 0;
  int Count() const { return last - first + 1; }
};

}  // namespace pack
