#include "game/screens/toolkit/MusicWithOpening.h"

#include <utility>

#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "game/screens/AppData.h"

void MusicWithOpening::Play() {
  if (std::exchange(hasStarted_, true)) return AppData::PlayBgm(loop_);
  AppData::PlayBgm(-1);
  const Array<Ref<SoundBase>>& sounds = AppData::GetInstance()->resSound_->sound;
  const Ref<SoundBase>&opening = sounds[opening_], &loop = sounds[loop_];
  // Both start now, the loop with silence as long as the opening: so there is no gap, also when no update comes.
  loop->SetTime(opening->GetData() ? -opening->GetData()->Seconds() : 0);
  SoundPlayer::GetInstance().Play(loop);
  SoundPlayer::GetInstance().Play(opening);
}
