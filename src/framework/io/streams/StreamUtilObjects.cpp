/*
 * Handles the parts of stored objects that don't depend on a template type: presence flags, array
 * counts, version blocks and steps postponed until a structure is complete. A version read from a
 * stream is pushed on it and popped by the VersionObject, which therefore has to live as long as
 * the data of that version are being read. The postponed steps are shared state of this file: a
 * current list and a stack of lists set aside by PushFinalDeserialize, so each Push needs its Pop.
 */
#include "framework/io/streams/StreamUtilObjects.h"

#include <limits>
#include <utility>
#include <vector>

#include "base/Finally.h"

namespace StreamUtil {
namespace {

// Seven bytes are the three of the mark and the four of the int. A larger version than MAX_VERSION
// is taken for ordinary data that happen to begin with the mark.
constexpr int VERSION_BLOCK_SIZE = 7, MAX_VERSION = 1000;

// The steps of the structure being read now; the stack below holds those of the structures around
// it.
std::vector<FinalDeserialize> finalDeserializer_;
std::vector<std::vector<FinalDeserialize>> finalDeserializeStack_;

/// The version at the stream's position; none, and anything may have been read, when there is no version block.
std::optional<int> ReadVersionBlock(InputStream& stream) {
  for (char mark : VersionCodeMark) {
    if (stream.Read() != mark) return std::nullopt;
  }
  const int version = ReadInt(stream);
  return version >= 0 && version <= MAX_VERSION ? std::optional(version) : std::nullopt;
}

}  // namespace

bool ReadObject(InputStream& stream, ISerializable& object) {
  // Asked before the flag is read, since ReadBoolean would throw at the end of the data.
  if (stream.Available() < 1) return true;
  if (!ReadBoolean(stream)) return false;
  object.Deserialize(stream);
  return true;
}

void WriteArrayCount(OutputStream& stream, std::int64_t count, int arrayLengthBytes) {
  const std::int64_t limit = arrayLengthBytes == 1   ? std::numeric_limits<std::int8_t>::max()
                             : arrayLengthBytes == 2 ? std::numeric_limits<std::int16_t>::max()
                             : arrayLengthBytes == 8 ? std::numeric_limits<std::int64_t>::max()
                                                     : std::numeric_limits<std::int32_t>::max();
  // The limit itself is refused too: in one byte 126 elements pass and 127 don't. A count of -1
  // passes and stands for an absent array.
  if (count >= limit) {
    throw ArgumentException("StreamUtil.WriteArray : out of range " + std::to_string(count) +
                            " >= " + std::to_string(limit));
  }
  switch (arrayLengthBytes) {
    case 1:
      return WriteByte(stream, static_cast<int>(count));
    case 2:
      return WriteShort(stream, static_cast<int>(count));
    case 8:
      return WriteLong(stream, count);
    default:
      return WriteInt(stream, static_cast<std::int32_t>(count));
  }
}

std::int64_t ReadArrayCount(InputStream& stream, int arrayLengthBytes) {
  // The narrow counts are read as signed, so that -1 survives in every width: a single byte FF
  // means none, while FE is -2 and throws.
  const std::int64_t count = arrayLengthBytes == 1   ? ReadByte(stream)
                             : arrayLengthBytes == 2 ? ReadShort(stream)
                             : arrayLengthBytes == 8 ? ReadLong(stream)
                                                     : ReadInt(stream);
  if (count < -1) throw ArgumentOutOfRangeException("an array of " + std::to_string(count) + " elements");
  return count;
}

void WriteDoubleIntArray(OutputStream& stream, const std::optional<Array<Array<std::int32_t>>>& data) {
  // The flag is the reverse of the one that ReadObject expects: 1 says that nothing follows.
  WriteBoolean(stream, !data);
  if (data) WriteArray(stream, *data, 4);
}

void VersionObject::Dispose() {
  // The pointer is cleared before the pop, so the destructor after an explicit Dispose, or a
  // second Dispose, pops nothing.
  if (stream_) std::exchange(stream_, nullptr)->PopVersion();
}

VersionObject WriteVersion(OutputStream& stream, int code) {
  for (char mark : VersionCodeMark) stream.Write(mark);
  WriteInt(stream, code);
  // Has no stream, so disposing of it does nothing; writing pushes no version.
  return {};
}

// A block that isn't one is rewound, so the caller reads those bytes as data. VER with 00 00 00 05
// gives version 5; VER with 00 00 07 D0 would be 2000, so the stream goes back and the version is
// 0. A version is pushed in either case, which keeps the pop balanced.
VersionObject ReadVersion(InputStream& stream) {
  if (stream.Available() < VERSION_BLOCK_SIZE) return VersionObject(stream, 0);
  stream.Mark(VERSION_BLOCK_SIZE);
  const std::optional<int> version = ReadVersionBlock(stream);
  if (!version) stream.Reset();
  return VersionObject(stream, version.value_or(0));
}

void AddFinalDeserialize(FinalDeserialize method) { finalDeserializer_.push_back(std::move(method)); }

void ClearFinalDeserialize() { finalDeserializer_.clear(); }

void ExecuteFinalDeserialize() {
  // Empties the list even when a step throws, so that no leftovers run with the next structure.
  const Finally clear([] { ClearFinalDeserialize(); });
  // The size is asked anew in each round, which is how steps added by a running step get their
  // turn.
  for (std::size_t i = 0; i < finalDeserializer_.size(); ++i) {
    const FinalDeserialize step = finalDeserializer_[i];  // the list may move while it runs
    step();
  }
}

void PushFinalDeserialize() { finalDeserializeStack_.push_back(std::exchange(finalDeserializer_, {})); }

void PopFinalDeserialize() {
  if (finalDeserializeStack_.empty()) return;
  // Runs after the inner list has been executed and cleared, also when a step throws, and puts the
  // outer list back in place.
  const Finally goBack([] {
    finalDeserializer_ = std::move(finalDeserializeStack_.back());
    finalDeserializeStack_.pop_back();
  });
  ExecuteFinalDeserialize();
}

}  // namespace StreamUtil
