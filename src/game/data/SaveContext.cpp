/*
 * Turns the values of a save into bytes and back. The writer appends to one buffer, handed out
 * block by block, while the version it was raised to carries over to the next block. The reader
 * must ask for fields in the order in which they were written, for nothing in the bytes names
 * them. It holds counts and slice lengths against the bytes left before using them, and Fail
 * throws for what cannot be right.
 */
#include "game/data/SaveContext.h"

#include <algorithm>

#include "framework/io/codecs/EncodeUtil.h"
#include "framework/io/streams/StreamUtil.h"
#include "game/data/SaveSlots.h"

namespace {

constexpr int PRESENCE_OBJECT = 0, PRESENCE_NULL = 1;

}  // namespace

const int SaveSlots::LAST_SAVEDATA_VERSION = 256;

void SaveWriter::RaiseVersion(int version) {
  if (version > SaveSlots::LAST_SAVEDATA_VERSION) {
    throw ArgumentException("a field of save version " + std::to_string(version) + " needs that LAST_SAVEDATA_VERSION");
  }
  // Fields may come in any order of versions: after 12, a field of version 8 leaves it at 12.
  version_ = std::max(version_, version);
}

void SaveWriter::WriteBool(bool value) { StreamUtil::WriteBoolean(stream_, value); }
void SaveWriter::WriteMark(bool value) { WriteByte(value ? 0 : 1); }
void SaveWriter::WriteByte(int value) { StreamUtil::WriteByte(stream_, value); }
void SaveWriter::WriteShort(int value) { StreamUtil::WriteShort(stream_, value); }
void SaveWriter::WriteInt(std::int32_t value) { StreamUtil::WriteInt(stream_, value); }
void SaveWriter::WriteLong(std::int64_t value) { StreamUtil::WriteLong(stream_, value); }
void SaveWriter::WriteFloat(float value) { StreamUtil::WriteFloat(stream_, value); }
void SaveWriter::WriteString(std::string_view text) { StreamUtil::WriteString(stream_, text); }
void SaveWriter::WriteOptionalString(const std::optional<std::string>& text) { StreamUtil::WriteString(stream_, text); }
void SaveWriter::WriteBytes(std::span<const std::uint8_t> bytes) { stream_.Write(bytes); }

bool SaveWriter::WritePresence(bool present) {
  WriteByte(present ? PRESENCE_OBJECT : PRESENCE_NULL);
  return present;
}

Bytes SaveWriter::TakeBytes() {
  Bytes block = stream_.bytes;  // a copy: the buffer keeps its capacity for the next block
  stream_.bytes.clear();
  return block;
}

// Keeps four bytes free for a length that is known only later. Hands out an offset instead of a
// pointer, since the buffer may move as it grows.
std::size_t SaveWriter::BeginSlice() {
  WriteInt(0);
  return stream_.bytes.size();
}

// With start 14 and 30 bytes in the buffer, the length 16 goes over bytes 10 to 13. Slices can be
// nested, but TakeBytes must not run in between, for it empties the buffer in which start counts.
void SaveWriter::EndSlice(std::size_t start) {
  const auto length = EncodeUtil::Encode(static_cast<std::int32_t>(stream_.bytes.size() - start), true);
  std::ranges::copy(length, stream_.bytes.data() + start - length.size());
}

bool SaveReader::ReadBool() { return StreamUtil::ReadBoolean(stream_); }
bool SaveReader::ReadMark() { return ReadByte() == 0; }
std::int8_t SaveReader::ReadByte() { return StreamUtil::ReadByte(stream_); }
std::int16_t SaveReader::ReadShort() { return StreamUtil::ReadShort(stream_); }
std::int32_t SaveReader::ReadInt() { return StreamUtil::ReadInt(stream_); }
std::int64_t SaveReader::ReadLong() { return StreamUtil::ReadLong(stream_); }
float SaveReader::ReadFloat() { return StreamUtil::ReadFloat(stream_); }
std::string SaveReader::ReadString() { return ReadOptionalString().value_or(""); }

std::optional<std::string> SaveReader::ReadOptionalString() {
  const std::int64_t start = stream_.Position();
  // Only looks at the length and then goes back, for StreamUtil reads it again with the text. -1
  // passes as null, -2 is refused.
  if (const int length = ReadInt(); length < -1) Fail("text of length " + std::to_string(length));
  stream_.SetPosition(start);
  return StreamUtil::ReadString(stream_);
}

// The stored text is read in either case, so that the next field is found. An empty or null one
// lacks the mark and gives the original.
std::string SaveReader::ReadName(const std::string& original) {
  std::string name = ReadString();
  return name.ends_with('\b') ? name : original;  // the mark of typed texts
}

Bytes SaveReader::ReadBytes(int length) {
  const std::span<const std::uint8_t> bytes = Take(length);
  return Bytes(bytes.begin(), bytes.end());
}

void SaveReader::Skip(int length) { Take(length); }

bool SaveReader::ReadPresence() { return ReadByte() == PRESENCE_OBJECT; }

int SaveReader::ReadCount(int elementSize) {
  const int count = ReadInt();
  // Multiplied in 64 bits: 1073741824 elements of four bytes make 4294967296, which would be 0 in
  // 32 bits and pass. The array is made only after this check, so a damaged count can't ask for a
  // huge one.
  if (count < 0 || std::int64_t{count} * elementSize > Remaining()) {
    Fail("count " + std::to_string(count) + " with " + std::to_string(Remaining()) + " bytes left");
  }
  return count;
}

int SaveReader::ReadIntIn(int least, int most) {
  const int value = ReadInt();
  if (value < least || value > most) {
    Fail(std::to_string(value) + " is outside " + std::to_string(least) + ".." + std::to_string(most));
  }
  return value;
}

Array<int> SaveReader::ReadInts() {
  Array<int> values(ReadCount(sizeof(std::int32_t)));
  for (int& value : values) value = ReadInt();
  return values;
}

Array<std::int64_t> SaveReader::ReadLongs() {
  Array<std::int64_t> values(ReadCount(sizeof(std::int64_t)));
  for (std::int64_t& value : values) value = ReadLong();
  return values;
}

Array<int> SaveReader::ReadIntArray() { return ReadPresence() ? ReadInts() : Array<int>(); }

Array<std::int64_t> SaveReader::ReadLongArray() { return ReadPresence() ? ReadLongs() : Array<std::int64_t>(); }

std::optional<Array<int>> SaveReader::ReadOptionalIntArray() {
  if (!ReadPresence()) return std::nullopt;
  return ReadInts();
}

std::optional<Array<std::int64_t>> SaveReader::ReadOptionalLongArray() {
  if (!ReadPresence()) return std::nullopt;
  return ReadLongs();
}

// The slice looks at the same bytes, which must outlive it too, and its own end keeps it from
// reading into what follows.
SaveReader SaveReader::ReadSlice() { return SaveReader(Take(ReadInt()), version_); }

void SaveReader::Fail(const std::string& reason) { throw IllegalFileException("damaged save: " + reason); }

std::span<const std::uint8_t> SaveReader::Take(int length) {
  if (length < 0 || length > Remaining()) {
    Fail("length " + std::to_string(length) + " with " + std::to_string(Remaining()) + " bytes left");
  }
  // Comes before the skip, for Rest starts at the present position.
  const std::span<const std::uint8_t> bytes = stream_.Rest().first(static_cast<std::size_t>(length));
  stream_.Skip(length);
  return bytes;
}
