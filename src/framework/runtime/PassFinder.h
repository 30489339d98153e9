#pragma once

#include "base/Array.h"
#include "framework/runtime/Location.h"
#include "framework/runtime/Rect.h"

/// Finds the cheapest way from cell to cell of a grid, in four directions, where each turn costs a little extra.
class PassFinder {
 public:
  /// Rows of cells with the cost of entering each, negative for a wall. The map isn't copied: it outlives the searches,
  /// and what changes in it counts from the next one on.
  void Init(const Array<Array<int>>& map) { graph_ = &map; }

  /// The cells from the start to the cheapest goal, both included; empty when none can be reached. A first step into
  /// `priorityDir` (of Dir, -1 for none) is preferred. `routeCost` becomes the sum of what reaching each cell costs, -1
  /// without a way.
  Array<Location> Search(const Location& start, const Array<Location>& goals, int priorityDir = -1,
                         int* routeCost = nullptr) const;
  /// Each cell of the rectangle is a goal.
  Array<Location> Search(const Location& start, const Rect& goal, int priorityDir = -1, int* routeCost = nullptr) const;
  Array<Location> Search(const Location& start, const Location& goal, int priorityDir = -1,
                         int* routeCost = nullptr) const;

 private:
  const Array<Array<int>>* graph_ = nullptr;
};
