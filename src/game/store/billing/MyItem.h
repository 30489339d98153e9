#pragma once

#include "base/Array.h"
#include "base/Ref.h"
#include "game/store/billing/BillingItem.h"

class ConsumeInfo;

/// A pack of coins, with the entries of the ledger that its deliveries have made.
class MyItem : public BillingItem {
 public:
  /// The record of a BillingItem, an int32 count and the entries.
  void Serialize(OutputStream& stream) const override;
  void Deserialize(InputStream& stream) override;

  Array<Ref<ConsumeInfo>> consumeInfoList_;
};
