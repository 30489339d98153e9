/*
 * Builds the tables that lead from a source text to its translation. Find compares exactly, so
 * OfTexts normalises each source and files its translation under several spellings, while OfLabels
 * only exchanges backslashes for yen signs. Both go through Add, so an earlier row wins over a
 * later one with the same key.
 */
#include "framework/language/TranslationTable.h"

#include <algorithm>
#include <optional>

#include "framework/language/LanguageText.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// With the value of each "<co=...>" rewritten.
std::string RewriteColors(std::string text, std::string (*rewrite)(const std::string& value)) {
  constexpr std::string_view tag = "<co=";
  // The search goes on just behind the start of the tag, which stays in place even when the new
  // value has another length.
  for (std::size_t at = text.find(tag); at != text.npos; at = text.find(tag, at + 1)) {
    const std::size_t begin = at + tag.size(), end = text.find('>', begin);
    if (end != text.npos) text.replace(begin, end - begin, rewrite(text.substr(begin, end - begin)));
  }
  return text;
}

/// "3c64c8" of "3C64C8" and of "60, 100, 200".
std::string ToHexColor(const std::string& value) {
  // Only capitals and digits count as hexadecimal here. "3c64c8" falls through to the channels,
  // has just one of them and comes back as it is, which is right too.
  if (value.find_first_not_of("0123456789ABCDEF") == value.npos) return StringEx::ToLowerCase(value);
  const Array<std::string> channels = StringUtil::Cut(value, ",");
  if (channels.Length() != 3) return value;
  std::string hex;
  for (const std::string& channel : channels) {
    const std::optional<int> level = lang::TryParseInt(channel);
    if (!level || *level < 0) return value;
    hex += StringUtil::FormatString(StringEx::ToLowerCase(JInteger::ToHexString(*level)), 2, '0');
  }
  return hex;
}

/// "60,100,200" of "3c64c8".
std::string ToDecimalColor(const std::string& value) {
  if (value.size() < 6 || value.find_first_not_of("0123456789abcdef") != value.npos) return value;
  // The channels begin at 0, 2 and 4: 3c, 64 and c8 give 60, 100 and 200. Digits behind the sixth
  // are ignored.
  const auto channel = [&](std::size_t at) { return JInteger::ParseInt(value.substr(at, 2), 16); };
  return StringUtil::Join(",", channel(0), channel(2), channel(4));
}

/// Closes the colour, size and style tags that the text leaves open.
std::string AdjustMacroScope(std::string text) {
  std::vector<std::string> open;
  for (std::size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
    const std::string_view rest = std::string_view(text).substr(at);
    for (const std::string name : {"co", "si", "st"}) {
      const std::string close = "</" + name + ">";
      if (rest.starts_with("<" + name + "=")) open.push_back(close);
      const auto last = std::find(open.rbegin(), open.rend(), close);
      // A closing tag takes away the latest open one of its name. next(last).base() is the forward
      // iterator to the element that the reverse iterator points at.
      if (rest.starts_with(close) && last != open.rend()) open.erase(std::next(last).base());
    }
  }
  for (const std::string& close : open) text += close;
  return text;
}

std::string WithYenSigns(const std::string& text) { return StringUtil::Replace(text, "\\", "¥"); }

}  // namespace

TranslationTable TranslationTable::OfTexts(const Array<Row>& rows, bool yen) {
  TranslationTable table;
  for (const Row& row : rows) {
    if (row.Length() < 2) continue;
    std::string source = RewriteColors(yen ? WithYenSigns(row[0]) : row[0], ToHexColor);
    source.erase(0, lang::PositionTagLength(source));
    std::string translation = yen ? WithYenSigns(row[1]) : row[1];
    // Only a translation that loses a position tag gets its open tags closed; others stay as
    // written.
    if (const std::size_t tag = lang::PositionTagLength(translation)) {
      translation = AdjustMacroScope(translation.substr(tag));
    }
    const std::string variant = RewriteColors(AdjustMacroScope(source), ToDecimalColor);
    // "<co=3C64C8>A" is filed as "<co=3c64c8>A" and as "<co=60,100,200>A</co>". Where spellings
    // coincide, Add ignores the repetition.
    for (const std::string& key : {source, variant, StringUtil::Replace(variant, "～", "〜")}) {
      table.Add(key, translation);
    }
  }
  return table;
}

TranslationTable TranslationTable::OfLabels(const Array<Row>& rows) {
  TranslationTable table;
  for (const Row& row : rows) {
    if (row.Length() >= 2) table.Add(WithYenSigns(row[0]), WithYenSigns(row[1]));
  }
  return table;
}

// The pointer leads into the table, so the caller has to keep the table alive while using it.
const std::string* TranslationTable::Find(const std::string& source) const {
  const auto found = rows_.find(source);
  return found == rows_.end() ? nullptr : &found->second;
}
