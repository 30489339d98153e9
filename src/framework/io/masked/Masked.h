#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <type_traits>
#include <utility>

#include "base/Numbers.h"
#include "framework/io/streams/HolderArrays.h"

/// A float, plain or masked.
template <class T>
concept FloatValue = std::floating_point<decltype(+std::declval<T>())>;

/// A number that is masked in memory: a memory search for a known amount finds nothing, and each write changes the
/// pattern even when the value stays. It is used like the plain number, from any thread. SecureInt.h and XInt.h give
/// the names for each width.
template <class T>
class Masked : public HolderArrays<Masked<T>, T> {
 public:
  Masked() = default;
  Masked(const Masked& other) : HolderArrays<Masked, T>() { Set(other.Get()); }
  /// From plain numbers and from holders of another width.
  Masked(const std::convertible_to<T> auto& value) { Set(Narrow(value)); }

  Masked& operator=(const Masked& other) { return Set(other.Get()); }
  Masked& operator=(const std::convertible_to<T> auto& value) { return Set(Narrow(value)); }
  Masked& Set(T value);
  void SetValue(T value) { Set(value); }
  Masked& SetLong(std::int64_t value) { return *this = value; }

  T Get() const;
  operator T() const { return Get(); }
  T Value() const { return Get(); }
  std::int64_t GetLong() const { return Masked<std::int64_t>::Narrow(Get()); }
  std::int32_t GetInt() const { return static_cast<std::int32_t>(GetLong()); }
  std::int16_t GetShort() const { return static_cast<std::int16_t>(GetLong()); }
  std::uint8_t GetByte() const { return static_cast<std::uint8_t>(GetLong()); }
  /// The number in decimal, also for a character.
  std::string ToString() const;

  /// Unlike with the operators, NaN equals NaN and comes before every number.
  int CompareTo(T other) const;
  bool Equals(T other) const { return CompareTo(other) == 0; }

  // Computed in the wider of both types, as for the plain number.
  Masked& operator+=(const auto& value) { return *this = Get() + +value; }
  Masked& operator-=(const auto& value) { return *this = Get() - +value; }
  Masked& operator*=(const auto& value) { return *this = Get() * +value; }
  Masked& operator/=(const auto& value) { return *this = Get() / +value; }
  Masked& operator%=(const auto& value) { return *this = Get() % +value; }
  Masked& operator&=(const auto& value) { return *this = Get() & +value; }
  Masked& operator|=(const auto& value) { return *this = Get() | +value; }
  Masked& operator++() { return *this += 1; }
  Masked& operator--() { return *this -= 1; }
  T operator++(int);
  T operator--(int);

 private:
  template <class>
  friend class Masked;
  using Bits = std::conditional_t<sizeof(T) == 8, std::uint64_t, std::uint32_t>;

  /// An integer keeps its low bits. A float is cut toward zero first, to an int at least.
  template <class From>
  static T Narrow(const From& value) {
    if constexpr (std::integral<T> && FloatValue<From>) {
      return static_cast<T>(Truncate<std::make_signed_t<Bits>>(+value));
    } else {
      return static_cast<T>(value);
    }
  }

  Bits bitmask_ = 0, value_ = 0;
};

extern template class Masked<std::int8_t>;
extern template class Masked<std::int16_t>;
extern template class Masked<char16_t>;
extern template class Masked<std::int32_t>;
extern template class Masked<std::int64_t>;
extern template class Masked<float>;
extern template class Masked<double>;
