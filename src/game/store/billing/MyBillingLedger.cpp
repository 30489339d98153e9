/*
 * Keeps the ledger of bought coins. Credit makes one entry for a delivery and puts it both in its
 * product, which saves it, and in consumeInfoList_, from which coins are counted and spent. Load
 * rebuilds that list from the products. Spending leaves records in paymentBuffer_ until
 * SendPaymentRecord takes them, and the game save holds buffer and ledger together, so that both
 * return to the same moment. Counting, spending, loading and saving hold data_ while they touch
 * these lists.
 */
#include <algorithm>
#include <ranges>

#include "base/Finally.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "game/data/MyConfig.h"
#include "game/screens/AppData.h"
#include "game/store/billing/ConsumeInfo.h"
#include "game/store/billing/CurrentCompany.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/billing/MyItem.h"
#include "game/store/billing/receipts/Receipt.h"
#include "game/store/service/ServiceSaves.h"

namespace {

/// From when the coins of an order are valid.
std::int64_t DeliveryTime(const std::optional<Purchase>& order) {
  // An order time of 0 or less counts as missing. The company's time is preferred, then the
  // order's, and the device's clock comes last.
  const bool hasTime = order && order->GetPurchaseTime() > 0;
  return CurrentCompany::Time().value_or(hasTime ? order->GetPurchaseTime() : JSystem::CurrentTimeMillis());
}

PaymentDataRecord RecordOfSpending(const ConsumeInfo& entry, int coins) {
  const std::int64_t now = ClockTime::GetTime();
  PaymentDataRecord record(entry.GetProductId(), entry.GetOrderId(), coins, PaymentDataRecord::ACT_NORMAL_USE);
  // A clock that answers -1 has no time to give, so the device's clock fills in.
  record.SetTimeStamp(now == -1 ? JSystem::CurrentTimeMillis() : now);
  record.SetSendFlags(true);
  record.SetPurchaseToken("ex");
  return record;
}

void NoteExpiry(ConsumeInfo& entry) {
  // Set before the early return, so that an entry with nothing left is also skipped in the frames
  // to come.
  entry.BitOn(ConsumeInfo::FLAG_LOG_ADDED);
  const int expired = entry.GetConsumeLife(false);
  if (expired == 0) return;
  AppData& world = *AppData::GetInstance();
  const int coins = world.GetCoinsNum();
  // The expired coins are taken as gone from the count already, so they are added back for the
  // count before: with 40 left and 10 expired, the history shows 50, then 40.
  world.AddCoinHistory(entry.GetPurchaseTime(), CoinHistoryType::VALIDITY_PERIOD_OUT, coins + expired, coins);
}

/// Where coins stay valid, the service hears of the first that would have expired, even if that request fails.
void ReportExpiryOnce(const ConsumeInfo& entry, std::int64_t now) {
  int& reports = AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_VALIDITY_PERIOD_OUT];
  if (reports != 0) return;
  // Raised before the thread starts, so that the next entry or frame doesn't start a second one.
  ++reports;
  // The thread gets copies of both times, since the reference to the entry may not outlive this
  // call.
  JThread([now, bought = entry.GetPurchaseTime()] {
    NuvraBase& client = NuvraBase::GetInstance();
    service::Attempt("store: expiry", [&] {
      const std::string query = NuvraBase::MakeQuery("userid", client.GetUserId()) +
                                NuvraBase::MakeQuery("currentTime", std::to_string(now / 1000)) +
                                NuvraBase::MakeQuery("purchaseTime", std::to_string(bought / 1000));
      Http::Connect(client.MakeUrl("validity_period_out.php" + query), std::nullopt, true);
      client.AccessCounter(NuvraBase::ACCESSCOUNT_USER, "period_out", 1, false);
    });
    // Stands outside the attempt, so the save is tried after a failed request too.
    ServiceSaves::TrySave();
  }).Start();
}

}  // namespace

// Gaining

void MyBilling::Credit(BillingItem& item, const std::optional<Purchase>& order) {
  if (item.GetProvisionType() != TICKET_PRODUCT) return;
  const std::int64_t time = DeliveryTime(order);
  if (Player* const company = CurrentCompany::Find()) {
    // Read before the entry joins the ledger, while the new coins are still missing from the
    // count: a pack of 10 for a company with 12 is noted as 12, then 22.
    const int coins = company->GetNumCoins();
    company->AddCoinHistory(time, CoinHistoryType::COIN_SHOP, coins, coins + item.GetProvisionValue(), true);
  }
  const Ref<ConsumeInfo> entry = New<ConsumeInfo>(&item, 0, time);
  entry->SetOrderId(order ? order->GetOrderId() : "");
  RestoreOrderId(*entry);
  // Both lists share one entry, so coins spent through the ledger are also gone from what the
  // product saves.
  static_cast<MyItem&>(item).consumeInfoList_.push_back(entry);
  consumeInfoList_.push_back(entry);
}

void MyBilling::RestoreOrderId(ConsumeInfo& entry) const {
  if (entry.IsSetOrderId()) return;
  const Array<Ref<Receipt>> receipts = GetReceipts();
  // With receipts A, B and C of the product, oldest first, and C held by another entry, this one
  // gets B. When all are taken, it stays without an id.
  for (const Ref<Receipt>& receipt : receipts | std::views::reverse) {
    const std::string orderId = receipt->GetOrderId();
    if (orderId.empty() || receipt->GetProductID() != entry.GetProductId()) continue;
    const bool isTaken = std::ranges::any_of(consumeInfoList_, [&](const Ref<ConsumeInfo>& other) {
      return other->GetProductId() == entry.GetProductId() && other->GetOrderId() == orderId;
    });
    if (!isTaken) return entry.SetOrderId(orderId);
  }
}

