/*
 * Turns '+' and percent codes back into bytes, and the bytes into UTF-8 text.
 */
#include "framework/runtime/URLDecoder.h"

#include "base/Text.h"
#include "framework/runtime/NumberText.h"

std::string URLDecoder::Decode(std::string_view text) {
  std::string bytes;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '%') {
      bytes += text[i] == '+' ? ' ' : text[i];
      continue;
    }
    // substr stops at the end of the text: "a%4" leaves one digit and "a%" none, and both throw.
    const std::string_view digits = text.substr(i + 1, 2);
    if (digits.size() < 2) throw FormatException("cut percent code in " + std::string(text));
    bytes += static_cast<char>(JByte::ParseByte(digits, 16));
    i += 2;
  }
  return ToUtf8(ToUtf32(bytes));
}
