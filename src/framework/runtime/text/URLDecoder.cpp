/*
 * Resolves percent codes and plus signs on the bytes of the given encoding and decodes them only
 * at the end, since one character may be spread over several codes.
 */
#include "framework/runtime/text/URLDecoder.h"

#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/NumberText.h"

std::string URLDecoder::Decode(std::string_view text, std::string_view encoding) {
  Bytes bytes;
  // No byte of a longer character of Shift_JIS is a "%" or a "+".
  const Bytes source = JString::Encode(text, encoding);
  for (int i = 0; i < source.Length(); ++i) {
    if (source[i] != '%') {
      bytes.push_back(source[i] == '+' ? ' ' : source[i]);
      continue;
    }
    if (i + 2 >= source.Length()) throw FormatException("cut percent code in " + std::string(text));
    // "%41" passes "41" on, which is 65 in base 16.
    bytes.push_back(static_cast<std::uint8_t>(JByte::ParseByte(JString::New(source, i + 1, 2), 16)));
    i += 2;
  }
  return JString::New(bytes, 0, bytes.Length(), encoding);
}
