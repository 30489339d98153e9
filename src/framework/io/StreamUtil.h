#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/io/InputStream.h"
#include "framework/io/OutputStream.h"

/// How values lie in saves, records and answers of the service: numbers big-endian; texts (UTF-8) and blocks as an int32
/// length and their bytes, -1 for none. Readers throw EOFException "request[n] read[m]" when the data end early.
class StreamUtil {
 public:
  /// Exactly `size` bytes; -1 gives none. Asks for no more memory than the stream really holds.
  static std::optional<Bytes> Read(InputStream& stream, int size);
  /// Everything up to the end.
  static Bytes ReadAll(InputStream& stream);
  static std::optional<Bytes> ReadBlock(InputStream& stream);
  static void WriteBlock(OutputStream& stream, std::span<const std::uint8_t> data);
  static void WriteBlock(OutputStream& stream, const std::optional<Bytes>& data);

  static std::int8_t ReadByte(InputStream& stream);
  static std::uint8_t ReadUnsignedByte(InputStream& stream);
  /// True only for the byte 1.
  static bool ReadBoolean(InputStream& stream);
  static std::int16_t ReadShort(InputStream& stream);
  static std::int16_t ReadShortLE(InputStream& stream);
  static std::uint16_t ReadUnsignedShort(InputStream& stream);
  static std::int32_t ReadInt(InputStream& stream);
  static std::int32_t ReadIntLE(InputStream& stream);
  static std::uint32_t ReadUnsignedInt(InputStream& stream);
  static std::int64_t ReadLong(InputStream& stream);
  static std::int64_t ReadLongLE(InputStream& stream);
  static std::uint64_t ReadUnsignedLong(InputStream& stream);
  static float ReadFloat(InputStream& stream);
  static double ReadDouble(InputStream& stream);
  /// An int of ten-thousandths, as an older edition stored floats.
  static float ReadFloat_iOS_OLD(InputStream& stream);

  static void WriteByte(OutputStream& stream, int value);
  static void WriteBoolean(OutputStream& stream, bool value);
  static void WriteShort(OutputStream& stream, int value);
  static void WriteInt(OutputStream& stream, std::int32_t value);
  static void WriteLong(OutputStream& stream, std::int64_t value);
  static void WriteFloat(OutputStream& stream, float value);
  static void WriteDouble(OutputStream& stream, double value);

  /// Also reads texts of older data in Shift_JIS.
  static std::optional<std::string> ReadString(InputStream& stream);
  static void WriteString(OutputStream& stream, std::string_view text);
  static void WriteString(OutputStream& stream, const std::optional<std::string>& text);
};
