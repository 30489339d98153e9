#include "framework/io/storage/Storage.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/Wire.h"

// The client's part of the system save, in the forms of StreamUtil:
//   int8 version; user id; friend id; int8 account type; int32 starts; int64 0; int32 the device's flags;
//   int64 time of the last coin log (from version 1 on);
//   common and then user counters: int8 count, and of each its name and an int64;
//   int32 count of waiting requests, and of each: address; bool and, when true, the body as a block; int64 time;
//     int8 attempts; int8 most days; int8 most attempts;
//   what the game's client writes.
// Its part of a game's save: int32 the game's flags, and what the game's client writes.

namespace {

constexpr int RECORD_VERSION = 1;
constexpr int DEVICE_FLAGS = 0xFFFF;

AccessCount ReadCounter(InputStream& stream) { return {StreamUtil::ReadText(stream), StreamUtil::ReadLong(stream)}; }

void WriteCounters(OutputStream& stream, const Array<AccessCount>& counters) {
  StreamUtil::WriteByte(stream, counters.Length());
  for (const AccessCount& counter : counters) {
    StreamUtil::WriteString(stream, counter.name_);
    StreamUtil::WriteLong(stream, counter.value_);
  }
}

ConnectTask ReadTask(InputStream& stream) {
  return {.url_ = StreamUtil::ReadText(stream),
          .send_ = StreamUtil::ReadBoolean(stream) ? StreamUtil::Read(stream, true) : std::nullopt,
          .time_ = StreamUtil::ReadLong(stream),
          .count_ = StreamUtil::ReadByte(stream),
          .dayMax_ = StreamUtil::ReadByte(stream),
          .countMax_ = StreamUtil::ReadByte(stream)};
}

void WriteTask(OutputStream& stream, const ConnectTask& task) {
  StreamUtil::WriteString(stream, task.url_);
  StreamUtil::WriteBoolean(stream, task.send_.has_value());
  if (task.send_) StreamUtil::Write(stream, *task.send_, true);
  StreamUtil::WriteLong(stream, task.time_);
  for (const int value : {task.count_, task.dayMax_, task.countMax_}) StreamUtil::WriteByte(stream, value);
}

}  // namespace

Bytes NuvraBase::Write() {
  if (!init_) return {};
  ByteArrayOutputStream stream;
  StreamUtil::WriteByte(stream, RECORD_VERSION);
  StreamUtil::WriteString(stream, userId_);
  StreamUtil::WriteString(stream, friendId_);
  StreamUtil::WriteByte(stream, accountType_);
  StreamUtil::WriteInt(stream, startCount_);
  StreamUtil::WriteLong(stream, 0);
  StreamUtil::WriteInt(stream, flag_ & DEVICE_FLAGS);
  StreamUtil::WriteLong(stream, lastCoinTime_);
  WriteCounters(stream, accessCounter_.Get());
  WriteCounters(stream, userCounter_.Get());
  const Array<ConnectTask> tasks = connectTaskList_.Get();
  StreamUtil::WriteInt(stream, tasks.Length());
  for (const ConnectTask& task : tasks) WriteTask(stream, task);
  OnWrite(stream);
  return std::move(stream).ToByteArray();
}

void NuvraBase::Load(const Bytes& data) {
  if (data.empty()) return;
  ByteArrayInputStream stream{std::span(data)};
  const int version = StreamUtil::ReadByte(stream);
  const std::string userId = StreamUtil::ReadText(stream), friendId = StreamUtil::ReadText(stream);
  const int accountType = StreamUtil::ReadByte(stream), startCount = StreamUtil::ReadInt(stream);
  StreamUtil::ReadLong(stream);
  const int flags = StreamUtil::ReadInt(stream);
  const std::int64_t lastCoinTime = version > 0 ? StreamUtil::ReadLong(stream) : lastCoinTime_.load();
  const Array<AccessCount> commonCounters =
      StreamUtil::ReadList(StreamUtil::ReadByte(stream), [&] { return ReadCounter(stream); });
  const Array<AccessCount> userCounters =
      StreamUtil::ReadList(StreamUtil::ReadByte(stream), [&] { return ReadCounter(stream); });
  const Array<ConnectTask> tasks = StreamUtil::ReadList(StreamUtil::ReadInt(stream), [&] { return ReadTask(stream); });

  // With an id that no service can have meant the player would stay locked out; without one he gets a new one.
  userId_ = service::IsPlayerId(userId) ? userId : "";
  friendId_ = service::IsPlayerId(friendId) ? friendId : "";
  accountType_ = accountType;
  startCount_ = startCount;
  ChangeFlags(0, flags);
  lastCoinTime_ = lastCoinTime;
  accessCounter_.Exchange(commonCounters);
  userCounter_.Exchange(userCounters);
  connectTaskList_.Set(tasks);
  OnLoad(stream);
}

void NuvraBase::LoadBestRecord(const Bytes& data) {
  const auto loads = [this](const Bytes& record) { return service::Attempt("service record", [&] { Load(record); }); };
  if (loads(data)) return;
  Array<Bytes> others;
  service::Attempt("other service records", [&] { others = OtherRecords(); });
  for (const Bytes& other : others) {
    if (!other.empty() && loads(other)) return;
  }
  // The next save overwrites it, and it holds the purchased coins.
  service::Attempt(DAMAGED_FILE, [&] { Storage::Write(Storage::MEDIA_DATAFOLDER, false, DAMAGED_FILE, data); });
}

Bytes NuvraBase::WriteGame() {
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, flag_ & ~DEVICE_FLAGS);
  OnWriteGame(stream);
  return std::move(stream).ToByteArray();
}

void NuvraBase::LoadGame(const Bytes& data) {
  CallBalance();
  if (!data.empty()) {
    ByteArrayInputStream stream{std::span(data)};
    ChangeFlags(DEVICE_FLAGS, StreamUtil::ReadInt(stream));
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
