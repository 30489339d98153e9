#pragma once

#include <array>

#include "game/model/office/Vector2D.h"

/// Where the floors' tiles lie in the game area, for one position of the camera.
struct OfficeGeometry {
  /// The highest of `floors` that reaches down to this row; 0 when none does.
  int FloorAt(int y, int floors) const;
  Vector2D TileAt(int x, int y, int floor) const;
  /// The point from which a tile of the ground floor is drawn.
  Vector2D DrawingPoint(Vector2D tile) const;

  /// The lowest and the highest zoom, in percent.
  static std::array<int, 2> ZoomRange(int viewWidth);
  /// Pinch values run further than zooms: a stretch of them means 100, so that the zoom rests there.
  static constexpr int PINCH_SCALE_PADDING = 40, PINCH_MAX = 240, PINCH_AT_REST = 120;
  static int ZoomOfPinch(int pinch);

  int viewWidth = 0;
  int cameraX = 0, cameraY = 0;

 private:
  int Left() const;
};
