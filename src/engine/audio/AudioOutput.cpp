#define AL_ALEXT_PROTOTYPES
#include "engine/audio/AudioOutput.h"

#include <AL/alext.h>
#include <alsa/asoundlib.h>

#include <cstdlib>
#include <memory>
#include <string_view>

#include "engine/Player.h"
#include "engine/system/Clock.h"
#include "engine/system/Console.h"

namespace engine {

namespace {

AudioOutput* current = nullptr;

void SwallowMessage(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/, const char* /*format*/,
                    ...) {}

/// Null when there is no device.
std::unique_ptr<AudioOutput> Open() {
  // Without a sound server OpenAL turns to ALSA. Both complain at every search, and ALSA looks for a server only when
  // it reads its configuration.
  setenv("ALSOFT_LOGLEVEL", "0", 0);
  snd_lib_error_set_handler(SwallowMessage);
  snd_config_update_free_global();
  // Where there is no device, OpenAL may offer one of this name that plays nothing.
  constexpr std::string_view NOTHING = "No Output";
  // For headphones it would filter the music, as if it came from places around the player.
  constexpr ALCint UNFILTERED[] = {ALC_HRTF_SOFT, ALC_FALSE, 0};
  ALCdevice* const device = alcOpenDevice(nullptr);
  if (device && alcGetString(device, ALC_ALL_DEVICES_SPECIFIER) != NOTHING) {
    return std::make_unique<AudioOutput>(device, UNFILTERED);
  }
  if (device) alcCloseDevice(device);
  return nullptr;
}

}  // namespace

AudioOutput* AudioOutput::Get() { return current && current->Connected() ? current : nullptr; }

void AudioOutput::Renew() {
  constexpr std::int64_t PAUSE_NANOS = 3'000'000'000;
  static std::unique_ptr<AudioOutput> ofProgram;
  static std::int64_t nextSearch = 0;
  const std::int64_t now = Clock::SteadyNanos();
  if (!Player::Exists() || Player::Get().Headless() || now < nextSearch) return;
  const bool isNew = nextSearch == 0 || ofProgram;
  nextSearch = now + PAUSE_NANOS;
  ofProgram.reset();
  ofProgram = Open();
  if (isNew && !ofProgram) Console::Error("There is no sound device: the program is silent until one is found.");
}

AudioOutput::AudioOutput(ALCdevice* device, const ALCint* attributes)
    : device_(device), context_(alcCreateContext(device, attributes)) {
  alcMakeContextCurrent(context_);
  current = this;
}

AudioOutput::~AudioOutput() {
  fading_.clear();
  current = nullptr;
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(context_);
  alcCloseDevice(device_);
}

void AudioOutput::FadeOut(std::unique_ptr<Voice> voice) {
  if (!voice->IsSounding()) return;
  voice->SetVolume(0);
  fading_.push_back({std::move(voice), Clock::SteadyNanos()});
}

void AudioOutput::Update(bool suspended) {
  constexpr std::int64_t FADE_NANOS = 100'000'000;  // the device needs a few periods to follow a change of volume
  const std::int64_t now = Clock::SteadyNanos();
  std::erase_if(fading_, [&](const FadingVoice& fading) { return now - fading.startNanos > FADE_NANOS; });
  fading_.empty() && suspended ? alcDevicePauseSOFT(device_) : alcDeviceResumeSOFT(device_);
}

bool AudioOutput::Connected() const {
  ALCint connected = ALC_FALSE;
  alcGetIntegerv(device_, ALC_CONNECTED, 1, &connected);
  return connected == ALC_TRUE;
}

}  // namespace engine
