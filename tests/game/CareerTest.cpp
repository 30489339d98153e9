/*
 * Lets the robot play long careers and judges them by the text they leave behind. One career is
 * compared with the figures held to be sound, where an empty result means no difference. The
 * others search the printed summary for deeds that must have happened at least once.
 */
#include <gmock/gmock.h>

#include <sstream>

#include "robot/GameTest.h"
#include "robot/career/Balance.h"
#include "robot/career/Career.h"

using testing::ContainsRegex;

using LongCareerTest = GameTest;

TEST(BalanceTest, AFigureThatIsNoNumberDiffers) {
  // A NaN compares false with everything, so a mere check for too large a gap would let it
  // through.
  EXPECT_THAT(career::CompareWithSound("hours nan nan\n"), ContainsRegex("^hours: .* -> nan\n$"));
}

TEST_F(LongCareerTest, KeepsTheBalance) {
  const std::string differences = career::CompareWithSound(career::PlayForBalance(ReportFolder()));
  EXPECT_TRUE(differences.empty()) << differences << "If that was meant: build/dev/visit career --accept";
}

TEST_F(LongCareerTest, ReachesRankThirtyAndBuildsItsOwnPlatform) {
  setup_.seed = 4;  // a few careers find no piece that brings a platform feature
  setup_.player.dataFolder = folder_.Path();
  setup_.reportFolder = ReportFolder();
  std::ostringstream out;
  ASSERT_TRUE(career::Run(setup_, 30, out)) << out.str();
  for (const char* deed : {"evolutions", "floor works", "jobs outsourced", "platform works"}) {
    // The first digit must be 1 to 9, so "12 evolutions" passes and "0 evolutions" fails.
    EXPECT_THAT(out.str(), ContainsRegex(std::string(" [1-9][0-9]* ") + deed));
  }
}

TEST_F(LongCareerTest, FindsAllItCountedOnHoweverOftenTheProgramIsKilled) {
  setup_.player.dataFolder = folder_.Path();
  setup_.reportFolder = ReportFolder();
  std::ostringstream out;
  ASSERT_TRUE(career::RunInLives(setup_, 150, out)) << out.str();
  for (const char* deed : {"titles", "hired", "furniture", "awards won"}) {
    EXPECT_THAT(out.str(), ContainsRegex(std::string(" [1-9][0-9]* ") + deed));
  }
}
