/*
 * Saves a pack followed by its entries of the ledger, and reads both back in that order.
 */
#include "game/store/billing/MyItem.h"

#include "game/store/billing/ConsumeInfo.h"

void MyItem::Serialize(OutputStream& stream) const {
  BillingItem::Serialize(stream);
  ConsumeInfo::WriteList(stream, consumeInfoList_);
}

void MyItem::Deserialize(InputStream& stream) {
  BillingItem::Deserialize(stream);
  consumeInfoList_ = ConsumeInfo::ReadList(stream, this);
}
