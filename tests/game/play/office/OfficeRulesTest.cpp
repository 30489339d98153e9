/*
 * Checks the office's calculations without a running game: how many ticks a frame runs, which tile
 * and floor a point belongs to, what zoom a pinch gives, and how coins are priced and read from
 * notifications. Most tests walk through small tables of input and expected result, chosen on both
 * sides of a limit. Only the coin price needs the game tables loaded first.
 */
#include <gtest/gtest.h>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/PackedTables.h"
#include "game/play/office/CoinExchange.h"
#include "game/play/office/OfficeGeometry.h"
#include "game/play/office/TickList.h"

namespace {

/// Counts whole seconds of `fps` frames, until the average is that.
void RunAtFps(TickList& list, int fps, std::int64_t& now) {
  for (int second = 0; second < 7; ++second) {
    // Just over a second in milliseconds, so each round closes one measurement. All frames of a
    // round carry the same time, since only their number counts.
    now += 1001;
    for (int frame = 0; frame < fps; ++frame) list.CountFrame(now);
  }
}

TEST(TickListTest, SlowFramesRunMoreTicks) {
  // Pairs of frame rate and ticks run in one second. At 5 and 12 frames each frame runs two ticks,
  // at 13 only some do, and from 18 on it is one each.
  for (const auto& [fps, ticks] : {std::pair(5, 10), {12, 24}, {13, 16}, {15, 17}, {17, 18}, {18, 18}, {20, 20}}) {
    TickList list;
    std::int64_t now = 0;
    RunAtFps(list, fps, now);
    int sum = 0;
    for (int frame = 0; frame < fps; ++frame) sum += list.Next();
    EXPECT_EQ(sum, ticks) << fps;
  }
}

TEST(TickListTest, ARestartForgetsTheMeasurementsButKeepsTheList) {
  TickList list;
  std::int64_t now = 0;
  RunAtFps(list, 10, now);
  list.Restart();
  for (int frame = 0; frame < 20; ++frame) list.CountFrame(now);
  // The 20 new frames share one moment, so no second has passed and the list for 10 frames still
  // gives two ticks. Once the second is over, the new rate brings it down to one.
  EXPECT_EQ(list.Next(), 2);
  list.CountFrame(now + 1001);
  EXPECT_EQ(list.Next(), 1);
}

TEST(OfficeGeometryTest, TheMiddleOfATileLiesOnItOnEveryFloorAndView) {
  for (const OfficeGeometry& geometry : {OfficeGeometry{240, -80, 117}, OfficeGeometry{427, 33, 400}}) {
    for (const Vector2D tile : {Vector2D(0, 0), Vector2D(7, 0), Vector2D(3, 7), Vector2D(-1, 2), Vector2D(2, -3)}) {
      for (const int floor : {0, 2}) {
        const Vector2D point = geometry.DrawingPoint(tile);
        // Floors are stacked 180 apart, and higher floors have smaller y.
        const int x = point.x + 20, y = point.y + 7 - 180 * floor;
        EXPECT_EQ(geometry.TileAt(x, y, floor), tile);
        EXPECT_EQ(geometry.TileAt(x + 19, y, floor), tile);
        // A tile reaches about 20 to either side of its middle, so 19 to the right is still on it,
        // while 21 to the left is on the neighbour: (3, 7) becomes (2, 6).
        EXPECT_EQ(geometry.TileAt(x - 21, y, floor), Vector2D(tile.x - 1, tile.y - 1));
      }
    }
  }
}

TEST(OfficeGeometryTest, ARowBelongsToTheHighestFloorThatReachesIt) {
  const OfficeGeometry geometry{240, 0, 200};
  // The borders lie 180 apart, at 121 and -59. Far above, the result stops at 2, the highest of
  // three floors.
  for (const auto& [y, floor] : {std::pair(900, 0), {122, 0}, {121, 1}, {-58, 1}, {-59, 2}, {-900, 2}}) {
    EXPECT_EQ(geometry.FloorAt(y, 3), floor) << y;
  }
}

TEST(OfficeGeometryTest, ThePinchRestsAtFullSize) {
  // Pinches from 101 to 135 stay at 100, which makes full size easy to hit. Beyond that the zoom
  // lags by 40, so 145 gives 105.
  for (const auto& [pinch, zoom] : {std::pair(60, 60), {99, 99}, {101, 100}, {135, 100}, {145, 105}, {240, 200}}) {
    EXPECT_EQ(OfficeGeometry::ZoomOfPinch(pinch), zoom) << pinch;
  }
}

TEST(CoinExchangeTest, AsksForWholeCoinsUpToTheLimit) {
  DataManager::GetInstance()->Load(PackedTables());
  EXPECT_EQ(CoinExchange::CoinsFor(1), 1);
  EXPECT_EQ(CoinExchange::CoinsFor(1000), 3);
  EXPECT_EQ(CoinExchange::CoinsFor(499999), 1000);
  EXPECT_EQ(CoinExchange::CoinsFor(500000), std::nullopt);
  // The low 32 bits of this amount are zero, so cutting it down to 32 bits would make it look like
  // no money at all.
  EXPECT_EQ(CoinExchange::CoinsFor(std::int64_t{500} << 32), std::nullopt);
}

TEST(CoinExchangeTest, OnlyWellFormedNotificationsGrantCoins) {
  EXPECT_EQ(CoinsOfNotification("coin_30"), 30);
  // The whole text has to match, and the last value is too large for a 32-bit int. Bad input
  // yields 0 coins.
  for (const char* value : {"", "coin_", "coin_3x", "coin_-3", "coin_3_4", "xcoin_3", "coin_99999999999"}) {
    EXPECT_EQ(CoinsOfNotification(value), 0) << value;
  }
}

}  // namespace
