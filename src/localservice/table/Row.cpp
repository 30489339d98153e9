/*
 * Holds one row as a map from column names to texts and turns the client's way of writing values
 * into that form. Write checks the column, then handles the value by the column's type: data as
 * they are, texts without their quotes, numbers after evaluation. Reading takes the normalised
 * texts back out. A null has no entry in the map, so writing null removes the column.
 */
#include "localservice/table/Row.h"

#include <algorithm>
#include <chrono>

#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/GameDataColumns.h"
#include "localservice/Wire.h"

namespace localservice {
namespace {

constexpr std::string_view SERVICE_COLUMNS[] = {Column::FRIEND_ID,    Column::NUMBER,  Column::PRODUCT, Column::BAN,
                                                Column::HAS_NICKNAME, Column::COUNTRY, Column::NICKNAME};

/// "2024-01-31 23:59:07", in UTC.
std::string TimestampText(std::int64_t now) {
  // `now` is in milliseconds, hence the division.
  const std::chrono::sys_seconds time{std::chrono::seconds(now / 1000)};
  const auto day = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::year_month_day date(day);
  const std::chrono::hh_mm_ss clock(time - day);
  const auto two = [](std::int64_t value) { return StringUtil::Format(value, 2, '0'); };
  return StringUtil::Join("-", int{date.year()}, two(unsigned{date.month()}), two(unsigned{date.day()})) + " " +
         StringUtil::Join(":", two(clock.hours().count()), two(clock.minutes().count()), two(clock.seconds().count()));
}

}  // namespace

std::optional<std::string> Row::Get(const std::string& column) const {
  const auto found = values_.find(column);
  return found == values_.end() ? std::nullopt : std::optional(found->second);
}

std::int64_t Row::Number(const std::string& column) const { return JLong::ParseLong(Get(column).value_or("0")); }

void Row::Write(const std::string& column, const std::optional<std::string>& value, std::int64_t now) {
  using Type = GameDataColumns::Type;
  // Writes to these are ignored without an error, so a client may send back a whole row it has
  // read. The test has to come first, as the dot in the nickname's column would be refused below.
  if (std::ranges::count(SERVICE_COLUMNS, column) > 0) return;
  if (column.empty() || column.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") != column.npos) {
    throw Refusal::BadValue();
  }
  const Type type = GameDataColumns::GetColumnType(GameDataColumns::GAME_TABLE, column);
  if (!value) {
    values_.erase(column);
  } else if (type == Type::Data || column == Column::MAIL) {
    Set(column, *value);
  } else if (type == Type::Text) {
    // The one text that is accepted without quotes; it becomes the time of the call.
    Set(column, StringUtil::Trim(*value) == "CURRENT_TIMESTAMP()" ? TimestampText(now) : Unquote(*value));
  } else {
    Set(column, Evaluate(column, StringUtil::Trim(*value)));
  }
}

std::int64_t Row::Evaluate(const std::string& column, std::string_view value) const {
  const bool counts = value.starts_with(column + "+") || value.starts_with(column + "-");
  // The sign stays with the number: with 5 stored in v4, "v4+1" parses "+1" and gives 6, and
  // "v4-2" gives 3. A column that is null counts from 0.
  return counts ? Number(column) + JLong::ParseLong(value.substr(column.size())) : JLong::ParseLong(value);
}

std::string Row::Unquote(const std::string& quoted) {
  // The length check keeps a single quote from passing as both the opening and the closing one.
  if (quoted.size() < 2 || quoted.front() != '\'' || quoted.back() != '\'') throw Refusal::BadValue();
  const std::string inside = quoted.substr(1, quoted.size() - 2);
  // With the doubled quotes taken out, any quote that is left stands alone and is an error.
  // 'it''s' passes and becomes it's.
  if (StringUtil::Replace(inside, "''", "").find('\'') != inside.npos) throw Refusal::BadValue();
  return StringUtil::Replace(inside, "''", "'");
}

}  // namespace localservice
