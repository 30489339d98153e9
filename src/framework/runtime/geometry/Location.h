#pragma once

#include "framework/runtime/geometry/Point.h"

/// A cell of a grid, by its indexes. Converts into a Point with the same numbers and back.
struct Location : PositionValue<Location, int> {
  static const Location Null;
  int Xi = 0, Yi = 0, Hi = 0;

  constexpr Location() = default;
  constexpr Location(int xi, int yi, int hi, bool empty = false) : Xi(xi), Yi(yi), Hi(hi) { empty_ = empty; }
  constexpr Location(const Point& point) : Location(point.X, point.Y, point.H, point.empty_) {}
  constexpr operator Point() const { return {Xi, Yi, Hi, empty_}; }

  constexpr void Set(int xi, int yi, int hi) { Xi = xi, Yi = yi, Hi = hi; }
  constexpr std::array<int, 3> Numbers() const { return {Xi, Yi, Hi}; }
  std::string ToString() const { return Text({{"Xi", Xi}, {"Yi", Yi}, {"Hi", Hi}}); }
};

inline constexpr Location Location::Null(0, 0, 0, true);
