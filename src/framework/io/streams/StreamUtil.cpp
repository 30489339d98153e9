/*
 * Turns numbers, blocks and texts into stream bytes and back. Reads of a known size go through
 * Fill, which repeats short reads, and an early end becomes an EOFException through ThrowEnd.
 * Numbers take their width from the C++ type, and blocks and texts build on ReadInt and WriteInt
 * for the length in front. Nothing is kept between calls, so callers must read values in the order
 * in which they were written.
 */
#include "framework/io/streams/StreamUtil.h"

#include <algorithm>

#include "base/Text.h"
#include "framework/io/codecs/EncodeUtil.h"
#include "framework/io/streams/Subspan.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"

namespace StreamUtil {
namespace {

/// A length in damaged data may be anything: memory is allocated only this far ahead of what was really read.
constexpr std::size_t READ_AHEAD = 64 * 1024;

/// The count that was read: less than asked for only at the end of the data.
std::size_t Fill(InputStream& stream, std::span<std::uint8_t> buffer) {
  std::size_t total = 0;
  while (total < buffer.size()) {
    const int count = stream.Read(buffer.subspan(total));
    // A count of 0 ends the loop like -1; otherwise a stream that gives nothing would keep it
    // spinning.
    if (count < 1) break;
    total += static_cast<std::size_t>(count);
  }
  return total;
}

[[noreturn]] void ThrowEnd(std::size_t request, std::size_t read) {
  throw EOFException("request[" + std::to_string(request) + "] read[" + std::to_string(read) + "]");
}

void ReadWhole(InputStream& stream, std::span<std::uint8_t> buffer) {
  const std::size_t count = Fill(stream, buffer);
  if (count < buffer.size()) ThrowEnd(buffer.size(), count);
}

// The size of T decides how many bytes are consumed, and they must all be there before any
// decoding starts.
template <class T>
T ReadNumber(InputStream& stream, bool bigEndian = true) {
  std::array<std::uint8_t, sizeof(T)> bytes;
  ReadWhole(stream, bytes);
  return EncodeUtil::Decode<T>(bytes, bigEndian);
}

template <class T>
void WriteNumber(OutputStream& stream, T value) {
  stream.Write(EncodeUtil::Encode(value, true));
}

}  // namespace

// Grows the result in steps instead of trusting the length. With 70000 bytes left and a request
// for 100000, the first step takes 65536, the second gets 4464 of the remaining 34464, and the
// exception says request[100000] read[70000].
std::optional<Bytes> Read(InputStream& stream, int size) {
  if (size == -1) return std::nullopt;
  if (size < 0) throw ArgumentOutOfRangeException("block of length " + std::to_string(size));
  const auto request = static_cast<std::size_t>(size);
  Bytes data;
  while (data.size() < request) {
    const std::size_t start = data.size();
    // What the stream reports as available may be allocated at once; beyond that, one step adds at
    // most READ_AHEAD. The request caps both.
    const std::size_t known = std::max<std::size_t>(READ_AHEAD, static_cast<std::size_t>(stream.Available()));
    data.resize(std::min(request, start + known));
    const std::size_t count = Fill(stream, std::span(data).subspan(start));
    if (start + count < data.size()) ThrowEnd(request, start + count);
  }
  return data;
}

bool Read(InputStream& stream, std::span<std::uint8_t> buffer, int size) {
  if (size == -1) return false;
  // Subspan checks the size against the buffer before anything is read, so a block that doesn't
  // fit, or a size below -1, throws with the stream untouched.
  ReadWhole(stream, Subspan(buffer, 0, size));
  return true;
}

// A chunk that comes back full may have more behind it, so another round follows. With exactly
// 1024 bytes and 1024 available, the second round grows the buffer to 2048, reads nothing and ends
// the loop; the last resize cuts it back to 1024.
Bytes Read(InputStream& stream) {
  Bytes data;
  std::size_t size = 0;
  do {
    data.resize(size + std::max<std::size_t>(1024, static_cast<std::size_t>(stream.Available())));
    size += Fill(stream, std::span(data).subspan(size));
  } while (size == data.size());
  data.resize(size);
  return data;
}

void Write(OutputStream& stream, std::span<const std::uint8_t> data, bool size) {
  if (size) WriteInt(stream, static_cast<std::int32_t>(data.size()));
  stream.Write(data);
}

std::int8_t ReadByte(InputStream& stream) { return ReadNumber<std::int8_t>(stream); }
std::uint8_t ReadUnsignedByte(InputStream& stream) { return ReadNumber<std::uint8_t>(stream); }
bool ReadBoolean(InputStream& stream) { return ReadByte(stream) == 1; }
std::int16_t ReadShort(InputStream& stream) { return ReadNumber<std::int16_t>(stream); }
std::int16_t ReadShortLE(InputStream& stream) { return ReadNumber<std::int16_t>(stream, false); }
std::uint16_t ReadUnsignedShort(InputStream& stream) { return ReadNumber<std::uint16_t>(stream); }
std::int32_t ReadInt(InputStream& stream) { return ReadNumber<std::int32_t>(stream); }
std::int32_t ReadIntLE(InputStream& stream) { return ReadNumber<std::int32_t>(stream, false); }
std::uint32_t ReadUnsignedInt(InputStream& stream) { return ReadNumber<std::uint32_t>(stream); }
std::int64_t ReadLong(InputStream& stream) { return ReadNumber<std::int64_t>(stream); }
std::int64_t ReadLongLE(InputStream& stream) { return ReadNumber<std::int64_t>(stream, false); }
std::uint64_t ReadUnsignedLong(InputStream& stream) { return ReadNumber<std::uint64_t>(stream); }
float ReadFloat(InputStream& stream) { return ReadNumber<float>(stream); }
double ReadDouble(InputStream& stream) { return ReadNumber<double>(stream); }
// The division is done in double and narrowed afterwards: 15000 gives 1.5.
float ReadFloat_iOS_OLD(InputStream& stream) { return static_cast<float>(ReadInt(stream) / 10000.0); }

void WriteByte(OutputStream& stream, int value) { stream.Write(value); }
void WriteBoolean(OutputStream& stream, bool value) { stream.Write(value ? 1 : 0); }
// The cast keeps the low 16 bits: 65535 is written as FF FF, which ReadUnsignedShort gives back as
// 65535 and ReadShort as -1.
void WriteShort(OutputStream& stream, int value) { WriteNumber(stream, static_cast<std::int16_t>(value)); }
void WriteInt(OutputStream& stream, std::int32_t value) { WriteNumber(stream, value); }
void WriteLong(OutputStream& stream, std::int64_t value) { WriteNumber(stream, value); }
void WriteFloat(OutputStream& stream, float value) { WriteNumber(stream, value); }
void WriteDouble(OutputStream& stream, double value) { WriteNumber(stream, value); }

std::optional<std::string> ReadString(InputStream& stream) {
  // The bool argument picks the template that reads a length first; an int 1 would read a single
  // byte instead.
  const std::optional<Bytes> bytes = Read(stream, true);
  if (!bytes) return std::nullopt;
  const std::string text = StringUtil::GetString(*bytes);
  return Config::SAVEDATA_LOCALIZE ? ReadTranslate(text) : text;
}

void WriteString(OutputStream& stream, std::string_view text) {
  // Just offers the text to the table. The stream gets the text as it was passed, so translation
  // takes place on reading alone.
  if (Config::SAVEDATA_LOCALIZE) WriteTranslate(text);
  Write(stream, BytesOf(text), true);
}

}  // namespace StreamUtil
