#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

/// Texts made from bytes and values. Malformed UTF-8 reads as U+FFFD.
class JString {
 public:
  /// UTF-8; a mark at the front is skipped.
  static std::string New(std::span<const std::uint8_t> bytes);
  /// The same in the encoding "UTF-8" or "Shift_JIS", in any case. Throws ArgumentException for others.
  static std::string New(std::span<const std::uint8_t> bytes, std::string_view encoding);
  /// A part of the bytes, where a mark is a character like others.
  static std::string New(std::span<const std::uint8_t> bytes, int offset, int length,
                         std::string_view encoding = "UTF-8");

  /// Shift_JIS as Windows writes it. Codes without a character read as U+0000; a text that ends inside a character
  /// throws IndexOutOfRangeException.
  static std::string GetSJIS(std::span<const std::uint8_t> bytes);
  static char16_t GetUnicode(std::uint16_t sjis);

  /// "True" or "False".
  static std::string ValueOf(std::same_as<bool> auto value) { return value ? "True" : "False"; }
  static std::string ValueOf(std::same_as<char16_t> auto unit) { return OneUnit(unit); }
  static std::string ValueOf(int value) { return std::to_string(value); }
  static std::string ValueOf(std::int64_t value) { return std::to_string(value); }
  /// The shortest text that reads back as the same number.
  static std::string ValueOf(float value);
  static std::string ValueOf(double value);

 private:
  static std::string OneUnit(char16_t unit);
};
