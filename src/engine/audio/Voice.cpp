#include "engine/audio/Voice.h"

namespace engine {

Voice::Voice(std::unique_ptr<SampleReader> reader, double startSeconds, bool loop)
    : reader_(std::move(reader)),
      loop_(loop),
      samples_(static_cast<std::size_t>(reader_->Rate()) / BUFFERS_PER_SECOND * reader_->Channels()) {
  alGenSources(1, &source_);
  alGenBuffers(BUFFERS, buffers_.data());
  idle_.assign(buffers_.begin(), buffers_.end());
  reader_->Seek(static_cast<std::int64_t>(startSeconds * reader_->Rate()));
  Refill();
}

Voice::~Voice() {
  alDeleteSources(1, &source_);
  alDeleteBuffers(BUFFERS, buffers_.data());
}

void Voice::SetVolume(float volume) { alSourcef(source_, AL_GAIN, volume); }

void Voice::SetPitch(float pitch) { alSourcef(source_, AL_PITCH, pitch); }

void Voice::Start() { alSourcePlay(source_); }

void Voice::Refill() {
  ALint played = 0;
  alGetSourcei(source_, AL_BUFFERS_PROCESSED, &played);
  for (; played > 0; --played) alSourceUnqueueBuffers(source_, 1, &idle_.emplace_back());

  while (!ended_ && !idle_.empty()) {
    const std::size_t count = ReadSamples();
    ended_ = count < samples_.size();
    if (count == 0) return;
    const ALenum format = reader_->Channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16;
    const auto bytes = static_cast<ALsizei>(count * sizeof(std::int16_t));
    alBufferData(idle_.back(), format, samples_.data(), bytes, reader_->Rate());
    alSourceQueueBuffers(source_, 1, &idle_.back());
    idle_.pop_back();
  }
}

bool Voice::IsSounding() const {
  ALint state = AL_STOPPED;
  alGetSourcei(source_, AL_SOURCE_STATE, &state);
  return state == AL_PLAYING;
}

std::size_t Voice::ReadSamples() {
  std::size_t count = reader_->Read(samples_);
  while (loop_ && count < samples_.size()) {
    reader_->Seek(0);
    const std::size_t more = reader_->Read(std::span(samples_).subspan(count));
    if (more == 0) break;
    count += more;
  }
  return count;
}

}  // namespace engine
