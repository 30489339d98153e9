/*
 * Turns values into bytes on another stream. The value writers hand this object to StreamUtil, and
 * the bytes come back through the block write and go on to the target at once, so nothing is held
 * here. This class adds no marks for types: a reader must ask for the same types in the same
 * order.
 */
#pragma once

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"

/// Writes what DataInputStream reads to another stream, which must live longer.
class DataOutputStream : public OutputStream {
 public:
  explicit DataOutputStream(OutputStream& target) : target_(target) {}

  using OutputStream::Write;
  void Write(std::span<const std::uint8_t> data) override { target_.Write(data); }
  void Flush() override { target_.Flush(); }
  // The target is closed too, although it isn't owned.
  void Close() override { target_.Close(); }

  void WriteBoolean(bool value) { StreamUtil::WriteBoolean(*this, value); }
  void WriteByte(int value) { StreamUtil::WriteByte(*this, value); }
  void WriteChar(int value) { StreamUtil::WriteShort(*this, value); }
  void WriteShort(int value) { StreamUtil::WriteShort(*this, value); }
  // Same call as WriteShort; the method chosen for reading decides about the sign.
  void WriteUnsignedShort(int value) { StreamUtil::WriteShort(*this, value); }
  void WriteInt(std::int32_t value) { StreamUtil::WriteInt(*this, value); }
  void WriteLong(std::int64_t value) { StreamUtil::WriteLong(*this, value); }
  void WriteFloat(float value) { StreamUtil::WriteFloat(*this, value); }
  void WriteDouble(double value) { StreamUtil::WriteDouble(*this, value); }
  /// Throws ArgumentException for more than 65,535 bytes.
  void WriteUTF(std::string_view text);
  static void Reverse(std::span<std::uint8_t> data) { std::ranges::reverse(data); }

 private:
  OutputStream& target_;
};
