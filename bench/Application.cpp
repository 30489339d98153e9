/*
 * Times two costs of the application object in a headless player. EmptyFrame runs the four host
 * passes of a game whose update and draw do nothing, through MeasureFrames. PostedTask lets a
 * worker post an empty task while the main thread plays the frames by the clock; the worker takes
 * the time and the main thread goes on until it is told of the answer.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <thread>

#include "Frames.h"
#include "engine/Player.h"
#include "framework/app/IApplication.h"

// What the application object itself costs: its passes without any screen, and a worker's wait for the UI thread.

namespace {

using Watch = std::chrono::steady_clock;

const GameModule MODULE{.name = "bench",
                        .configuration = {{"DEBUG", false}, {"PRINT", false}, {"FENRO_EDITOR", false}}};

class EmptyGame : public IApplication {
 public:
  EmptyGame() : IApplication(MODULE) { TerminateCheckEnable = false; }
  void OnUpdate() override {}
  void OnDraw() override {}
};

engine::Player StartGame() {
  const std::string folder = std::filesystem::temp_directory_path() / "application-bench";
  return engine::Player({.headless = true, .dataFolder = folder}, [] { return std::make_unique<EmptyGame>(); });
}

/// Without the player's share, which is clearing and showing the picture.
void RunPasses(engine::Application& application) {
  application.HostUpdate();
  application.HostLateUpdate();
  application.HostBeforeRender();
  application.HostGui(engine::GuiEvent::Repaint);
}

void EmptyFrame(benchmark::State& state) {
  const engine::Player player = StartGame();
  MeasureFrames(state, [&] { RunPasses(*player.GetApplication()); });
}
BENCHMARK(EmptyFrame)->Unit(benchmark::kMicrosecond);

/// At the game's 20 frames a second, posted at every moment of a frame.
void PostedTask(benchmark::State& state) {
  constexpr std::chrono::milliseconds frameTime(50);
  const engine::Player player = StartGame();
  IApplication& application = IApplication::GetCurrentApp();
  int moment = 0;
  double longest = 0;
  for (auto unused : state) {
    (void)unused;
    // Must stand before the worker: the jthread is destroyed first and joins, so nothing here is
    // still in use when the next iteration starts.
    std::atomic<bool> answered = false;
    const Watch::time_point frameBegin = Watch::now();
    // The capture is worked out on this thread before the worker starts, so `moment` needs no
    // lock. Delays run 7, 14 to 49, then 56 % 50 = 6; as 7 and 50 share no factor, 50 iterations
    // meet each millisecond from 0 to 49 once.
    const std::jthread worker([&, delay = std::chrono::milliseconds(moment += 7) % frameTime] {
      std::this_thread::sleep_for(delay);
      const Watch::time_point posted = Watch::now();
      application.RunOnUiThread([] {}, true);
      const double seconds = std::chrono::duration<double>(Watch::now() - posted).count();
      state.SetIterationTime(seconds);
      longest = std::max(longest, seconds);
      answered = true;
    });
    for (int frame = 1; !answered; ++frame) {
      // Counted from the frame's begin, so the time the passes take does not add up. The second
      // look at `answered` saves a pass when the answer came during the sleep.
      std::this_thread::sleep_until(frameBegin + frame * frameTime);
      if (!answered) RunPasses(application);
    }
  }
  state.counters["longest_ms"] = longest * 1000;
}
BENCHMARK(PostedTask)->UseManualTime()->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
