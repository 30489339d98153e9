/*
 * Checks the formulas of single rows without starting a game. Each test makes a row from a line of
 * columns, which MakeRow also puts into its new-game state, then changes its progress and compares
 * the results with worked numbers. The cases sit at limits, where rounding, caps and inclusive
 * bounds show. Random results are tested either by the range of many draws or by replaying the
 * same seed.
 */
#include <gtest/gtest.h>

#include <set>

#include "MakeRow.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// A content of rank 3 with a ranking difficulty of 200 % and a bonus of 100 to the first parameter.
std::unique_ptr<IdeaData> MakeIdea() {
  return MakeRow<IdeaData>("0 n 1 3 2 2 10 0 0 2 100 500 1 0 50 1 2 100 100 2 200 200 0 1 -1 0 -1 7 0 0 -1");
}

TEST(RowRules, AnIdeaGrowsWithRefinementAndKnowHow) {
  const auto idea = MakeIdea();
  // The rank ends at 5 and not at 13, so the ten are not simply added to the initial 3.
  idea->RankUp(10);
  idea->AddKnowHow(250);
  EXPECT_EQ(idea->GetRank(), 5);
  EXPECT_EQ(idea->GetHp(), 500 + 100 * 5 * 5);
  EXPECT_EQ(idea->GetStaminaCost(1), 10);
  EXPECT_EQ(idea->GetStaminaCost(3), 14);
  // The neighbours 159 and 160, and 1999 and 2000, show that a grade begins exactly at its limit.
  for (const auto& [quality, grade] : {std::pair{0, 0}, {159, 0}, {160, 1}, {1999, 5}, {2000, 6}}) {
    EXPECT_EQ(idea->GetGradeByPlanQuality(quality), grade) << quality;
  }
}

TEST(RowRules, AnIdeasBonusScattersByItsStability) {
  const auto idea = MakeIdea(), genre = MakeIdea();
  genre->destroyed_ = true;
  idea->knowHow_ = 100;
  std::set<int> bonuses;
  for (int i = 0; i < 2000; ++i) bonuses.insert(idea->GetBonusParam(0, genre.get()));
  // The set is sorted, so its ends are the least and greatest bonus, 405 and 495. Both must turn
  // up among the 2000 draws.
  EXPECT_EQ(*bonuses.begin(), (150 - 15) * 3);
  EXPECT_EQ(*bonuses.rbegin(), (150 + 15) * 3);
}

TEST(RowRules, AJobReachesItsBonusAtTheTopAndHasNoneBeyondItsRow) {
  const auto job = MakeRow<JobData>("0 n 0 0 -1 0 10 50 1 2 10 100 1 7 0 0");
  // The parameter grows by 10 a level, from 10 at level 1 to 100 at level 10, where the bonus of 7
  // makes it 107.
  for (const auto& [level, param] : {std::pair{1, 10}, {5, 50}, {9, 90}, {10, 107}})
    EXPECT_EQ(job->GetParam(0, level), param);
  EXPECT_EQ(job->GetParam(5, 10), 0);
  // With a top level of 1 there are no levels to spread the growth over, and the starting value
  // must come back.
  job->maxLv_ = 1;
  EXPECT_EQ(job->GetBaseParam(0, 3), 10);
}

