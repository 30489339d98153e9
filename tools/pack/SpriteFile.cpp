/*
 * Writes the layers of an animation as a binary sprite file. FindKeys reduces each layer to the
 * frames where something changes, and Write stores these as records behind the layer's count of
 * keys.
 */
#include "tools/pack/SpriteFile.h"

#include "framework/io/streams/StreamUtil.h"

namespace pack {

namespace {

using StreamUtil::WriteShort;

struct Key {
  int frame;
  Piece piece;
};

/// The first and the last frame of everything that stands still.
std::vector<Key> FindKeys(const Layer& layer) {
  std::vector<Key> keys;
  const int frames = static_cast<int>(layer.size());
  for (int first = 0, last; first < frames; first = last + 1) {
    const Piece& piece = layer[static_cast<std::size_t>(first)];
    last = first;
    while (last + 1 < frames && layer[static_cast<std::size_t>(last) + 1] == piece) ++last;
    const bool isEmpty = piece.image < 0;
    // A gap needs a key only to end what was shown before, so gaps at the start and the end are
    // left out. Images 3, 3, 3, none, 5 give keys at frames 0, 2, 3 and 4.
    if (isEmpty && (keys.empty() || last == frames - 1)) continue;
    keys.push_back({first, piece});
    if (last > first && !isEmpty) keys.push_back({last, piece});
  }
  return keys;
}

void Write(OutputStream& file, const Key& key) {
  const Piece& piece = key.piece;
  for (const int value : {key.frame, piece.image, piece.at.x, piece.at.y}) WriteShort(file, value);
  StreamUtil::WriteByte(file, 0);
  // A record without an image is shorter: it has neither a source point nor the flags at the end.
  if (piece.image >= 0) {
    WriteShort(file, piece.from.x);
    WriteShort(file, piece.from.y);
  }
  WriteShort(file, piece.size.width);
  WriteShort(file, piece.size.height);
  if (piece.image >= 0) StreamUtil::WriteByte(file, (piece.mirrored ? 1 : 0) | (piece.flipped ? 2 : 0));
}

}  // namespace

Bytes MakeSpriteFile(const std::vector<Layer>& layers) {
  ByteArrayOutputStream file;
  StreamUtil::WriteByte(file, 0xFF);
  WriteShort(file, static_cast<int>(layers.size()));
  // The first layer gives the count of frames for the whole file.
  WriteShort(file, layers.empty() ? 0 : static_cast<int>(layers[0].size()));
  for (const Layer& layer : layers) {
    const std::vector<Key> keys = FindKeys(layer);
    WriteShort(file, static_cast<int>(keys.size()));
    for (const Key& key : keys) Write(file, key);
  }
  return file.Data();
}

}  // namespace pack
