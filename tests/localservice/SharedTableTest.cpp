/*
 * Runs the shared table's requests through the real client against the service: updates and reads
 * of columns, raw "set" bodies, searches and rankings. The raw bodies go around the client's own
 * formatting, so that malformed values reach the service as they are written. A request that the
 * service turns down shows up as code 6, and the row is then read again to prove that nothing was
 * changed. Search and ranking results are reduced to the integers of one column, which makes the
 * order of the rows easy to compare.
 */
#include "localservice/LocalServiceTest.h"

namespace {

class SharedTableTest : public LocalServiceTest {
 protected:
  /// Mode "set" for the own row, with values as they are: the client would quote texts.
  std::string SetBody(const std::string& column, const std::string& value) {
    // The valid pair v1=9 stands before the pair under test. If a refused request were carried out
    // in part, v1 would read 9 afterwards.
    return Ints({1, -1, client_.GetFriendIdInt(), 0, 2}) + Block("v1") + Block("9") + Block(column) + Block(value);
  }
  static int CodeOfSet(const std::string& body) {
    return CodeOf([&] { NuvraBase::Connect("gamedata.php&mode=set", ToBytes(body)); });
  }

  Array<GameDataRecord> Search(const std::string& where, int level, const std::string& count = "5,5") {
    return client_.ConnectGameDataSearch("friendid, number, s0, v0, v1, v8", where, "", "v0", level, level - 5,
                                         level + 5, count, 2);
  }
  static std::vector<int> Values(const Array<GameDataRecord>& records, const std::string& column) {
    std::vector<int> values;
    for (const GameDataRecord& record : records) values.push_back(record.GetInteger(column));
    return values;
  }
};

}  // namespace

TEST_F(SharedTableTest, WritesBeforeItReads) {
  EXPECT_FALSE(client_.ConnectGameData(GameDataRecord(0, "v0=1, v0", false)).Exist()) << "an update makes no row";
  Ask("friend/regist_friend.php" + NuvraBase::MakeQuery("name", "R&D|あ\b"));
  Own("v0=10, ban=1, upload=CURRENT_TIMESTAMP()");
  // The assignments take effect before the reads: v0 becomes 10 - 3 = 7, and v2, never written
  // before, counts up from 0 to 1. The ban written above reads back as 0, and the name has lost
  // its control character.
  const GameDataRecord row = Own("v0=v0-3, v2=v2+1, v0, v2, v3, ban, upload, t_user.name");
  EXPECT_EQ(row.GetValue("v0"), 7);
  EXPECT_EQ(row.GetValue("v2"), 1);
  EXPECT_EQ(row.GetValue("v3"), GameDataRecord::NO_VALUE);
  EXPECT_EQ(row.GetValue("ban"), 0);
  EXPECT_EQ(row.GetString("upload"), "2025-01-01 03:00:00");
  EXPECT_EQ(row.GetString("t_user.name"), "R&D|あ");

  client_.ConnectGameData(GameDataRecord(1, "v0=1", true));
  EXPECT_THAT(client_.ConnectGameDataNumbers(), ElementsAre(0, 1));
  EXPECT_FALSE(Exchange(777, "v2=v2+1, v2").Exist()) << "nobody has this id";
}

TEST_F(SharedTableTest, ValuesAreOnlyData) {
  Own("v1=2");
  // The last entry hides a second assignment in the column's name instead of the value.
  const std::pair<const char*, const char*> refused[] = {{"v0", "v1+1"},
                                                         {"v0", "1; DROP TABLE t_gamedata"},
                                                         {"v0", ""},
                                                         {"v0", "v0+"},
                                                         {"v0", "99999999999999999999"},
                                                         {"s0", "bare"},
                                                         {"s0", "'a' OR 'b'"},
                                                         {"s0", "'"},
                                                         {"s0", "'''"},
                                                         {"v0=1,v2", "1"}};
  for (const auto& [column, value] : refused) EXPECT_EQ(CodeOfSet(SetBody(column, value)), 6) << column << " " << value;

  const std::string body = SetBody("s0", "'a''b'");
  // Cuts the body at each length short of the whole. The complete body is accepted further down,
  // so the refusals come from the cut and not from the doubled quote, which is stored as a single
  // one.
  for (std::size_t size = 0; size < body.size(); ++size) ASSERT_EQ(CodeOfSet(body.substr(0, size)), 6) << size;
  EXPECT_EQ(CodeOfSet(Ints({2'000'000'000})), 6);
  EXPECT_EQ(Own("v1").GetValue("v1"), 2) << "a refused request changes nothing";
  EXPECT_EQ(CodeOfSet(body), 0);
  EXPECT_EQ(Own("s0").GetString("s0"), "a'b");
}

TEST_F(SharedTableTest, ASearchFindsNewStrangersNearTheLevel) {
  client_.CgiLogin(client_.GetUserId(), "JP", "a.b", "0");
  const std::string usual = "pid=99, ban=0, is_alive=1, reg_friend=1, d0=1, country=JP";
  const Array<GameDataRecord> found = Search(usual, 20);
  // The nearest level comes first, and at equal distance the lower one. The count "5,5" gives five
  // rows up to level 20 (20 to 16) and five above it (21 to 25), so 15 is left out although the
  // range 15 to 25 includes it.
  EXPECT_THAT(Values(found, "v0"), ElementsAre(20, 19, 21, 18, 22, 17, 23, 16, 24, 25));
  EXPECT_THAT(Values(found, "v1"), testing::Each(2));
  EXPECT_EQ(found[0].GetInteger("friendid"), found[0].GetFriendId());
  EXPECT_NE(Values(Search(usual, 20), "friendid"), Values(found, "friendid"));

  // At the ends the range reaches past the levels, -4 to 6 and 994 to 1004, and still has to yield
  // partners.
  for (const int level : {1, 999}) EXPECT_GE(Search(usual, level).Length(), 3) << "three partners at level " << level;
  EXPECT_THAT(Values(Search("v0>=20, v0<>21, country=", 20, "1,2"), "v0"),
              testing::AllOf(testing::Contains(22), testing::Not(testing::Contains(21))));
  EXPECT_THAT(Search("country=US", 20), IsEmpty());
  EXPECT_THAT(Search("d1=1", 20), IsEmpty());
  for (const char* term : {"v0=1 OR 1=1", "v0 LIKE 1", "=1"}) EXPECT_EQ(CodeOf([&] { Search(term, 20); }), 6) << term;
}

TEST_F(SharedTableTest, RanksTheCallerAmongOthers) {
  Own("v0=29, is_alive=1");
  const auto [top, own] = client_.ConnectGameDataRanking(client_.GetFriendId(), "v0, s0", {}, "v0", "4", true, "");
  // Equal values share a rank and the next one skips: two rows with 29 are both second, so 28 is
  // fourth.
  EXPECT_THAT(Values(top, "v0"), ElementsAre(30, 29, 29, 28));
  EXPECT_THAT(Values(top, "_rank"), ElementsAre(1, 2, 2, 4));
  ASSERT_THAT(Values(own, "_rank"), ElementsAre(2));
  EXPECT_EQ(own[0].GetFriendId(), client_.GetFriendIdInt());
}
