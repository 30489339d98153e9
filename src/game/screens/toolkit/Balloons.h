#pragma once

#include <string_view>

#include "game/model/staff/Phrases.h"

class Graphics;

/// Speech balloons. (x, y) is where the tail points.
class Balloons : public Phrases {
 public:
  /// Untranslated.
  static std::string_view GetFukidashiText(int id);
  static bool IsRedFukidashi(int id);

  /// A phrase.
  static void DrawFukidashi(Graphics& g, int id, int x, int y);

  // In three parts
  static void DrawFukidashiStr(Graphics& g, std::string_view str, int x, int y);
  static void DrawFukidashiBase(Graphics& g, int x, int y, int w);
  /// With the picture of a phrase.
  static void DrawOldFukidashi(Graphics& g, int id, int x, int y);

  // The small one, whose tail can be mirrored and moved. `maxWidth` -1: any width.
  static void DrawFukidashi2(Graphics& g, int x, int y, int addWidth, int anchor, int flipmode, int fukiOffsetX);
  static void DrawFukidashi2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor, int flipmode,
                             int fukiOffsetX, int maxWidth = -1);
  static void DrawFukidashi2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor, int flipmode,
                             int fukiOffsetX, int maxWidth, int color);
  static void DrawFukidashiBold2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor,
                                 int flipmode, int fukiOffsetX, int maxWidth, int color, int borderColor);

  /// The long one, from x to the right.
  static void DrawPopupFukidashi(Graphics& g, int x, int y, int width);
};
