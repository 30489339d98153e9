/*
 * Reads an animation file into SebData and works out the sprites between its keys. The reading
 * functions share one stream, so each must take exactly the bytes of its part or all that follows
 * is misread. Read takes the header and the layers, has Measure compute the bounds through At, and
 * only then reads the chunks, because pixel bounds start as a copy of those.
 */
#include "framework/resources/sprites/SebData.h"

#include <algorithm>

#include "framework/io/streams/StreamUtil.h"
#include "framework/resources/sprites/SpriteBounds.h"

namespace {

using StreamUtil::ReadShort;

int ReadCount(InputStream& stream, const char* what) {
  const int count = ReadShort(stream);
  if (count < 0) throw IllegalFileException(std::string("sprite animation: ") + std::to_string(count) + " " + what);
  return count;
}

int ReadColor(InputStream& stream) { return StreamUtil::ReadInt(stream); }

/// Shapes keep blend and colour in the two values that mirror a texture.
void ReadOldMirroring(InputStream& stream, Sprite& sprite) {
  const int u = ReadShort(stream) & 0xFFFF, v = ReadShort(stream) & 0xFFFF;
  if (sprite.TexId >= 0) {
    sprite.ReverseU = u != 0;
    sprite.ReverseV = v != 0;
    return;
  }
  // For a shape with u 0x20FF and v 0x8040 the mode is 0x20, alpha blending, and the colour
  // becomes 0x80FF8040.
  const int mode = u >> 8;
  sprite.Blend = mode == 0x20   ? Sprite::BLEND_ALPHA
                 : mode == 0x40 ? Sprite::BLEND_ADD
                 : mode == 0x80 ? Sprite::BLEND_SUB
                                : 0;
  const unsigned alpha = sprite.Blend == Sprite::BLEND_NONE ? 0xFF : 0x80;
  sprite.Color = static_cast<int>(alpha << 24 | (u & 0xFFu) << 16 | static_cast<unsigned>(v));
}

/// As files without a version have it.
Sprite ReadOldSprite(InputStream& stream) {
  Sprite sprite;
  for (int* value :
       {&sprite.FrameNo, &sprite.TexId, &sprite.U, &sprite.V, &sprite.W, &sprite.H, &sprite.X, &sprite.Y}) {
    *value = ReadShort(stream);
  }
  ReadOldMirroring(stream, sprite);
  return sprite;
}

Sprite ReadSprite(InputStream& stream) {
  Sprite sprite;
  for (int* value : {&sprite.FrameNo, &sprite.TexId, &sprite.X, &sprite.Y}) *value = ReadShort(stream);
  const bool isTexture = sprite.TexId >= 0;
  sprite.Blend = StreamUtil::ReadUnsignedByte(stream);
  // A colour is stored only for a texture that blends and for the ids -6 to -2. Reading it
  // elsewhere would shift all later values.
  if (isTexture ? sprite.Blend != 0 : sprite.TexId >= -6 && sprite.TexId <= -2) sprite.Color = ReadColor(stream);
  if (isTexture || sprite.TexId == Sprite::TEXID_HIDELINE) {
    sprite.U = ReadShort(stream);
    sprite.V = ReadShort(stream);
  }
  sprite.W = ReadShort(stream);
  sprite.H = ReadShort(stream);
  if (isTexture) {
    const int flags = StreamUtil::ReadUnsignedByte(stream);
    sprite.ReverseU = (flags & 1) != 0;
    sprite.ReverseV = (flags & 2) != 0;
  }
  return sprite;
}

std::vector<Sprite> ReadLayer(InputStream& stream, int version) {
  const int count = ReadCount(stream, "sprites");
  // Files without a version have one more value here. It is not used, but must be read to reach
  // the first sprite.
  if (version == 0) ReadShort(stream);
  std::vector<Sprite> sprites;
  for (int i = 0; i < count; ++i) {
    Sprite sprite = version == 0 ? ReadOldSprite(stream) : ReadSprite(stream);
    const bool isOpaque = static_cast<unsigned>(sprite.Color) >> 24 == 0xFF;
    if (sprite.Blend == Sprite::BLEND_ALPHA && isOpaque) sprite.Blend = Sprite::BLEND_NONE;
    // Frame numbers start at 0 or above and rise strictly. At needs the order for its binary
    // search, and Measure uses the numbers as indices.
    if (sprite.FrameNo <= (sprites.empty() ? -1 : sprites.back().FrameNo)) {
      throw IllegalFileException("sprite animation: frame " + std::to_string(sprite.FrameNo) + " out of order");
    }
    sprites.push_back(sprite);
  }
  return sprites;
}

void Measure(SebData& data) {
  std::vector<SpriteBounds> frames(static_cast<std::size_t>(data.frames));
  for (int layer = 0; layer < data.layers.Length(); ++layer) {
    const std::vector<Sprite>& sprites = data.layers[layer];
    if (sprites.empty()) continue;
    // A layer shows nothing after its last key, and keys beyond the animation's last frame must
    // not reach past the end of `frames`.
    const int end = std::min(data.frames, sprites.back().FrameNo + 1);
    for (int frame = sprites.front().FrameNo; frame < end; ++frame) {
      const Sprite sprite = data.At(frame, layer);
      if (!sprite.IsVisible()) continue;
      frames[frame].Add({sprite.X, sprite.Y, sprite.W, sprite.H});
    }
  }
  SpriteBounds all;
  for (const SpriteBounds& frame : frames) {
    data.bounds.push_back(frame.ToRect());
    all.Add(frame.ToRect());
  }
  data.bound = all.ToRect();
}

void ReadPixelBounds(InputStream& chunk, SebData& data) {
  // Frames without a rectangle in the chunk keep the bounds of their sprites. Rectangles beyond
  // the last frame are read and dropped.
  data.pixelBounds = data.bounds;
  const int count = ReadCount(chunk, "rectangles");
  for (int frame = 0; frame < count; ++frame) {
    Rect rect;
    for (int* value : {&rect.X, &rect.Y, &rect.Width, &rect.Height}) *value = ReadShort(chunk);
    if (frame < data.frames) data.pixelBounds[frame] = rect;
  }
}

void ReadChunk(InputStream& stream, SebData& data) {
  const int length = StreamUtil::ReadInt(stream);
  // The length counts the four bytes of the tag. The part gets a stream of its own, so an unknown
  // one is skipped whole and a known one cannot read into the next.
  if (length < 4) throw IllegalFileException("sprite animation: part of " + std::to_string(length) + " bytes");
  ByteArrayInputStream chunk(*StreamUtil::Read(stream, length));
  if (StreamUtil::ReadInt(chunk) == 0x52454354) ReadPixelBounds(chunk, data);  // "RECT"
}

}  // namespace

