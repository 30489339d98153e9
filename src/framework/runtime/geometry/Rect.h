/*
 * Describes a rectangle by corner and extent and derives the other edges from them. Right() and
 * Bottom() are the first coordinates outside, so neighbours that share an edge never both contain
 * a point, and an extent of 0 or less contains nothing.
 */
#pragma once

#include <array>

#include "framework/runtime/geometry/Point.h"

/// A rectangle by its top left corner and its extent.
template <class T>
struct BasicRect : GeometryValue<BasicRect<T>, T> {
  static const BasicRect Null;
  T X = 0, Y = 0, Width = 0, Height = 0;

  constexpr BasicRect() = default;
  constexpr BasicRect(T x, T y, T width, T height, bool empty = false) : X(x), Y(y), Width(width), Height(height) {
    this->empty_ = empty;
  }
  template <class U>
  constexpr explicit(std::integral<T>) BasicRect(const BasicRect<U>& rect)
      : BasicRect(ConvertNumber<T>(rect.X), ConvertNumber<T>(rect.Y), ConvertNumber<T>(rect.Width),
                  ConvertNumber<T>(rect.Height), rect.empty_) {}

  constexpr void Set(T x, T y, T width, T height) { X = x, Y = y, Width = width, Height = height; }
  constexpr std::array<T, 4> Numbers() const { return {X, Y, Width, Height}; }
  std::string ToString() const { return this->Text({{"X", X}, {"Y", Y}, {"Width", Width}, {"Height", Height}}); }

  constexpr T Left() const { return X; }
  constexpr T Top() const { return Y; }
  constexpr T Right() const { return X + Width; }
  constexpr T Bottom() const { return Y + Height; }
  // Moves the whole rectangle, as the width stays: with X 10 and Width 20, SetLeft(15) puts
  // Right() at 35. SetRight(25) on the first one would give Width 15 instead.
  constexpr void SetLeft(T left) { X = left; }
  constexpr void SetTop(T top) { Y = top; }
  // These change the extent, not the corner.
  constexpr void SetRight(T right) { Width = right - X; }
  constexpr void SetBottom(T bottom) { Height = bottom - Y; }
  // Halves of ints are cut: X 0 and Width 5 give 2.
  constexpr BasicPoint<T> Center() const { return {X + Width / 2, Y + Height / 2, 0}; }
  /// The left and the top edge belong to the rectangle.
  constexpr bool Contains(T x, T y) const { return !this->empty_ && X <= x && x < Right() && Y <= y && y < Bottom(); }

  // An int rectangle by a float gives a float one.
  template <class N>
  constexpr auto operator*(N n) const {
    // The corner is scaled with the extent, so the rectangle also moves relative to the origin.
    // The result is not empty, even from an empty one.
    return Scaled<N>(X * n, Y * n, Width * n, Height * n);
  }
  template <class N>
  constexpr auto operator/(N n) const {
    return Scaled<N>(DivideNumber(X, n), DivideNumber(Y, n), DivideNumber(Width, n), DivideNumber(Height, n));
  }

 private:
  // An integral factor keeps T, any other makes floats, so that Rect(3, 0, 1, 1) * 0.5f keeps its
  // 1.5.
  template <class N>
  using Scaled = BasicRect<std::conditional_t<std::integral<N>, T, float>>;
};

template <class T>
constexpr BasicRect<T> BasicRect<T>::Null(0, 0, 0, 0, true);

using Rect = BasicRect<int>;
