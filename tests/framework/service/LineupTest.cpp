/*
 * Checks the list that advertises other games: which entries are taken, how a downloaded list and
 * its banners are kept, and what bad data does. The fixture writes a package with an empty list
 * and a table of released games, then starts the client. Answers are planned in the order they are
 * asked for, the list before its banner. What was stored outlives a manager, so a new one goes on
 * from the last good list.
 */
#include "engine/system/Files.h"
#include "framework/graphics/images/Image.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/service/LineupManager.h"
#include "framework/service/ServiceTest.h"

namespace {

std::string List(const std::string& text) { return ToText(Compressor::Compress(ToBytes(text))); }

/// The package has an empty pack, and the games 1 to 3 and 40000 are out.
class LineupTest : public ServiceTest {
 protected:
  LineupTest() {
    engine::PackagedData::SetFolder(folder_ / "Data");
    engine::Files::Replace(folder_ / "Data/lineup.dat", ToBytes(Ints({0, 0, 0})));
    engine::Files::Replace(folder_ / "Data/applist.txt", ToBytes(Ints({1}) + Block("0,12\n1,1\n2,1\n3,1\n40000,1")));
    client_.Begin();
  }
  ~LineupTest() override { engine::PackagedData::SetFolder(packaged_); }

  static std::vector<std::string> Links(const LineupManager::Lineups& entries) {
    std::vector<std::string> links;
    for (const Ref<LineupData>& entry : entries) links.push_back(entry->GetURL());
    return links;
  }

  // Initialised before the constructor's body changes the folder, so the destructor can restore
  // the real one.
  const std::string packaged_ = engine::PackagedData::Folder();
  const std::string banner_ = "OK\n" + Block(ToText(engine::EncodePng(player_->Screenshot())));
  LineupManager lineup_;
};

}  // namespace

TEST_F(LineupTest, KeepsTheEntriesThatMayBeShown) {
  // A pair for 99, the game's own id in its requests, overrides the one for 0: it brings entry 2
  // in and keeps the first entry 3 out. The others fail by a path that leaves the cache, a game
  // missing from the table, and a number that is too high although the table has it. An address
  // without a scheme becomes a link to the store.
  ASSERT_TRUE(
      lineup_.LoadLineupList(ToBytes(List("1\ttext@https://link.invalid@@0@0,5\n"
                                          "2\ttext@c.d@_a@0@0,-1&99,1\n"
                                          "3\tnot here@c.d@@0@0,5&99,0\n"
                                          "3\tleaves the cache@c.d@/../x@0@0,5\n"
                                          "4\tnot out@c.d@@0@0,5\n"
                                          "40000\ttoo high@c.d@@0@0,5"))));
  // The final line break leaves an empty last line, which makes the list bad, so the entries from
  // before stay.
  EXPECT_FALSE(lineup_.LoadLineupList(ToBytes(List("1\ttext@c.d@@0@0,5\n"))));
  EXPECT_THAT(Links(lineup_.GetLineups()),
              ElementsAre("https://link.invalid", testing::MatchesRegex("market://details.id=c.d&.*%3Db_title%26.*")));
}

TEST_F(LineupTest, ABadListDoesNotReplaceAGoodOne) {
  const std::string good = List("1\ttext@http://one@@0@0,5\n2\tpushed@http://two@@1@0,1");
  answers_["lineup.php"] = {"OK\n" + Block(good) + Block("10"), banner_};
  lineup_.Start(1);
  EXPECT_THAT(Links(lineup_.GetShowableLineups()), ElementsAre("http://two"));
  EXPECT_EQ(lineup_.Write(), (Bytes{0, 3, 0, 0, 1}));

  // A cut entry, data that can't be unpacked, and an entry without fields. Each comes with time
  // 20, yet the next manager still asks with 10: the time is stored only along with a good list.
  // It also still shows the old entry.
  for (const std::string& bad :
       {Block(List("1\tcut@off")) + Block("20"), Block("junk") + Block("20"), Block(List("3"))}) {
    service_->requests.clear();
    answers_["lineup.php"] = {"OK\n" + bad};
    LineupManager restarted;
    restarted.Start(1);
    EXPECT_THAT(service_->requests.at(0).query, HasSubstr("time=10&"));
    EXPECT_THAT(Links(restarted.GetShowableLineups()), ElementsAre("http://two"));
  }
}

TEST_F(LineupTest, AnEntryWithoutABannerIsNotShown) {
  // The banner isn't a picture, so it isn't kept. The second Start gets no new list but asks for
  // the missing banner again, and then the entry can be shown.
  answers_["lineup.php"] = {"OK\n" + Block(List("1\ttext@c.d@@0@0,5")) + Block("10"), "OK\n" + Block("no picture")};
  lineup_.Start(1);
  EXPECT_FALSE(lineup_.CheckShowableLineup());
  EXPECT_FALSE(LineupManager::ExistPreferences("gm1.png"));
  answers_["lineup.php"] = {"OK", banner_};
  lineup_.Start(1);
  EXPECT_TRUE(lineup_.CheckShowableLineup());
}
