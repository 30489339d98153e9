#pragma once

#include "base/Ref.h"
#include "framework/resources/sound/SoundBase.h"

/// A sound from an OGG Vorbis file of the packaged data.
class SoundOGG : public SoundBase {
 public:
  using SoundBase::SoundBase;
  ~SoundOGG() override = default;
  /// An effect that plays once. Without data when there is no such file.
  static Ref<SoundOGG> Load(const std::string& file);

  void Play(int volume, bool mute) override;
  void SetVolume(int volume, bool mute) override;
  void Stop() override;
  void Dispose() override;

 private:
  void Start(int volume, bool mute);
  float TakeStartTime();
};