// Counting and spending

Array<Ref<ConsumeInfo>> MyBilling::GetConsumeInfoList() const {
  const std::lock_guard lock(data_);
  // The copy shares its entries with the ledger, so their coins can still change after the lock is
  // released.
  return consumeInfoList_;
}

int MyBilling::GetPurchaseCoin() const {
  const std::lock_guard lock(data_);
  int coins = 0;
  for (const Ref<ConsumeInfo>& entry : consumeInfoList_) {
    if (entry->IsConsume()) coins += entry->GetConsumeLife();
  }
  return coins;
}

int MyBilling::SubPurchaseCoin(int sub) {
  const std::lock_guard lock(data_);
  for (const Ref<ConsumeInfo>& entry : consumeInfoList_) {
    if (!entry->IsConsume()) continue;
    // SubConsumeLife answers what the entry could not cover. Spending 7 from an entry with 5
    // answers 2, so 5 were spent here and 2 pass on to the next entry.
    const int spent = sub - entry->SubConsumeLife(sub);
    sub -= spent;
    // Entries that gave nothing leave no record, and that includes those reached after the whole
    // sum was covered.
    if (spent > 0 && entry->Check(ConsumeInfo::FLAG_LOG_SEVER_DATA)) {
      paymentBuffer_.push_back(RecordOfSpending(*entry, spent));
    }
  }
  return sub;
}

void MyBilling::SendPaymentRecord(bool async) {
  std::unique_lock lock(data_);
  // The buffer is taken under the lock but sent without it, so a slow request doesn't hold up a
  // thread that spends or delivers. What is spent meanwhile waits for the next call.
  const Array<PaymentDataRecord> records = std::exchange(paymentBuffer_, {});
  lock.unlock();
  if (!records.empty()) NuvraBase::GetInstance().ConnectPaymemtMoney(NuvraBase::PAY_MODE_USE, records, async);
}

void MyBilling::UpdateConsumeInfo() {
  const std::optional<std::int64_t> now = CurrentCompany::Time();
  if (!now) return;
  const std::lock_guard lock(data_);
  for (const Ref<ConsumeInfo>& entry : consumeInfoList_) {
    if (!entry->IsConsume() || entry->Check(ConsumeInfo::FLAG_LOG_ADDED) || entry->IsValidityPeriod()) continue;
    // ReportExpiryOnce sets no flag on the entry, so it is called again in later frames and stops
    // at its own counter.
    MyConfig::VARIDITY_PERIOD_ENABLE() ? NoteExpiry(*entry) : ReportExpiryOnce(*entry, *now);
  }
}

// Saves

void MyBilling::Load(const Bytes& data) {
  const std::lock_guard lock(data_);
  // Declared after the lock, so it runs while the lock is still held, after a normal return and
  // after an exception alike.
  const Finally rebuild([this] { RebuildLedger(); });  // a failed load replaces the products' entries too
  BillingManager::Load(data);
}

void MyBilling::RebuildLedger() {
  consumeInfoList_.clear();
  for (const Ref<BillingItem>& item : GetItemList(true)) {
    std::ranges::copy(static_cast<const MyItem&>(*item).consumeInfoList_, std::back_inserter(consumeInfoList_));
  }
  // This is the order of spending. A stable sort keeps entries of the same time in the order of
  // their products, so the result is the same after each load.
  std::ranges::stable_sort(consumeInfoList_, {}, &ConsumeInfo::GetPurchaseTime);
}

/// The coins of the game that is left stay spent, so that is reported.
void MyBilling::NewGame(bool take) {
  // Comes first, while the buffer still belongs to the game that is being left.
  SendPaymentRecord(true);
  BillingManager::NewGame(take);
}

/// An int32 count, -1 for none, and for each record a bool that tells whether it follows; then the ledger, which older
/// saves lack. What was spent since that save is undone, so its records are dropped.
void MyBilling::LoadGameEx(const Bytes& data) {
  if (data.empty()) return;
  ByteArrayInputStream stream{std::span(data)};
  Array<PaymentDataRecord> records;
  // A count of -1 or 0 skips the loop and leaves an empty buffer.
  for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
    if (StreamUtil::ReadBoolean(stream)) records.emplace_back().Deserialize(stream);
  }
  const bool hasLedger = stream.Available() > 0;
  const Array<Ref<ConsumeInfo>> saved = hasLedger ? ConsumeInfo::ReadList(stream, nullptr) : Array<Ref<ConsumeInfo>>();

  // Everything has been read by now, so an exception from the stream leaves the buffer and the
  // ledger as they were.
  const std::lock_guard lock(data_);
  paymentBuffer_ = std::move(records);
  if (!hasLedger) return;
  // The entries are changed in place, because the products hold the same objects. None is removed,
  // so a pack that was bought after the save keeps its entry.
  for (const Ref<ConsumeInfo>& entry : consumeInfoList_) entry->Restore(saved);
}

Bytes MyBilling::WriteGameEx() const {
  // One hold covers both parts, so a spending can't be in the ledger and missing from the records.
  const std::lock_guard lock(data_);
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, paymentBuffer_.Length());
  for (const PaymentDataRecord& record : paymentBuffer_) {
    // LoadGameEx also accepts false here, for a record that is left out.
    StreamUtil::WriteBoolean(stream, true);
    record.Serialize(stream);
  }
  ConsumeInfo::WriteList(stream, consumeInfoList_);
  return std::move(stream).ToByteArray();
}
