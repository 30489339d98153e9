#pragma once

#include "base/Exceptions.h"
#include "framework/io/streams/DataOutputStream.h"

class RecordStoreListener {
 public:
  virtual ~RecordStoreListener() = default;
  /// Whether the write shall be tried again.
  virtual bool OnWriteRecordError(DataOutputStream& stream, const Exception& error) = 0;
};
