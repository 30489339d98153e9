/*
 * Passes an int on as its low eight bits, in a span of one byte: 0x1FF goes out as 0xFF.
 */
#include "framework/io/OutputStream.h"

void OutputStream::Write(int byte) {
  const auto low = static_cast<std::uint8_t>(byte);
  Write(std::span(&low, 1));
}
