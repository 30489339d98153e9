#pragma once

/// Edges instead of a size: how clips and targets are kept. `right` and `bottom` lie outside.
template <class T>
struct BasicRectangle {
  T left = 0, top = 0, right = 0, bottom = 0;

  T Width() const { return right - left; }
  T Height() const { return bottom - top; }
  bool operator==(const BasicRectangle&) const = default;
};

using Rectangle = BasicRectangle<int>;
using RectangleF = BasicRectangle<float>;
