#pragma once

#include <cstdint>

#include "engine/render/Geometry.h"
#include "framework/forms/touch/MotionEvent.h"

/// Emulates a pinch with the wheel, a stick or keys.
class PinchEmulation {
 public:
  /// Once a frame. Plus and minus, the right stick, and the wheel in mobile builds.
  void UpdateByKeys(bool zooms);
  /// The wheel of a desktop's mouse.
  void UpdateByWheel(float wheel);
  /// Cancels the pinch without an end event.
  void Drop();

 private:
  /// What stick and keys ask for: 1 is away from the world.
  static float ReadKeys();
  /// By how many pixels the fingers part in this frame.
  static float ReadDistance();
  void Begin(engine::Vec2 first, engine::Vec2 second);
  void Spread(float distance);
  void EndWhenIdle();
  void End();
  void Send(int action, int fingers) const;

  bool isOn_ = false;
  engine::Vec2 first_, second_;
  std::int64_t time_ = 0;  // of the last step
};
