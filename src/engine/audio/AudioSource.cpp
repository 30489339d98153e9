/*
 * Moves each playing source along by the clock and keeps an audible voice near that position where
 * possible. Playing sources are listed in the one Stage; UpdateAudio() advances them by the time
 * since its last call and drops those that have ended. Voices come and go with the device and with
 * suspension, while the position stays in the source, so playback goes on without sound. Whatever
 * changes the position or the list's timing calls UpdateAudio() first, so that time already past
 * counts under the old state.
 */
#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/Voice.h"
#include "engine/system/Clock.h"

namespace engine {

namespace {

/// Clamps, NaN included.
float Limited(float value, float least, float most) { return std::max(least, std::min(value, most)); }

/// The playback position follows the clock; the audible voice is kept in step with it.
class ClipSource final : public AudioSource {
 public:
  // The stage holds plain pointers, so a source has to leave its list before it dies.
  ~ClipSource() override { Stop(); }

  void SetClip(std::shared_ptr<AudioClip> clip) override;
  void Play() override;
  void Stop() override;
  bool IsPlaying() const override;

  void SetLoop(bool loop) override;
  void SetVolume(float volume) override;
  void SetPitch(float pitch) override;
  float Position() const override;
  void SetPosition(float seconds) override;

  /// False when the end is reached.
  bool Advance(double seconds);
  void EndVoice();

 private:
  void Follow();
  void StartVoice();
  void Rest();

  std::shared_ptr<AudioClip> clip_;
  bool loop_ = false;
  float volume_ = 1, pitch_ = 1;
  double position_ = 0;
  std::unique_ptr<Voice> voice_;
};

struct Stage {
  std::vector<ClipSource*> playing;  // the oldest first
  std::int64_t nanos = Clock::SteadyNanos();
  bool suspended = false;
};

/// Never destroyed, for sources may live until the very end of the program.
Stage& TheStage() {
  static Stage& stage = *new Stage;
  return stage;
}

void ClipSource::SetClip(std::shared_ptr<AudioClip> clip) {
  Stop();
  clip_ = std::move(clip);
}

void ClipSource::Play() {
  // Otherwise the new source would be charged with the time since the last update.
  UpdateAudio();
  if (IsPlaying()) Stop();
  if (!clip_) return;
  std::vector<ClipSource*>& playing = TheStage().playing;
  // Among equals min_element takes the first, which is the oldest: of the volumes 1, 0.5 and 0.5
  // the second is stopped.
  if (playing.size() == MAX_PLAYING) {
    (*std::ranges::min_element(playing, {}, [](const ClipSource* source) { return source->volume_; }))->Stop();
  }
  playing.push_back(this);
  StartVoice();
}

void ClipSource::Stop() {
  std::erase(TheStage().playing, this);
  Rest();
}

bool ClipSource::IsPlaying() const {
  const std::vector<ClipSource*>& playing = TheStage().playing;
  return std::ranges::find(playing, this) != playing.end();
}

void ClipSource::SetLoop(bool loop) {
  // A voice can't change its loop flag, and may have queued the end already, so a new one takes
  // over at the current position.
  if (std::exchange(loop_, loop) != loop && IsPlaying()) StartVoice();
}

void ClipSource::SetVolume(float volume) {
  volume_ = Limited(volume, 0, 1);
  if (voice_) voice_->SetVolume(volume_);
}

void ClipSource::SetPitch(float pitch) {
  pitch_ = Limited(pitch, 0.01f, 100);
  if (voice_) voice_->SetPitch(pitch_);
}

// The clock may run past the end while the device is still sounding, hence the limit.
float ClipSource::Position() const { return clip_ ? std::min(static_cast<float>(position_), clip_->Seconds()) : 0; }

void ClipSource::SetPosition(float seconds) {
  constexpr float LONGEST_SILENCE = 3600;
  UpdateAudio();
  position_ = clip_ && !std::isnan(seconds) ? Limited(seconds, -LONGEST_SILENCE, clip_->Seconds()) : 0;
  if (IsPlaying()) StartVoice();
}

bool ClipSource::Advance(double seconds) {
  position_ += seconds * pitch_;
  // In a loop of 3 seconds, 2.9 plus 0.2 gives 0.1.
  if (loop_) position_ = std::fmod(position_, clip_->Seconds());
  const bool heard = voice_ && voice_->IsSounding();  // output latency
  if (position_ >= clip_->Seconds() && !heard) {
    // Not Stop(): UpdateAudio() is walking the list just now and removes the source itself when
    // this returns false.
    Rest();
    return false;
  }
  Follow();
  return true;
}

void ClipSource::Follow() {
  // A voice is missing after a suspension or a change of device, and a starved one lags behind the
  // clock. Both cases begin anew at position_.
  if (voice_ && !voice_->IsStarved()) {
    voice_->Refill();
  } else {
    StartVoice();
  }
}

void ClipSource::StartVoice() {
  EndVoice();
  // The source still counts as playing; Follow() tries again at the next update.
  if (TheStage().suspended || !AudioOutput::Get()) return;
  voice_ = std::make_unique<Voice>(clip_->Open(), position_, loop_);
  voice_->SetVolume(volume_);
  voice_->SetPitch(pitch_);
  voice_->Start();
}

void ClipSource::EndVoice() {
  AudioOutput* const output = voice_ ? AudioOutput::Get() : nullptr;
  if (output) output->FadeOut(std::move(voice_));
  // Without a device there is nothing to fade on, so the voice ends at once. After FadeOut() the
  // pointer is already null.
  voice_.reset();
}

void ClipSource::Rest() {
  EndVoice();
  position_ = 0;
}

}  // namespace

std::unique_ptr<AudioSource> AudioSource::Create() { return std::make_unique<ClipSource>(); }

void UpdateAudio() {
  Stage& stage = TheStage();
  const std::int64_t now = Clock::SteadyNanos();
  const double seconds = static_cast<double>(now - std::exchange(stage.nanos, now)) / 1'000'000'000;
  if (AudioOutput* const output = AudioOutput::Get()) output->Update(stage.suspended);
  if (stage.suspended) return;
  // Renew() demands that all voices have ended, and a search is worthwhile only while something
  // plays.
  if (!stage.playing.empty() && !AudioOutput::Get()) {
    for (ClipSource* const source : stage.playing) source->EndVoice();  // before its device
    AudioOutput::Renew();
  }
  // A new headless run sets the clock back.
  std::erase_if(stage.playing, [&](ClipSource* source) { return !source->Advance(std::max(seconds, 0.0)); });
}

void SuspendAudio(bool suspended) {
  Stage& stage = TheStage();
  if (stage.suspended == suspended) return;
  // Before the flag changes: on suspending, the time up to now still counts; on resuming, the
  // clock is moved on while still suspended, so a pause of 10 seconds advances nothing.
  UpdateAudio();
  stage.suspended = suspended;
  if (!suspended) return;  // the next update starts them again
  for (ClipSource* const source : stage.playing) source->EndVoice();
}

}  // namespace engine
