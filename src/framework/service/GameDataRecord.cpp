/*
 * Keeps the columns of a row as a list of entries, in which one name may stand twice: once to
 * fetch and once to set. Add and AddList fill the list, Pack writes it in the service's form, and
 * Acquire stores the answers in the entries to fetch. The getters all read through FindValue and
 * turn its bytes into text, then into numbers. Serialize and Deserialize carry the entries with
 * their flags, so that a record can be taken up again in the same state.
 */
#include "framework/service/GameDataRecord.h"

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/GameDataColumns.h"
#include "framework/service/client/Wire.h"

// Packed:     int32 user id, friend id, number and count of entries; of each its name and its value in the service's
//             form, as blocks.
// Serialized: int32 user id, friend id and number; bool exists; int32 count of entries; of each its name, its value as
//             a block, bool to be set, bool acquired.

GameDataRecord::GameDataRecord(int friendId, int number, const std::string& list, bool insert)
    : GameDataRecord(friendId, number, insert) {
  AddList(list);
}

GameDataRecord::GameDataRecord(int number, const std::string& list, bool insert)
    : GameDataRecord(JInteger::ParseInt(NuvraBase::GetInstance().GetFriendId()), number, list, insert) {}

// Entries

void GameDataRecord::Data::SetValue(const std::optional<Bytes>& value) { value_ = SecureByteArray::ValueOf(value); }
std::optional<Bytes> GameDataRecord::Data::Value() const { return SecureByteArray::ToArray(value_); }

// Add looks here before it appends, so it makes at most one entry for a name and kind. The pointer
// leads into dataSet_ and should not be kept while entries are added.
GameDataRecord::Data* GameDataRecord::Find(const std::string& name, bool toSet) {
  for (Data& entry : dataSet_) {
    if (entry.toset_ == toSet && entry.name_.Get() == name) return &entry;
  }
  return nullptr;
}

// After Add("v0") and Add("v0", "5") this finds the "5" until Acquire has brought the service's
// value, which then goes first. A fetched null wins as well: Contains is true and GetData gives
// none. A column that was only asked for is not found before its answer.
const GameDataRecord::Data* GameDataRecord::FindValue(const std::string& name) const {
  const Data* set = nullptr;
  for (const Data& entry : dataSet_) {
    if (entry.name_.Get() != name) continue;
    if (!entry.toset_ && entry.acquired_) return &entry;
    if (entry.toset_ && !set) set = &entry;
  }
  return set;
}

void GameDataRecord::Add(const std::string& name) {
  if (!Find(name, false)) dataSet_.push_back({.name_ = name});
}

void GameDataRecord::Add(const std::string& name, const std::string& value) { Add(name, StringEx::GetBytes(value)); }

void GameDataRecord::Add(const std::string& name, const std::optional<Bytes>& data) {
  if (!Find(name, true)) dataSet_.push_back({.name_ = name, .toset_ = true});
  // Looked up after the possible push_back, so no pointer from before it is used. A second Add for
  // the same name replaces the value.
  Find(name, true)->SetValue(data);
}

void GameDataRecord::AddList(const std::string& list) {
  for (const std::string& item : StringUtil::Split(list, ",")) {
    // The first "=" divides the item, and the rest belongs to the value: "s0=a=b" sets s0 to
    // "a=b". Only the name is trimmed, so spaces in the value stay. A value given this way cannot
    // hold a comma, which already ended the item.
    const std::size_t equals = item.find('=');
    const std::string name(StringUtil::Trim(std::string_view(item).substr(0, equals)));
    equals == item.npos ? Add(name) : Add(name, item.substr(equals + 1));
  }
}

void GameDataRecord::Acquire(const std::string& name, const std::optional<Bytes>& data) {
  // An answer for a column that nobody asked for is dropped. An entry that only sets the name does
  // not count as asking.
  Data* const entry = Find(name, false);
  if (!entry) return;
  entry->SetValue(data);
  entry->acquired_ = true;
}

// Values

std::optional<Bytes> GameDataRecord::GetData(const std::string& name) const {
  const Data* const entry = FindValue(name);
  return entry ? entry->Value() : std::nullopt;
}

std::optional<std::string> GameDataRecord::GetString(const std::string& name) const {
  const std::optional<Bytes> data = GetData(name);
  // Missing and null columns look the same here; Contains tells them apart.
  return data ? std::optional(JString::New(*data)) : std::nullopt;
}

int GameDataRecord::GetInteger(const std::string& name) const {
  const std::optional<std::string> text = GetString(name);
  // This also parses a value that is only waiting to be written, so after Add("v1", "v1+1") it
  // throws until a fetched number takes precedence.
  return text ? JInteger::ParseInt(*text) : NO_INTEGER;
}

std::int64_t GameDataRecord::GetValue(const std::string& name) const {
  const std::optional<std::string> text = GetString(name);
  return text ? JLong::ParseLong(*text) : NO_VALUE;
}

