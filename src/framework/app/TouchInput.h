#pragma once

#include <map>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Input.h"
#include "framework/forms/MotionEvent.h"

class TouchEffects;

/// Turns the fingers on the screen into motion events for the surfaces.
class TouchInput {
 public:
  explicit TouchInput(TouchEffects& effects) : effects_(effects) {}

  /// On each pointer event of a frame.
  void Update();

  /// Nothing is read until all fingers are up. What is canceled now is told to the surfaces.
  void Invalidate();
  /// Once a frame.
  void CheckReleased();

  /// More fingers than a developer's gesture allows came down: all are ignored until none is left.
  bool touchCancel_ = false;

 private:
  using Pointers = std::vector<MotionEvent::Pointer>;
  struct Changes {
    Pointers down, moved, canceled, up;
  };

  MotionEvent::Pointer Follow(const engine::Touch& touch);
  Changes Sort();
  void CancelAll(Changes& changes);
  void SendDown(const Changes& changes);
  void SendUp(const Changes& changes);

  TouchEffects& effects_;
  std::map<int, engine::Vec2> positions_;  // of the fingers on the screen, y up
  bool invalid_ = false;
};
