#pragma once

#include "base/Array.h"
#include "framework/runtime/geometry/Location.h"
#include "framework/runtime/geometry/Rect.h"

/// Finds the cheapest route between cells of a grid, in four directions. Each turn costs one unit extra.
class PassFinder {
 public:
  /// What one unit of the map counts inside a search.
  static constexpr int ONE_STEP_COST = 10;

  /// Rows of cells with the cost of entering each, negative for a wall. The map isn't copied: it outlives the searches,
  /// and what changes in it counts from the next one on.
  void Init(const Array<Array<int>>& map) { graph_ = &map; }

  /// The cells from the start to the cheapest goal, both included; empty when none can be reached. A first step into
  /// `priorityDir` (of Dir, -1 for none) is preferred. `routeCost` becomes the sum of what reaching each cell costs, -1
  /// without a route. A cell far outside the map throws IndexOutOfRangeException.
  Array<Location> Search(const Location& start, const Array<Location>& goals, int& routeCost, int priorityDir) const;
  /// Each cell of the rectangle is a goal.
  Array<Location> Search(const Location& start, const Rect& goal, int& routeCost, int priorityDir) const;
  Array<Location> Search(const Location& start, const Location& goal, int& routeCost, int priorityDir) const {
    return Search(start, Rect(goal.Xi, goal.Yi, 1, 1), routeCost, priorityDir);
  }
  Array<Location> Search(int xi, int yi, const Rect& goal, int& routeCost, int priorityDir) const {
    return Search({xi, yi, 0}, goal, routeCost, priorityDir);
  }
  Array<Location> Search(int xi1, int yi1, int xi2, int yi2, int& routeCost, int priorityDir) const {
    return Search(xi1, yi1, Rect(xi2, yi2, 1, 1), routeCost, priorityDir);
  }

  // The same without the cost.
  Array<Location> Search(const Location& start, const auto& goal, int priorityDir) const {
    int routeCost;
    return Search(start, goal, routeCost, priorityDir);
  }
  Array<Location> Search(int xi, int yi, const Rect& goal, int priorityDir) const {
    return Search({xi, yi, 0}, goal, priorityDir);
  }
  Array<Location> Search(int xi1, int yi1, int xi2, int yi2, int priorityDir) const {
    return Search(xi1, yi1, Rect(xi2, yi2, 1, 1), priorityDir);
  }

 private:
  const Array<Array<int>>* graph_ = nullptr;
};
