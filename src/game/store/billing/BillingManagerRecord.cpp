#include "base/Finally.h"
#include "framework/io/streams/StreamUtil.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/BillingManager.h"

// In the service's state record: int16 count, and of each product its int16 index and its record; int16 count and the
// tasks that don't belong to the game; int16 count and the log; the block of receipts.
// In the game save: a bool; int32 count, and of each product of the game its int32 index and a bool, delivered; int16
// count and the tasks of the game.

namespace {

void WriteApplyTasks(OutputStream& stream, const BillingManager::Tasks& tasks) {
  StreamUtil::WriteShort(stream, tasks.Length());
  for (const Ref<ApplyTask>& task : tasks) task->Serialize(stream);
}

/// Without those of products that are gone.
BillingManager::Tasks ReadApplyTasks(InputStream& stream) {
  BillingManager::Tasks tasks = StreamUtil::ReadList(StreamUtil::ReadShort(stream), [&] {
    const Ref<ApplyTask> task = New<ApplyTask>();
    task->Deserialize(stream);
    return task;
  });
  std::erase_if(tasks, [](const Ref<ApplyTask>& task) { return !task->Enable(); });
  return tasks;
}

}  // namespace

Bytes BillingManager::Write() {
  const std::lock_guard lock(data_);
  ByteArrayOutputStream stream;
  StreamUtil::WriteShort(stream, itemList_.Length());
  for (const Ref<BillingItem>& item : itemList_) {
    StreamUtil::WriteShort(stream, item->GetId());
    item->Serialize(stream);
  }
  WriteApplyTasks(stream, GetApplyTaskList(false));
  StreamUtil::WriteShort(stream, purchaseLog_.Length());
  for (const PurchaseRecord& record : purchaseLog_) record.Serialize(stream);
  SaveReceipts(stream);
  return std::move(stream).ToByteArray();
}

void BillingManager::Load(const Bytes& data) {
  const std::lock_guard lock(data_);
  const Bytes before = Write();
  try {
    ReadBlock(data);
  } catch (const Exception&) {
    ReadBlock(before);  // the products are read in place
    throw;
  }
}

void BillingManager::ReadBlock(const Bytes& data) {
  ByteArrayInputStream stream{std::span(data)};
  for (int count = StreamUtil::ReadShort(stream); count > 0; --count) {
    const Ref<BillingItem> item = items_[StreamUtil::ReadShort(stream)];
    (item ? item : CreateItem())->Deserialize(stream);
  }
  applyTaskList_ = ReadApplyTasks(stream);
  purchaseLog_ = StreamUtil::ReadList(StreamUtil::ReadShort(stream), [&] {
    PurchaseRecord record;
    record.Deserialize(stream);
    return record;
  });
  LoadReceipts(stream);
}

Bytes BillingManager::WriteGame() {
  const std::lock_guard lock(data_);
  const Items items = GetItemList(true);
  ByteArrayOutputStream stream;
  StreamUtil::WriteBoolean(stream, confirm_);
  StreamUtil::WriteInt(stream, items.Length());
  for (const Ref<BillingItem>& item : items) {
    StreamUtil::WriteInt(stream, item->GetId());
    StreamUtil::WriteBoolean(stream, item->CheckProvision(true));
  }
  WriteApplyTasks(stream, GetApplyTaskList(true));
  return std::move(stream).ToByteArray();
}

void BillingManager::LoadGame(const Bytes& data) {
  const std::lock_guard lock(data_);
  ByteArrayInputStream stream{std::span(data)};
  confirm_ = StreamUtil::ReadBoolean(stream);
  RemoveGameTasks();
  for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
    const int index = StreamUtil::ReadInt(stream);
    const bool isDelivered = StreamUtil::ReadBoolean(stream);
    if (index < ITEM_SLOTS && items_[index]) items_[index]->SetProvision(isDelivered);
  }
  for (const Ref<ApplyTask>& task : ReadApplyTasks(stream)) {
    const bool isStale = task->item_ && task->type_ == ApplyTask::TYPE_PROVISION && IsServed(*task->item_);
    if (!isStale) applyTaskList_.push_back(task);
  }
}

void BillingManager::NewGame(bool take) {
  prepareGame_ = true;
  const Finally end([this] { prepareGame_ = false; });
  {
    const std::lock_guard lock(data_);
    confirm_ = false;
    RemoveGameTasks();
    for (const Ref<BillingItem>& item : GetItemList(true)) {
      item->SetProvision(false);
      TakePurchaseItem(*item, take);
    }
  }
  UpdateApplyTask(false);
}

void BillingManager::TakePurchaseItem(BillingItem& item, bool take) {
  if (take && item.GetState() == BillingItem::STATE_PURCHASED) item.SetProvision(true);
}

void BillingManager::RemoveGameTasks() {
  std::erase_if(applyTaskList_, [](const Ref<ApplyTask>& task) { return task->IsGameApply(); });
}
