#include "game/store/billing/MyItem.h"

#include "framework/io/streams/StreamUtil.h"
#include "game/store/billing/ConsumeInfo.h"

void MyItem::Serialize(OutputStream& stream) const {
  BillingItem::Serialize(stream);
  StreamUtil::WriteInt(stream, consumeInfoList_.Length());
  for (const Ref<ConsumeInfo>& entry : consumeInfoList_) entry->Serialize(stream);
}

void MyItem::Deserialize(InputStream& stream) {
  BillingItem::Deserialize(stream);
  consumeInfoList_ = StreamUtil::ReadList(StreamUtil::ReadInt(stream), [&] {
    const Ref<ConsumeInfo> entry = New<ConsumeInfo>(this, 0, 0);
    entry->Deserialize(stream);
    return entry;
  });
}
