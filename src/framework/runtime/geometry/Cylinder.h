/*
 * Adds a height to a BasicCircle and forwards the position and radius accessors to it, so those
 * values are stored once. Numbers flattens both parts for the equality in GeometryValue, which
 * reads the cylinder's own empty flag and not the circle's.
 */
#pragma once

#include <array>

#include "framework/runtime/geometry/Circle.h"

/// An upright cylinder on a circle.
template <class T>
struct BasicCylinder : GeometryValue<BasicCylinder<T>, T> {
  static const BasicCylinder Null;
  BasicCircle<T> Circle;
  T Height = 0;

  constexpr BasicCylinder() = default;
  constexpr BasicCylinder(const BasicCircle<T>& circle, T height, bool empty = false) : Circle(circle), Height(height) {
    this->empty_ = empty;
  }
  constexpr BasicCylinder(T x, T y, T h, T radius, T height, bool empty = false)
      : BasicCylinder({x, y, h, radius}, height, empty) {}
  template <class U>
  constexpr explicit(std::integral<T>) BasicCylinder(const BasicCylinder<U>& cylinder)
      : BasicCylinder(BasicCircle<T>(cylinder.Circle), ConvertNumber<T>(cylinder.Height), cylinder.empty_) {
    // Converting the circle carries its empty flag along; clearing it leaves the cylinder's flag
    // to decide alone.
    Circle.empty_ = false;
  }

  constexpr void Set(const BasicCircle<T>& circle, T height) { Circle = circle, Height = height; }
  constexpr void Set(T x, T y, T h, T radius, T height) { Set({x, y, h, radius}, height); }
  constexpr std::array<T, 5> Numbers() const { return {X(), Y(), H(), Radius(), Height}; }
  // Height comes before Radius here, unlike in Numbers: for radius 2 and height 5 the array ends
  // in 2, 5.
  std::string ToString() const {
    return this->Text({{"X", X()}, {"Y", Y()}, {"H", H()}, {"Height", Height}, {"Radius", Radius()}});
  }

  constexpr T X() const { return Circle.Position.X; }
  constexpr T Y() const { return Circle.Position.Y; }
  constexpr T H() const { return Circle.Position.H; }
  constexpr T Radius() const { return Circle.Radius; }
  constexpr void SetX(T x) { Circle.Position.X = x; }
  constexpr void SetY(T y) { Circle.Position.Y = y; }
  constexpr void SetH(T h) { Circle.Position.H = h; }
  constexpr void SetRadius(T radius) { Circle.Radius = radius; }
};

template <class T>
constexpr BasicCylinder<T> BasicCylinder<T>::Null(0, 0, 0, 0, 0, true);

using Cylinder = BasicCylinder<int>;