bool GameDataRecord::TryGetData(const std::string& name, Bytes& to, const Bytes& otherwise) const {
  // The result and `to` answer different questions: a column fetched as null returns true and
  // still puts `otherwise` into `to`.
  to = GetData(name).value_or(otherwise);
  return Contains(name);
}

bool GameDataRecord::TryGetString(const std::string& name, std::string& to, const std::string& otherwise) const {
  to = GetString(name).value_or(otherwise);
  return Contains(name);
}

bool GameDataRecord::TryGetInteger(const std::string& name, int& to, int otherwise) const {
  // Presence is tested on the data and not by comparing with NO_INTEGER, so a column that really
  // holds that number comes through.
  to = GetData(name) ? GetInteger(name) : otherwise;
  return Contains(name);
}

bool GameDataRecord::TryGetValue(const std::string& name, std::int64_t& to, std::int64_t otherwise) const {
  to = GetData(name) ? GetValue(name) : otherwise;
  return Contains(name);
}

Array<std::string> GameDataRecord::GetNames() const {
  Array<std::string> names;
  for (const Data& entry : dataSet_) {
    // A name that is both fetched and set is listed once, at its first place.
    if (std::ranges::count(names, entry.name_.Get()) == 0) names.push_back(entry.name_);
  }
  return names;
}

// Copies and bytes

GameDataRecord GameDataRecord::Copy(bool toSet) const {
  // The new record starts with user id -1 and as existing; these two are not taken over from this
  // one.
  GameDataRecord copy(GetFriendId(), GetNumber(), isInsert_);
  for (const Data& entry : dataSet_) {
    // A dot in the name marks a column of another table. Such columns can be fetched, but do not
    // go into the copy for writing.
    if (entry.toset_ == toSet && !(toSet && entry.name_.Contains("."))) copy.dataSet_.push_back(entry);
  }
  return copy;
}

GameDataRecord GameDataRecord::Copy() const {
  GameDataRecord copy = *this;
  copy.exist_ = true;
  return copy;
}

void GameDataRecord::Pack(OutputStream& stream) const {
  // The packed form has no flag that tells columns to fetch from columns to set. Copy(bool) gives
  // a record with one kind only.
  for (const int value : {GetUserId(), GetFriendId(), GetNumber(), dataSet_.Length()}) {
    StreamUtil::WriteInt(stream, value);
  }
  for (const Data& entry : dataSet_) {
    const std::string name = entry.name_;
    service::WriteText(stream, name);
    // The value is converted by the column's name here, whereas Serialize writes the bytes as they
    // are held.
    StreamUtil::Write(stream, GameDataColumns::ToDBValue(GameDataColumns::GAME_TABLE, name, entry.Value()), true);
  }
}

void GameDataRecord::Serialize(OutputStream& stream) const {
  for (const int value : {GetUserId(), GetFriendId(), GetNumber()}) StreamUtil::WriteInt(stream, value);
  StreamUtil::WriteBoolean(stream, exist_);
  StreamUtil::WriteInt(stream, dataSet_.Length());
  for (const Data& entry : dataSet_) {
    StreamUtil::WriteString(stream, entry.name_);
    StreamUtil::Write(stream, entry.Value(), true);
    StreamUtil::WriteBoolean(stream, entry.toset_);
    StreamUtil::WriteBoolean(stream, entry.acquired_);
  }
}

void GameDataRecord::Deserialize(InputStream& stream) {
  // The reads follow the order of Serialize. isInsert_ is not in the stream and keeps the value
  // this object already had.
  userId_ = StreamUtil::ReadInt(stream);
  friendId_ = StreamUtil::ReadInt(stream);
  number_ = StreamUtil::ReadInt(stream);
  exist_ = StreamUtil::ReadBoolean(stream);
  dataSet_.clear();
  for (int left = StreamUtil::ReadInt(stream); left > 0; --left) {
    // Initializers in braces run from left to right, so these four reads match the order in which
    // Serialize writes an entry. The fields of Data must keep that order too.
    dataSet_.push_back({.name_ = StreamUtil::ReadText(stream),
                        .value_ = SecureByteArray::ValueOf(StreamUtil::Read(stream, true)),
                        .toset_ = StreamUtil::ReadBoolean(stream),
                        .acquired_ = StreamUtil::ReadBoolean(stream)});
  }
}

std::string GameDataRecord::ToString() const {
  std::string text = "userId [" + std::to_string(GetUserId()) + "] friendId [" + std::to_string(GetFriendId()) +
                     "] number [" + std::to_string(GetNumber()) + "]";
  for (const Data& entry : dataSet_) {
    const std::optional<Bytes> value = entry.Value();
    text += (entry.toset_ ? "\nset:" : "\nget:") + entry.name_.Get() + ":" + (value ? JString::New(*value) : "null");
  }
  return text;
}
