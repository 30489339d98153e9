/*
 * Keeps the reservations in one list and turns it into bytes for a save and back. Reserving adds
 * an entry with an id from a counter in the game save; the other calls find entries by id or type
 * and change or remove them in place. Write and Load must agree on the order of the fields, since
 * the bytes carry no names.
 */
#include "game/store/service/MyNotify.h"

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/store/service/FCMReceiver.h"

MyNotify* MyNotify::GetInstance() {
  if (!instance_) instance_ = new MyNotify;
  // The cast holds only while no other kind of manager has been put into instance_ first.
  return static_cast<MyNotify*>(instance_);
}

MyNotify::MyNotify() {
  // A key of nothing but blanks counts as none.
  if (!StringUtil::Trim(FCMReceiver::GetInstance()->GetKit().PushKey()).empty()) pushEnable_ = true;
}

// Needs a loaded game save, because the id counter lives there. A type that is switched off is
// still reserved, only with `enabled` false.
int MyNotify::ReserveNotification(int type, std::int64_t delay, std::string_view text) {
  const AppData& world = *AppData::GetInstance();
  int& nextId = world.save_->ints[AppData::SAVEI_NOTIFICATION_ID];
  const int id = nextId;
  const bool enabled = world.IsNotificationEnabled(type);
  notifications_.push_back({id, type, delay, std::string(text), JSystem::CurrentTimeMillis(), enabled, false});
  CountUp(nextId);
  return id;
}

// An unknown id is ignored. The update time is renewed together with the delay.
void MyNotify::ChangeNotificationDelay(int id, std::int64_t delay) {
  const auto entry = std::ranges::find(notifications_, id, &Notification::id);
  if (entry == notifications_.end()) return;
  entry->delay = delay;
  entry->lastUpdateTime = JSystem::CurrentTimeMillis();
}

void MyNotify::SetNotificationEnabled(int type, bool enabled) {
  for (Notification& entry : notifications_) {
    if (entry.type == type) entry.enabled = enabled;
  }
}

// The type must match even when an id is given: type 1 with id 7 leaves an entry 7 of type 0
// alone.
void MyNotify::CancelNotification(int type, int id) {
  std::erase_if(notifications_,
                [=](const Notification& entry) { return entry.type == type && (id == -1 || entry.id == id); });
}

Bytes MyNotify::Write() const {
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, notifications_.Length());
  for (const Notification& entry : notifications_) {
    StreamUtil::WriteInt(stream, entry.id);
    StreamUtil::WriteInt(stream, entry.type);
    StreamUtil::WriteLong(stream, entry.delay);
    StreamUtil::WriteString(stream, entry.text);
    StreamUtil::WriteLong(stream, entry.lastUpdateTime);
    StreamUtil::WriteBoolean(stream, entry.enabled);
    StreamUtil::WriteBoolean(stream, entry.received);
  }
  return std::move(stream).ToByteArray();
}

void MyNotify::Load(const Bytes& data) {
  if (data.empty()) return;
  ByteArrayInputStream stream{std::span(data)};
  notifications_ = StreamUtil::ReadList(StreamUtil::ReadInt(stream), [&] {
    // Braces guarantee that the reads run from left to right; the arguments of an ordinary call
    // would have no fixed order.
    return Notification{.id = StreamUtil::ReadInt(stream),
                        .type = StreamUtil::ReadInt(stream),
                        .delay = StreamUtil::ReadLong(stream),
                        .text = StreamUtil::ReadString(stream),
                        .lastUpdateTime = StreamUtil::ReadLong(stream),
                        .enabled = StreamUtil::ReadBoolean(stream),
                        .received = StreamUtil::ReadBoolean(stream)};
  });
}
