#pragma once

#include <sys/mman.h>

#include <functional>
#include <new>
#include <optional>
#include <string>

#include "robot/Robot.h"

/// Launches the game in a child process, plays `life` and ends like a killed program. What it throws goes to the error
/// output. Returns "failed" or the name of the signal, unless it ended well or by `expectedSignal`.
std::optional<std::string> LiveInOwnProcess(const Robot::Setup& setup, const std::function<void(Robot&)>& life,
                                            int expectedSignal = 0);

/// A plain value that such processes share with their parent.
template <class T>
class AcrossLives {
 public:
  AcrossLives() = default;
  ~AcrossLives() { munmap(value_, sizeof(T)); }
  AcrossLives(const AcrossLives&) = delete;
  AcrossLives& operator=(const AcrossLives&) = delete;

  T& operator*() const { return *value_; }

 private:
  T* const value_ = new (mmap(nullptr, sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) T{};
};
