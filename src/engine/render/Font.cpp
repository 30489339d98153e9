/*
 * Lays out text on a grid of half-width cells and draws it, either to the screen or into a
 * picture. ForEachCharacter walks the text and gives each character its line and column;
 * measuring, Draw and Render all build on it and so agree on positions. Draw takes glyphs from the
 * shared atlas and adds them as boxes of the GUI pass. Render has the face draw each glyph anew,
 * because outlines aren't part of the atlas key, and gathers the coverage in a pixmap.
 */
#include "engine/render/Font.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "base/Text.h"
#include "engine/render/DrawBatch.h"
#include "engine/render/FontFace.h"
#include "engine/render/GlyphAtlas.h"

namespace engine {
namespace {

struct FontFiles {
  const char *name, *regular, *bold;
};
/// From Debian's package fonts-migmix.
constexpr FontFiles FONTS[] = {{"Fonts/default", "/usr/share/fonts/truetype/migmix/migu-1m-regular.ttf",
                                "/usr/share/fonts/truetype/migmix/migu-1m-bold.ttf"}};

/// Larger texts are drawn from glyphs of this size.
constexpr int LARGEST_GLYPH = 400;

/// Part of a line that the deepest letters reach below it.
constexpr float OVERHANG = 0.1f;

bool IsItalic(FontStyle style) { return style == FontStyle::Italic || style == FontStyle::BoldItalic; }

GlyphAtlas::Glyph FindGlyph(const FontFace& face, char32_t character, int size, bool italic) {
  // Packs all that identifies a glyph into one number: the character in bits 0 to 20, italic in
  // bit 21, the size in bits 22 to 31 and the face above. The size has 10 bits, so LARGEST_GLYPH
  // must stay below 1024 or sizes would run into the face number.
  const std::uint64_t key =
      std::uint64_t(face.Id()) << 32 | std::uint64_t(size) << 22 | std::uint64_t(italic) << 21 | character;
  if (const GlyphAtlas::Glyph* glyph = GlyphAtlas::Get().Find(key)) return *glyph;
  return *GlyphAtlas::Get().Add(key, face.Draw(character, size, italic));
}

void AddCoverage(Pixmap& picture, const GlyphBitmap& glyph, int left, int top) {
  for (int row = 0; row < glyph.height; ++row) {
    // The pixmap's rows run from the bottom up, while glyph rows run down: in a picture 20 high,
    // row 0 of the text lands in row 19.
    const int y = picture.height - 1 - (top + row);
    if (y < 0 || y >= picture.height) continue;
    for (int column = 0; column < glyph.width; ++column) {
      const int x = left + column;
      if (x < 0 || x >= picture.width) continue;
      std::uint8_t& alpha = picture.rgba[(std::size_t(y) * picture.width + x) * 4 + 3];
      // Where neighbouring glyphs overlap, the stronger coverage wins, so shared edges neither add
      // up nor erase each other.
      alpha = std::max(alpha, glyph.coverage[std::size_t(row) * glyph.width + column]);
    }
  }
}

}  // namespace

std::shared_ptr<Font> Font::Load(const std::string& name) {
  static std::map<std::string, std::shared_ptr<Font>> loaded;
  if (const auto found = loaded.find(name); found != loaded.end()) return found->second;
  for (const FontFiles& files : FONTS) {
    // The map keeps its own reference, so a font stays loaded even when no caller holds it.
    if (name == files.name) return loaded[name] = std::make_shared<Font>(name, files.regular, files.bold);
  }
  return nullptr;
}

Font::Font(std::string name, const std::string& regularFile, const std::string& boldFile)
    : name_(std::move(name)),
      regular_(std::make_unique<FontFace>(regularFile)),
      bold_(std::make_unique<FontFace>(boldFile)) {}

Font::~Font() = default;

FontFace& Font::Face(FontStyle style) const {
  return style == FontStyle::Bold || style == FontStyle::BoldItalic ? *bold_ : *regular_;
}

int Font::HalfWidths(char32_t character) const {
  // Control characters take no room in a line.
  if (character < U' ') return 0;
  if (character >= halfWidths_.size()) return regular_->HalfWidths(character);
  std::uint8_t& known = halfWidths_[character];
  // Stored with 1 added, since 0 means not looked up: a full-width character is kept as 3 and
  // returned as 2. The regular face decides for all styles, so bold text has the same layout.
  if (known == 0) known = static_cast<std::uint8_t>(regular_->HalfWidths(character) + 1);
  return known - 1;
}

template <class Visit>
void Font::ForEachCharacter(std::string_view text, Visit visit) const {
  int line = 0, column = 0;
  for (std::size_t position = 0; position < text.size();) {
    const char32_t character = NextCharacter(text, position);
    if (character == U'\n') {
      ++line;
      column = 0;
      continue;
    }
    visit(character, line, column);
    // Moves on only after the visit, so a visitor sees the left edge. A half-width character
    // followed by a full-width one gets the columns 0 and 1, and the next starts at 3.
    column += HalfWidths(character);
  }
}

float Font::Width(std::string_view text, int size) const {
  int widest = 0;
  ForEachCharacter(text, [&](char32_t character, int /*line*/, int column) {
    widest = std::max(widest, column + HalfWidths(character));
  });
  // A column is half the size wide: 5 columns at size 20 are 50 pixels.
  return static_cast<float>(widest) * static_cast<float>(size) / 2;
}

float Font::Height(std::string_view text, int size) const {
  // Empty text still has the height of one line, and a line feed at the end adds another.
  return static_cast<float>(size) * static_cast<float>(1 + std::ranges::count(text, '\n'));
}

bool Font::HasCharacter(char32_t character) const { return regular_->HasCharacter(character); }

void Font::Draw(std::string_view text, float x, float y, int size, FontStyle style, Color color) const {
  if (size < 1) return;
  const FontFace& face = Face(style);
  const int glyphSize = std::min(size, LARGEST_GLYPH);
  // Size 600 uses glyphs of size 400 stretched by 1.5. The offsets and measures of a glyph are in
  // its own pixels, so they are stretched below, while line and column steps use the full size.
  const float height = static_cast<float>(size), stretch = height / static_cast<float>(glyphSize);
  ForEachCharacter(text, [&](char32_t character, int line, int column) {
    const GlyphAtlas::Glyph glyph = FindGlyph(face, character, glyphSize, IsItalic(style));
    if (glyph.width == 0) return;
    // On whole pixels, where the edges of letters are as sharp as they were made.
    const float left = std::floor(x + static_cast<float>(column) * height / 2 + 0.5f);
    const float top = std::floor(y + static_cast<float>(line) * height + 0.5f);
    const Rect box{left + static_cast<float>(glyph.left) * stretch, top + static_cast<float>(glyph.top) * stretch,
                   static_cast<float>(glyph.width) * stretch, static_cast<float>(glyph.height) * stretch};
    DrawBox(GuiPaint(), Source::Glyph, box, glyph.TextureBox(), color);
  });
}

Pixmap Font::Render(std::string_view text, int size, FontStyle style, Color color, float outline) const {
  size = std::clamp(size, 1, MaxTextureSize());
  const float margin = std::max(outline, 0.f);
  const auto side = [&](float length) {
    return std::clamp(static_cast<int>(std::ceil(length + margin * 2)), 1, MaxTextureSize());
  };
  // Two half-width characters at size 25 with an outline of 2 need 25 + 4 = 29 by 25 + 2.5 + 4 =
  // 31.5 pixels, rounded up to 32.
  Pixmap picture(side(Width(text, size)), side(Height(text, size) + static_cast<float>(size) * OVERHANG));
  ForEachCharacter(text, [&](char32_t character, int line, int column) {
    const GlyphBitmap glyph = Face(style).Draw(character, size, IsItalic(style), margin);
    const int left = static_cast<int>(std::lround(margin + static_cast<float>(column * size) / 2));
    const int top = static_cast<int>(std::lround(margin)) + line * size;
    AddCoverage(picture, glyph, left + glyph.left, top + glyph.top);
  });
  // Until here the alpha channel holds bare coverage. The colour goes into transparent pixels as
  // well, so that smooth scaling doesn't blend a foreign colour into the edges.
  for (std::size_t i = 0; i < picture.rgba.size(); i += 4) {
    picture.rgba[i] = ToByte(color.r);
    picture.rgba[i + 1] = ToByte(color.g);
    picture.rgba[i + 2] = ToByte(color.b);
    picture.rgba[i + 3] = ToByte(color.a * static_cast<float>(picture.rgba[i + 3]) / 255);
  }
  return picture;
}

}  // namespace engine
