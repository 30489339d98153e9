#pragma once

#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "engine/render/Draw.h"

/// Measures a frame once it is steady: also what it takes from the heap, its draw calls and the driver's share.
template <class Frame>
void MeasureFrames(benchmark::State& state, Frame frame) {
  for (int i = 0; i < 3; ++i) frame();

  double driverSeconds = 0;
  const std::size_t before = allocations;
  for (auto unused : state) {
    (void)unused;
    frame();
    driverSeconds += engine::LastFrameStatistics().driverSeconds;
  }
  using benchmark::Counter;
  state.counters["allocations"] = Counter(static_cast<double>(allocations - before), Counter::kAvgIterations);
  state.counters["draw_calls"] = engine::LastFrameStatistics().drawCalls;
  state.counters["driver_s"] = Counter(driverSeconds, Counter::kAvgIterations);
}
