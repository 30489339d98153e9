#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/io/streams/InputStream.h"
#include "framework/io/streams/OutputStream.h"

// The form of every block of the game save. Numbers are big-endian.
//   text           int32 byte count (-1 for null), UTF-8
//   presence byte  0: an object follows, 1: null
//   mark           a byte, 0: yes, 1: no; a bool is the other way round
//   array          presence byte, int32 count, the elements
// A field that was added later belongs to a save version: the writer raises the version before it writes the field, and
// the reader reads the field only when the stored version has reached it. Every save is stored with the last version,
// SaveSlots::LAST_SAVEDATA_VERSION, so a new field needs the next one.

/// Collects the blocks of one save, and the version that they have raised it to.
class SaveWriter {
 public:
  /// The version with which the writing of a save starts.
  static constexpr int FIRST_VERSION = 2;

  explicit SaveWriter(int version = FIRST_VERSION) : version_(version) {}

  int Version() const { return version_; }
  /// To at least `version`. Throws beyond the last version, for such a field would never be read again.
  void RaiseVersion(int version);

  void WriteBool(bool value);
  void WriteMark(bool value);
  void WriteByte(int value);
  void WriteShort(int value);
  void WriteInt(std::int32_t value);
  void WriteLong(std::int64_t value);
  void WriteFloat(float value);
  void WriteString(std::string_view text);
  void WriteOptionalString(const std::optional<std::string>& text);
  /// The bytes alone, without a length.
  void WriteBytes(std::span<const std::uint8_t> bytes);

  /// Returns `present`: `if (out.WritePresence(meeting_ != nullptr)) meeting_->Serialize(out);`
  bool WritePresence(bool present);
  /// The id of a master row, -1 for null.
  template <class Row>
  void WriteRow(const Row* row) {
    WriteInt(row ? row->id_ : -1);
  }

  /// An int32 count and the ints, without a presence byte. Any range of plain or masked numbers will do.
  template <class Range>
  void WriteInts(const Range& values) {
    WriteInt(CountOf(values));
    for (const auto& value : values) WriteInt(value);
  }
  template <class Range>
  void WriteLongs(const Range& values) {
    WriteInt(CountOf(values));
    for (const auto& value : values) WriteLong(value);
  }
  /// The same behind a presence byte.
  template <class Range>
  void WriteIntArray(const Range& values) {
    WritePresence(true);
    WriteInts(values);
  }
  template <class Range>
  void WriteIntArray(const std::optional<Range>& values) {
    if (WritePresence(values.has_value())) WriteInts(*values);
  }
  template <class Range>
  void WriteLongArray(const Range& values) {
    WritePresence(true);
    WriteLongs(values);
  }
  template <class Range>
  void WriteLongArray(const std::optional<Range>& values) {
    if (WritePresence(values.has_value())) WriteLongs(*values);
  }

  /// What `write()` writes, behind its length as int32.
  template <class Write>
  void WriteSlice(Write&& write) {
    const std::size_t start = BeginSlice();
    write();
    EndSlice(start);
  }

  /// For the framework's own writers.
  OutputStream& Stream() { return stream_; }
  /// Hands out what was written and starts the next block. The version stays.
  Bytes TakeBytes();

 private:
  struct Buffer : OutputStream {
    using OutputStream::Write;
    void Write(std::span<const std::uint8_t> data) override { bytes.insert(bytes.end(), data.begin(), data.end()); }
    Bytes bytes;
  };

  template <class Range>
  static int CountOf(const Range& values) {
    int count = 0;
    for ([[maybe_unused]] const auto& value : values) ++count;
    return count;
  }
  std::size_t BeginSlice();
  void EndSlice(std::size_t start);

  Buffer stream_;
  int version_;
};

/// Reads one block, trusting nothing in it. Throws EOFException when the bytes end early, and IllegalFileException for
/// a count, a length or an id that cannot be right.
class SaveReader {
 public:
  /// Reads `bytes` in place: they must outlive the reader. `version` is that of the stored save.
  SaveReader(std::span<const std::uint8_t> bytes, int version) : stream_(bytes), version_(version) {}
  SaveReader(Bytes&& bytes, int version) : stream_(std::move(bytes)), version_(version) {}

  int Version() const { return version_; }
  int Remaining() const { return static_cast<int>(stream_.Rest().size()); }
  bool AtEnd() const { return Remaining() == 0; }

  bool ReadBool();
  bool ReadMark();
  std::int8_t ReadByte();
  std::int16_t ReadShort();
  std::int32_t ReadInt();
  std::int64_t ReadLong();
  float ReadFloat();
  /// Null reads as empty.
  std::string ReadString();
  std::optional<std::string> ReadOptionalString();
  /// A name that the player may have typed. Any other is that of a row, `original`, in the present language.
  std::string ReadName(const std::string& original);
  Bytes ReadBytes(int length);
  void Skip(int length);

  /// Whether an object follows.
  bool ReadPresence();
  /// An int32 count of elements, each of at least `elementSize` bytes, that the remaining bytes can hold.
  int ReadCount(int elementSize = 1);
  /// An int32 within least..most.
  int ReadIntIn(int least, int most);

  // An int32 id of a row of `table`, one of DataManager's. The optional forms also allow -1, which is null.
  template <class Table>
  auto* ReadRow(const Table& table) {
    return RowOf(table, ReadInt());
  }
  template <class Table>
  auto* ReadOptionalRow(const Table& table) {
    const int id = ReadInt();
    return id == -1 ? nullptr : RowOf(table, id);
  }
  template <class Table>
  int ReadId(const Table& table) {
    return CheckId(table, ReadInt());
  }
  template <class Table>
  int ReadOptionalId(const Table& table) {
    const int id = ReadInt();
    return id == -1 ? id : CheckId(table, id);
  }
  /// For an id that was read in another way. Returns it.
  template <class Table>
  static int CheckId(const Table& table, int id) {
    if (!table.FindRow(id)) Fail("no row " + std::to_string(id) + " in a table of " + std::to_string(table.Length()));
    return id;
  }

  /// An int32 count and the numbers, without a presence byte.
  Array<int> ReadInts();
  Array<std::int64_t> ReadLongs();
  /// The same behind a presence byte. Null reads as empty.
  Array<int> ReadIntArray();
  Array<std::int64_t> ReadLongArray();
  std::optional<Array<int>> ReadOptionalIntArray();
  std::optional<Array<std::int64_t>> ReadOptionalLongArray();

  /// A reader of what WriteSlice wrote. This one goes on behind the slice, however much of it is read.
  SaveReader ReadSlice();

  /// For the framework's own readers.
  InputStream& Stream() { return stream_; }
  /// Refuses the save: for the checks that a block makes itself.
  [[noreturn]] static void Fail(const std::string& reason);

 private:
  template <class Table>
  static auto* RowOf(const Table& table, int id) {
    return table.Find(CheckId(table, id));
  }
  std::span<const std::uint8_t> Take(int length);

  ByteArrayInputStream stream_;
  int version_;
};
