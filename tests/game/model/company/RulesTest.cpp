/*
 * Checks the stamina cap by rank and the limits of fan numbers directly on the classes, without a
 * running game.
 */
#include <gtest/gtest.h>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/PackedTables.h"
#include "game/model/company/Fan.h"
#include "game/model/company/Player.h"

namespace {

TEST(CompanyRulesTest, StaminaCapGrowsWithTheRankAndJumpsEveryThirty) {
  DataManager::GetInstance()->Load(PackedTables());
  // The values fit 10 + rank / 3 + 10 * (rank / 30) in whole numbers, up to 99: rank 29 gives 19,
  // rank 30 gives 10 + 10 + 10 = 30.
  const std::pair<int, int> capsByRank[] = {{1, 10},  {3, 11},   {29, 19},  {30, 30},
                                            {90, 70}, {146, 98}, {147, 99}, {999, 99}};
  for (const auto& [rank, cap] : capsByRank) EXPECT_EQ(Player::GetStaminaMax(rank), cap) << "rank " << rank;
}

TEST(CompanyRulesTest, FanCountsStopAtTheirLimits) {
  Fan fan(Fan::AGE_20, -1, Fan::GENDER_FEMALE, true);
  fan.PlusFansNum(-5);
  EXPECT_EQ(fan.GetFansNum(), 0);
  fan.PlusFansNum(2000000000);
  // The sum would overflow an int, so the count has to stop, one below the largest int.
  fan.PlusFansNum(2000000000);
  EXPECT_EQ(fan.GetFansNum(), 2147483646);

  for (int i = 0; i < 1200; ++i) fan.AddFriend(), fan.LvUp();
  EXPECT_EQ(fan.GetFriendsNum(), Fan::FRIENDS_NUM_MAX);
  EXPECT_EQ(fan.GetLv(), Fan::LV_MAX);
}

}  // namespace
