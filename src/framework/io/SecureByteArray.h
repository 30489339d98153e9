#pragma once

#include <cstdint>
#include <mutex>
#include <span>

#include "base/Array.h"

/// Bytes that never stand in memory as they are. Used like a value, from any thread.
class SecureByteArray {
 public:
  SecureByteArray() = default;
  SecureByteArray(const SecureByteArray& other) { Set(other.Get()); }
  SecureByteArray(const Bytes& plain) { Set(plain); }

  SecureByteArray& operator=(const SecureByteArray& other) { return Set(other.Get()); }
  SecureByteArray& Set(std::span<const std::uint8_t> plain);

  /// A copy in the clear: it doesn't follow later changes.
  Bytes Get() const;
  operator Bytes() const { return Get(); }
  std::uint8_t operator[](int index) const;
  int Length() const;

 private:
  std::uint8_t bitmask_ = 0;
  Bytes value_;
};
