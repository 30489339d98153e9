// Both ways between our streams and those of the standard library.
#include "framework/io/streams/WrappedSystemStream.h"

#include <ios>

namespace {

// What the seeking and syncing calls of std::streambuf return on failure.
constexpr int FAILED = -1;

// Reads from a buffer that it doesn't own. Mark and Reset are built on seeking, so they work just
// where the source can seek.
class SystemInputStream : public InputStream {
 public:
  explicit SystemInputStream(std::streambuf& source) : source_(source) {}

  int Read(std::span<std::uint8_t> buffer) override {
    const std::streamsize count = source_.sgetn(reinterpret_cast<char*>(buffer.data()), std::ssize(buffer));
    // sgetn reports the end as 0 bytes, while callers of InputStream expect -1.
    return count < 1 ? -1 : static_cast<int>(count);
  }
  bool MarkSupported() const override { return CanSeek(); }
  // The limit can be ignored, since Reset seeks back and needs no stored bytes, however far
  // reading went.
  void Mark(int /*readlimit*/) override { mark_ = Position(); }
  void Reset() override { SetPosition(mark_); }
  // A source that can't seek answers even a move by 0 with the failure value.
  bool CanSeek() const override { return Position() != FAILED; }
  std::int64_t Position() const override { return source_.pubseekoff(0, std::ios::cur, std::ios::in); }
  void SetPosition(std::int64_t position) override {
    if (source_.pubseekpos(position, std::ios::in) == FAILED) throw IOException("the stream can't go there");
  }

 private:
  std::streambuf& source_;
  std::int64_t mark_ = 0;
};

class SystemOutputStream : public OutputStream {
 public:
  explicit SystemOutputStream(std::streambuf& target) : target_(target) {}

  void Write(std::span<const std::uint8_t> data) override {
    const std::streamsize count = target_.sputn(reinterpret_cast<const char*>(data.data()), std::ssize(data));
    // Part of the data may already have reached the target when this throws.
    if (count < std::ssize(data)) throw IOException("the stream takes no more");
  }
  void Flush() override {
    if (target_.pubsync() == FAILED) throw IOException("the stream can't be flushed");
  }
  // The target belongs to the caller, so it is flushed and stays open.
  void Close() override { Flush(); }

 private:
  std::streambuf& target_;
};

}  // namespace

std::unique_ptr<InputStream> InputStream::Wrap(std::streambuf& source) {
  return std::make_unique<SystemInputStream>(source);
}

std::unique_ptr<OutputStream> OutputStream::Wrap(std::streambuf& target) {
  return std::make_unique<SystemOutputStream>(target);
}

// Built directly in the caller's object, which is why the deleted copy constructor is no obstacle.
// The result points to this stream and must not outlive it.
WrappedSystemStream InputStream::GetWrappedStream() { return WrappedSystemStream(*this); }

WrappedSystemStream OutputStream::GetWrappedStream() { return WrappedSystemStream(*this); }

// Fetches a single byte, so the input is never more than one byte ahead of the reader. The int is
// returned instead of next_: where char is signed, byte 255 would otherwise look like eof.
WrappedSystemStream::int_type WrappedSystemStream::underflow() {
  const int byte = input_ ? input_->Read() : -1;
  if (byte == -1) return traits_type::eof();
  next_ = static_cast<char>(byte);
  setg(&next_, &next_, &next_ + 1);
  return byte;
}

// No put area is ever set up, so characters arrive here one at a time and go straight to the
// output. An eof argument means that there is nothing to write, and not_eof keeps the answer from
// looking like a failure.
WrappedSystemStream::int_type WrappedSystemStream::overflow(int_type byte) {
  if (!output_) return traits_type::eof();
  if (byte != traits_type::eof()) output_->Write(byte);
  return traits_type::not_eof(byte);
}

int WrappedSystemStream::sync() {
  if (output_) output_->Flush();
  return 0;
}

WrappedSystemStream::pos_type WrappedSystemStream::seekoff(off_type offset, std::ios::seekdir origin,
                                                           std::ios::openmode) {
  if (!input_ || !input_->CanSeek() || origin == std::ios::end) return FAILED;
  // Takes off the byte that was fetched but not consumed. After a peek at position 5 the input
  // stands at 6 with one byte unread, so the reader is at 5, and a move by 2 goes to 7.
  const std::int64_t current = input_->Position() - (egptr() - gptr());
  input_->SetPosition(origin == std::ios::cur ? current + offset : offset);
  // Drops the fetched byte, which belongs to the old position; the next read calls underflow
  // again.
  setg(nullptr, nullptr, nullptr);
  return input_->Position();
}

WrappedSystemStream::pos_type WrappedSystemStream::seekpos(pos_type position, std::ios::openmode mode) {
  return seekoff(position, std::ios::beg, mode);
}
