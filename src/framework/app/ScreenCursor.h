#pragma once

#include "engine/Geometry.h"

class Graphics;
class JoystickState;

/// The cursor with which a pad points at things.
class ScreenCursor {
 public:
  explicit ScreenCursor(JoystickState& joystick) : joystick_(joystick) {}

  /// In pixels; it stays a little inside of the screen.
  void Set(float x, float y);
  /// The same, with a flash that shows where it went.
  void Jump(float x, float y);
  engine::Vec2 Get() const { return position_; }
  void Draw(Graphics& g);

  /// Frames of a cycle in which the signs of pad buttons beat.
  int GetCycleFrame() const { return cycleFrame_; }
  static constexpr int CYCLE = 192;

 private:
  bool IsPressed() const;
  void DrawFlash(Graphics& g, int x, int y);

  JoystickState& joystick_;
  engine::Vec2 position_;
  int cycleFrame_ = 0, flashFrame_ = 0;
};
