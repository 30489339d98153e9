#pragma once

#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/screens/AppData.h"

/// The toolkit's short way to the common pictures.
inline const Ref<ResourceManager>& CommonSet() { return AppData::GetInstance()->resCom_; }

/// Layer 0 of a frame of a common sheet.
inline Sprite CommonSprite(int seb, int frame = 0) { return CommonSet()->seb[seb]->GetSprite(frame, 0); }
