/*
 * Keeps four edge amounts as one value, in ints or floats, and adds opposite ones into the size
 * they use up together.
 */
#pragma once

#include <array>

#include "framework/runtime/geometry/Size.h"

/// Margins on four sides.
template <class T>
struct BasicPadding : GeometryValue<BasicPadding<T>, T> {
  static const BasicPadding Null;
  T Left = 0, Top = 0, Right = 0, Bottom = 0;

  constexpr BasicPadding() = default;
  constexpr explicit BasicPadding(T all) : BasicPadding(all, all, all, all) {}
  constexpr BasicPadding(T left, T top, T right, T bottom, bool empty = false)
      : Left(left), Top(top), Right(right), Bottom(bottom) {
    // The base depends on T, so its member is found only through this->.
    this->empty_ = empty;
  }
  // Implicit towards float, but spelled out towards an int type, which can't hold a fraction. The
  // empty flag goes along.
  template <class U>
  constexpr explicit(std::integral<T>) BasicPadding(const BasicPadding<U>& padding)
      : BasicPadding(ConvertNumber<T>(padding.Left), ConvertNumber<T>(padding.Top), ConvertNumber<T>(padding.Right),
                     ConvertNumber<T>(padding.Bottom), padding.empty_) {}

  constexpr void Set(T all) { Set(all, all, all, all); }
  constexpr void Set(T left, T top, T right, T bottom) { Left = left, Top = top, Right = right, Bottom = bottom; }
  constexpr std::array<T, 4> Numbers() const { return {Left, Top, Right, Bottom}; }
  std::string ToString() const {
    return this->Text({{"Left", Left}, {"Top", Top}, {"Right", Right}, {"Bottom", Bottom}});
  }

  /// What the margins take up together.
  constexpr BasicSize<T> Size() const { return {Left + Right, Top + Bottom}; }
};

// Defined outside the struct because the type is still incomplete in its own body. Only the flag
// tells it from BasicPadding(0, 0, 0, 0).
template <class T>
constexpr BasicPadding<T> BasicPadding<T>::Null(0, 0, 0, 0, true);

using Padding = BasicPadding<int>;