TEST(RowRules, AnActivityEndsOnlyWhenItsTimeIsOverrun) {
  const auto activity = MakeRow<ScheduleData>("0 n 60 0 0 0 0 0 0 0 0 -1 0 82 0 0 0");
  activity->Start();
  EXPECT_FALSE(activity->Check(ScheduleData::FLAG_COMPLETE));
  // Exactly 60 seconds do not yet end it; the 16 ms after them do.
  EXPECT_FALSE(activity->Update(60'000));
  EXPECT_TRUE(activity->Update(16));
  EXPECT_EQ(activity->GetChangeAvatarType(), 2);
}

TEST(RowRules, AnActivitySucceedsAsOftenAsThePresidentMeetsItsNeeds) {
  const auto activity = MakeRow<ScheduleData>("0 n 60 0 0 0 0 0 0 0 0 -1 3 50 0 200 0 0 0 0");
  // The first rate fits the mean of 50 out of 50 and 50 out of 200, that is 100 % and 25 %, cut
  // from 62.5 to 62. The other two cases show the bounds of 50 and 90.
  const std::pair<Array<int>, int> cases[] = {{{50, 9, 50}, 62}, {{0, 0, 0}, 50}, {{999, 0, 999}, 90}};
  for (const auto& [params, rate] : cases) {
    Lib::random_.SetSeed(rate);
    // A second generator with the same seed foretells each result. This holds only while
    // DecideResult takes one NextInt(101) per call from Lib::random_; another draw would shift the
    // sequence.
    JRandom draws(rate);
    for (int i = 0; i < 300; ++i) {
      activity->DecideResult(params);
      ASSERT_EQ(activity->IsSuccess(), draws.NextInt(101) <= rate) << rate;
    }
  }
}

TEST(RowRules, FurnitureGetsDearerButDesksDoNot) {
  const auto shelf = MakeRow<FurnitureData>("0 n 1 1 100 10 e 0 0 0 0 0 0 0 0 0 0 0 0 0 0");
  const auto desk = MakeRow<FurnitureData>("1 n 0 2 100 10 e 0 0 0 0 0 0 0 0 0 0 0 0 0 0");
  // Each price is read before PlusNum, so the nth one applies after n - 1 pieces. The third piece
  // adds 40 where the first two add 10 each.
  for (const int price : {100, 110, 120, 160}) {
    EXPECT_EQ(shelf->GetPrice(), price);
    EXPECT_EQ(desk->GetPrice(), 100);
    shelf->PlusNum();
    desk->PlusNum();
  }
  EXPECT_TRUE(shelf->placed_);
  EXPECT_FALSE(desk->placed_);
}

TEST(RowRules, APartnersFansAddUpToItsMaximum) {
  const auto partner = MakeRow<CompanyData>("0 n 1 2 100 402 5 1 0 0 a<br>b 0");
  std::int64_t fans = 0;
  for (int level = 0; level <= CompanyData::FRIENDLY_MAX; ++level) {
    // The single gains must add up to the total at every level, so no fan is lost or doubled by
    // rounding.
    fans += partner->GetPlusFansNum(level);
    EXPECT_EQ(partner->GetFansNum(level), fans);
  }
  EXPECT_EQ(fans, 402);
}

TEST(RowRules, AFansUpgradeStartsSlowly) {
  const auto upgrade = MakeRow<ManagementData>("0 n 100 e 1 0 0 1 2 0 1000 0 0 11 0 0 0");
  EXPECT_EQ(upgrade->GetEffectValueByOneLv(), 0);
  upgrade->lv_ = 6;
  // Even growth to 181 at level 6 would be about 30 a level, so the first step of 0 shows the slow
  // start.
  EXPECT_EQ(upgrade->GetEffectValueByLv(), 181);
}

TEST(RowRules, APlatformContentWearsOut) {
  const auto content = MakeRow<PlatformContentData>("0 n 0 0 0 0 1 0 0 e 2 1000 7000 0 0 5");
  content->param_ = 4999;
  EXPECT_EQ(content->GetGrade(), 5);
  content->param_ = 5000;
  // One development costs nothing yet, three leave five ninths of 7000, cut to 3888, and after 500
  // there are still 100 users.
  for (const auto& [developments, users] : {std::pair{0, 7000}, {1, 7000}, {3, 3888}, {500, 100}}) {
    content->developCount_ = developments;
    EXPECT_EQ(content->GetPlusUsersNum(), users);
  }
}

TEST(RowRules, ProfileTextsGetTheirLineBreaks) {
  // The backslash and n are two characters in the line and become one line break inside a text,
  // while <br> separates texts, so the one at the end leaves an empty text.
  const auto profile = MakeRow<ProfileData>("0 n 0 9 a<br>b 9 one\\ntwo<br>");
  EXPECT_EQ(profile->texts, (Array<std::string>{"one\ntwo", ""}));
}

}  // namespace
