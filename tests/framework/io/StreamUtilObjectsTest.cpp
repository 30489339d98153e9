/*
 * Checks how arrays, objects and enumerations are stored on top of the simple stream values, and
 * what reading does with old, damaged or foreign data. Arrays start with a count whose width the
 * caller chooses, and writer and reader must use the same width. Two helpers carry most of the
 * array tests, one giving the stored bytes and the other reading them back whole and cut. The
 * later tests cover defaults that survive old data, version marks, and final steps which are kept
 * in static state between calls.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/io/Bytes.h"
#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"
#include "framework/io/streams/StreamUtilObjects.h"
#include "framework/runtime/Color.h"

namespace {

struct Coin : ISerializable {
  int amount = 0;

  Coin() = default;
  explicit Coin(int amount) : amount(amount) {}
  void Serialize(OutputStream& stream) const override { StreamUtil::WriteInt(stream, amount); }
  void Deserialize(InputStream& stream) override { amount = StreamUtil::ReadInt(stream); }
};

enum class Kind { First, Second };

}  // namespace

// A specialization must stand in a namespace that encloses the template, so the unnamed one is
// closed around it. The names are listed in the order of the values: Second is 1 and so the second
// entry.
template <>
inline constexpr std::array<std::string_view, 2> StreamUtil::enumNames<Kind> = {"First", "Second"};

namespace {

template <class T>
Bytes Written(const T& array, int lengthBytes) {
  ByteArrayOutputStream stream;
  StreamUtil::WriteArray(stream, array, lengthBytes);
  return stream.ToByteArray();
}

// Reads the stored form back and checks that no byte is left over, then cuts it at each length
// from 1 up to one byte short. Every cut must end in EOFException, so no incomplete array passes
// for a shorter one.
template <class T>
void ExpectRoundTrip(const Array<T>& array, int lengthBytes) {
  const Bytes stored = Written(array, lengthBytes);
  ByteArrayInputStream stream(stored);
  EXPECT_EQ(StreamUtil::ReadArray<T>(stream, lengthBytes), array);
  EXPECT_EQ(stream.Available(), 0);
  for (std::size_t length = 1; length < stored.size(); ++length) {
    ByteArrayInputStream cut{std::span(stored).first(length)};
    EXPECT_THROW(StreamUtil::ReadArray<T>(cut, lengthBytes), EOFException);
  }
}

}  // namespace

TEST(StreamUtilObjects, WritesArraysInTheFormOfTheirElements) {
  const Array<std::int32_t> numbers = {1, 2};
  EXPECT_EQ(Written(numbers, 4), Hex("0 0 0 2 0 0 0 1 0 0 0 2"));
  // The width applies to the count alone; the elements keep their four bytes.
  EXPECT_EQ(Written(numbers, 1), Hex("2 0 0 0 1 0 0 0 2"));
  EXPECT_EQ(Written(std::optional<Array<std::int32_t>>(), 2), Hex("FF FF"));
  // An object has a byte in front that tells whether it is there: 1 and its data, or 0 and
  // nothing.
  EXPECT_EQ(Written(Array<Ref<Coin>>{New<Coin>(7), nullptr}, 1), Hex("2  1 0 0 0 7  0"));
  EXPECT_EQ(Written(Array<Kind>{Kind::Second}, 1), Hex("1 0 0 0 1"));
  // Stored as a 64-bit number of hundredths: -1 is -100, which ends in 9C.
  EXPECT_EQ(Written(Array<FixedFloat>{FixedFloat(-1)}, 1), Hex("1 FF FF FF FF FF FF FF 9C"));
  EXPECT_EQ(Written(Array<Size>{{1, 2}}, 1), Hex("1  1 0 0 0 1 0 0 0 2"));
  EXPECT_EQ(Written(Array<Color>{0x102030}, 1), Hex("1  1 0 10 20 30"));
  // An element of this kind has no mark for absence that could be written, so a null point throws.
  EXPECT_THROW(Written(Array<Point>{Point::Null}, 1), NullReferenceException);

  ExpectRoundTrip(numbers, 8);
  ExpectRoundTrip(Array<bool>{true, false}, 4);
  ExpectRoundTrip(Array<double>{0.5, -3}, 4);
  ExpectRoundTrip(Array<std::optional<std::string>>{"会社", std::nullopt, ""}, 2);
  ExpectRoundTrip(Array<Array<std::int16_t>>{{1, 2}, {}, {3}}, 1);
  ExpectRoundTrip(Array<FixedFloat>{FixedFloat(1, 50), 2}, 4);
  ExpectRoundTrip(Array<CylinderF>{{1, 2, 3, 4, 5.5f}}, 4);
}

TEST(StreamUtilObjects, StoresMaskedAndAbsentValues) {
  // Masked values are stored like plain ones, so a field can become masked without changing
  // existing data.
  const Array<SecureInt> coins = {-2};
  const Array<std::optional<SecureString>> names = {"a", std::nullopt};
  const Array<std::optional<Bytes>> rows = {Hex("7"), std::nullopt};
  EXPECT_EQ(Written(coins, 4), Hex("0 0 0 1  FF FF FF FE"));
  EXPECT_EQ(Written(names, 1), Hex("2  0 0 0 1 61  FF FF FF FF"));
  // The chosen width goes on into inner arrays: one byte for the rows, one for the length of each,
  // and FF for the absent row.
  EXPECT_EQ(Written(rows, 1), Hex("2  1 7  FF"));
  ExpectRoundTrip(coins, 4);
  ExpectRoundTrip(names, 1);
  ExpectRoundTrip(rows, 1);

  ByteArrayOutputStream output;
  for (const std::optional<Bytes>& row : rows) StreamUtil::WriteObject(output, row);
  // As a single object the same row has a presence byte and then a length of four bytes.
  EXPECT_EQ(output.Data(), Hex("1 0 0 0 1 7  0"));
  ByteArrayInputStream input(output.Data());
  for (const std::optional<Bytes>& row : rows) EXPECT_EQ(StreamUtil::ReadObject<std::optional<Bytes>>(input), row);
}

TEST(StreamUtilObjects, RefusesCountsThatDontFit) {
  // In one signed byte the highest value, 127, is already refused, so 126 is the largest count;
  // with two bytes 32767 is refused in the same way.
  EXPECT_NO_THROW(Written(Bytes(126), 1));
  try {
    Written(Bytes(127), 1);
    FAIL();
  } catch (const ArgumentException& e) {
    EXPECT_EQ(e.Message(), "StreamUtil.WriteArray : out of range 127 >= 127");
  }
  EXPECT_THROW(Written(Bytes(32767), 2), ArgumentException);
  ByteArrayInputStream wild(Hex("7F FF FF FF 1")), negative(Hex("FF FF FF F0"));
  // The count announces 2'147'483'647 numbers of eight bytes and one byte follows. The missing
  // data must be reported, not a failed attempt to get memory for them.
  EXPECT_THROW(StreamUtil::ReadArray<std::int64_t>(wild, 4), EOFException);
  EXPECT_THROW(StreamUtil::ReadArray<std::int64_t>(negative, 4), ArgumentException);
}

TEST(StreamUtilObjects, KeepsWhatOlderDataDontHave) {
  Array<std::uint8_t> five(5, 9);
  Coin coin(3);
  // Holds, in order: an array of 3, an array of 7, an absent array, a coin of 8 and an absent
  // coin. The last two reads below find the stream at its end.
  ByteArrayInputStream stream(Hex("3 1 2 3  7 4 4 4 4 4 4 4  FF  1 0 0 0 8  0"));
  EXPECT_TRUE(StreamUtil::ReadArray(stream, five, 1));
  // Three stored elements replace the first three; the others keep their default 9.
  EXPECT_EQ(five, Hex("1 2 3 9 9"));
  EXPECT_TRUE(StreamUtil::ReadArray(stream, five, 1));
  // The two elements too many are read and dropped. If they stayed, the next count would be a 4
  // instead of FF.
  EXPECT_EQ(five, Hex("4 4 4 4 4"));
  EXPECT_FALSE(StreamUtil::ReadArray(stream, five, 1));
  EXPECT_TRUE(StreamUtil::ReadObject(stream, coin));
  EXPECT_FALSE(StreamUtil::ReadObject(stream, coin));
  // At the end of the data a read succeeds and keeps the present value, unlike a stored absence,
  // which gives false. This lets older data lack fields that were added at the end.
  EXPECT_TRUE(StreamUtil::ReadObject(stream, coin));
  EXPECT_TRUE(StreamUtil::ReadArray(stream, five, 1));
  EXPECT_EQ(coin.amount, 8);
  EXPECT_EQ(five, Hex("4 4 4 4 4"));
}

TEST(StreamUtilObjects, NamesEnumerationValues) {
  ByteArrayOutputStream output;
  StreamUtil::WriteEnum(output, Kind::Second);
  StreamUtil::WriteEnum(output, static_cast<Kind>(7));
  StreamUtil::WriteString(output, "Third");
  // 11 = 4 bytes of length, 6 letters and the first byte of the next length. The explicit 11 is
  // needed since the literal starts with a NUL.
  EXPECT_EQ(output.ToString().substr(0, 11), std::string("\0\0\0\6Second\0", 11));
  ByteArrayInputStream input(output.Data());
  EXPECT_EQ(StreamUtil::ReadEnum<Kind>(input), Kind::Second);
  // A value without a name comes back as the same number, while a text that is neither is refused
  // below.
  EXPECT_EQ(StreamUtil::ReadEnum<Kind>(input), static_cast<Kind>(7));
  EXPECT_THROW(StreamUtil::ReadEnum<Kind>(input), FormatException);
}

TEST(StreamUtilObjects, TellsVersionsFromOtherData) {
  // A version is three fixed bytes and a four-byte number, 7 in all. A number of 1001 or a text
  // that is too short counts as other data: nothing is consumed and the version is 0.
  const struct {
    const char* data;
    int version, consumed;
  } cases[] = {
      {"56 45 52 0 0 0 5 1", 5, 7}, {"56 45 52 0 0 3 E9 1", 0, 0}, {"56 45 52 0 0 0", 0, 0}, {"1 2 3 4 5 6 7 8", 0, 0}};
  for (const auto& [data, version, consumed] : cases) {
    ByteArrayInputStream stream(Hex(data));
    stream.PushVersion(2);
    {
      // The scope must have a name: it holds the version on the stack of the stream until the
      // block ends, and then the 2 from before is back. A temporary would drop it at once.
      const StreamUtil::VersionObject scope = StreamUtil::ReadVersion(stream);
      EXPECT_EQ(stream.Version(), version) << data;
    }
    EXPECT_EQ(stream.Version(), 2);
    EXPECT_EQ(stream.Position(), consumed) << data;
  }
}

TEST(StreamUtilObjects, RunsFinalStepsOfTheInnerStructureFirst) {
  std::string order;
  StreamUtil::AddFinalDeserialize([&] { order += "outer "; });
  StreamUtil::PushFinalDeserialize();
  StreamUtil::AddFinalDeserialize([&] {
    order += "inner ";
    // A step may add another while it runs; the new one belongs to the same inner level and so
    // still comes before "outer".
    StreamUtil::AddFinalDeserialize([&] { order += "added "; });
  });
  StreamUtil::PopFinalDeserialize();
  StreamUtil::ExecuteFinalDeserialize();
  // Steps run once, so a second call adds nothing to the order, and the Pop without a Push after
  // it does no harm either.
  StreamUtil::ExecuteFinalDeserialize();
  StreamUtil::PopFinalDeserialize();
  EXPECT_EQ(order, "inner added outer ");
}
