/*
 * Turns a condition text into terms once, then tests rows against them. Each term holds a column,
 * a value in normal form and a function that judges the outcome of a comparison. Accepts compares
 * the row's value with the term's and passes the resulting order to that function; a row must
 * satisfy all terms, and a filter without terms accepts any row. Demanded reads the same terms to
 * find a value that is fixed by equality.
 */
#include "localservice/table/Filter.h"

#include <algorithm>

#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/GameDataColumns.h"
#include "localservice/Wire.h"

namespace localservice {
namespace {

using ColumnType = GameDataColumns::Type;

bool IsEqualOrder(std::partial_ordering order) { return order == 0; }
// Not written as "!= 0", which also holds for unordered: a null column must fulfil no comparison,
// not even this one.
bool IsOtherOrder(std::partial_ordering order) { return order < 0 || order > 0; }

struct Comparison {
  std::string_view sign;
  bool (*holds)(std::partial_ordering);
};

/// The longest first.
constexpr Comparison COMPARISONS[] = {
    {"<=>", IsEqualOrder},
    {"<>", IsOtherOrder},
    {"!=", IsOtherOrder},
    {"<=", [](std::partial_ordering order) { return order <= 0; }},
    {">=", [](std::partial_ordering order) { return order >= 0; }},
    {"=", IsEqualOrder},
    {"<", [](std::partial_ordering order) { return order < 0; }},
    {">", [](std::partial_ordering order) { return order > 0; }},
};

ColumnType TypeOfColumn(const std::string& column) {
  if (column == Column::NICKNAME) return ColumnType::Text;
  return column == Column::MAIL ? ColumnType::Data
                                : GameDataColumns::GetColumnType(GameDataColumns::GAME_TABLE, column);
}

}  // namespace

Filter::Filter(const std::string& where) {
  for (const std::string& term : StringUtil::Split(where, ",", true)) Add(term);
}

void Filter::Add(const std::string& term) {
  // The column is the leading run of name characters: "v8>=10" gives "v8" and leaves ">=10".
  const std::string column = term.substr(0, term.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_."));
  const std::string_view rest = StringUtil::Trim(std::string_view(term).substr(column.size()));
  // The first match wins, so if "<" stood before "<=", the value of "v8<=5" would be read as "=5".
  const auto comparison = std::ranges::find_if(COMPARISONS, [&](auto& each) { return rest.starts_with(each.sign); });
  if (column.empty() || comparison == std::end(COMPARISONS)) throw Refusal::BadValue();

  const std::string value(StringUtil::Trim(rest.substr(comparison->sign.size())));
  if (value.empty()) return;
  const bool isText = TypeOfColumn(column) == ColumnType::Text;
  // Numbers are parsed and written again, so "07" is kept as "7" and Demanded returns one form for
  // equal numbers.
  terms_.push_back({column, isText ? Row::Unquote(value) : std::to_string(JLong::ParseLong(value)), comparison->holds});
}

bool Filter::Accepts(const Row& row) const {
  return std::ranges::all_of(terms_, [&](const Term& term) { return term.holds(term.Compare(row)); });
}

std::optional<std::string> Filter::Demanded(const std::string& column) const {
  for (const Term& term : terms_) {
    // Works by comparing function pointers, so the signs for equality must share IsEqualOrder; a
    // lambda of their own would go unnoticed here.
    if (term.column == column && term.holds == IsEqualOrder) return term.value;
  }
  return std::nullopt;
}

std::partial_ordering Filter::Term::Compare(const Row& row) const {
  const std::optional<std::string> stored = row.Get(column);
  const ColumnType type = TypeOfColumn(column);
  // Comes before the null check, because a data column that is null counts as 0 and can still
  // match "=0".
  if (type == ColumnType::Data) return (stored && !stored->empty() ? 1 : 0) <=> JLong::ParseLong(value);
  if (!stored) return std::partial_ordering::unordered;
  return type == ColumnType::Text ? *stored <=> value : row.Number(column) <=> JLong::ParseLong(value);
}

}  // namespace localservice
