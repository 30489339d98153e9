#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "Allocations.h"
#include "engine/render/Draw.h"

inline double ThreadMillis() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// Measures a frame once it is steady: also what it takes from the heap, the draw calls of the busiest one and the
/// driver's share.
template <class Frame>
void MeasureFrames(benchmark::State& state, Frame frame) {
  for (int i = 0; i < 3; ++i) frame();

  // Our own share: frames without the rasteriser, in processor time of this thread.
  constexpr int UNPAINTED_FRAMES = 50;
  engine::SetPainting(false);
  const double start = ThreadMillis();
  for (int i = 0; i < UNPAINTED_FRAMES; ++i) frame();
  state.counters["own_ms"] = (ThreadMillis() - start) / UNPAINTED_FRAMES;
  engine::SetPainting(true);
  frame();

  double driverSeconds = 0;
  int drawCalls = 0;
  const std::size_t before = allocations;
  for (auto unused : state) {
    (void)unused;
    frame();
    driverSeconds += engine::LastFrameStatistics().driverSeconds;
    drawCalls = std::max(drawCalls, engine::LastFrameStatistics().drawCalls);
  }
  using benchmark::Counter;
  state.counters["allocations"] = Counter(static_cast<double>(allocations - before), Counter::kAvgIterations);
  state.counters["draw_calls"] = drawCalls;
  state.counters["driver_s"] = Counter(driverSeconds, Counter::kAvgIterations);
}
