#pragma once

#include <utility>

#include "base/Finally.h"
#include "game/model/people/Avatar.h"

/// The president, turned to the left or the right for this one drawing.
inline void DrawFacingAvatar(Graphics& g, Avatar& avatar, int x, int y, bool facesLeft) {
  const int headFlip = std::exchange(avatar.headFlip_, facesLeft);
  const int bodyFlip = std::exchange(avatar.bodyFlip_, facesLeft);
  const Finally turnBack([&] { avatar.headFlip_ = headFlip, avatar.bodyFlip_ = bodyFlip; });
  avatar.Draw(g, x, y);
}
