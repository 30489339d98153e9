/*
 * Decodes a bonus record from a byte stream, field by field in the order in which it was written.
 */
#include "game/store/bonus/BonusItem.h"

#include "framework/io/IntentUtil.h"
#include "framework/io/streams/StreamUtil.h"

Array<GameAppliState> GameAppliState::ReadList(InputStream& stream) {
  return StreamUtil::ReadList(StreamUtil::ReadInt(stream), [&] {
    // Braces evaluate their items from left to right, so the id is read before the flags.
    return GameAppliState{StreamUtil::ReadInt(stream), StreamUtil::ReadInt(stream)};
  });
}

BonusItem::BonusItem(std::string_view packed) : BonusItem(IntentUtil::UnpackReceivedData(packed)) {}

BonusItem::BonusItem(const Bytes& record) {
  ByteArrayInputStream stream(record);
  gid_ = StreamUtil::ReadInt(stream);
  bonusValue_ = StreamUtil::ReadInt(stream);
  receivedTimeMillis_ = StreamUtil::ReadLong(stream);
  state_ = StreamUtil::ReadInt(stream);
  installDataGid_ = StreamUtil::ReadInt(stream);
  // The list's count follows 24 bytes of fixed fields: 4 + 4 + 8 + 4 + 4.
  gameAppliStateList_ = GameAppliState::ReadList(stream);
}
