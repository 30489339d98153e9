#include <filesystem>

#include "engine/system/Files.h"
#include "game/data/AppData.h"
#include "game/data/SaveFile.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"
#include "robot/Invariants.h"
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

Bytes StoredGame() { return SaveFile::Game().Read(SaveFile::PREFERENCE); }

/// Ends this life, like a kill, once the game has been saved.
engine::Routine DieAfterSave() {
  const Bytes earlier = StoredGame();
  while (!AppData::GetInstance()->player_ || StoredGame() == earlier) co_await engine::NextFrame{};
  EXPECT_EQ(Invariants::FindBroken(*AppData::GetInstance()->player_), std::nullopt);
  std::fflush(nullptr);
  std::_Exit(testing::Test::HasFailure() ? 1 : 0);
}

/// From the title screen, wherever on the road the save was made.
void FinishFirstTitle(Robot& robot) {
  const AppData& world = *AppData::GetInstance();
  robot.Tap("ゲームスタート");
  robot.SettleUntil([&] { return RefCast<GameForm>(robot.Top()) || Battle().IsAlive(); });
  if (!world.proposal_) robot.Settle();
  if (robot.Company().gameRecordList_.IsEmpty() && !world.proposal_) {
    if (!robot.Company().IsWaitingPlan()) MainRoad::StartPlanning(robot);
    MainRoad::AwaitPlans(robot);
    MainRoad::OpenPlans(robot);
    MainRoad::AdoptPlan(robot);
  }
  if (robot.Company().gameRecordList_.IsEmpty()) MainRoad::Develop(robot);
  if (world.proposal_) MainRoad::Sell(robot);
}

TEST_P(MainRoadTest, TheFirstTitleIsSoldOnceThoughTheProgramIsKilledAfterEachSave) {
  setup_.language = GetParam();
  const TestFolder marks;
  const std::string sold = marks / "sold";
  int kills = 0;
  for (;; ++kills) {
    SCOPED_TRACE("after " + std::to_string(kills) + " kills");
    Play([&](Robot& robot) {
      robot.GoToTitle();
      engine::Player::Get().StartRoutine(DieAfterSave());
      kills == 0 ? SellFirstTitle(robot) : FinishFirstTitle(robot);
      ExpectOneTitleSold(robot);
      engine::Files::Replace(sold, Bytes());
    });
    ASSERT_FALSE(HasFailure());
    if (std::filesystem::exists(sold)) break;
    ASSERT_LT(kills, 40) << "it gets no further";
  }
  EXPECT_GE(kills, 6);
}

TEST_F(GameTest, ARunWithWorkersCanBeRepeatedToThePixel) {
  const TestFolder pictures;
  setup_.paints = true;
  for (const char* name : {"first", "second"}) {
    engine::Files::RemoveTree(folder_.Path());
    Play([&](Robot& robot) {
      robot.Start();
      robot.Skip(200);
      engine::Files::Replace(pictures / name, engine::Player::Get().Screenshot().rgba);
    });
  }
  EXPECT_TRUE(engine::Files::Read(pictures / "first").value() == engine::Files::Read(pictures / "second").value());
}

}  // namespace
