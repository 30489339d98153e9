/*
 * Keeps the settings of a sound and passes them to its channel, if it has one. Loop and pitch are
 * stored first, so without a channel they wait for the next play. The channel is looked up anew on
 * the UI thread for each use, because SoundPlayer can give it to another sound.
 */
#include "framework/resources/sound/SoundBase.h"

#include <cmath>

#include "framework/resources/sound/SoundPlayer.h"
#include "framework/runtime/Host.h"

SoundBase::SoundBase(std::shared_ptr<engine::AudioClip> clip, int type, int loop)
    : data_(std::move(clip)), type_(type), loop_(loop) {}

// The player holds plain pointers to sounds, which must not outlive them.
SoundBase::~SoundBase() { SoundPlayer::GetInstance().Forget(*this); }

void SoundBase::Dispose() {
  Host::Get().RunOnUiThread([this] { data_.reset(); }, true);
  type_ = 0;
}

engine::AudioSource* SoundBase::GetTrack() const { return SoundPlayer::GetInstance().GetAudioSource(*this); }

int SoundBase::GetState() const {
  if (!data_) return NO_DATA;
  return Host::Get().AskOnUiThread([this] {
    const engine::AudioSource* track = GetTrack();
    // A sound with a clip but no channel also counts as PAUSED.
    return track && track->IsPlaying() ? PLAYING : PAUSED;
  });
}

void SoundBase::SetLoop(int loop) {
  loop_ = loop;
  const auto apply = [this] {
    if (engine::AudioSource* track = GetTrack()) track->SetLoop(loop_ == LOOP_INFINITY);
  };
  Host::Get().RunOnUiThread(apply, true);
}

void SoundBase::SetPitch(float pitch) {
  pitch_ = pitch;
  const auto apply = [this] {
    if (engine::AudioSource* track = GetTrack()) track->SetPitch(pitch_);
  };
  Host::Get().RunOnUiThread(apply, true);
}

void SoundBase::SetBaseVolume(int volume) {
  baseVolume_ = volume;
  const SoundPlayer& player = SoundPlayer::GetInstance();
  // The channel's level is worked out from both volumes, so a new base volume means setting the
  // other one again.
  SetVolume(player.HeardVolume(type_), player.IsMute(type_));
}

void SoundBase::SetTime(float seconds) {
  const auto apply = [this, seconds] {
    engine::AudioSource* track = GetTrack();
    if (track && !SoundPlayer::GetInstance().IsJinglePlaying()) {
      track->SetPosition(seconds);
    } else {
      playTimeReserve_ = seconds;
    }
  };
  Host::Get().RunOnUiThread(apply, true);
}

float SoundBase::GetTime() const {
  return Host::Get().AskOnUiThread([this] {
    const engine::AudioSource* track = GetTrack();
    return track ? track->Position() : NO_TIME;
  });
}
