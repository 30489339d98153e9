/*
 * Holds a circle and a height as one value, with conversion between number types and a list of its
 * five numbers. The mark for an empty value comes from the base.
 */
#pragma once

#include <array>

#include "framework/runtime/Circle.h"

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
  // Implicit towards floating point, explicit towards integers.
  template <class U>
  constexpr explicit(std::integral<T>) BasicCylinder(const BasicCylinder<U>& cylinder)
      : BasicCylinder(BasicCircle<T>(cylinder.Circle), ConvertNumber<T>(cylinder.Height), cylinder.empty_) {
    // The cylinder's own mark says whether it is empty, so one carried over from the source's
    // circle is dropped.
    Circle.empty_ = false;
  }

  // Leaves the cylinder's own empty mark as it was.
  constexpr void Set(const BasicCircle<T>& circle, T height) { Circle = circle, Height = height; }
  constexpr void Set(T x, T y, T h, T radius, T height) { Set({x, y, h, radius}, height); }
  constexpr std::array<T, 5> Numbers() const {
    return {Circle.Position.X, Circle.Position.Y, Circle.Position.H, Circle.Radius, Height};
  }
  std::string ToString() const {
    const auto& position = Circle.Position;
    return this->Text(
        {{"X", position.X}, {"Y", position.Y}, {"H", position.H}, {"Height", Height}, {"Radius", Circle.Radius}});
  }
};

// Defined outside because the type is still incomplete within its own body.
template <class T>
constexpr BasicCylinder<T> BasicCylinder<T>::Null(0, 0, 0, 0, 0, true);

using Cylinder = BasicCylinder<int>;
