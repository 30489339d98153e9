/*
 * Shares a limited number of channels among the sounds and keeps volume and mute for each type.
 * LendPort ties a sound to a port until Free unties it; playingList_ holds the looping sounds,
 * which StopAll and the jingle code go through. A jingle silences the music, and repeated calls of
 * UpdateJingle notice its end, wait and bring the music back. Sounds are held by plain pointers,
 * except the jingle, so each must be forgotten before it is gone.
 */
#include "framework/resources/sound/SoundPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Finally.h"
#include "framework/runtime/JSystem.h"

/// Never destroyed: static sounds unregister during exit.
SoundPlayer& SoundPlayer::GetInstance() {
  static auto* const player = new SoundPlayer;
  return *player;
}

void SoundPlayer::Init() {
  SoundPlayer& player = GetInstance();
  const Ref<SoundBase> jingle = player.jingle_;  // its destructor calls the player, which must be whole by then
  player.StopAll();
  // This also ends sounds that play once, which aren't in the playing list.
  player.SetPortMax(0);
  player = SoundPlayer();
}

void SoundPlayer::Play(const Ref<SoundBase>& sound) {
  const int type = sound->GetSoundType();
  sound->Play(HeardVolume(type), IsMute(type));
}

void SoundPlayer::StopAll() {
  // Stop can take the sound out of the list, which would break a plain loop over it. The erase
  // below makes sure that the list shrinks each time.
  while (!playingList_.empty()) {
    SoundBase* sound = playingList_.front();
    sound->Stop();
    std::erase(playingList_, sound);
  }
}

void SoundPlayer::SetVolume(int type, int volume) {
  // A music volume set from outside PlayJingle replaces the saved one, so the end of the jingle
  // must not bring the old one back.
  if (type == SoundBase::TYPE_BGM && !playJingleNow_) jingleBgmVolume_ = -1;
  volume_.at(static_cast<std::size_t>(type)) = volume;
  ApplyVolume(type);
}

void SoundPlayer::SetMute(int type, bool mute) {
  mute_.at(static_cast<std::size_t>(type)) = mute;
  ApplyVolume(type);
}

void SoundPlayer::ApplyVolume(int type) {
  for (const Port& port : ports_) {
    if (!port.sound || port.sound->GetSoundType() != type) continue;
    // An effect that plays once keeps the volume it started with.
    const bool keepsVolume = type == SoundBase::TYPE_SE && port.sound->GetLoop() == SoundBase::LOOP_NONE;
    if (!keepsVolume) port.sound->SetVolume(HeardVolume(type), IsMute(type));
  }
}

void SoundPlayer::ReflectVolumeAndMute() {
  for (int type = 0; type < TYPE_MAX; ++type) {
    SetVolume(type, volume_[type]);
    SetMute(type, mute_[type]);
  }
}

void SoundPlayer::SetMasterVolume(int type, int volume) {
  type %= TYPE_MAX;
  masterVolume_.at(static_cast<std::size_t>(type)) = std::clamp(volume, 0, 1);
  SetVolume(type, volume_[type]);
}

void SoundPlayer::SetPortMax(int max) {
  const std::size_t count = static_cast<std::size_t>(std::max(max, 0));
  // Ports beyond the new count are stopped before they are destroyed; the others keep their
  // sounds. A negative count means none.
  for (std::size_t i = count; i < ports_.size(); ++i) Free(ports_[i]);
  ports_.resize(count);
}

engine::AudioSource* SoundPlayer::LendPort(SoundBase& sound) {
  Port* port = FindPort(sound.priority_);
  if (!port) return nullptr;
  // The former user of the port loses its channel here and finds none from now on.
  Free(*port);
  if (!port->source) port->source = engine::AudioSource::Create();
  port->source->SetClip(sound.GetData());
  port->sound = &sound;
  return port->source.get();
}

// Ports that have ended are freed first, and a free port is preferred. Otherwise the lowest
// priority gives way, up to the caller's own: priority 1 takes from a 0, then from a 1, but never
// from a 2.
SoundPlayer::Port* SoundPlayer::FindPort(int priority) {
  for (Port& port : ports_) {
    if (port.sound && !port.source->IsPlaying()) Free(port);
  }
  const auto free = std::ranges::find(ports_, nullptr, &Port::sound);
  if (free != ports_.end()) return &*free;
  for (int lower = 0; lower <= priority; ++lower) {
    for (Port& port : ports_) {
      if (port.sound->priority_ == lower) return &port;
    }
  }
  return nullptr;
}

