#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "framework/io/masked/MaskedArray.h"
#include "framework/io/streams/HolderArrays.h"
#include "framework/runtime/text/JString.h"

/// A text that is masked in memory: names, addresses, receipts. Used like a value, from any thread. Positions and
/// lengths count UTF-16 units and throw outside the text; comparisons go unit by unit.
class SecureString : public HolderArrays<SecureString, std::string> {
 public:
  SecureString() = default;
  SecureString(const std::convertible_to<std::string_view> auto& plain) { SetValue(plain); }
  explicit SecureString(std::u16string_view units) { value_.Set(units); }
  SecureString(std::u16string_view units, int offset, int count);
  SecureString(char16_t unit, int count) : value_(::Array<char16_t>(count, unit)) {}
  /// Decoded as JString::New does.
  explicit SecureString(std::span<const std::uint8_t> bytes, std::string_view encoding = "UTF-8");
  SecureString(std::span<const std::uint8_t> bytes, int offset, int count, std::string_view encoding = "UTF-8");

  /// Of whatever a constructor takes, of a number or of a truth value. None gives none.
  template <class T>
  static SecureString ValueOf(const T& value);
  template <class T>
  static std::optional<SecureString> ValueOf(const std::optional<T>& value);
  static SecureString ValueOf(std::u16string_view units, int offset, int count) { return {units, offset, count}; }

  SecureString& Set(const SecureString& text) { return *this = text; }
  void SetValue(std::string_view plain);

  // In the clear
  std::string Get() const;
  operator std::string() const { return Get(); }
  std::string Value() const { return Get(); }
  std::string ToString() const { return Get(); }
  static std::optional<std::string> ToString(const std::optional<SecureString>& text);
  /// Encoded as StringEx::GetBytes does.
  Bytes GetBytes(std::string_view encoding = "UTF-8") const;
  int Length() const { return value_.Length(); }
  char16_t CharAt(int index) const { return value_[index]; }
  char16_t operator[](int index) const { return value_[index]; }
  std::u16string ToCharArray() const;
  std::u16string ToCharArray(int startIndex, int length) const;
  void GetChars(int srcBegin, int srcEnd, std::span<char16_t> dst, int dstBegin) const;
  void CopyTo(int sourceIndex, std::span<char16_t> destination, int destinationIndex, int count) const;

  // Comparing
  friend bool operator==(const SecureString& a, const SecureString& b) { return a.ToCharArray() == b.ToCharArray(); }
  friend auto operator<=>(const SecureString& a, const SecureString& b) { return a.ToCharArray() <=> b.ToCharArray(); }
  bool Equals(const SecureString& text) const { return *this == text; }
  bool EqualsIgnoreCase(std::string_view text) const;
  bool StartsWith(std::string_view prefix, int offset = 0) const;
  bool EndsWith(std::string_view suffix) const { return Get().ends_with(suffix); }
  bool Contains(std::string_view text) const { return IndexOf(text) >= 0; }
  bool RegionMatches(bool ignoreCase, int offset, std::string_view other, int otherOffset, int length) const;

  // Searching: -1 when there is none. The Last ones go backwards from `fromIndex`. `count` limits the units looked at.
  using Limit = std::optional<int>;
  int IndexOf(char16_t unit, int fromIndex = 0, Limit count = {}) const;
  int IndexOf(std::string_view text, int fromIndex = 0, Limit count = {}) const;
  int IndexOfAny(std::u16string_view anyOf, int fromIndex = 0, Limit count = {}) const;
  int LastIndexOf(char16_t unit, Limit fromIndex = {}, Limit count = {}) const;
  int LastIndexOf(std::string_view text, Limit fromIndex = {}, Limit count = {}) const;
  int LastIndexOfAny(std::u16string_view anyOf, Limit fromIndex = {}, Limit count = {}) const;

  // New texts: the holder stays as it is. A cut inside a surrogate pair moves in front of it.
  friend SecureString operator+(const SecureString& a, const SecureString& b) { return a.Concat(b); }
  SecureString Concat(const SecureString& text) const { return SecureString(ToCharArray() + text.ToCharArray()); }
  SecureString Substring(int beginIndex) const { return SubstringJ(beginIndex); }
  SecureString Substring(int beginIndex, int length) const { return SubstringJ(beginIndex, beginIndex + length); }
  SecureString SubstringJ(int beginIndex) const { return SubstringJ(beginIndex, Length()); }
  SecureString SubstringJ(int beginIndex, int endIndex) const;
  SecureString Insert(int index, std::string_view text) const { return Remove(index) + text + Substring(index); }
  SecureString Remove(int startIndex) const { return SubstringJ(0, startIndex); }
  SecureString Remove(int startIndex, int count) const;
  SecureString Replace(char16_t from, char16_t to) const;
  SecureString Replace(std::string_view from, std::string_view to) const;
  SecureString PadLeft(int totalWidth, char16_t padding = ' ') const { return Padding(totalWidth, padding) + *this; }
  SecureString PadRight(int totalWidth, char16_t padding = ' ') const { return *this + Padding(totalWidth, padding); }
  SecureString ToLowerCase() const;
  SecureString ToUpperCase() const;
  SecureString ToLower() const { return ToLowerCase(); }
  SecureString ToUpper() const { return ToUpperCase(); }

  // Without units, these take white space.
  SecureString Trim(std::u16string_view units = {}) const { return TrimStart(units).TrimEnd(units); }
  SecureString TrimStart(std::u16string_view units = {}) const;
  SecureString TrimEnd(std::u16string_view units = {}) const;
  /// Into `count` pieces at most, of which the last one holds the rest.
  ::Array<SecureString> Split(std::u16string_view separators = {}, Limit count = {}, bool dropEmpty = false) const;

 private:
  SecureString Padding(int totalWidth, char16_t padding) const;

  MaskedArray<char16_t> value_;
};

template <class T>
SecureString SecureString::ValueOf(const T& value) {
  if constexpr (std::is_arithmetic_v<T>) {
    return JString::ValueOf(value);
  } else {
    return SecureString(value);
  }
}

template <class T>
std::optional<SecureString> SecureString::ValueOf(const std::optional<T>& value) {
  return value ? std::optional(ValueOf(*value)) : std::nullopt;
}
