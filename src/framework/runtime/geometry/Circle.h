/*
 * Joins a point and a radius in one template and names its int form. Equality comes from
 * GeometryValue, which compares the Numbers arrays unless a side is empty, so a new field must be
 * added there to count. The coordinate accessors forward to Position, which holds the only copy.
 */
#pragma once

#include <array>

#include "framework/runtime/geometry/Point.h"

template <class T>
struct BasicCircle : GeometryValue<BasicCircle<T>, T> {
  static const BasicCircle Null;
  BasicPoint<T> Position;
  T Radius = 0;

  constexpr BasicCircle() = default;
  constexpr BasicCircle(const BasicPoint<T>& position, T radius, bool empty = false)
      : Position(position), Radius(radius) {
    this->empty_ = empty;
  }
  constexpr BasicCircle(T x, T y, T h, T radius, bool empty = false) : BasicCircle({x, y, h}, radius, empty) {}
  template <class U>
  constexpr explicit(std::integral<T>) BasicCircle(const BasicCircle<U>& circle)
      : BasicCircle(ConvertNumber<T>(circle.Position.X), ConvertNumber<T>(circle.Position.Y),
                    ConvertNumber<T>(circle.Position.H), ConvertNumber<T>(circle.Radius), circle.empty_) {}

  /* Leaves the empty flag alone: an empty circle still equals Null afterwards. */
  constexpr void Set(const BasicPoint<T>& position, T radius) { Position = position, Radius = radius; }
  constexpr void Set(T x, T y, T h, T radius) { Set({x, y, h}, radius); }
  constexpr std::array<T, 4> Numbers() const { return {Position.X, Position.Y, Position.H, Radius}; }
  std::string ToString() const {
    return this->Text({{"X", Position.X}, {"Y", Position.Y}, {"H", Position.H}, {"Radius", Radius}});
  }

  constexpr T X() const { return Position.X; }
  constexpr T Y() const { return Position.Y; }
  constexpr T H() const { return Position.H; }
  constexpr void SetX(T x) { Position.X = x; }
  constexpr void SetY(T y) { Position.Y = y; }
  constexpr void SetH(T h) { Position.H = h; }
};

/* The flag makes it Null, not the zeros: a default circle has the same numbers but doesn't equal
   it. */
template <class T>
constexpr BasicCircle<T> BasicCircle<T>::Null(0, 0, 0, 0, true);

using Circle = BasicCircle<int>;
