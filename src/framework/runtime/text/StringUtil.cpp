/*
 * Splits, fills, pads and decodes UTF-8 text. Every way of splitting ends in the five-parameter
 * Split, which hands pieces to Escape and Trim. The tabbed Replace cuts its arguments, has the
 * host translate them and puts each in with the plain Replace. The one shared state is
 * SanSanRemove, read anew for each argument.
 */
#include "framework/runtime/text/StringUtil.h"

#include <algorithm>
#include <utility>

#include "base/Text.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/NumberText.h"

bool StringUtil::SanSanRemove = false;

namespace {

/// Whether the text ends in an odd number of backslashes: the last one escapes what follows.
bool EndsInEscape(std::string_view text) {
  // Two backslashes are one escaped backslash, so only an odd run leaves an escape open. Text of
  // nothing but backslashes counts with its whole length.
  const std::size_t last = text.find_last_not_of('\\');
  const std::size_t count = last == std::string_view::npos ? text.size() : text.size() - last - 1;
  return count % 2 == 1;
}

/// A doubled honorific and what one of them leaves.
constexpr std::pair<std::string_view, std::string_view> DOUBLED_SAN[] = {{"さんさん", "さん"},
                                                                         {"さん</co>さん", "さん</co>"}};

bool HasDoubledSan(std::string_view text) {
  return std::ranges::any_of(DOUBLED_SAN,
                             [&](const auto& san) { return text.find(san.first) != std::string_view::npos; });
}

/// Fills in one argument; with a doubled "さん" that neither text had by itself, one of them goes.
std::string FillWithoutDoubledSan(const std::string& text, const std::string& place, const std::string& argument) {
  std::string filled = StringUtil::Replace(text, place, argument);
  // A doubling that was there before the filling stays. Otherwise the filling made it: "<0>さん"
  // with "Aさん" gives "Aさんさん", which becomes "Aさん".
  if (HasDoubledSan(text) || HasDoubledSan(argument)) return filled;
  for (const auto& [doubled, single] : DOUBLED_SAN) filled = StringUtil::Replace(filled, doubled, single);
  return filled;
}

}  // namespace

std::string_view StringUtil::Trim(std::string_view text) {
  // Without the cast, bytes from 0x80 up would be negative where char is signed, and Trim would
  // eat into Japanese characters.
  const auto isBlank = [](char c) { return static_cast<unsigned char>(c) <= ' '; };
  while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
  while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
  return text;
}

Array<std::string> StringUtil::Split(std::string_view text, std::string_view separator, bool trim,
                                     bool excludeZeroLength, bool escape) {
  Array<std::string> pieces;
  if (text.empty()) return pieces;
  const auto add = [&](std::string piece) {
    // Escape runs before the trimming, so a "\t" at the end of a piece becomes a tab and is then
    // cut off. The emptiness test comes last and sees what is left.
    if (escape) piece = Escape(piece);
    if (trim) piece = Trim(piece);
    if (!excludeZeroLength || !piece.empty()) pieces.push_back(std::move(piece));
  };
  std::string carried;
  std::size_t start = 0;
  // An empty separator would be found at the same place forever; without the loop the whole text
  // is one piece.
  while (!separator.empty()) {
    const std::size_t end = text.find(separator, start);
    if (end == std::string_view::npos) break;
    const std::string_view part = text.substr(start, end - start);
    start = end + separator.size();
    if (escape && EndsInEscape(part)) {
      // An escaped separator loses its backslash and the piece goes on: "a\,b,c" with "," carries
      // "a," and yields "a,b" and "c".
      carried.append(part.substr(0, part.size() - 1)).append(separator);
      continue;
    }
    add(std::exchange(carried, {}).append(part));
  }
  // The rest is a piece even when empty: "a," gives "a" and an empty one.
  add(carried.append(text.substr(start)));
  return pieces;
}

