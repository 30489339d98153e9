#pragma once

#include <cstdint>

#include "framework/io/streams/ByteListOutputStream.h"

/// Packs single bits into bytes, the lowest bit first.
class BitArrayOutputStream {
 public:
  /// The lowest bit.
  void Write(int bit);
  /// Complete bytes.
  int Size() const { return blos_.Size(); }
  int BitCount() const { return 8 * Size() + len_; }

  /// These fill up the last byte with zeros; bits written afterwards begin a new one.
  Bytes ToByteArray();
  Bytes ToByteArray(int index, int length);
  Bytes& ToByteArray(int index, int length, Bytes& dst);
  void Reset();
  void Flush() {}
  void Close() { blos_.Close(); }

 private:
  void CompleteByte();

  ByteListOutputStream blos_;
  int buf_ = 0, len_ = 0;  // the bits of the byte that isn't complete
};
