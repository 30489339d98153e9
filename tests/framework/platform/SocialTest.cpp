/*
 * Checks the tables of trophies, achievements and leaderboards, the web box and the encoding for
 * analytics. Most of this state is static and outlives a test, so each one begins by setting its
 * own data, and what could disturb others is put back. Table rows are texts with tabs between the
 * columns, and a getDate_ of -1 means locked.
 */
#include "base/Finally.h"
#include "framework/forms/DeviceGame.h"
#include "framework/platform/AnalyticsTracker.h"
#include "framework/platform/WebBoxPlugin.h"
#include "framework/platform/social/Achievement.h"
#include "framework/platform/social/Leaderboard.h"
#include "framework/platform/social/Trophy.h"
#include "framework/runtime/Config.h"

using testing::ElementsAre;

using SocialTest = DeviceGameTest;

TEST_F(SocialTest, TrophiesStayLockedOnThisPlatform) {
  Trophy::SetData(3);
  Trophy::Unlock(2, false);
  EXPECT_EQ(Trophy::GetData()[2].getDate_, -1);
  EXPECT_TRUE(Trophy::IsUnlock(6)) << "beyond the limit";
}

TEST_F(SocialTest, UnlockedTrophiesAreWorthThePointsOfTheirGrade) {
  Trophy::SetData(3);
  Trophy::GetData()[2].Load("2\t 1 \t1\tTitle\tText");
  // Any date but -1 unlocks, so trophies 0 and 2 earn points while trophy 1 stays locked and earns
  // none.
  Trophy::GetData()[0].getDate_ = Trophy::GetData()[2].getDate_ = 5;
  Trophy::SetPoints({1, 2, 3});
  EXPECT_EQ(Trophy::GetUnlockPoint(), 3 + 6);
  for (const int id : {-1, 1, 4}) EXPECT_EQ(Trophy::GetUnlockPoint(id), 0) << id;
}

TEST_F(SocialTest, APlatinumSetRaisesTheLimit) {
  // Eighteen entries keep the limit at 6, nineteen raise it to 128, and so does an empty table.
  // The case of 18 comes last so that the limit is low again for the check after the loop.
  for (const auto& [count, limit] : {std::pair(19, 128), {0, 128}, {18, 6}}) {
    Trophy::SetData(count);
    EXPECT_EQ(Trophy::LimitNum(), limit) << count;
  }
  // Of the three places only 1 has an id: a missing text, an empty one and an index past the end
  // all count as none.
  Trophy::StartAchievementSystem({std::nullopt, "FIRST", ""});
  EXPECT_EQ(Trophy::LimitNum(), 128);
  EXPECT_EQ(Trophy::GetAchievementIndex("FIRST"), 1);
  for (const int id : {0, 2, 100}) EXPECT_FALSE(Trophy::GetAchievementId(id)) << id;
  Trophy::StartAchievementSystem({std::nullopt, std::nullopt, std::nullopt});
}

TEST_F(SocialTest, OnlyFullProgressUnlocksAnAchievement) {
  Achievement::SetData(Array<std::string>{"0\ta", "1\t b \tignored"});
  EXPECT_EQ(Achievement::GetKey(1), "b");
  EXPECT_EQ(Achievement::GetKey(2), "");
  const auto isUnlocked = [](int id) { return (*Achievement::GetData())[id].getDate_ != -1; };
  Achievement::Unlock(0, 99, false);
  // Progress above 100 counts as full, while 99 leaves the achievement locked.
  Achievement::Unlock(1, 150, true);
  EXPECT_FALSE(isUnlocked(0));
  EXPECT_TRUE(isUnlocked(1));
  Achievement::ResetAll();
  EXPECT_FALSE(isUnlocked(1));
}

TEST_F(SocialTest, LeaderboardsThatAreOffAreLeftOut) {
  // A 0 in the third column turns a board off, and a row without that column is on. A board that
  // is off has an empty key, just like an index outside the table.
  Leaderboard::SetData(Array<std::string>{"0\ta\t0", "1\tb", "2\tc\t1\tTitle"});
  EXPECT_EQ(Leaderboard::GetAllKey(), "b|c");
  for (const int id : {-1, 0, 3}) EXPECT_EQ(Leaderboard::GetKey(id), "") << id;
  EXPECT_TRUE(Leaderboard::StartRankingLoad());
  Leaderboard::SetData(Array<std::string>{"0\ta\t0"});
  EXPECT_FALSE(Leaderboard::StartRankingLoad());
}

TEST_F(SocialTest, TheWebBoxOpensOnlyWebPagesAndOnlyWhileItExists) {
  // The capture copies the setting before the next line changes it.
  const Finally restore([editor = Config::FENRO_EDITOR] { Config::FENRO_EDITOR = editor; });
  Config::FENRO_EDITOR = true;
  EXPECT_FALSE(WebBoxPlugin::Create());
  // Must do nothing: the calls read below hold just the address that is loaded later.
  WebBoxPluginOld::LoadUrl("https://a.test/editor");

  Config::FENRO_EDITOR = false;
  ASSERT_TRUE(WebBoxPlugin::Create());
  RunOnWorker([] { WebBoxPlugin::LoadUrl("https://a.test/1"); });
  EXPECT_THAT(TakeCalls(), ElementsAre("open: https://a.test/1"));
  EXPECT_NO_THROW(WebBoxPlugin::LoadUrl("https://a.invalid/"));
  // Tried while the box exists, so the IOException is due to the kind of address and not to a
  // missing box.
  EXPECT_THROW(WebBoxPlugin::LoadUrl("file:///etc/passwd"), IOException);
  WebBoxPlugin::Dispose();
  EXPECT_THROW(WebBoxPlugin::LoadUrl("https://a.test/2"), InvalidOperationException);
}

TEST(AnalyticsTrackerTest, PartsOfAnAddress) {
  // Letters, digits and - . _ ~ stay; other characters are escaped byte by byte, so é gives the
  // two bytes of its UTF-8 form.
  EXPECT_EQ(AnalyticsTracker::Encode("aZ9-._~ */é"), "aZ9-._~%20%2A%2F%C3%A9");
  EXPECT_THAT(AnalyticsTracker::MakeClientId(), testing::MatchesRegex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}"));
  EXPECT_NE(AnalyticsTracker::MakeClientId(), AnalyticsTracker::MakeClientId());
}
