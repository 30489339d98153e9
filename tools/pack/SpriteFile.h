#pragma once

#include <vector>

#include "base/Array.h"
#include "tools/pack/Animation.h"

namespace pack {

/// A sprite-animation file. All integers are big-endian:
///
///     uint8           0xFF: version 1
///     int16           layers
///     int16           frames
///     for each layer: int16 count of sprites, then the sprites by ascending frame:
///         int16 x 4   frame; image, or -1 for nothing; x and y of the upper left corner
///         uint8       blend: 0 none, 1 alpha, 2 add, 3 subtract
///         uint8 x 4   colour A, R, G, B: of images with a blend, and of shapes (-2 to -6)
///         int16 x 2   place in the image: of images, and of depth lines (-8)
///         int16 x 2   width, height
///         uint8       of images: 1 mirrored left to right, 2 top to bottom
///
/// Parts may follow: int32 length and bytes, which begin with a name. "RECT" has an int16 count and int16 x, y, width
/// and height for each frame: what a picture covers when that differs from its sprites.
///
/// A layer shows nothing before its first and after its last sprite. Between two sprites the earlier one glides to the
/// place of the later one. So what stands still has a sprite at its first and at its last frame. Older files, which are
/// only read, have no version byte and 20 bytes for each sprite.
Bytes MakeSpriteFile(const std::vector<Layer>& layers);

}  // namespace pack
