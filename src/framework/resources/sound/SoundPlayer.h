#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "base/Ref.h"
#include "framework/resources/sound/SoundBase.h"

/// Lends the few channels to sounds and keeps volume, mute and master switch of music and effects. A jingle silences
/// the music while it plays and then puts it back where it was. UI thread only, but for Play and Stop.
class SoundPlayer {
 public:
  static constexpr int TYPE_MAX = 2, MAX_VOLUME = 255;

  static SoundPlayer& GetInstance();
  /// Stops the music and starts afresh: volumes, mutes and channels as at the start.
  static void Init();
  void Dispose() { Init(); }

  void Play(const Ref<SoundBase>& sound);
  void Stop(const Ref<SoundBase>& sound) { sound->Stop(); }
  void StopAll();
  /// The looping sounds that were started and not stopped.
  const std::vector<SoundBase*>& GetPlayingList() const { return playingList_; }

  // The application is hidden and shown again. Only noted: sounds go on.
  void Suspend() { suspend2_ = true; }
  void Resume() { suspend2_ = false; }
  bool IsSuspended() const { return suspend2_; }
  bool IsSilentMode() const { return false; }
  bool IsOtherAudioPlay() const { return false; }
  void UpdateOtherAudioPlay() {}
  void OnReceive(const void* /*context*/, const void* /*intent*/) {}

  /// 0 to 255. It reaches the music and the looping effects that play; an effect keeps the volume it began with.
  void SetVolume(int type, int volume);
  int GetVolume(int type) const { return volume_.at(static_cast<std::size_t>(type)); }
  void SetMute(int type, bool mute);
  bool IsMute(int type) const { return mute_.at(static_cast<std::size_t>(type)); }
  void ReflectVolumeAndMute();
  /// 0 silences the type, all else is on.
  void SetMasterVolume(int type, int volume);

  /// None ends the one that plays. The music comes back `afterWait` ms after the jingle's end.
  void PlayJingle(const Ref<SoundBase>& sound, int afterWait = 1000);
  bool IsJinglePlaying() const { return jingleState_ == JingleState::Play; }
  /// Once a frame.
  void UpdateJingle();

  void SetPortMax(int max);
  int GetPortMax() const { return static_cast<int>(ports_.size()); }

  // For sounds
  /// The type's volume under its master switch.
  int HeardVolume(int type) const { return GetVolume(type) * masterVolume_.at(static_cast<std::size_t>(type)); }
  /// A channel for the sound, taken from a less important one if need be; null when there is none.
  engine::AudioSource* LendPort(SoundBase& sound);
  engine::AudioSource* GetAudioSource(const SoundBase& sound) const;
  void AddPlayingList(SoundBase& sound);
  /// Silences it and takes its channel back.
  void Release(SoundBase& sound);
  /// Starting other music gives up the music that a jingle interrupted.
  void ForgetInterruptedMusic(const SoundBase& started);
  /// The sound is going away.
  void Forget(SoundBase& sound);

 private:
  enum class JingleState { None, Play, End };
  struct Port {
    std::unique_ptr<engine::AudioSource> source;
    SoundBase* sound = nullptr;
  };

  SoundPlayer() { SetPortMax(4); }
  Port* FindPort(int priority);
  static void Free(Port& port);
  void ApplyVolume(int type);
  void StartJingle(const Ref<SoundBase>& sound);
  void EndJingle();

  std::vector<Port> ports_;
  std::vector<SoundBase*> playingList_;  // looping ones
  std::array<int, TYPE_MAX> volume_{127, 127}, masterVolume_{1, 1};
  std::array<bool, TYPE_MAX> mute_{};
  bool suspend2_ = false;

  JingleState jingleState_ = JingleState::None;
  Ref<SoundBase> jingle_;
  std::int64_t jingleEndTime_ = 0;
  int jingleAfterWait_ = 20;
  int jingleBgmVolume_ = -1;  // what the music gets back; -1: nothing saved
  SoundBase* jinglePauseBgm_ = nullptr;
  bool playJingleNow_ = false;
};
