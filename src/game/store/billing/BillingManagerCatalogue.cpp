/*
 * Brings ownership, prices and explanations in step with the store and the service.
 * UpdateBillingItems runs a wanted restore, reconciles each product with receipts and the
 * service's open orders, fetches details if needed, saves changes and then processes incomplete
 * payments. The service is asked before data_ is taken; the inventory is queried while it is held.
 * A product known only from the service's list is marked with recovery_, which keeps it owned
 * without a receipt.
 */
#include <algorithm>

#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Attempt.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/BillingManager.h"
#include "game/store/billing/receipts/Inventory.h"
#include "game/store/service/ServiceSaves.h"

namespace {

constexpr int FIRST_BATCH_SIZE = 20;

Array<std::string> IdsOnSale(const BillingManager::Items& items) {
  Array<std::string> ids;
  for (const Ref<BillingItem>& item : items) {
    if (!item->Check(BillingItem::FLAG_NOTSALE)) ids.push_back(item->GetProductId());
  }
  return ids;
}

}  // namespace

void BillingManager::UpdateBillingItems(bool detail, bool marketPHP) {
  if (!IsInitialized()) return;
  // The exchange comes first, so only the first call in a run looks at the restore request,
  // whether or not one was wanted.
  if (!bootCheckRestore_.exchange(true) && GetRestoreRequest() == RESTORE_WANTED) Restore();

  const bool needsDetails = detail || HasIncompletePayments();
  const bool hasChanged = ReconcileItems(marketPHP && !recoveryCheck_ ? FetchOpenOrders() : Orders());
  const std::optional<std::string> unknownId = needsDetails ? UpdateDetails() : std::nullopt;
  // Reached only when the steps above haven't thrown; after a failed fetch the next call can ask
  // the service again.
  recoveryCheck_ = true;
  if (hasChanged) ServiceSaves::TrySave();
  ProcessIncompletePayments();
  // Thrown last, so that an unknown product holds up neither the save nor the payments.
  if (unknownId && !Config::FENRO_EDITOR) throw IOException(Language::LT("存在しないサービスID:<0>", *unknownId));
}

BillingManager::Orders BillingManager::FetchOpenOrders() {
  try {
    return ConnectGetMarketPurchase();
  } catch (const IOException& failure) {
    // A 404 counts as an empty list. Other failures go up and end the update before any product is
    // reconciled.
    if (!failure.Message().starts_with("404 Not Found")) throw;
    Log::Info("store: the service keeps no list of purchases");
    return {};
  }
}

// What is owned

bool BillingManager::ReconcileItems(const Orders& orders) {
  // The inventory is taken under the lock: a pack that another thread consumes meanwhile must not count as owned.
  const std::lock_guard lock(data_);
  const Inventory inventory = QueryInventory(IdsOnSale(itemList_));
  bool hasChanged = false;
  for (const Ref<BillingItem>& item : itemList_) {
    if (const Purchase* const purchase = inventory.GetPurchase(item->GetProductId())) {
      // Unlike a short-circuiting ||, |= makes the call for every product even after a change was
      // found.
      hasChanged |= TakeOwnership(item, *purchase);
    } else {
      // Must run before DropOwnership, which would put the product back on sale if recovery_
      // weren't set yet.
      hasChanged |= Recover(*item, orders);
      DropOwnership(item);
    }
  }
  return hasChanged;
}

bool BillingManager::TakeOwnership(const Ref<BillingItem>& item, const Purchase& purchase) {
  item->recovery_ = false;
  item->SetPurchase(purchase);
  // The receipt is refreshed in any case, but only the step from sale to purchased is logged and
  // counts as a change.
  if (item->GetState() == BillingItem::STATE_PURCHASED) return false;
  item->ChangeState(BillingItem::STATE_PURCHASED);
  // The product is owned again, so a taking back that is still due must not happen.
  RemoveApplyTask(item, ApplyTask::TYPE_CANCEL);
  AddPurchaseLog(item->GetProductId(), PurchaseRecord::PURCHASE, purchase);
  return true;
}

