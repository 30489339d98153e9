/*
 * Checks the route search on small floors that are drawn as rows of letters. RouteFloor turns the
 * letters into tiles, registers the room with its Astar and hands the found nodes back as points
 * on the screen. The tests compare those points, or only whether there is a way at all. Tiles are
 * given as column and row, while the points are in pixels of the slanted view.
 */
#include <gtest/gtest.h>

#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/office/Astar.h"
#include "game/model/office/Room.h"

namespace {

using Points = std::vector<std::pair<int, int>>;

/// A floor from rows of letters: . floor, # outdoors, D desk, d empty desk place, E equipment, B part of a large piece.
class RouteFloor {
 public:
  RouteFloor(std::initializer_list<std::string_view> rows) {
    // A large piece has nine by nine small squares, three by three for each tile it covers. All
    // are blocked here until a test opens one.
    piece_.passMap_.assign(9, Array<int>(9, FurnitureData::PASS_TYPE_NO_WAY));
    room_.roomData_ = &design_;
    room_.objMapHeight_ = static_cast<int>(rows.size());
    for (const std::string_view row : rows) {
      room_.objMapWidth_ = static_cast<int>(row.size());
      design_.objDir_.emplace_back(room_.objMapWidth_);
      for (const char letter : row) {
        ObjChip& tile = room_.objChips_.emplace_back();
        // The position in the string is the type, so the two spaces only keep # at 6. An empty
        // desk place has the same type as a desk and differs just by having no furniture, which is
        // why d is handled apart.
        tile.type_ =
            letter == 'd' ? ObjChip::OBJ_TYPE_DESK : static_cast<int>(std::string_view(".EDB  #").find(letter));
        if (letter == 'D' || letter == 'B') tile.furnitureData_ = &piece_;
      }
    }
    // Comes last, because the grid is made from the room's finished size and tiles.
    astar_.AddNodeArray(&room_);
  }

  /// Empty when there is no way.
  Points Route(Vector2D start, Vector2D goal, int flag = 0) {
    // SearchRoute gets the member list, so it is emptied first and stays available to tests that
    // look at the nodes themselves.
    route_.clear();
    const bool found = astar_.SearchRoute(start.x, start.y, goal.x, goal.y, &room_, route_, flag);
    EXPECT_EQ(found, !route_.empty());
    Points points;
    for (const Node& node : route_) points.emplace_back(node.position_.x, node.position_.y);
    return points;
  }

  // The room and its tiles keep the addresses of piece_ and design_, so a copy of a RouteFloor
  // would still point into the first one.
  FurnitureData piece_;
  RoomData design_;
  Room room_;
  Astar astar_;
  Array<Node> route_;
};

TEST(Astar, ShortRoutesEndInTheMiddleOfTheGoal) {
  RouteFloor floor{"...", "..."};
  EXPECT_EQ(floor.Route({1, 1}, {1, 1}), (Points{{60, 18}}));
  EXPECT_EQ(floor.Route({1, 1}, {2, 1}, Astar::FLAG_GOAL_IS_DESK), (Points{{80, 8}}));
}

TEST(Astar, AStraightWalkIsOneLongLegThatEndsAtTheEdgeOfTheGoal) {
  RouteFloor floor{"......"};
  // One column further is 20 to the right and 10 up. The middle leg of 60 and 30 therefore covers
  // three tiles at once, and the last one of 8 and 4 ends before the middle of the goal.
  EXPECT_EQ(floor.Route({0, 0}, {5, 0}), (Points{{40, 2}, {100, -28}, {108, -32}}));
}

TEST(Astar, CornersAreTakenInQuarterSteps) {
  RouteFloor floor{"...###", "##.###", "##.###"};
  EXPECT_EQ(floor.Route({0, 0}, {2, 2}), (Points{{40, 2}, {60, -8}, {100, 12}}));
  std::vector<bool> quarterSteps;
  for (const Node& node : floor.route_) quarterSteps.push_back(node.quarterWalk_);
  // Only the leg after the corner is marked, not the ones that lead up to it.
  EXPECT_EQ(quarterSteps, (std::vector{false, false, true}));
}

TEST(Astar, FurnitureAndTheOutdoorsBlockTheWay) {
  const std::pair<std::string_view, bool> corridors[]{
      {".D.", false}, {".B.", false}, {".E.", false}, {".#.", false},
      {".d.", true},  {"..D", true},  {"..E", true},  {"#.#", true},  // neither end is tested
  };
  for (const auto& [row, isOpen] : corridors) EXPECT_EQ(!RouteFloor{row}.Route({0, 0}, {2, 0}).empty(), isOpen) << row;

  RouteFloor withGap{".B."};
  // This opens the small square in the very middle, which is enough to let the route through. The
  // two searches below start or end outside the floor and find nothing.
  withGap.piece_.passMap_[4][4] = FurnitureData::PASS_TYPE_PASSABLE;
  EXPECT_FALSE(withGap.Route({0, 0}, {2, 0}).empty());
  EXPECT_TRUE(withGap.Route({0, 0}, {3, 0}).empty());
  EXPECT_TRUE(withGap.Route({-1, 0}, {2, 0}).empty());
}

TEST(Astar, TakesTheShorterWayRoundAWall) {
  RouteFloor floor{".....", "..D..", "..D..", "..D..", "..D..", "....."};
  ASSERT_FALSE(floor.Route({1, 3}, {3, 3}).empty());
  // The wall can be passed in row 0 or row 5. From row 3 the lower way is shorter, and
  // columnIndex_ holds the row here, so no node may lie above row 3.
  for (const Node& node : floor.route_) EXPECT_GE(node.columnIndex_, 3);
}

TEST(Astar, EquipmentIsApproachedFromTheSideThatItFaces) {
  RouteFloor floor{"..E"};
  // The two ends mirror each other around 60 across, at the same height.
  const std::pair<int, std::pair<int, int>> ends[]{{0, {42, 7}}, {1, {78, 7}}};
  for (const auto& [direction, end] : ends) {
    floor.design_.objDir_[0][2] = direction;
    EXPECT_EQ(floor.Route({0, 0}, {2, 0}, Astar::FLAG_GOAL_IS_EQUIP).back(), end);
  }
}

TEST(Astar, AGridSurvivesOtherFloorsAndItsOwnRemodel) {
  RouteFloor floor{"..."}, other{"..", ".."};
  const Points before = floor.Route({0, 0}, {2, 0});
  // Adding more grids to the same Astar must not disturb the one that the first room refers to by
  // its id.
  for (int i = 0; i < 4; ++i) floor.astar_.AddNodeArray(&other.room_);
  EXPECT_EQ(floor.Route({0, 0}, {2, 0}), before);

  // Three by one becomes one by three with the same number of tiles. The rebuild has to keep the
  // room's id, and row 2 can only be reached with the new shape.
  std::swap(floor.room_.objMapWidth_, floor.room_.objMapHeight_);
  floor.astar_.RebuildNodeArray(&floor.room_);
  EXPECT_EQ(floor.room_.routeNodeArrayId_, 0);
  EXPECT_FALSE(floor.Route({0, 0}, {0, 2}).empty());
}

}  // namespace
