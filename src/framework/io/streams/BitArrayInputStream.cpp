/*
 * Steps through a byte array by a byte index and a bit number.
 */
#include "framework/io/streams/BitArrayInputStream.h"

int BitArrayInputStream::Read() {
  if (!buf_) throw NullReferenceException("the stream is closed");
  if (index_ >= buf_->Length()) return -1;
  // Shifts before masking, so the byte 6 gives 0, 1, 1, then zeros.
  const int bit = (*buf_)[index_] >> bit_ & 1;
  if (++bit_ == 8) {
    bit_ = 0;
    ++index_;
  }
  return bit;
}

std::int64_t BitArrayInputStream::Skip(std::int64_t count) {
  std::int64_t skipped = 0;
  while (skipped < count && Read() != -1) ++skipped;
  return skipped;
}
