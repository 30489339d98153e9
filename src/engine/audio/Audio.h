#pragma once

#include <memory>
#include <string>

#include "base/Array.h"

namespace engine {

class SampleReader;

/// A sound that many sources may play at once. From any thread.
class AudioClip {
 public:
  /// A packaged OGG Vorbis file, named without extension. Null when there is none, IllegalFileException when it is
  /// damaged.
  static std::shared_ptr<AudioClip> Load(const std::string& name);
  static std::shared_ptr<AudioClip> FromBytes(Bytes ogg);
  static std::shared_ptr<AudioClip> Tone(float hertz, float seconds);

  virtual ~AudioClip() = default;
  virtual float Seconds() const = 0;
  /// For the engine, which reads a clip once for each source that plays it.
  virtual std::unique_ptr<SampleReader> Open() const = 0;
};

/// Plays one clip at a time. Main thread only. Without audio output (headless, no device) playback still takes its
/// normal time.
class AudioSource {
 public:
  /// Limit of simultaneous sources; one more stops the quietest, oldest first.
  static constexpr int MAX_PLAYING = 16;

  static std::unique_ptr<AudioSource> Create();
  virtual ~AudioSource() = default;

  /// Stops what is playing; null is no clip.
  virtual void SetClip(std::shared_ptr<AudioClip> clip) = 0;

  /// From the position that was set, else from the start; also while it is playing.
  virtual void Play() = 0;
  virtual void Stop() = 0;
  virtual bool IsPlaying() const = 0;

  /// Without a gap between the end and the start.
  virtual void SetLoop(bool loop) = 0;
  /// 0 to 1.
  virtual void SetVolume(float volume) = 0;
  /// 2 is an octave higher and twice as fast.
  virtual void SetPitch(float pitch) = 0;
  /// Seconds from the start of the clip, as of this frame; 0 when it has ended. Below 0 it waits in silence.
  virtual float Position() const = 0;
  virtual void SetPosition(float seconds) = 0;
};

/// Advances all sources to the current time and refills their buffers. The player calls it once a frame.
void UpdateAudio();
/// Pauses or resumes all sources.
void SuspendAudio(bool suspended);

}  // namespace engine
