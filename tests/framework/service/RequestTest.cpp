/*
 * Follows a request from its address to its answer, then the queue, the batches and the small
 * calls built on it. A test plans answers by script, makes calls and reads back the recorded
 * requests, so the order of the scripts is often part of the check. Hooks that run while a request
 * waits show what happens to counters and saves in the middle of it.
 */
#include "framework/io/codecs/MD5.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/service/ServiceTest.h"
#include "framework/service/client/ServiceUrl.h"

using RequestTest = ServiceTest;

TEST(ServiceUrlTest, ScramblesAQuery) {
  const std::string fields = ServiceUrl::Scramble("pid=%39%39&ver=%32%35%31&pkg=%61.%62", {1, 2, 3});
  EXPECT_EQ(fields, NuvraBase::MakeQuery("_1", "cWtnPCcwOCcwOCR1ZHA+JDExJDE2JDEyJ3JoZj8mNzMtJDQx") +
                        "&_2=60398466ac9a78bebfa811b088c2cd75");
  EXPECT_EQ(NuvraBase::MakeQuery("&mode=", "a b\b"), "&mode=%61+%62");
  EXPECT_EQ(NuvraBase::MakeQuery("mode", ""), "");
}

TEST_F(RequestTest, AddressesByteByByte) {
  LogIn();
  client_.SetLogLevel("gift.php", 1, 0, -1);
  const std::string game = "https://pub.invalid/android/gm99/cgi/", host = Config::HOST_PAYMENT + "/";
  const std::string common = "pid=%39%39&ver=%32%35%31&userid=%31%32&pkg=%61.%62";
  // A bare script lands in the game's directory, a path with slashes replaces that directory, and
  // a full address keeps its host. The caller's fields come first and win: userid=5 and pkg=x keep
  // the common ones out of the scrambled part.
  const struct {
    std::string cgi, path, query, clear;
  } cases[] = {
      {"time.php", game + "time.php", common, "222&pkg=a.b"},
      {"gift.php&pw=%41", game + "gift.php", "pw=%41&" + common, "103&pkg=a.b"},
      {"a.php?&userid=5&&pkg=x", game + "a.php", "userid=5&pkg=x&pid=%39%39&ver=%32%35%31", "222&pkg=a.b"},
      {"x/gm904/cgi/gift.php?b=1", "https://pub.invalid/x/gm904/cgi/gift.php", "b=1&" + common, "103&pkg=a.b"},
      {"https://c.invalid/com/a.php?b=1", "https://c.invalid/com/a.php", "b=1&" + common, "222&pkg=a.b"},
      {"virtual_currency.php&startUpSync=1", host + "vc/cgi/virtual_currency.php", "startUpSync=1&" + common,
       "222&pkg=a.b&sus=1"},
  };
  for (const auto& [cgi, path, query, clear] : cases) {
    const std::string scrambled = ServiceUrl::Scramble(query, ServiceUrl::QueryKey()).substr(1);
    EXPECT_EQ(client_.MakeUrl(cgi), path + "?" + scrambled + "&hl=ja&log=" + clear) << cgi;
  }

  NuvraBase::Connect("a.php", ToBytes("body"));
  EXPECT_EQ(Last().method + " " + Last().body, "POST bodyNUVR");
  EXPECT_THAT(Last().url, HasSubstr("&_3=" + MD5::GetValue(ToBytes("body")) + "&hl=ja"));
  // SConnect keeps the given path, sends version 100 instead of 251 and names no user although one
  // is logged in.
  NuvraBase::SConnect("other.invalid", "/android/gm904/cgi/user.php?mode=x", {});
  EXPECT_THAT(
      NuvraBase::DecodeUrl(Last().url),
      testing::StartsWith("https://other.invalid/android/gm904/cgi/user.php?mode=x&pid=99&ver=100&pkg=a.b&_ts="));
}

