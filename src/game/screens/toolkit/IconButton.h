#pragma once

class Graphics;
class Seb;

/// The framework's button pictures (language, account, transfer), which are shown at half size around x, y.
class IconButton {
 public:
  /// With x, y in the view, whatever the origin, and a touch area of ID_DLGSEL over the picture.
  static void Draw(Graphics& g, Seb& picture, int x, int y, int touchValue);
  /// One that is held is larger and lighter.
  static void DrawPicture(Graphics& g, Seb& picture, int x, int y, bool isHeld);
};
