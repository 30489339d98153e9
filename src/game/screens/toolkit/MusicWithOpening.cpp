#include "game/screens/toolkit/MusicWithOpening.h"

#include <utility>

#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundBase.h"
#include "game/data/AppData.h"

void MusicWithOpening::Play() {
  if (!std::exchange(hasStarted_, true)) return AppData::PlayBgm(opening_);
  const int state = AppData::GetInstance()->resSound_->sound[opening_]->GetState();
  if (state == SoundBase::PAUSED || state == SoundBase::NO_DATA) AppData::PlayBgm(loop_);
}
