/*
 * Supplies what InputStream builds on a subclass's block read, and the stream over bytes in
 * memory. The single-byte read asks for a block of one, and the default Skip repeats that.
 * ByteArrayInputStream keeps its position between 0 and the size of its data, on which the
 * unsigned subtractions rely.
 */
#include "framework/io/streams/InputStream.h"

#include <algorithm>
#include <cstring>

#include "framework/io/streams/Subspan.h"

int InputStream::Read(std::span<std::uint8_t> buffer, int offset, int length) {
  return Read(Subspan(buffer, offset, length));
}

int InputStream::Read() {
  std::uint8_t byte;
  // A byte comes back as 0 to 255, so 0xFF can't be mistaken for the end.
  return Read(std::span(&byte, 1)) == 1 ? byte : -1;
}

std::int64_t InputStream::Skip(std::int64_t count) {
  std::int64_t skipped = 0;
  while (skipped < count && Read() != -1) ++skipped;
  return skipped;
}

void InputStream::Reset() { throw IOException("this stream can't go back to a mark"); }

std::int64_t InputStream::Position() const { throw NotSupportedException("this stream has no position"); }

void InputStream::SetPosition(std::int64_t) { throw NotSupportedException("this stream has no position"); }

void InputStream::PushVersion(int version) {
  versionStack_.push_back(version);
  version_ = version;
}

void InputStream::PopVersion() {
  if (versionStack_.empty()) return;
  versionStack_.pop_back();
  // After pushes of 2 and 3, one pop gives 2 and the next 0. A number from SetVersion isn't on the
  // stack and is lost here.
  version_ = versionStack_.empty() ? 0 : versionStack_.back();
}

// The view is taken from owned_, which is declared before data_ and therefore already filled.
ByteArrayInputStream::ByteArrayInputStream(Bytes data, int offset, int length)
    : owned_(std::move(data)), data_(Subspan(owned_, offset, length)) {}

int ByteArrayInputStream::Read(std::span<std::uint8_t> buffer) {
  const std::size_t count = std::min(buffer.size(), data_.size() - position_);
  if (count == 0) return -1;
  std::memcpy(buffer.data(), data_.data() + position_, count);
  position_ += count;
  return static_cast<int>(count);
}

std::int64_t ByteArrayInputStream::Skip(std::int64_t count) {
  // A negative count skips nothing; this stream goes back only by Reset or SetPosition.
  const std::int64_t skipped = std::clamp<std::int64_t>(count, 0, Available());
  position_ += static_cast<std::size_t>(skipped);
  return skipped;
}

void ByteArrayInputStream::SetPosition(std::int64_t position) {
  // The end itself is a valid position, from which the next read gives -1.
  if (position < 0 || position > static_cast<std::int64_t>(data_.size())) {
    throw ArgumentOutOfRangeException("position " + std::to_string(position) + " of " + std::to_string(data_.size()));
  }
  position_ = static_cast<std::size_t>(position);
}
