#include "framework/runtime/text/URLEncoder.h"

#include "base/Text.h"
#include "framework/runtime/text/JString.h"

std::string URLEncoder::Encode(std::string_view text, std::string_view encoding) {
  constexpr std::u32string_view READABLE = U"*-._";
  constexpr std::string_view DIGITS = "0123456789ABCDEF";
  std::string encoded;
  for (const char32_t character : ToUtf32(text)) {
    if (character == ' ' || READABLE.find(character) != std::u32string_view::npos) {
      encoded += character == ' ' ? '+' : static_cast<char>(character);
      continue;
    }
    for (const std::uint8_t byte : JString::Encode(ToUtf8({&character, 1}), encoding)) {
      encoded += {'%', DIGITS[byte >> 4], DIGITS[byte & 15]};
    }
  }
  return encoded;
}
