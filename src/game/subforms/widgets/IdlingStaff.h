#pragma once

#include "base/Numbers.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"

/// A staff type whose animation loops with the screen's `frame`.
inline void DrawIdlingStaff(Graphics& g, int x, int y, int seb, int staffDataId, int frame) {
  Staff::DrawStaff(g, x, y, seb, staffDataId, Rem(frame, AppData::GetInstance()->resHuman_->seb[seb]->GetMaxFrame()));
}
