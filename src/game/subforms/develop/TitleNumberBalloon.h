#pragma once

#include "framework/graphics/Graphics.h"
#include "game/screens/AppData.h"
#include "game/subforms/widgets/Balloons.h"

/// The number of the title that is being finished. It stands at a panel's left corner, above `y`.
inline void DrawTitleNumberBalloon(Graphics& g, int y) {
  const int number = AppData::GetInstance()->save_->ints[AppData::SAVEI_GAMES_NUM] + 1;
  DrawFukidashi3(g, AppData::LT("<0>作目", number), 6, y, -13, Graphics::ANCHOR_CENTER, 1, 34);
}
