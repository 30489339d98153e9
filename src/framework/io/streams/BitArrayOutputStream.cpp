/*
 * Gathers bits in an int and passes each full byte on to the byte list; taking the result out
 * first completes the unfinished byte.
 */
#include "framework/io/streams/BitArrayOutputStream.h"

void BitArrayOutputStream::Write(int bit) {
  buf_ |= (bit & 1) << len_;
  if (++len_ == 8) CompleteByte();
}

void BitArrayOutputStream::CompleteByte() {
  // Without this, a second ToByteArray in a row would append a zero byte.
  if (len_ == 0) return;
  blos_.Write(buf_);
  buf_ = len_ = 0;
}

Bytes BitArrayOutputStream::ToByteArray() {
  CompleteByte();
  return blos_.ToByteArray();
}

Bytes BitArrayOutputStream::ToByteArray(int index, int length) {
  CompleteByte();
  return blos_.ToByteArray(index, length);
}

Bytes& BitArrayOutputStream::ToByteArray(int index, int length, Bytes& dst) {
  CompleteByte();
  return blos_.ToByteArray(index, length, dst);
}

void BitArrayOutputStream::Reset() {
  blos_.Reset();
  buf_ = len_ = 0;
}
