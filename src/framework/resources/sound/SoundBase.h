#pragma once

#include <limits>
#include <memory>
#include <string>

#include "engine/audio/Audio.h"

/// One sound: a clip with a channel type, loop and pitch. It sounds through a channel that SoundPlayer lends it. From
/// any thread: the work is done on the UI thread.
class SoundBase {
 public:
  // States
  static constexpr int NO_DATA = 0, READY = 1, PLAYING = 2, PAUSED = 3;
  // Channel types
  static constexpr int TYPE_BGM = 0, TYPE_SE = 1;
  static constexpr int LOOP_NONE = 0, LOOP_INFINITY = -1, LOOP_MAX = 255;
  static constexpr int MIN_PRIORITY = 0, NORM_PRIORITY = 1, MAX_PRIORITY = 2;

  SoundBase(std::shared_ptr<engine::AudioClip> clip, int type, int loop);
  virtual ~SoundBase();
  SoundBase(const SoundBase&) = delete;
  SoundBase& operator=(const SoundBase&) = delete;

  virtual void Play(int volume, bool mute) = 0;
  virtual void SetVolume(int volume, bool mute) = 0;
  virtual void Stop() = 0;
  /// Lets go of the clip.
  virtual void Dispose();
  int GetState() const;

  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& GetName() const { return name_; }
  const std::shared_ptr<engine::AudioClip>& GetData() const { return data_; }
  void SetSoundType(int type) { type_ = type; }
  int GetSoundType() const { return type_; }
  void SetLoop(int loop);
  int GetLoop() const { return loop_; }
  void SetPitch(float pitch);
  float GetPitch() const { return pitch_; }
  /// The sound's own volume, 0 to 255.
  void SetBaseVolume(int volume);
  /// Seconds from the start; a negative time is silence before it. Without a channel, or while a jingle plays, it
  /// holds for the next play.
  void SetTime(float seconds);
  /// NaN without a channel.
  float GetTime() const;

 protected:
  friend class SoundPlayer;
  static constexpr float NO_TIME = std::numeric_limits<float>::quiet_NaN();

  /// The channel that it has at the moment, or null.
  engine::AudioSource* GetTrack() const;

  std::shared_ptr<engine::AudioClip> data_;
  std::string name_;
  int type_, loop_;
  int priority_ = NORM_PRIORITY;
  float pitch_ = 1;
  int baseVolume_ = 255;
  float playTimeReserve_ = NO_TIME;
};
