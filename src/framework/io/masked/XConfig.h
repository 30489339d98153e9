#pragma once

#include <cstdint>
#include <mutex>

/// Shared state of all masked values; thread-safe.
class XConfig {
 public:
  static std::int32_t NextInt();
  /// One draw of 32 bits.
  static std::int64_t NextLong() { return NextInt(); }
  /// A new random mask. Its low byte is never 0.
  static std::int32_t NextMask();
  /// Lock striping: a mutex inside each holder would be larger than its value.
  static std::mutex& LockOf(const void* holder);
};
