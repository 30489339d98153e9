/*
 * Turns pack text into rows, rows into the lines of records, and both back into text;
 * GetLanguagePackInfo reads just the header fields in a way of its own. ReadPackRows strips the
 * outer quotes and PackRow::Text puts them back, while doubled quotes inside pass through both.
 * Values given to Text must therefore be doubled already.
 */
#include "framework/language/packs/PackRows.h"

#include <algorithm>

#include "framework/language/Language.h"
#include "framework/language/LanguageText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

bool IsQuoted(std::string_view text) { return text.size() >= 2 && text.starts_with('"') && text.ends_with('"'); }

std::string Unquoted(std::string_view text) {
  return std::string(IsQuoted(text) ? text.substr(1, text.size() - 2) : text);
}

/// The header is read more leniently: blanks may stand around the quotes.
std::string UnquotedField(std::string_view text) {
  // Blanks are trimmed only when quotes appear beneath them; an unquoted value keeps its own.
  return Unquoted(IsQuoted(StringUtil::Trim(text)) ? StringUtil::Trim(text) : text);
}

}  // namespace

namespace lang {

std::optional<int> PackRow::Id() const { return key.starts_with('#') ? TryParseInt(key.substr(1)) : std::nullopt; }

std::string PackRow::Text() const { return (key.empty() ? "" : '"' + key + '"') + ",\"" + value + '"'; }

std::vector<PackRow> ReadPackRows(std::string_view text) {
  std::vector<PackRow> rows;
  for (std::size_t start = 0; start < text.size();) {
    // The first comma ends the key, so a value may hold more of them. The search doesn't stop at a
    // line feed: a line without a comma becomes part of the next row's key, and the error arises
    // when no comma follows at all.
    const std::size_t comma = text.find(',', start);
    if (comma == text.npos) {
      const auto line = std::ranges::count(text.substr(0, start), '\n') + 1;
      throw FormatException("Line " + std::to_string(line) + " of the language pack has no comma.");
    }
    const std::size_t end = std::min(text.find('\n', comma), text.size());
    rows.push_back({Unquoted(text.substr(start, comma - start)), Unquoted(text.substr(comma + 1, end - comma - 1))});
    start = end + 1;
  }
  return rows;
}

std::map<int, Array<std::string>> ReadLangPackRecords(std::string_view text) {
  std::map<int, Array<std::string>> records;
  Array<std::string>* current = nullptr;
  for (const PackRow& row : ReadPackRows(text)) {
    const std::optional<int> id = row.Id();
    // A repeated id adds its lines to the earlier record. Rows before the first id are dropped,
    // which leaves out the header.
    if (id) current = &records[*id];
    if (current && (id || row.key.empty())) current->push_back(row.value);
  }
  return records;
}

std::string RecordKey(int id) { return "#" + StringUtil::FormatString(id, 5, '0'); }

std::string RecordText(int id, const Array<std::string>& lines) {
  std::string text;
  // The key stands in the first row alone. A record without lines yields no text and so vanishes
  // from the pack.
  for (const std::string& line : lines) text += '\n' + PackRow{text.empty() ? RecordKey(id) : "", line}.Text();
  return text;
}

std::string CleanCode(std::string value) {
  std::erase_if(value, [](char c) { return !(c >= 'a' && c <= 'z') && !(c >= 'A' && c <= 'Z') && c != '-'; });
  return value;
}

std::string_view FirstRunOf(std::string_view text, std::string_view characters) {
  // "2.51 - Do not change" with the digits and the dot gives "2.51". The result points into the
  // given text.
  text.remove_prefix(std::min(text.find_first_of(characters), text.size()));
  return text.substr(0, text.find_first_not_of(characters));
}

}  // namespace lang

Language::LanguagePackInfo Language::GetLanguagePackInfo(std::span<const std::uint8_t> data) {
  LanguagePackInfo info;
  for (const std::string& line : StringUtil::Cut(lang::DecodeText(data), "\n")) {
    const std::size_t comma = line.find(',');
    const std::string key = StringEx::ToLowerCase(StringUtil::Trim(UnquotedField(line.substr(0, comma))));
    // The header ends at the first row whose key has no "@".
    if (comma == line.npos || !key.starts_with('@')) break;
    const std::string value = UnquotedField(line.substr(comma + 1));
    const std::string_view number = lang::FirstRunOf(value, "0123456789.");
    if (key == "@title") info.Title = value;
    if (key == "@language") info.Code = lang::CleanCode(value);
    if (key == "@scale") info.Scale = value;
    if (key == "@appli") info.Appli = value;
    if (key == "@version" && !number.empty()) info.Version = number;
    if (key == "@author") info.Author = value;
  }
  // A title found for the code replaces the one that the pack gives.
  if (const std::optional<std::string> title = GetTitle(info.Code.value_or(""))) info.Title = title;
  return info;
}