TEST_F(RequestTest, WildAnswersEndInAnException) {
  LogIn();
  // In order: a negative length, two lengths beyond the end of the data, a cut length, a page of
  // text, a refusal without a code, nothing, and a lost connection. The s suffix keeps the two
  // zero bytes, which a plain literal would lose.
  for (const std::string& answer :
       {"OK\n" + Ints({-2}), "OK\n" + Ints({2'000'000'000}) + "abc", "OK\n" + Ints({4}) + "abc", "OK\n\0\0"s,
        "<html>\xFF\xFE"s, "NG"s, ""s, std::string(ScriptedService::DROPPED)}) {
    answers_["a.php"] = {answer};
    EXPECT_THROW(NuvraBase::Connect("a.php", true), Exception) << answer;
    EXPECT_EQ(Http::GetErrorCode(), Http::HTTP_NG) << answer;
  }
  // A length of -1 is valid and gives an empty block, unlike the -2 above.
  answers_["a.php"] = {"OK\n" + Ints({-1}) + Block("x")};
  EXPECT_THAT(NuvraBase::Connect("a.php", true), ElementsAre(Bytes(), ToBytes("x")));

  service_->status = 404;
  EXPECT_THAT([] { NuvraBase::Connect("a.php"); },
              testing::ThrowsMessage<IOException>(testing::StartsWith("404 Not Found")));
  service_->meanwhile = [] { throw std::logic_error("a fault of the handler"); };
  EXPECT_THROW(NuvraBase::Connect("a.php"), IOException);
  LocalTransport::Install(nullptr);
  EXPECT_THAT([] { NuvraBase::Connect("a.php"); },
              testing::ThrowsMessage<IOException>(testing::StrEq("no connection")));
}

TEST(LocalTransportTest, OnlyTheHostDecides) {
  // Case, port, user part, a final dot and the scheme make no difference. In the second list,
  // invalid is not the last label of the host but sits inside the name, before the @, in the path
  // or in the query.
  for (const char* url : {"https://a.invalid", "http://A.INVALID:80/x", "https://me@a.invalid./?b"}) {
    EXPECT_TRUE(LocalTransport::IsLocal(url)) << url;
  }
  for (const char* url : {"https://a.invalid.test/", "https://a.invalid@b.test/", "https://b.test/a.invalid",
                          "https://b.test?to=https://a.invalid", ""}) {
    EXPECT_FALSE(LocalTransport::IsLocal(url)) << url;
  }
}

TEST_F(RequestTest, AScopeNeverAsksThePlayer) {
  LogIn();
  Http::IsRetryEnable = true;
  const Finally restore([] { Http::IsRetryEnable = false; });
  answers_["time.php"] = {ScriptedService::DROPPED, ScriptedService::DROPPED};
  script_.Take();
  // Through Host a lost connection throws without a dialog; the client's own call shows one before
  // it throws.
  EXPECT_THROW(Host::Get().ConnectTime(), IOException);
  EXPECT_THAT(script_.calls, IsEmpty());
  EXPECT_THROW(client_.ConnectTime(), IOException);
  EXPECT_THAT(script_.calls, ElementsAre(HasSubstr("dialog 接続確認")));
}

TEST_F(RequestTest, CountersAreSentOnce) {
  LogIn();
  client_.AccessCounter(NuvraBase::ACCESSCOUNT_COMMON, "shop");
  client_.AccessCounter(NuvraBase::ACCESSCOUNT_USER, "out", -2);
  answers_["counter.php"] = {ScriptedService::DROPPED};
  // Counts made while counter.php waits must survive its failure: the unsent shop count is merged
  // with the new one, 1 + 1 = 2, and keeps its place before new.
  service_->meanwhile = [&] {
    for (const char* name : {"new", "shop"}) client_.AccessCounter(NuvraBase::ACCESSCOUNT_COMMON, name);
  };
  EXPECT_THROW(client_.ConnectAccessCounter(), IOException);
  NuvraBase::Connect("a.php");
  EXPECT_THAT(service_->requests.at(2).query, testing::StartsWith("values=shop+2,new+1&"));
  EXPECT_THAT(Last().query, testing::StartsWith("values=out-2&"));
  NuvraBase::Connect("a.php");
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("counter.php", "a.php", "counter.php", "user_counter.php", "a.php"));
}

// The queue

TEST_F(RequestTest, AFailedTaskGoesToTheEnd) {
  client_.Begin();
  for (const char* cgi : {"a.php", "b.php", "c.php"}) NuvraBase::ConnectAsync(cgi, ToBytes(cgi));
  client_.ExecuteConnectTask();
  EXPECT_THAT(service_->requests, IsEmpty()) << "nobody is logged in";

  // The login starts the queue, which stops at the first failure: a.php moves behind b.php and
  // c.php, and this order survives the save and load.
  answers_["a.php"] = {ScriptedService::DROPPED};
  client_.ConnectLogin(true, false);
  EXPECT_THAT(Last().url, HasSubstr("&pkg=a.b&userid=12&_ts="));
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("login.php", "counter.php", "a.php"));
  client_.Load(client_.Write());
  client_.ExecuteConnectTask();
  EXPECT_EQ(Last().body, "a.phpNUVR");
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("b.php", "c.php", "a.php"));
  EXPECT_EQ(client_.GetAsyncConnectNum(), 0);
}

