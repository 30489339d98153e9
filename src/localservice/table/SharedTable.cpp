/*
 * Answers requests on a table that mixes stored rows of accounts with rows worked out for made-up
 * persons. An exchange reads its modes' records from one binary body in order; writes go to an
 * account's rows or are noticed by a person, and reads add blocks to the answer. Find hides the
 * difference between the two kinds of owner and fills in the service's own columns. Accounts take
 * precedence over persons with the same id.
 */
#include "localservice/table/SharedTable.h"

#include <algorithm>
#include <ranges>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/GameDataColumns.h"
#include "framework/service/client/Wire.h"
#include "localservice/Wire.h"
#include "localservice/world/World.h"

namespace localservice {

std::string SharedTable::Answer(Call& call) {
  const Request& request = call.request;
  if (request.Has("tbname") && request.Text("tbname") != GameDataColumns::GAME_TABLE) throw Refusal::BadValue();
  SharedTable table(call);
  const std::string mode = request.Text("mode");
  if (mode == "num") return table.ListNumbers();
  if (mode == "search") return table.Search();
  if (mode == "rank") return table.Rank();
  return table.Exchange(StringUtil::Split(mode, ","));
}

std::optional<Row> SharedTable::Find(int friendId, int number) const {
  std::optional<Row> row;
  // A person has no country of their own here and appears to come from the caller's.
  std::string nickname, country = caller_.country;
  if (const auto found = call_.state.accounts.find(friendId); found != call_.state.accounts.end()) {
    const Account& owner = found->second;
    // This is a copy, so the service columns set below do not reach the stored row.
    if (owner.rows.contains(number)) row = owner.rows.at(number);
    nickname = owner.nickname;
    country = owner.country;
  } else if (Person::Exists(friendId)) {
    row = World(call_).RowOf(Person(friendId), number);
    nickname = Person(friendId).Nickname(call_.request.IsJapanese());
  }
  if (!row) return row;

  row->Set(Column::FRIEND_ID, friendId);
  row->Set(Column::NUMBER, number);
  row->Set(Column::PRODUCT, call_.request.Int("pid"));
  row->Set(Column::BAN, "0");
  row->Set(Column::HAS_NICKNAME, nickname.empty() ? "0" : "1");
  row->Set(Column::NICKNAME, nickname);
  row->Set(Column::COUNTRY, country);
  return row;
}

std::string SharedTable::ListNumbers() const { return StringUtil::Join(",", std::views::keys(caller_.rows)); }

std::string SharedTable::Exchange(const Array<std::string>& modes) {
  if (modes.empty()) throw Refusal::BadValue();
  // The modes share this stream, so in "upd,get" the records of "upd" must come first. Each record
  // has to be read to its end, or the next would start in the wrong place.
  ByteArrayInputStream body(AsBytes(call_.request.Body()));
  std::string parts;
  for (const std::string& mode : modes) {
    if (mode != "set" && mode != "upd" && mode != "get") throw Refusal::BadValue();
    for (int records = service::ReadCount(body); records > 0; --records) {
      StreamUtil::ReadInt(body);  // a user id, always -1
      // Braces evaluate from left to right, which keeps the two reads in the stream's order; the
      // arguments of an ordinary call would not promise that.
      Record record{StreamUtil::ReadInt(body), StreamUtil::ReadInt(body)};
      for (int entries = service::ReadCount(body); entries > 0; --entries) {
        // Also reads the values for "get", which uses only the names, to stay in step with the
        // body.
        record.entries.push_back({service::ReadText(body), ReadValue(body)});
      }
      if (mode == "get") {
        parts += Read(record);
      } else {
        Write(record, mode == "set");
      }
    }
  }
  return parts;
}

void SharedTable::Write(const Record& record, bool insert) {
  if (const auto owner = call_.state.accounts.find(record.friendId); owner != call_.state.accounts.end()) {
    // An update of a row that does not exist is skipped without an error, while "set" creates it.
    // On an existing row both change just the columns they name.
    if (insert || owner->second.rows.contains(record.number)) WriteStored(owner->second, record);
  } else {
    WriteToPerson(record);
  }
}

void SharedTable::WriteStored(Account& owner, const Record& record) {
  // Must be taken before the writes, which may change the caller's own rank.
  const int rankBefore = caller_.Published(Column::RANK);
  Row& row = owner.rows[record.number];
  for (const auto& [column, value] : record.entries) {
    // Mail from someone else is added to what is already waiting; the owner's own write replaces
    // it, for instance to empty the box.
    if (column == Column::MAIL && value && &owner != &caller_) {
      row.Append(column, *value);
    } else {
      row.Write(column, value, call_.now);
    }
  }
  World(call_).NoteUpload(rankBefore);
}

// Nothing is stored, but the values are checked like any others, and the person notices what they mean.
void SharedTable::WriteToPerson(const Record& record) {
  // Starts empty, so a value like "column+1" comes out as 1, the change itself.
  Row change;
  for (const auto& [column, value] : record.entries) change.Write(column, value, call_.now);
  if (Person::Exists(record.friendId) && record.number == Account::MAIN_ROW) {
    World(call_).NoteFavour(Person(record.friendId), change);
  }
}

std::string SharedTable::Read(const Record& record) {
  // The set sorts the columns and drops duplicates, so the count in the answer is that of the
  // distinct names.
  std::set<std::string> asked;
  for (const auto& entry : record.entries) asked.insert(entry.first);
  // Has to run before Find, which copies the row: anything delivered later would be left out of
  // this answer.
  if (record.friendId == caller_.id && record.number == Account::MAIN_ROW) World(call_).Deliver(asked);

  const std::optional<Row> row = Find(record.friendId, record.number);
  // A row that is not found adds nothing to the answer, not even an empty block.
  if (!row) return {};
  std::string part = Int32s({record.friendId, record.friendId, record.number, static_cast<int>(asked.size())});
  for (const std::string& column : asked) part += Block(column) + Block(row->Get(column));
  return Block(part);
}

}  // namespace localservice
