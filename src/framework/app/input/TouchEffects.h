#pragma once

#include <vector>

class Graphics;

/// A ripple wherever the screen is touched, when Config::TOUCH_EFFECT_FPS asks for it.
class TouchEffects {
 public:
  void Add(float x, float y);
  void Draw(Graphics& g);

 private:
  struct Ripple {
    int x, y, frame = 0;
  };
  std::vector<Ripple> ripples_;  // the newest first
};
