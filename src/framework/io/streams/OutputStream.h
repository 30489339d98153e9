#pragma once

#include <cstdint>
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <utility>

#include "base/Array.h"

class WrappedSystemStream;

/// A sink for bytes, used by one thread at a time.
class OutputStream {
 public:
  virtual ~OutputStream() = default;

  virtual void Write(std::span<const std::uint8_t> data) = 0;
  void Write(std::span<const std::uint8_t> data, int offset, int length);
  /// The low 8 bits.
  void Write(int byte);
  virtual void Flush() {}
  virtual void Close() {}
  void Dispose() { Close(); }

  // From and to the streams of the standard library. What is wrapped must live longer.
  static std::unique_ptr<OutputStream> Wrap(std::streambuf& target);
  WrappedSystemStream GetWrappedStream();
};

/// Collects bytes in memory. They stay readable after Close.
class ByteArrayOutputStream : public OutputStream {
 public:
  ByteArrayOutputStream() = default;
  explicit ByteArrayOutputStream(int capacity) { data_.reserve(static_cast<std::size_t>(capacity)); }

  using OutputStream::Write;
  void Write(std::span<const std::uint8_t> data) override { data_.insert(data_.end(), data.begin(), data.end()); }

  std::int64_t Size() const { return static_cast<std::int64_t>(data_.size()); }
  const Bytes& Data() const { return data_; }
  Bytes ToByteArray() const& { return data_; }
  Bytes ToByteArray() && { return std::move(data_); }
  /// Read as UTF-8.
  std::string ToString() const;
  void Reset() { data_.clear(); }

 private:
  Bytes data_;
};