void SoundPlayer::Free(Port& port) {
  if (!port.sound) return;
  port.source->Stop();
  port.source->SetClip(nullptr);
  port.sound = nullptr;
}

engine::AudioSource* SoundPlayer::GetAudioSource(const SoundBase& sound) const {
  const auto port = std::ranges::find(ports_, &sound, &Port::sound);
  return port == ports_.end() ? nullptr : port->source.get();
}

void SoundPlayer::AddPlayingList(SoundBase& sound) {
  if (std::ranges::find(playingList_, &sound) == playingList_.end()) playingList_.push_back(&sound);
}

void SoundPlayer::Release(SoundBase& sound) {
  for (Port& port : ports_) {
    if (port.sound == &sound) Free(port);
  }
  std::erase(playingList_, &sound);
}

// This runs from the destructor of SoundBase, so it compares pointers and calls no virtual
// function of the sound.
void SoundPlayer::Forget(SoundBase& sound) {
  Release(sound);
  if (jinglePauseBgm_ == &sound) jinglePauseBgm_ = nullptr;
}

void SoundPlayer::ForgetInterruptedMusic(const SoundBase& started) {
  // Other music has started, so the interrupted one must not jump back later. If the interrupted
  // one itself starts, it keeps its time.
  if (!jinglePauseBgm_ || jinglePauseBgm_ == &started) return;
  jinglePauseBgm_->playTimeReserve_ = SoundBase::NO_TIME;
  jinglePauseBgm_ = nullptr;
}

void SoundPlayer::PlayJingle(const Ref<SoundBase>& sound, int afterWait) {
  // While this is set, SetVolume leaves the saved music volume alone. The Finally clears it on an
  // exception too.
  playJingleNow_ = true;
  const Finally end([this] { playJingleNow_ = false; });
  if (sound) {
    jingleAfterWait_ = afterWait;
    StartJingle(sound);
  } else {
    EndJingle();
  }
}

void SoundPlayer::StartJingle(const Ref<SoundBase>& sound) {
  constexpr int music = SoundBase::TYPE_BGM;
  // If a second jingle starts during the first, the current volume is the silent 0, so the saved
  // one is kept.
  if (jingleBgmVolume_ < 0) jingleBgmVolume_ = volume_[music];
  for (SoundBase* playing : playingList_) {
    if (playing->GetSoundType() != music) continue;
    playing->playTimeReserve_ = playing->GetTime();
    jinglePauseBgm_ = playing;
  }
  // Assigning can destroy the previous jingle, and its destructor changes playingList_, so this
  // stays outside the loop.
  jingle_ = sound;
  SetVolume(music, 0);  // it goes on silently
  Play(sound);
  jingleState_ = JingleState::Play;
}

void SoundPlayer::EndJingle() {
  // The local reference keeps the jingle alive until Stop returns.
  if (const Ref<SoundBase> jingle = std::exchange(jingle_, nullptr)) jingle->Stop();
  jingleState_ = JingleState::None;
  if (jingleBgmVolume_ < 0) return;
  for (SoundBase* playing : playingList_) {
    if (playing->GetSoundType() != SoundBase::TYPE_BGM || std::isnan(playing->playTimeReserve_)) continue;
    // The music ran on silently, so it is set back to where the jingle began. The reserve is
    // emptied before SetTime runs, as that may store the time there again.
    playing->SetTime(std::exchange(playing->playTimeReserve_, SoundBase::NO_TIME));
    jinglePauseBgm_ = nullptr;
  }
  SetVolume(SoundBase::TYPE_BGM, std::exchange(jingleBgmVolume_, -1));
}

void SoundPlayer::UpdateJingle() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  if (jingleState_ == JingleState::Play) {
    if (jingle_ && jingle_->GetState() == SoundBase::PLAYING) return;
    jingle_ = nullptr;
    jingleEndTime_ = now;
    jingleState_ = JingleState::End;
  } else if (jingleState_ == JingleState::End) {
    const std::int64_t passed = now - jingleEndTime_;
    // With a wait of 500, a jingle that ended at 1000 lets the music return from 1500 on. A clock
    // that was set back ends the wait at once.
    if (passed < 0 || passed >= jingleAfterWait_) PlayJingle(nullptr);
  }
}
