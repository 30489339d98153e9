#pragma once

#include <array>
#include <optional>

class Graphics;
class JoystickState;

/// The cursor with which a pad points at things.
class ScreenCursor {
 public:
  using Place = std::array<float, 2>;

  /// In the middle of the screen.
  explicit ScreenCursor(JoystickState& joystick);
  /// To the top left corner.
  void Reset();

  /// In pixels; it stays a little inside of the screen.
  void Set(float x, float y);
  /// The same, with a flash that shows where it went.
  void Jump(float x, float y);
  /// None while the pad steers from button to button.
  std::optional<Place> Get() const;
  void Draw(Graphics& g);

  /// Once in a while the signs of pad buttons grow for a moment.
  bool IsBeat() const { return cycleFrame_ >= CYCLE - BEAT; }

 private:
  bool IsPressed() const;
  void DrawFlash(Graphics& g);
  void DrawSign(Graphics& g, int frame) const;

  static constexpr int CYCLE = 192, BEAT = 24;  // frames

  JoystickState& joystick_;
  Place position_;
  int cycleFrame_ = 0, flashFrame_ = 0;
};
