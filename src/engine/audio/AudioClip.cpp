/*
 * Builds clips from OGG bytes or a computed tone, and decides by length whether the samples are
 * decoded once or anew by each reader. Load() fetches the bytes and FromBytes() checks them before
 * decoding. A clip's data never changes and is shared with its readers; each reader has its own
 * position, so many sources can play one clip, and a reader may outlive it.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/audio/Audio.h"
#include "engine/audio/VorbisReader.h"
#include "engine/system/PackagedData.h"

namespace engine {

namespace {

/// Longer clips are decoded while they play.
constexpr int MAX_DECODED_SECONDS = 2;

// The channels take turns in values, so its size is frames times channels.
struct Samples {
  int rate, channels;
  std::vector<std::int16_t> values;
};

class MemoryReader : public SampleReader {
 public:
  explicit MemoryReader(std::shared_ptr<const Samples> samples) : samples_(std::move(samples)) {}

  int Rate() const override { return samples_->rate; }
  int Channels() const override { return samples_->channels; }

  std::size_t Read(std::span<std::int16_t> target) override {
    const auto rest = std::span(samples_->values).subspan(position_);
    const std::size_t count = std::min(target.size(), rest.size());
    std::ranges::copy(rest.first(count), target.begin());
    position_ += count;
    return count;
  }

  void Seek(std::int64_t frame) override {
    // Counts values, not frames: frame 100 of a stereo clip is index 200. The limit to the size
    // keeps the subspan in Read() valid.
    const auto position = static_cast<std::size_t>(std::max<std::int64_t>(frame, 0)) * samples_->channels;
    position_ = std::min(position, samples_->values.size());
  }

 private:
  const std::shared_ptr<const Samples> samples_;
  std::size_t position_ = 0;
};

class DecodedClip : public AudioClip {
 public:
  explicit DecodedClip(Samples samples) : samples_(std::make_shared<const Samples>(std::move(samples))) {}
  float Seconds() const override {
    // 44,100 values in stereo at a rate of 44,100 last half a second.
    return static_cast<float>(samples_->values.size()) / samples_->channels / samples_->rate;
  }
  std::unique_ptr<SampleReader> Open() const override { return std::make_unique<MemoryReader>(samples_); }

 private:
  const std::shared_ptr<const Samples> samples_;
};

class PackedClip : public AudioClip {
 public:
  PackedClip(std::shared_ptr<const Bytes> ogg, float seconds) : ogg_(std::move(ogg)), seconds_(seconds) {}
  float Seconds() const override { return seconds_; }
  std::unique_ptr<SampleReader> Open() const override { return std::make_unique<VorbisReader>(ogg_); }

 private:
  const std::shared_ptr<const Bytes> ogg_;
  const float seconds_;
};

Samples Decode(VorbisReader& reader) {
  Samples samples{reader.Rate(), reader.Channels(), {}};
  // Makes room for the announced length, then shrinks to what was really read.
  samples.values.resize(static_cast<std::size_t>(reader.Frames()) * samples.channels);
  samples.values.resize(reader.Read(samples.values));
  // A clip of length 0 would turn the position of a looping source into NaN, as it is taken modulo
  // the length.
  if (samples.values.empty()) throw IllegalFileException("nothing could be decoded");
  return samples;
}

}  // namespace

std::shared_ptr<AudioClip> AudioClip::Load(const std::string& name) {
  std::optional<Bytes> ogg = PackagedData::Load(name);
  if (!ogg) return nullptr;
  try {
    return FromBytes(std::move(*ogg));
  } catch (const IllegalFileException& e) {
    // FromBytes() doesn't know the name, so it is added here.
    throw IllegalFileException("sound " + name + ": " + e.Message());
  }
}

std::shared_ptr<AudioClip> AudioClip::FromBytes(Bytes bytes) {
  // Has to come before the bytes are moved away, and before Decode() reserves memory by the length
  // they claim.
  VorbisReader::Check(bytes);
  const auto ogg = std::make_shared<const Bytes>(std::move(bytes));
  VorbisReader reader(ogg);
  const float seconds = static_cast<float>(reader.Frames()) / reader.Rate();
  if (seconds > MAX_DECODED_SECONDS) return std::make_shared<PackedClip>(ogg, seconds);
  return std::make_shared<DecodedClip>(Decode(reader));
}

std::shared_ptr<AudioClip> AudioClip::Tone(float hertz, float seconds) {
  constexpr int RATE = 44'100, FADE = RATE / 200;  // without fading its ends would click
  constexpr float LOUDNESS = 0.5f * 32'767;
  // At least one sample, so that the length is never 0.
  Samples samples{RATE, 1, std::vector<std::int16_t>(std::max(static_cast<int>(seconds * RATE), 1))};
  const int count = static_cast<int>(samples.values.size());
  for (int i = 0; i < count; ++i) {
    // FADE is 220 samples, or 5 ms: sample 0 is silent, sample 110 has half the loudness, sample
    // 220 all of it. The end mirrors this if the tone is long enough.
    const float fade = std::min({i, count - i, FADE}) / static_cast<float>(FADE);
    const double turns = static_cast<double>(i) * hertz / RATE;
    samples.values[i] = static_cast<std::int16_t>(fade * LOUDNESS * std::sin(2 * std::numbers::pi * turns));
  }
  return std::make_shared<DecodedClip>(std::move(samples));
}

}  // namespace engine
