#pragma once

#include <memory>
#include <span>
#include <string>

#include "base/Array.h"

namespace engine {

/// A sound that can be played many times at once. Long ones are decoded while they play.
class AudioClip {
 public:
  /// A packaged OGG Vorbis file, named without extension; empty when there is none or it can't be decoded.
  static std::shared_ptr<AudioClip> Load(const std::string& name);
  static std::shared_ptr<AudioClip> FromBytes(Bytes ogg, std::string name);

  virtual ~AudioClip() = default;
  virtual const std::string& Name() const = 0;
  virtual float Seconds() const = 0;
};

/// One voice. Up to 16 sound at once; a machine without a sound device plays silence that takes the same time.
class AudioSource {
 public:
  static std::unique_ptr<AudioSource> Create();

  virtual ~AudioSource() = default;
  virtual void SetClip(std::shared_ptr<AudioClip> clip) = 0;
  virtual const std::shared_ptr<AudioClip>& Clip() const = 0;
  virtual void Play() = 0;
  virtual void Stop() = 0;
  virtual void Pause(bool paused) = 0;
  virtual bool IsPlaying() const = 0;

  virtual void SetLoop(bool loop) = 0;
  virtual void SetVolume(float volume) = 0;
  virtual void SetPitch(float pitch) = 0;
  /// Seconds from the start of the clip.
  virtual float Position() const = 0;
  virtual void SetPosition(float seconds) = 0;
};

/// Refills streams; called by the player once a frame. Suspended: all sources stand still until resumed.
void UpdateAudio();
void SuspendAudio(bool suspended);

}  // namespace engine
