/*
 * Runs one queued job: the callback if it has one, then a load into the destination, from a folder
 * or a record depending on the constructor.
 */
#include "framework/resources/LoadTask.h"

#include "framework/io/storage/RecordStore.h"

LoadTask::LoadTask(Ref<ResourceManager>& destination, std::string resDirectory, Ref<ResourceManager> resource)
    : destination_(&destination), resource_(std::move(resource)), resDirectory_(std::move(resDirectory)) {}

LoadTask::LoadTask(Ref<ResourceManager>& destination, int resRecord, Ref<ResourceManager> resource)
    : destination_(&destination), resource_(std::move(resource)), resRecord_(resRecord) {}

void LoadTask::Execute() const {
  constexpr int resourceStore = 1;
  if (method_) method_(name_);
  if (!destination_ || *destination_) return;
  // Kept local until Load returns, so one that throws leaves the destination null for another run.
  const Ref<ResourceManager> set = resource_ ? resource_ : New<ResourceManager>();
  if (resRecord_ == -1) {
    set->Load(resDirectory_);
  } else {
    set->Load(RecordStore::ReadRecord(resourceStore, resRecord_));
  }
  *destination_ = set;
}
