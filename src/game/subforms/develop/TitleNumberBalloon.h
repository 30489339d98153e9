#pragma once

#include "framework/graphics/Graphics.h"
#include "game/screens/AppData.h"
#include "game/subforms/widgets/Balloons.h"

/// The number of the title that is being finished, at a panel's left corner and above `y`. Returns where it ends.
inline int DrawTitleNumberBalloon(Graphics& g, int y) {
  const int number = AppData::GetInstance()->save_->ints[AppData::SAVEI_GAMES_NUM] + 1;
  return DrawFukidashi3(g, AppData::LT("<0>作目", number), 6, y, -13, Graphics::ANCHOR_CENTER, 1, 34);
}
