/*
 * Takes one running game through its stages and times each: launch, title, full office, saving, a
 * month's catching up, a fight and loading. Benchmarks of whole frames step the player through
 * MeasureFrames; the others call the model, the robot or the data classes directly. Fixed
 * iteration counts keep the game's progress the same from run to run.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <fstream>

#include "Frames.h"
#include "engine/Main.h"
#include "game/data/tables/DataManager.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/screens/AppData.h"
#include "robot/Battles.h"
#include "robot/Companies.h"
#include "robot/Robot.h"
#include "support/TestFolder.h"

// The real game with five full floors, at 480 x 800. It can be launched only once in a process, so each benchmark goes
// on where the one before it stopped: run them all, in their order.

namespace {

// Null until LaunchToTitle has made it; the benchmarks that use it do not check.
Robot* robot = nullptr;

// The kernel gives statm in pages, total size first and resident size second. With pages of 4096
// bytes, 25,000 resident pages are 102.4 MB. If the file cannot be read the result is 0.
double ResidentMegabytes() {
  std::ifstream status("/proc/self/statm");
  double size = 0, resident = 0;
  status >> size >> resident;
  return resident * static_cast<double>(getpagesize()) / 1e6;
}

void LaunchToTitle(benchmark::State& state) {
  engine::ReturnLargeBlocks();
  // Static, because the robot goes on using the folder in later benchmarks, long after this
  // function has returned.
  static const TestFolder folder;
  Robot::Setup setup{.reportFolder = folder / "report"};
  setup.player.width = 480, setup.player.height = 800, setup.player.dataFolder = folder.Path();
  while (state.KeepRunning()) {
    robot = new Robot(setup);  // ends with the process
    state.counters["window_MB"] = ResidentMegabytes();
    robot->WaitUntil([] { return robot->ScreenName() == "FriendForm"; });  // a first start asks for a nickname
  }
}
// Without a fixed count the library calls a benchmark repeatedly with growing counts until the
// time is long enough, and that would launch a second game.
BENCHMARK(LaunchToTitle)->Iterations(1)->Unit(benchmark::kMillisecond);

void TitleFrame(benchmark::State& state) {
  robot->GoToTitle();
  robot->Skip(300);  // what the intro has enlarged is small again
  MeasureFrames(state, [] { engine::Player::Get().Step(); });
}
BENCHMARK(TitleFrame)->Iterations(200)->Unit(benchmark::kMillisecond);

void OfficeFrame(benchmark::State& state) {
  robot->Start(Companies::FiveFloors);
  robot->Skip(1500);  // everybody has arrived
  robot->Settle();
  MeasureFrames(state, [] { engine::Player::Get().Step(); });
  state.counters["resident_MB"] = ResidentMegabytes();
}
BENCHMARK(OfficeFrame)->Iterations(200)->Unit(benchmark::kMillisecond);

void OfficeTick(benchmark::State& state) {
  Player& company = robot->Company();
  // Taken after the company is fetched and before the loop, so the counter holds only what the
  // updates allocate, divided by the iterations.
  const std::size_t before = allocations;
  while (state.KeepRunning()) {
    company.Update();
    for (const auto& room : company.rooms_) room->Update();
  }
  state.counters["allocations"] = {static_cast<double>(allocations - before), benchmark::Counter::kAvgIterations};
}
BENCHMARK(OfficeTick)->Iterations(5000)->Unit(benchmark::kMicrosecond);

void SaveGame(benchmark::State& state) {
  while (state.KeepRunning()) robot->Save();
}
BENCHMARK(SaveGame)->Iterations(20)->Unit(benchmark::kMillisecond);

void CatchUpThirtyDays(benchmark::State& state) {
  Player& company = robot->Company();
  while (state.KeepRunning()) {
    // Thirty days are 2,592,000,000 ms, too many for 32 bits; chrono does the conversion in a
    // wider type. The server's time is set relative to the game's own, so the gap is the same
    // whatever date the office has reached.
    company.serverTime_ = company.currentTime_ + std::chrono::milliseconds(std::chrono::days(30)).count();
    company.UpdateCurrentTime();
  }
}
BENCHMARK(CatchUpThirtyDays)->Iterations(1)->Unit(benchmark::kMillisecond);

void BattleFrame(benchmark::State& state) {
  // Preparing the fight stays outside the measured frames.
  StartFight(*robot);
  MeasureFrames(state, [] { engine::Player::Get().Step(); });
}
BENCHMARK(BattleFrame)->Iterations(600)->Unit(benchmark::kMillisecond);

void LoadGame(benchmark::State& state) {
  while (state.KeepRunning()) AppData::GetInstance()->LoadGameOrCopy();
}
BENCHMARK(LoadGame)->Iterations(20)->Unit(benchmark::kMillisecond);

void ReadMasterData(benchmark::State& state) {
  while (state.KeepRunning()) DataManager::GetInstance()->Load();
}
BENCHMARK(ReadMasterData)->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
