/*
 * Checks the routes and costs that a grid search returns, with routes written as short text so
 * that a whole path can be compared. Init must supply a map before Search is called, and a finder
 * can be given another map later. A goal that cannot be reached gives an empty route, whereas
 * coordinates far outside the map throw.
 */
#include <gtest/gtest.h>

#include "framework/runtime/geometry/Dir.h"
#include "framework/runtime/math/PassFinder.h"

namespace {

using Map = Array<Array<int>>;

/// A digit is the cost of a cell, "#" a wall.
Map MakeMap(std::initializer_list<std::string_view> rows) {
  Map map;
  for (std::string_view row : rows) {
    map.push_back({});
    // Each string is one row, so a cell is stored at [y][x], and a wall becomes -1.
    for (char cell : row) map.back().push_back(cell == '#' ? -1 : cell - '0');
  }
  return map;
}

std::string Text(const Array<Location>& route) {
  std::string text;
  // Writes x and y without a separator, which stays readable only while both have one digit.
  for (const Location& cell : route) text += std::to_string(cell.Xi) + std::to_string(cell.Yi) + " ";
  return text;
}

}  // namespace

TEST(PassFinder, TakesTheCheapestWay) {
  const Map ones(6, Array<int>(6, 1)), zeros(6, Array<int>(6, 0));
  const struct {
    const Map& map;
    Location start;
    Array<Location> goals;
    int priorityDir;
    std::string route;
    // The expected costs fit a sum of running totals: three cells of cost 1 give 1 + 2 + 3 = 6. A
    // turn adds 1 to the total from then on, so on the map of zeros the two steps after it cost 2.
    // Without goals the cost is -1.
    int cost;
  } CASES[] = {
      {ones, {0, 0, 0}, {{0, 0, 0}}, -1, "00 ", 0},
      {ones, {0, 0, 0}, {{3, 0, 0}}, -1, "00 10 20 30 ", 6},
      {ones, {0, 0, 0}, {{2, 2, 0}}, -1, "00 01 02 12 22 ", 12},
      {ones, {0, 0, 0}, {{2, 2, 0}}, Dir::RIGHT, "00 10 20 21 22 ", 12},
      {ones, {0, 0, 0}, {{2, 2, 0}}, Dir::UP, "00 10 20 21 22 ", 16},
      {ones, {0, 0, 0}, {{5, 5, 0}, {1, 1, 0}}, -1, "00 01 11 ", 4},
      {zeros, {0, 0, 0}, {{3, 2, 0}}, -1, "00 10 20 30 31 32 ", 2},
      {ones, {0, 0, 0}, {}, -1, "", -1},
  };
  for (const auto& test : CASES) {
    PassFinder finder;
    finder.Init(test.map);
    int cost = 0;
    EXPECT_EQ(Text(finder.Search(test.start, test.goals, cost, test.priorityDir)), test.route);
    EXPECT_EQ(cost, test.cost) << test.route;
  }
}

TEST(PassFinder, GoesAroundWallsAndCosts) {
  const Map map = MakeMap({"1191", "1#11", "1111"});
  PassFinder finder;
  finder.Init(map);
  // The straight way costs 1 + 9 + 1 = 11 in cells, so the seven cells of cost 1 around the wall
  // are preferred.
  EXPECT_EQ(Text(finder.Search(0, 0, Rect(3, 0, 1, 1), -1)), "00 01 02 12 22 32 31 30 ");
  EXPECT_EQ(Text(finder.Search(4, 2, Rect(2, 2, 1, 5), -1)), "42 32 22 ");  // both reach beyond the map

  const Map closed = MakeMap({"11#1", "11##"});
  finder.Init(closed);
  int cost = 0;
  EXPECT_TRUE(finder.Search({0, 0, 0}, Location(3, 0, 0), cost, -1).empty());
  EXPECT_EQ(cost, -1);
  // The goal is itself a wall. One cell beyond the map is still answered with an empty route,
  // while 14 is refused.
  EXPECT_TRUE(finder.Search(0, 0, 2, 0, -1).empty());
  EXPECT_TRUE(finder.Search({0, 0, 0}, Location(4, 0, 0), -1).empty());
  EXPECT_THROW(finder.Search({0, 0, 0}, Location(14, 0, 0), -1), IndexOutOfRangeException);
  EXPECT_THROW(finder.Search({-1, 0, 0}, Location(1, 0, 0), -1), IndexOutOfRangeException);
  EXPECT_THROW(PassFinder().Search({0, 0, 0}, Location(1, 0, 0), -1), Exception);
}
