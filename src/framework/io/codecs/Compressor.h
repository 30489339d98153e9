#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "base/Array.h"

/// Huffman coding, byte by byte. The form is shared with the service and older data, so equal input gives equal bytes:
/// an int32 bit count, then the bits, lowest of each byte first: the tree, then the codes. In the tree 0 and a subtree
/// is a branch, left before right; 1 and eight bits a leaf.
class Compressor {
 public:
  static Bytes Compress(std::span<const std::uint8_t> data);
  /// None when the codes are damaged. Throws when the tree is: EOFException, IllegalFileException.
  static std::optional<Bytes> Expand(std::span<const std::uint8_t> data);
};