Array<std::string> StringUtil::Split(std::string_view text, std::string_view separator, bool zeroSkip) {
  return Split(text, separator, true, zeroSkip, false);
}

Array<int> StringUtil::SplitIntegers(std::string_view text, std::string_view separator) {
  Array<int> numbers;
  // Empty pieces are skipped, so "1,,2" gives two numbers.
  for (const std::string& piece : Split(text, separator, true)) numbers.push_back(JInteger::ParseInt(piece));
  return numbers;
}

Array<std::string> StringUtil::LoadStringArray(std::span<const std::uint8_t> content, bool zeroSkip) {
  return Split(JString::New(content), "\n", false, zeroSkip, false);
}

std::string StringUtil::Escape(std::string_view text) {
  std::string resolved;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\\') {
      resolved += text[i];
      continue;
    }
    if (++i == text.size()) break;
    // An unknown escape matches none of the three tests and is dropped. The loop below them also
    // skips its continuation bytes, or a torn character would stay.
    if (text[i] == 't') resolved += '\t';
    if (text[i] == 'n') resolved += '\n';
    if (text[i] == '\\') resolved += '\\';
    while (i + 1 < text.size() && (text[i + 1] & 0xC0) == 0x80) ++i;  // the rest of a longer character
  }
  return resolved;
}

std::string StringUtil::Replace(std::string_view text, std::string_view from, std::string_view to) {
  std::string replaced(text);
  if (from.empty()) return replaced;
  // Searching on behind the inserted text lets "a" become "aa" without looping forever.
  for (std::size_t at = replaced.find(from); at != std::string::npos; at = replaced.find(from, at + to.size())) {
    replaced.replace(at, from.size(), to);
  }
  return replaced;
}

std::string StringUtil::Replace(std::string_view text, std::string_view arguments) {
  std::string filled(text);
  // Cut keeps empty arguments, so the ones behind them keep their numbers.
  const Array<std::string> pieces = Cut(arguments, "\t");
  for (int i = 0; i < pieces.Length(); ++i) {
    const std::string argument = Host::Get().TranslateText(pieces[i], false);
    const std::string place = "<" + std::to_string(i) + ">";
    filled = SanSanRemove ? FillWithoutDoubledSan(filled, place, argument) : Replace(filled, place, argument);
  }
  return filled;
}

std::string StringUtil::FormatString(std::string_view text, int length, char32_t padding, bool left) {
  std::string unit, fill;
  AppendCharacter(unit, padding);
  // "7" at width 3 lacks 2 bytes and becomes "007" with '0'. Padding is added in whole characters,
  // so one of 3 bytes can overshoot the width.
  const int missing = length - static_cast<int>(text.size());
  while (static_cast<int>(fill.size()) < missing) fill += unit;
  return left ? std::string(text) + fill : fill + std::string(text);
}

std::string StringUtil::FormatString(std::int64_t value, int length, char32_t padding, bool left) {
  return FormatString(std::to_string(value), length, padding, left);
}

std::string StringUtil::Format(std::int64_t value, int length, char32_t padding, bool left) {
  return FormatString(value, length, padding, left);
}

std::string StringUtil::ToWideString(std::string_view text) {
  std::u32string characters = ToUtf32(text);
  for (char32_t& c : characters) {
    if (c > ' ' && c <= '~') c += 0xFEE0;
  }
  return ToUtf8(characters);
}

std::string_view StringUtil::GetCode(std::span<const std::uint8_t> bytes) {
  if (IsUtf8({reinterpret_cast<const char*>(bytes.data()), bytes.size()})) return "UTF-8";
  try {
    // Decoded only to see whether it throws; GetString decodes again for the text.
    JString::New(bytes, "Shift_JIS");
    return "Shift_JIS";
  } catch (const IndexOutOfRangeException&) {
    return "UTF-8";
  }
}

std::string StringUtil::GetString(std::span<const std::uint8_t> bytes) { return JString::New(bytes, GetCode(bytes)); }
