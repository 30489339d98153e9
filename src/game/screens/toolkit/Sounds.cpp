/*
 * Plays music at once but collects effects, of which at most one is started when PlaySeFinal runs
 * at the end of a pass. Starting music stops the other pieces first. A jingle is requested like an
 * effect and also handed to Main together with a wait.
 */
#include "game/screens/toolkit/Sounds.h"

#include <algorithm>
#include <utility>

#include "engine/system/Clock.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/runtime/Log.h"
#include "game/screens/AppData.h"
#include "game/screens/Main.h"
#include "resources/ResSound.h"

namespace {

/// An effect doesn't start again sooner.
constexpr int EFFECT_REPEAT_MILLIS = 151;
/// Updates between the end of a jingle and the return of the music.
constexpr int JINGLE_AFTER_WAIT = 20;

const Ref<SoundBase>& SoundOf(int id) { return AppData::GetInstance()->resSound_->sound[id]; }

bool IsSounding(int id) { return SoundOf(id)->GetState() == SoundBase::PLAYING; }

}  // namespace

void Sounds::PlayBgm(int bgm) {
  // Returning here keeps a piece from starting over when a screen asks for it again.
  if (bgm != -1 && IsSounding(bgm)) return;
  for (const int other : BGM) {
    if (IsSounding(other)) SoundOf(other)->Stop();
  }
  if (bgm != -1) SoundPlayer::GetInstance().Play(SoundOf(bgm));
}

void Sounds::StopBgm(int bgm) { SoundPlayer::GetInstance().Stop(SoundOf(bgm)); }

void Sounds::PlaySe(int se) { requests_.push_back(se); }

void Sounds::PlayChime() { PlaySe(RESSOUND_SND_SE_KIRAN); }

void Sounds::PlayJingle(int jingle) {
  // If effects can't be heard, the music is not handed over to a silent jingle.
  const bool isHeard = SoundPlayer::GetInstance().HeardVolume(SoundBase::TYPE_SE) > 0;
  if (isHeard) Main::SetJingle(SoundOf(jingle), JINGLE_AFTER_WAIT);
  PlaySe(jingle);
}

void Sounds::PlaySeFinal() {
  const std::int64_t now = engine::Clock::BootMillis();
  // The queue is emptied first, so requests that lose or fail don't return in the next pass.
  const std::vector<int> requests = std::exchange(requests_, {});
  const auto hasJustStarted = [&](int se) {
    const auto last = lastStarts_.find(se);
    return last != lastStarts_.end() && now - last->second < EFFECT_REPEAT_MILLIS;
  };
  // Searches backwards for the newest request that is not too recent. If B was requested after A
  // but started 100 ms ago, A is played.
  const auto latest = std::find_if_not(requests.rbegin(), requests.rend(), hasJustStarted);
  if (latest == requests.rend()) return;

  try {
    // Noted before playing, so an effect that fails also waits before the next attempt.
    lastStarts_[*latest] = now;
    SoundPlayer::GetInstance().Play(SoundOf(*latest));
  } catch (const std::exception&) {
    Log::Info("A sound effect could not be played", std::current_exception());
  }
}

void Sounds::StopSe(int se) { SoundPlayer::GetInstance().Stop(SoundOf(se)); }

void Sounds::StopAllSe() {
  const int end = AppData::GetInstance()->resSound_->sound.Length();
  // Effects follow the music in the set, so this relies on BGM holding the ids 0 to 8 without
  // gaps.
  for (int se = static_cast<int>(BGM.size()); se < end; ++se) StopSe(se);
}
