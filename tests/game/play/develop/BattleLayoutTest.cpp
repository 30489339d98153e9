/*
 * Compares positions on the battle screen with fixed numbers. The seats of the team are tested as
 * plain arithmetic, the touch areas and treasure boxes in a running battle. That battle runs once
 * per window size, since the board keeps its own width and is centred in a wider view, so expected
 * areas are shifted by the board's left edge.
 */
#include <set>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HelperData.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/TeamSeats.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"

namespace {

TEST(TeamSeatsTest, SmallTeamsAreCentredAndLargeOnesFillTwoRows) {
  // Up to six members share one row with 40 pixels between them. Seven split into four and three,
  // 39 pixels apart: 39 to 156 above, 45 to 123 below. The upper row's box lies 6 pixels higher
  // than its origin. An index outside the team, or a team above twelve, gets the first seat.
  const struct {
    int count, index;
    Vector2D origin, box;
  } cases[] = {
      {1, 0, {100, 0}, {100, 0}},   {6, 0, {0, 0}, {0, 0}},      {6, 5, {200, 0}, {200, 0}},
      {7, 0, {39, 0}, {39, -6}},    {7, 3, {156, 0}, {156, -6}}, {7, 4, {45, 23}, {45, 23}},
      {7, 6, {123, 23}, {123, 23}}, {12, 0, {0, 0}, {0, -6}},    {12, 11, {201, 23}, {201, 23}},
      {7, 7, {0, 0}, {0, -6}},      {13, 12, {0, 0}, {0, -6}},
  };
  for (const auto& [count, index, origin, box] : cases) {
    EXPECT_EQ(TeamSeats::Origin(index, count), origin) << index << " of " << count;
    EXPECT_EQ(TeamSeats::Box(index, count), box) << index << " of " << count;
  }
}

struct BattleWindow {
  // The first two are the player's window; viewWidth is the width the game makes of it, and boardX
  // the left edge of the board in that view.
  int width, height;
  int viewWidth, boardX;
};

class BattleLayoutTest : public GameTest, public testing::WithParamInterface<BattleWindow> {
 protected:
  /// Left, top and width; empty without such an area.
  static std::vector<int> AreaOf(int value) {
    const auto area = GameView::GetInstance()->GetComponent(GameView::ID_LIST, GameView::VALUE_SELECT | value);
    return area ? std::vector{area->x, area->y, area->width} : std::vector<int>{};
  }
};

TEST_P(BattleLayoutTest, TouchAreasLieOnTheCentredBoard) {
  // Set before Play, so that the game starts in this window.
  setup_.player.width = GetParam().width;
  setup_.player.height = GetParam().height;
  Play([](Robot& robot) {
    robot.Start([](Robot& robot) { HireTeam(robot, 5); });
    for (HelperData* helper : DataManager::GetInstance()->helperData_) helper->Add(1);
    DevelopForm& battle = StartFight(robot);
    battle.enemy_.hp_ = battle.enemy_.maxHp_ = 900000;
    // The enemy stays passive and the auras are full, so members and helpers can be touched when
    // the areas are read.
    battle.enemy_.attackParams_.clear();
    battle.ChargeAllStaffsAuraMax();
    robot.Step(), robot.Settle();

    const int left = GetParam().boardX, bottom = GameView::GetInstance()->GetGameHeight();
    ASSERT_EQ(GameView::GetInstance()->GetGameWidth(), GetParam().viewWidth);
    // Seats are 40 pixels apart, so the fifth member lies at 22 + 4 * 40 = 182.
    EXPECT_EQ(AreaOf(0), (std::vector{left + 22, bottom - 77, 35}));
    EXPECT_EQ(AreaOf(4), (std::vector{left + 182, bottom - 77, 35}));
    EXPECT_EQ(AreaOf(DevelopForm::HELPER_TOUCH_BASE), (std::vector{left + 34, bottom - 19, 32}));
    // Helpers are 33 pixels apart. The seventh starts at 34 + 6 * 33 = 232 and keeps 1 pixel of
    // width; the eighth has no area.
    EXPECT_EQ(AreaOf(DevelopForm::HELPER_TOUCH_BASE + 6), (std::vector{left + 232, bottom - 19, 1}));
    EXPECT_TRUE(AreaOf(DevelopForm::HELPER_TOUCH_BASE + 7).empty());

    // More boxes than a row holds, all in view below the top bar
    std::set<std::pair<int, int>> places;
    for (int box = 0; box < 10; ++box) {
      // The place is the middle of a box, which needs 14 pixels to both sides and 13 above and
      // below.
      const auto [x, y] = battle.GetTreasurePlace(box);
      EXPECT_TRUE(left + x >= 14 && left + x + 14 <= GetParam().viewWidth && y - 13 >= 32 && y + 13 <= bottom) << box;
      places.emplace(x, y);
    }
    EXPECT_EQ(places.size(), 10u);

    // From this time on the helpers can't be called, so their areas go away with the next step.
    battle.remainingTime_ = DevelopForm::HELPER_SHUTDOWN_TIME;
    robot.Step();
    EXPECT_TRUE(AreaOf(DevelopForm::HELPER_TOUCH_BASE).empty());
  });
}

// The name is built from the view's width, so another window needs a different one, as names
// within a suite must not repeat. In the second window the board starts at (428 - 240) / 2 = 94.
INSTANTIATE_TEST_SUITE_P(Views, BattleLayoutTest,
                         testing::Values(BattleWindow{240, 400, 240, 0}, BattleWindow{320, 240, 428, 94}),
                         [](const auto& test) { return "Width" + std::to_string(test.param.viewWidth); });

}  // namespace
