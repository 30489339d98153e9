/*
 * Encodes text by its UTF-8 bytes, so one character can become several percent codes.
 */
#include "framework/runtime/URLEncoder.h"

#include "base/Text.h"

std::string URLEncoder::Encode(std::string_view text) {
  constexpr std::string_view READABLE = "*-._", DIGITS = "0123456789ABCDEF";
  std::string encoded;
  for (const unsigned char byte : ToUtf8(ToUtf32(text))) {
    if (byte == ' ') {
      encoded += '+';
    } else if (READABLE.find(static_cast<char>(byte)) != std::string_view::npos) {
      encoded += static_cast<char>(byte);
    } else {
      // The high four bits come first: '/' is 0x2F and becomes %2F.
      encoded += {'%', DIGITS[byte >> 4], DIGITS[byte & 15]};
    }
  }
  return encoded;
}
