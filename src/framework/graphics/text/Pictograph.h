#pragma once

#include <string>

#include "base/Ref.h"
#include "framework/graphics/Matrix.h"

class Font;
class Graphics;
class Seb;

/// A small picture among the characters of marked-up texts. Measures are units of a text of 12 pixels, with which it
/// grows and shrinks.
struct Pictograph {
  static constexpr int ALL_FRAMES = -1;

  Pictograph(std::string key, Ref<::Seb> seb, int frame, int wait, int x, int y, int margin, int scale,
             bool enableColor);

  std::string Key;  // as "<pic=" names it
  Ref<::Seb> Seb;
  int Frame = 0;             // ALL_FRAMES: animated
  int Wait = 1;              // drawn frames that each of them stays
  int X = 0, Y = 0;          // X also widens it
  int Margin = 0;            // room behind it
  int Scale = 100;           // percent
  bool EnableColor = false;  // takes the colour of the text
  Matrix Transform;

  /// With frame, wait, x and y as a text tells them, such as "3,,0,1"; what is missing stays.
  Pictograph With(const std::string& values) const;
  /// The room that it takes in a text.
  float GetWidth(const Font& font) const;
  void Draw(Graphics& g, const Font& font, float x, float y, int color) const;
};
