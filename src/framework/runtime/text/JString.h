#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Text.h"

template <class T>
concept NonNumber = !std::is_arithmetic_v<T> && !std::convertible_to<T, std::u16string_view>;

/// Texts made from bytes and values. Malformed UTF-8 reads as U+FFFD.
class JString {
 public:
  static std::string New() { return {}; }
  static std::string New(std::string_view value) { return std::string(value); }
  /// UTF-8; a mark at the front is skipped.
  static std::string New(std::span<const std::uint8_t> bytes);
  /// The same in the encoding "UTF-8" or "Shift_JIS", in any case. Throws ArgumentException for others.
  static std::string New(std::span<const std::uint8_t> bytes, std::string_view encoding);
  /// A part of the bytes, where a mark is a character like others.
  static std::string New(std::span<const std::uint8_t> bytes, int offset, int length,
                         std::string_view encoding = "UTF-8");
  /// The way back. A character that Shift_JIS doesn't have becomes "?".
  static Bytes Encode(std::string_view text, std::string_view encoding);

  /// Shift_JIS as Windows writes it. Codes without a character read as U+0000; a text that ends inside a character
  /// throws IndexOutOfRangeException.
  static std::string GetSJIS(std::span<const std::uint8_t> bytes, int offset, int length) {
    return New(bytes, offset, length, "Shift_JIS");
  }
  static char16_t GetUnicode(std::uint16_t sjis);

  /// "True" or "False".
  static std::string ValueOf(bool value) { return value ? "True" : "False"; }
  static std::string ValueOf(char16_t unit) { return ValueOf(std::u16string_view(&unit, 1)); }
  static std::string ValueOf(std::u16string_view units) { return ToUtf8(units); }
  static std::string ValueOf(std::u16string_view units, int offset, int count);
  static std::string ValueOf(std::integral auto value) { return std::to_string(value); }
  /// The shortest text that reads back as the same number.
  static std::string ValueOf(float value);
  static std::string ValueOf(double value);
  /// A text, an object with ToString, or whatever may hold one of all these: "null" when it doesn't.
  template <NonNumber T>
  static std::string ValueOf(const T& object);
};

template <NonNumber T>
std::string JString::ValueOf(const T& object) {
  if constexpr (std::convertible_to<const T&, std::string_view>) {
    return New(object);
  } else if constexpr (requires { object.ToString(); }) {
    return object.ToString();
  } else {
    return object ? ValueOf(*object) : "null";
  }
}
