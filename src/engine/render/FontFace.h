#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct FT_FaceRec_;

namespace engine {

/// How much of each pixel a character covers, top row first.
struct GlyphBitmap {
  int left = 0, top = 0;  // of its corner, right of the pen and below the top of the line
  int width = 0, height = 0;
  std::vector<std::uint8_t> coverage;
};

/// One font file. Characters that can't be drawn give an empty bitmap.
class FontFace {
 public:
  /// Throws FileNotFoundException, or IllegalFileException when the file is no font.
  explicit FontFace(const std::string& file);
  ~FontFace();
  FontFace(const FontFace&) = delete;
  FontFace& operator=(const FontFace&) = delete;

  bool HasCharacter(char32_t character) const;
  /// In halves of an em, which is how this program spaces its texts.
  int HalfWidths(char32_t character) const;
  /// With an outline every stroke is that many pixels wider on each side.
  GlyphBitmap Draw(char32_t character, int size, bool italic, float outline = 0) const;

  /// Different for each face of a run.
  int Id() const { return id_; }

 private:
  FT_FaceRec_* face_ = nullptr;
  float ascent_ = 0;  // of a line 1 high
  int id_;
};

}  // namespace engine