std::shared_ptr<const SebData> SebData::Read(std::span<const std::uint8_t> file) {
  ByteArrayInputStream stream(file);
  return Read(stream);
}

std::shared_ptr<const SebData> SebData::Read(InputStream& stream) {
  const int first = StreamUtil::ReadByte(stream);
  // A negative first byte is the version: -1 means 1. Otherwise it is the high byte of the layer
  // count, so the bytes 1 and 2 mean 258 layers.
  const int version = first < 0 ? -first : 0;
  if (version > 1) throw IllegalFileException("sprite animation: version " + std::to_string(version));
  const int layers = version == 0 ? first << 8 | StreamUtil::ReadUnsignedByte(stream) : ReadCount(stream, "layers");

  const auto data = std::make_shared<SebData>();
  data->frames = ReadCount(stream, "frames");
  for (int i = 0; i < layers; ++i) data->layers.push_back(ReadLayer(stream, version));
  Measure(*data);
  while (stream.Available() > 0) ReadChunk(stream, *data);
  return data;
}

Sprite SebData::At(int frame, int layer, bool mirrorU, bool mirrorV) const {
  const std::vector<Sprite>& sprites = layers[layer];
  // Finds the first key at or after the frame. Without one the last key has passed, and the layer
  // is empty instead of holding its picture.
  const auto next = std::ranges::lower_bound(sprites, frame, {}, &Sprite::FrameNo);
  if (next == sprites.end()) return {};
  const Sprite end = next->Mirrored(mirrorU, mirrorV);
  if (end.FrameNo == frame) return end;
  if (next == sprites.begin()) return {};

  // Fixed point with 12 fraction bits; both divisions cut toward zero.
  Sprite sprite = std::prev(next)->Mirrored(mirrorU, mirrorV);
  const int span = end.FrameNo - sprite.FrameNo, offset = frame - sprite.FrameNo;
  // Only the position moves; all else stays as in the earlier key. From X 0 at frame 0 to X 10 at
  // frame 3, frame 1 gives 40960 / 3 = 13653, and 13653 / 4096 = 3.
  sprite.X += (end.X - sprite.X) * 4096 / span * offset / 4096;
  sprite.Y += (end.Y - sprite.Y) * 4096 / span * offset / 4096;
  sprite.FrameNo = frame;
  return sprite;
}
