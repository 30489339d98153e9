/*
 * Keeps bytes XORed with a one-byte mask that each Set draws anew, and undoes it when reading.
 * Mask and bytes change together under LockOf(this), so a reader can't combine a new mask with old
 * bytes.
 */
#include "framework/io/SecureByteArray.h"

#include "framework/io/XConfig.h"

SecureByteArray& SecureByteArray::Set(std::span<const std::uint8_t> plain) {
  const auto mask = static_cast<std::uint8_t>(XConfig::NextMask());
  // Masked before locking, so that only the exchange happens under the lock.
  Bytes masked(plain.begin(), plain.end());
  for (std::uint8_t& byte : masked) byte ^= mask;
  const std::lock_guard lock(XConfig::LockOf(this));
  bitmask_ = mask;
  value_.swap(masked);
  return *this;
}

Bytes SecureByteArray::Get() const {
  const std::lock_guard lock(XConfig::LockOf(this));
  Bytes plain = value_;
  for (std::uint8_t& byte : plain) byte ^= bitmask_;
  return plain;
}

std::uint8_t SecureByteArray::operator[](int index) const {
  const std::lock_guard lock(XConfig::LockOf(this));
  return value_[index] ^ bitmask_;
}

int SecureByteArray::Length() const {
  const std::lock_guard lock(XConfig::LockOf(this));
  return value_.Length();
}
