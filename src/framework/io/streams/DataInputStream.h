/*
 * Gives typed values from a plain stream of bytes. Stream operations go straight to the source, so
 * position, mark and end are shared with it. The value readers hand this object to StreamUtil,
 * whose requests for bytes come back through the block read and on to the source. Nothing is
 * buffered here, so reads on the source and on this object can be mixed. The format version isn't
 * shared: one pushed on the source isn't seen here.
 */
#pragma once

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"

/// Reads values off another stream, which must live longer. A boolean is true for any byte but 0, a text has a 16-bit
/// length.
class DataInputStream : public InputStream {
 public:
  explicit DataInputStream(InputStream& source) : source_(source) {}

  using InputStream::Read;
  int Read(std::span<std::uint8_t> buffer) override { return source_.Read(buffer); }
  int Available() override { return source_.Available(); }
  std::int64_t Skip(std::int64_t count) override { return source_.Skip(count); }
  // Closes the source itself, although this object doesn't own it.
  void Close() override { source_.Close(); }
  bool MarkSupported() const override { return source_.MarkSupported(); }
  void Mark(int readlimit) override { source_.Mark(readlimit); }
  void Reset() override { source_.Reset(); }
  bool CanSeek() const override { return source_.CanSeek(); }
  std::int64_t Position() const override { return source_.Position(); }
  void SetPosition(std::int64_t position) override { source_.SetPosition(position); }

  bool ReadBoolean() { return StreamUtil::ReadByte(*this) != 0; }
  std::int8_t ReadByte() { return StreamUtil::ReadByte(*this); }
  std::uint8_t ReadUnsignedByte() { return StreamUtil::ReadUnsignedByte(*this); }
  char16_t ReadChar() { return StreamUtil::ReadUnsignedShort(*this); }
  std::int16_t ReadShort() { return StreamUtil::ReadShort(*this); }
  // An int has room for the whole range from 0 to 65,535, which a signed short would not.
  int ReadUnsignedShort() { return StreamUtil::ReadUnsignedShort(*this); }
  std::int32_t ReadInt() { return StreamUtil::ReadInt(*this); }
  std::int32_t ReadIntLE() { return StreamUtil::ReadIntLE(*this); }
  std::int64_t ReadLong() { return StreamUtil::ReadLong(*this); }
  float ReadFloat() { return StreamUtil::ReadFloat(*this); }
  double ReadDouble() { return StreamUtil::ReadDouble(*this); }
  std::string ReadUTF();
  void ReadFully(std::span<std::uint8_t> buffer) { ReadFully(buffer, 0, static_cast<int>(buffer.size())); }
  void ReadFully(std::span<std::uint8_t> buffer, int offset, int length);
  // Like Skip, this may return less than `count` when the source runs out.
  int SkipBytes(int count) { return static_cast<int>(Skip(count)); }
  static void Reverse(std::span<std::uint8_t> data) { std::ranges::reverse(data); }

 private:
  InputStream& source_;
};