/// Takes an order that the service knows as bought and of which this device has no receipt.
bool BillingManager::Recover(BillingItem& item, const Orders& orders) {
  if (!item.Check(BillingItem::FLAG_CONSUME)) return false;
  bool hasChanged = false;
  for (const Array<std::string>& order : orders) {
    // An empty order id must not reach FindRecord, which would take it for the product's last
    // order.
    if (order.Length() < 2 || order[0] != item.GetProductId() || order[1].empty()) continue;
    PurchaseRecord* const record = FindRecord(order[0], order[1]);
    const bool isConsumed = record && record->HasReached(PurchaseRecord::CONSUME);
    // An order neither consumed in the log nor covered by a receipt is taken as owned. If the log
    // has it as consumed, or a receipt is there, its record is only marked to be sent again.
    if (!isConsumed && !FindReceiptOfOrder(order[1])) {
      item.SetPurchase(Purchase::OfOrder(order[1]));
      item.ChangeState(BillingItem::STATE_PURCHASED);
      item.recovery_ = hasChanged = true;
    } else if (record) {
      record->send_ = hasChanged = true;  // the service has missed a report
    }
  }
  return hasChanged;
}

void BillingManager::DropOwnership(const Ref<BillingItem>& item) {
  if (item->GetState() == BillingItem::STATE_PURCHASED && !item->recovery_) {
    item->ChangeState(BillingItem::STATE_SALE);
    // The log still owes an open order, so its delivery stays due even without a receipt.
    if (!FindOpenOrder(*item)) RemoveApplyTask(item, ApplyTask::TYPE_PROVISION);
  }
  // Also reached by a product that was put back on sale just above. The forced check counts a
  // game's product without a running game, and an equal task isn't added twice.
  if (item->GetState() == BillingItem::STATE_SALE && item->CheckProvision(true)) {
    AddApplyTask(New<ApplyTask>(item, ApplyTask::TYPE_CANCEL, false), false);
  }
}

// Prices and explanations

std::optional<std::string> BillingManager::UpdateDetails() {
  std::optional<std::string> unknownId;
  for (const Ref<BillingItem>& item : UpdateDetailsInBatches()) {
    service::Attempt("store: details of " + item->GetProductId(), [&] {
      // Only an answer that lacks the product makes it unknown; a failed request ends in Attempt
      // and proves nothing. The first such id is kept.
      if (!CopyDetails({item}).empty() && !unknownId) unknownId = item->GetProductId();
    });
  }
  const std::lock_guard lock(data_);
  // Only first members were asked for, so the rest of each series takes over their details.
  for (const Items& group : itemGroup_) {
    for (const Ref<BillingItem>& member : group) {
      member->price_ = group[0]->price_;
      member->type_ = group[0]->type_;
      member->explain_ = group[0]->explain_;
    }
  }
  return unknownId;
}

/// Asks for the first member of each group. A batch that fails is halved.
BillingManager::Items BillingManager::UpdateDetailsInBatches() {
  Items missing;
  // With 25 groups the batches are 0 to 19 and 20 to 24. If the first fails, 0 to 9 is tried next.
  // The size never grows again: 20, 10, 5, 2, 1, and a failure at 1 makes it 0 and ends the loop,
  // leaving the remaining groups with their old details.
  for (int next = 0, size = FIRST_BATCH_SIZE; next < itemGroup_.Length() && size > 0;) {
    Items batch;
    for (int group = next; group < std::min(next + size, itemGroup_.Length()); ++group) {
      batch.push_back(itemGroup_[group][0]);
    }
    // CopyDetails returns before anything is appended, so a failed batch leaves no entries that
    // its retry would double.
    const bool isAnswered =
        service::Attempt("store: details", [&] { std::ranges::copy(CopyDetails(batch), std::back_inserter(missing)); });
    if (isAnswered) {
      next += batch.Length();
    } else {
      size /= 2;
    }
  }
  return missing;
}

BillingManager::Items BillingManager::CopyDetails(const Items& items) {
  const std::lock_guard lock(data_);
  const Inventory inventory = QueryInventory(IdsOnSale(items));
  Items missing;
  for (const Ref<BillingItem>& item : items) {
    if (const SkuDetails* const details = inventory.GetSkuDetails(item->GetProductId())) {
      const bool isInApp = details->GetTypeA() == IabHelper::ITEM_TYPE_INAPP;
      item->price_ = details->GetPrice();
      item->type_ = isInApp ? BillingItem::TYPE_INAPP : BillingItem::TYPE_OTHER;
      // The description carries line breaks as a backslash and an "n"; they become real ones.
      item->explain_ = StringUtil::Replace(details->GetDescription(), "\\n", "\n");
    } else if (!item->Check(BillingItem::FLAG_NOTSALE)) {
      // Products not for sale were left out of the query, so their absence doesn't count.
      missing.push_back(item);
    }
  }
  return missing;
}
