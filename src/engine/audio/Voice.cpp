/*
 * Feeds an OpenAL source from a reader through a queue of eight buffers of a quarter second each.
 * The constructor fills the queue, Start() plays it, and Refill() must then be called often enough
 * to reuse the played buffers before the queue runs dry. When ReadSamples() can't fill a buffer,
 * the clip has ended and nothing more is queued.
 */
#include "engine/audio/Voice.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

/// Within 2 ms. What begins in the middle of a wave would click.
void FadeIn(std::span<std::int16_t> samples, int rate, int channels) {
  // At 44,100 Hz these are 88 frames, scaled by 0/88, 1/88 and so on. Dividing i by the channels
  // gives both sides of a frame the same factor.
  const int frames = rate / 500, count = std::min(frames * channels, static_cast<int>(samples.size()));
  for (int i = 0; i < count; ++i) samples[i] = static_cast<std::int16_t>(samples[i] * (i / channels) / frames);
}

}  // namespace

Voice::Voice(std::unique_ptr<SampleReader> reader, double startSeconds, bool loop)
    : reader_(std::move(reader)),
      loop_(loop),
      samples_(static_cast<std::size_t>(reader_->Rate()) / BUFFERS_PER_SECOND * reader_->Channels()) {
  alGenSources(1, &source_);
  alGenBuffers(BUFFERS, buffers_.data());
  idle_.assign(buffers_.begin(), buffers_.end());
  // A start of -0.5 at 44,100 Hz gives -22,050: the reader begins at 0 after that many silent
  // frames.
  const auto start = static_cast<std::int64_t>(startSeconds * reader_->Rate());
  reader_->Seek(std::max<std::int64_t>(start, 0));
  silence_ = static_cast<std::size_t>(std::max<std::int64_t>(-start, 0)) * reader_->Channels();
  Refill();
}

Voice::~Voice() {
  // The source goes first, as OpenAL refuses to delete buffers that are still queued.
  alDeleteSources(1, &source_);
  alDeleteBuffers(BUFFERS, buffers_.data());
}

void Voice::SetVolume(float volume) { alSourcef(source_, AL_GAIN, volume); }

void Voice::SetPitch(float pitch) { alSourcef(source_, AL_PITCH, pitch); }

void Voice::Start() { alSourcePlay(source_); }

void Voice::Refill() {
  ALint played = 0;
  alGetSourcei(source_, AL_BUFFERS_PROCESSED, &played);
  // The new element is the place into which OpenAL writes the buffer's name.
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
  std::size_t count = std::min(silence_, samples_.size());
  std::fill_n(samples_.begin(), count, 0);
  silence_ -= count;
  if (count == samples_.size()) return count;

  const std::span rest = std::span(samples_).subspan(count);
  count += reader_->Read(rest);
  // Only the first samples of the clip are faded, never the seam of a loop.
  if (!std::exchange(hasBegun_, true)) FadeIn(rest, reader_->Rate(), reader_->Channels());
  // A short clip may go round several times: one of 0.1 seconds needs three passes for a buffer.
  while (loop_ && count < samples_.size()) {
    reader_->Seek(0);
    const std::size_t more = reader_->Read(std::span(samples_).subspan(count));
    // A reader that gives nothing even from the start would keep this loop running forever.
    if (more == 0) break;
    count += more;
  }
  return count;
}

}  // namespace engine
