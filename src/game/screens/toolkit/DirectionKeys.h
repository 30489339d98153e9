#pragma once

#include <algorithm>
#include <array>

#include "framework/app/screen/Canvas.h"

/// Forgets the presses while more than one direction is held.
inline void DropClashingDirections(Canvas& canvas) {
  constexpr std::array DIRECTIONS{Canvas::KEY_UP, Canvas::KEY_DOWN, Canvas::KEY_LEFT, Canvas::KEY_RIGHT};
  const auto held = std::ranges::count_if(DIRECTIONS, [&canvas](int key) { return canvas.CheckKeyState(key); });
  if (held > 1) canvas.ClearKeyBuffer();
}
