#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "base/Array.h"
#include "framework/resources/sprites/Sprite.h"
#include "framework/runtime/geometry/Rect.h"

class InputStream;

/// What a sprite-animation file holds, shared by all animations that were made from it. tools/pack/SpriteFile.h
/// describes the format.
struct SebData {
  /// Throws EOFException or IllegalFileException when the file is damaged.
  static std::shared_ptr<const SebData> Read(std::span<const std::uint8_t> file);
  static std::shared_ptr<const SebData> Read(InputStream& stream);

  /// What a layer shows: a key sprite, one on its way from a key sprite to the next, or an empty one.
  Sprite At(int frame, int layer, bool mirrorU = false, bool mirrorV = false) const;

  int frames = 0;
  Array<std::vector<Sprite>> layers;  // key sprites by ascending frame
  Array<Rect> bounds;                 // one for each frame
  Rect bound;                         // of the whole animation
  Array<Rect> pixelBounds;            // one for each frame, or none
};
