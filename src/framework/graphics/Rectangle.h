#pragma once

#include <concepts>

#include "framework/runtime/geometry/RectF.h"

/// Edges instead of a size: how clips and targets are kept. `right` and `bottom` lie outside.
template <class T>
struct BasicRectangle {
  T left = 0, top = 0, right = 0, bottom = 0;

  BasicRectangle() = default;
  BasicRectangle(T left, T top, T right, T bottom) : left(left), top(top), right(right), bottom(bottom) {}
  /// Whole numbers become floats by themselves.
  template <std::integral Whole>
  BasicRectangle(const BasicRectangle<Whole>& other)
      : BasicRectangle(T(other.left), T(other.top), T(other.right), T(other.bottom)) {}

  void Set(T newLeft, T newTop, T newRight, T newBottom) { *this = {newLeft, newTop, newRight, newBottom}; }
  void Set(const BasicRectangle& other) { *this = other; }
  T Width() const { return right - left; }
  T Height() const { return bottom - top; }
  RectF ToRect() const { return BasicRect<T>(left, top, Width(), Height()); }
  bool operator==(const BasicRectangle&) const = default;
};

using Rectangle = BasicRectangle<int>;
using RectangleF = BasicRectangle<float>;
