/*
 * Builds a sprite-animation file in memory: a 0xFF byte, the layer and frame counts, then each
 * layer's sprite count and sprites, and last the chunks, unchanged.
 */
#pragma once

#include <vector>

#include "framework/io/streams/StreamUtil.h"
#include "framework/resources/sprites/Sprite.h"

/// A sprite-animation file with everything that one can hold.
inline Bytes SpriteBytes(int frames, const std::vector<std::vector<Sprite>>& layers, const Bytes& chunks = {}) {
  using StreamUtil::WriteShort;
  ByteArrayOutputStream file;
  StreamUtil::WriteByte(file, 0xFF);
  WriteShort(file, static_cast<int>(layers.size()));
  WriteShort(file, frames);
  for (const std::vector<Sprite>& layer : layers) {
    WriteShort(file, static_cast<int>(layer.size()));
    for (const Sprite& sprite : layer) {
      const bool isImage = sprite.TexId >= 0;
      for (const int value : {sprite.FrameNo, sprite.TexId, sprite.X, sprite.Y}) WriteShort(file, value);
      StreamUtil::WriteByte(file, sprite.Blend);
      // Which fields follow depends on the sprite, so a reader must make the same choices to stay
      // in step: an image has a colour only when its blend isn't 0, a shape whatever its blend.
      if (isImage ? sprite.Blend != 0 : sprite.IsShape()) StreamUtil::WriteInt(file, sprite.Color);
      if (isImage || sprite.TexId == Sprite::TEXID_HIDELINE) WriteShort(file, sprite.U), WriteShort(file, sprite.V);
      WriteShort(file, sprite.W);
      WriteShort(file, sprite.H);
      if (isImage) StreamUtil::WriteByte(file, (sprite.ReverseU ? 1 : 0) | (sprite.ReverseV ? 2 : 0));
    }
  }
  file.Write(chunks);
  return file.Data();
}
