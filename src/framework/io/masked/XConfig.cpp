/*
 * Draws random numbers from one generator per thread and maps addresses to a fixed pool of
 * mutexes.
 */
#include "framework/io/masked/XConfig.h"

#include <array>

#include "framework/io/codecs/Keys.h"
#include "framework/runtime/math/JRandom.h"

std::int32_t XConfig::NextInt() {
  thread_local JRandom random;
  return random.NextInt();
}

std::int32_t XConfig::NextMask() {
  static const std::int32_t pattern = Keys::Get("mask")[0];
  return NextInt() | pattern;
}

// Addresses 512 bytes apart share a mutex, so a thread must not lock two holders at once.
std::mutex& XConfig::LockOf(const void* holder) {
  static std::array<std::mutex, 64> locks;
  // Holders lie 8 bytes apart at least.
  return locks[reinterpret_cast<std::uintptr_t>(holder) / 8 % locks.size()];
}
