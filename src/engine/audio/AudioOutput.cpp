#define AL_ALEXT_PROTOTYPES
#include "engine/audio/AudioOutput.h"

#include <AL/alext.h>

#include <memory>
#include <string_view>

#include "engine/Player.h"
#include "engine/system/Console.h"

namespace engine {

namespace {

AudioOutput* current = nullptr;

std::unique_ptr<AudioOutput> Open() {
  // Where there is no device, OpenAL may offer one of this name that plays nothing.
  constexpr std::string_view NOTHING = "No Output";
  ALCdevice* const device = alcOpenDevice(nullptr);
  if (device && alcGetString(device, ALC_ALL_DEVICES_SPECIFIER) != NOTHING) {
    return std::make_unique<AudioOutput>(device);
  }
  if (device) alcCloseDevice(device);
  Console::Error("There is no sound device: the program stays silent.");
  return nullptr;
}

}  // namespace

AudioOutput* AudioOutput::Get() {
  if (!current && Player::Exists() && !Player::Get().Headless()) {
    static const std::unique_ptr<AudioOutput> ofProgram = Open();
  }
  return current && current->Connected() ? current : nullptr;
}

void AudioOutput::Suspend(bool suspended) {
  if (!current) return;
  suspended ? alcDevicePauseSOFT(current->device_) : alcDeviceResumeSOFT(current->device_);
}

AudioOutput::AudioOutput(ALCdevice* device, const ALCint* attributes)
    : device_(device), context_(alcCreateContext(device, attributes)) {
  alcMakeContextCurrent(context_);
  current = this;
}

AudioOutput::~AudioOutput() {
  current = nullptr;
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(context_);
  alcCloseDevice(device_);
}

bool AudioOutput::Connected() const {
  ALCint connected = ALC_FALSE;
  alcGetIntegerv(device_, ALC_CONNECTED, 1, &connected);
  return connected == ALC_TRUE;
}

}  // namespace engine
