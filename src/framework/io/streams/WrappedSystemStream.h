#pragma once

#include <streambuf>

#include "framework/io/streams/InputStream.h"
#include "framework/io/streams/OutputStream.h"

/// One of our streams as the buffer of a std::istream or std::ostream. It seeks where the input stream can, but never
/// from the end.
class WrappedSystemStream : public std::streambuf {
 public:
  explicit WrappedSystemStream(InputStream& input) : input_(&input) {}
  explicit WrappedSystemStream(OutputStream& output) : output_(&output) {}
  WrappedSystemStream(const WrappedSystemStream&) = delete;
  WrappedSystemStream& operator=(const WrappedSystemStream&) = delete;

 protected:
  int_type underflow() override;
  int_type overflow(int_type byte) override;
  int sync() override;
  pos_type seekoff(off_type offset, std::ios_base::seekdir origin, std::ios_base::openmode) override;
  pos_type seekpos(pos_type position, std::ios_base::openmode) override;

 private:
  InputStream* input_ = nullptr;
  OutputStream* output_ = nullptr;
  char next_ = 0;  // all that is ever read ahead
};
