#pragma once

#include <array>

class Graphics;

/// What lies behind the floors: the sky of the hour, and high up its clouds or stars.
class Sky {
 public:
  /// Sizes and the camera's position, in the units of the game area.
  struct View {
    int width, height;          // of the game area
    int viewWidth, viewHeight;  // the same at a zoom of 100
    int cameraY;
  };

  void RefreshStarPositions(int viewWidth);
  /// Every star gets a new size.
  void Twinkle();
  void Draw(Graphics& g, int hour, const View& view) const;

 private:
  static constexpr int STAR_MAX = 40;
  struct Star {
    int x, y, frame;
  };

  void DrawHeights(Graphics& g, int light, const View& view) const;

  std::array<Star, STAR_MAX> stars_{};
};
