#pragma once

#include <algorithm>
#include <array>

#include "framework/app/screen/Canvas.h"

/// Moves a selection among `count` entries, round the ends, by two repeating keys.
inline void StepSelection(Canvas& canvas, int& select, int count, int backKey, int forwardKey) {
  if (canvas.CheckKeyRepeat(forwardKey)) {
    select = (select + 1) % count;
  } else if (canvas.CheckKeyRepeat(backKey)) {
    select = (select + count - 1) % count;
  }
}

/// Forgets the presses while more than one direction is held.
inline void DropClashingDirections(Canvas& canvas) {
  constexpr std::array DIRECTIONS{Canvas::KEY_UP, Canvas::KEY_DOWN, Canvas::KEY_LEFT, Canvas::KEY_RIGHT};
  const auto held = std::ranges::count_if(DIRECTIONS, [&canvas](int key) { return canvas.CheckKeyState(key); });
  if (held > 1) canvas.ClearKeyBuffer();
}
