#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <type_traits>

/// A number that never stands in memory as it is: a search for a known amount finds nothing, and each write changes the
/// pattern even when the value stays. It is used like the plain number, from any thread. SecureInt.h and XInt.h give
/// the names for each width.
template <class T>
class Masked {
 public:
  Masked() = default;
  Masked(const Masked& other) { Set(other.Get()); }
  /// From plain numbers and from holders of another width.
  Masked(const std::convertible_to<T> auto& value) { Set(static_cast<T>(value)); }

  Masked& operator=(const Masked& other) { return Set(other.Get()); }
  Masked& operator=(const std::convertible_to<T> auto& value) { return Set(static_cast<T>(value)); }
  Masked& Set(T value);

  T Get() const;
  operator T() const { return Get(); }
  /// The number in decimal, also for a character.
  std::string ToString() const;

  Masked& operator+=(T value) { return Set(static_cast<T>(Get() + value)); }
  Masked& operator-=(T value) { return Set(static_cast<T>(Get() - value)); }
  Masked& operator++() { return *this += 1; }
  Masked& operator--() { return *this -= 1; }
  T operator++(int);
  T operator--(int);

 private:
  using Bits = std::conditional_t<sizeof(T) == 8, std::uint64_t, std::uint32_t>;

  Bits bitmask_ = 0, value_ = 0;
};

extern template class Masked<std::int8_t>;
extern template class Masked<std::int16_t>;
extern template class Masked<char16_t>;
extern template class Masked<std::int32_t>;
extern template class Masked<std::int64_t>;
extern template class Masked<float>;
extern template class Masked<double>;
