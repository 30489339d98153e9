#pragma once

#include <vector>

#include "framework/app/input/JoystickConstants.h"

class Graphics;

/// Overlay of pad-button hints. Screens ask for them while they draw; each fades with the button's use.
class ButtonHints : JoystickConstants {
 public:
  int GetStyle() const { return style_; }
  void ChangeStyle() { style_ = (style_ + 1) % JOYSTICK_BUTTON_MAX; }

  /// `registerId` tells signs of the same button apart. Pixels and percent.
  void Show(int button, int x, int y, int registerId, int scale);
  /// At the start of each drawing.
  void Hide();
  /// `grown`: they beat.
  void Draw(Graphics& g, bool grown) const;

  /// The button was used.
  void Wear(int button);
  void Renew();

 private:
  struct Hint {
    int button, registerId, x, y, scale;
    int life;
    bool shown;
  };
  static void DrawHint(Graphics& g, const Hint& hint, float scale);

  int style_ = JOYSTICK_BUTTON_SWITCH;
  std::vector<Hint> hints_;
};
