#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

namespace engine {

/// The samples of a clip in their order: 16 bits, the channels in turn.
class SampleReader {
 public:
  virtual ~SampleReader() = default;
  virtual int Rate() const = 0;
  virtual int Channels() const = 0;
  /// The number of samples read: less than there is room for only at the end.
  virtual std::size_t Read(std::span<std::int16_t> samples) = 0;
  /// The next samples are those of this moment, counted in samples of one channel.
  virtual void Seek(std::int64_t frame) = 0;
};

}  // namespace engine