TEST_F(RequestTest, TasksEndAtTheirLimits) {
  LogIn();
  const auto staysAfter = [&](const char* answer) {
    answers_["a.php"] = {answer};
    const ConnectObject scope = NuvraBase::ReadyConnection();
    client_.ExecuteConnectTask();
    return client_.GetAsyncConnectNum() == 1;
  };
  // At most 2 failures and no time limit. The refusal with code 2 is not counted, so the task ends
  // with the second code 5.
  NuvraBase::ConnectAsync("a.php", {}, 2, -1);
  EXPECT_TRUE(staysAfter("NG\n2\nmaintenance"));
  EXPECT_TRUE(staysAfter("NG\n5\n"));
  EXPECT_FALSE(staysAfter("NG\n5\n"));

  // No count limit, but one day, which is 86,400,000 ms: a failure one millisecond earlier keeps
  // the task.
  NuvraBase::ConnectAsync("a.php", {}, -1, 1);
  Pass(86'399'999);
  EXPECT_TRUE(staysAfter("NG\n5\n"));
  Pass(1);
  EXPECT_FALSE(staysAfter("NG\n5\n"));

  NuvraBase::ConnectAsync("a.php", {}, 500, 500);
  client_.Load(client_.Write());
  EXPECT_EQ(client_.connectTaskList_.Get()[0].countMax_, 100);
}

TEST_F(RequestTest, ATaskThatIsBeingSentIsInTheSaveAndHoldsNoFrame) {
  LogIn();
  NuvraBase::ConnectAsync("a.php", ToBytes("coins"));
  Bytes record;
  service_->meanwhile = [&] {
    // The UI thread runs the queue and writes a save while the worker is still sending. The inner
    // call has to return without waiting, because the worker's request is waiting for this very
    // result, and it must not send the task again.
    record = Host::Get().AskOnUiThread([&] {
      client_.ExecuteConnectTask();
      return client_.Write();
    });
  };
  RunWorker([&] { client_.ExecuteConnectTask(); });
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("a.php"));
  // The save made in the middle of the request still holds the task, so it is not lost if the game
  // ends there.
  client_.Load(record);
  EXPECT_EQ(client_.connectTaskList_.Get()[0].send_, ToBytes("coins"));
}

// Batching

