// The table that players share.
#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/GameDataColumns.h"
#include "framework/service/client/Wire.h"

namespace {

using Records = Array<GameDataRecord>;

constexpr const char *GAME_DATA_CGI = "gamedata.php", *USUAL_COLUMNS = "friendid,number,v0";

/// The rows of this game's players who still play.
std::string UsualTerms() { return "pid=" + std::to_string(Config::PID) + ",ban=0,is_alive=1"; }

/// The groups "set", "upd" and "get" that are not empty: their names, and for each an int32 count and its packed
/// records.
struct GameDataExchange {
  explicit GameDataExchange(Records records) {
    std::ranges::stable_sort(records, {}, [](const GameDataRecord& record) {
      return record.GetFriendId() * std::int64_t{1000} + record.GetNumber();
    });
    Records set, update, get;
    for (const GameDataRecord& record : records) {
      (record.IsInsert() ? set : update).push_back(record.Copy(true));
      get.push_back(record.Copy(false));
    }
    AddGroup("set", std::move(set));
    AddGroup("upd", std::move(update));
    AddGroup("get", std::move(get));
  }

  void AddGroup(const char* name, Records group) {
    std::erase_if(group, [](const GameDataRecord& record) { return record.IsEmpty(); });
    if (group.empty()) return;
    StringUtil::Join(&mode, ",", name);
    StreamUtil::WriteInt(body, group.Length());
    for (const GameDataRecord& record : group) record.Pack(body);
  }

  std::string mode;
  ByteArrayOutputStream body;
};

/// int32 user id, friend id, number and count of columns; of each its name and value as blocks.
void TakeFetchedRow(Records& records, const Bytes& part) {
  ByteArrayInputStream stream{std::span(part)};
  const int userId = StreamUtil::ReadInt(stream), friendId = StreamUtil::ReadInt(stream);
  const int number = StreamUtil::ReadInt(stream);
  const auto record = std::ranges::find_if(records, [&](const GameDataRecord& each) {
    return each.GetNumber() == number && (each.GetUserId() == userId || each.GetFriendId() == friendId);
  });
  if (record == records.end()) throw IOException("the answer has a row that was not asked for");
  record->SetExist(true);
  for (int left = service::ReadCount(stream); left > 0; --left) {
    const std::string name = service::ReadText(stream);
    record->Acquire(name, GameDataColumns::FromDBValue(GameDataColumns::GAME_TABLE, name, service::ReadBlock(stream)));
  }
}

/// int32 friend id, number and, in a ranking, rank; then a block for each of `columns`, which stays as it comes.
GameDataRecord ReadFoundRow(ByteArrayInputStream& stream, const std::string& columns, bool hasRank) {
  const int friendId = StreamUtil::ReadInt(stream), number = StreamUtil::ReadInt(stream);
  GameDataRecord record(friendId, number, true);
  if (hasRank) record.Add("_rank", StreamUtil::ReadInt(stream));
  for (const std::string& name : StringUtil::Split(columns, ",")) record.Add(name, service::ReadBlock(stream));
  return record;
}

std::string SearchRangeFields(const std::string& column, std::int64_t value, std::int64_t low, std::int64_t high,
                              int logic) {
  if (column.empty()) return {};
  const bool needsValue = logic == 1 || logic == 2;
  if (value == GameDataRecord::NO_VALUE && needsValue && high - low >= 1) value = low + (high - low) / 2;
  const std::string near = value == GameDataRecord::NO_VALUE ? column : column + "," + std::to_string(value);
  return NuvraBase::MakeQuery("value", near) + NuvraBase::MakeQuery("low", std::to_string(low)) +
         NuvraBase::MakeQuery("high", std::to_string(high));
}

}  // namespace

GameDataRecord NuvraBase::ConnectGameData(const std::string& table, const GameDataRecord& record) {
  return ConnectGameData(table, Records(1, record))[0];
}

Records NuvraBase::ConnectGameData(const std::string& table, const Records& records) {
  if (OfflineMode) return records;
  const GameDataExchange exchange(records);
  if (exchange.mode.empty()) return records;
  const std::string cgi = GAME_DATA_CGI + MakeQuery("mode", exchange.mode) + MakeQuery("tbname", table);
  const std::vector<Bytes> parts = Connect(cgi, exchange.body.Data(), true, true);

  Records answered = records;
  for (GameDataRecord& record : answered) record.SetExist(false);
  for (const Bytes& part : parts) {
    if (!part.empty()) TakeFetchedRow(answered, part);
  }
  return answered;
}

