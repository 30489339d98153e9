#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "framework/io/SecureByteArray.h"

/// A text that never stands in memory as it is: names, addresses, receipts. Used like a value, from any thread.
/// Positions and lengths count UTF-16 units.
class SecureString {
 public:
  SecureString() = default;
  SecureString(const std::convertible_to<std::string_view> auto& plain) { Set(plain); }
  SecureString& Set(std::string_view plain);

  std::string Get() const;
  operator std::string() const { return Get(); }

  int Length() const;
  char16_t CharAt(int index) const;
  bool Equals(std::string_view text) const { return Get() == text; }
  bool StartsWith(std::string_view prefix) const { return Get().starts_with(prefix); }
  bool StartsWith(std::string_view prefix, int offset) const;
  bool EndsWith(std::string_view suffix) const { return Get().ends_with(suffix); }
  /// -1 when there is none.
  int IndexOf(char16_t unit, int fromIndex = 0) const;
  int IndexOf(std::string_view text) const;
  int LastIndexOf(char16_t unit) const;

  // These leave the holder as it is.
  SecureString Substring(int beginIndex, int length) const;
  SecureString SubstringJ(int beginIndex, int endIndex) const;
  SecureString SubstringJ(int beginIndex) const;
  SecureString Replace(std::string_view from, std::string_view to) const;
  SecureString ToLowerCase() const;
  SecureString ToUpperCase() const;

  friend SecureString operator+(const SecureString& a, const SecureString& b) { return a.Get() + b.Get(); }
  friend bool operator==(const SecureString& a, const SecureString& b) { return a.Get() == b.Get(); }
  friend auto operator<=>(const SecureString& a, const SecureString& b) { return a.Get() <=> b.Get(); }

 private:
  SecureByteArray value_;
};
