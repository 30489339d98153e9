/*
 * Checks how addresses are put together from configured beginnings and optional fields. An absent
 * field vanishes with its key, whereas an empty one stays, as in "&r=".
 */
#include <gtest/gtest.h>

#include <utility>

#include "base/Finally.h"
#include "framework/runtime/Config.h"
#include "game/screens/AppData.h"

namespace {

// Puts the value in at once and returns a guard that puts the old one back when its scope ends.
// The guard has to be held in a variable, and the key must outlive it.
auto Setting(std::string& key, std::string value) {
  return Finally([&key, before = std::exchange(key, std::move(value))] { key = before; });
}

TEST(ServerAddressTest, AbsentFieldsAreLeftOutAndEmptyOnesKept) {
  const auto ranking = Setting(Config::URL_RANKING, "ranking?"), score = Setting(Config::URL_REGIST_SCORE, "score?");
  const auto regist = Setting(Config::URL_REGIST, "regist?"), data = Setting(Config::URL_DATA, "data/");
  EXPECT_EQ(AppData::CgiRankingURL({}, {}, {}), "ranking?&ver=251");
  EXPECT_EQ(AppData::CgiRankingURL("1", "", "3"), "ranking?&ver=251&m=1&r=&p=3");
  EXPECT_EQ(AppData::CgiRegistScoreURL("1", "2", "3"), "score?&ver=251&m=1&s=2&r=3");
  EXPECT_EQ(AppData::CgiRegistURL("1", {}), "regist?&ver=251&cm=1");
  EXPECT_EQ(AppData::PhpDlFileURL({}, "a"), "data/a.dat");
  EXPECT_EQ(AppData::PhpDlFileURL("b", "a"), "data/b/a.dat");
}

}  // namespace
