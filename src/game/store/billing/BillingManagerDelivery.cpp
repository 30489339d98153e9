/*
 * Turns what the store's items and purchase log say is due into tasks, and carries those tasks
 * out. A pass of UpdateApplyTask takes deliveryLock_, lets RegistDueTasks consume packs and queue
 * tasks, then runs the queue one task at a time through Serve or Cancel. The purchase log tells
 * whether an order of a consumable has been served, so Serve can skip a repeated task. data_
 * guards items, tasks and log; nested calls take it again, so it has to be recursive.
 */
#include <algorithm>

#include "framework/runtime/Host.h"
#include "framework/service/NuvraBase.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/BillingManager.h"
#include "game/store/billing/receipts/Receipt.h"
#include "game/store/service/ServiceSaves.h"

// What is due

bool BillingManager::CheckRegistApply(const Ref<BillingItem>& item, int type) const {
  const std::lock_guard lock(data_);
  if (!item || SearchApplyTask(item, type) >= 0) return false;
  if (item->Check(BillingItem::FLAG_GAMEONLY) && !CheckPlayingGame()) return false;

  const bool isConsumable = item->Check(BillingItem::FLAG_CONSUME), isDelivered = item->CheckProvision(true);
  if (type == ApplyTask::TYPE_CANCEL) {
    return !isConsumable && item->GetState() != BillingItem::STATE_PURCHASED && isDelivered;
  }
  const bool isOwned = item->GetState() != BillingItem::STATE_SALE || item->consuming_;
  // A consumable is due even when its delivered flag is set, since another pack is another
  // delivery. An order left open in the log makes it due even in STATE_SALE.
  return isConsumable ? isOwned || FindOpenOrder(*item) : isOwned && !isDelivered;
}

bool BillingManager::CheckNextConsume() const {
  return std::ranges::any_of(itemList_, [this](const Ref<BillingItem>& item) {
    return item->Check(BillingItem::FLAG_CONSUME) && CheckRegistApply(item, ApplyTask::TYPE_PROVISION);
  });
}

// Making tasks

std::unique_lock<RequestLock> BillingManager::BeginDelivery() {
  // A worker thread waits for its turn. The UI thread must not block: if the lock is taken, it
  // sets retryApply_ and gets a lock that owns nothing, which callers have to test.
  if (!Host::Get().CheckUiThread()) return std::unique_lock(deliveryLock_);
  std::unique_lock turn(deliveryLock_, std::try_to_lock);
  if (!turn) retryApply_ = true;
  return turn;
}

bool BillingManager::RegistApplyTask(bool notice) {
  const std::unique_lock turn = BeginDelivery();
  return turn && RegistDueTasks(notice);
}

bool BillingManager::RegistDueTasks(bool notice) {
  const bool savesFirst = notice && NeedsSafetySave();
  const bool mayConsume = !savesFirst || ServiceSaves::TrySaveAll();
  bool hasConsumed = false, hasNewTasks = false;
  {
    const std::lock_guard lock(data_);
    const int tasksBefore = applyTaskList_.Length();
    for (const Ref<BillingItem>& item : itemList_) {
      if (CheckRegistApply(item, ApplyTask::TYPE_CANCEL)) {
        AddApplyTask(New<ApplyTask>(item, ApplyTask::TYPE_CANCEL, notice), false);
      }
      // A pack that was delivered before it was consumed makes no task: the next one follows at once.
      while (CheckRegistApply(item, ApplyTask::TYPE_PROVISION) && RegistProvision(item, notice, mayConsume)) {
        // A pack was consumed. If it also made a task, the next check finds that task and the loop
        // ends, so a second paid pack waits until the first is delivered.
        hasConsumed = true;
      }
    }
    hasNewTasks = applyTaskList_.Length() != tasksBefore;
  }
  if (hasConsumed) ReportPurchaseLog();
  // The first save was made before anything was consumed, so a second one is needed to hold the
  // new item states, tasks and log entries.
  if (savesFirst && mayConsume) ServiceSaves::TrySaveAll();
  return hasNewTasks;
}

