#pragma once

#include <span>
#include <vector>

#include "engine/input/Input.h"
#include "engine/render/Geometry.h"
#include "framework/forms/touch/MotionEvent.h"

class Canvas;

/// Turns the fingers on the screen into motion events for the surfaces.
class TouchInput {
 public:
  explicit TouchInput(Canvas& canvas) : canvas_(canvas) {}

  /// On each pointer event of a frame.
  void Update();

  /// Until all fingers are up only their end is told.
  void Invalidate();
  /// Once a frame.
  void CheckReleased();

  /// None on a desktop, whose mouse is read by MousePointer.
  static std::span<const engine::Touch> Fingers();
  /// In drawn pixels, origin top left.
  static engine::Vec2 PlaceOf(const engine::Touch& touch);

 private:
  using Pointers = std::vector<MotionEvent::Pointer>;
  struct Changes {
    Pointers down, canceled, up;
    Pointers held;  // all that are on the screen, also those at rest
    bool anyMoved = false;
  };

  static MotionEvent::Pointer PointerOf(const engine::Touch& touch);
  Changes Sort();
  void SendDown(const Changes& changes);
  static void SendUp(const Changes& changes);
  static void SendEnd(const Changes& changes);

  Canvas& canvas_;
  bool invalid_ = false;
};
