#pragma once

#include <string>
#include <string_view>

/// Reads form-encoded values back. Throws FormatException for a "%" without two hexadecimal digits behind it.
class URLDecoder {
 public:
  static std::string Decode(std::string_view text, std::string_view encoding = "UTF-8");
};
