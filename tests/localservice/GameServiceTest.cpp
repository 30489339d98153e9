/*
 * Checks the local game service, partly through the real client and partly with raw requests
 * handed straight to it: logins, request checks, its state file, purchases, gift codes, transfers
 * and uploads to support. Time moves through Wait and a restart through RestartService, so expiry
 * and persistence can be tested without real delays. Refusals are answers that start with NG and
 * an error number, which CodeOf reads where the client throws. Several tests damage or block the
 * state file on purpose and expect play to go on.
 */
#include <filesystem>

#include "engine/system/Files.h"
#include "framework/io/codecs/CRC64.h"
#include "localservice/LocalServiceTest.h"

using engine::Files;
using localservice::StateFile;
using testing::StartsWith;

namespace {

class GameServiceTest : public LocalServiceTest {
 protected:
  // Get and Post bypass the client, so a test can send requests that the client wouldn't build
  // itself.
  std::string Get(const std::string& url) { return ToText(game_->Handle("GET", url, {}).body); }
  std::string Post(const std::string& url, const std::string& body) {
    return ToText(game_->Handle("POST", url, ToBytes(body)).body);
  }

  const std::string file_ = folder_ / StateFile::NAME;
};

}  // namespace

TEST_F(GameServiceTest, ALoginGivesIdsAndTime) {
  EXPECT_THAT(client_.GetUserId(), testing::MatchesRegex("[1-9][0-9]{8}"));
  EXPECT_EQ(client_.GetFriendId(), client_.GetUserId());
  // A login without an id creates a player, whose id is in the fourth line of the answer. The
  // test's clock hasn't moved since the client's own login, so ids can't rest on the time alone.
  EXPECT_NE(StringUtil::Split(Get("https://a.invalid/login.php"), "\n")[3], client_.GetUserId())
      << "a new player in the same millisecond";

  Wait(5 * SECOND);
  const std::int64_t now = options_.startMillis + 5 * SECOND;
  EXPECT_THAT(*client_.CgiLogin("42", "JP", "a.b", "0"), ElementsAre("251", std::to_string(now), "42", "42", "1"));
  EXPECT_EQ(client_.CgiTime(), std::to_string(now));
  // This script answers in whole seconds, whereas the client's CgiTime gives milliseconds.
  EXPECT_EQ(Get("https://a.invalid/android/gm99/cgi/get_time.php?_ts=1"), std::to_string(now / 1000) + "\n");
}

TEST_F(GameServiceTest, TheClientStartsAndLeavesNothingWaiting) {
  // Both reports are made before the start, so the empty counters below show that Start has
  // delivered what was waiting.
  client_.AccessCounter(NuvraBase::ACCESSCOUNT_USER, "shop");
  client_.SendCoinLog({{.time = options_.startMillis, .change = 5}}, true);
  client_.Start();
  EXPECT_TRUE(client_.IsStart());
  EXPECT_THAT(client_.accessCounter_.Get(), IsEmpty());
  EXPECT_THAT(client_.userCounter_.Get(), IsEmpty());
  EXPECT_EQ(client_.GetAsyncConnectNum(), 0);
  EXPECT_FALSE(client_.ConnectLangPackCheck("a", 1, 2));
  EXPECT_THAT(client_.ConnectLineupList("0"), IsEmpty());
}

TEST_F(GameServiceTest, RefusesWhatWasChangedOnItsWay) {
  // The URL is made for exactly this body, and the body is sent with NUVR at its end. A changed
  // letter, a missing ending, no body at all or a changed parameter each have to give error 3.
  const std::string url = client_.MakeUrl("coin.php", ToBytes("body"));
  EXPECT_EQ(Post(url, "bodyNUVR"), "OK\n");
  EXPECT_THAT(Post(url, "bodiNUVR"), StartsWith("NG\n3\n"));
  EXPECT_THAT(Post(url, "body"), StartsWith("NG\n3\n"));
  EXPECT_THAT(Get(url), StartsWith("NG\n3\n"));
  EXPECT_THAT(Post(StringUtil::Replace(url, "_1=", "_1=AAAA"), "bodyNUVR"), StartsWith("NG\n3\n"));
  // A cut-off percent escape is malformed and gives 6; a missing parameter gives 5.
  EXPECT_THAT(Get("https://a.invalid/friend_get.php?userid=%4"), StartsWith("NG\n6\n"));
  EXPECT_THAT(Get("https://a.invalid/friend_get.php"), StartsWith("NG\n5\n"));
  EXPECT_EQ(game_->Handle("GET", "https://a.invalid/other.php", {}).status, 404);
  EXPECT_EQ(Post("https://a.invalid/ncmb/getUsrObjId.php", "keyword1=a"), "");
}

