#pragma once

#include <chrono>
#include <cstdint>

#include "engine/system/Clock.h"
#include "framework/runtime/Turns.h"

/// Measures a wait. The stepped clock of a headless run stands still within a frame unless threads take turns, so
/// otherwise this reads a real one.
class Stopwatch {
 public:
  std::int64_t Millis() const { return Now() - start_; }

 private:
  static std::int64_t Now() {
    using namespace std::chrono;
    if (Turns::IsEnabled()) return engine::Clock::BootMillis();
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
  }

  std::int64_t start_ = Now();
};
