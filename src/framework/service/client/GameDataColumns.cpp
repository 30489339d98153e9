/*
 * Converts values to and from the service's database form, and rewrites column lists and
 * conditions for its queries. GetColumnType tells the kind of a column from its table and name;
 * ToDBValue, FromDBValue and CorrectTerm act on that answer, so a change there affects stored and
 * searched values alike. Kinds other than text and data, and null values, pass unchanged.
 */
#include "framework/service/client/GameDataColumns.h"

#include <algorithm>

#include "framework/io/codecs/Compressor.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Wire.h"

namespace {

constexpr std::string_view TEXT_COLUMNS[] = {"country", "ins_date", "login", "upload"};
/// In the order in which a term is searched for them.
constexpr std::string_view COMPARISONS[] = {"<=>", "<>", "!=", "="};
constexpr std::uint8_t FLAG_PLAIN = 0, FLAG_COMPRESSED = 1;

/// Up to its first "_" the name is `word`, or the word's first letter with or without a number.
bool IsOfFamily(std::string_view column, std::string_view word) {
  // For the word str, the names str_name, s and s12_x belong to the family; string does not,
  // because what follows its s is no number.
  const std::string_view stem = column.substr(0, column.find('_'));
  return stem == word || (stem.starts_with(word.front()) && (stem.size() == 1 || service::IsDecimal(stem.substr(1))));
}

std::string Quote(std::string_view text) {
  const std::string_view trimmed = StringUtil::Trim(text);
  // In quotes this SQL call would be plain text.
  if (trimmed == "CURRENT_TIMESTAMP()") return std::string(text);
  return "'" + StringUtil::Replace(trimmed, "'", "''") + "'";
}

Bytes PackData(const Bytes& value) {
  const Bytes compressed = Compressor::Compress(value);
  // Equal lengths stay plain, so the packed form is at most one byte longer than the value.
  const bool isShorter = compressed.size() < value.size();
  Bytes packed = isShorter ? compressed : value;
  packed.insert(packed.begin(), isShorter ? FLAG_COMPRESSED : FLAG_PLAIN);
  return packed;
}

std::optional<Bytes> UnpackData(const Bytes& packed) {
  if (packed.empty()) return packed;
  const Bytes rest(packed.begin() + 1, packed.end());
  // Any flag but 1 counts as plain; the result is null when Expand gives none.
  return packed[0] == FLAG_COMPRESSED ? Compressor::Expand(rest) : rest;
}

// The longer comparisons are tried first: in country!=JP a search for = alone would find the
// column country!, which is no text column, and leave JP without quotes.
std::string CorrectTerm(const std::string& term) {
  for (const std::string_view comparison : COMPARISONS) {
    const std::size_t at = term.find(comparison);
    if (at == term.npos || at == 0 || at + 1 == term.size()) continue;
    const auto type = GameDataColumns::GetColumnType(GameDataColumns::GAME_TABLE, term.substr(0, at));
    const std::size_t value = at + comparison.size();
    if (type == GameDataColumns::Type::Text) return term.substr(0, value) + Quote(term.substr(value));
  }
  return term;
}

/// Empty items count, also at the front.
std::string JoinItems(const Array<std::string>& items) {
  std::string list;
  for (const std::string& item : items) list += "," + item;
  return list.erase(0, 1);
}

}  // namespace

GameDataColumns::Type GameDataColumns::GetColumnType(std::string_view table, std::string_view column) {
  column = StringUtil::Trim(column);
  if (table == USER_TABLE && column == "name") return Type::Text;
  if (table != GAME_TABLE) return Type::None;
  if (std::ranges::count(TEXT_COLUMNS, column) > 0 || IsOfFamily(column, "str")) return Type::Text;
  // What fits no family counts as a number: data_1 has the stem data, not dat, so its value passes
  // unconverted.
  return IsOfFamily(column, "dat") ? Type::Data : Type::Number;
}

std::optional<Bytes> GameDataColumns::ToDBValue(std::string_view table, std::string_view column,
                                                const std::optional<Bytes>& value) {
  const Type type = GetColumnType(table, column);
  if (value && type == Type::Text) return StringEx::GetBytes(Quote(JString::New(*value)));
  if (value && type == Type::Data) return PackData(*value);
  return value;
}

std::optional<Bytes> GameDataColumns::FromDBValue(std::string_view table, std::string_view column,
                                                  const std::optional<Bytes>& value) {
  const Type type = GetColumnType(table, column);
  if (value && type == Type::Text) return StringEx::GetBytes(JString::New(*value));
  if (value && type == Type::Data) return UnpackData(*value);
  return value;
}

std::string GameDataColumns::CorrectGetGameData(std::string_view get) { return JoinItems(StringUtil::Split(get, ",")); }

std::string GameDataColumns::CorrectWhereGameData(std::string_view where) {
  // Parted at the commas before anything is quoted, so a value must not contain one.
  Array<std::string> terms = StringUtil::Split(where, ",");
  for (std::string& term : terms) term = CorrectTerm(term);
  return JoinItems(terms);
}
