/*
 * Works out how many updates the top form gets in a frame: the larger of what its own rate asks
 * for and what lost time calls for. EndFrame has to follow the updates, since the time and form it
 * notes are what the next CountFor compares with.
 */
#include "framework/forms/UpdatePace.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/forms/FormBase.h"
#include "framework/runtime/JSystem.h"

namespace {
constexpr int MILLIS_PER_SECOND = 1000;
}

int UpdatePace::CountFor(const FormBase& form, int framesPerSecond) {
  if (lastForm_.lock().get() != &form) remainder_ = 0;
  int count = 1;
  if (const std::optional<int> rate = form.updateFrameRate_) {
    const int frameTime = Div(MILLIS_PER_SECOND, framesPerSecond), updateTime = Div(MILLIS_PER_SECOND, *rate);
    // At 40 frames a second and a rate of 60, a frame takes 25 ms and an update 16: 9 ms are left
    // over and one update runs. The next frame has 18, which adds a second update and leaves 2.
    // For a slower rate extra can be -1, which makes the count 0.
    const int time = remainder_ + frameTime - updateTime;
    const int extra = Div(time, updateTime);
    remainder_ = time - extra * updateTime;
    count = std::max(1, Div(*rate, framesPerSecond)) + extra;
  }
  return std::max(count, CatchUp(form, framesPerSecond));
}

int UpdatePace::CatchUp(const FormBase& form, int framesPerSecond) const {
  constexpr int longestFrames = 2;
  const std::int64_t time = JSystem::CurrentTimeMillis() - lastTime_;
  // After a longer gap the game goes on where it stood.
  if (!form.frameSkip_ || lastForm_.lock().get() != &form || time >= MILLIS_PER_SECOND) return 0;
  // At most two frames are made up for. At 30 frames a second, 100 ms are cut to 66, which is 1.98
  // updates; the 0.1 lifts that over 2.
  const auto counted =
      static_cast<float>(std::min<std::int64_t>(time, Div(longestFrames * MILLIS_PER_SECOND, framesPerSecond)));
  const int rate = form.updateFrameRate_.value_or(framesPerSecond);
  return ToInt(counted / (static_cast<float>(MILLIS_PER_SECOND) / static_cast<float>(rate)) + 0.1f);
}

void UpdatePace::EndFrame(const std::shared_ptr<FormBase>& top) {
  lastTime_ = JSystem::CurrentTimeMillis();
  lastForm_.reset();
  if (top && top->IsAlive()) lastForm_ = top;
}
