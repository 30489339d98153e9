#include "framework/io/masked/SecureString.h"

#include <algorithm>

#include "base/Text.h"
#include "framework/io/streams/Subspan.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

using Units = std::u16string_view;
using Limit = SecureString::Limit;

Units OrWhiteSpace(Units units) { return units.empty() ? StringEx::WHITE_SPACE : units; }

Units Region(Units units, int offset, int length) {
  const std::span region = Subspan(units, offset, length);
  return {region.data(), region.size()};
}

/// Lets `find` look at the units from `fromIndex` on.
template <class Find>
int SearchForward(Units units, int fromIndex, Limit count, Find find) {
  const std::size_t found = find(Region(units, fromIndex, count.value_or(static_cast<int>(units.size()) - fromIndex)));
  return found == Units::npos ? -1 : fromIndex + static_cast<int>(found);
}

/// Lets `find` look at the units up to and including `fromIndex`.
template <class Find>
int SearchBackward(Units units, Limit fromIndex, Limit count, Find find) {
  if (units.empty()) return -1;
  const int end = fromIndex ? *fromIndex + 1 : static_cast<int>(units.size());
  const int length = count.value_or(end);
  return SearchForward(units, end - length, length, find);
}

}  // namespace

SecureString::SecureString(Units units, int offset, int count) : SecureString(Region(units, offset, count)) {}

SecureString::SecureString(std::span<const std::uint8_t> bytes, std::string_view encoding)
    : SecureString(JString::New(bytes, encoding)) {}

SecureString::SecureString(std::span<const std::uint8_t> bytes, int offset, int count, std::string_view encoding)
    : SecureString(JString::New(bytes, offset, count, encoding)) {}

void SecureString::SetValue(std::string_view plain) { value_.Set(ToUtf16(plain)); }

std::string SecureString::Get() const { return ToUtf8(ToCharArray()); }

std::optional<std::string> SecureString::ToString(const std::optional<SecureString>& text) {
  return text ? std::optional(text->Get()) : std::nullopt;
}

Bytes SecureString::GetBytes(std::string_view encoding) const { return StringEx::GetBytes(Get(), encoding); }

std::u16string SecureString::ToCharArray() const {
  const ::Array<char16_t> units = value_.Get();
  return {units.begin(), units.end()};
}

std::u16string SecureString::ToCharArray(int startIndex, int length) const {
  return std::u16string(Region(ToCharArray(), startIndex, length));
}

void SecureString::GetChars(int srcBegin, int srcEnd, std::span<char16_t> dst, int dstBegin) const {
  if (srcBegin < srcEnd) CopyTo(srcBegin, dst, dstBegin, srcEnd - srcBegin);
}

void SecureString::CopyTo(int sourceIndex, std::span<char16_t> destination, int destinationIndex, int count) const {
  for (char16_t& unit : Subspan(destination, destinationIndex, count)) unit = CharAt(sourceIndex++);
}

bool SecureString::EqualsIgnoreCase(std::string_view text) const { return StringEx::EqualsIgnoreCase(Get(), text); }

bool SecureString::StartsWith(std::string_view prefix, int offset) const {
  return StringEx::StartsWith(Get(), prefix, offset);
}

bool SecureString::RegionMatches(bool ignoreCase, int offset, std::string_view other, int otherOffset,
                                 int length) const {
  const SecureString ours(ToCharArray(), offset, length), theirs(ToUtf16(other), otherOffset, length);
  return ignoreCase ? ours.EqualsIgnoreCase(theirs.Get()) : ours == theirs;
}

int SecureString::IndexOf(char16_t unit, int fromIndex, Limit count) const {
  return IndexOfAny(Units(&unit, 1), fromIndex, count);
}

int SecureString::IndexOf(std::string_view text, int fromIndex, Limit count) const {
  return SearchForward(ToCharArray(), fromIndex, count, [&](Units units) { return units.find(ToUtf16(text)); });
}

int SecureString::IndexOfAny(Units anyOf, int fromIndex, Limit count) const {
  return SearchForward(ToCharArray(), fromIndex, count, [&](Units units) { return units.find_first_of(anyOf); });
}

int SecureString::LastIndexOf(char16_t unit, Limit fromIndex, Limit count) const {
  return LastIndexOfAny(Units(&unit, 1), fromIndex, count);
}

int SecureString::LastIndexOf(std::string_view text, Limit fromIndex, Limit count) const {
  return SearchBackward(ToCharArray(), fromIndex, count, [&](Units units) { return units.rfind(ToUtf16(text)); });
}

int SecureString::LastIndexOfAny(Units anyOf, Limit fromIndex, Limit count) const {
  return SearchBackward(ToCharArray(), fromIndex, count, [&](Units units) { return units.find_last_of(anyOf); });
}

SecureString SecureString::SubstringJ(int beginIndex, int endIndex) const {
  return StringEx::SubstringJ(Get(), beginIndex, endIndex);
}

SecureString SecureString::Remove(int startIndex, int count) const {
  if (count < 0) throw ArgumentOutOfRangeException("count " + std::to_string(count));
  return Remove(startIndex) + Substring(startIndex + count);
}

SecureString SecureString::Replace(char16_t from, char16_t to) const {
  std::u16string units = ToCharArray();
  std::ranges::replace(units, from, to);
  return SecureString(units);
}

SecureString SecureString::Replace(std::string_view from, std::string_view to) const {
  return StringUtil::Replace(Get(), from, to);
}

SecureString SecureString::Padding(int totalWidth, char16_t padding) const {
  if (totalWidth < 0) throw ArgumentOutOfRangeException("width " + std::to_string(totalWidth));
  return SecureString(padding, std::max(totalWidth - Length(), 0));
}

SecureString SecureString::ToLowerCase() const { return StringEx::ToLowerCase(Get()); }

SecureString SecureString::ToUpperCase() const { return StringEx::ToUpperCase(Get()); }

SecureString SecureString::TrimStart(Units units) const {
  std::u16string text = ToCharArray();
  return SecureString(text.erase(0, text.find_first_not_of(OrWhiteSpace(units))));
}

SecureString SecureString::TrimEnd(Units units) const {
  std::u16string text = ToCharArray();
  return SecureString(text.erase(text.find_last_not_of(OrWhiteSpace(units)) + 1));
}

::Array<SecureString> SecureString::Split(Units separators, Limit count, bool dropEmpty) const {
  if (count && *count < 0) throw ArgumentOutOfRangeException("count " + std::to_string(*count));
  const std::u16string text = ToCharArray();
  ::Array<SecureString> pieces;
  for (std::size_t start = 0; start <= text.size() && pieces.Length() != count;) {
    const std::size_t end = std::min(text.find_first_of(OrWhiteSpace(separators), start), text.size());
    const bool isLast = pieces.Length() + 1 == count;
    if (end > start || !dropEmpty) pieces.emplace_back(Units(text).substr(start, isLast ? Units::npos : end - start));
    start = end + 1;
  }
  return pieces;
}
