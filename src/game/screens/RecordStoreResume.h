#pragma once

#include "framework/io/storage/RecordStoreListener.h"

/// Answers a failed record write by freeing the resource sets one at a time and flushing again after each.
class RecordStoreResume : public RecordStoreListener {
 public:
  /// True once a flush has succeeded.
  bool OnWriteRecordError(DataOutputStream& dos, const Exception& err) override;
};
