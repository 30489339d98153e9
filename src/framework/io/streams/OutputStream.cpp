/*
 * Funnels the convenience forms of Write into the one virtual overload that subclasses implement;
 * the int form keeps the low byte, so 300 goes out as 44.
 */
#include "framework/io/streams/OutputStream.h"

#include "framework/io/streams/Subspan.h"
#include "framework/runtime/text/JString.h"

void OutputStream::Write(std::span<const std::uint8_t> data, int offset, int length) {
  Write(Subspan(data, offset, length));
}

void OutputStream::Write(int byte) {
  const auto low = static_cast<std::uint8_t>(byte);
  Write(std::span(&low, 1));
}

std::string ByteArrayOutputStream::ToString() const { return JString::New(data_, 0, data_.Length()); }
