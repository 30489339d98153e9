#pragma once

#include <optional>

#include "base/Array.h"

/// Scratch-pad storage; absent on this platform: reads find nothing and writes are ignored.
class ScratchPad {
 public:
  static int GetSPSize(int /*spid*/) { return 0; }

  static std::optional<Bytes> ReadByteArray(int /*spid*/, int /*position*/, int /*length*/) { return std::nullopt; }
  static void WriteByteArray(int /*spid*/, int /*position*/, const Bytes& /*data*/) {}
};
