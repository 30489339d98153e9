/*
 * Checks the saved form of fans, delayed events and game records by writing each block to bytes
 * and reading it back. A block has to come back byte for byte, while a shortened one or one with
 * impossible ids must throw instead of giving a half-filled object. Game records refer to rows of
 * the DataManager tables, so the fixture gives those tables three rows before each test and
 * empties them afterwards.
 */
#include <gtest/gtest.h>

#include "game/data/SaveContext.h"
#include "game/data/SaveSlots.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/MakeRow.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/DelayEvent.h"
#include "game/model/company/Fan.h"
#include "game/model/company/GameRecord.h"

namespace {

const int CURRENT_VERSION = SaveSlots::LAST_SAVEDATA_VERSION;

// Reads one block and expects it to use up the bytes exactly, so a field that is written but not
// read shows up here. The version tells the block which layout to expect.
template <class Block>
Block Loaded(std::span<const std::uint8_t> bytes, int version = CURRENT_VERSION) {
  SaveReader in(bytes, version);
  Block block;
  block.Deserialize(in);
  EXPECT_TRUE(in.AtEnd());
  return block;
}

// Compares bytes instead of fields, so new fields are covered as soon as they are written. After
// that each shorter length, from nothing to one byte less than the whole, has to throw.
template <class Block>
void ExpectOnlyTheWholeBlockLoads(const Block& block) {
  const Bytes bytes = BytesOf(block);
  EXPECT_EQ(BytesOf(Loaded<Block>(bytes)), bytes);
  for (std::size_t length = 0; length < bytes.size(); ++length) {
    EXPECT_THROW(Loaded<Block>(std::span(bytes).first(length)), IOException) << "cut at " << length;
  }
}

/// Three blank rows in each table that a game record refers to.
class CompanyBlocksTest : public testing::Test {
 protected:
  CompanyBlocksTest() {
    Fill<HardwareData>(tables_.hardwareData_);
    Fill<IdeaData>(tables_.ideaData_);
    Fill<PlatformData>(tables_.platformData_);
  }
  ~CompanyBlocksTest() override {
    tables_.hardwareData_.Clear();
    tables_.ideaData_.Clear();
    tables_.platformData_.Clear();
  }

  // The table ids have to stay within 0 to 2, the rows that the fixture adds, or the record
  // couldn't be loaded. The downloads are more than 32 bits can hold, so a narrower field would be
  // noticed.
  static GameRecord Sequel() {
    GameRecord game;
    game.id_ = 7, game.name_ = "冒険", game.seriesCount_ = 3, game.isMadeSeries_ = true;
    game.platformId_ = 2, game.hardwareId_ = 1, game.contentId_ = 1, game.methodId_ = 2, game.developPolicy_ = 2;
    game.params_ = {11, 22, 33, 44, 55};
    game.releaseDate_ = 1700000000000, game.publishedDate_ = 1700000500000, game.downloads_ = 5000000000;
    game.review_ = 412, game.rank_ = 4, game.weeklyRank_ = 12, game.life_ = 60, game.bestEntryScore_ = 220;
    return game;
  }

 private:
  template <class Row>
  static void Fill(TableBase& table) {
    // The tables belong to a singleton, so rows that another test left there have to go before the
    // three blank ones are added.
    table.Clear();
    for (int i = 0; i < 3; ++i) table.Add(std::make_unique<Row>());
  }

  DataManager& tables_ = *DataManager::GetInstance();
};

TEST_F(CompanyBlocksTest, BlocksLoadWholeOrNotAtAll) {
  Fan fan(Fan::AGE_40, -1, Fan::GENDER_FEMALE, false);
  fan.lv_ = 4, fan.fansNum_ = 123456, fan.friendsNum_ = 77;
  DelayEvent event(157, 17, 5, "プログラマー");
  event.exeLine_ = 2, event.delayFrame_ = 30, event.active_ = false;

  ExpectOnlyTheWholeBlockLoads(fan);
  ExpectOnlyTheWholeBlockLoads(event);
  ExpectOnlyTheWholeBlockLoads(Sequel());
}

TEST_F(CompanyBlocksTest, AGameOfAnOldSaveHasNoWeeklyRank) {
  SaveWriter out;
  Sequel().Serialize(out);
  EXPECT_EQ(out.Version(), 57);

  const Bytes bytes = out.TakeBytes();
  // The weekly rank is the last field and takes four bytes. Cutting it off and reading as version
  // 56 gives the layout before it was added, and the rank falls back to 999 instead of the 12 that
  // was set.
  const GameRecord old = Loaded<GameRecord>(std::span(bytes).first(bytes.size() - 4), 56);
  EXPECT_EQ(old.weeklyRank_, 999);
  EXPECT_EQ(old.GetName(), "冒険3");
}

TEST_F(CompanyBlocksTest, IdsOutsideTheirTablesAreRefused) {
  for (int GameRecord::*id : {&GameRecord::hardwareId_, &GameRecord::genreId_, &GameRecord::contentId_,
                              &GameRecord::methodId_, &GameRecord::platformId_, &GameRecord::developPolicy_}) {
    GameRecord game = Sequel();
    // Ids start at 0, so with three rows 3 is the first one outside. One field is changed at a
    // time to show that each has its own check.
    game.*id = 3;
    EXPECT_THROW(Loaded<GameRecord>(BytesOf(game)), IllegalFileException);
  }
  // Refused are a first argument of 4, a gender of 2, a second argument of 99, and -1 for both of
  // the first two arguments at once.
  for (const Fan& fan : {Fan(4, -1, 0, true), Fan(0, -1, 2, true), Fan(-1, 99, 0, true), Fan(-1, -1, 0, true)}) {
    EXPECT_THROW(Loaded<Fan>(BytesOf(fan)), IllegalFileException);
  }
}

}  // namespace
