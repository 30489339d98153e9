/*
 * Checks the bytes in which rows and tables keep a player's progress. A table writes a count and
 * then, for each row, its position, a length and the row's own bytes; the length lets a reader
 * pass over what it doesn't know. The row tests load entries of a given save version and of the
 * one before it, write them back and compare the bytes, so a changed layout shows at once.
 */
#include <gtest/gtest.h>

#include "MakeRow.h"
#include "game/data/SaveContext.h"
#include "game/data/SaveSlots.h"
#include "game/data/tables/Table.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/ScheduleData.h"

namespace {

const int LATEST = SaveSlots::LAST_SAVEDATA_VERSION;

void AddHardware(Table<HardwareData>& table, int rows) {
  for (int id = 0; id < rows; ++id)
    table.Add(MakeRow<HardwareData>(std::to_string(id) + " phone 1 5000 0 3 2 0 9 2 0 9"));
}

// The null row at position 0 gets no entry, so the count is 1 and the position 1. The length 5
// covers one byte and the int 258, which is 1 * 256 + 2 and so ends in 1, 2.
TEST(TableBin, HasAnEntryForEachRowAndNoneForGaps) {
  Table<HardwareData> table;
  table.Add(nullptr);
  AddHardware(table, 1);
  table[1]->developCount_ = 258;
  EXPECT_EQ(BytesOf(table), (Bytes{0, 1, 0, 1, 0, 0, 0, 5, 1, 0, 0, 1, 2}));
}

TEST(TableBin, SkipsUnknownRowsAndWhatARowLeavesUnread) {
  Table<HardwareData> table;
  AddHardware(table, 3);
  SaveWriter out;
  out.WriteShort(3);
  // The table has rows 0 to 2, so the entry for 500 belongs to none and must be skipped whole for
  // the next position to be read correctly.
  for (const int position : {500, 0, 2}) {
    out.WriteShort(position);
    out.WriteSlice([&] {
      out.WriteByte(0);
      out.WriteInt(position + 10);
      // Eight bytes that the row doesn't read. The next entry is found only if the reader goes by
      // the slice's length.
      out.WriteLong(-1);
    });
  }

  SaveReader in(out.TakeBytes(), LATEST);
  table.Deserialize(in);
  EXPECT_EQ(table[0]->developCount_, 10);
  EXPECT_FALSE(table[1]->last_);
  EXPECT_EQ(table[2]->developCount_, 12);
}

TEST(TableBin, RefusesDamage) {
  Table<HardwareData> table;
  AddHardware(table, 2);
  const Bytes sound = BytesOf(table);
  Array<Bytes> damaged;
  // Every cut of the sound bytes, from nothing at all to one byte short.
  for (int length = 0; length < sound.Length(); ++length) damaged.emplace_back(sound.begin(), sound.begin() + length);
  // The count, the position, the length twice, and an entry too short for its row
  for (const auto& [at, value] : {std::pair{0, 0xff}, {2, 0xff}, {4, 0xff}, {6, 1}, {7, 4}}) {
    damaged.push_back(sound);
    damaged.back()[at] = static_cast<std::uint8_t>(value);
  }

  for (const Bytes& bin : damaged) {
    SaveReader in(bin, LATEST);
    EXPECT_THROW(table.Deserialize(in), IOException) << testing::PrintToString(bin);
  }
}

/// An entry in which every field differs from a new game's, and how many of its bytes older saves have.
struct StoredEntry {
  const char* name;
  std::unique_ptr<BaseData> row;
  Bytes bytes;
  int version;  // which the writer raises the save to
  // The bytes from here on were added in version, so a save of version - 1 ends before them.
  int oldLength;
};

TEST(RowProgress, KeepsItsLayoutAndReadsOlderVersions) {
  const StoredEntry entries[] = {
      {"furniture", MakeRow<FurnitureData>("0 n 0 0 0 0 e 0 0 0 0 0 0 0 0 0 0 0 0 0 0"), {1, 1}, 10, 1},
      {"helper", MakeRow<HelperData>("0 n e 0 0 0 0 0 0 0 0 0 0 0 0 0"), {0, 0, 0, 0, 0, 3, 1, 0, 0, 0, 100}, 12, 7},
      {"company", MakeRow<CompanyData>("0 n 0 0 0 0 0 0 g 0"), {0, 0, 0, 0, 0, 0, 0, 0, 1}, 52, 8},
      {"mail", MakeRow<MailData>("0 1 n 0 s t 0 0 0 0 0"), {0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 1, 0, 0, 0, 0, 3}, 36, 8},
      {"schedule",
       MakeRow<ScheduleData>("0 n 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0"),
       {0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 5, 0, 0, 0, 0, 4},
       2,
       12},
      {"idea",
       MakeRow<IdeaData>("0 n 1 1 0 0 0 0 1 0 0 0 0 0 0 -1 0 -1 0 0 0 -1"),
       {0, 0, 1, 0, 40, 0, 9, 1, 0, 0, 0, 0, 0, 2, 1, 1},
       252,
       15},
  };
  for (const StoredEntry& entry : entries) {
    SCOPED_TRACE(entry.name);
    // MakeRow has already called NewGame, so these bytes are the state that NewGame must restore
    // at the end, after two loads have changed the row.
    const Bytes newGame = BytesOf(*entry.row);
    SaveReader old(std::span(entry.bytes).first(entry.oldLength), entry.version - 1);
    entry.row->Deserialize(old);
    // An older reader position must end exactly at the shorter entry; a field read without asking
    // for the version would run past it.
    EXPECT_TRUE(old.AtEnd());

    SaveReader in(entry.bytes, entry.version);
    entry.row->Deserialize(in);
    SaveWriter out;
    entry.row->Serialize(out);
    EXPECT_EQ(out.TakeBytes(), entry.bytes);
    EXPECT_EQ(out.Version(), entry.version);

    entry.row->NewGame();
    EXPECT_EQ(BytesOf(*entry.row), newGame);
  }
}

TEST(RowProgress, AnInitialAwardStaysFoundWhateverTheSaveSays) {
  Table<AwardData> table;
  table.Add(MakeRow<AwardData>("0 n 0 1 0 0 0 0 0 o e -1"));
  // Puts a state into the save that a new game never has for this award, so the load itself must
  // set the flag again.
  table[0]->find_ = false;
  SaveReader in(BytesOf(table), LATEST);
  table.Deserialize(in);
  EXPECT_TRUE(table[0]->find_);
}

}  // namespace
