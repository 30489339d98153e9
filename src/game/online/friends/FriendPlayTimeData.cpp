/*
 * Writes and reads one record through StreamUtil; it carries no version of its own, so both
 * methods must keep the same fields in the same order.
 */
#include "game/online/friends/FriendPlayTimeData.h"

#include "framework/io/streams/StreamUtil.h"

// Stored: id (text), minutes, state (int32 each).

void FriendPlayTimeData::Serialize(OutputStream& stream) const {
  StreamUtil::WriteString(stream, friendId_);
  StreamUtil::WriteInt(stream, minute_);
  StreamUtil::WriteInt(stream, state_);
}

void FriendPlayTimeData::Deserialize(InputStream& stream) {
  friendId_ = StreamUtil::ReadText(stream);
  minute_ = StreamUtil::ReadInt(stream);
  state_ = StreamUtil::ReadInt(stream);
}
