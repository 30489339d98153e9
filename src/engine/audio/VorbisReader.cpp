/*
 * Decodes OGG Vorbis from shared bytes in memory. Check() walks through the pages and rejects a
 * damaged stream, which FromBytes() does before it opens a reader. The constructor then lets
 * libvorbisfile read through the callbacks below, which work on ogg_ and position_, and refuses
 * formats that can't be played. Read() and Seek() go through the same file_ and so share one place
 * in the stream.
 */
#include "engine/audio/VorbisReader.h"

#include <algorithm>
#include <cstdio>

#include "base/Finally.h"

namespace engine {

namespace {

// Two channels at most, as Voice has formats for mono and stereo only.
constexpr int MAX_CHANNELS = 2, MIN_RATE = 4000, MAX_RATE = 192'000;
constexpr std::int64_t MAX_FRAMES_OF_PACKET = 4096;

}  // namespace

void VorbisReader::Check(const Bytes& ogg) {
  ogg_sync_state pages;
  ogg_sync_init(&pages);
  const Finally clear([&] { ogg_sync_clear(&pages); });
  std::ranges::copy(ogg, ogg_sync_buffer(&pages, static_cast<long>(ogg.size())));
  ogg_sync_wrote(&pages, static_cast<long>(ogg.size()));

  std::int64_t packets = 0;
  bool last = false;
  ogg_page page;
  for (std::size_t position = 0, number = 0; position < ogg.size(); ++number) {
    const long length = ogg_sync_pageseek(&pages, &page);  // also compares the page's checksum
    // Zero means that the page is incomplete, a negative number that bytes had to be skipped to
    // find one. Either way no intact page begins here.
    if (length <= 0) throw IllegalFileException("damaged after " + std::to_string(position) + " bytes");
    const bool first = ogg_page_bos(&page) != 0;
    // Only page 0 may carry the mark of a beginning, nothing may follow the last page, and the
    // numbers must run 0, 1, 2: a lost page shows as a jump.
    if (last || first != (number == 0) || ogg_page_pageno(&page) != static_cast<long>(number)) {
      throw IllegalFileException("not a single stream without gaps");
    }
    last = ogg_page_eos(&page) != 0;
    packets += ogg_page_packets(&page);
    position += static_cast<std::size_t>(length);
  }
  // Empty input ends here too, so page is filled when its position is read below.
  if (!last) throw IllegalFileException("cut off after " + std::to_string(ogg.size()) + " bytes");
  // The last page states the length, by which Decode() reserves memory. Ten packets can hold
  // 40,960 frames at most.
  if (ogg_page_granulepos(&page) > packets * MAX_FRAMES_OF_PACKET) {
    throw IllegalFileException("longer than its data");
  }
}

VorbisReader::VorbisReader(std::shared_ptr<const Bytes> ogg) : ogg_(std::move(ogg)) {
  const ov_callbacks callbacks{ReadBytes, SeekByte, nullptr, TellByte};
  // file_ keeps this pointer for its callbacks, so the reader must stay where it is in memory.
  if (ov_open_callbacks(this, &file_, nullptr, 0, callbacks) != 0) throw IllegalFileException("not OGG Vorbis");
  frames_ = ov_pcm_total(&file_, -1);
  if (frames_ > 0 && Channels() <= MAX_CHANNELS && Rate() >= MIN_RATE && Rate() <= MAX_RATE) return;
  const std::string format = std::to_string(Channels()) + " channels of " + std::to_string(frames_) + " samples, " +
                             std::to_string(Rate()) + " a second";
  // The destructor doesn't run when a constructor throws. The message is built before, since
  // Channels() and Rate() read from file_.
  ov_clear(&file_);
  throw IllegalFileException("can't play " + format);
}

VorbisReader::~VorbisReader() { ov_clear(&file_); }

int VorbisReader::Rate() const { return static_cast<int>(file_.vi->rate); }

int VorbisReader::Channels() const { return file_.vi->channels; }

std::size_t VorbisReader::Read(std::span<std::int16_t> samples) {
  constexpr int LITTLE_ENDIAN_ORDER = 0, BYTES = sizeof(std::int16_t), SIGNED = 1;
  std::size_t count = 0;
  // ov_read may return far less than there is room for, so it is called until the target is full
  // or the stream ends.
  while (count < samples.size()) {
    int stream = 0;
    const auto room = static_cast<int>((samples.size() - count) * BYTES);
    const long read =
        ov_read(&file_, reinterpret_cast<char*>(&samples[count]), room, LITTLE_ENDIAN_ORDER, BYTES, SIGNED, &stream);
    if (read == OV_HOLE) continue;  // a corrupt packet is skipped
    // 0 is the end; other errors end the reading as well.
    if (read <= 0) break;
    count += static_cast<std::size_t>(read) / BYTES;
  }
  return count;
}

void VorbisReader::Seek(std::int64_t frame) { ov_pcm_seek(&file_, std::clamp<std::int64_t>(frame, 0, frames_)); }

std::size_t VorbisReader::ReadBytes(void* target, std::size_t size, std::size_t count, void* reader) {
  auto& self = *static_cast<VorbisReader*>(reader);
  // Can't wrap around, because SeekByte() keeps the position within the bytes.
  const std::size_t rest = self.ogg_->size() - static_cast<std::size_t>(self.position_);
  const std::size_t length = std::min(size * count, rest);
  std::copy_n(self.ogg_->begin() + self.position_, length, static_cast<std::uint8_t*>(target));
  self.position_ += static_cast<std::int64_t>(length);
  return length / size;
}

int VorbisReader::SeekByte(void* reader, ogg_int64_t offset, int origin) {
  auto& self = *static_cast<VorbisReader*>(reader);
  const std::int64_t size = self.ogg_->Length();
  const std::int64_t position = offset + (origin == SEEK_SET ? 0 : origin == SEEK_CUR ? self.position_ : size);
  // The size itself is allowed, for libvorbisfile seeks to the end to learn the length. A refused
  // seek leaves the position as it was.
  if (position < 0 || position > size) return -1;
  self.position_ = position;
  return 0;
}

long VorbisReader::TellByte(void* reader) { return static_cast<VorbisReader*>(reader)->position_; }

}  // namespace engine
