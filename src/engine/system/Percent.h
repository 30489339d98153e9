#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Mean nothing special in file names, addresses and lines.
inline constexpr std::string_view PLAIN_CHARACTERS =
    "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz_-.";

/// Text with %XX for all bytes but the `readable` ones.
std::string PercentEncode(std::string_view text, std::string_view readable = PLAIN_CHARACTERS);
/// None when a "%" isn't followed by two hexadecimal digits.
std::optional<std::string> PercentDecode(std::string_view text);

}  // namespace engine
