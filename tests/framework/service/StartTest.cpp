/*
 * Takes a client through its start: login, counters and app list, at the high and the low net
 * level, offline, without a network and after failures. Damaged answers must leave the ids, the
 * version and the clock as they were. Results are read through the getters, from the recorded
 * scripts or by loading the last save into a second client. Begin has to come before Start, which
 * throws otherwise.
 */
#include "framework/app/dialogs/Dialog.h"
#include "framework/service/ServiceTest.h"

using StartTest = ServiceTest;

TEST_F(StartTest, LogsInCountsAndFetchesTheAppList) {
  EXPECT_THROW(client_.Start(), InvalidOperationException);
  // Blanks and the carriage return around the id are trimmed. The last line holds the arguments:
  // 0x1F is read as 31 and abc as 0.
  answers_["login.php"] = {"OK\n260\n1800000000000\n 12\r\n7\n3\n\n5,0x1F,abc"};
  answers_["appli.php"] = {"OK\n" + Ints({5}) + Block("2\nOther")};
  client_.Begin();
  client_.Start();
  client_.Start();

  EXPECT_THAT(service_->requests[0].query, testing::Not(HasSubstr("userid")));
  EXPECT_THAT(service_->requests[1].query, HasSubstr("values=first_boot+1,boot+1&pkg=a.b"));
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("login.php", "counter.php", "appli.php"));
  EXPECT_TRUE(client_.IsStart());
  EXPECT_EQ(client_.GetStartProgress(), 100);
  EXPECT_EQ(client_.GetLatestVersion(), 260);
  EXPECT_EQ(ClockTime::GetTime(), 1'800'000'000'000);
  EXPECT_THAT((std::array{client_.GetArgumentInt(0), client_.GetArgumentInt(1), client_.GetArgumentInt(2)}),
              ElementsAre(5, 31, 0));

  GameClient next;
  next.Begin(client_.saved);
  EXPECT_EQ(next.GetUserId(), "12");
  // Beginning from a save counts one more boot, but no first one.
  EXPECT_THAT(Texts(next.accessCounter_), ElementsAre("boot+1"));
  EXPECT_EQ(next.GetAppList(false, false)[0].Name, "Other");
}

TEST_F(StartTest, ACutOrWildAnswerChangesNeitherIdsNorClock) {
  LogIn();
  const std::string whole = "OK\n260\n1800000000000\n1234567\n8\n3";
  std::vector<std::string> answers = {"<html>Welcome</html>", "OK\n260\n1800000000000\n12a\n8\n3", "OK\n260\n1\n\n8\n3",
                                      "OK\n260\n1800000000000000\n13\n8\n3"};
  // An id of 0, below 0 or above 2,147,483,647 is refused, for the user as well as for the friend.
  for (const char* id : {"0", "-1", "2147483648", "99999999999999999999"}) {
    answers.push_back("OK\n260\n1800000000000\n"s + id + "\n8\n3");
    answers.push_back("OK\n260\n1800000000000\n13\n"s + id + "\n3");
  }
  // Each prefix is an answer cut off on the way. It has to throw even where the user id is
  // complete, so nothing may be stored before the whole answer has been read.
  for (std::size_t length = 0; length < whole.size(); ++length) answers.push_back(whole.substr(0, length));
  for (const std::string& answer : answers) {
    answers_["login.php"] = {answer};
    EXPECT_THROW(client_.ConnectLogin(true, false), Exception) << answer;
  }
  answers_["time.php"] = {"OK\n1800000000000000"};
  EXPECT_THROW(client_.ConnectTime(), FormatException);
  EXPECT_EQ(client_.GetUserId() + " " + client_.GetFriendId(), "12 7");
  EXPECT_EQ(client_.GetLatestVersion(), 251);
  EXPECT_EQ(ClockTime::GetTime(), options_.startMillis);
}

TEST_F(StartTest, AnIdThatNobodyCanHaveIsForgotten) {
  LogIn();
  client_.Save();
  const std::string stored = ToText(client_.saved);
  for (const char* id : {"00", "-1"}) {
    GameClient next;
    // The replacement is as long as 12, so nothing behind it in the save moves.
    next.Begin(ToBytes(std::string(stored).replace(stored.find("12"), 2, id)));
    EXPECT_EQ(next.GetUserId(), "");
    EXPECT_EQ(next.GetFriendId(), "7");
  }
}

