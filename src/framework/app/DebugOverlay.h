#pragma once

#include <string>

class Graphics;

/// What developers see over a screen while Config::DEBUG is on.
class DebugOverlay {
 public:
  static void DrawStringBG(Graphics& g, const std::string& text, int x, int y, int fontSize, int textColor, int bgColor,
                           int anchor);
  /// The screen's size, typed text and the pad; -1: at the right edge.
  static void DrawDebugInfo(Graphics& g, int x = -1, int y = -1);
  /// The open forms and their soft labels.
  static void DrawDebugForm(Graphics& g);
};
