/*
 * Turns bytes in UTF-8 or Shift_JIS into UTF-8 texts and back, and formats values. The public
 * methods pick the encoding by name and pass the bytes to the decoders above them. Both directions
 * of Shift_JIS share one table of runs: decoding finds the run by binary search, encoding scans
 * the runs for the character.
 */
#include "framework/runtime/text/JString.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "base/Exceptions.h"

namespace {

// Characters of consecutive codes: units[i] belongs to the code first + i.
struct Run {
  std::uint16_t first;
  std::u16string_view units;
};

// Must ascend by `first`, since GetUnicode searches it by halves.
constexpr Run SJIS_UNICODE[] = {
#include "framework/runtime/text/ShiftJisTable.inc"
};

// The bytes between the two ranges, 0xA0 to 0xDF, stand alone as single-byte codes.
bool IsLeadByte(std::uint8_t byte) { return (byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xFC); }

bool EqualsName(std::string_view name, std::string_view other) {
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
  return std::ranges::equal(name, other, {}, lower, lower);
}

std::span<const std::uint8_t> WithoutMark(std::span<const std::uint8_t> bytes) {
  constexpr std::array<std::uint8_t, 3> MARK = {0xEF, 0xBB, 0xBF};
  const bool marked = bytes.size() >= MARK.size() && std::ranges::equal(bytes.first(MARK.size()), MARK);
  return marked ? bytes.subspan(MARK.size()) : bytes;
}

std::string DecodeUtf8(std::span<const std::uint8_t> bytes) {
  std::string text(bytes.begin(), bytes.end());
  // Valid text is returned as it is; only malformed text takes the way through UTF-32, which puts
  // in the replacement characters.
  return IsUtf8(text) ? text : ToUtf8(ToUtf32(text));
}

std::string DecodeShiftJis(std::span<const std::uint8_t> bytes) {
  std::u16string units;
  units.reserve(bytes.size());
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    std::uint16_t code = bytes[i];
    if (IsLeadByte(bytes[i])) {
      if (++i == bytes.size()) throw IndexOutOfRangeException("Shift_JIS text ends inside a character");
      // The lead byte becomes the high half: 0x82 and 0xA0 make 0x82A0.
      code = static_cast<std::uint16_t>(code << 8 | bytes[i]);
    }
    units += JString::GetUnicode(code);
  }
  return ToUtf8(units);
}

int ShiftJisCode(char32_t character) {
  for (const Run& run : SJIS_UNICODE) {
    // A run holds single UTF-16 units, so a character above U+FFFF matches none and ends as "?".
    // If several codes share a character, the first in the table wins.
    const auto found = std::ranges::find(run.units, character);
    if (found != run.units.end()) return run.first + static_cast<int>(found - run.units.begin());
  }
  return character == 0 ? 0 : '?';
}

Bytes EncodeShiftJis(std::string_view text) {
  Bytes bytes;
  for (const char32_t character : ToUtf32(text)) {
    const int code = ShiftJisCode(character);
    if (code > 0xFF) bytes.push_back(static_cast<std::uint8_t>(code >> 8));
    bytes.push_back(static_cast<std::uint8_t>(code));
  }
  return bytes;
}

/// Else it is UTF-8.
bool IsShiftJis(std::string_view encoding) {
  if (EqualsName(encoding, "UTF-8")) return false;
  if (EqualsName(encoding, "Shift_JIS")) return true;
  throw ArgumentException("unknown encoding " + std::string(encoding));
}

/// A part of bytes or units.
template <class Whole>
Whole Part(Whole whole, int offset, int length) {
  // The signs are checked first, and the sum is formed as size_t, so two large ints can't
  // overflow. Offset 5 with length 0 is still a valid part of 5.
  if (offset < 0 || length < 0 || static_cast<std::size_t>(offset) + length > whole.size()) {
    throw IndexOutOfRangeException(std::to_string(offset) + " + " + std::to_string(length) + " of " +
                                   std::to_string(whole.size()));
  }
  return Whole(whole.data() + offset, static_cast<std::size_t>(length));
}

template <class T>
std::string ShortestText(T value) {
  std::array<char, 32> text;
  // to_chars writes no terminator, so its end pointer limits the text. Large or tiny values may
  // come out with an exponent, such as "1e+20".
  return {text.data(), std::to_chars(text.data(), text.data() + text.size(), value).ptr};
}

}  // namespace

std::string JString::New(std::span<const std::uint8_t> bytes) { return DecodeUtf8(WithoutMark(bytes)); }

std::string JString::New(std::span<const std::uint8_t> bytes, std::string_view encoding) {
  return IsShiftJis(encoding) ? DecodeShiftJis(bytes) : New(bytes);
}

std::string JString::New(std::span<const std::uint8_t> bytes, int offset, int length, std::string_view encoding) {
  // The range is checked before the encoding name, so a bad offset is reported first.
  const auto part = Part(bytes, offset, length);
  return IsShiftJis(encoding) ? DecodeShiftJis(part) : DecodeUtf8(part);
}

Bytes JString::Encode(std::string_view text, std::string_view encoding) {
  if (IsShiftJis(encoding)) return EncodeShiftJis(text);
  return Bytes(text.begin(), text.end());
}

char16_t JString::GetUnicode(std::uint16_t sjis) {
  const auto next = std::ranges::upper_bound(SJIS_UNICODE, sjis, {}, &Run::first);
  if (next == std::begin(SJIS_UNICODE)) return 0;
  // The last run that starts at or before the code is the only one that can hold it; a code past
  // its end falls into a gap and gives U+0000.
  const Run& run = next[-1];
  const std::size_t index = sjis - run.first;
  return index < run.units.size() ? run.units[index] : u'\0';
}

std::string JString::ValueOf(float value) { return ShortestText(value); }

std::string JString::ValueOf(double value) { return ShortestText(value); }

std::string JString::ValueOf(std::u16string_view units, int offset, int count) {
  return ToUtf8(Part(units, offset, count));
}