TEST_F(GameServiceTest, AUserIdInTheClearCountsOnlyWhenTheQueryHasNone) {
  const std::string cgi = "regist_friend.php&name=Ann", clear = "&userid=" + client_.GetUserId();
  // The coded query names player 42, so the id in the clear is ignored and the client's own player
  // stays without a nickname. The second request has an empty id there, and now the clear one
  // counts.
  Get(NuvraBase::MakeUrl(nullptr, 251, "42", "https://a.invalid/", cgi, {}) + clear);
  EXPECT_EQ(Stored().nickname, "");
  Get(NuvraBase::MakeUrl(nullptr, 251, "", "https://a.invalid/", cgi, {}) + clear);
  EXPECT_EQ(Stored().nickname, "Ann");
}

TEST_F(GameServiceTest, WritesItsFileOnlyAfterAChange) {
  Own("v0=3");
  // With the file gone, any write at all would bring it back. A login, the same value again and
  // mere questions must not do so.
  Files::Remove(file_);
  client_.ConnectLogin(true, false);
  Own("v0=3, v0");
  Ask("friend/friend_get.php");
  EXPECT_FALSE(Files::Exists(file_));
  Own("v0=4");
  RestartService();
  EXPECT_EQ(Own("v0").GetValue("v0"), 4);
}

