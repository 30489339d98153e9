/*
 * Turns the motion events of two fingers into one running change of their distance. Each event is
 * reduced to a pair of places or to none: a first pair starts a pinch, later pairs add to the sum,
 * and a missing pair ends it.
 */
#include "framework/forms/touch/PinchTracker.h"

#include <cmath>
#include <optional>

#include "base/Numbers.h"

namespace {

constexpr int FINGERS = 2;

int DistanceOf(const PinchTracker::Pair& pair) {
  return ToInt(std::hypot(static_cast<double>(pair[0].X - pair[1].X), static_cast<double>(pair[0].Y - pair[1].Y)));
}

bool IsLifted(int action, int finger) {
  const int lifted = finger == 0 ? MotionEvent::ACTION_POINTER_1_UP : MotionEvent::ACTION_POINTER_2_UP;
  return (action & lifted) == lifted;
}

/// The places of both fingers; none when one is missing.
std::optional<PinchTracker::Pair> FindPair(const MotionEvent& event) {
  const std::vector<MotionEvent::Pointer>& pointers = event.pointers;
  if (pointers.size() < FINGERS) return std::nullopt;
  PinchTracker::Pair pair;
  for (std::size_t index = 0; index < pair.size(); ++index) {
    const MotionEvent::Pointer& pointer = pointers[index];
    if (pointer.id >= FINGERS || IsLifted(event.action, pointer.id)) return std::nullopt;
    pair[index] = {ToInt(pointer.x), ToInt(pointer.y)};
  }
  return pair;
}

}  // namespace

void PinchTracker::Track(const MotionEvent& event) {
  const int action = event.action;
  const bool broken = action == MotionEvent::ACTION_CANCEL || action == MotionEvent::ACTION_OUTSIDE;
  const std::optional<Pair> pair = broken ? std::nullopt : FindPair(event);
  if (!pair) {
    // What was not reported yet is dropped, while begin_ and now_ keep their old places.
    isPair_ = started_ = false;
    distance_ = 0;
    return;
  }
  if (isPair_) {
    // Fingers 100, then 130, then 120 pixels apart add 30 and -10, so 20 waits until Reported.
    distance_ += DistanceOf(*pair) - DistanceOf(now_);
  } else {
    begin_ = *pair;
    started_ = true;
    distance_ = 0;
  }
  isPair_ = true;
  now_ = *pair;
}
