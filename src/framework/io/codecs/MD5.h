#pragma once

#include <cstdint>
#include <span>
#include <string>

/// RFC 1321. For addresses of the service, not for secrets.
class MD5 {
 public:
  /// 32 lower-case hexadecimal digits.
  static std::string GetValue(std::span<const std::uint8_t> data);
};
