/*
 * Checks the format of save blocks from both sides: what SaveWriter writes, SaveReader must
 * return, and a block that is cut or holds a wild count, length or id must end in an exception.
 * SampleBlock and ExpectSample are a pair that goes through the same values in the same order, so
 * a change to one needs the same change in the other.
 */
#include <gtest/gtest.h>

#include "game/data/SaveContext.h"
#include "game/data/SaveSlots.h"
#include "game/data/tables/ExSecureNumber.h"
#include "game/data/tables/Table.h"
#include "game/data/tables/company/LoginBonusData.h"

namespace {

Bytes IntBytes(std::initializer_list<int> values) {
  SaveWriter out;
  for (const int value : values) out.WriteInt(value);
  return out.TakeBytes();
}

Bytes SampleBlock() {
  SaveWriter out;
  out.WriteBool(true);
  out.WriteByte(-2);
  out.WriteShort(-300);
  out.WriteLong(-5'000'000'000);
  out.WriteFloat(1.5f);
  out.WriteString("社長");
  out.WriteOptionalString(std::nullopt);
  out.WriteIntArray(Array<ExInt>{7, -8});
  out.WriteIntArray(std::optional<Array<int>>());
  out.WriteLongArray(Array<std::int64_t>{1LL << 40});
  out.WriteSlice([&] { out.WriteInts(Array<int>{1, 2}); });
  out.WriteInt(99);
  return out.TakeBytes();
}

void ExpectSample(SaveReader& in) {
  EXPECT_TRUE(in.ReadBool());
  EXPECT_EQ(in.ReadByte(), -2);
  EXPECT_EQ(in.ReadShort(), -300);
  EXPECT_EQ(in.ReadLong(), -5'000'000'000);
  EXPECT_EQ(in.ReadFloat(), 1.5f);
  EXPECT_EQ(in.ReadString(), "社長");
  EXPECT_EQ(in.ReadOptionalString(), std::nullopt);
  EXPECT_EQ(in.ReadIntArray(), (Array<int>{7, -8}));
  EXPECT_EQ(in.ReadOptionalIntArray(), std::nullopt);
  EXPECT_EQ(in.ReadLongArray(), Array<std::int64_t>{1LL << 40});
  // This 2 is the count that WriteInts puts before its values 1 and 2. The next read still finds
  // 99, because taking a slice moves the outer reader past all of it.
  EXPECT_EQ(in.ReadSlice().ReadInt(), 2);  // the rest of the slice stays unread
  EXPECT_EQ(in.ReadInt(), 99);
}

TEST(SaveContext, ABlockReadsBackWholeAndNotWhenCut) {
  const Bytes block = SampleBlock();
  SaveReader whole(block, 1);
  ExpectSample(whole);
  EXPECT_TRUE(whole.AtEnd());

  // Each shorter length is tried, the empty block included. The values before the cut still match,
  // so the exception has to come from the first read that lacks bytes.
  for (std::size_t length = 0; length < block.size(); ++length) {
    SaveReader cut(std::span<const std::uint8_t>(block).first(length), 1);
    EXPECT_THROW(ExpectSample(cut), IOException) << "cut at " << length;
  }
}

TEST(SaveContext, BytesLieAsStoredSavesHaveThem) {
  SaveWriter out;
  out.WritePresence(false);
  out.WriteSlice([&] { out.WriteIntArray(Array<int>{258}); });
  out.WriteString("a");
  // Numbers lie with the high byte first, and absence is a 1. The slice's length 9 covers a
  // presence byte of 0, the count 1 and the value 258, stored as 0, 0, 1, 2. The string is its
  // length and then its bytes.
  EXPECT_EQ(out.TakeBytes(), (Bytes{1, 0, 0, 0, 9, 0, 0, 0, 0, 1, 0, 0, 1, 2, 0, 0, 0, 1, 'a'}));
}

TEST(SaveContext, TheVersionOnlyRisesAndOutlivesABlock) {
  SaveWriter out;
  out.RaiseVersion(52);
  out.WriteInt(1);
  out.TakeBytes();
  out.RaiseVersion(12);
  EXPECT_EQ(out.Version(), 52);
  EXPECT_THROW(out.RaiseVersion(SaveSlots::LAST_SAVEDATA_VERSION + 1), ArgumentException) << "nothing would read it";
  // The earlier TakeBytes emptied the writer, while its version stayed.
  EXPECT_TRUE(out.TakeBytes().empty());
}

TEST(SaveContext, WildCountsAndLengthsAreRefused) {
  // Eight bytes follow the count, so 9 is too much even for single bytes. 0x40000000 times four is
  // 0 in 32 bits and would slip past a check that multiplies so.
  for (const int wild : {-2, 9, 0x40000000, 0x7fffffff, -0x7fffffff - 1}) {
    const Bytes block = IntBytes({wild, 0, 0});
    EXPECT_THROW(SaveReader(block, 1).ReadInts(), IOException) << wild;
    EXPECT_THROW(SaveReader(block, 1).ReadLongs(), IOException) << wild;
    EXPECT_THROW(SaveReader(block, 1).ReadString(), IOException) << wild;
    EXPECT_THROW(SaveReader(block, 1).ReadSlice(), IOException) << wild;
  }
}

TEST(SaveContext, ASliceEndsWhereItsLengthSays) {
  // The slice has four bytes. The long needs eight, which the block does hold, but the reader may
  // not run past the slice's end.
  SaveReader in(IntBytes({4, 1, 2}), 1);
  SaveReader slice = in.ReadSlice();
  EXPECT_THROW(slice.ReadLong(), EOFException);
}

TEST(SaveContext, IdsAreCheckedAgainstTheirTable) {
  Table<LoginBonusData> table;
  table.Add(std::make_unique<LoginBonusData>());
  // Row 1 exists without data, so id 1 is refused like 2, which lies past the end, and -2. Only -1
  // means no row, and only where a row is optional.
  table.Add(nullptr);

  EXPECT_EQ(SaveReader(IntBytes({0}), 1).ReadRow(table), table[0]);
  EXPECT_EQ(SaveReader(IntBytes({-1}), 1).ReadOptionalRow(table), nullptr);
  EXPECT_THROW(SaveReader(IntBytes({-1}), 1).ReadRow(table), IllegalFileException);
  for (const int id : {-2, 1, 2}) {
    EXPECT_THROW(SaveReader(IntBytes({id}), 1).ReadOptionalId(table), IllegalFileException) << id;
  }
}

}  // namespace
