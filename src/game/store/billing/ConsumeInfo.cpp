/*
 * Tracks the coins left in one delivered pack: how they are spent, when they expire and how they
 * are stored. The constructor fills an entry from its product, SubConsumeLife draws on it, and
 * GetConsumeLife hides coins whose validity has run out. Restore sets an entry back to its state
 * in an older save. parent_ is a plain pointer that has to outlive the entry.
 */
#include "game/store/billing/ConsumeInfo.h"

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "game/data/MyConfig.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/billing/CurrentCompany.h"
#include "game/store/billing/MyBilling.h"

ConsumeInfo::ConsumeInfo(BillingItem* parent, int bonus, std::int64_t purchaseTime)
    : parent_(parent), purchaseTime_(purchaseTime) {
  if (!parent) return;
  productId_ = parent->GetProductId();
  if (parent->GetPurchase()) orderId_ = parent->GetPurchase()->GetOrderId();
  if (parent->GetProvisionType() != MyBilling::TICKET_PRODUCT) return;
  bonusValue_ = bonus;
  consumeLifeMax_ = parent->GetProvisionValue();
  // The bonus counts on top of the maximum: a value of 100 with a bonus of 20 starts at 120 coins
  // left.
  consumeLifeNow_ = consumeLifeMax_ + bonus;
  BitOn(FLAG_LOG_SEVER_DATA);
}

int ConsumeInfo::GetConsumeLife(bool invalidIsZero) const {
  const int left = consumeLifeNow_;
  // Expired coins are hidden, not erased: passing false still shows them.
  return left != 0 && invalidIsZero && MyConfig::VARIDITY_PERIOD_ENABLE() && !IsValidityPeriod() ? 0 : left;
}

int ConsumeInfo::SubConsumeLife(int sub) {
  // With 50 coins left, a request for 80 spends 50 and returns 30. An expired entry spends nothing
  // and returns the whole request, as does a negative one.
  const int spent = std::max(std::min(sub, GetConsumeLife()), 0);
  consumeLifeNow_ -= spent;
  return sub - spent;
}

void ConsumeInfo::Restore(const Array<Ref<ConsumeInfo>>& saved) {
  const auto before = std::ranges::find_if(saved, [this](const Ref<ConsumeInfo>& entry) {
    return entry->productId_ == productId_ && entry->orderId_ == orderId_ && entry->purchaseTime_ == purchaseTime_;
  });
  const bool isLater = before == saved.end();
  consumeLifeNow_ = isLater ? consumeLifeMax_ + bonusValue_ : +(*before)->consumeLifeNow_;
  // The older save can't have this pack's expiry in its history, so the mark is dropped and the
  // expiry can be logged again.
  flag_ = isLater ? flag_ & ~FLAG_LOG_ADDED : +(*before)->flag_;
}

std::int64_t ConsumeInfo::GetPurchaseTime() const {
  if (!parent_) return 0;
  // A consumable keeps its own time, because the item's purchase is replaced when the next pack is
  // taken over.
  if (parent_->Check(BillingItem::FLAG_CONSUME)) return purchaseTime_;
  const bool isOwned = parent_->GetState() == BillingItem::STATE_PURCHASED && parent_->GetPurchase();
  return isOwned ? parent_->GetPurchase()->GetPurchaseTime() : 0;
}

std::int64_t ConsumeInfo::GetValidityPeriod() const {
  const std::int64_t bought = GetPurchaseTime();
  if (bought < 1) return 0;
  const std::optional<std::int64_t> companyTime = CurrentCompany::Time();
  const std::int64_t now = companyTime ? *companyTime : ClockTime::GetTime();
  const std::int64_t period = Config::DEBUG ? debugValiditySeconds_ : VALIDITY_SECONDS;
  // Milliseconds become seconds here: a pack bought 10 days ago has 15,552,000 - 864,000 =
  // 14,688,000 seconds left.
  return std::max<std::int64_t>(period - (now - bought) / 1000, 0);
}

std::string ConsumeInfo::GetValidityPeriodStr() const {
  const std::int64_t seconds = GetValidityPeriod();
  if (seconds < 1) return Language::LT("有効期間が過ぎました");
  // A started day counts as a whole one, so 90,000 seconds show as 2 days.
  if (seconds >= DAY_SECONDS) return Language::LT("有効期間 <0>日", seconds / DAY_SECONDS + 1);
  return Language::LT("有効期間 <0>:<1>:<2>",
                      StringUtil::Join("\t", seconds / 3600, StringUtil::Format(seconds / 60 % 60, 2, '0'),
                                       StringUtil::Format(seconds % 60, 2, '0')));
}

void ConsumeInfo::Serialize(OutputStream& stream) const {
  for (const int coins : {consumeLifeNow_, consumeLifeMax_, bonusValue_}) StreamUtil::WriteInt(stream, coins);
  StreamUtil::WriteLong(stream, purchaseTime_);
  StreamUtil::WriteInt(stream, flag_);
  // The flags come before the ids, since the reader needs them to know whether ids follow.
  if (!Check(FLAG_LOG_SEVER_DATA)) return;
  StreamUtil::WriteString(stream, productId_);
  StreamUtil::WriteString(stream, orderId_);
}

void ConsumeInfo::Deserialize(InputStream& stream) {
  for (SecureInt* coins : {&consumeLifeNow_, &consumeLifeMax_, &bonusValue_}) *coins = StreamUtil::ReadInt(stream);
  purchaseTime_ = StreamUtil::ReadLong(stream);
  flag_ = StreamUtil::ReadInt(stream);
  if (!Check(FLAG_LOG_SEVER_DATA)) return;
  productId_ = StreamUtil::ReadText(stream);
  orderId_ = StreamUtil::ReadText(stream);
}

void ConsumeInfo::WriteList(OutputStream& stream, const Array<Ref<ConsumeInfo>>& entries) {
  StreamUtil::WriteInt(stream, entries.Length());
  for (const Ref<ConsumeInfo>& entry : entries) entry->Serialize(stream);
}

Array<Ref<ConsumeInfo>> ConsumeInfo::ReadList(InputStream& stream, BillingItem* parent) {
  return StreamUtil::ReadList(StreamUtil::ReadInt(stream), [&] {
    // The parent isn't stored, so it is passed in. Without FLAG_LOG_SEVER_DATA in the stream, the
    // ids taken from it here remain.
    const Ref<ConsumeInfo> entry = New<ConsumeInfo>(parent, 0, 0);
    entry->Deserialize(stream);
    return entry;
  });
}
