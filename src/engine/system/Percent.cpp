/*
 * Turns bytes into %XX and back, byte by byte, so that a UTF-8 letter may become several groups.
 */
#include "engine/system/Percent.h"

#include <charconv>

namespace engine {

std::string PercentEncode(std::string_view text, std::string_view readable) {
  constexpr char DIGITS[] = "0123456789ABCDEF";
  std::string encoded;
  for (const char c : text) {
    if (readable.find(c) != readable.npos) {
      encoded += c;
    } else {
      // The cast keeps the index from being negative: the byte 0xC3 gives "%C3".
      encoded += {'%', DIGITS[static_cast<unsigned char>(c) >> 4], DIGITS[c & 15]};
    }
  }
  return encoded;
}

std::optional<std::string> PercentDecode(std::string_view text) {
  std::string decoded;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '%') {
      decoded += text[i];
      continue;
    }
    unsigned value = 0;
    const char* const digits = text.data() + i + 1;
    // "%4" at the end is too short, and in "%4G" the number stops after one digit; both give none.
    if (i + 2 >= text.size() || std::from_chars(digits, digits + 2, value, 16).ptr != digits + 2) return std::nullopt;
    decoded += static_cast<char>(value);
    i += 2;
  }
  return decoded;
}

}  // namespace engine
