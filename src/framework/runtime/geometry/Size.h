/*
 * Pairs a width with a height as one value, in ints or floats.
 */
#pragma once

#include <array>

#include "framework/runtime/geometry/GeometryValue.h"

/* An extent without a position. Negative numbers are kept as given. */
template <class T>
struct BasicSize : GeometryValue<BasicSize<T>, T> {
  static const BasicSize Null;
  T Width = 0, Height = 0;

  constexpr BasicSize() = default;
  constexpr BasicSize(T width, T height, bool empty = false) : Width(width), Height(height) { this->empty_ = empty; }
  template <class U>
  constexpr explicit(std::integral<T>) BasicSize(const BasicSize<U>& size)
      : BasicSize(ConvertNumber<T>(size.Width), ConvertNumber<T>(size.Height), size.empty_) {}

  constexpr void Set(T width, T height) { Width = width, Height = height; }
  constexpr std::array<T, 2> Numbers() const { return {Width, Height}; }
  std::string ToString() const { return this->Text({{"Width", Width}, {"Height", Height}}); }
};

/* Has the same numbers as BasicSize(0, 0), so code that cares about the difference must look at
   the empty flag. */
template <class T>
constexpr BasicSize<T> BasicSize<T>::Null(0, 0, true);

using Size = BasicSize<int>;
