/*
 * Measures how many frames are drawn each second and deals out one or two ticks to each, from a
 * list that is rebuilt after every measured second.
 */
#include "game/play/office/TickList.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "game/screens/toolkit/Lib.h"

namespace {

constexpr int TICKS_A_SECOND = 20;
constexpr int FPS_ALWAYS_DOUBLED = 12, FPS_NEVER_DOUBLED = 18;

}  // namespace

void TickList::Restart() {
  nextTime_ = fpsCount_ = 0;
  fpsAveFocus_ = 0;
  fpsAve_.fill(0);
}

void TickList::CountFrame(std::int64_t now) {
  if (now <= nextTime_) {
    ++fpsCount_;
    return;
  }
  nextTime_ = now + 1000;
  // The frame that closes a second is the first of the next, so counting goes on from 1.
  fpsAve_[fpsAveFocus_] = std::exchange(fpsCount_, 1);
  fpsAveFocus_ = (fpsAveFocus_ + 1) % fpsAve_.size();

  // Slots that hold 0 are left out, or the average would be too low after a restart.
  const int seconds = static_cast<int>(std::ranges::count_if(fpsAve_, [](int frames) { return frames > 0; }));
  if (seconds > 0) Rebuild(std::accumulate(fpsAve_.begin(), fpsAve_.end(), 1) / seconds);
}

void TickList::Rebuild(int fps) {
  frameSkipCount_ = 0;
  if (fps <= FPS_ALWAYS_DOUBLED) return frameSkipList_.assign(1, 2);
  if (fps >= FPS_NEVER_DOUBLED) return frameSkipList_.assign(1, 1);

  frameSkipList_.assign(fps, 1);
  // At 14 frames a second, (20 - 14) / 2 = 3 entries become 2. The shuffle below spreads them over
  // the second.
  std::fill_n(frameSkipList_.begin(), (TICKS_A_SECOND - fps) / 2, 2);
  for (int i = 0; i < fps; ++i) {
    const int other = Lib::Random(fps);
    std::swap(frameSkipList_[i], frameSkipList_[other]);
  }
}

int TickList::Next() {
  frameSkipCount_ = (frameSkipCount_ + 1) % frameSkipList_.Length();
  return frameSkipList_[frameSkipCount_];
}
