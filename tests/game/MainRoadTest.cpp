/*
 * Sells a company's first title along the road that MainRoad lays out, by touch, in two languages
 * and with or without lockstep. The steps build on one another: plan, adopt, develop, sell. A last
 * test checks that equal runs paint equal pictures.
 */
#include "engine/system/Files.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "robot/GameTest.h"
#include "robot/MainRoad.h"

namespace {

void SellFirstTitle(Robot& robot) {
  robot.Start();
  MainRoad::PlanTitle(robot);
  MainRoad::AdoptPlan(robot);
  MainRoad::Develop(robot);
  MainRoad::Sell(robot);
}

void ExpectOneTitleSold(Robot& robot) {
  ASSERT_EQ(robot.Company().gameRecordList_.Size(), 1);
  EXPECT_EQ(AppData::GetInstance()->proposal_, nullptr);
}

class MainRoadTest : public GameTest, public testing::WithParamInterface<std::string> {};

TEST_P(MainRoadTest, TheFirstTitleIsSoldByTouchAndKept) {
  setup_.language = GetParam();
  Play([](Robot& robot) {
    SellFirstTitle(robot);
    ExpectOneTitleSold(robot);
  });
  // Two separate runs share the data folder, so what the second one finds must come from the save.
  Later(1h);
  Play([](Robot& robot) {
    robot.Continue();
    ExpectOneTitleSold(robot);
  });
}

INSTANTIATE_TEST_SUITE_P(In, MainRoadTest, testing::Values("ja", "en"), [](const auto& info) { return info.param; });

TEST_F(GameTest, TheFirstTitleIsSoldWithFreeThreads) {
  setup_.player.lockstep = false;
  Play([](Robot& robot) {
    SellFirstTitle(robot);
    ExpectOneTitleSold(robot);
  });
}

TEST_F(GameTest, ARunWithWorkersCanBeRepeatedToThePixel) {
  const TestFolder pictures;
  setup_.paints = true;
  for (const char* name : {"first", "second"}) {
    // Both runs have to begin without a save; the pictures lie in a folder of their own and
    // survive this.
    engine::Files::RemoveTree(folder_.Path());
    Play([&](Robot& robot) {
      robot.Start();
      robot.Skip(200);
      engine::Files::Replace(pictures / name, engine::Player::Get().Screenshot().rgba);
    });
  }
  // Compared inside EXPECT_TRUE, so that a failure doesn't print every byte of both pictures.
  EXPECT_TRUE(engine::Files::Read(pictures / "first").value() == engine::Files::Read(pictures / "second").value());
}

}  // namespace
