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

/// Keeps the data folder as it is after each save of the game, in numbered folders.
engine::Routine CopyAfterEachSave(std::string data, std::string copies) {
  Bytes last;
  for (int count = 0;; co_await engine::NextFrame{}) {
    if (!AppData::GetInstance()->player_) continue;
    const Bytes save = SaveFile::Game().Preference()();
    if (save.empty() || std::exchange(last, save) == save) continue;
    std::filesystem::copy(data, copies + "/" + std::to_string(count++), std::filesystem::copy_options::recursive);
  }
}

/// From the launch, wherever on the road the save was made.
void FinishFirstTitle(Robot& robot) {
  const AppData& world = *AppData::GetInstance();
  robot.GoToTitle();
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

TEST_F(GameTest, TheFirstTitleIsSoldOnceWhicheverSaveTheProgramIsKilledAfter) {
  const TestFolder copies;
  setup_.language = "en";
  Play([&](Robot& robot) {
    robot.GoToTitle();
    engine::Player::Get().StartRoutine(CopyAfterEachSave(folder_.Path(), copies.Path()));
    SellFirstTitle(robot);
  });
  int saves = 0;
  for (; std::filesystem::exists(copies / std::to_string(saves)); ++saves) {
    SCOPED_TRACE("save " + std::to_string(saves));
    std::filesystem::remove_all(folder_.Path());
    std::filesystem::rename(copies / std::to_string(saves), folder_.Path());
    Play([](Robot& robot) {
      FinishFirstTitle(robot);
      ExpectOneTitleSold(robot);
      EXPECT_EQ(Invariants::FindBroken(robot.Company()), std::nullopt);
    });
  }
  EXPECT_GE(saves, 6);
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