TEST_F(RequestTest, APeriodIsAnsweredFromOneRequest) {
  LogIn();
  const auto friends = [](const char* body) { return ToText(NuvraBase::Connect("friend_get.php", ToBytes(body))); };
  // The first period records what is asked: the same friend request twice gives one entry, and
  // unusual.php gives none.
  client_.StartConnectBatching();
  friends("1");
  friends("1");
  NuvraBase::Connect("unusual.php");
  client_.ConnectLineupList("5");
  NuvraBase::EndConnectBatching();
  service_->requests.clear();

  const std::string lineup =
      client_.MakeUrl(client_.GetCommonServer() + "com/cgi/lineup.php&mode=%6C%69%73%74&time=%35");
  const std::string sticky = Block(lineup) + Ints({-1});
  answers_["batch.php"] = {"OK\n" + Block("OK\nheld") + Block("NG\n1\n")};
  client_.StartConnectBatching();
  EXPECT_EQ(Last().body,
            Ints({2}) + Block(client_.MakeUrl("friend_get.php", ToBytes("1"))) + Block("1") + sticky + "NUVR");
  // Another body is another request and goes out by itself. The held answer serves one call; the
  // next identical call goes out again.
  EXPECT_EQ(friends("2"), "");
  EXPECT_EQ(friends("1"), "held");
  EXPECT_EQ(friends("1"), "");
  NuvraBase::EndConnectBatching();
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("batch.php", "friend_get.php", "friend_get.php"));

  answers_["batch.php"] = {"OK\n" + Block("") + Block("") + Block("NG\n1\n")};
  client_.StartConnectBatching();
  // The lineup stays in the batch although the period before did not ask for it.
  EXPECT_THAT(Last().body, testing::EndsWith(sticky + "NUVR"));
  client_.ConnectLineupList("5");
  EXPECT_EQ(Last().script, "lineup.php") << "a refusal is not taken from the batch";
  NuvraBase::EndConnectBatching();
}

TEST_F(RequestTest, BatchingSurvivesADamagedRecordAndStaysOffAfterAWildAnswer) {
  LogIn();
  // The damaged record causes no exception and no batch request. The pattern then makes own.php
  // one of the scripts to be batched.
  PlayerPrefs::SetString("BATCH_CONNECTION", "f////w==");
  client_.StartConnectBatching({R"(own\.php)"});
  NuvraBase::Connect("own.php");
  NuvraBase::EndConnectBatching();

  answers_["batch.php"] = {"OK\n" + Block("OK") + Block("OK")};
  EXPECT_THROW(client_.StartConnectBatching(), IOException);
  NuvraBase::Connect("own.php");
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("own.php", "batch.php", "own.php"));
}

// Small calls

TEST_F(RequestTest, SmallCalls) {
  LogIn();
  answers_["gift.php"] = {"OK\n a \n\nb\n", "NG\n210\nunknown"};
  EXPECT_THAT(client_.ConnectGift("A"), ElementsAre("a", "b"));
  EXPECT_THROW(client_.ConnectGift("B"), Exception);
  EXPECT_EQ(Http::GetErrorCode(), 210);

  // The answers serve, in order, the read, two checks and the state. A check turns both 0 and
  // unreadable text into -1, while the state call throws on the same text.
  answers_["migration.php"] = {"OK\n" + ToText(NuvraBase::Compress(Bytes(99, 'x'), true)), "OK\n0", "OK\nx", "OK\nx"};
  EXPECT_EQ(client_.ConnectMigrationRead("C"), Bytes(99, 'x'));
  EXPECT_EQ(client_.ConnectMigrationCheck("C", 5), -1);
  EXPECT_THAT(Last().query, testing::StartsWith("mode=check&pw=C&back_userid=5&pid=99&ver=251&userid=12&"));
  EXPECT_EQ(client_.ConnectMigrationCheck("C", 5), -1);
  EXPECT_THROW(client_.ConnectMigrationState("C"), FormatException);

  answers_["user_operation.php"] = {"OK", "NG\n1\n"};
  EXPECT_TRUE(client_.ConnectUser("2"));
  EXPECT_EQ(Last().body, Ints({12}) + "NUVR");
  EXPECT_FALSE(client_.ConnectUser("2", "why"));
  EXPECT_EQ(Last().body, Ints({12}) + Block("why") + "NUVR");

  client_.ConnectLangPackWeb("a b", "c\u3000d");
  EXPECT_THAT(script_.calls.back(), HasSubstr("/com/cgi/langpack.php?file=ab&file2=cd"));
}