/// A pack for the game is about to be consumed, and no save has been tried for it yet.
bool BillingManager::NeedsSafetySave() const {
  const std::lock_guard lock(data_);
  return std::ranges::any_of(itemList_, [this](const Ref<BillingItem>& item) {
    return item->Check(BillingItem::FLAG_CONSUME) && item->Check(BillingItem::FLAG_GAMEONLY) && !item->consuming_ &&
           CheckRegistApply(item, ApplyTask::TYPE_PROVISION);
  });
}

bool BillingManager::RegistProvision(const Ref<BillingItem>& item, bool notice, bool mayConsume) {
  const bool isConsumable = item->Check(BillingItem::FLAG_CONSUME);
  if (isConsumable && !notice) return false;
  // With an open order in the log, a task is made for that order first, and the purchase that the
  // item holds now is not consumed yet.
  const bool consumes = isConsumable && !FindOpenOrder(*item);
  if (consumes && !ConsumePurchase(*item, mayConsume)) return false;
  if (!IsServed(*item)) AddApplyTask(New<ApplyTask>(item, ApplyTask::TYPE_PROVISION, notice), false);
  if (!consumes) return false;
  // Another pack of the product that is paid for comes after this one's report.
  if (const Ref<Receipt> next = FindUnconsumedReceipt(item->GetProductId())) TakeOwnership(item, next->GetPurchase());
  return true;
}

bool BillingManager::ConsumePurchase(BillingItem& item, bool mayConsume) {
  NuvraBase::GetInstance().SetReserveSave(false);
  // After a failed save, consuming_ keeps the pack due but makes NeedsSafetySave pass over it. The
  // first pass ends here with the mark set; the next one, if no other pack asks for a save, gets
  // mayConsume true, clears the mark and consumes.
  item.consuming_ = !mayConsume;
  if (!mayConsume || !(item.recovery_ || Consume(item))) return false;
  item.recovery_ = false;
  item.ChangeState(BillingItem::STATE_SALE);
  AddPurchaseLog(item.GetProductId(), PurchaseRecord::CONSUME, item.GetPurchase());
  return true;
}

bool BillingManager::Consume(BillingItem& item) {
  const std::lock_guard lock(data_);
  if (!item.GetPurchase()) {
    // No catalogue update has attached one since the start.
    const Ref<Receipt> receipt = FindUnconsumedReceipt(item.GetProductId());
    if (!receipt) return false;
    // Attached before consuming, because ConsumePurchase logs under this purchase's order id, and
    // without an id AddPurchaseLog makes no new entry.
    item.SetPurchase(receipt->GetPurchase());
  }
  return ConsumeItem(*item.GetPurchase());
}

// Carrying them out

void BillingManager::UpdateApplyTask(bool notice) {
  if (!IsInitialized()) return;
  const std::unique_lock turn = BeginDelivery();
  if (!turn) return;
  const bool isPlaying = CheckPlayingGame();
  RegistDueTasks(notice);
  while (ExecuteNextTask(isPlaying)) continue;
}

/// A task that is handled but stays in the list, while its report is shown, stays locked.
bool BillingManager::ExecuteNextTask(bool isPlaying) {
  std::unique_lock lock(data_);
  // Works on a copy, so that a task runs without data_ and may change the list. After one task the
  // caller comes back for a fresh copy.
  const Tasks tasks = applyTaskList_;
  lock.unlock();
  for (const Ref<ApplyTask>& task : tasks) {
    // The exchange claims a task in one step, so two threads can't both run it. Game tasks are
    // skipped before that and stay unclaimed until a game is played.
    if ((task->IsGameApply() && !isPlaying) || task->lock_.exchange(true)) continue;
    if (ExecuteApplyTask(task)) return true;
    task->lock_ = false;
  }
  return false;
}

bool BillingManager::ExecuteApplyTask(const Ref<ApplyTask>& task) {
  if (task->type_ == ApplyTask::TYPE_CANCEL) Cancel(task);
  if (task->type_ == ApplyTask::TYPE_PROVISION) Provisioning(task);
  return true;
}

