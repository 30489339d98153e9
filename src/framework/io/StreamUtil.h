#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/io/InputStream.h"
#include "framework/io/OutputStream.h"

class SecureString;

/// How values lie in saves, records and answers of the service: numbers big-endian; texts (UTF-8) and blocks as an
/// int32 length and their bytes, -1 for none. Readers throw EOFException "request[n] read[m]" when the data end early
/// and ask for no more memory than the data hold. Arrays and objects: StreamUtilObjects.h.
namespace StreamUtil {

/// Exactly `size` bytes; -1 gives none.
std::optional<Bytes> Read(InputStream& stream, int size);
/// Fills the whole buffer.
void Read(InputStream& stream, std::span<std::uint8_t> buffer);
/// Everything up to the end.
Bytes ReadAll(InputStream& stream);
std::optional<Bytes> ReadBlock(InputStream& stream);
void WriteBlock(OutputStream& stream, std::span<const std::uint8_t> data);

std::int8_t ReadByte(InputStream& stream);
std::uint8_t ReadUnsignedByte(InputStream& stream);
/// True only for the byte 1.
bool ReadBoolean(InputStream& stream);
std::int16_t ReadShort(InputStream& stream);
std::int16_t ReadShortLE(InputStream& stream);
std::uint16_t ReadUnsignedShort(InputStream& stream);
std::int32_t ReadInt(InputStream& stream);
std::int32_t ReadIntLE(InputStream& stream);
std::uint32_t ReadUnsignedInt(InputStream& stream);
std::int64_t ReadLong(InputStream& stream);
std::int64_t ReadLongLE(InputStream& stream);
std::uint64_t ReadUnsignedLong(InputStream& stream);
float ReadFloat(InputStream& stream);
double ReadDouble(InputStream& stream);
/// An int of ten-thousandths, as an older edition stored floats.
float ReadFloat_iOS_OLD(InputStream& stream);

void WriteByte(OutputStream& stream, int value);
void WriteBoolean(OutputStream& stream, bool value);
void WriteShort(OutputStream& stream, int value);
void WriteInt(OutputStream& stream, std::int32_t value);
void WriteLong(OutputStream& stream, std::int64_t value);
void WriteFloat(OutputStream& stream, float value);
void WriteDouble(OutputStream& stream, double value);

/// Also reads texts of older data in Shift_JIS.
std::optional<std::string> ReadString(InputStream& stream);
void WriteString(OutputStream& stream, std::string_view text);

// Texts and blocks that may be absent.
template <std::same_as<std::optional<Bytes>> T>
void WriteBlock(OutputStream& stream, const T& data) {
  data ? WriteBlock(stream, std::span<const std::uint8_t>(*data)) : WriteInt(stream, -1);
}
template <std::same_as<std::optional<std::string>> T>
void WriteString(OutputStream& stream, const T& text) {
  text ? WriteString(stream, std::string_view(*text)) : WriteInt(stream, -1);
}

/// A masked text is stored in the clear.
template <std::same_as<SecureString> T>
void WriteString(OutputStream& stream, const T& text) {
  WriteString(stream, std::string_view(text.Get()));
}

}  // namespace StreamUtil
