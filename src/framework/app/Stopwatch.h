#pragma once

#include <chrono>
#include <cstdint>

/// How long somebody has waited: by a real clock, for in a headless run the program's own stands still within a frame.
class Stopwatch {
 public:
  std::int64_t Millis() const {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start_).count();
  }

 private:
  std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};
