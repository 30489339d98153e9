#pragma once

#include <array>
#include <string>

#include "base/Ref.h"
#include "framework/forms/touch/TouchComponent.h"
#include "framework/runtime/geometry/Point.h"

/// What a touch did to one area.
struct TouchEvent {
  enum Type : int {
    TYPE_DOWN,
    TYPE_UP,
    TYPE_ENTER,
    TYPE_LEAVE,
    TYPE_MOVE,  // over an area on which the touch didn't begin
    TYPE_CLICK,
    TYPE_LOST,  // left the area on which it began
    TYPE_DRAG,
    TYPE_GRID_DRAG,
    TYPE_CELL_DRAG,
    TYPE_CANCEL,  // the area is gone
    TYPE_PINCH_START,
    TYPE_PINCH,
    TYPE_ON,    // in every frame in which the touch rests on the area
    TYPE_WHEEL  // the mouse's wheel scrolls or zooms the area by `dy`
  };

  /// The pointer is on the area.
  static bool IsPositive(int type);
  bool IsPositive() const { return IsPositive(type); }
  bool IsPinch() const { return type == TYPE_PINCH_START || type == TYPE_PINCH; }
  std::string ToString() const;

  Type type = TYPE_DOWN;
  Ref<TouchComponent> component;
  int x = 0, y = 0;              // in the units of the surface
  int dx = 0, dy = 0;            // of a drag: from its beginning; of a grid drag: new steps; of a cell drag: the cell
  float speedX = 0, speedY = 0;  // pixels a second
  int pinch = 0;                 // by how much the fingers went apart
  std::array<Point, 2> pinchPointBegin_{}, pinchPointNow_{};  // pixels
};
