#pragma once

#include <cstdint>
#include <iosfwd>
#include <memory>
#include <span>
#include <vector>

#include "base/Array.h"

class WrappedSystemStream;

/// A source of bytes, used by one thread at a time. A subclass gives the block read; the rest builds on it.
class InputStream {
 public:
  virtual ~InputStream() = default;

  /// Fills the front of `buffer` and returns the count, which may be short; -1 when nothing is left or asked for.
  virtual int Read(std::span<std::uint8_t> buffer) = 0;
  int Read(std::span<std::uint8_t> buffer, int offset, int length);
  /// The next byte, -1 at the end.
  int Read();

  /// Bytes left as far as known without reading; 0 when it isn't known.
  virtual int Available() { return 0; }
  /// The count that was really skipped.
  virtual std::int64_t Skip(std::int64_t count);
  virtual void Close() {}
  virtual void Dispose() { Close(); }

  virtual bool MarkSupported() const { return false; }
  virtual void Mark(int /*readlimit*/) {}
  /// Back to the mark. Throws IOException when it isn't supported.
  virtual void Reset();

  virtual bool CanSeek() const { return false; }
  virtual std::int64_t Position() const;
  virtual void SetPosition(std::int64_t position);

  /// The format version of what is being read: 0 until a reader pushes one.
  int Version() const { return version_; }
  void SetVersion(int version) { version_ = version; }
  void PushVersion(int version);
  /// Nothing when none was pushed.
  void PopVersion();

  // From and to the streams of the standard library. What is wrapped must live longer.
  static std::unique_ptr<InputStream> Wrap(std::streambuf& source);
  WrappedSystemStream GetWrappedStream();

 private:
  int version_ = 0;
  std::vector<int> versionStack_;
};

/// Reads bytes in memory: its own, or somebody else's that live longer.
class ByteArrayInputStream : public InputStream {
 public:
  explicit ByteArrayInputStream(Bytes data) : owned_(std::move(data)), data_(owned_) {}
  ByteArrayInputStream(Bytes data, int offset, int length);
  /// Reads `data` in place.
  explicit ByteArrayInputStream(std::span<const std::uint8_t> data) : data_(data) {}
  // A copy would read the bytes of the original.
  ByteArrayInputStream(const ByteArrayInputStream&) = delete;
  ByteArrayInputStream& operator=(const ByteArrayInputStream&) = delete;

  using InputStream::Read;
  int Read(std::span<std::uint8_t> buffer) override;
  int Available() override { return static_cast<int>(data_.size() - position_); }
  std::int64_t Skip(std::int64_t count) override;
  bool MarkSupported() const override { return true; }
  void Mark(int /*readlimit*/) override { mark_ = position_; }
  void Reset() override { position_ = mark_; }
  bool CanSeek() const override { return true; }
  std::int64_t Position() const override { return static_cast<std::int64_t>(position_); }
  void SetPosition(std::int64_t position) override;
  /// What hasn't been read yet, in place.
  std::span<const std::uint8_t> Rest() const { return data_.subspan(position_); }

 private:
  Bytes owned_;
  std::span<const std::uint8_t> data_;
  std::size_t position_ = 0, mark_ = 0;
};
