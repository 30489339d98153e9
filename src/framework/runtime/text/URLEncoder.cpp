/*
 * Encodes character by character, so that the bytes which one character has in the chosen encoding
 * are percent-coded together.
 */
#include "framework/runtime/text/URLEncoder.h"

#include "base/Text.h"
#include "engine/system/Percent.h"
#include "framework/runtime/text/JString.h"

std::string URLEncoder::Encode(std::string_view text, std::string_view encoding) {
  constexpr std::u32string_view READABLE = U"*-._";
  std::string encoded;
  for (const char32_t character : ToUtf32(text)) {
    if (character == ' ' || READABLE.find(character) != std::u32string_view::npos) {
      // The cast loses nothing, as the four readable signs are ASCII.
      encoded += character == ' ' ? '+' : static_cast<char>(character);
      continue;
    }
    const Bytes bytes = JString::Encode(ToUtf8({&character, 1}), encoding);
    encoded += engine::PercentEncode(std::string(bytes.begin(), bytes.end()), "");
  }
  return encoded;
}
