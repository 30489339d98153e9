/*
 * Plays a clip through a channel borrowed from SoundPlayer. Play moves to the UI thread, where
 * Start rewinds a sound that is still playing or else borrows a channel, sets it up and starts it.
 * If that throws, Stop gives the channel back.
 */
#include "framework/resources/sound/SoundOGG.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "framework/resources/sound/SoundPlayer.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"

namespace {

/// From 0 to 255 to a level from 0 to 1.
float Level(int volume) {
  // Here the level is linear: 51 gives 0.2.
  if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM) return static_cast<float>(volume) / 255;
  return volume >= 255 ? 1 : Graph::Easing(0.0f, 0.6f, 204.0f, static_cast<float>(volume), -50);
}

}  // namespace

Ref<SoundOGG> SoundOGG::Load(const std::string& file) {
  // The clip is loaded without its extension: "a/b.ogg" becomes "a/b".
  const std::string name = file.substr(0, file.rfind('.'));
  const auto clip = Host::Get().AskOnUiThread([&] { return engine::AudioClip::Load(name); });
  return New<SoundOGG>(clip, TYPE_SE, LOOP_NONE);
}

void SoundOGG::Play(int volume, bool mute) {
  const auto play = [this, volume, mute] {
    try {
      Start(volume, mute);
    } catch (const std::exception& failure) {
      Log::Info(failure);
      Stop();
    }
  };
  Host::Get().RunOnUiThread(play, true);
}

void SoundOGG::Start(int volume, bool mute) {
  SoundPlayer& player = SoundPlayer::GetInstance();
  if (engine::AudioSource* track = GetTrack(); track && track->IsPlaying()) {
    SetVolume(volume, mute);
    track->SetPosition(TakeStartTime());
    return;
  }
  Stop();
  const bool isMusic = type_ == TYPE_BGM, isLoop = loop_ != LOOP_NONE;
  // A muted effect is left out, but muted music runs silently so that it can be heard once the
  // mute ends.
  if (mute && !isMusic) return;
  // LendPort reads the priority, so it must be set before the call. A loop outranks music that
  // plays once, and that outranks a single effect.
  priority_ = isLoop ? MAX_PRIORITY : isMusic ? NORM_PRIORITY : MIN_PRIORITY;
  if (isMusic) player.ForgetInterruptedMusic(*this);
  engine::AudioSource* track = player.LendPort(*this);
  if (!track) return;

  // This finds the channel through GetTrack, so it works only after LendPort.
  SetVolume(volume, mute);
  track->SetLoop(isLoop);
  if (isLoop) player.AddPlayingList(*this);
  track->SetPitch(pitch_);
  track->SetPosition(TakeStartTime());
  track->Play();
}

float SoundOGG::TakeStartTime() {
  // A reserved time counts for one start; the next begins at 0 again.
  const float time = std::exchange(playTimeReserve_, NO_TIME);
  return std::isnan(time) ? 0 : time;
}

void SoundOGG::SetVolume(int volume, bool mute) {
  // Quieter in developer runs.
  const int heard = Config::FENRO_EDITOR ? volume * 10 / 100 : volume;
  const float level = mute ? 0 : std::clamp(Level(heard) * static_cast<float>(baseVolume_) / 255, 0.0f, 1.0f);
  const auto apply = [this, level] {
    if (engine::AudioSource* track = GetTrack()) track->SetVolume(level);
  };
  Host::Get().RunOnUiThread(apply, true);
}

void SoundOGG::Stop() {
  const auto stop = [this] { SoundPlayer::GetInstance().Release(*this); };
  Host::Get().RunOnUiThread(stop, true);
}

void SoundOGG::Dispose() {
  // The channel has to let go of the clip before the clip itself is released.
  Stop();
  SoundBase::Dispose();
}
