#pragma once

#include <array>
#include <cstdint>

#include "base/Array.h"

/// How many ticks each frame runs, so that the company advances near 20 a second also where fewer frames are drawn.
class TickList {
 public:
  /// Forgets the measurements; the list stays.
  void Restart();
  /// Once a frame, with the time in ms.
  void CountFrame(std::int64_t now);
  /// The ticks of this frame.
  int Next();

 private:
  void Rebuild(int fps);

  std::int64_t nextTime_ = 0;  // the end of the second that is being counted
  int fpsCount_ = 0;
  std::array<int, 5> fpsAve_{};  // the last seconds; 0: not measured
  std::size_t fpsAveFocus_ = 0;
  Array<int> frameSkipList_ = Array<int>(1, 1);
  int frameSkipCount_ = 0;
};
