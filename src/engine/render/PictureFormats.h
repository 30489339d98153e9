#pragma once

#include "engine/render/Pixmap.h"

// The decoders behind DecodePicture. Each returns an empty picture when the bytes are damaged or cut off.
namespace engine {

Pixmap DecodePng(std::span<const std::uint8_t> file);
Pixmap DecodeJpeg(std::span<const std::uint8_t> file);
Pixmap DecodeGif(std::span<const std::uint8_t> file);

/// Whether a header's size can be true for a file of that many bytes: asked before memory is taken for the pixels.
bool IsPossibleSize(std::int64_t width, std::int64_t height, std::size_t fileSize);

}  // namespace engine