TEST_F(GameServiceTest, ADamagedFileCostsOnlyWhatTheServiceKnew) {
  Own("v0=3, s0=Acme");
  const std::string id = client_.GetUserId();
  const Bytes file = *Files::Read(file_), content = *CRC64::RemoveFrom(file);
  // The first two have no valid checksum and the third loses its own by a flipped bit. The fourth
  // has a correct checksum around an absurd number.
  std::vector<Bytes> damaged = {{}, ToBytes("<html>"), file, CRC64::AddTo(ToBytes(Ints({1, 2'000'000'000})))};
  damaged[2].back() ^= 1;
  // Each shortened content gets a fresh checksum, so the checksum can't reveal the cut and the
  // reading code itself has to notice it.
  for (std::size_t size = 0; size < content.size(); size += 7) {
    damaged.push_back(CRC64::AddTo(std::span(content).first(size)));
  }
  for (const Bytes& bytes : damaged) {
    Files::Replace(file_, bytes);
    RestartService();
    ASSERT_TRUE(client_.ConnectLogin(true, false));
    // The id survives because the client knows it and the service takes it up again; the published
    // values are lost, and the damaged bytes are kept under another name.
    ASSERT_EQ(client_.GetUserId(), id);
    ASSERT_FALSE(Own("v0").Exist());
    ASSERT_EQ(Files::Read(folder_ / StateFile::DAMAGED_NAME), bytes);
  }
}

TEST_F(GameServiceTest, AFileThatCannotBeReadEndsTheStartAndStays) {
  Files::Remove(file_);
  // The link points to itself, so opening it fails although something is there. That must not be
  // taken for a missing file, which would start an empty state over the player's data.
  std::filesystem::create_symlink(file_, file_);  // a loop stops root, too
  RestartService();
  EXPECT_THROW(LocalTransport::OpenInstalled(), IOException);
  EXPECT_TRUE(std::filesystem::is_symlink(file_));
}

TEST_F(GameServiceTest, GoesOnWhileItsFileCannotBeWritten) {
  Files::Remove(file_);
  // A folder with something in it stands where the file belongs, so it can't simply be replaced.
  // The value has to be served from memory meanwhile.
  Files::MakeFolder(file_ + "/in the way");
  Own("v0=7");
  EXPECT_EQ(Own("v0").GetValue("v0"), 7);
  Files::RemoveTree(file_);
  // This request changes nothing itself; it gives the service another chance to write what is
  // still pending.
  client_.CgiTime();
  EXPECT_EQ(Stored().Published("v0"), 7);
}

TEST_F(GameServiceTest, ServesItsNewsAndNoOtherFiles) {
  const Array<std::string> entries = StringUtil::Split(Ask("https://a.invalid/com/cgi/getCommonNews.php?gid=99"), "|");
  ASSERT_EQ(entries.Length(), 5);
  for (const std::string& entry : entries) EXPECT_EQ(StringUtil::Split(entry, "#").Length(), 4) << entry;
  EXPECT_THAT(entries.back(), StartsWith("news_back.png#"));

  // The folder is global to the process, so it is put back even if an assertion ends the test
  // early.
  const Finally restore([before = engine::PackagedData::Folder()] { engine::PackagedData::SetFolder(before); });
  for (const char* name : {"Data/banner/news_1.png", "Data/secret.png"}) Files::Replace(folder_ / name, ToBytes("PNG"));
  engine::PackagedData::SetFolder(folder_ / "Data");
  EXPECT_EQ(Get("https://a.invalid/getImgData.php?img=news_1.png"), "PNG");
  // The file does exist one level above the banners, so a 404 shows that the path was refused and
  // not that nothing was found.
  EXPECT_EQ(game_->Handle("GET", "https://a.invalid/getImgData.php?img=../secret.png", {}).status, 404);
}

// Store

TEST_F(GameServiceTest, ListsPurchasesUntilTheyAreConsumed) {
  const auto report = [](const std::string& lines) {
    NuvraBase::Connect("regist_market_purchase.php", ToBytes(lines));
  };
  EXPECT_EQ(Ask("get_market_purchase.php&state=0"), "");
  report("coin_3,A,0,5,-1,-1\tcoin_3,B,0,6,-1,-1");
  EXPECT_EQ(Ask("get_market_purchase.php&state=0"), "coin_3,A\ncoin_3,B");
  report("coin_3,A,2,5,7,8");
  // Purchase A was reported as consumed just before, and a late repeat of its first report must
  // not bring it back.
  report("coin_3,A,0,5,-1,-1");
  // The second record is cut off. The whole report is refused, so B's new state doesn't count
  // either and B stays listed.
  EXPECT_EQ(CodeOf([&] { report("coin_3,B,1,6,9,-1\tcut"); }), 6);
  EXPECT_EQ(Ask("get_market_purchase.php&state=0"), "coin_3,B");
}

TEST_F(GameServiceTest, AGiftCodeWorksOnce) {
  EXPECT_THAT(client_.ConnectGift("WELCOME"), ElementsAre("coin_5"));
  // The used code has to be remembered in the file. A used, an unknown and an empty code all give
  // the same error.
  RestartService();
  for (const char* code : {"WELCOME", "OTHER", ""}) EXPECT_EQ(CodeOf([&] { client_.ConnectGift(code); }), 210) << code;
}

// Transfers

TEST_F(GameServiceTest, SavesWaitAWeekForTheOtherDevice) {
  const Bytes saves = ToBytes(Block("system") + Block("game"));
  const std::string moved = *client_.ConnectMigrationStart(saves), cancelled = *client_.ConnectMigrationStart(saves),
                    forgotten = *client_.ConnectMigrationStart(saves);
  EXPECT_THAT(moved, testing::MatchesRegex("[A-Z0-9]{12}"));
  // Exactly a week is still in time; one second more, further down, ends the transfer that was
  // left alone.
  Wait(WEEK);
  RestartService();
  EXPECT_EQ(client_.ConnectMigrationState(moved), 0);
  EXPECT_EQ(client_.ConnectMigrationRead(moved), saves);
  EXPECT_EQ(client_.ConnectMigrationComplete(moved), 1);
  EXPECT_EQ(client_.ConnectMigrationCancel(moved), 1) << "too late";
  EXPECT_EQ(client_.ConnectMigrationCancel(cancelled), -1);
  for (const auto& code : {moved, cancelled, "WRONG"s})
    EXPECT_EQ(CodeOf([&] { client_.ConnectMigrationRead(code); }), 6);

  Wait(SECOND);
  EXPECT_EQ(CodeOf([&] { client_.ConnectMigrationRead(forgotten); }), 6);
  EXPECT_EQ(client_.ConnectMigrationCancel(forgotten), -1);
}

TEST_F(GameServiceTest, SupportTakesARepeatedPieceOnceAndStaysInItsFolder) {
  // The answer's number is the date without its century and punctuation: 2026.01.05_07.03.09
  // becomes 260105070309.
  const std::string url = "https://a.invalid/x/save.php?pid=99";
  const auto send = [&](int index, const std::string& piece) {
    return Post(url + "&file=save&index=" + std::to_string(index) + "&date=(2026.01.05_07.03.09)", piece + "NUVR");
  };
  EXPECT_EQ(send(0, "ab"), "OK\n260105070309");
  send(1, "cd");
  send(1, "cd");
  // Piece 2 hasn't come yet, so piece 3 would leave a gap and is refused. What is stored remains
  // abcd, 4 bytes, with the repeated cd counted once.
  EXPECT_THAT(send(3, "gh"), StartsWith("NG\n6\n"));
  EXPECT_EQ(Get(url + "&load=260105070309.bin&size=1"), "4");
  EXPECT_EQ(Get(url + "&load=260105070309.bin&pos=1&len=3"), "bcd");
  // From position 2 only two bytes are left, so asking for three is an error and not a shorter
  // answer.
  EXPECT_THAT(Get(url + "&load=260105070309.bin&pos=2&len=3"), StartsWith("NG\n6\n"));

  // Lies just outside the upload folder, where a path with .. would reach it for reading or
  // deleting.
  Files::Replace(folder_ / "mine.bin", ToBytes("x"));
  EXPECT_THAT(Get(url + "&load=../mine.bin&size=1"), StartsWith("NG\n-200\n"));
  EXPECT_THAT(Get(url + "&delete=../mine.bin"), StartsWith("NG\n-200\n"));
  EXPECT_TRUE(Files::Exists(folder_ / "mine.bin"));
  EXPECT_EQ(NuvraBase::SpIn("UNKNOWN"), Bytes());
}
