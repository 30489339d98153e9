#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "base/Array.h"
#include "framework/io/streams/DataInputStream.h"
#include "framework/io/streams/DataOutputStream.h"

/// Scratch-pad storage; absent on this platform: reads find nothing and writes are ignored.
class ScratchPad {
 public:
  static int GetSPSize(int /*spid*/) { return 0; }

  static std::unique_ptr<InputStream> Open(int /*spid*/, int /*position*/ = 0) { return nullptr; }
  static std::unique_ptr<DataInputStream> OpenDataInputStream(int /*spid*/, int /*position*/ = 0) { return nullptr; }
  static std::unique_ptr<DataOutputStream> OpenDataOutputStream(int /*spid*/, int /*position*/ = 0) { return nullptr; }

  static std::optional<Bytes> ReadByteArray(int /*spid*/, int /*position*/, int /*length*/) { return std::nullopt; }
  static std::int32_t ReadInt(int /*spid*/, int /*position*/) { return 0; }
  static std::int64_t ReadLong(int /*spid*/, int /*position*/) { return 0; }
  static void WriteByteArray(int /*spid*/, int /*position*/, const Bytes& /*data*/) {}
  static void WriteInt(int /*spid*/, int /*position*/, std::int32_t /*value*/) {}
  static void WriteLong(int /*spid*/, int /*position*/, std::int64_t /*value*/) {}
};
