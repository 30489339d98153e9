#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/render/Geometry.h"
#include "engine/render/Pixmap.h"

namespace engine {

class FontFace;

enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldItalic = 3 };

/// A typeface of any size. A line is as high as its size; a full-width character 1 em wide, a half-width one half an
/// em, whatever the style. Main thread only.
class Font {
 public:
  /// "Fonts/default" and further fonts by resource name, always the same object; empty when there is none of that name.
  static std::shared_ptr<Font> Load(const std::string& name);

  Font(std::string name, const std::string& regularFile, const std::string& boldFile);
  ~Font();

  const std::string& Name() const { return name_; }
  /// Width of the widest line, in pixels.
  float Width(std::string_view text, int size) const;
  /// Height of all lines.
  float Height(std::string_view text, int size) const;
  bool HasCharacter(char32_t character) const;

  /// Draws with the top left of the first line at x, y of the current group of Gui.h. Breaks at line feeds only.
  void Draw(std::string_view text, float x, float y, int size, FontStyle style, Color color) const;

  /// The text as a picture of its own, in `color` on a transparent background. An outline above 0 makes its strokes
  /// that many pixels wider on each side, and so the picture: the ground for the same text without one.
  Pixmap Render(std::string_view text, int size, FontStyle style, Color color, float outline = 0) const;

 private:
  int HalfWidths(char32_t character) const;
  /// Calls visit(character, line, column), columns counted in half-width characters.
  template <class Visit>
  void ForEachCharacter(std::string_view text, Visit visit) const;
  FontFace& Face(FontStyle style) const;

  std::string name_;
  std::unique_ptr<FontFace> regular_, bold_;
  mutable std::array<std::uint8_t, 0x10000> halfWidths_{};  // of each character, 0: not looked up yet
};

}  // namespace engine
