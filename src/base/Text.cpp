/*
 * Converts between UTF-8, UTF-16 and UTF-32 one character at a time. UTF-8 is read through Decode,
 * which accepts only well-formed input: IsUtf8 stops where it refuses, while NextCharacter yields
 * U+FFFD and goes on. UTF-8 is written through AppendCharacter, which replaces what is no
 * character.
 */
#include "base/Text.h"

namespace {

constexpr char32_t REPLACEMENT = 0xFFFD;

bool IsSurrogate(char32_t c) { return c >= 0xD800 && c <= 0xDFFF; }

/// Decodes one well-formed character; false leaves `position` alone.
bool Decode(std::string_view text, std::size_t& position, char32_t& character) {
  const auto byte = [&](std::size_t index) { return static_cast<unsigned char>(text[index]); };
  const unsigned char lead = byte(position);
  if (lead < 0x80) {
    character = lead;
    ++position;
    return true;
  }
  const int length = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
  // Below 0xC2 are continuation bytes and leads of overlong forms. The size check must come before
  // the loop, which reads up to `length` bytes.
  if (lead < 0xC2 || lead > 0xF4 || position + length > text.size()) return false;
  // Keeps the lead's payload bits: for length 3 the mask is 0x0F, so 0xE3 gives 3.
  char32_t value = lead & (0xFF >> (length + 1));
  for (int i = 1; i < length; ++i) {
    if ((byte(position + i) & 0xC0) != 0x80) return false;
    value = value << 6 | (byte(position + i) & 0x3F);
  }
  // Indexed by length, against overlong forms: E0 80 80 decodes to 0, below 0x800.
  constexpr char32_t SMALLEST[] = {0, 0, 0x80, 0x800, 0x10000};
  if (value < SMALLEST[length] || value > 0x10FFFF || IsSurrogate(value)) return false;
  character = value;
  position += length;
  return true;
}

}  // namespace

char32_t NextCharacter(std::string_view text, std::size_t& position) {
  char32_t character = REPLACEMENT;
  // Skipping a single byte keeps callers' loops moving: a cut-off E3 81 reads as two U+FFFD.
  if (!Decode(text, position, character)) ++position;
  return character;
}

void AppendCharacter(std::string& text, char32_t c) {
  if (c > 0x10FFFF || IsSurrogate(c)) c = REPLACEMENT;
  if (c < 0x80) {
    text += static_cast<char>(c);
    return;
  }
  const int length = c < 0x800 ? 2 : c < 0x10000 ? 3 : 4;
  // The shift leaves 0xC0, 0xE0 or 0xF0 for 2, 3 or 4 bytes. U+3042 becomes E3 81 82.
  text += static_cast<char>((0xF00 >> length & 0xFF) | c >> 6 * (length - 1));
  for (int i = length - 2; i >= 0; --i) text += static_cast<char>(0x80 | (c >> 6 * i & 0x3F));
}

bool IsUtf8(std::string_view bytes) {
  char32_t character;
  for (std::size_t position = 0; position < bytes.size();) {
    if (!Decode(bytes, position, character)) return false;
  }
  return true;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  for (std::size_t position = 0; position < text.size();) {
    char32_t c = NextCharacter(text, position);
    if (c >= 0x10000) {
      // Example: U+1F600 leaves 0xF600, which gives D83D and DE00.
      c -= 0x10000;
      units += static_cast<char16_t>(0xD800 + (c >> 10));
      c = 0xDC00 + (c & 0x3FF);
    }
    units += static_cast<char16_t>(c);
  }
  return units;
}

std::string ToUtf8(std::u16string_view units) {
  std::string text;
  text.reserve(units.size());
  for (std::size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    const bool pair =
        c >= 0xD800 && c < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
    // Also steps over the second unit. An unpaired half stays a surrogate, which AppendCharacter
    // replaces.
    if (pair) c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00);
    AppendCharacter(text, c);
  }
  return text;
}

std::u32string ToUtf32(std::string_view text) {
  std::u32string characters;
  for (std::size_t position = 0; position < text.size();) characters += NextCharacter(text, position);
  return characters;
}

std::string ToUtf8(std::u32string_view characters) {
  std::string text;
  for (char32_t c : characters) AppendCharacter(text, c);
  return text;
}
