#pragma once

#include <atomic>

/// How far a long operation has come, in percent: a worker sets it, a screen shows it.
struct Progress {
  std::atomic<int> Value = 0;
};