void BillingManager::Provisioning(const Ref<ApplyTask>& task) {
  // Removed before the save below, which could otherwise store a task that is already done, and
  // before the last check, which would find this task and answer false.
  RemoveApplyTask(task);
  NuvraBase::GetInstance().SetReserveSave(task->IsGameApply());
  if (!task->item_) return;
  const bool isNewPurchase = Serve(*task->item_);
  if (task->item_->Check(BillingItem::FLAG_CONSUME)) ServiceSaves::TrySaveAll();  // the company has the coin history
  if (isNewPurchase) ReportPurchaseLog();
  // Another order of the same product has had to wait for this task.
  if (CheckRegistApply(task->item_, ApplyTask::TYPE_PROVISION)) retryApply_ = true;
}

bool BillingManager::Serve(BillingItem& item) {
  const std::lock_guard lock(data_);
  if (IsServed(item)) return false;
  const std::optional<Purchase> order = OrderToServe(item);
  Credit(item, order);
  item.SetProvision(true);
  AddPurchaseLog(item.GetProductId(), PurchaseRecord::PROVISION, order);
  if (item.Check(BillingItem::FLAG_CONSUME) && !FindRecord(item.GetProductId(), "")) {
    // A task of a game save whose log is lost: without an entry it would be served after every load.
    PurchaseRecord& record = purchaseLog_.emplace_back(item.GetProductId(), "");
    record.ChangeState(PurchaseRecord::PROVISION, std::nullopt);
    // Cleared after ChangeState, so it ends up false whatever that call does, and
    // ConnectRegistMarketPurchase leaves this entry out.
    record.send_ = false;
  }
  return std::exchange(item.purchaseNow_, false);
}

void BillingManager::Cancel(const Ref<ApplyTask>& task) {
  RemoveApplyTask(task);
  NuvraBase::GetInstance().SetReserveSave(task->IsGameApply());
  if (!task->item_) return;
  BillingItem& item = *task->item_;
  const std::lock_guard lock(data_);
  item.SetProvision(false);
  if (!item.Check(BillingItem::FLAG_CONSUME)) return;
  const PurchaseRecord* const record =
      FindRecord(item.GetProductId(), item.GetPurchase() ? item.GetPurchase()->GetOrderId() : "");
  if (record && record->HasReached(PurchaseRecord::PROVISION)) return;
  AddPurchaseLog(item.GetProductId(), PurchaseRecord::CONSUME, item.GetPurchase());
}

// The list

int BillingManager::SearchApplyTask(const Ref<BillingItem>& item, int type) const {
  const std::lock_guard lock(data_);
  for (int index = 0; index < applyTaskList_.Length(); ++index) {
    if (applyTaskList_[index]->item_ == item && applyTaskList_[index]->type_ == type) return index;
  }
  return -1;
}

int BillingManager::SearchApplyTask(const Ref<ApplyTask>& task) const {
  const std::lock_guard lock(data_);
  // The same object wins over an equal one, because a forced add can put equal tasks in the list.
  auto found = std::ranges::find(applyTaskList_, task);
  if (found == applyTaskList_.end()) {
    found = std::ranges::find_if(applyTaskList_, [&](const Ref<ApplyTask>& other) { return other->Equals(*task); });
  }
  return found == applyTaskList_.end() ? -1 : static_cast<int>(found - applyTaskList_.begin());
}

bool BillingManager::AddApplyTask(const Ref<ApplyTask>& task, bool force) {
  const std::lock_guard lock(data_);
  if (!force && SearchApplyTask(task) >= 0) return false;
  applyTaskList_.push_back(task);
  return true;
}

bool BillingManager::RemoveApplyTask(const Ref<BillingItem>& item, int type) {
  const std::lock_guard lock(data_);
  return RemoveTaskAt(SearchApplyTask(item, type));
}

bool BillingManager::RemoveApplyTask(const Ref<ApplyTask>& task) {
  // Held across search and erase, since another thread could shift the index in between.
  const std::lock_guard lock(data_);
  return RemoveTaskAt(SearchApplyTask(task));
}

bool BillingManager::RemoveTaskAt(int index) {
  if (index >= 0) applyTaskList_.erase(applyTaskList_.begin() + index);
  return index >= 0;
}

BillingManager::Tasks BillingManager::GetApplyTaskList(bool game) const {
  const std::lock_guard lock(data_);
  Tasks tasks = applyTaskList_;
  std::erase_if(tasks, [game](const Ref<ApplyTask>& task) { return task->IsGameApply() != game; });
  return tasks;
}