TEST_F(StartTest, AFailedStartGoesOnWhereItStopped) {
  client_.ownWeight = 4;
  client_.Begin();
  answers_["login.php"] = {ScriptedService::DROPPED};
  device_->answer = Dialog::BUTTON_NO;
  EXPECT_THROW(client_.Start(), IOException);
  EXPECT_THAT(script_.calls.back(), HasSubstr("ネットワーク接続に失敗しました。"));
  EXPECT_FALSE(Http::IsRetryEnable);

  int progress = 0;
  // The first request of the second start is login.php; its hook installs another for counter.php,
  // which belongs to the login too. The login weighs 2 of 9, so half of it is 1/9, or 11 percent.
  service_->meanwhile = [&] { service_->meanwhile = [&] { progress = client_.GetStartProgress(); }; };
  answers_["appli.php"] = {"NG\n1\nno list"};
  client_.Start();
  EXPECT_EQ(progress, 11) << "half of the login, which is 2 of 9";
  EXPECT_TRUE(client_.IsStart());
}

TEST_F(StartTest, TheLowLevelStartsWithoutALogin) {
  client_.Begin({}, NuvraBase::NETLEVEL_LOW);
  // At the low level a lost login does not stop the start; the gift call later logs in by itself.
  answers_["login.php"] = {ScriptedService::DROPPED, ScriptedService::DROPPED};
  client_.Start();
  EXPECT_TRUE(client_.IsStart());
  EXPECT_FALSE(client_.IsLogin());
  client_.ConnectGift("A");
  EXPECT_TRUE(client_.IsLogin());
}

TEST_F(StartTest, WithoutANetworkThePlayerMayGiveUp) {
  client_.Begin();
  client_.hasNetwork = false;
  // Declining ends the app without an exception and before a request goes out.
  device_->answer = Dialog::BUTTON_NO;
  client_.Start();
  EXPECT_THAT(script_.calls, testing::Contains(HasSubstr("ネットワークが検出されませんでした。")));
  EXPECT_TRUE(IApplication::GetCurrentApp().IsTermination());
  EXPECT_THAT(service_->requests, IsEmpty());
}

TEST_F(StartTest, OfflineNothingIsSent) {
  NuvraBase::SetOfflineMode(true);
  client_.Begin();
  client_.Start();
  EXPECT_TRUE(client_.IsLogin());
  EXPECT_THAT(client_.ConnectGift("A"), IsEmpty());
  EXPECT_EQ(client_.ConnectMigrationState("A"), NuvraBase::MIGRATION_NONE);
  EXPECT_TRUE(client_.ConnectGameData(GameDataRecord(7, 0, "v0", true)).Exist());
  EXPECT_THAT(service_->requests, IsEmpty());
}

TEST_F(StartTest, TwoThreadsMakeOnePlayer) {
  client_.Begin();
  std::atomic<bool> secondIsIn = false;
  // The second login starts while the first waits for its answer, and the pause gives it time to
  // get there. It has to wait and share the first one's result; a login of its own would create
  // another player.
  service_->meanwhile = [&] {
    JThread([&] { secondIsIn = client_.ConnectLogin(true, false); }).Start();
    JThread::Sleep(100);
  };
  RunWorker([&] { client_.ConnectLogin(true, false); });
  while (!JThread::JoinAll(0)) player_->Step();
  EXPECT_TRUE(secondIsIn);
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("login.php", "counter.php"));
}

TEST_F(StartTest, ARestartLogsInAsAnotherUser) {
  LogIn();
  client_.On(1);
  NuvraBase::ConnectAsync("left.php", {});
  // The task left in the queue goes out before the login of user 34, and the restart clears flag
  // 1.
  RunWorker([&] { client_.Restart("34"); });
  EXPECT_THAT(service_->requests.at(1).query, testing::StartsWith("userid=34&"));
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("left.php", "login.php", "counter.php", "appli.php"));
  EXPECT_FALSE(client_.Check(1));
}
