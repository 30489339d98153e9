/*
 * Listens to the audio output through an OpenAL loopback device, which renders samples on request,
 * and compares them with the decoded clip. The clock is frozen and moves only as far as sound is
 * rendered or a test says, so that position and time can be checked exactly. UpdateAudio has to be
 * called between renderings to keep the source going. The macro must stand before the header,
 * which declares the extension functions only then.
 */
#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <optional>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/Voice.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"

using engine::AudioClip;
using engine::AudioSource;

namespace {

// Samples are compared one by one, which needs the device and the clip to share this rate.
constexpr int RATE = 8'000;

/// A sound device whose output the test hears, at first a stream in an endless loop.
class VoiceTest : public testing::Test {
 protected:
  VoiceTest() {
    engine::Clock::Freeze(0);
    const auto clip = AudioClip::FromBytes(engine::Files::Read(TEST_DATA "/sounds/long.ogg").value());
    samples_.resize(std::lround(clip->Seconds() * RATE));
    clip->Open()->Read(samples_);
    source_->SetClip(clip);
    source_->SetLoop(true);
    source_->Play();
  }
  ~VoiceTest() override { engine::Clock::Release(); }

  /// The device goes away, and a new one comes later.
  void ChangeDevice(float secondsWithout) {
    // The output goes first, and one update runs without any, before the clock moves on and the
    // new device opens.
    output_.reset();
    engine::UpdateAudio();
    engine::Clock::Advance(std::llround(secondsWithout * 1'000'000'000.0));
    device_ = alcLoopbackOpenDeviceSOFT(nullptr);
    output_.emplace(device_, FORMAT);
    engine::UpdateAudio();
  }

  // Renders and moves the clock by the same span: 0.05 s are 400 samples and 50,000,000 ns.
  std::vector<float> Hear(float seconds) {
    std::vector<float> heard(std::lround(seconds * RATE));
    alcRenderSamplesSOFT(device_, heard.data(), static_cast<ALCsizei>(heard.size()));
    engine::Clock::Advance(std::llround(seconds * 1'000'000'000.0));
    return heard;
  }

  /// Hears so many frames of 50 ms and compares them with the clip from that moment on, but for its soft start.
  void ExpectToHear(float startSeconds, int frames) {
    // 16 samples, or 2 ms, in which the source may still be getting louder.
    constexpr std::size_t FADE_IN = RATE / 500;
    const std::size_t start = std::lround(startSeconds * RATE);
    std::size_t position = start;
    for (int frame = 0; frame < frames; ++frame) {
      for (const float heard : Hear(0.05f)) {
        // Wraps round at the clip's end, so a loop is expected to go on with sample 0. The
        // position is already one further when the soft start is checked.
        const std::int16_t expected = samples_[position++ % samples_.size()];
        if (position <= start + FADE_IN) continue;
        ASSERT_NEAR(heard * 32'768, expected, 2) << position << " " << frame;
      }
      engine::UpdateAudio();
    }
  }

 private:
  // Pairs of name and value, closed by 0. The limiter is off because it could change the levels
  // that are compared.
  static constexpr ALCint FORMAT[] = {ALC_FREQUENCY,
                                      RATE,
                                      ALC_FORMAT_CHANNELS_SOFT,
                                      ALC_MONO_SOFT,
                                      ALC_FORMAT_TYPE_SOFT,
                                      ALC_FLOAT_SOFT,
                                      ALC_OUTPUT_LIMITER_SOFT,
                                      ALC_FALSE,
                                      0};
  ALCdevice* device_ = alcLoopbackOpenDeviceSOFT(nullptr);
  std::optional<engine::AudioOutput> output_{std::in_place, device_, FORMAT};
  std::vector<std::int16_t> samples_;

 protected:
  // Declared after the output, so it is destroyed before it.
  const std::unique_ptr<AudioSource> source_ = AudioSource::Create();
};

}  // namespace

// 25 seconds, enough to pass the end of the clip more than once.
TEST_F(VoiceTest, LoopsWithoutAGap) { ExpectToHear(0, 500); }

TEST_F(VoiceTest, GoesOnInTimeAfterTheProgramStoodStill) {
  // No update comes during these 5 seconds, yet the sound must go on at 5 and not where it ran
  // dry.
  Hear(5);
  engine::UpdateAudio();
  ExpectToHear(5, 10);
}

TEST_F(VoiceTest, GoesOnInTimeOnAnotherDevice) {
  Hear(2);
  ChangeDevice(3);
  // 2 seconds heard and 3 without a device.
  ExpectToHear(5, 10);
}

TEST_F(VoiceTest, FadesWhenSuspendedAndGoesOnWhereItWas) {
  Hear(2);
  engine::SuspendAudio(true);
  // Leaves room for the fade; after it there must be pure silence.
  Hear(0.05f);
  EXPECT_THAT(Hear(1), testing::Each(0));
  engine::SuspendAudio(false);
  engine::UpdateAudio();
  ExpectToHear(2, 10);
}

TEST_F(VoiceTest, EndsWithItsLastSample) {
  source_->SetLoop(false);
  source_->SetPosition(10);
  ExpectToHear(10, 8);
  EXPECT_FALSE(source_->IsPlaying());
  Hear(0.05f);  // newer OpenALs let it fade
  EXPECT_THAT(Hear(0.1f), testing::Each(0));
}

TEST_F(VoiceTest, BeginsAfterTheSilenceThatWasAskedFor) {
  source_->SetPosition(-2.5f);
  // 50 frames of 0.05 s are the 2.5 seconds before the clip's start.
  for (int frame = 0; frame < 50; ++frame) {
    ASSERT_THAT(Hear(0.05f), testing::Each(0)) << frame;
    engine::UpdateAudio();
  }
  ExpectToHear(0, 10);
}

TEST_F(VoiceTest, StartsAndStopsWithoutAClick) {
  float last = Hear(0.05f).back(), steepest = 0;
  const auto listen = [&] {
    for (const float sample : Hear(0.05f))
      steepest = std::max(steepest, std::abs(sample - std::exchange(last, sample)));
  };
  listen();
  // The largest jump between neighbouring samples while the clip just plays; starts and stops may
  // exceed it by half.
  const float usual = steepest;
  for (int i = 0; i < 20; ++i) {
    source_->Stop();
    listen();
    // Begins at a different place each time, so that starts meet the wave at various heights.
    source_->SetPosition(static_cast<float>(i) * 0.0303f);
    source_->Play();
    listen();
  }
  EXPECT_LT(steepest, usual * 1.5f);
}
