/*
 * Searches wide strings with one element per character: pattern, text and replacement pass through
 * ToUtf32 on the way in, results through ToUtf8 on the way out, so "." takes a whole character.
 */
#include "base/Regex.h"

#include <regex>

#include "base/Text.h"

namespace {

std::wstring ToWide(std::string_view text) {
  const std::u32string characters = ToUtf32(text);
  return {characters.begin(), characters.end()};
}

std::string FromWide(const std::wstring& text) { return ToUtf8(std::u32string(text.begin(), text.end())); }

}  // namespace

struct Regex::Expression : std::wregex {
  using std::wregex::wregex;
};

Regex::Regex(std::string_view pattern) : expression_(std::make_shared<Expression>(ToWide(pattern))) {}

bool Regex::Finds(std::string_view text) const { return std::regex_search(ToWide(text), *expression_); }

std::string Regex::FirstGroup(std::string_view text) const {
  // Needs a name, since the match keeps iterators into this string. Without a group in the pattern
  // match[1] is unmatched and gives an empty string.
  const std::wstring wide = ToWide(text);
  std::wsmatch match;
  return std::regex_search(wide, match, *expression_) ? FromWide(match[1].str()) : "";
}

std::string Regex::Replace(std::string_view text, std::string_view replacement) const {
  return FromWide(std::regex_replace(ToWide(text), *expression_, ToWide(replacement)));
}
