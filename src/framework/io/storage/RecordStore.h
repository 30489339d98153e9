#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/storage/Storage.h"

class RecordStoreListener;

/// Numbered stores of numbered records: the saves in store 0, the packaged archives, read only, in store 1. A record is
/// a file of the record folder or an entry of the device's own store, replaced whole. It holds the CRC64 of the payload
/// (int64 big-endian) and the payload, scrambled together; no byte at all is an empty record. Stores are light and need
/// no closing.
class RecordStore {
 public:
  /// Of the running module.
  static RecordStore OpenRecordStore(int rsId) { return OpenRecordStore(rsId, {}, std::nullopt); }
  /// Of a named module; records without a key of their own are scrambled with the current one.
  static RecordStore OpenRecordStore(int rsId, const std::string& assemblyName, std::optional<Bytes> encryptionKey);
  static Bytes ReadRecord(int rsId, int rcId) { return OpenRecordStore(rsId).ReadRecord(rcId); }
  static void WriteRecord(int rsId, int rcId, std::span<const std::uint8_t> data);

  /// Empty when there is no such record. Throws IllegalFileException when it is damaged or has another key.
  Bytes ReadRecord(int rcId) const;
  void WriteRecord(int rcId, std::span<const std::uint8_t> data);
  bool ExistRecord(int rcId) const;
  /// Its records are the packaged archives.
  bool IsResource() const;
  /// The highest record number plus one.
  int GetNumRecords() const;
  /// Adds an empty record, or one with `data`, and returns its number; -1 for the packaged archives.
  int AddRecord(int /*size*/ = 0);
  int AddRecord(std::span<const std::uint8_t> data);
  void RemoveLastRecord();
  /// Of all stores in the same place, backups included. The packaged archives have none: nothing happens.
  void RemoveAllRecord();
  /// As it is stored; -1 when there is none.
  int GetRecordSize(int rcId) const;
  void CloseRecordStore() const {}
  void Dispose() const {}

  // At start
  static bool Setup() { return true; }
  static bool CreateRecordStore() { return Setup(); }
  /// Whether records live in the device's own store, where there is one, and not in files.
  static void SetPreferenceMode(bool use);
  static bool IsPreferenceMode();
  /// Makes store 1 the packaged archives: record i is files[i], with ".dat" unless it has it.
  static void SetResourceFiles(Array<std::string> files);
  static int CreateResource(const std::string& file);
  static void RegistResource(int id, const std::string& file);
  static std::optional<std::string> GetResourceFile(int id);
  static void SetListener(RecordStoreListener* listener) { listener_ = listener; }

  // One copy of a record beside it; only of records in files. False when there is nothing to copy.
  static bool IsSupportsBackup();
  static bool Backup(int rsId, int rcId);
  /// The copy is gone afterwards.
  static bool Restore(int rsId, int rcId);
  static bool ExistBackup(int rsId, int rcId);

  // All of store 0 as one pack: a byte that is 1 when the rest is compressed, then int32 number and block for each
  // record.
  static Bytes ReadAllRecords(std::span<const int> exclude, bool compress);
  /// Throws IllegalFileException, before anything is written, when the pack is damaged.
  static void WriteAllRecords(std::span<const std::uint8_t> pack);

  // Between the two places, for records that the target doesn't have. One that can't be moved stays.
  static void PreferencesToFile();
  static void FileToPreferences();

  /// "0005" for record 5 of store 0.
  static std::string GetFileName(int rsId, int rcId);
  static std::string GetBackupFileName(int rsId, int rcId);

  // Capacity
  static int GetRecordInfoSize() { return 33; }
  int GetSizeAvailable() const { return 1 << 20; }
  int GetCapacity() const { return 1 << 20; }
  int GetSize() const { return 0; }
  int GetDataWriteSize(int size) const { return size + 9; }

 private:
  RecordStore(int rsId, Ref<Storage> storage, std::optional<Bytes> encryptionKey);

  void Scramble(Bytes& record) const;

  static inline RecordStoreListener* listener_ = nullptr;

  int rsId_;
  Ref<Storage> storage_;
  std::optional<Bytes> encryptionKey_;
};
