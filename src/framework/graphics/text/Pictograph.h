#pragma once

#include <optional>
#include <string>

#include "base/Ref.h"
#include "framework/graphics/Matrix.h"
#include "framework/runtime/geometry/RectF.h"

class Font;
class Graphics;
class Seb;

/// A small picture among the characters of marked-up texts. Measures are units of a text of 12 pixels, with which it
/// grows and shrinks.
struct Pictograph {
  static constexpr int ALL_FRAMES = -1;
  /// What a tag sets for one use of the picture.
  struct Options {
    std::optional<int> frame, wait, x, y;
  };

  Pictograph(std::string key, Ref<::Seb> seb, int frame, int wait, int x, int y, int margin, int scale,
             bool enableColor);

  std::string Key;  // as "<pic=" names it
  Ref<::Seb> Seb;
  int Frame = 0;             // ALL_FRAMES: animated
  int Wait = 1;              // draws that each frame stays
  int X = 0, Y = 0;          // X also widens it
  int Margin = 0;            // room behind it
  int Scale = 100;           // percent
  bool EnableColor = false;  // takes the context's colour
  Matrix Transform;

  /// The room that it takes in a text.
  float GetWidth(const Font& font, const Options& options) const;
  /// The frame that a text shows after so many draws.
  int GetFrame(const Options& options, int draws) const;
  /// Where that frame lies, seen from the top left of its place in the text.
  RectF GetBounds(const Font& font, const Options& options, int frame) const;
  void Draw(Graphics& g, const Font& font, const Options& options, int frame, float x, float y) const;
};
