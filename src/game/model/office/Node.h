#pragma once

#include <array>

#include "game/model/office/Vector2D.h"

/// A tile in the route search, or a waypoint of a route.
class Node {
 public:
  static constexpr int COST_MAX = 99999999;

  void SetPosition(int x, int y) { position_ = {x, y}; }
  /// In tiles, along the two axes.
  int GetDistance(const Node& other) const;
  void CalculateCost(const Node& goal);

  Vector2D position_;                   // room-local pixels
  int rowIndex_ = 0, columnIndex_ = 0;  // the tile's ix and iy

  // As a tile
  std::array<Node*, 4> neighbors_{};  // null beyond the map
  Node* parent_ = nullptr;
  int g_ = 0, h_ = 0;  // cost from the start, estimate to the goal
  bool hasDone_ = false;

  // As a waypoint
  int dir_ = 0;               // an Astar::DIR_: where on the tile it lies
  bool quarterWalk_ = false;  // the leg towards it moves two pixels across for one down
};
