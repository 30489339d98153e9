/*
 * Fills the catalogue from the product table, answers questions about it, and takes purchases and
 * restores through to delivery. A purchase passes the store's flow, is booked if it is a payment
 * product, then is logged and delivered by OnPaid. A restore reconciles what is owned before it
 * carries out the tasks. OnPaid changes state and log under data_ and lets go of it before it
 * reports and delivers.
 */
#include "game/store/billing/BillingManager.h"

#include <algorithm>

#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/service/ServiceSaves.h"

namespace {

/// For the player, after this thread's booking has failed.
std::string ExplainFailedBooking() {
  // With HTTP_OK the failure has no request error to show; the empty reason leads to the general
  // message at the end.
  const std::string reason = Http::GetErrorCode() == Http::HTTP_OK ? "" : Http::GetErrorText();
  // The order is already paid when booking fails, so for maintenance the player is told how the
  // goods can still arrive.
  if (reason.find(Language::LT("サーバーメンテナンス中です。")) != reason.npos) {
    return Language::LT(
        "サーバーメンテナンス中です。\n\n時間を置いてから\n以下の方法で商品が届きます。\n\n・購入履歴から復元\n・アプリ"
        "再起動");
  }
  if (reason.find("Server is under maintenance.") != reason.npos) {
    return "The server is currently undergoing maintenance.\n\n"
           "Please try again later and follow the steps below to receive your products.\n"
           "・Restore your purchases from the Purchase History menu.\n・Restart the app.";
  }
  return reason.empty() ? "購入が正常に完了しませんでした。" : reason;
}

}  // namespace

BillingManager::BillingManager() { instance_ = this; }

BillingManager::~BillingManager() {
  // A newer manager may have taken the place; its entry must stay.
  if (instance_ == this) instance_ = nullptr;
}

// The products

void BillingManager::Init(const ProductTable& table, const std::string& paymentProduct) {
  StoreBase::Init(table, paymentProduct);
  const std::lock_guard lock(data_);
  applyTaskList_.clear();
  purchaseLog_.clear();
  // Slots are addressed by the row's index, which must lie from 0 to ITEM_SLOTS - 1. Unused slots
  // stay null, so whoever walks items_ must test for that; itemList_ has no gaps.
  items_ = Items(ITEM_SLOTS);
  itemList_.clear();
  for (const Array<std::string>& columns : table) {
    const ProductRow row(columns);
    const Ref<BillingItem> item = CreateItem();
    item->Init(row.index, row.flags, row.productId, row.name, row.price, row.type, row.explain);
    items_[row.index] = item;
    itemList_.push_back(item);
  }
  GroupItems();
}

Ref<BillingItem> BillingManager::CreateItem() const { return New<BillingItem>(); }

void BillingManager::GroupItems() {
  itemGroup_.clear();
  for (const Ref<BillingItem>& item : itemList_) {
    const std::string series = item->GetSeriesName();
    // An empty series name matches no group, so each product outside a series gets its own.
    // members[0] exists because a new group receives its first product at once.
    const auto group = std::ranges::find_if(
        itemGroup_, [&](const Items& members) { return !series.empty() && members[0]->GetSeriesName() == series; });
    (group == itemGroup_.end() ? itemGroup_.emplace_back() : *group).push_back(item);
  }
  // Numbers 3, 1, 2 become 1, 2, 3, and equal ones keep the table's order. The first member later
  // stands for the group when details are fetched.
  for (Items& group : itemGroup_) std::ranges::stable_sort(group, {}, &BillingItem::GetSeriesNumber);
}

Ref<BillingItem> BillingManager::GetItem(const std::string& productId) const {
  const auto item = std::ranges::find(itemList_, productId, &BillingItem::GetProductId);
  return item == itemList_.end() ? nullptr : *item;
}

BillingManager::Items BillingManager::GetItemList(bool game) const {
  Items items = itemList_;
  std::erase_if(items, [&](const Ref<BillingItem>& item) { return item->Check(BillingItem::FLAG_GAMEONLY) != game; });
  return items;
}

BillingManager::Items BillingManager::GetSales() const {
  // Asked once, so that the whole list is judged by the same answer.
  const bool isPlaying = CheckPlayingGame();
  Items items = itemList_;
  std::erase_if(items, [&](const Ref<BillingItem>& item) {
    return item->Check(BillingItem::FLAG_NOTSALE) || (item->Check(BillingItem::FLAG_GAMEONLY) && !isPlaying) ||
           (item->CheckTestProduct() && !Config::DEBUG);
  });
  return items;
}

// Buying

bool BillingManager::LaunchPurchaseFlow(const Ref<BillingItem>& item) {
  // One payment product on sale anywhere in the table is enough for the maintenance check,
  // whichever item is being bought. It comes before the store's flow, thus before money is taken.
  const bool sellsPaymentProducts = std::ranges::any_of(items_, [](const Ref<BillingItem>& slot) {
    return slot && !slot->Check(BillingItem::FLAG_NOTSALE) && IsPaymentProduct(slot->GetProductId());
  });
  if (sellsPaymentProducts) CheckPaymentMaintenance();

  std::optional<Purchase> purchase;
  ServiceSaves::RunAndSave([&] {
    NuvraBase::GetInstance().AccessCounter(NuvraBase::ACCESSCOUNT_COMMON, "shop");
    ClearProvision(*item);
    purchase = StoreBase::LaunchPurchaseFlow(item->GetProductId());
    if (!purchase) return;
    // Must precede OnPaid: when booking throws, the order is neither logged nor delivered here.
    if (IsPaymentProduct(item->GetProvisionType())) BookOrExplain(*item, *purchase);
    OnPaid(item, *purchase);
  });
  return purchase.has_value();
}

void BillingManager::BookOrExplain(const BillingItem& item, const Purchase& purchase) {
  try {
    BookPayment(item, purchase);
  } catch (const ThreadAbortException&) {
    // An aborted thread is no failed booking, so the player gets no message.
    throw;
  } catch (const Exception&) {
    ShowError(ExplainFailedBooking());
    throw;
  }
}

void BillingManager::OnPaid(const Ref<BillingItem>& item, const Purchase& purchase) {
  NuvraBase::GetInstance().AccessCounter(NuvraBase::ACCESSCOUNT_COMMON, "purchase");
  {
    // State and log entry change in one hold of the lock, so no other holder meets a purchased
    // product whose order isn't logged yet.
    const std::lock_guard lock(data_);
    item->SetPurchase(purchase);
    item->ChangeState(BillingItem::STATE_PURCHASED);
    item->recovery_ = false;
    item->purchaseNow_ = true;
    AddPurchaseLog(item->GetProductId(), PurchaseRecord::PURCHASE, purchase);
  }
  ReportPurchaseLog();
  // Comes after the log entry, since the log decides what is owed.
  UpdateApplyTask(true);
}

bool BillingManager::CallRestoreFlow(std::string& message) {
  bool isRestored = false;
  const bool hasEnded = service::Attempt("store: restore", [&] {
    isRestored = Restore() == RestoreResult::Complete;
    if (!isRestored) return;
    UpdateBillingItems(false);
    UpdateApplyTask(false);
  });
  if (!hasEnded) {
    message = Http::GetErrorText();
  } else if (isRestored) {
    message = Language::Japanese() ? "課金情報の復元が完了しました。" : "Purchase info restored.";
  } else {
    message = Language::Japanese() ? "復元エラー" : "Error";
  }
  // Both are needed: if Restore completes but a later step fails, isRestored is already true while
  // hasEnded is false.
  return hasEnded && isRestored;
}
