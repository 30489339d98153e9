#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "engine/Texture.h"

namespace engine {

enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldItalic = 3 };

/// A typeface of any size. A line is as high as its size; a full-width character 1 em wide, a half-width one half an em.
/// Glyphs are kept in one texture from which the longest unused ones give way.
class Font {
 public:
  /// "Fonts/default" and further faces by resource name; empty when there is none of that name.
  static std::shared_ptr<Font> Load(const std::string& name);

  virtual ~Font() = default;

  /// Width of the widest line, in pixels.
  virtual float Width(std::string_view text, int size, FontStyle style = FontStyle::Normal) = 0;
  /// Height of all lines.
  virtual float Height(std::string_view text, int size) = 0;
  virtual bool HasCharacter(char32_t character) const = 0;

  /// Draws with the top left of the first line at x, y (origin top left, y down, pixels), under the clip of Gui.h.
  /// Breaks at line feeds only.
  virtual void Draw(std::string_view text, float x, float y, int size, FontStyle style, Color color) = 0;

  /// The text as a picture of its own, in `color` on clear ground, with an outline when `outline` is above 0.
  virtual Pixmap Render(std::string_view text, int size, FontStyle style, Color color, float outline = 0) = 0;
};

}  // namespace engine
