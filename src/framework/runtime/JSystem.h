#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>

#include "base/Exceptions.h"

class JSystem {
 public:
  /// Copies between arrays whose elements convert into each other; both ranges may lie in the same array. Throws
  /// ArgumentException before anything is copied when a range doesn't fit.
  template <class Source, class Target>
  static void Arraycopy(const Source& source, int sourcePosition, Target& target, int targetPosition, int length);

  /// Since 1970-01-01 UTC, by the clock of the machine.
  static std::int64_t CurrentTimeMillis();
  /// "microedition.platform" and "Platform" give the device's model, every other key nothing.
  static std::optional<std::string> GetProperty(std::string_view key);
  [[noreturn]] static void Exit(int status);
  static void Gc() {}

 private:
  static void CheckRange(std::size_t size, int position, int length);
};

template <class Source, class Target>
void JSystem::Arraycopy(const Source& source, int sourcePosition, Target& target, int targetPosition, int length) {
  CheckRange(std::size(source), sourcePosition, length);
  CheckRange(std::size(target), targetPosition, length);
  const auto from = std::begin(source) + sourcePosition;
  const auto to = std::begin(target) + targetPosition;
  const bool overlapsBehind = static_cast<const void*>(&source) == &target && sourcePosition < targetPosition;
  if (overlapsBehind) {
    std::copy_backward(from, from + length, to + length);
  } else {
    std::copy(from, from + length, to);
  }
}
