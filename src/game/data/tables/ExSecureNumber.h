#pragma once

#include <cstdint>

#include "framework/io/masked/Masked.h"

/// A counter or time of the game's economy, masked in memory and used like the plain number.
template <class T>
class ExSecureNumber : public Masked<T> {
 public:
  using Masked<T>::Masked;
  using Masked<T>::operator=;

  /// Wraps around in the width of the type.
  void Add(T value) { *this += value; }
};

using ExByte = ExSecureNumber<std::int8_t>;
using ExInt = ExSecureNumber<std::int32_t>;
using ExLong = ExSecureNumber<std::int64_t>;
