/*
 * Covers the larger transfers: compression, the backup with its timetable, and saves that are sent
 * and fetched in pieces of 1 MiB. The recorded requests show how the data was split, which host
 * received it, and whether a fetched save was deleted on the service.
 */
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/resources/Progress.h"
#include "framework/service/ConnectionException.h"
#include "framework/service/ServiceTest.h"

using TransferTest = ServiceTest;

constexpr int PIECE = 1 << 20;

TEST(CompressTest, WhatIsCompressedComesBack) {
  EXPECT_EQ(NuvraBase::Compress(ToBytes("short"), true), ToBytes("short"));
  EXPECT_LT(NuvraBase::Compress(Bytes(100, 'x'), true).Length(), 100);
  // ZIP is also the mark of compressed data. Data that happens to begin with it has to come back
  // too, though expanding it directly throws.
  for (const Bytes& data : {Bytes(), ToBytes("ZIP"), ToBytes("ZIP code"), Bytes(100, 'x')}) {
    EXPECT_EQ(NuvraBase::Expand(NuvraBase::Compress(data, true)), data);
  }
  EXPECT_THROW(NuvraBase::Expand(ToBytes("ZIP code")), IOException);
}

TEST_F(TransferTest, ABackupGoesWhereTheMasterSays) {
  LogIn();
  answers_["server.php"] = {"OK\nsaves.invalid"};
  client_.ConnectSaveSet(Bytes(100, 'x'));
  EXPECT_THAT(Last().url, testing::StartsWith("https://saves.invalid/cgi/savedata.php?"));
  EXPECT_THAT(Last().body, testing::StartsWith("ZIP"));
  // No answer is planned now, so server.php names no host and the backup goes to the default one.
  client_.ConnectSaveSet(ToBytes("x"));
  EXPECT_THAT(Last().url, testing::StartsWith(Config::HOST_BACKUP + "/cgi/savedata.php?"));
}

TEST_F(TransferTest, FramesStartTheBackupWhenItIsDue) {
  client_.Begin();
  client_.Start();
  client_.SetBackupMethod([] { return ToBytes("save"); }, 1'000'000);
  const auto isDueAfter = [&](int seconds) {
    Pass(seconds * 1000);
    player_->Step();
    return !PlayerPrefs::HasKey(BackupSchedule::BACKUP_INTERVAL_PREF);
  };
  EXPECT_FALSE(isDueAfter(0));
  // The interval is 1000 s. Once the clock has gone back, the count begins anew: 990 s is too
  // early, 990 + 20 = 1010 s is due.
  EXPECT_FALSE(isDueAfter(-5000)) << "the clock went back: the period begins again";
  EXPECT_FALSE(isDueAfter(990));
  ASSERT_TRUE(isDueAfter(20));
  while (NuvraBase::GetLastBackupTime() == 0) player_->Step();
  EXPECT_EQ(Last().body, "saveNUVR");
  EXPECT_FALSE(PlayerPrefs::HasKey(BackupSchedule::BACKUP_RESERVE_PREF));
}

TEST_F(TransferTest, ASaveGoesOutInPieces) {
  LogIn();
  answers_["gift.php"] = {"NG\n5\n"};
  EXPECT_THROW(client_.ConnectGift("A"), Exception);
  service_->requests.clear();
  Progress progress;
  NuvraBase::SpOut(&progress, Bytes(PIECE + 1, 'x'), " A\tB ", "note",
                   std::make_exception_ptr(ConnectionException("lost")));

  // One request for the report and two for the pieces: 1,048,577 bytes make a full piece and a
  // last one of 1 byte with index 1. The report also names the gift call that failed before.
  ASSERT_EQ(service_->requests.size(), 3u);
  EXPECT_THAT(service_->requests[0].body,
              testing::MatchesRegex("dev=.*\\]\nver=251\nuserid=12\nlocale=.*\npkg=a.b\nnote\n"
                                    "error=gift,5\nConnectionException.*lost,-1NUVR"));
  EXPECT_THAT(Last().url,
              testing::ContainsRegex(
                  R"(/save.php\?pid=99&ver=251&err=1&pkg=a.b&file=save&index=1&name=\([0-9._]{19}\)\+%41%42&)"));
  EXPECT_EQ(Last().body, "xNUVR");
  EXPECT_EQ(progress.Value, 100);
}

TEST_F(TransferTest, ASaveComesInWholeOrNotAtAll) {
  const auto fetch = [&](std::deque<std::string> answers) {
    answers_["save.php"] = std::move(answers);
    return ToText(NuvraBase::SpIn("C1"));
  };
  const std::string first(PIECE, 'x');
  // The size comes first, then the pieces. NG! is data here, not a refusal; the last request asks
  // for the deletion, and losing it does not change the result.
  EXPECT_TRUE(fetch({std::to_string(PIECE + 3), first, "NG!", ScriptedService::DROPPED}) == first + "NG!");
  EXPECT_THAT(Last().query, HasSubstr("&delete=C1.bin"));
  EXPECT_EQ(fetch({"NG\n-200"}), "");

  service_->requests.clear();
  // Pieces too short, too long or refused, a negative size, one byte more than 64 MiB, and a
  // refusal. None may lead to a delete request, or the save would be gone without having been
  // received.
  const std::deque<std::string> wild[] = {{"4", "abc"}, {"4", "abcde"}, {"4", "NG\n1\nno"},
                                          {"-1"},       {"67108865"},   {"NG\n1"}};
  for (const auto& answers : wild) EXPECT_THROW(fetch(answers), IOException) << answers.back();
  for (const auto& request : service_->requests) EXPECT_THAT(request.query, testing::Not(HasSubstr("delete")));
}
