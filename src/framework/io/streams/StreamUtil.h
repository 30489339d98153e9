#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/io/streams/InputStream.h"
#include "framework/io/streams/OutputStream.h"

class SecureString;

/// How values are encoded in saves, records and answers of the service: numbers big-endian; texts (UTF-8) and blocks as
/// an int32 length and their bytes, -1 for none. Readers throw EOFException "request[n] read[m]" when the data end
/// early and ask for no more memory than the data hold. Arrays and objects: StreamUtilObjects.h; points, rectangles and
/// their kin: GeometryStream.h.
namespace StreamUtil {

/// Exactly `size` bytes; -1 gives none.
std::optional<Bytes> Read(InputStream& stream, int size);
/// The same into the front of `buffer`; false for -1.
bool Read(InputStream& stream, std::span<std::uint8_t> buffer, int size);
/// Everything up to the end.
Bytes Read(InputStream& stream);
/// With `size` a block, which has its length in front; else everything up to the end.
template <std::same_as<bool> Bool>
std::optional<Bytes> Read(InputStream& stream, Bool size);
/// With `size` as a block, else the bytes alone.
void Write(OutputStream& stream, std::span<const std::uint8_t> data, bool size = false);
/// Only a block can be absent.
template <std::same_as<std::optional<Bytes>> T>
void Write(OutputStream& stream, const T& data, bool size);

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
/// The same, with an empty text for an absent one.
inline std::string ReadText(InputStream& stream) { return ReadString(stream).value_or(""); }
void WriteString(OutputStream& stream, std::string_view text);
/// A masked text is stored in the clear.
template <std::same_as<SecureString> T>
void WriteString(OutputStream& stream, const T& text) {
  WriteString(stream, std::string_view(text.Get()));
}
template <class Text>
void WriteString(OutputStream& stream, const std::optional<Text>& text) {
  text ? WriteString(stream, *text) : WriteInt(stream, -1);
}

/// What `read` gives, `count` times. The list grows while it is read, since a damaged count can be huge.
template <class Reader>
auto ReadList(int count, Reader read) {
  if (count < 0) throw IllegalFileException("list of " + std::to_string(count));
  Array<decltype(read())> list;
  while (list.Length() < count) list.push_back(read());
  return list;
}

// While Config::SAVEDATA_LOCALIZE is on, the texts in saves go through these two. Numbers, web addresses, order numbers
// and long texts stay as they are. The table is "translate_table.txt": a line for each text, a tab before its
// translation, line feeds and tabs within them as "\n" and "\t".
std::string ReadTranslate(std::string text);
/// In developer runs: puts a new text into the table, to be translated there.
void WriteTranslate(std::string_view text);
inline std::atomic<bool> TranslateEnable = true;

template <std::same_as<bool> Bool>
std::optional<Bytes> Read(InputStream& stream, Bool size) {
  return size ? Read(stream, ReadInt(stream)) : Read(stream);
}

template <std::same_as<std::optional<Bytes>> T>
void Write(OutputStream& stream, const T& data, bool size) {
  if (!data && !size) throw ArgumentNullException("no bytes to write");
  data ? Write(stream, *data, size) : WriteInt(stream, -1);
}

}  // namespace StreamUtil
