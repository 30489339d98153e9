#pragma once

/// A moving sprite of a screen's animation. The screen gives the fields their meaning.
class GameObject {
 public:
  int x_ = 0, y_ = 0, ofx_ = 0, ofy_ = 0;
  int vx_ = 0, vy_ = 0, speed_ = 0;
  int width_ = 0, height_ = 0;
  int alpha_ = 0, alpha2_ = 0;
  int frame_ = 0, flag_ = 0;
  int sebFrame_ = 0, sebLine_ = 0;
};
