#include "game/store/billing/CoinLogRecord.h"

#include "framework/io/streams/StreamUtilObjects.h"

// Stored as: int32 type, coins before and coins after; int64 time; the parameters with an int32 count, -1 for none.

void CoinLogRecord::Serialize(OutputStream& stream) const {
  for (const int value : {Type, Before, After}) StreamUtil::WriteInt(stream, value);
  StreamUtil::WriteLong(stream, Time);
  StreamUtil::WriteArray(stream, Params, sizeof(std::int32_t));
}

void CoinLogRecord::Deserialize(InputStream& stream) {
  for (SecureInt* value : {&Type, &Before, &After}) *value = StreamUtil::ReadInt(stream);
  Time = StreamUtil::ReadLong(stream);
  Params = StreamUtil::ReadArray<SecureInt>(stream, sizeof(std::int32_t));
}
