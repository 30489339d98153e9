/*
 * Reads a font file through FreeType and turns single characters into coverage bitmaps. The
 * constructor opens the face and works out where the baseline lies within a line. Draw loads an
 * outline, slants and widens it as asked, and renders it, with offsets counted from the top left
 * of the line. HalfWidths gives the advance in half ems, on which Font bases its layout.
 */
#include "engine/render/FontFace.h"

#include <ft2build.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <memory>

#include "base/Exceptions.h"
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

namespace engine {
namespace {

constexpr float ITALIC_SLANT = 0.2f;
constexpr float SLANT_CENTRE = 0.37f;  // the height, in em, at which slanted characters stay in their place

FT_Library Library() {
  // If starting fails, the exception leaves the static unset and the next call tries again.
  static FT_Library const library = [] {
    FT_Library made;
    if (FT_Init_FreeType(&made) != 0) throw OutOfMemoryException("FreeType can't start");
    return made;
  }();
  return library;
}

struct GlyphDeleter {
  void operator()(FT_Glyph glyph) const { FT_Done_Glyph(glyph); }
};
using GlyphPointer = std::unique_ptr<FT_GlyphRec, GlyphDeleter>;

void Slant(FT_Outline& outline, int size) {
  // Shifts each point right by 0.2 of its height, then everything left by a fixed amount. At size
  // 100 that is 7.4 pixels, so a point 37 pixels above the baseline stays where it was. The matrix
  // is in 1/65536, the distance in 1/64 pixel.
  FT_Matrix matrix{0x10000, std::lround(ITALIC_SLANT * 0x10000), 0, 0x10000};
  FT_Outline_Transform(&outline, &matrix);
  FT_Outline_Translate(&outline, -std::lround(ITALIC_SLANT * SLANT_CENTRE * static_cast<float>(size) * 64), 0);
}

void Widen(GlyphPointer& glyph, float pixels) {
  FT_Stroker stroker;
  if (FT_Stroker_New(Library(), &stroker) != 0) return;
  FT_Stroker_Set(stroker, std::lround(pixels * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph widened = glyph.get();
  // FreeType is told not to destroy its input, so reset() frees the old glyph once the new one
  // exists. On failure the glyph keeps its plain shape.
  if (FT_Glyph_StrokeBorder(&widened, stroker, false, false) == 0) glyph.reset(widened);
  FT_Stroker_Done(stroker);
}

/// Damaged fonts hold characters of any size.
bool HasSensibleSize(FT_Glyph glyph, int size, float outline) {
  FT_BBox box;
  FT_Glyph_Get_CBox(glyph, FT_GLYPH_BBOX_PIXELS, &box);
  // At size 20 up to 42 pixels are accepted each way, and with an outline of 3 up to 48.
  const auto largest = static_cast<FT_Pos>(static_cast<float>(size) * 2 + outline * 2 + 2);
  return box.xMax - box.xMin <= largest && box.yMax - box.yMin <= largest;
}

GlyphBitmap CopyBitmap(const FT_BitmapGlyph glyph, int baseline) {
  const FT_Bitmap& source = glyph->bitmap;
  // FreeType counts `top` upwards from the baseline, a GlyphBitmap downwards from the top of the
  // line: with the baseline at 17 and a top of 14, the bitmap starts at 3.
  GlyphBitmap bitmap{
      glyph->left, baseline - glyph->top, static_cast<int>(source.width), static_cast<int>(source.rows), {}};
  bitmap.coverage.reserve(static_cast<std::size_t>(bitmap.width) * bitmap.height);
  for (int row = 0; row < bitmap.height; ++row) {
    // Rows may be padded, so they are found by the pitch and copied one by one.
    const unsigned char* line = source.buffer + static_cast<std::ptrdiff_t>(row) * source.pitch;
    bitmap.coverage.insert(bitmap.coverage.end(), line, line + bitmap.width);
  }
  return bitmap;
}

}  // namespace

FontFace::FontFace(const std::string& file) {
  static int count = 0;
  // Numbers aren't reused, so glyphs cached for one face can't be taken for those of a later one.
  id_ = ++count;
  if (!std::filesystem::exists(file)) throw FileNotFoundException("font " + file + " is missing");
  if (FT_New_Face(Library(), file.c_str(), 0, &face_) != 0) {
    throw IllegalFileException(file + " can't be read as a font");
  }
  // The typographic lines enclose exactly what the letters of a line need; those of the face leave room above.
  float ascent = face_->ascender, descent = -face_->descender;
  if (const auto* table = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(face_, FT_SFNT_OS2))) {
    ascent = table->sTypoAscender;
    descent = -table->sTypoDescender;
  }
  // The share of the line above the baseline: 880 up and 120 down give 0.88. Without a usable
  // height the baseline is the bottom of the line.
  ascent_ = ascent + descent > 0 ? std::clamp(ascent / (ascent + descent), 0.f, 1.f) : 1;
}

FontFace::~FontFace() { FT_Done_Face(face_); }

bool FontFace::HasCharacter(char32_t character) const { return FT_Get_Char_Index(face_, character) != 0; }

int FontFace::HalfWidths(char32_t character) const {
  FT_Fixed advance = 0;
  FT_Get_Advance(face_, FT_Get_Char_Index(face_, character), FT_LOAD_NO_SCALE, &advance);
  const int half = std::max<int>(face_->units_per_EM / 2, 1);
  // Rounds to the nearest half em. With 1000 units per em, an advance of 600 gives (600 + 250) /
  // 500 = 1 and one of 1000 gives 2. A failed lookup leaves 0.
  return std::clamp<int>(static_cast<int>((advance + half / 2) / half), 0, 4);
}

GlyphBitmap FontFace::Draw(char32_t character, int size, bool italic, float outline) const {
  // Light hinting moves edges up and down only, so the letters stay where the layout expects them.
  constexpr int FLAGS = FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP;
  // Each failure from here on gives an empty bitmap, so a broken character leaves a gap instead of
  // stopping the text.
  if (FT_Set_Pixel_Sizes(face_, 0, size) != 0) return {};
  if (FT_Load_Glyph(face_, FT_Get_Char_Index(face_, character), FLAGS) != 0) return {};
  if (face_->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
  if (italic) Slant(face_->glyph->outline, size);

  FT_Glyph loaded;
  if (FT_Get_Glyph(face_->glyph, &loaded) != 0) return {};
  GlyphPointer glyph(loaded);
  // Checked before stroking and again before rendering, so that neither works on an outline of
  // absurd size.
  if (!HasSensibleSize(glyph.get(), size, 0)) return {};
  if (outline > 0) Widen(glyph, outline);
  if (!HasSensibleSize(glyph.get(), size, outline)) return {};

  FT_Glyph drawn = glyph.get();
  // Replaces `drawn` with a new glyph and leaves the outline alone, so each of the two gets its
  // own owner.
  if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, false) != 0) return {};
  const GlyphPointer bitmap(drawn);
  const int baseline = static_cast<int>(std::lround(ascent_ * static_cast<float>(size)));
  return CopyBitmap(reinterpret_cast<FT_BitmapGlyph>(drawn), baseline);
}

}  // namespace engine
