/*
 * Checks the records that hold game data and the requests that store, fetch, list, search and rank
 * them. The client turns records into a query and a binary body, and reads the planned answers
 * back into records. An answer that is cut short or has impossible numbers must end in an
 * exception instead of a half-read result.
 */
#include "framework/service/ServiceTest.h"
#include "framework/service/client/GameDataColumns.h"

using GameDataTest = ServiceTest;

TEST(GameDataRecordTest, AFetchedValueComesBeforeASetOne) {
  // A name without "=" is to be fetched, one with it is set. Names lose their blanks but values
  // keep them, so v1 is " 5".
  GameDataRecord record(7, 0, "v0, s0=abc, v1 = 5, v0=1", true);
  record.Add("v0", 2);
  EXPECT_EQ(record.GetValue("v0"), 2);
  EXPECT_EQ(record.GetString("v1"), " 5");
  EXPECT_EQ(record.GetValue("v9"), GameDataRecord::NO_VALUE);
  EXPECT_THROW(record.GetInteger("s0"), FormatException);
  // The fetched null hides the 2 that was set, although the record still holds both, as the text
  // below shows. The null has to survive the round trip too.
  record.Acquire("v0", std::nullopt);
  EXPECT_EQ(record.GetData("v0"), std::nullopt);

  ByteArrayOutputStream out;
  record.Serialize(out);
  ByteArrayInputStream in(out.ToByteArray());
  GameDataRecord read;
  read.Deserialize(in);
  EXPECT_EQ(read.ToString(), "userId [-1] friendId [7] number [0]\nget:v0:null\nset:s0:abc\nset:v1: 5\nset:v0:2");
  EXPECT_EQ(read.GetData("v0"), std::nullopt);
}

TEST(GameDataColumnsTest, ValuesAndTermsTakeTheServicesForm) {
  const auto stored = [](const char* column, const std::string& value) {
    return ToText(*GameDataColumns::ToDBValue("t_gamedata", column, ToBytes(value)));
  };
  // The column's name decides the form. These names mean text: the value loses its leading blank,
  // is quoted and has its apostrophe doubled. Those in the next loop merely look similar and pass
  // unquoted, so that an expression such as v1+1 works.
  for (const char* text : {"s0", "s", " str_a", "s_name", "country"})
    EXPECT_EQ(stored(text, " O'Neil"), "'O''Neil'") << text;
  for (const char* number : {"v0", "sx", "state", "day"}) EXPECT_EQ(stored(number, "v1+1"), "v1+1") << number;
  EXPECT_EQ(stored("login", " CURRENT_TIMESTAMP()"), " CURRENT_TIMESTAMP()");
  // The first byte of binary data tells how the rest is stored: 0 as it is, 1 compressed.
  EXPECT_EQ(stored("d0", "ab"), "\0ab"s);
  const std::string compressed = stored("dat_1", std::string(100, 'x'));
  EXPECT_EQ(compressed[0], 1);
  EXPECT_EQ(GameDataColumns::FromDBValue("t_gamedata", "d0", ToBytes(compressed)), Bytes(100, 'x'));

  // Conditions follow the same rule, whatever the operator. The blank after a comma goes, and an
  // empty value stays unquoted.
  EXPECT_EQ(GameDataColumns::CorrectWhereGameData("country=JP, v0>=5,name<>x,s0<=>a'b,s1="),
            "country='JP',v0>=5,name<>x,s0<=>'a''b',s1=");
}

