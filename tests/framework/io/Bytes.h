#pragma once

#include <sstream>
#include <string>

#include "base/Array.h"

/// Bytes as a test writes them down: "00 01 AB".
inline Bytes Hex(const std::string& text) {
  std::istringstream digits(text);
  Bytes bytes;
  for (int byte; digits >> std::hex >> byte;) bytes.push_back(static_cast<std::uint8_t>(byte));
  return bytes;
}

inline Bytes TextBytes(std::string_view text) { return Bytes(text.begin(), text.end()); }
