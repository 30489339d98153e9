/*
 * Finds a route over one floor's grid with the A* method and turns its tiles into points to walk
 * through. SearchTiles leaves parent links in the nodes, SearchRoute follows them back from the
 * goal, AddCrossings sets an exit and an entry for each pair of neighbouring tiles, and
 * SmoothRoute thins out straight runs. The search state lives in the shared nodes, so a result has
 * to be read out before the next search on that floor resets it. A floor must be registered with
 * AddNodeArray first. Waypoints are nodes of their own, outside the grid.
 */
#include "game/model/office/Astar.h"

#include <algorithm>
#include <span>
#include <string>
#include <utility>

#include "framework/runtime/Log.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/office/Room.h"

namespace {

/// Where on a tile a route leaves it, and where it enters the next one.
struct TileCrossing {
  int exit = 0, entry = 0;
};

constexpr int SMOOTHING_PASSES = 2;

// A waypoint is a quarter step when its direction is the second of a pair, and the first is that of the same kind of
// waypoint in the crossing before.
using DirectionPair = std::pair<int, int>;
constexpr DirectionPair QUARTER_EXITS[]{{Astar::DIR_RIGHT, Astar::DIR_DOWN},
                                        {Astar::DIR_UP, Astar::DIR_RIGHT},
                                        {Astar::DIR_DOWN, Astar::DIR_LEFT},
                                        {Astar::DIR_LEFT, Astar::DIR_UP}};
constexpr DirectionPair QUARTER_ENTRIES[]{{Astar::DIR_LEFT, Astar::DIR_LEFT},  {Astar::DIR_LEFT, Astar::DIR_UP},
                                          {Astar::DIR_DOWN, Astar::DIR_LEFT},  {Astar::DIR_RIGHT, Astar::DIR_RIGHT},
                                          {Astar::DIR_RIGHT, Astar::DIR_DOWN}, {Astar::DIR_DOWN, Astar::DIR_DOWN},
                                          {Astar::DIR_UP, Astar::DIR_UP},      {Astar::DIR_UP, Astar::DIR_RIGHT}};

bool IsQuarterStep(std::span<const DirectionPair> pairs, int before, int now) {
  return std::ranges::find(pairs, DirectionPair{before, now}) != pairs.end();
}

const ObjChip& TileOfNode(const Node& node, const Room& room) {
  // Despite its name, rowIndex_ counts along the width: on a map 10 tiles wide, ix 3 and iy 2 give
  // tile 23.
  return room.objChips_[node.rowIndex_ + node.columnIndex_ * room.objMapWidth_];
}

bool BlocksRoute(const ObjChip& tile) {
  switch (tile.type_) {
    case ObjChip::OBJ_TYPE_PASS:
    case ObjChip::OBJ_TYPE_DOOR:
      return false;
    case ObjChip::OBJ_TYPE_DESK:
      return tile.HasObj();
    case ObjChip::OBJ_TYPE_BIG:
    case ObjChip::OBJ_TYPE_BIG_CENTER:
      return !tile.IsPassable();
    default:  // places for small pieces lie along the walls, beyond the floor
      return true;
  }
}

/// People keep to one side of a tile, and to the front along the back walls and large pieces.
TileCrossing ChooseCrossing(const Node& from, const Node& to, int lastEntry, const Room& room) {
  constexpr int right = Astar::DIR_RIGHT, left = Astar::DIR_LEFT, up = Astar::DIR_UP, down = Astar::DIR_DOWN;
  const bool isAtLargePiece =
      TileOfNode(from, room).type_ == ObjChip::OBJ_TYPE_BIG || TileOfNode(to, room).type_ == ObjChip::OBJ_TYPE_BIG;

  if (to.rowIndex_ > from.rowIndex_) {
    if (isAtLargePiece || to.columnIndex_ == 1) return {down, down};
    // The exit depends on where the route entered this tile: after an entry at down it leaves at
    // left, otherwise at up. At the first crossing lastEntry is 0, which gives {up, left}.
    return {lastEntry == down ? left : up, left};
  }
  if (to.rowIndex_ < from.rowIndex_) return {lastEntry == up ? right : down, right};
  if (to.columnIndex_ < from.columnIndex_) return {lastEntry == right ? down : left, down};
  if (isAtLargePiece || to.rowIndex_ == room.objMapWidth_ - 2) return {down, left};
  return {lastEntry == left ? up : right, up};
}

Node WaypointOn(const Node& tile, int direction, bool isQuarterStep = false) {
  const Vector2D offset = Astar::NODE_DIRECTIONS.at(direction);
  Node waypoint;
  waypoint.SetPosition(tile.position_.x + offset.x, tile.position_.y + offset.y);
  waypoint.rowIndex_ = tile.rowIndex_;
  waypoint.columnIndex_ = tile.columnIndex_;
  waypoint.dir_ = direction;
  waypoint.quarterWalk_ = isQuarterStep;
  return waypoint;
}

void AddCrossings(Array<Node>& route, const Array<const Node*>& tiles, const Room& room) {
  TileCrossing last;
  // The list begins with the tile after the start, so the step off the start gets no crossing.
  // With one tile or none, nothing is added.
  for (int i = 0; i + 1 < tiles.Length(); ++i) {
    const TileCrossing next = ChooseCrossing(*tiles[i], *tiles[i + 1], last.entry, room);
    route.push_back(WaypointOn(*tiles[i], next.exit, IsQuarterStep(QUARTER_EXITS, last.exit, next.exit)));
    route.push_back(WaypointOn(*tiles[i + 1], next.entry, IsQuarterStep(QUARTER_ENTRIES, last.entry, next.entry)));
    last = next;
  }
}

/// Where one stands to use the tile's piece. A small one fills its tile, so that is a step before it.
Node PlaceOfUse(const Node& goal, const Room& room) {
  const bool isSmall = TileOfNode(goal, room).type_ == ObjChip::OBJ_TYPE_EQUIP;
  // objDir_ is indexed by iy first and ix second.
  const bool facesRight = isSmall && room.roomData_->objDir_[goal.columnIndex_][goal.rowIndex_] == RoomData::DIR_RIGHT;
  Node place = WaypointOn(goal, facesRight ? Astar::DIR_LOWER_RIGHT : Astar::DIR_LOWER_LEFT);
  const Vector2D step = Astar::NODE_DIRECTIONS.at(place.dir_);
  // WaypointOn has already added one step, so this makes three. On a tile at (100, 50), a small
  // piece facing right is used from (118, 59), another small one from (82, 59), and a larger one
  // from (94, 53).
  if (isSmall) place.SetPosition(place.position_.x + 2 * step.x, place.position_.y + 2 * step.y);
  return place;
}

/// Drops the waypoint between two that lie on one line.
void SmoothRoute(Array<Node>& route) {
  // After an erase `i` stays, so the same waypoint is compared with its new second neighbour. Take
  // tiles 1 to 4 in a line, with up and left as U and L: U1 L2 U2 L3 U3 L4 becomes U1 U2 U3 L4 in
  // the first pass. Only the second pass can drop U2, leaving U1 U3 L4.
  for (int i = 0; i + 2 < route.Length();) {
    const Node &from = route[i], &to = route[i + 2];
    if (from.dir_ == to.dir_ && (from.rowIndex_ == to.rowIndex_ || from.columnIndex_ == to.columnIndex_)) {
      route.erase(route.begin() + i + 1);
    } else {
      ++i;
    }
  }
}

}  // namespace

