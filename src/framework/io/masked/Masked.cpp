#include "framework/io/masked/Masked.h"

#include <bit>
#include <cmath>

#include "framework/io/masked/XConfig.h"
#include "framework/runtime/text/JString.h"

namespace {

template <class Bits, class T>
Bits ToBits(T value) {
  if constexpr (std::floating_point<T>) {
    return std::bit_cast<Bits>(value);
  } else {
    return static_cast<Bits>(value);
  }
}

template <class T, class Bits>
T FromBits(Bits bits) {
  if constexpr (std::floating_point<T>) {
    return std::bit_cast<T>(bits);
  } else {
    return static_cast<T>(bits);
  }
}

}  // namespace

template <class T>
Masked<T>& Masked<T>::Set(T value) {
  const Bits mask = static_cast<Bits>(XConfig::NextMask());
  const std::lock_guard lock(XConfig::LockOf(this));
  bitmask_ = mask;
  value_ = ToBits<Bits>(value) ^ mask;
  return *this;
}

template <class T>
T Masked<T>::Get() const {
  const std::lock_guard lock(XConfig::LockOf(this));
  return FromBits<T>(value_ ^ bitmask_);
}

template <class T>
std::string Masked<T>::ToString() const {
  return JString::ValueOf(+Get());
}

template <class T>
int Masked<T>::CompareTo(T other) const {
  const T value = Get();
  if constexpr (sizeof(T) < sizeof(int)) return value - other;
  if (std::isnan(value) || std::isnan(other)) return std::isnan(other) - std::isnan(value);
  return (value > other) - (value < other);
}

template <class T>
T Masked<T>::operator++(int) {
  const T before = Get();
  Set(static_cast<T>(before + 1));
  return before;
}

template <class T>
T Masked<T>::operator--(int) {
  const T before = Get();
  Set(static_cast<T>(before - 1));
  return before;
}

template class Masked<std::int8_t>;
template class Masked<std::int16_t>;
template class Masked<char16_t>;
template class Masked<std::int32_t>;
template class Masked<std::int64_t>;
template class Masked<float>;
template class Masked<double>;
