/*
 * Keeps the purchase log, answers from it which orders are still owed, and reports it to the game
 * service. Delivery writes states through AddPurchaseLog and asks OrderToServe and IsServed what
 * to do next. Entries marked send_ go out in ConnectRegistMarketPurchase, which works on a copy so
 * that data_ is free during the request. Pointers from the Find methods lead into purchaseLog_, so
 * they last only while the lock is held and the log doesn't grow.
 */
#include <algorithm>
#include <ranges>

#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/billing/BillingManager.h"

void BillingManager::AddPurchaseLog(const std::string& productId, int state, const std::optional<Purchase>& purchase) {
  const std::string orderId = purchase ? purchase->GetOrderId() : "";
  const std::lock_guard lock(data_);
  PurchaseRecord* record = FindRecord(productId, orderId);
  // Without an order id no entry is made; the state goes to the product's newest entry, or nowhere
  // if it has none.
  if (!record && !orderId.empty()) record = &purchaseLog_.emplace_back(productId, orderId);
  if (record) record->ChangeState(state, purchase);
}

Array<PurchaseRecord> BillingManager::GetPurchaseLog() const {
  const std::lock_guard lock(data_);
  return purchaseLog_;
}

void BillingManager::ClearPurchaseLog() {
  const std::lock_guard lock(data_);
  purchaseLog_.clear();
}

// What is owed. The caller holds the lock.

const PurchaseRecord* BillingManager::FindRecord(const std::string& productId, const std::string& orderId) const {
  // Newest first, so an empty order id selects the latest entry of the product.
  for (const PurchaseRecord& record : purchaseLog_ | std::views::reverse) {
    if (record.GetProductId() == productId && (orderId.empty() || record.GetOrderId() == orderId)) return &record;
  }
  return nullptr;
}

PurchaseRecord* BillingManager::FindRecord(const std::string& productId, const std::string& orderId) {
  return const_cast<PurchaseRecord*>(std::as_const(*this).FindRecord(productId, orderId));
}

const PurchaseRecord* BillingManager::FindOpenOrder(const BillingItem& item) const {
  // Oldest first, unlike FindRecord, so open orders are served in the order in which they were
  // logged.
  const auto record = std::ranges::find_if(purchaseLog_, [&](const PurchaseRecord& entry) {
    return entry.IsOpenOrder() && entry.GetProductId() == item.GetProductId();
  });
  return record == purchaseLog_.end() ? nullptr : &*record;
}

std::optional<Purchase> BillingManager::OrderToServe(const BillingItem& item) const {
  const PurchaseRecord* const open = FindOpenOrder(item);
  const std::optional<Purchase>& current = item.GetPurchase();
  // An open order goes before the current purchase: with A1 open and A2 on the item, A1 is served,
  // through a Purchase made from its id alone.
  if (!open || (current && current->GetOrderId() == open->GetOrderId())) return current;
  return Purchase::OfOrder(open->GetOrderId());
}

bool BillingManager::IsServed(const BillingItem& item) const {
  if (!item.Check(BillingItem::FLAG_CONSUME)) return false;
  const std::optional<Purchase> order = OrderToServe(item);
  const std::string orderId = order ? order->GetOrderId() : "";
  const PurchaseRecord* const record = FindRecord(item.GetProductId(), orderId);
  // Without an order id there is nothing to tell packs apart, so one entry of the product in
  // whatever state counts as served.
  return record && (orderId.empty() || record->HasReached(PurchaseRecord::PROVISION));
}

// The game service

void BillingManager::ConnectRegistMarketPurchase() {
  NuvraBase& client = NuvraBase::GetInstance();
  if (!client.CheckUserId()) return;
  Array<std::string> lines;
  for (const PurchaseRecord& record : GetPurchaseLog()) {
    if (record.send_) lines.push_back(record.ToLine());
  }
  if (lines.empty()) return;

  const Bytes body = StringEx::GetBytes(StringUtil::Join("\t", lines));
  Http::Connect(client.MakeUrl("regist_market_purchase.php", body) + GetMarketPurchaseFooterParam(), body, true);

  // A record that has changed during the request keeps its mark.
  const std::lock_guard lock(data_);
  for (PurchaseRecord& record : purchaseLog_) {
    // Compared by text, not by position, because the log may have grown or been cleared meanwhile.
    // If the request throws, the marks stay for the next report.
    if (record.send_ && std::ranges::count(lines, record.ToLine()) > 0) record.send_ = false;
  }
}

BillingManager::Orders BillingManager::ConnectGetMarketPurchase() {
  NuvraBase& client = NuvraBase::GetInstance();
  if (!client.CheckUserId()) return {};
  ConnectRegistMarketPurchase();
  const std::string url = client.MakeUrl("get_market_purchase.php" + NuvraBase::MakeQuery("state", "0"));
  const Bytes answer = Http::Connect(url + GetMarketPurchaseFooterParam(), std::nullopt, true);
  Orders orders;
  for (const std::string& line : StringUtil::Split(JString::New(answer), "\n")) {
    orders.push_back(StringUtil::Split(line, ","));
  }
  return orders;
}

void BillingManager::ReportPurchaseLog() {
  const auto report = [this] { service::Attempt("store: log", [this] { ConnectRegistMarketPurchase(); }); };
  // The UI thread doesn't wait for the request, but another caller does, so it should not hold
  // data_ here.
  Host::Get().CheckUiThread() ? JThread(report).Start() : report();
}
