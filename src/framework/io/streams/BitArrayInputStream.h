#pragma once

#include <cstdint>
#include <optional>

#include "base/Array.h"

/// Reads single bits, the lowest bit of each byte first.
class BitArrayInputStream {
 public:
  explicit BitArrayInputStream(Bytes buf, int offset = 0) : buf_(std::move(buf)), index_(offset) {}

  /// -1 at the end.
  int Read();
  /// The count that was really skipped.
  std::int64_t Skip(std::int64_t count);
  /// Later reads throw.
  void Close() { buf_.reset(); }

 private:
  std::optional<Bytes> buf_;
  int index_, bit_ = 0;
};
