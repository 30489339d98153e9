#pragma once

#include <cstdint>
#include <optional>

#include "base/Array.h"

/// The scratch pads of older handsets. There are none here: reads find nothing and writes are lost.
class ScratchPad {
 public:
  static int GetSPSize(int /*spid*/) { return 0; }
  static std::optional<Bytes> ReadByteArray(int /*spid*/, int /*position*/, int /*length*/) { return std::nullopt; }
  static void WriteByteArray(int /*spid*/, int /*position*/, const Bytes& /*data*/) {}
};
