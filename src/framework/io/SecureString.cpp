/*
 * Keeps the bytes of a text in a SecureByteArray. Queries and changes work on a plain copy from
 * Get, and a resulting text is masked again in a new holder. Each such call unmasks the whole
 * text, so a loop over CharAt is cheaper on the result of one Get.
 */
#include "framework/io/SecureString.h"

#include "framework/runtime/StringEx.h"
#include "framework/runtime/StringUtil.h"

SecureString& SecureString::Set(std::string_view plain) {
  value_.Set({reinterpret_cast<const std::uint8_t*>(plain.data()), plain.size()});
  return *this;
}

std::string SecureString::Get() const {
  const Bytes plain = value_.Get();
  return {plain.begin(), plain.end()};
}

int SecureString::Length() const { return StringEx::Length(Get()); }

char16_t SecureString::CharAt(int index) const { return StringEx::CharAt(Get(), index); }

bool SecureString::StartsWith(std::string_view prefix, int offset) const {
  return StringEx::StartsWith(Get(), prefix, offset);
}

int SecureString::IndexOf(char16_t unit, int fromIndex) const { return StringEx::IndexOf(Get(), unit, fromIndex); }

int SecureString::IndexOf(std::string_view text) const {
  const std::string plain = Get();
  const std::size_t position = plain.find(text);
  // find counts bytes, callers count UTF-16 units, so the text before the match is measured again.
  // In "éb" the "b" is at byte 2, but the result is 1.
  return position == std::string::npos ? -1 : StringEx::Length(std::string_view(plain).substr(0, position));
}

int SecureString::LastIndexOf(char16_t unit) const { return StringEx::LastIndexOf(Get(), unit); }

SecureString SecureString::Substring(int beginIndex, int length) const {
  // SubstringJ takes an end that is not included: Substring(2, 3) asks for 2 to 5 and gives units
  // 2, 3 and 4.
  return SubstringJ(beginIndex, beginIndex + length);
}

SecureString SecureString::SubstringJ(int beginIndex, int endIndex) const {
  return StringEx::SubstringJ(Get(), beginIndex, endIndex);
}

SecureString SecureString::SubstringJ(int beginIndex) const { return StringEx::SubstringJ(Get(), beginIndex); }

SecureString SecureString::Replace(std::string_view from, std::string_view to) const {
  return StringUtil::Replace(Get(), from, to);
}

SecureString SecureString::ToLowerCase() const { return StringEx::ToLowerCase(Get()); }

SecureString SecureString::ToUpperCase() const { return StringEx::ToUpperCase(Get()); }
