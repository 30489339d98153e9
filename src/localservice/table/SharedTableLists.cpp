// Searches and rankings.
#include <algorithm>
#include <cstdlib>

#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "localservice/Wire.h"
#include "localservice/table/Filter.h"
#include "localservice/table/SharedTable.h"
#include "localservice/world/World.h"

namespace localservice {
namespace {

constexpr int MOST_ROWS_A_SIDE = 100;

/// What a search asks for: up to `below` rows at or below a level and `above` over it, from `low` to `high`.
struct LevelSearch {
  // Works out the levels to look at. Level 20 with counts 5 and 3 spans 15 to 23; a request whose
  // low is 18 narrows that to 18 to 23. If the value names no level, the caller's published one is
  // the centre and the request's low and high are not read.
  LevelSearch(const Request& request, int ownLevel) {
    const Array<std::string> value = StringUtil::Split(request.Text("value"), ",");
    const Array<int> counts = StringUtil::SplitIntegers(request.Text("count"), ",");
    // The check on the counts has to come before counts[0] is read. The value may be left out, but
    // if it is there it must begin with the level column.
    if (counts.empty() || (!value.empty() && value[0] != Column::LEVEL)) throw Refusal::BadValue();
    level = std::clamp(value.Length() > 1 ? JInteger::ParseInt(value[1]) : ownLevel, 0, Person::MOST_LEVEL);
    below = std::clamp(counts[0], 0, MOST_ROWS_A_SIDE);
    above = counts.Length() > 1 ? std::clamp(counts[1], 0, MOST_ROWS_A_SIDE) : 0;
    low = level - below;
    high = level + above;
    if (value.Length() < 2) return;
    low = std::max(low, request.Int("low"));
    high = std::min(high, request.Int("high"));
  }

  int level, below, above, low, high;
};

std::string KeyOfRow(const Row& row) {
  return Int32s({static_cast<int>(row.Number(Column::FRIEND_ID)), static_cast<int>(row.Number(Column::NUMBER))});
}

}  // namespace

// It finds made-up players only: another real one in this file is an earlier self, who would never answer.
std::string SharedTable::Search() {
  LevelSearch search(call_.request, caller_.Published(Column::LEVEL));
  std::vector<Row> rows = Select(World(call_).MeetStrangers(search.low, search.high, search.below + search.above));
  // Nearest levels come first, so the quotas below go to the closest people. The sort is stable
  // and strangers arrive by rising level: around 20, those of 19 stay ahead of those of 21.
  std::ranges::stable_sort(rows, {},
                           [&](const Row& row) { return std::abs(row.Number(Column::LEVEL) - search.level); });

  std::string parts;
  for (const Row& row : rows) {
    // A reference, so that the decrement uses up the quota of the side the row is on. A row
    // exactly at the level counts as below. MeetStrangers may return more people than were asked
    // for, and the surplus is dropped here.
    int& room = row.Number(Column::LEVEL) <= search.level ? search.below : search.above;
    if (room-- > 0) parts += Block(KeyOfRow(row) + AskedValues(row));
  }
  return parts;
}

std::string SharedTable::Rank() {
  const Request& request = call_.request;
  const std::string column = request.Text("column");
  const auto placeOf = [&](const Row& row) {
    // Negating the value lets the same ascending sort and search serve both orders; anything but
    // "ASC" puts the largest first.
    return request.Text("order") == "ASC" ? row.Number(column) : -row.Number(column);
  };
  std::vector<int> players = World::Rivals();
  players.push_back(caller_.id);
  std::vector<Row> rows = Select(players);
  std::ranges::stable_sort(rows, {}, placeOf);

  Array<std::string> top, own;
  for (const Row& row : rows) {
    // The first row of equal value gives the rank, so ties share one: 50, 40, 40, 30 are ranked 1,
    // 2, 2, 4. This relies on rows being sorted by placeOf.
    const int rank = 1 + static_cast<int>(std::ranges::lower_bound(rows, placeOf(row), {}, placeOf) - rows.begin());
    const std::string entry = KeyOfRow(row) + Int32s({rank}) + AskedValues(row);
    if (top.Length() < request.Int("top")) top.push_back(entry);
    if (request.Text("self") == "1" && row.Get(Column::FRIEND_ID) == request.Text("friendid")) own.push_back(entry);
  }
  const auto list = [](const auto& entries) {
    return Block(Int32s({entries.Length()}) + StringUtil::Join("", entries));
  };
  return list(top) + list(own);
}

std::vector<Row> SharedTable::Select(const std::vector<int>& friendIds) const {
  const Filter filter(call_.request.Text("where"));
  // A single row is looked up for each player, so the number must be known before filtering; if
  // the terms don't demand one, it is the main row.
  const std::optional<std::string> number = filter.Demanded(Column::NUMBER);
  std::vector<Row> rows;
  for (const int friendId : friendIds) {
    std::optional<Row> row = Find(friendId, number ? JInteger::ParseInt(*number) : Account::MAIN_ROW);
    if (row && filter.Accepts(*row)) rows.push_back(*std::move(row));
  }
  return rows;
}

std::string SharedTable::AskedValues(const Row& row) const {
  std::string values;
  for (const std::string& column : StringUtil::Split(call_.request.Text("get"), ",")) values += Block(row.Get(column));
  return values;
}

}  // namespace localservice