TEST_F(GameDataTest, WritesAndFetchesInOneRequest) {
  LogIn();
  const Array<GameDataRecord> records = {
      {7, 2, "v1=5", false}, {0, "s0=A, t_user.name=B, v0", true}, {8, 0, "v0", true}};
  // User 12, friend 7, row 0 and two columns. Nobody asked for v9, so it must not reach the
  // record.
  const std::string row = Ints({12, 7, 0, 2}) + Block("v0") + Block("5") + Block("v9") + Block("1");
  answers_["gamedata.php"] = {"OK\n" + Block("") + Block(row)};
  const Array<GameDataRecord> answered = client_.ConnectGameData(records);

  const std::string ask = Block("v0") + Ints({-1});
  EXPECT_THAT(Last().query, testing::StartsWith("mode=set,upd,get&pid="));
  // The sets come first, then the count of the rows to fetch with their columns, then the closing
  // mark. Friend id 0 goes out as 7 after LogIn. Row 0 precedes row 2 here although its record
  // came second.
  EXPECT_EQ(Last().body, Ints({1, -1, 7, 0, 1}) + Block("s0") + Block("'A'") +    //
                             Ints({1, -1, 7, 2, 1}) + Block("v1") + Block("5") +  //
                             Ints({2, -1, 7, 0, 1}) + ask + Ints({-1, 8, 0, 1}) + ask + "NUVR");
  EXPECT_EQ(answered[1].GetValue("v0"), 5);
  EXPECT_FALSE(answered[1].Contains("v9"));
  // The first record only set a value, and the third asked for a row that the answer lacks.
  EXPECT_THAT((std::array{answered[0].Exist(), answered[1].Exist(), answered[2].Exist()}),
              ElementsAre(false, true, false));

  // A row nobody asked for, a negative count, a count far beyond the data, and then the good row
  // cut at each length.
  std::vector<std::string> wild = {Ints({12, 9, 0, 0}), Ints({12, 7, 0, -1}), Ints({12, 7, 0, 2'000'000'000})};
  for (std::size_t length = 1; length < row.size(); ++length) wild.push_back(row.substr(0, length));
  for (const std::string& part : wild) {
    answers_["gamedata.php"] = {"OK\n" + Block(part)};
    EXPECT_THROW(client_.ConnectGameData(records), IOException) << part.size();
  }
  // A record with nothing to set or fetch causes no request.
  service_->requests.clear();
  client_.ConnectGameData(GameDataRecord(0, true));
  EXPECT_THAT(service_->requests, IsEmpty());
}

TEST_F(GameDataTest, ListsTheNumbersOfTheOwnRows) {
  LogIn();
  // A bare OK means no rows, but after a comma a number must follow.
  answers_["gamedata.php"] = {"OK\n0, 2\n", "OK", "OK\n0,"};
  EXPECT_THAT(client_.ConnectGameDataNumbers(), ElementsAre(0, 2));
  EXPECT_THAT(client_.ConnectGameDataNumbers(), IsEmpty());
  EXPECT_THROW(client_.ConnectGameDataNumbers(), FormatException);
}

TEST_F(GameDataTest, Searches) {
  LogIn();
  // The -1 in place of a block is a null, which s0 shows below.
  answers_["gamedata.php"] = {"OK\n" + Block(Ints({8, 0}) + Block("8") + Ints({-1}))};
  const auto found =
      client_.ConnectGameDataSearch("friendid, s0", {}, "", "v0", GameDataRecord::NO_VALUE, 10, 21, "5,5", 2);
  EXPECT_THAT(Last().query, testing::StartsWith("mode=search&get=friendid,s0&where=pid=99,ban=0,is_alive=1,reg_friend=1"
                                                "&value=v0,15&low=10&high=21&count=5,5&logic=2&"));
  EXPECT_EQ(found[0].ToString(), "userId [-1] friendId [8] number [0]\nset:friendid:8\nset:s0:null");

  client_.ConnectGameDataSearch({}, "ban=0", "", "v0", GameDataRecord::NO_VALUE, 10, 20, "", -1);
  EXPECT_THAT(Last().query, HasSubstr("get=friendid,number,v0&where=ban=0&value=v0&low=10&high=20&logic=0&"));
}

TEST_F(GameDataTest, Ranks) {
  LogIn();
  const auto rank = [&](const std::string& parts) {
    answers_["gamedata.php"] = {"OK\n" + parts};
    return client_.ConnectGameDataRanking("7", "v0", {}, "v0", "10", true, "");
  };
  // One row: friend 8, row 0, rank 3, then the value of v0. The rank is kept under "_rank".
  const std::string list = Ints({1, 8, 0, 3}) + Block("40");
  const NuvraBase::Rankings rankings = rank(Block(list));
  EXPECT_THAT(Last().query, testing::StartsWith("mode=rank&friendid=7&get=v0&where=pid=99,ban=0,is_alive=1&column=v0"
                                                "&top=10&self=1&order=DESC&"));
  EXPECT_EQ(rankings[0][0].GetValue("_rank"), 3);
  EXPECT_EQ(rankings[0][0].GetValue("v0"), 40);
  EXPECT_THAT(rankings[1], IsEmpty());

  // An answer may hold a second list, which is empty if absent, but not a third.
  EXPECT_THROW(rank(Block(list) + Block(list) + Block(list)), IOException);
  for (std::size_t length = 0; length < list.size(); ++length) {
    EXPECT_THROW(rank(Block(list.substr(0, length))), IOException) << length;
  }
}
