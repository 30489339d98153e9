#pragma once

#include <array>

#include "base/Array.h"
#include "game/model/office/Node.h"
#include "game/model/office/Vector2D.h"

class Room;

/// The route search that all staff share, with a grid of nodes for each floor.
class Astar {
 public:
  static constexpr int DIR_RIGHT = 1, DIR_LEFT = 2, DIR_UP = 3, DIR_DOWN = 4, DIR_UPPER_RIGHT = 5, DIR_LOWER_RIGHT = 6,
                       DIR_LOWER_LEFT = 7, DIR_UPPER_LEFT = 8;
  /// Pixels from a tile's standing point, by direction.
  static constexpr std::array<Vector2D, 9> NODE_DIRECTIONS{
      {{0, 0}, {12, 0}, {-12, 0}, {0, -6}, {0, 6}, {6, -3}, {6, 3}, {-6, 3}, {-6, -3}}};
  static constexpr int FLAG_GOAL_IS_DESK = 1, FLAG_GOAL_IS_EQUIP = 2, FLAG_GOAL_IS_STAFF = 4;

  /// Registers a floor and sets its routeNodeArrayId_.
  void AddNodeArray(Room* room);
  /// After a remodel. The floor keeps its id.
  void RebuildNodeArray(Room* room);
  /// Null outside the map.
  Node* GetNode(int x, int y, const Room* room);

  /// On success `route` holds the waypoints in walking order.
  bool SearchRoute(int startX, int startY, int goalX, int goalY, Room* room, Array<Node>& route, int flag);

  Array<Array<Node>> nodes_;  // by Room::routeNodeArrayId_, then like the floor's objChips_

 private:
  void ConnectNeighbors(const Room* room);
  void AddNeighbor(int nodeX, int nodeY, const Room* room);
  /// On success the parents lead from the goal back to the start.
  bool SearchTiles(Node& start, Node& goal, const Room& room);
  /// The open node with the least cost, or null.
  Node* GetBestOpenNode() const;

  // Kept between searches to avoid allocation
  Array<Node*> openList_;
  Array<const Node*> tiles_;  // of the route, without the start
};
