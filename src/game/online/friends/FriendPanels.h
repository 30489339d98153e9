#pragma once

#include <array>
#include <initializer_list>

#include "game/screens/toolkit/Palette.h"

class Graphics;

/// The colours and plain shapes of the friend screen.
struct FriendPanels : PackedColors {
  static constexpr int COLOR_WHITE = Rgb(255, 255, 255), COLOR_BLACK = Rgb(0, 0, 0), COLOR_RED = Rgb(255, 0, 0),
                       COLOR_BLUE = Rgb(0, 0, 255), COLOR_AQUA = Rgb(0, 128, 255), COLOR_HINT = Rgb(128, 128, 134);
  /// Translations of the screen's small texts are drawn in this format.
  static constexpr const char* SMALL_TEXT = "10,,+1";

  /// Red, green, blue.
  using Channels = std::array<int, 3>;

  /// `colors`: a frame of one pixel for each, the outermost first; the last one fills the rest.
  static void FillFramed(Graphics& g, int x, int y, int w, int h, std::initializer_list<int> colors);
  /// The frames alone, one for each of `colors`.
  static void DrawFrames(Graphics& g, int x, int y, int w, int h, std::initializer_list<int> colors);
  /// The shadow lies inside the frame, at the right and the bottom.
  static void FillRectShadow(Graphics& g, int x, int y, int w, int h, int frame, int shadow, int fill);
  static void DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int color);
  /// From top to bottom, in bands of four rows. `startRow` begins it further down in the gradient.
  static void DrawGradation(Graphics& g, int x, int y, int w, int h, const Channels& top, const Channels& bottom,
                            int startRow = 0);
  /// A band with a thin line at its top and its bottom.
  static void DrawObi(Graphics& g, int x, int y, int w, int h, int line, int fill);
  /// A band with a broad edge and a thin line at its top and its bottom.
  static void DrawBonusObi(Graphics& g, int x, int y, int w, int h, int edge, int line, int fill);
};
