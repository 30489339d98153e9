/*
 * Answers the game's bonus request as the companion app would. LaunchBonusFlow unpacks the
 * request, compares the day of its last receipt with today, and returns either a refusal or a
 * packed record with the coins. The streams carry no field names, so fields must be read and
 * written in exactly this order.
 */
#include "robot/Companion.h"

#include <array>

#include "engine/device/EscapedList.h"
#include "framework/io/IntentUtil.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/runtime/time/JCalendar.h"

namespace {

// The answer is complete on construction, so it never counts as running.
struct CompanionAnswer : engine::DeviceWork {
  CompanionAnswer(const std::string& code, const std::string& record)
      : result(engine::EscapedList(std::array<std::optional<std::string>, 3>{code, "", record})) {}
  bool IsRunning() override { return false; }
  std::string GetResult() override { return result; }

  const std::string result;
};

// Strings and rows vary in length, so everything before the receipt's time has to be read and
// dropped.
std::int64_t ReadLastReceipt(const Bytes& payload) {
  ByteArrayInputStream stream(payload);
  StreamUtil::ReadString(stream);  // user
  StreamUtil::ReadInt(stream);     // product
  StreamUtil::ReadString(stream);  // package
  // Only after a 0 byte does a table follow: a number of rows, each with its own number of values.
  for (int rows = StreamUtil::ReadByte(stream) == 0 ? StreamUtil::ReadInt(stream) : 0; rows > 0; --rows) {
    for (int rates = StreamUtil::ReadInt(stream); rates > 0; --rates) StreamUtil::ReadInt(stream);
  }
  StreamUtil::ReadString(stream);  // the bonus's name
  StreamUtil::ReadByte(stream);    // received today
  return StreamUtil::ReadLong(stream);
}

// Compares calendar days, not spans: 23:59 and 00:01 differ, though only two minutes lie between
// them.
std::string CompanionDayOf(std::int64_t time) {
  JCalendar calendar;
  calendar.SetTimeInMillis(time);
  return calendar.GetString("[YYYY]/[MM]/[DD]");
}

}  // namespace

Companion& Companion::Install() {
  engine::Device::Set(std::make_unique<Companion>());
  return static_cast<Companion&>(engine::Device::Get());
}

Ref<engine::DeviceWork> Companion::LaunchBonusFlow(const std::string& data, int /*requestCode*/) {
  const std::int64_t now = ClockTime::GetTime();
  if (CompanionDayOf(ReadLastReceipt(IntentUtil::UnpackReceivedData(data))) == CompanionDayOf(now)) {
    return New<CompanionAnswer>("3", "");
  }
  ByteArrayOutputStream record;
  for (const int field : {1, coins}) StreamUtil::WriteInt(record, field);
  StreamUtil::WriteLong(record, now);
  for (const int field : {-1, 1, 0}) StreamUtil::WriteInt(record, field);  // state, install record, game states
  const std::string packed = IntentUtil::PackSendData(std::move(record).ToByteArray());
  // A damaged record lacks its first four characters, while the code still reports "0".
  return New<CompanionAnswer>("0", damagesRecord ? packed.substr(4) : packed);
}
