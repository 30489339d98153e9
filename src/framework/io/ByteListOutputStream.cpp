/*
 * Collects written bytes in a growing list and hands out sections of it; closing discards them and
 * makes further writes throw.
 */
#include "framework/io/ByteListOutputStream.h"

#include <algorithm>

void ByteListOutputStream::Write(std::span<const std::uint8_t> data) {
  if (closed_) throw NullReferenceException("the stream is closed");
  list_.insert(list_.end(), data.begin(), data.end());
}

void ByteListOutputStream::Close() {
  list_.clear();
  closed_ = true;
}

Bytes ByteListOutputStream::ToByteArray(int index, int length) const {
  if (index < 0) throw IndexOutOfRangeException("index " + std::to_string(index));
  Bytes part(length);
  // May be less than asked for: with 5 bytes, index 3 and length 4 only 2 are copied, yet the part
  // has length 4.
  const int written = std::min(length, Size() - index);
  if (written > 0) std::copy_n(list_.begin() + index, written, part.begin());
  return part;
}
