/*
 * Appends to a deque and copies ranges out of it.
 */
#include "framework/io/streams/ByteListOutputStream.h"

#include <algorithm>

#include "framework/io/streams/Subspan.h"

void ByteListOutputStream::Write(std::span<const std::uint8_t> data) {
  if (closed_) throw NullReferenceException("the stream is closed");
  list_.insert(list_.end(), data.begin(), data.end());
}

void ByteListOutputStream::Close() {
  list_.clear();
  // Reset doesn't lift this: a closed stream stays closed.
  closed_ = true;
}

Bytes ByteListOutputStream::ToByteArray(int index, int length) const {
  Bytes part(length);
  ToByteArray(index, length, part);
  return part;
}

Bytes& ByteListOutputStream::ToByteArray(int index, int length, Bytes& dst) const {
  if (index < 0) throw IndexOutOfRangeException("index " + std::to_string(index));
  const std::span part = Subspan(dst, 0, length);
  std::ranges::fill(part, 0);
  // With 10 bytes held, index 8 and length 4 copy 2 bytes and leave 2 zeros; an index past the end
  // makes this negative and leaves only zeros.
  const int written = std::min(length, Size() - index);
  if (written > 0) std::copy_n(list_.begin() + index, written, part.begin());
  return dst;
}
