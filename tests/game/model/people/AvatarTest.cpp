/*
 * Checks how an avatar gains experience and levels and how its history is kept in order.
 */
#include <gtest/gtest.h>

#include "game/model/people/Avatar.h"

namespace {

TEST(Avatar, StockedExperienceFlowsInSmallSteps) {
  Avatar president(true, Avatar::SAVEDATA_VERSION);
  EXPECT_EQ(president.AddExp(1990), 1);
  president.AddExpStock(12);
  // The first step starts from 2990, since a new avatar begins at 1000. The stock of 12 is paid
  // out as 5, 5 and 2, then nothing; the step reaching 3000 reports the level gained.
  for (const auto& [exp, rose] : {std::pair(2995, false), {3000, true}, {3002, false}, {3002, false}}) {
    EXPECT_EQ(president.UpdateExp(), rose);
    EXPECT_EQ(president.exp_, exp);
  }
  EXPECT_EQ(president.GetLv(), 3);

  president.AddExp(996000);
  EXPECT_EQ(president.AddExp(5000), 0);
  EXPECT_EQ(president.exp_, 999000);
  EXPECT_EQ(president.GetNextExpRatio(), 100);
}

TEST(Avatar, HistoryIsOrderedByAgeAndNewestFirst) {
  Avatar president(true, Avatar::SAVEDATA_VERSION);
  president.AddHistory(10, 1, 2);
  president.AddHistory(-1, 2, 0);
  president.AddHistory(20, 3, 1);
  president.freeAnswerStr_ = "kites";
  president.AddHistory(10, 4, -99);
  // Older ages come first, and at equal age the later entry leads. The -99 entry is stored with
  // zeros.
  EXPECT_EQ(president.history_.ToArray(),
            (Array<Array<int>>{{20, 3, 1, 1}, {10, 4, 0, 0}, {10, 1, 2, 1}, {-1, 2, 0, 1}}));
  EXPECT_EQ(president.GetFreeAnswerStrAt(0), "kites");
}

}  // namespace
