#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"

/// RFC 4648 with "=" padding and without line breaks.
class Base64 {
 public:
  static std::string Encode(std::span<const std::uint8_t> bytes);
  static std::string Encode(std::string_view text);
  /// None for anything but a whole, padded text of the alphabet.
  static std::optional<Bytes> Decode(std::string_view text);
  static std::optional<Bytes> Decode(std::span<const std::uint8_t> text);
};
