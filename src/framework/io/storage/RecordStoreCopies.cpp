// Copies of records: backups beside them, the whole store as one pack, and moves between files and the device's own
// store.
#include <algorithm>
#include <map>

#include "framework/io/codecs/Compressor.h"
#include "framework/io/storage/PreferenceStorage.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"

namespace {

// WriteAllRecords fills the gaps below a record's number, so this also limits how many empty
// records a pack can bring about.
constexpr int MAX_PACKED_RECORD = 999;

using Records = std::map<int, Bytes>;

// Reads number and block in turn until the bytes run out. A number that occurs twice keeps its
// later block, and the map puts the records in ascending order, on which WriteAllRecords relies.
Records ParseRecords(std::span<const std::uint8_t> body) {
  Records records;
  ByteArrayInputStream stream(body);
  while (stream.Available() > 0) {
    const int id = StreamUtil::ReadInt(stream);
    std::optional<Bytes> record = StreamUtil::Read(stream, true);
    if (id < 0 || id > MAX_PACKED_RECORD || !record) throw IllegalFileException("record " + std::to_string(id));
    records[id] = *std::move(record);
  }
  return records;
}

// Takes the whole pack apart in memory, so that a fault anywhere in it shows before the store is
// touched. Whatever goes wrong while parsing leaves as one IllegalFileException with the cause
// inside.
Records ParsePack(std::span<const std::uint8_t> pack) {
  try {
    ByteArrayInputStream stream(pack);
    const bool compressed = StreamUtil::ReadBoolean(stream);
    if (!compressed) return ParseRecords(pack.subspan(1));
    const std::optional<Bytes> body = Compressor::Expand(pack.subspan(1));
    if (!body) throw IllegalFileException("the codes are damaged");
    return ParseRecords(*body);
  } catch (const Exception&) {
    throw IllegalFileException("the pack of records is damaged", std::current_exception());
  }
}

bool IsRecordName(const std::string& name) {
  // Leaves out backups such as "0005_backup" and other files that share the folder.
  return !name.empty() && std::ranges::all_of(name, [](char c) { return c >= '0' && c <= '9'; });
}

/// The stored bytes stay as they are. The source goes only when the target has them.
void MoveRecord(Storage& from, Storage& to, const std::string& name) {
  const std::optional<Bytes> record = from.Read(name);
  // An empty record isn't written to the target, where a missing one reads as empty as well; its
  // source is just removed.
  const bool isEmpty = !record || record->empty();
  if (!isEmpty && !to.Exists(name)) to.Write(name, *record);
  // Reading back covers two cases: a write that didn't arrive and a different record that was
  // there before. If the same bytes are there already, the source goes, so a move that was cut
  // short after its write is completed by the next run.
  if (!isEmpty && to.Read(name) != record) {
    Log::Info("record " + name + " stays: there is another one in its new place");
    return;
  }
  from.Delete(name);
}

void MoveRecords(Storage& from, Storage& to) {
  for (const std::string& name : from.GetFiles()) {
    if (!IsRecordName(name)) continue;
    // Caught for each record, so one failure doesn't keep the others from moving.
    try {
      MoveRecord(from, to, name);
    } catch (const Exception& e) {
      Log::Info(e);
    }
  }
}

}  // namespace

std::string RecordStore::GetBackupFileName(int rsId, int rcId) {
  std::string name = GetFileName(rsId, rcId);
  // The mark goes before the extension: "map.dat" becomes "map_backup.dat". Without a dot it goes
  // to the end, as in "0005_backup", which RecordOf doesn't count as a record.
  return name.insert(std::min(name.rfind('.'), name.size()), "_backup");
}

bool RecordStore::IsSupportsBackup() {
  return !IsPreferenceMode() &&
         (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID || Config::APPLI_TYPE == Config::APPLITYPE_IPHONE);
}

bool RecordStore::Backup(int rsId, int rcId) {
  if (!IsSupportsBackup()) return false;
  const Ref<Storage> storage = OpenRecordStore(rsId).storage_;
  // Copies the stored bytes, still scrambled and with their checksum, so neither the key nor the
  // content matters here. Damage is copied along unnoticed.
  const std::optional<Bytes> record = storage->Read(GetFileName(rsId, rcId));
  if (!record || record->empty()) return false;
  storage->Write(GetBackupFileName(rsId, rcId), *record);
  return true;
}

bool RecordStore::Restore(int rsId, int rcId) {
  if (!IsSupportsBackup()) return false;
  const Ref<Storage> storage = OpenRecordStore(rsId).storage_;
  const std::string backup = GetBackupFileName(rsId, rcId);
  const std::optional<Bytes> record = storage->Read(backup);
  if (!record || record->empty()) return false;
  storage->Write(GetFileName(rsId, rcId), *record);
  // Last, so that a write that throws leaves the copy in place.
  storage->Delete(backup);
  return true;
}

bool RecordStore::ExistBackup(int rsId, int rcId) {
  return IsSupportsBackup() && OpenRecordStore(rsId).storage_->Exists(GetBackupFileName(rsId, rcId));
}

Bytes RecordStore::ReadAllRecords(std::span<const int> exclude, bool compress) {
  const RecordStore store = OpenRecordStore(0);
  ByteArrayOutputStream body;
  for (int id = 0, count = store.GetNumRecords(); id < count; ++id) {
    if (std::ranges::count(exclude, id) > 0) continue;
    StreamUtil::WriteInt(body, id);
    // The pack holds the plain payload, without checksum or scrambling. A number missing in the
    // store goes in as an empty block, whereas an excluded one is left out; a damaged record ends
    // the whole call with its exception.
    StreamUtil::Write(body, store.ReadRecord(id), true);
  }
  ByteArrayOutputStream pack;
  StreamUtil::WriteBoolean(pack, compress);
  pack.Write(compress ? Compressor::Compress(body.Data()) : body.Data());
  return std::move(pack).ToByteArray();
}

void RecordStore::WriteAllRecords(std::span<const std::uint8_t> pack) {
  const Records records = ParsePack(pack);
  RecordStore store = OpenRecordStore(0);
  int count = store.GetNumRecords();
  for (const auto& [id, record] : records) {
    // Fills the numbers between the store's end and the next record with empty ones. With two
    // records in the store and a pack of 1 and 5, record 1 is replaced, 2 to 4 are created empty
    // and 5 is written; record 0 stays as it was.
    for (; count < id; ++count) store.storage_->Write(GetFileName(0, count), {});
    store.WriteRecord(id, record);
    count = std::max(count, id + 1);
  }
}

void RecordStore::PreferencesToFile() {
  // Acts only when files are the place in use, so SetPreferenceMode has to come first. The records
  // come from and go to the running module's own folders.
  if (IsPreferenceMode()) return;
  PreferenceStorage preferences;
  MoveRecords(preferences, *Storage::Open(Storage::MEDIA_RECORDSTORE, true, {}));
}

void RecordStore::FileToPreferences() {
  if (!IsPreferenceMode()) return;
  PreferenceStorage preferences;
  MoveRecords(*Storage::Open(Storage::MEDIA_RECORDSTORE, true, {}), preferences);
}
