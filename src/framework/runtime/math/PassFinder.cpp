#include "framework/runtime/math/PassFinder.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <vector>

#include "framework/runtime/geometry/Dir.h"

namespace {

/// A cell and the best way to it that is known so far.
struct PassNode {
  Location cell;
  bool isGoal = false;
  int cost = std::numeric_limits<int>::max();
  int hcost = std::numeric_limits<int>::max();  // with the estimate to the nearest goal
  PassNode* from = nullptr;
};

/// One search of the A* kind. Nodes wait in the order of their costs.
class Route {
 public:
  Route(const Array<Array<int>>& graph, const Array<Location>& goals, int priorityDir);
  /// The cheapest goal, none when there is no way.
  const PassNode* Find(const Location& start);

 private:
  PassNode& NodeAt(const Location& cell) { return nodes_[cell.Yi][cell.Xi]; }
  bool IsPassable(const Location& cell) const;
  void Expand(PassNode& node);
  int TurnCost(const PassNode& node, int dir) const;
  int Estimate(const Location& cell) const;
  void Enqueue(PassNode& node, int hcost);

  const Array<Array<int>>& graph_;
  const Array<Location>& goals_;
  int priorityDir_;
  Array<Array<PassNode>> nodes_;
  std::vector<PassNode*> queue_;
};

Route::Route(const Array<Array<int>>& graph, const Array<Location>& goals, int priorityDir)
    : graph_(graph), goals_(goals), priorityDir_(priorityDir) {
  for (int y = 0; y < graph.Length(); ++y) {
    nodes_.push_back(Array<PassNode>(graph[0].Length()));
    for (int x = 0; x < nodes_[y].Length(); ++x) nodes_[y][x].cell = Location(x, y, 0);
  }
  for (const Location& goal : goals) NodeAt(goal).isGoal = true;
}

const PassNode* Route::Find(const Location& start) {
  const PassNode* best = nullptr;
  PassNode& first = NodeAt(start);
  first.cost = first.hcost = 0;
  queue_.push_back(&first);
  while (!queue_.empty()) {
    PassNode& node = *queue_.front();
    queue_.erase(queue_.begin());
    if (node.isGoal && (!best || node.cost < best->cost)) {
      best = &node;
    } else if (!best || node.hcost < best->hcost) {
      Expand(node);
    }
  }
  return best;
}

bool Route::IsPassable(const Location& cell) const {
  const bool isInside = cell.Yi >= 0 && cell.Yi < nodes_.Length() && cell.Xi >= 0 && cell.Xi < nodes_[0].Length();
  return isInside && graph_[cell.Yi][cell.Xi] >= 0;
}

void Route::Expand(PassNode& node) {
  for (int dir = 0; dir < Dir::END; ++dir) {
    const Location cell = node.cell + Dir::GetCellOffset(dir);
    if (!IsPassable(cell)) continue;
    PassNode& next = NodeAt(cell);
    const int cost = node.cost + PassFinder::ONE_STEP_COST * (graph_[cell.Yi][cell.Xi] + TurnCost(node, dir));
    const int hcost = cost + Estimate(cell);
    if (hcost > next.hcost) continue;
    next.from = &node;
    next.cost = cost;
    Enqueue(next, hcost);
  }
}

int Route::TurnCost(const PassNode& node, int dir) const {
  if (node.from) return node.from->cell + Dir::GetCellOffset(dir) == node.cell ? 0 : 1;
  if (priorityDir_ == -1 || dir == priorityDir_) return 0;
  return (dir - priorityDir_) % 2 == 0 ? 2 : 1;
}

int Route::Estimate(const Location& cell) const {
  int nearest = std::numeric_limits<int>::max();
  for (const Location& goal : goals_) {
    nearest = std::min(nearest, std::abs(cell.Xi - goal.Xi) + std::abs(cell.Yi - goal.Yi));
  }
  return PassFinder::ONE_STEP_COST * nearest;
}

/// A new node goes behind those of the same cost, one that waits already in front of them.
void Route::Enqueue(PassNode& node, int hcost) {
  const auto waiting = std::ranges::find(queue_, &node);
  const bool isNew = waiting == queue_.end();
  if (!isNew) queue_.erase(waiting);
  node.hcost = hcost;
  const auto place = isNew ? std::ranges::upper_bound(queue_, hcost, {}, &PassNode::hcost)
                           : std::ranges::lower_bound(queue_, hcost, {}, &PassNode::hcost);
  queue_.insert(place, &node);
}

}  // namespace

Array<Location> PassFinder::Search(const Location& start, const Array<Location>& goals, int& routeCost,
                                   int priorityDir) const {
  routeCost = -1;
  if (!graph_) throw Exception("グラフが設定されていません");
  Route route(*graph_, goals, priorityDir);
  Array<Location> cells;
  int cost = 0;
  for (const PassNode* node = route.Find(start); node; node = node->from) {
    cells.push_back(node->cell);
    cost += node->cost / ONE_STEP_COST;
  }
  std::ranges::reverse(cells);
  if (!cells.empty()) routeCost = cost;
  return cells;
}

Array<Location> PassFinder::Search(const Location& start, const Rect& goal, int& routeCost, int priorityDir) const {
  Array<Location> goals;
  for (int y = goal.Y; y < goal.Bottom(); ++y) {
    for (int x = goal.X; x < goal.Right(); ++x) goals.push_back(Location(x, y, 0));
  }
  return Search(start, goals, routeCost, priorityDir);
}
