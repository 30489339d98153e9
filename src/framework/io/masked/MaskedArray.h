#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "base/Array.h"

/// Bytes or units of a text that are masked in memory. Used like a value, from any thread.
template <class Unit>
class MaskedArray {
 public:
  MaskedArray() = default;
  MaskedArray(const MaskedArray& other) { Set(other.Get()); }
  MaskedArray(const Array<Unit>& plain) { Set(plain); }
  static std::optional<MaskedArray> ValueOf(const std::optional<Array<Unit>>& plain) { return plain; }

  MaskedArray& operator=(const MaskedArray& other) { return Set(other.Get()); }
  MaskedArray& Set(std::span<const Unit> plain);

  /// A copy in the clear: it doesn't follow later changes.
  Array<Unit> Get() const;
  Array<Unit> ToArray() const { return Get(); }
  static std::optional<Array<Unit>> ToArray(const std::optional<MaskedArray>& holder);
  operator Array<Unit>() const { return Get(); }
  Unit operator[](int index) const;
  int Length() const;

  /// Source and target may be the same holder.
  static void Arraycopy(const MaskedArray& source, int sourceIndex, MaskedArray& target, int targetIndex, int length);

 private:
  Unit bitmask_ = 0;
  Array<Unit> value_;
};

extern template class MaskedArray<std::uint8_t>;
extern template class MaskedArray<char16_t>;
