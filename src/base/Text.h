#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Text is UTF-8 everywhere. These are the few places where characters or UTF-16 units are counted.

/// The character at `position`, which moves behind it. A malformed byte reads as U+FFFD.
char32_t NextCharacter(std::string_view text, std::size_t& position);
void AppendCharacter(std::string& text, char32_t character);

/// Whether the bytes are well-formed UTF-8.
bool IsUtf8(std::string_view bytes);

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view characters);

/// The text's own bytes, in place.
inline std::span<const std::uint8_t> BytesOf(std::string_view text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
