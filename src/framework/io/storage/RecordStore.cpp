/*
 * Keeps numbered records as files of a Storage and guards their bytes with a checksum and
 * scrambling. OpenRecordStore picks the place, GetFileName turns store and record into a name, and
 * RecordOf goes the other way to count records. Once a resource list exists, store 1 leads to the
 * packaged archives instead, and methods that write return early. The mode and the resource list
 * are shared by all stores, so they belong before the first opening.
 */
#include "framework/io/storage/RecordStore.h"

#include <algorithm>
#include <atomic>
#include <charconv>

#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/storage/PreferenceStorage.h"
#include "framework/io/storage/RecordTestData.h"
#include "framework/runtime/Config.h"

namespace {

constexpr int RESOURCE_STORE = 1;

std::atomic<bool> usePreference = false;
// Being set at all, even to an empty list, is what makes store 1 the packaged archives.
std::optional<Array<std::string>> resourceFiles;

Array<std::string>& ResourceFiles() {
  if (!resourceFiles) resourceFiles.emplace();
  return *resourceFiles;
}

/// The record of the store that has this name, -1 when none has.
int RecordOf(int rsId, const std::string& name) {
  const std::string store = std::to_string(rsId);
  if (!name.starts_with(store)) return -1;
  int record = -1;
  std::from_chars(name.data() + store.size(), name.data() + name.size(), record);
  // Building the name again rejects all but exact names. In store 0 "0012" gives 12; "0012_backup"
  // also parses as 12 but isn't the name of record 12. With no number, or one too large for an
  // int, the record stays -1.
  return record >= 0 && RecordStore::GetFileName(rsId, record) == name ? record : -1;
}

}  // namespace

RecordStore::RecordStore(int rsId, Ref<Storage> storage, std::optional<Bytes> encryptionKey)
    : rsId_(rsId), storage_(std::move(storage)), encryptionKey_(std::move(encryptionKey)) {}

RecordStore RecordStore::OpenRecordStore(int rsId, const std::string& assemblyName,
                                         std::optional<Bytes> encryptionKey) {
  // In preference mode the module's name plays no part.
  Ref<Storage> storage =
      usePreference ? New<PreferenceStorage>() : Storage::Open(Storage::MEDIA_RECORDSTORE, true, assemblyName);
  RecordStore store(rsId, std::move(storage), std::move(encryptionKey));
  // Test data goes straight into the place that this store reads, before the caller sees the
  // store.
  if (rsId == 0 && Config::DEBUG) RecordTestData::Offer(store, *store.storage_);
  return store;
}

void RecordStore::WriteRecord(int rsId, int rcId, std::span<const std::uint8_t> data) {
  OpenRecordStore(rsId).WriteRecord(rcId, data);
}

Bytes RecordStore::ReadRecord(int rcId) const {
  const std::string name = GetFileName(rsId_, rcId);
  // Archives carry no record checksum, and the packaged storage has already unscrambled them.
  if (IsResource()) return Storage::Read(Storage::MEDIA_RESOURCE, false, name).value_or(Bytes());

  Bytes record = storage_->Read(name).value_or(Bytes());
  // AddRecord(int) stores no bytes at all, so there is no checksum to look for.
  if (record.empty()) return record;
  // The same call serves reading and writing: it relies on Encode undoing itself when applied
  // twice with one key.
  Scramble(record);
  std::optional<Bytes> data = CRC64::RemoveFrom(record);
  if (!data) throw IllegalFileException("record " + name + " is damaged");
  return *std::move(data);
}

void RecordStore::WriteRecord(int rcId, std::span<const std::uint8_t> data) {
  if (IsResource()) return;
  // The checksum goes on before scrambling, so reading must unscramble first. A wrong key then
  // shows as a checksum that doesn't match.
  Bytes record = CRC64::AddTo(data);
  Scramble(record);
  storage_->Write(GetFileName(rsId_, rcId), record);
}

void RecordStore::Scramble(Bytes& record) const {
  encryptionKey_ ? Encrypter::Encode(record, *encryptionKey_) : Encrypter::Encode(record);
}

bool RecordStore::ExistRecord(int rcId) const { return IsResource() || storage_->Exists(GetFileName(rsId_, rcId)); }

int RecordStore::GetNumRecords() const {
  if (IsResource()) return 0;
  int last = -1;
  // Gaps count: with records 0 and 4 alone the result is 5, and the next record added gets number
  // 5.
  for (const std::string& name : storage_->GetFiles()) last = std::max(last, RecordOf(rsId_, name));
  return last + 1;
}

int RecordStore::AddRecord(int) {
  if (IsResource()) return -1;
  const int rcId = GetNumRecords();
  storage_->Write(GetFileName(rsId_, rcId), {});
  return rcId;
}

int RecordStore::AddRecord(std::span<const std::uint8_t> data) {
  if (IsResource()) return -1;
  const int rcId = GetNumRecords();
  WriteRecord(rcId, data);
  return rcId;
}

void RecordStore::RemoveLastRecord() {
  const int count = GetNumRecords();
  // The count is 0 for the packaged archives, so nothing is deleted there. If a gap lies below the
  // last record, the count drops by more than one.
  if (count > 0) storage_->Delete(GetFileName(rsId_, count - 1));
}

void RecordStore::RemoveAllRecord() {
  if (!IsResource()) storage_->DeleteAll();
}

int RecordStore::GetRecordSize(int rcId) const {
  return IsResource() ? 0 : static_cast<int>(storage_->GetSize(GetFileName(rsId_, rcId)));
}

bool RecordStore::IsResource() const { return rsId_ == RESOURCE_STORE && resourceFiles; }

void RecordStore::SetPreferenceMode(bool use) {
  usePreference = use && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::FENRO_EDITOR;
}

bool RecordStore::IsPreferenceMode() { return usePreference; }

void RecordStore::SetResourceFiles(Array<std::string> files) { resourceFiles = std::move(files); }

int RecordStore::CreateResource(const std::string& file) {
  ResourceFiles().push_back(file);
  return ResourceFiles().Length() - 1;
}

void RecordStore::RegistResource(int id, const std::string& file) {
  // Numbers skipped on the way hold empty names, which GetResourceFile reports as none.
  if (id >= ResourceFiles().Length()) ResourceFiles().resize(static_cast<std::size_t>(id) + 1);
  ResourceFiles()[id] = file;
}

std::optional<std::string> RecordStore::GetResourceFile(int id) {
  if (!resourceFiles || id < 0 || id >= resourceFiles->Length() || (*resourceFiles)[id].empty()) return std::nullopt;
  return (*resourceFiles)[id];
}

std::string RecordStore::GetFileName(int rsId, int rcId) {
  if (rsId == RESOURCE_STORE && resourceFiles) {
    const std::string file = (*resourceFiles)[rcId];
    return file.ends_with(".dat") ? file : file + ".dat";
  }
  const std::string record = std::to_string(rcId);
  // At least three digits: record 5 of store 0 is "0005", record 1234 is "01234". The min keeps
  // the unsigned subtraction from wrapping for longer numbers.
  return std::to_string(rsId) + std::string(3 - std::min<std::size_t>(record.size(), 3), '0') + record;
}
