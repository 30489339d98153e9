#pragma once

#include <AL/alc.h>

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/audio/Voice.h"

namespace engine {

/// The sound device, of which there is one at a time. Voices sound on it.
class AudioOutput {
 public:
  /// Null in a headless run and while there is no device.
  static AudioOutput* Get();
  /// Looks for a device every few seconds, however often it is called. All voices must have ended.
  static void Renew();

  /// Closes the device in the end.
  AudioOutput(ALCdevice* device, const ALCint* attributes);
  ~AudioOutput();
  AudioOutput(const AudioOutput&) = delete;
  AudioOutput& operator=(const AudioOutput&) = delete;

  /// Ends a voice softly: cut off in the middle of a wave it would click.
  void FadeOut(std::unique_ptr<Voice> voice);
  /// Once a frame: drops the voices that have faded. A suspended device pauses only when there are none.
  void Update(bool suspended);

 private:
  struct FadingVoice {
    std::unique_ptr<Voice> voice;
    std::int64_t startNanos;
  };

  bool Connected() const;

  ALCdevice* const device_;
  ALCcontext* const context_;
  std::vector<FadingVoice> fading_;
};

}  // namespace engine
