#pragma once

#include <array>
#include <cmath>

#include "framework/runtime/geometry/PositionValue.h"

/// A position. H is the height above the ground; lengths and products leave it out.
template <class T>
struct BasicPoint : PositionValue<BasicPoint<T>, T> {
  static const BasicPoint Null;
  T X = 0, Y = 0, H = 0;

  constexpr BasicPoint() = default;
  constexpr BasicPoint(T x, T y, T h = 0, bool empty = false) : X(x), Y(y), H(h) { this->empty_ = empty; }
  /// A point cut to ints is never empty.
  template <class U>
  constexpr explicit(std::integral<T>) BasicPoint(const BasicPoint<U>& point)
      : BasicPoint(ConvertNumber<T>(point.X), ConvertNumber<T>(point.Y), ConvertNumber<T>(point.H),
                   std::floating_point<T> && point.empty_) {}

  /// An empty value stays empty, here and in the other types.
  constexpr void Set(T x, T y, T h) { X = x, Y = y, H = h; }
  constexpr std::array<T, 3> Numbers() const { return {X, Y, H}; }
  std::string ToString() const { return this->Text({{"X", X}, {"Y", Y}, {"H", H}}); }

  float Length() const { return std::sqrt(Length2()); }
  /// Keeps the direction and the height.
  void SetLength(float length) requires std::floating_point<T> {
    const BasicPoint unit = Normalize();
    X = unit.X * length, Y = unit.Y * length;
  }
  /// The square of the length.
  constexpr float Length2() const { return static_cast<float>(X * X + Y * Y); }
  constexpr T Cross(const BasicPoint& v) const { return X * v.Y - Y * v.X; }
  constexpr T Dot(const BasicPoint& v) const { return X * v.X + Y * v.Y; }
  /// The same direction with the length 1, the same height. A point without a length stays as it is.
  BasicPoint<float> Normalize() const {
    const float length = Length();
    if (!(length > 0)) return *this;
    return {static_cast<float>(X) / length, static_cast<float>(Y) / length, static_cast<float>(H)};
  }
};

template <class T>
constexpr BasicPoint<T> BasicPoint<T>::Null(0, 0, 0, true);

using Point = BasicPoint<int>;
