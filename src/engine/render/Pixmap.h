#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "base/Array.h"

namespace engine {

/// A picture in memory: bytes R, G, B, A with straight alpha, lowest row first. Can be made on any thread.
struct Pixmap {
  Pixmap() = default;
  Pixmap(int width, int height);

  int width = 0, height = 0;
  std::vector<std::uint8_t> rgba;
};

/// Empty (0 x 0) when the bytes are no whole PNG, JPEG or GIF picture, or one too large for a texture.
Pixmap DecodePicture(std::span<const std::uint8_t> picture);
Bytes EncodePng(const Pixmap& picture);

}  // namespace engine
