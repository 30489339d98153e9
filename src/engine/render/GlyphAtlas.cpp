/*
 * Keeps the pixels of glyphs in memory and copies them to one texture when that is asked for. Add
 * packs a glyph into the open block and notes its key there; when the block has no room, the one
 * used longest ago takes over and its old glyphs are forgotten. Find and Add both renew the last
 * use of the glyph's block. Handle uploads the blocks that changed, so it has to be called after
 * the glyphs of a drawing were added. As the pixels stay in memory, the texture can be rebuilt
 * larger or for another window.
 */
#include "engine/render/GlyphAtlas.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/render/Draw.h"

namespace engine {

GlyphAtlas& GlyphAtlas::Get() {
  static GlyphAtlas atlas;
  return atlas;
}

// Starts at the lower edge and has a negative height: y 10 and height 20 become 30 and -20.
Rect GlyphAtlas::Glyph::TextureBox() const {
  return {static_cast<float>(x), static_cast<float>(y + height), static_cast<float>(width),
          static_cast<float>(-height)};
}

const GlyphAtlas::Glyph* GlyphAtlas::Find(std::uint64_t key) {
  const auto found = entries_.find(key);
  if (found == entries_.end()) return nullptr;
  blocks_[found->second.block].lastUse = ++uses_;
  return &found->second.glyph;
}

const GlyphAtlas::Glyph* GlyphAtlas::Add(std::uint64_t key, const GlyphBitmap& bitmap) {
  Glyph glyph{bitmap.left, bitmap.top, 0, 0, bitmap.width, bitmap.height};
  // A glyph larger than a block is entered as an empty one, so that Find still knows its key.
  if (std::max(glyph.width, glyph.height) > BLOCK) glyph.width = glyph.height = 0;
  int x = 0, y = 0;
  if (!blocks_[open_].Place(glyph.width, glyph.height, x, y)) {
    OpenBlock();
    blocks_[open_].Place(glyph.width, glyph.height, x, y);
  }

  Block& block = blocks_[open_];
  for (int row = 0; row < glyph.height; ++row) {
    const auto line = bitmap.coverage.begin() + row * bitmap.width;
    std::copy(line, line + glyph.width, block.pixels.begin() + (y + row) * BLOCK + x);
  }
  block.changed = changed_ = true;
  block.lastUse = ++uses_;
  block.keys.push_back(key);
  glyph.x = open_ % COLUMNS * BLOCK + x;
  glyph.y = open_ / COLUMNS * BLOCK + y;
  return &entries_.insert_or_assign(key, Entry{glyph, open_}).first->second.glyph;
}

/// Shelf packing: glyphs of similar height share a row.
bool GlyphAtlas::Block::Place(int width, int height, int& x, int& y) {
  pixels.resize(BLOCK * BLOCK);
  int top = 0;
  for (Shelf& shelf : shelves) {
    top = shelf.y + shelf.height;
    // A shelf may be somewhat too high for a glyph, but not by much: one opened for a height of 18
    // is rounded up to 20 and later takes heights from 13 to 20.
    if (height > shelf.height || shelf.height > height + height / 4 + 4 || shelf.used + width > BLOCK) continue;
    x = shelf.used;
    y = shelf.y;
    shelf.used += width;
    return true;
  }
  if (top + height > BLOCK) return false;
  shelves.push_back({top, std::min((height + 3) / 4 * 4, BLOCK - top), width});
  x = 0;
  y = top;
  return true;
}

void GlyphAtlas::OpenBlock() {
  // Blocks not used yet have a last use of 0 and the first of them wins, so nothing is evicted
  // until all 64 have been opened.
  const auto oldest = std::ranges::min_element(blocks_, {}, &Block::lastUse);
  Flush();  // texts that were drawn from it
  for (const std::uint64_t key : oldest->keys) entries_.erase(key);
  oldest->keys.clear();
  oldest->shelves.clear();
  open_ = static_cast<int>(oldest - blocks_.begin());
}

unsigned GlyphAtlas::Handle() {
  if (open_ / COLUMNS >= textureRows_ || texture_.Get() == 0) CreateTexture();
  if (!std::exchange(changed_, false)) return texture_.Get();
  glBindTexture(GL_TEXTURE_2D, texture_.Get());
  for (int i = 0; i < COLUMNS * ROWS; ++i) {
    if (!std::exchange(blocks_[i].changed, false)) continue;
    glTexSubImage2D(GL_TEXTURE_2D, 0, i % COLUMNS * BLOCK, i / COLUMNS * BLOCK, BLOCK, BLOCK, GL_RED, GL_UNSIGNED_BYTE,
                    blocks_[i].pixels.data());
  }
  return texture_.Get();
}

// Doubles the rows until the open block fits: block 8 lies in row 1, so one row becomes two.
void GlyphAtlas::CreateTexture() {
  while (textureRows_ <= open_ / COLUMNS) textureRows_ = std::max(textureRows_ * 2, 1);
  texture_ = GlName(GlName::Kind::Texture);
  glBindTexture(GL_TEXTURE_2D, texture_.Get());
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, COLUMNS * BLOCK, textureRows_ * BLOCK);
  // The new texture has no content yet, so each block with glyphs is uploaded again. Blocks
  // without keys are left out, since their pixels may not have been allocated.
  for (Block& block : blocks_) block.changed = !block.keys.empty();
  changed_ = true;
}

}  // namespace engine
