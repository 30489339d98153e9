#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Text as letters, digits, "_", "-", "." and %XX for all other bytes: fit for file names, addresses and lines.
std::string PercentEncode(std::string_view text);
/// None when a "%" isn't followed by two hexadecimal digits.
std::optional<std::string> PercentDecode(std::string_view text);

}  // namespace engine
