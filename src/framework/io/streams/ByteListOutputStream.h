#pragma once

#include <deque>

#include "framework/io/streams/OutputStream.h"

/// Collects bytes in memory and hands out any part of them. Growing never moves what is there: for large bodies that
/// are put together piece by piece.
class ByteListOutputStream : public OutputStream {
 public:
  /// It grows as it needs to, whatever size is expected.
  explicit ByteListOutputStream(int /*size*/ = 0) {}

  using OutputStream::Write;
  void Write(std::span<const std::uint8_t> data) override;
  /// Drops the bytes. Later writes throw.
  void Close() override;

  int Size() const { return static_cast<int>(list_.size()); }
  Bytes ToByteArray() const { return ToByteArray(0, Size()); }
  /// What lies behind the end reads as zeros.
  Bytes ToByteArray(int index, int length) const;
  /// Into the front of `dst`.
  Bytes& ToByteArray(int index, int length, Bytes& dst) const;
  void Reset() { list_.clear(); }

 private:
  std::deque<std::uint8_t> list_;
  bool closed_ = false;
};
