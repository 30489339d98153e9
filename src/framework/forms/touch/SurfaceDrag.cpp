/*
 * Turns a touch that moves within its area into one of three events: whole grid steps, a cell
 * number or a plain distance. Drag tries the grid first and falls back to the others when no step
 * is made. Grid drags move the start point's base along, while plain ones measure from where the
 * touch began.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "framework/forms/touch/SurfaceBase.h"

// Drags: touches that move within the area where they began.

namespace {

constexpr int DRAG_TYPE_MASK = 0x7FFF0000;

float Limited(int value, float lowest, float highest) {
  // An unset limit is NaN, with which both comparisons are false, so it doesn't bind.
  auto limited = static_cast<float>(value);
  if (limited < lowest) limited = lowest;
  if (limited > highest) limited = highest;
  return limited;
}

int Steps(float distance, float grid) { return grid > 0 ? ToInt(distance / grid) : 0; }

/// How far a list can still be dragged: by one line a step, from where the drag stands now.
void LimitGrid(const TouchPoint& start, TouchOption& option, int line) {
  const int lines = option.args[0], visible = option.args[1];
  const auto limits = [&](float base, float grid, float& lowest, float& highest) {
    lowest = std::trunc(base - grid * static_cast<float>(line) - 1);
    highest = std::trunc(base + grid * static_cast<float>(lines - line - visible) + 1);
  };
  if (option.dragGridH > 0) {
    limits(start.dragBaseY, option.dragGridH, option.dragTop, option.dragBottom);
  } else {
    limits(start.dragBaseX, option.dragGridW, option.dragLeft, option.dragRight);
  }
}

/// The number of the cell at `place`; merged cells count as one.
int CellAt(int place, int begin, int length, int count, const TouchOption::Cells& cells) {
  if (count < 2) return 0;
  int cell = ToInt(static_cast<float>(place - begin) / (static_cast<float>(length) / static_cast<float>(count)));
  const int mergedEnd = cells.mergedFirst + cells.mergedCount;
  // With cells 1 and 2 merged, cell 2 counts as 1, and 3 and 4 move down to 2 and 3.
  if (cell > cells.mergedFirst && cell < mergedEnd) {
    cell = cells.mergedFirst;
  } else if (cells.mergedCount > 0 && cell >= mergedEnd) {
    cell -= cells.mergedCount - 1;
  }
  return std::clamp(cell, 0, count - 1);
}

}  // namespace

void SurfaceBase::Drag(const Ref<TouchComponent>& component, TouchPoint& start) {
  if (DragGrid(component, start)) return;
  if (component->option.dragCell) return DragCell(component);
  TouchEvent& drag = Add(TouchEvent::TYPE_DRAG, component);
  drag.dx = LastPlace().X - start.x;
  drag.dy = LastPlace().Y - start.y;
}

bool SurfaceBase::DragGrid(const Ref<TouchComponent>& component, TouchPoint& start) {
  TouchOption& option = component->option;
  if (option.dragGridW <= 0 && option.dragGridH <= 0) return false;
  const bool hasLimits = !std::isnan(option.dragTop) || !std::isnan(option.dragLeft);
  const bool isList = component->value != 0 && component->value != -1 && option.args.Length() >= 2;
  // Computed limits are written into the option, so the next call finds them set and keeps them.
  if (!hasLimits && isList) LimitGrid(start, option, GetValue(*component, component->value & DRAG_TYPE_MASK));

  const float x = Limited(LastPlace().X, option.dragLeft, option.dragRight);
  const float y = Limited(LastPlace().Y, option.dragTop, option.dragBottom);
  const int stepsX = Steps(x - start.dragBaseX, option.dragGridW);
  const int stepsY = Steps(y - start.dragBaseY, option.dragGridH);
  if (stepsX == 0 && stepsY == 0) return false;

  TouchEvent& drag = Add(TouchEvent::TYPE_GRID_DRAG, component);
  drag.dx = stepsX;
  drag.dy = stepsY;
  // Only whole steps move the base: 24 units at grid 10 give 2 steps and move it by 20, so the
  // other 4 count toward the next step.
  start.dragBaseX += option.dragGridW * static_cast<float>(stepsX);
  start.dragBaseY += option.dragGridH * static_cast<float>(stepsY);
  return true;
}

void SurfaceBase::DragCell(const Ref<TouchComponent>& component) {
  const TouchOption::Cells& cells = *component->option.dragCell;
  TouchEvent& drag = Add(TouchEvent::TYPE_CELL_DRAG, component);
  drag.dx = CellAt(LastPlace().X, cells.x, cells.width, cells.columns, cells);
  drag.dy = CellAt(LastPlace().Y, cells.y, cells.height, cells.rows, cells);
}
