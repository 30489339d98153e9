/*
 * Offers text operations with indexes in UTF-16 units on texts that are stored as UTF-8. The
 * methods that index or map convert the whole text on each call, so a loop over CharAt costs
 * quadratic time. Indexes are checked against the converted length, and cut or mapped results are
 * converted back.
 */
#include "framework/runtime/text/StringEx.h"

#include <algorithm>

#include "base/Text.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/NumberText.h"

namespace {

// The limit itself passes, as an end index may stand behind the last unit; CharAt excludes that
// case on its own.
void CheckIndex(int index, std::size_t limit) {
  if (index >= 0 && static_cast<std::size_t>(index) <= limit) return;
  throw IndexOutOfRangeException("index " + std::to_string(index) + " of a text of " + std::to_string(limit));
}

std::string Map(std::string_view text, char16_t (*map)(char16_t)) {
  std::u16string units = ToUtf16(text);
  std::ranges::transform(units, units.begin(), map);
  return ToUtf8(units);
}

/// The same place, but in front of the surrogate pair that it would cut.
std::size_t WholeCharacter(std::u16string_view units, std::size_t index) {
  // Tests for a low surrogate at the index with a high one before it.
  const bool inside =
      index > 0 && index < units.size() && (units[index] & 0xFC00) == 0xDC00 && (units[index - 1] & 0xFC00) == 0xD800;
  return inside ? index - 1 : index;
}

int Found(std::size_t index) { return index == std::u16string::npos ? -1 : static_cast<int>(index); }

}  // namespace

int StringEx::Length(std::string_view text) { return static_cast<int>(ToUtf16(text).size()); }

char16_t StringEx::CharAt(std::string_view text, int index) {
  const std::u16string units = ToUtf16(text);
  CheckIndex(index, units.size());
  if (static_cast<std::size_t>(index) == units.size()) throw IndexOutOfRangeException("behind the last character");
  return units[index];
}

std::string StringEx::SubstringJ(std::string_view text, int beginIndex, int endIndex) {
  const std::u16string units = ToUtf16(text);
  // The end goes first: it is the limit for the beginning, and a negative one would turn into a
  // huge limit in the cast.
  CheckIndex(endIndex, units.size());
  CheckIndex(beginIndex, static_cast<std::size_t>(endIndex));
  // Both ends move by the same rule, so adjacent parts neither lose nor repeat a character. With a
  // pair at units 1 and 2, the part 0 to 2 ends before the pair and the part from 2 on begins with
  // it.
  const std::size_t begin = WholeCharacter(units, beginIndex), end = WholeCharacter(units, endIndex);
  return ToUtf8(std::u16string_view(units).substr(begin, end - begin));
}

std::string StringEx::SubstringJ(std::string_view text, int beginIndex) {
  return SubstringJ(text, beginIndex, Length(text));
}

int StringEx::IndexOf(std::string_view text, char16_t unit, int fromIndex) {
  const std::u16string units = ToUtf16(text);
  CheckIndex(fromIndex, units.size());
  return Found(units.find(unit, fromIndex));
}

int StringEx::LastIndexOf(std::string_view text, char16_t unit) { return Found(ToUtf16(text).rfind(unit)); }

int StringEx::LastIndexOf(std::string_view text, char16_t unit, int fromIndex) {
  const std::u16string units = ToUtf16(text);
  // Must come before the check, because size() - 1 would wrap around for an empty text.
  if (units.empty()) return -1;
  CheckIndex(fromIndex, units.size() - 1);
  return Found(units.rfind(unit, fromIndex));
}

bool StringEx::StartsWith(std::string_view text, std::string_view prefix, int offset) {
  // An empty prefix matches at any offset, even a negative one.
  if (prefix.empty()) return true;
  if (offset < 0) throw IndexOutOfRangeException("offset " + std::to_string(offset));
  const std::u16string units = ToUtf16(text);
  // An offset at or behind the end gives false; testing it first also keeps substr from throwing.
  return static_cast<std::size_t>(offset) < units.size() &&
         std::u16string_view(units).substr(offset).starts_with(ToUtf16(prefix));
}

bool StringEx::EqualsIgnoreCase(std::string_view text, std::string_view other) {
  // Going up and then down joins letters that share a capital: both Greek small sigmas become the
  // same one.
  return ToLowerCase(ToUpperCase(text)) == ToLowerCase(ToUpperCase(other));
}

std::string StringEx::ToLowerCase(std::string_view text) { return Map(text, JCharacter::ToLowerCase); }

std::string StringEx::ToUpperCase(std::string_view text) { return Map(text, JCharacter::ToUpperCase); }

Bytes StringEx::GetBytes(std::string_view text, std::string_view encoding) { return JString::Encode(text, encoding); }