void Astar::AddNodeArray(Room* room) {
  // Taken before the array grows, so that the id is the index of the new entry.
  room->routeNodeArrayId_ = nodes_.Length();
  nodes_.emplace_back();
  RebuildNodeArray(room);
}

void Astar::RebuildNodeArray(Room* room) {
  Array<Node>& grid = nodes_[room->routeNodeArrayId_];
  // Pointers from GetNode to this floor's old nodes are invalid from here on. Neighbours are
  // linked last because they point into the new grid.
  grid = Array<Node>(room->objMapWidth_ * room->objMapHeight_);
  for (int index = 0; index < grid.Length(); ++index) {
    const int ix = index % room->objMapWidth_, iy = index / room->objMapWidth_;
    grid[index].SetPosition(Room::GetXbyIndex(ix, iy), Room::GetYbyIndex(ix, iy));
    grid[index].rowIndex_ = ix;
    grid[index].columnIndex_ = iy;
  }
  ConnectNeighbors(room);
}

Node* Astar::GetNode(int x, int y, const Room* room) {
  if (x < 0 || x >= room->objMapWidth_ || y < 0 || y >= room->objMapHeight_) return nullptr;
  return &nodes_[room->routeNodeArrayId_][x + y * room->objMapWidth_];
}

void Astar::ConnectNeighbors(const Room* room) {
  for (int y = 0; y < room->objMapHeight_; ++y) {
    for (int x = 0; x < room->objMapWidth_; ++x) AddNeighbor(x, y, room);
  }
}

