#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "base/Array.h"

/// The checksum in front of every record and exchanged payload: 8 bytes big-endian, of which only the lower four are
/// used. Not the common CRC-32, although its polynomial is the same.
class CRC64 {
 public:
  static constexpr int SIZE = 8;

  static std::int64_t GetValue(std::span<const std::uint8_t> data);
  /// Folds `data` into a running value.
  static std::int64_t Update(std::int64_t crc, std::span<const std::uint8_t> data);
  /// Only the first `length` bytes.
  static std::int64_t Update(std::int64_t crc, std::span<const std::uint8_t> data, int length);

  /// The data with their checksum in front.
  static Bytes AddTo(std::span<const std::uint8_t> data);
  /// The data behind the checksum; none when the two don't belong together.
  static std::optional<Bytes> RemoveFrom(std::span<const std::uint8_t> data);
};
