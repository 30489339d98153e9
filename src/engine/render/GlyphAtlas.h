#pragma once

#include <array>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/render/FontFace.h"
#include "engine/render/Geometry.h"
#include "engine/render/GlName.h"

namespace engine {

/// The glyphs of all fonts and sizes in one texture. It is divided into blocks and grows with them; when all are full,
/// the least recently used one is evicted for new glyphs.
class GlyphAtlas {
 public:
  static constexpr int BLOCK = 512;  // pixels on each side

  struct Glyph {
    int left = 0, top = 0;      // as in GlyphBitmap
    int x = 0, y = 0;           // in the atlas, whose row 0 is the uppermost
    int width = 0, height = 0;  // 0: nothing to draw

    /// In pixels of the atlas, upwards as DrawBox wants it.
    Rect TextureBox() const;
  };

  static GlyphAtlas& Get();

  const Glyph* Find(std::uint64_t key);
  /// Valid until the next one is added.
  const Glyph* Add(std::uint64_t key, const GlyphBitmap& bitmap);

  /// The texture with everything that was added.
  unsigned Handle();

 private:
  struct Shelf {
    int y, height, used;
  };
  struct Block {
    std::vector<Shelf> shelves;
    std::vector<std::uint64_t> keys;
    std::vector<std::uint8_t> pixels;
    std::uint64_t lastUse = 0;
    bool changed = false;

    bool Place(int width, int height, int& x, int& y);
  };
  struct Entry {
    Glyph glyph;
    int block;
  };

  static constexpr int COLUMNS = 8, ROWS = 8;

  void OpenBlock();
  void CreateTexture();

  std::unordered_map<std::uint64_t, Entry> entries_;
  std::array<Block, COLUMNS * ROWS> blocks_;
  int open_ = 0;  // the block that is being filled
  std::uint64_t uses_ = 0;
  bool changed_ = false;
  GlName texture_;
  int textureRows_ = 0;  // of blocks
};

}  // namespace engine
