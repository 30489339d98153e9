#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/graphics/text/Font.h"
#include "framework/graphics/text/Pictograph.h"

class Graphics;

/// A piece of a laid-out text: a run of characters that look alike and lie in one line, an icon or a button glyph.
/// A unit of the reveal is one UTF-16 unit of text, or one item.
struct TextBlock {
  enum class Kind { Text, Icon, Button };
  /// The character style that the open tags give.
  struct Style {
    Font font;
    int color = 0;
    int blink = 0;  // frames on, and as many off; 0: steady
    bool isBold = false;
    int borderColor = -1;
    bool isEmphasis = false;
  };
  /// One character of a reading.
  struct TextRuby {
    std::string text;
    float x;  // its centre, in the layout
  };
  /// How the layout is being drawn.
  struct Setting {
    float x, y;             // the layout's origin, scrolled
    float boxY, boxHeight;  // what lies wholly above or below is skipped; height -1: nothing is
    int lineSpace;
    int draws;  // of the layout so far: the clock of animated icons
  };

  float Bottom() const { return y + static_cast<float>(style.font.GetHeight()); }
  /// The text of the first `count` units; a surrogate pair comes whole with its first half.
  std::string_view Head(int count) const;
  /// The width of the first `count` units.
  int StringWidth(int count) const;
  /// Draws the first `count` units.
  void Draw(Graphics& g, const Setting& setting, int count) const;

  Kind kind = Kind::Text;
  Style style;
  float x = 0, y = 0, width = 0;
  std::string text;  // of an icon: its key
  int units = 0;
  Pictograph::Options icon;
  int buttonFrame = 0, buttonLayer = 0;
  int blinkCount = 0;
  std::vector<TextRuby> rubies;

 private:
  void DrawText(Graphics& g, const Setting& setting, float left, float top, int count) const;
  void DrawEmphasis(Graphics& g, std::string_view shown, float left, float top, int lineSpace) const;
  void DrawRuby(Graphics& g, std::string_view shown, float left, float top, int lineSpace) const;
  void DrawIcon(Graphics& g, const Setting& setting, float left, float top) const;
  void DrawButton(Graphics& g, float left, float top) const;
};
