/*
 * Searches a grid of cell costs for the cheapest route with A*. Each call builds a RouteSearch
 * with nodes of its own, so nothing but the map pointer is kept from one search to the next. Find
 * takes the node with the lowest estimate from the sorted queue, and Expand offers its neighbours
 * a route and queues those that it improves or equals. The nodes remember where they were reached
 * from, and Search follows these links from the goal back to the start to build the list.
 */
#include "framework/runtime/math/PassFinder.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <vector>

#include "framework/runtime/geometry/Dir.h"

namespace {

/// A cell and the best route to it so far.
struct PassNode {
  Location cell;
  bool isGoal = false;
  int cost = std::numeric_limits<int>::max();
  int hcost = std::numeric_limits<int>::max();  // with the estimate to the nearest goal
  PassNode* from = nullptr;
};

/// A start or a goal may lie this far beyond the right and the lower edge of the map.
constexpr int MARGIN = 10;

/// One A* search.
class RouteSearch {
 public:
  RouteSearch(const Array<Array<int>>& graph, const Array<Location>& goals, int priorityDir);
  /// The cheapest goal, null when none can be reached.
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
  // The pointers in `from`, in queue_ and from Find lead in here, so the rows must not be resized
  // after the constructor, and the result lives no longer than the search.
  Array<Array<PassNode>> nodes_;
  std::vector<PassNode*> queue_;  // ascending by hcost
};

RouteSearch::RouteSearch(const Array<Array<int>>& graph, const Array<Location>& goals, int priorityDir)
    : graph_(graph), goals_(goals), priorityDir_(priorityDir) {
  for (int y = 0; y < graph.Length() + MARGIN; ++y) {
    nodes_.push_back(Array<PassNode>(graph[0].Length() + MARGIN));
    for (int x = 0; x < nodes_[y].Length(); ++x) nodes_[y][x].cell = Location(x, y, 0);
  }
  for (const Location& goal : goals) NodeAt(goal).isGoal = true;
}

const PassNode* RouteSearch::Find(const Location& start) {
  const PassNode* best = nullptr;
  PassNode& first = NodeAt(start);
  // With an hcost of 0 the start is never entered again, so its `from` stays null and ends the
  // walk back in Search.
  first.cost = first.hcost = 0;
  queue_.push_back(&first);
  while (!queue_.empty()) {
    PassNode& node = *queue_.front();
    queue_.erase(queue_.begin());
    if (node.isGoal && (!best || node.cost < best->cost)) {
      // Once a goal is found, only nodes that could still undercut it are expanded; the others
      // just leave the queue.
      best = &node;
    } else if (!best || node.hcost < best->hcost) {
      Expand(node);
    }
  }
  return best;
}

bool RouteSearch::IsPassable(const Location& cell) const {
  // The margin has nodes but no map cells: a route can start there, but no step leads into it.
  const bool isInside = Rect(0, 0, graph_[0].Length(), graph_.Length()).Contains(cell.Xi, cell.Yi);
  return isInside && graph_[cell.Yi][cell.Xi] >= 0;
}

void RouteSearch::Expand(PassNode& node) {
  for (int dir = 0; dir < Dir::END; ++dir) {
    const Location cell = node.cell + Dir::GetCellOffset(dir);
    if (!IsPassable(cell)) continue;
    PassNode& next = NodeAt(cell);
    // From a node cost of 20, entering a cell of 3 with a turn gives 20 + 10 * (3 + 1) = 60.
    const int cost = node.cost + PassFinder::ONE_STEP_COST * (graph_[cell.Yi][cell.Xi] + TurnCost(node, dir));
    const int hcost = cost + Estimate(cell);
    // An equal estimate passes, so the later of two equally good routes replaces the earlier.
    if (hcost > next.hcost) continue;
    next.from = &node;
    next.cost = cost;
    Enqueue(next, hcost);
  }
}

int RouteSearch::TurnCost(const PassNode& node, int dir) const {
  if (node.from) return node.from->cell + Dir::GetCellOffset(dir) == node.cell ? 0 : 1;
  if (priorityDir_ == -1 || dir == priorityDir_) return 0;
  // With priorityDir 0, a first step into 2 costs two units extra, into 1 or 3 one unit.
  return (dir - priorityDir_) % 2 == 0 ? 2 : 1;
}

int RouteSearch::Estimate(const Location& cell) const {
  int nearest = std::numeric_limits<int>::max();
  for (const Location& goal : goals_) {
    nearest = std::min(nearest, std::abs(cell.Xi - goal.Xi) + std::abs(cell.Yi - goal.Yi));
  }
  // Needs at least one goal, or the maximum would overflow here; Search returns early for an empty
  // list.
  return PassFinder::ONE_STEP_COST * nearest;
}

/// Among equal costs a new node goes last, one that is already in the queue goes first.
void RouteSearch::Enqueue(PassNode& node, int hcost) {
  const auto waiting = std::ranges::find(queue_, &node);
  const bool isNew = waiting == queue_.end();
  // The node leaves before its hcost changes, because the binary searches below need a sorted
  // queue.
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
  if (goals.empty()) return {};
  RouteSearch search(*graph_, goals, priorityDir);
  Array<Location> cells;
  int cost = 0;
  for (const PassNode* node = search.Find(start); node; node = node->from) {
    cells.push_back(node->cell);
    // Node costs already count from the start, so this adds up running totals: three cells in a
    // line with costs 0, 10 and 20 give 0 + 1 + 2 = 3.
    cost += node->cost / ONE_STEP_COST;
  }
  std::ranges::reverse(cells);
  if (!cells.empty()) routeCost = cost;
  return cells;
}

Array<Location> PassFinder::Search(const Location& start, const Rect& goal, int& routeCost, int priorityDir) const {
  // An empty rectangle gives no goals, hence an empty route and a cost of -1.
  Array<Location> goals;
  for (int y = goal.Y; y < goal.Bottom(); ++y) {
    for (int x = goal.X; x < goal.Right(); ++x) goals.push_back(Location(x, y, 0));
  }
  return Search(start, goals, routeCost, priorityDir);
}
