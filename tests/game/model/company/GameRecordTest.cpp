/*
 * Checks the figures that a finished game derives from its five parameters, and which release
 * events it draws. The first test compares whole rows of worked results, the second collects
 * random draws into sets.
 */
#include <gtest/gtest.h>

#include <set>

#include "game/model/company/GameRecord.h"

namespace {

TEST(GameRecordTest, StatusesFollowTheParametersOnALogarithmicScale) {
  struct Case {
    Array<int> params;
    Array<int> statuses;  // sell, review, stability, price, surprise
    int maxLife;
  };
  const Case cases[] = {
      {{0, 0, 0, 0, 0}, {0, 0, 0, 3, 0}, 50},
      {{100, 100, 100, 100, 100}, {1721, 413, 1721, 5, 60}, 67},
      {{300, 0, 50, 0, 900}, {2085, 363, 5511, 6, 22}, 105},
      {{99999, 99999, 99999, 99999, 99999}, {9999, 1000, 9999, 10, 100}, 150},
  };
  for (const Case& c : cases) {
    GameRecord game;
    game.params_ = c.params;
    for (int type = 0; type < GameRecord::GAME_STATUS_TYPE_END; ++type) {
      EXPECT_EQ(game.GetGameStatus(type), c.statuses[type]) << "status " << type << " at fun " << c.params[0];
    }
    EXPECT_EQ(game.GetLife(), c.maxLife);
  }
}

TEST(GameRecordTest, SurpriseDecidesTheReleaseEventsAndADullTitleDrawsThem) {
  const auto eventsAtImpact = [](int impact) {
    std::set<int> seen;
    // Fifty draws show whether a result is random: an impact of 40 yields both 0 and 1, the higher
    // ones a single number each time.
    for (int i = 0; i < 50; ++i) seen.insert(GameRecord::GetEventExecNum({0, impact, 0, 0, 0}));
    return seen;
  };
  EXPECT_EQ(eventsAtImpact(40), (std::set{0, 1}));
  EXPECT_EQ(eventsAtImpact(80), std::set{1});
  EXPECT_EQ(eventsAtImpact(200), std::set{2});
  EXPECT_EQ(eventsAtImpact(9000), std::set{3});
}

}  // namespace