void Astar::AddNeighbor(int nodeX, int nodeY, const Room* room) {
  // The order decides between routes of equal length.
  GetNode(nodeX, nodeY, room)->neighbors_ = {GetNode(nodeX, nodeY - 1, room), GetNode(nodeX - 1, nodeY, room),
                                             GetNode(nodeX + 1, nodeY, room), GetNode(nodeX, nodeY + 1, room)};
}

bool Astar::SearchRoute(int startX, int startY, int goalX, int goalY, Room* room, Array<Node>& route, int flag) {
  Node* start = GetNode(startX, startY, room);
  Node* goal = GetNode(goalX, goalY, room);
  if (!start || !goal) return false;
  if (!SearchTiles(*start, *goal, *room)) {
    Log::Info("未確定ノードがない 目的地 " + std::to_string(goalX) + ", " + std::to_string(goalY));
    return false;
  }

  tiles_.clear();
  // The start is the only node on the chain without a parent. It ends the loop and stays out of
  // the list.
  for (const Node* tile = goal; tile->parent_; tile = tile->parent_) tiles_.push_back(tile);
  std::ranges::reverse(tiles_);

  route.clear();
  AddCrossings(route, tiles_, *room);
  // The desk flag overrides the equip flag: 2 and 6 lead to the place of use, 3 does not.
  if ((flag & (FLAG_GOAL_IS_EQUIP | FLAG_GOAL_IS_DESK)) == FLAG_GOAL_IS_EQUIP) {
    route.push_back(PlaceOfUse(*goal, *room));
  } else if (route.empty()) {
    route.push_back(WaypointOn(*goal, 0));
  }
  for (int pass = 0; pass < SMOOTHING_PASSES; ++pass) SmoothRoute(route);
  return true;
}

bool Astar::SearchTiles(Node& start, Node& goal, const Room& room) {
  for (Node& node : nodes_[room.routeNodeArrayId_]) {
    node.g_ = node.h_ = Node::COST_MAX;
    node.parent_ = nullptr;
    node.hasDone_ = false;
  }
  // No parents are set in this case, so SearchRoute finds no tiles and the route becomes a single
  // waypoint for the goal.
  if (&start == &goal) return true;

  start.CalculateCost(goal);
  openList_.assign(1, &start);
  while (Node* current = GetBestOpenNode()) {
    current->hasDone_ = true;
    for (Node* next : current->neighbors_) {
      // Testing for the goal before BlocksRoute lets a route end at an occupied desk or a piece of
      // furniture. The goal's own costs stay at COST_MAX.
      if (next == &goal) {  // even a blocked one
        goal.parent_ = current;
        return true;
      }
      if (!next || next->hasDone_ || BlocksRoute(TileOfNode(*next, room))) continue;
      // An untouched node holds twice COST_MAX, 199999998, which still fits an int, so its first
      // offer is accepted. An equal offer is refused and the earlier parent stays.
      if (current->g_ + 1 + next->GetDistance(goal) >= next->g_ + next->h_) continue;
      // A node without a parent is not on the list yet. One that is merely improved keeps its
      // single entry.
      if (!next->parent_) openList_.push_back(next);
      // The parent has to be set first, since CalculateCost derives g_ from it.
      next->parent_ = current;
      next->CalculateCost(goal);
    }
  }
  return false;
}

Node* Astar::GetBestOpenNode() const {
  Node* best = nullptr;
  for (Node* node : openList_) {
    // Finished nodes stay on the list and are skipped here. Among equal costs the one added first
    // wins, and null tells SearchTiles that the goal is out of reach.
    if (!node->hasDone_ && (!best || node->g_ + node->h_ < best->g_ + best->h_)) best = node;
  }
  return best;
}
