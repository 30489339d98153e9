#include <gmock/gmock.h>

#include <sstream>

#include "robot/GameTest.h"
#include "robot/career/Career.h"

using testing::ContainsRegex, testing::HasSubstr;

TEST_F(GameTest, ACareerReachesItsFirstAwards) {
  setup_.player.dataFolder = folder_.Path();
  setup_.reportFolder = ReportFolder();
  std::ostringstream out;
  ASSERT_TRUE(career::Run(setup_, 4, out)) << out.str();

  EXPECT_THAT(out.str(), ContainsRegex("\n 4 +[3-6] +[3-6] ")) << "titles and team at rank 4";
  for (const char* deed : {"hired", "gifts", "meetings", "award entries"}) {
    EXPECT_THAT(out.str(), ContainsRegex(std::string(" [1-9][0-9]* ") + deed));
  }
  EXPECT_THAT(out.str(), HasSubstr(" DevelopForm "));
}

using LongCareerTest = GameTest;

TEST_F(LongCareerTest, ReachesRankThirtyAndBuildsItsOwnPlatform) {
  setup_.seed = 4;  // a few careers find no piece that brings a platform feature
  setup_.player.dataFolder = folder_.Path();
  setup_.reportFolder = ReportFolder();
  std::ostringstream out;
  ASSERT_TRUE(career::Run(setup_, 30, out)) << out.str();
  for (const char* deed : {"evolutions", "floor works", "jobs outsourced", "platform works"}) {
    EXPECT_THAT(out.str(), ContainsRegex(std::string(" [1-9][0-9]* ") + deed));
  }
}

TEST_F(LongCareerTest, FindsAllItCountedOnHoweverOftenTheProgramIsKilled) {
  setup_.player.dataFolder = folder_.Path();
  setup_.reportFolder = ReportFolder();
  std::ostringstream out;
  ASSERT_TRUE(career::RunInLives(setup_, 150, out)) << out.str();
  for (const char* deed : {"titles", "hired", "furniture", "award entries"}) {
    EXPECT_THAT(out.str(), ContainsRegex(std::string(" [1-9][0-9]* ") + deed));
  }
}
