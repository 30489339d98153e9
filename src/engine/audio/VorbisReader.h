#pragma once

#include <vorbis/vorbisfile.h>

#include <memory>

#include "base/Array.h"
#include "engine/audio/SampleReader.h"

namespace engine {

/// Decodes an OGG Vorbis file in memory incrementally.
class VorbisReader final : public SampleReader {
 public:
  /// Finds damage anywhere in the file, much faster than decoding would: IllegalFileException.
  static void Check(const Bytes& ogg);

  explicit VorbisReader(std::shared_ptr<const Bytes> ogg);
  ~VorbisReader() override;
  VorbisReader(const VorbisReader&) = delete;
  VorbisReader& operator=(const VorbisReader&) = delete;

  std::int64_t Frames() const { return frames_; }
  int Rate() const override;
  int Channels() const override;
  std::size_t Read(std::span<std::int16_t> samples) override;
  void Seek(std::int64_t frame) override;

 private:
  static std::size_t ReadBytes(void* target, std::size_t size, std::size_t count, void* reader);
  static int SeekByte(void* reader, ogg_int64_t offset, int origin);
  static long TellByte(void* reader);

  const std::shared_ptr<const Bytes> ogg_;
  std::int64_t position_ = 0;  // of the next byte
  OggVorbis_File file_{};
  std::int64_t frames_ = 0;
};

}  // namespace engine
