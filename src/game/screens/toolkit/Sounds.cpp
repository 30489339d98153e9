#include "game/screens/toolkit/Sounds.h"

#include "engine/system/Clock.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/runtime/Log.h"
#include "game/data/AppData.h"
#include "game/screens/Main.h"

namespace {

/// An effect doesn't start again sooner.
constexpr int EFFECT_REPEAT_MILLIS = 151;
/// Updates between the end of a jingle and the return of the music.
constexpr int JINGLE_AFTER_WAIT = 20;

const Ref<SoundBase>& SoundOf(int id) { return AppData::GetInstance()->resSound_->sound[id]; }

bool IsSounding(int id) { return SoundOf(id)->GetState() == SoundBase::PLAYING; }

}  // namespace

void Sounds::PlayBgm(int bgm) {
  if (bgm != -1 && IsSounding(bgm)) return;
  for (const int other : BGM) {
    if (IsSounding(other)) SoundOf(other)->Stop();
  }
  if (bgm != -1) SoundPlayer::GetInstance().Play(SoundOf(bgm));
}

void Sounds::StopBgm(int bgm) { SoundPlayer::GetInstance().Stop(SoundOf(bgm)); }

void Sounds::PlaySe(int se) { playSeTable_.at(static_cast<std::size_t>(se)) = ++playSeCount_; }

void Sounds::PlayJingle(int jingle) {
  Main::SetJingle(SoundOf(jingle), JINGLE_AFTER_WAIT);
  PlaySe(jingle);
}

void Sounds::PlaySeFinal() {
  const std::int64_t now = engine::Clock::BootMillis();
  std::size_t latest = 0;
  for (std::size_t id = 0; id < SOUND_COUNT; ++id) {
    if (playSeTime_[id] && now - *playSeTime_[id] < EFFECT_REPEAT_MILLIS) playSeTable_[id] = 0;
    if (playSeTable_[id] > playSeTable_[latest]) latest = id;
  }
  if (playSeTable_[latest] == 0) return;

  try {
    playSeTime_[latest] = now;
    SoundPlayer::GetInstance().Play(SoundOf(static_cast<int>(latest)));
    playSeCount_ = 0;
    playSeTable_.fill(0);
  } catch (const std::exception&) {
    Log::Info("A sound effect could not be played", std::current_exception());
  }
}

void Sounds::StopSe(int se) { SoundPlayer::GetInstance().Stop(SoundOf(se)); }

void Sounds::StopAllSe() {
  for (const int se : SE) StopSe(se);
}
