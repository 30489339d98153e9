#pragma once

class RecordStore;
class Storage;

/// Saves to begin with for developers: the packaged file "save.bin" holds "TEST", an int32 count and, for each record,
/// its name as a text and its stored bytes as a block.
class RecordTestData {
 public:
  /// Once a run, when the store is empty, and only with the developer's consent.
  static void Offer(const RecordStore& store, Storage& storage);
};
