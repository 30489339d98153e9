/*
 * Recognises the tags of marked-up text, reads their values and rewrites whole texts around them,
 * without state between calls. TagAt tells what begins at one position; the value that it returns
 * is a view into the caller's text, ready for ReadNumber, ReadColor or Fields. Remove has a test
 * of its own, IsOneOf, which doesn't consult TAG, so a new tag has to be considered in both
 * places. Unreadable input raises no error: numbers become 0 and unknown tags stay ordinary text.
 */
#include "framework/graphics/text/Markup.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>

#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace Markup {
namespace {

/// UTF-16 units from "<" to ">".
constexpr int LONGEST_TAG = 32;

struct TagEntry {
  std::string_view start;  // the whole tag, or up to its "="
  Kind kind;
};
// TagAt takes the first entry that the tag starts with, and case counts. An entry that ends in "="
// leaves the rest as the value; the others include their ">" and so match nothing but the whole
// tag.
constexpr TagEntry TAG[] = {
    {"<co=", Kind::Color},     {"</co>", Kind::Color},    {"<si=", Kind::Size},     {"</si>", Kind::Size},
    {"<st=", Kind::Style},     {"</st>", Kind::Style},    {"<bl=", Kind::Blink},    {"</bl>", Kind::Blink},
    {"<po=", Kind::Position},  {"<pic=", Kind::Picture},  {"<bo=", Kind::Border},   {"</bo>", Kind::Border},
    {"<btn=", Kind::Button},   {"<ff>", Kind::PageBreak}, {"<kr=", Kind::Particle}, {"<em>", Kind::Emphasis},
    {"</em>", Kind::Emphasis}, {"<ruby=", Kind::Ruby},    {"</ruby>", Kind::Ruby}};

/// After a final consonant, and otherwise.
constexpr std::string_view PARTICLES[][2] = {{"은", "는"}, {"이", "가"}, {"을", "를"}, {"으로", "로"}, {"과", "와"}};

// The whole trimmed value has to be a number that fits: "12px" gives 0, not 12, and so does an
// overflow.
template <class Number>
Number Read(std::string_view value, int radix) {
  value = StringUtil::Trim(value);
  // from_chars accepts a minus sign but no plus sign.
  if (radix == 10 && value.starts_with('+')) value.remove_prefix(1);
  Number number = 0;
  const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number, radix);
  return error == std::errc() && end == value.data() + value.size() ? number : 0;
}

bool HasFinalConsonant(char32_t character) {
  constexpr char32_t firstSyllable = 0xAC00, lastSyllable = 0xD7A3, finals = 28;
  // Hangul syllables come in runs of 28, and the first of each run has no final: 0xAC00 gives
  // remainder 0, so false, and 0xAC01 gives 1, so true.
  if (character >= firstSyllable && character <= lastSyllable) return (character - firstSyllable) % finals != 0;
  // The Korean names of 2, 4, 5 and 9 end in a vowel. Whatever else is no syllable, even 0, counts
  // as ending in a consonant.
  return std::u32string_view(U"2459").find(character) == std::u32string_view::npos;
}

/// Letters, digits and the `signs`; at least one.
bool IsPlainValue(std::string_view value, std::string_view signs) {
  return !value.empty() && std::ranges::all_of(value, [signs](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || signs.find(c) != signs.npos;
  });
}

/// `tag`: what stands between "<" and ">".
bool IsOneOf(Tags tags, std::string_view tag) {
  if (tags == Tags::Position) return tag == "/po" || (tag.starts_with("po=") && IsPlainValue(tag.substr(3), ""));
  if (tags == Tags::Color) return tag == "/co" || (tag.starts_with("co=") && IsPlainValue(tag.substr(3), ","));
  constexpr std::array<std::string_view, 8> names = {"co", "si", "st", "bl", "po", "pic", "bo", "br"};
  // One leading "/" is dropped, so "/co", "co" and "co=1,2,3" all pass, while "co=" fails for want
  // of a value.
  if (tag.starts_with('/')) tag.remove_prefix(1);
  const std::size_t equals = tag.find('=');
  return std::ranges::find(names, tag.substr(0, equals)) != names.end() &&
         (equals == tag.npos || IsPlainValue(tag.substr(equals + 1), "-+,"));
}

}  // namespace

Tag TagAt(std::string_view text, std::size_t position) {
  if (text[position] != '<') return {};
  const std::size_t end = text.find('>', position);
  if (end == text.npos) return {};
  const std::string_view tag = text.substr(position, end + 1 - position);
  if (StringEx::Length(tag) - 1 > LONGEST_TAG) return {.kind = Kind::TooLong, .length = 1};
  for (const auto& [start, kind] : TAG) {
    if (!tag.starts_with(start)) continue;
    const std::string_view value = start.ends_with('=') ? tag.substr(start.size(), tag.size() - start.size() - 1) : "";
    return {kind, start[1] == '/', value, tag.size()};
  }
  return {};
}

int ReadNumber(std::string_view value) { return Read<int>(value, 10); }

int ReadColor(std::string_view value) {
  constexpr std::uint32_t opaque = 0xFF000000;
  std::uint32_t rgb = Read<std::uint32_t>(value, 16);
  if (value.find(',') != value.npos) {
    // The comma has made the hexadecimal reading fail and leave 0, so the components fill the low
    // 24 bits: "255,128,0" becomes 0xFF8000. Missing ones count as 0, those past the third are
    // dropped, and 256 wraps to 0.
    Array<std::string> components = Fields(value, ',');
    components.resize(3);
    for (const std::string& component : components) rgb = rgb << 8 | (ReadNumber(component) & 0xFF);
  }
  return static_cast<int>(rgb | opaque);
}

Array<std::string> Fields(std::string_view value, char separator) {
  Array<std::string> fields(1);
  for (const char c : value) {
    if (c == separator) {
      fields.emplace_back();
    } else {
      fields.back() += c;
    }
  }
  return fields;
}

std::string_view KoreanParticle(int kind, char32_t before) {
  if (kind < 0 || kind >= std::ssize(PARTICLES)) return {};
  return PARTICLES[kind][HasFinalConsonant(before) ? 0 : 1];
}

std::string IsolatePageBreaks(std::string_view text) {
  const std::string source = StringUtil::Replace(text, "<FF>", "<ff>");
  if (source.find("<ff>") == source.npos) return source;
  const Array<std::string> pages = StringUtil::Split(source, "<ff>", false, true, false);
  std::string joined;
  for (int i = 0; i < pages.Length(); ++i) {
    const std::string page = StringEx::ToLowerCase(pages[i]);
    // "a<ff>b" becomes "a<br><ff><br>b". A line break that is already there, as a newline or as
    // "<br>" in either case, is not doubled.
    if (i > 0) joined += page.starts_with("<br>") || page.starts_with('\n') ? "<ff>" : "<ff><br>";
    joined += pages[i];
    if (i + 1 < pages.Length() && !page.ends_with("<br>") && !page.ends_with('\n')) joined += "<br>";
  }
  return joined;
}

void Remove(Tags tags, std::string_view text, std::string& plain) {
  plain.clear();
  for (std::size_t position = 0; position < text.size(); ++position) {
    const std::size_t end = text[position] == '<' ? text.find('>', position) : text.npos;
    if (end != text.npos && IsOneOf(tags, text.substr(position + 1, end - position - 1))) {
      position = end;
    } else {
      // A "<" that opens no such tag is copied alone, so the scan still finds one behind it:
      // "a<b<co=FF0000>" gives "a<b".
      plain += text[position];
    }
  }
}

}  // namespace Markup
