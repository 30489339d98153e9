#pragma once

#include <algorithm>

#include "framework/runtime/geometry/Rect.h"

/// The smallest rectangle around all that were added, empty ones included; all 0 before the first.
class SpriteBounds {
 public:
  void Add(const Rect& part) {
    if (isEmpty_) all_ = part;
    isEmpty_ = false;
    const int left = std::min(all_.X, part.X), top = std::min(all_.Y, part.Y);
    all_ = {left, top, std::max(all_.Right(), part.Right()) - left, std::max(all_.Bottom(), part.Bottom()) - top};
  }
  const Rect& ToRect() const { return all_; }

 private:
  bool isEmpty_ = true;
  Rect all_;
};
