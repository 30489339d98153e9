#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/service/NuvraBase.h"

// The client's part of the system save, in the forms of StreamUtil:
//   int8 version; user id; friend id; int8 account type; int32 starts; int64 0; int32 the device's flags;
//   int64 time of the last coin log (from version 1 on);
//   common and then user counters: int8 count, and of each its name and an int64;
//   int32 count of waiting requests, and of each: address; bool and, when true, the body as a block; int64 time;
//     int8 attempts; int8 most days; int8 most attempts;
//   what the game's client writes.
// Its part of a game's save: int32 the game's flags, and what the game's client writes.

using namespace StreamUtil;

namespace {

constexpr int VERSION = 1;
constexpr int DEVICE_FLAGS = 0xFFFF;
/// What one signed byte can count. Further counters last for the run only.
constexpr int MOST_COUNTERS = 127;

template <class Reader>
auto ReadList(InputStream& stream, int count, Reader read) {
  if (count < 0) throw IllegalFileException("list of " + std::to_string(count));
  Array<decltype(read(stream))> list;
  while (list.Length() < count) list.push_back(read(stream));
  return list;
}

std::string ReadText(InputStream& stream) { return ReadString(stream).value_or(""); }

AccessCount ReadCounter(InputStream& stream) { return {ReadText(stream), ReadLong(stream)}; }

void WriteCounters(OutputStream& stream, const Array<AccessCount>& counters) {
  const int count = std::min(counters.Length(), MOST_COUNTERS);
  WriteByte(stream, count);
  for (int index = 0; index < count; ++index) {
    WriteString(stream, counters[index].name_);
    WriteLong(stream, counters[index].value_);
  }
}

ConnectTask ReadTask(InputStream& stream) {
  return {.url_ = ReadText(stream),
          .send_ = ReadBoolean(stream) ? Read(stream, true) : std::nullopt,
          .time_ = ReadLong(stream),
          .count_ = ReadByte(stream),
          .dayMax_ = ReadByte(stream),
          .countMax_ = ReadByte(stream)};
}

void WriteTask(OutputStream& stream, const ConnectTask& task) {
  WriteString(stream, task.url_);
  WriteBoolean(stream, task.send_.has_value());
  if (task.send_) Write(stream, *task.send_, true);
  WriteLong(stream, task.time_);
  for (const int value : {task.count_, task.dayMax_, task.countMax_}) WriteByte(stream, value);
}

}  // namespace

Bytes NuvraBase::Write() {
  if (!init_) return {};
  ByteArrayOutputStream stream;
  WriteByte(stream, VERSION);
  WriteString(stream, userId_);
  WriteString(stream, friendId_);
  WriteByte(stream, accountType_);
  WriteInt(stream, startCount_);
  WriteLong(stream, 0);
  WriteInt(stream, flag_ & DEVICE_FLAGS);
  WriteLong(stream, lastCoinTime_);
  {
    const std::lock_guard lock(lock_);
    WriteCounters(stream, accessCounter_);
    WriteCounters(stream, userCounter_);
    WriteInt(stream, connectTaskList_.Length());
    for (const ConnectTask& task : connectTaskList_) WriteTask(stream, task);
  }
  OnWrite(stream);
  return std::move(stream).ToByteArray();
}

void NuvraBase::Load(const Bytes& data) {
  if (data.empty()) return;
  ByteArrayInputStream stream{std::span(data)};
  const int version = ReadByte(stream);
  userId_ = ReadText(stream);
  friendId_ = ReadText(stream);
  accountType_ = ReadByte(stream);
  startCount_ = ReadInt(stream);
  ReadLong(stream);
  ChangeFlags(0, ReadInt(stream));
  if (version > 0) lastCoinTime_ = ReadLong(stream);
  {
    const std::lock_guard lock(lock_);
    accessCounter_ = ReadList(stream, ReadByte(stream), ReadCounter);
    userCounter_ = ReadList(stream, ReadByte(stream), ReadCounter);
    connectTaskList_ = ReadList(stream, ReadInt(stream), ReadTask);
  }
  OnLoad(stream);
}

Bytes NuvraBase::WriteGame() {
  ByteArrayOutputStream stream;
  WriteInt(stream, flag_ & ~DEVICE_FLAGS);
  OnWriteGame(stream);
  return std::move(stream).ToByteArray();
}

void NuvraBase::LoadGame(const Bytes& data) {
  CallBalance();
  if (!data.empty()) {
    ByteArrayInputStream stream{std::span(data)};
    ChangeFlags(DEVICE_FLAGS, ReadInt(stream));
    OnLoadGame(stream);
  }
  SetGameState(true);
}

void NuvraBase::NewGame(bool take) {
  CallBalance();
  ChangeFlags(DEVICE_FLAGS, 0);
  OnNewGame(take);
  SetGameState(true);
}
