#pragma once

#include <concepts>
#include <limits>
#include <type_traits>

/// Division as the rules of the game define it: by zero gives 0, and the smallest value by -1 itself.
template <std::signed_integral T>
constexpr T Div(T a, std::type_identity_t<T> b) {
  if (b == 0) return 0;
  return b == -1 ? static_cast<T>(-a) : static_cast<T>(a / b);
}

/// The remainder that belongs to Div: by zero it is a itself.
template <std::signed_integral T>
constexpr T Rem(T a, std::type_identity_t<T> b) {
  if (b == 0) return a;
  return b == -1 ? T{0} : static_cast<T>(a % b);
}

/// A float as an integer: cut toward zero, limited to the type's range, NaN is 0.
template <std::signed_integral T, std::floating_point F>
constexpr T Truncate(F value) {
  constexpr T least = std::numeric_limits<T>::min(), most = std::numeric_limits<T>::max();
  if (value != value) return 0;
  if (value >= static_cast<F>(most)) return most;
  if (value <= static_cast<F>(least)) return least;
  return static_cast<T>(value);
}

template <std::floating_point F>
constexpr int ToInt(F value) {
  return Truncate<int>(value);
}

template <std::floating_point F>
constexpr long long ToLong(F value) {
  return Truncate<long long>(value);
}
