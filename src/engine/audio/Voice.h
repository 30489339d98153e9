#pragma once

#include <AL/al.h>

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/audio/SampleReader.h"

namespace engine {

/// Streams samples to the device through a queue of short buffers; loops are gapless.
class Voice {
 public:
  /// Before the start of the clip, at a negative time, there is silence.
  Voice(std::unique_ptr<SampleReader> reader, double startSeconds, bool loop);
  ~Voice();
  Voice(const Voice&) = delete;
  Voice& operator=(const Voice&) = delete;

  void SetVolume(float volume);
  void SetPitch(float pitch);
  void Start();
  /// Keeps the queue full. It lasts for two seconds.
  void Refill();
  bool IsSounding() const;
  /// Buffer underrun: the program stalled for longer than the queue lasts.
  bool IsStarved() const { return !ended_ && !IsSounding(); }

 private:
  static constexpr int BUFFERS = 8, BUFFERS_PER_SECOND = 4;

  std::size_t ReadSamples();

  const std::unique_ptr<SampleReader> reader_;
  const bool loop_;
  std::size_t silence_ = 0;  // samples before the first of the clip
  bool hasBegun_ = false;
  bool ended_ = false;  // all samples are queued
  std::vector<std::int16_t> samples_;
  ALuint source_ = 0;
  std::array<ALuint, BUFFERS> buffers_{};
  std::vector<ALuint> idle_;
};

}  // namespace engine