Array<int> NuvraBase::ConnectGameDataNumbers(const std::string& table) {
  if (OfflineMode) return {};
  const Bytes answer = Connect(GAME_DATA_CGI + MakeQuery("mode", "num") + MakeQuery("tbname", table));
  Array<int> numbers;
  for (const std::string& item : StringUtil::Split(JString::New(answer), ",")) {
    numbers.push_back(JInteger::ParseInt(item));
  }
  return numbers;
}

// Search

Records NuvraBase::ConnectGameDataSearch(const std::string& table, const Columns& get, const Columns& where,
                                         const std::string& order, const std::string& column, std::int64_t value,
                                         std::int64_t low, std::int64_t high, const std::string& count, int logic) {
  if (OfflineMode) return {};
  const std::string columns = GameDataColumns::CorrectGetGameData(get.value_or(USUAL_COLUMNS));
  const std::string terms = GameDataColumns::CorrectWhereGameData(where.value_or(UsualTerms() + ",reg_friend=1"));
  const std::string cgi = GAME_DATA_CGI + MakeQuery("tbname", table) + MakeQuery("mode", "search") +
                          MakeQuery("get", columns) + MakeQuery("where", terms) + MakeQuery("order", order) +
                          SearchRangeFields(column, value, low, high, logic) + MakeQuery("count", count) +
                          MakeQuery("logic", std::max(logic, 0));
  Records found;
  for (const Bytes& part : Connect(cgi, true)) {
    ByteArrayInputStream stream{std::span(part)};
    found.push_back(ReadFoundRow(stream, columns, false));
  }
  return found;
}

Records NuvraBase::ConnectGameDataSearch(const Columns& get, const Columns& where, const std::string& order,
                                         const std::string& column, std::int64_t value, std::int64_t low,
                                         std::int64_t high, const std::string& count, int logic) {
  return ConnectGameDataSearch("", get, where, order, column, value, low, high, count, logic);
}

Records NuvraBase::ConnectGameDataSearch(const std::string& table, const Columns& get, const Columns& where,
                                         const std::string& order, const std::string& count, int logic) {
  return ConnectGameDataSearch(table, get, where, order, "", GameDataRecord::NO_VALUE, 0, 0, count, logic);
}

Records NuvraBase::ConnectGameDataSearch(const Columns& get, const Columns& where, const std::string& order,
                                         const std::string& count, int logic) {
  return ConnectGameDataSearch("", get, where, order, count, logic);
}

// Ranking

NuvraBase::Rankings NuvraBase::ConnectGameDataRanking(const std::string& table, const std::string& friendId,
                                                      const Columns& get, const Columns& where,
                                                      const std::string& column, const std::string& top, bool self,
                                                      const std::string& order) {
  if (OfflineMode) return {};
  const std::string columns = GameDataColumns::CorrectGetGameData(get.value_or(USUAL_COLUMNS));
  const std::string terms = GameDataColumns::CorrectWhereGameData(where.value_or(UsualTerms()));
  const std::string cgi = GAME_DATA_CGI + MakeQuery("tbname", table) + MakeQuery("mode", "rank") +
                          MakeQuery("friendid", friendId) + MakeQuery("get", columns) + MakeQuery("where", terms) +
                          MakeQuery("column", column) + MakeQuery("top", top.empty() ? "0" : top) +
                          MakeQuery("self", self ? 1 : 0) + MakeQuery("order", order.empty() ? "DESC" : order);
  const std::vector<Bytes> parts = Connect(cgi, true);
  Rankings rankings;
  if (parts.size() > rankings.size()) throw IOException("the answer has too many rankings");
  for (std::size_t index = 0; index < parts.size(); ++index) {
    ByteArrayInputStream stream{std::span(parts[index])};
    for (int left = service::ReadCount(stream); left > 0; --left) {
      rankings[index].push_back(ReadFoundRow(stream, columns, true));
    }
  }
  return rankings;
}

NuvraBase::Rankings NuvraBase::ConnectGameDataRanking(const std::string& friendId, const Columns& get,
                                                      const Columns& where, const std::string& column,
                                                      const std::string& top, bool self, const std::string& order) {
  return ConnectGameDataRanking("", friendId, get, where, column, top, self, order);
}
