/*
 * Tests byte streams from the bottom up: moving within an array, bridging to standard stream
 * buffers, and reading and writing numbers, texts and blocks in their stored form. Most write into
 * an array stream and compare the bytes, or read from literal bytes. A source that yields one byte
 * at a time makes readers prove that they go on until a value is complete. The last tests fix what
 * damaged or truncated data leads to.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>

#include "framework/io/Bytes.h"
#include "framework/io/streams/DataInputStream.h"
#include "framework/io/streams/DataOutputStream.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/io/streams/WrappedSystemStream.h"

namespace {

/// Hands out one byte a call and doesn't know how many are left, as a connection may.
class TricklingStream : public InputStream {
 public:
  explicit TricklingStream(Bytes data) : data_(std::move(data)) {}
  using InputStream::Read;
  // Cuts the buffer to one byte at most; min keeps an empty buffer empty, since first(1) on it
  // would be undefined.
  int Read(std::span<std::uint8_t> buffer) override {
    return data_.Read(buffer.first(std::min<std::size_t>(1, buffer.size())));
  }

 private:
  ByteArrayInputStream data_;
};

// Only the end of the data is turned into text; any other exception passes through and fails the
// test.
std::string EndOf(const std::function<void()>& read) {
  try {
    read();
  } catch (const EOFException& e) {
    return e.Message();
  }
  return "no end";
}

}  // namespace

TEST(ByteArrayInputStream, MovesWithinItsData) {
  ByteArrayInputStream stream(Hex("1 2 3 4 5"));
  EXPECT_EQ(stream.Read(), 1);
  // Remembers position 1. The limit of 0 isn't enforced: after four more bytes are skipped, Reset
  // still goes back there.
  stream.Mark(0);
  EXPECT_EQ(stream.Skip(-5), 0);
  // Four of the five bytes are left after the first read, so the result is what was really skipped
  // and not the 10 asked for.
  EXPECT_EQ(stream.Skip(10), 4);
  EXPECT_EQ(stream.Read(), -1);
  EXPECT_EQ(stream.Available(), 0);
  stream.Reset();
  EXPECT_EQ(stream.Read(), 2);
  stream.SetPosition(4);
  EXPECT_EQ(stream.Read(), 5);
  EXPECT_THROW(stream.SetPosition(6), ArgumentOutOfRangeException);
  stream.SetPosition(0);
  // An empty buffer gives -1 although all five bytes are still ahead, so -1 alone doesn't prove
  // that the data have ended.
  EXPECT_EQ(stream.Read(std::span<std::uint8_t>()), -1);
}

TEST(Streams, WorkOnPartsOfArrays) {
  // The stream covers four bytes from index 1, which are 2 3 4 5. The reads below put 2 at index
  // 3, 3 at index 1 and 4 at index 0; index 2 keeps its 9 and the 5 stays unread.
  ByteArrayInputStream input(Hex("1 2 3 4 5 6"), 1, 4);
  Bytes buffer(4, 9);
  EXPECT_EQ(input.Read(buffer, 3, 1), 1);
  DataInputStream(input).ReadFully(buffer, 1, 1);
  EXPECT_TRUE(StreamUtil::Read(input, buffer, 1));
  EXPECT_EQ(buffer, Hex("4 3 9 2"));
  EXPECT_EQ(input.Available(), 1);
  EXPECT_THROW(input.Read(buffer, 3, 2), ArgumentException);
  EXPECT_THROW(ByteArrayInputStream(buffer, -1, 2), ArgumentException);

  ByteArrayOutputStream output;
  output.Write(buffer, 1, 2);
  EXPECT_EQ(output.Data(), Hex("3 9"));
}

TEST(Streams, GoThroughTheStandardLibraryAndBack) {
  ByteArrayOutputStream output;
  WrappedSystemStream sink = output.GetWrappedStream();
  OutputStream::Wrap(sink)->Write(Hex("FF 1 2 3"));
  EXPECT_EQ(output.Data(), Hex("FF 1 2 3"));

  ByteArrayInputStream input(output.Data());
  WrappedSystemStream source = input.GetWrappedStream();
  // 0xFF also checks that a byte isn't taken for a signed char, where it would be -1 and look like
  // the end.
  EXPECT_EQ(source.sgetc(), 0xFF);  // a look ahead must not move the position
  const std::unique_ptr<InputStream> wrapped = InputStream::Wrap(source);
  wrapped->Mark(0);
  EXPECT_EQ(StreamUtil::Read(*wrapped), output.Data());
  wrapped->Reset();
  EXPECT_EQ(wrapped->Read(), 0xFF);
  EXPECT_EQ(wrapped->Position(), 1);
  // A buffer made from an input stream takes no bytes, and the failed write must show as an
  // exception instead of being lost.
  EXPECT_THROW(OutputStream::Wrap(source)->Write(1), IOException);
}

TEST(InputStream, KeepsAStackOfVersions) {
  ByteArrayInputStream stream(Bytes{});
  // Popping an empty stack is allowed and leaves version 0, the value for data without a version.
  stream.PopVersion();
  EXPECT_EQ(stream.Version(), 0);
  stream.PushVersion(3);
  stream.PushVersion(5);
  stream.PopVersion();
  EXPECT_EQ(stream.Version(), 3);
  stream.PopVersion();
  EXPECT_EQ(stream.Version(), 0);
}

TEST(StreamUtil, WritesTheStoredForms) {
  // Numbers are stored with the highest byte first: 258 = 1 * 256 + 2 ends in 1 2. Texts and
  // blocks start with a four-byte count of bytes, not characters, so "あ" has 3; a count of -1
  // marks an absent value and 0 an empty one. WriteUTF uses a two-byte count instead.
  const struct {
    std::function<void(OutputStream&)> write;
    const char* bytes;
  } cases[] = {
      {[](auto& s) { StreamUtil::WriteInt(s, -2); }, "FF FF FF FE"},
      {[](auto& s) { StreamUtil::WriteLong(s, 258); }, "0 0 0 0 0 0 1 2"},
      {[](auto& s) { StreamUtil::WriteShort(s, 0xFFFF); }, "FF FF"},
      {[](auto& s) { StreamUtil::WriteBoolean(s, true); }, "1"},
      {[](auto& s) { StreamUtil::WriteFloat(s, 1); }, "3F 80 0 0"},
      {[](auto& s) { StreamUtil::WriteDouble(s, 1); }, "3F F0 0 0 0 0 0 0"},
      {[](auto& s) { StreamUtil::WriteString(s, std::optional<std::string>()); }, "FF FF FF FF"},
      {[](auto& s) { StreamUtil::WriteString(s, ""); }, "0 0 0 0"},
      {[](auto& s) { StreamUtil::WriteString(s, std::string("あ")); }, "0 0 0 3 E3 81 82"},
      {[](auto& s) { StreamUtil::Write(s, Hex("7"), true); }, "0 0 0 1 7"},
      {[](auto& s) { StreamUtil::Write(s, std::optional<Bytes>(), true); }, "FF FF FF FF"},
      {[](auto& s) { DataOutputStream(s).WriteUTF("あ"); }, "0 3 E3 81 82"},
  };
  for (const auto& [write, bytes] : cases) {
    ByteArrayOutputStream stream;
    write(stream);
    EXPECT_EQ(stream.ToByteArray(), Hex(bytes)) << bytes;
  }
}

TEST(StreamUtil, ReadsThemBackFromAnySource) {
  ByteArrayOutputStream written;
  StreamUtil::WriteInt(written, 256);
  StreamUtil::WriteLong(written, -3);
  StreamUtil::WriteFloat(written, 1.5f);
  StreamUtil::WriteDouble(written, -0.25);
  StreamUtil::WriteString(written, "ゲーム");
  StreamUtil::WriteString(written, std::optional<std::string>());
  DataOutputStream(written).WriteUTF("名前");
  // Raw bytes for the readers without a writer here: 0 1 0 0 is 256 with the lowest byte first,
  // the two 2s are booleans, and 27 10 is 10'000, which the old float form reads as 1.0.
  written.Write(Hex("0 1 0 0  2 2  0 0 27 10"));
  written.Write(Bytes(100'000, 9));

  TricklingStream stream(written.ToByteArray());
  EXPECT_EQ(StreamUtil::ReadInt(stream), 256);
  EXPECT_EQ(StreamUtil::ReadLong(stream), -3);
  EXPECT_EQ(StreamUtil::ReadFloat(stream), 1.5f);
  EXPECT_EQ(StreamUtil::ReadDouble(stream), -0.25);
  EXPECT_EQ(StreamUtil::ReadString(stream), "ゲーム");
  EXPECT_EQ(StreamUtil::ReadString(stream), std::nullopt);
  EXPECT_EQ(DataInputStream(stream).ReadUTF(), "名前");
  EXPECT_EQ(StreamUtil::ReadIntLE(stream), 256);
  EXPECT_FALSE(StreamUtil::ReadBoolean(stream));  // only 1 is true
  // The same byte 2 is true here, where anything but 0 counts, and false for StreamUtil above.
  EXPECT_TRUE(DataInputStream(stream).ReadBoolean());
  EXPECT_EQ(StreamUtil::ReadFloat_iOS_OLD(stream), 1.0f);
  EXPECT_EQ(StreamUtil::Read(stream, 0), Bytes());
  EXPECT_EQ(StreamUtil::Read(stream, 90'000), Bytes(90'000, 9));
  // Without a length it reads to the end: 100'000 - 90'000 bytes are left.
  EXPECT_EQ(StreamUtil::Read(stream), Bytes(10'000, 9));
}

TEST(DataInputStream, GivesWellFormedTextsOnly) {
  ByteArrayInputStream stream(Hex("0 2 41 FF"));
  // The byte FF can't occur in UTF-8 and is replaced by U+FFFD, so a damaged text is still read.
  EXPECT_EQ(DataInputStream(stream).ReadUTF(), "A\uFFFD");
}

TEST(StreamUtil, SaysWhatIsMissingAtTheEnd) {
  TricklingStream two(Hex("1 2"));
  EXPECT_EQ(EndOf([&] { StreamUtil::ReadInt(two); }), "request[4] read[2]");
  TricklingStream text(Hex("0 5 41"));
  // The numbers are those of the text itself, 1 of 5 bytes; the two bytes of its length aren't
  // counted.
  EXPECT_EQ(EndOf([&] { DataInputStream(text).ReadUTF(); }), "request[5] read[1]");
  // A block of 2 GB in six bytes: it must not ask for them.
  ByteArrayInputStream block(Hex("7F FF FF FF 1 2"));
  EXPECT_EQ(EndOf([&] { StreamUtil::Read(block, true); }), "request[2147483647] read[2]");
  // The length is -2. Only -1 has a meaning, an absent block, so other negative lengths are
  // refused.
  ByteArrayInputStream negative(Hex("FF FF FF FE 1 2"));
  EXPECT_THROW(StreamUtil::Read(negative, true), ArgumentException);
}
