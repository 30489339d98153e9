#pragma once

#include <array>

#include "framework/forms/touch/MotionEvent.h"
#include "framework/runtime/geometry/Point.h"

/// Follows two fingers and adds up how far they go apart, in pixels.
class PinchTracker {
 public:
  using Pair = std::array<Point, 2>;

  void Track(const MotionEvent& event);

  int Distance() const { return distance_; }
  /// A pinch has begun and has not been reported yet.
  bool HasStarted() const { return started_; }
  const Pair& Begin() const { return begin_; }
  const Pair& Now() const { return now_; }
  void Reported() {
    distance_ = 0;
    started_ = false;
  }

 private:
  Pair begin_, now_;
  bool isPair_ = false, started_ = false;
  int distance_ = 0;  // not reported yet
};
