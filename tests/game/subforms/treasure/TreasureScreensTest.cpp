/*
 * Checks the screens that open treasure boxes: a reward is paid once, its box disappears with it,
 * and no save catches a state in between. Tests put boxes on the company with Store, show them
 * with OpenList or another creating method of SubForm, and tap through them with OpenAllBoxes. An
 * open list holds automatic saves back, so the first test breaks off a Play in the middle and
 * looks at what the next one loads. Boxes of the develop kind also lead on to the release of a
 * title, which the tests concerned prepare first.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/treasure/TreasureBoxes.h"
#include "robot/GameTest.h"
#include "robot/MainRoad.h"
#include "robot/Sales.h"
#include "robot/Staffing.h"

namespace {

class TreasureScreensTest : public GameTest {
 protected:
  static constexpr int AWARDS = Player::TREASURE_BOX_GAME_AWARDS, DEVELOP = Player::TREASURE_BOX_GAME_DEVELOP;
  static constexpr int ITEM_ID = 3;

  static void Store(Robot& robot, int kind, const Array<TreasureBox>& boxes) {
    for (const TreasureBox& box : boxes) robot.Company().AddTreasureBox(kind, box);
  }

  static void OpenList(Robot& robot, int kind) {
    robot.Open(SubForm::CreateTreasureList(robot.Company().GetRoom(0), kind));
  }

  /// From the banner on. Of the many taps only one may count.
  static void OpenAllBoxes(Robot& robot) {
    for (int taps = 0; taps < 12; ++taps) robot.TapAnywhere();
    // The camera area appears once the boxes are open. The list must still be on top then, so none
    // of the surplus taps may have closed it.
    robot.WaitUntil([&] { return robot.Has(GameView::ID_CAMERA, 0); });
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_TREASURE_LIST);
  }
};

TEST_F(TreasureScreensTest, RewardsAndBoxesAreNeverSavedTogether) {
  const auto expectRewards = [](Player& company) {
    // 1200 + 300 on top of 0. The money counter below goes up by one for each of the two boxes,
    // not by their sum.
    EXPECT_EQ(company.GetMoney(), 1500);
    EXPECT_EQ(company.GetNumCoins(), 11);
    EXPECT_EQ(Item(ITEM_ID)->GetNum(), 1);
    EXPECT_EQ(company.GetSpeedDevelopNum(), Balance::DEFAULT_SPEED_DEVELOP_NUM + 2);
    EXPECT_EQ(company.GetReleaseOptionEventNum(Player::SPECIAL_COMMAND_AD), 1);
    EXPECT_EQ(World().save_->ints[AppData::SAVEI_GET_MONEY_COUNT], 2);
  };
  Play([&](Robot& robot) {
    robot.Start();
    EmptyItemBox();
    robot.Company().money_ = 0;
    robot.Company().numCoins_ = 10;
    Store(robot, AWARDS,
          {{Treasure::TYPE_SPECIAL_COMMAND, Player::SPECIAL_COMMAND_AD, -1},
           {Treasure::TYPE_MONEY, 1200, -1},
           {Treasure::TYPE_ITEM, ITEM_ID, 1},
           {Treasure::TYPE_MONEY, 300, -1},
           {Treasure::TYPE_SPEED_DEVELOP, 2, -1},
           {Treasure::TYPE_COIN, 1, -1}});
    // This state holds the boxes and none of the rewards; it is what the second run has to find.
    robot.Save();
    OpenList(robot, AWARDS);
    Array<int> values;
    for (const TreasureBox& box : robot.Company().GetTreasureBoxList(AWARDS)) values.push_back(box[1]);
    // Opening the list has sorted the company's own boxes by type, while 1200 stays ahead of 300
    // as they were stored.
    EXPECT_EQ(values, (Array<int>{1, 1200, 300, 2, ITEM_ID, Player::SPECIAL_COMMAND_AD}));
    OpenAllBoxes(robot);
    expectRewards(robot.Company());
    // Asks for a save while the list is still open and gives it 40 frames to happen. The run ends
    // there, and the next one finds 0 money, so the save was held back.
    World().AutoSave();
    robot.Step(40);
  });
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), 0);
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_TREASURE_LIST) << "the office opens what waits";
    OpenAllBoxes(robot);
    // Leaving the list lets the held save run, with the rewards paid and the boxes gone.
    robot.Leave();
  });
  Play([&](Robot& robot) {
    robot.Continue();
    expectRewards(robot.Company());
    EXPECT_EQ(robot.Company().GetTreasureBoxesNumAt(AWARDS), 0);
  });
}

TEST_F(TreasureScreensTest, OnlyAnOpenListHoldsSavesBack) {
  Play([](Robot& robot) {
    robot.Start();
    Store(robot, AWARDS, {{Treasure::TYPE_COIN, 1, -1}});
    Store(robot, Player::TREASURE_BOX_MEETING, {{Treasure::TYPE_COIN, 1, -1}});
    OpenList(robot, AWARDS);
    OpenList(robot, Player::TREASURE_BOX_MEETING);
    // Works on the meeting list, which lies on top; the tap after it closes that one alone.
    OpenAllBoxes(robot);
    robot.TapAnywhere();
    ASSERT_EQ(SubForm::OnStack().Length(), 1);
    EXPECT_TRUE(World().IsReservedAutoSave()) << "the outer list is still open";

    // The boxes go first, as the office would open a list for any that wait. The outer list is
    // then removed without its usual end, and the reservation has to be lifted all the same, or
    // automatic saves would stay blocked.
    robot.Company().RemoveAllTreasureBoxesAt(AWARDS);
    World().RemoveAllSubForms(false);
    robot.WaitUntil([] { return !World().IsReservedAutoSave(); });
    robot.Settle();

    AppData::Push(SubForm::CreateTreasureList(nullptr, DEVELOP));
    robot.Step(2);
    EXPECT_TRUE(SubForm::OnStack().empty()) << "there are no such boxes";
  });
}

TEST_F(TreasureScreensTest, ALongListCanBeDraggedWithoutClosing) {
  Play([](Robot& robot) {
    robot.Start();
    // Each box has its own amount, so the text with 22 can only belong to the last one.
    for (int i = 1; i <= 22; ++i) Store(robot, AWARDS, {{Treasure::TYPE_MONEY, i, -1}});
    OpenList(robot, AWARDS);
    OpenAllBoxes(robot);
    EXPECT_TRUE(robot.Shows("お金22を手に入れました!!"));
    // The text going out of sight shows that the list has scrolled, and the list staying on top
    // that the drag didn't count as a closing tap.
    robot.Drag(GameView::ID_CAMERA, 0, 0, 80);
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_TREASURE_LIST);
    EXPECT_FALSE(robot.Shows("お金22を手に入れました!!"));
  });
}

TEST_F(TreasureScreensTest, ScreensInBetweenDoubleNoRewardAndTheReleaseFollows) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // Taken before the boxes open. Helper, résumé and meeting bring screens of their own, and
    // coming back from these must not pay a reward again.
    const int helpers = company.GetHelpersNum(), staff = company.staffs_.Size();
    ReleaseTitle(robot, Proposal::DEVELOP_POLICY_FREE);
    Store(robot, DEVELOP,
          {{Treasure::TYPE_HELPER, 1, 1},
           {Treasure::TYPE_RESUME, 10, 1},
           {Treasure::TYPE_MEETING, 0, -1},
           {Treasure::TYPE_SPEED_DEVELOP, 1, -1}});
    OpenList(robot, DEVELOP);
    MainRoad::StartSale(robot);
    EXPECT_EQ(company.GetHelpersNum(), helpers + 1);
    EXPECT_EQ(company.staffs_.Size(), staff + 1);
    EXPECT_EQ(company.GetSpeedDevelopNum(), Balance::DEFAULT_SPEED_DEVELOP_NUM + 1);
    EXPECT_EQ(World().save_->ints[AppData::SAVEI_GET_MEETING_COUNT], 1);
  });
}

TEST_F(TreasureScreensTest, AFullItemBoxStillTakesTheItemAndThenAsksForRoom) {
  Play([](Robot& robot) {
    robot.Start();
    for (const auto create : {SubForm::CreateTreasureList, SubForm::CreateTreasureDiscover}) {
      const int capacity = robot.Company().GetItemCapacity();
      EmptyItemBox();
      Item(ITEM_ID)->Add(capacity);
      const Ref<Proposal> title = ReleaseTitle(robot, Proposal::DEVELOP_POLICY_FREE);
      Store(robot, DEVELOP, {{Treasure::TYPE_ITEM, ITEM_ID, 1}});
      robot.Open(create(robot.Company().GetRoom(0), DEVELOP));
      // Taps only while the awaited screen isn't there, since a further tap could already act on
      // it.
      robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_ITEM_BOX_FULL || (robot.TapAnywhere(), false); });
      EXPECT_FALSE(World().IsReservedAutoSave()) << "it has run: the player may stay here for long";
      EXPECT_EQ(Item(ITEM_ID)->GetNum(), capacity + 1);

      // Back at exactly the capacity, the box no longer blocks the way, and the release that was
      // waiting can go on to the start of the sale.
      Item(ITEM_ID)->Sub(1);
      robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_SELLING_START || (robot.TapAnywhere(), false); });
      EXPECT_EQ(Item(ITEM_ID)->GetNum(), capacity);
      EXPECT_FALSE(title->IsStarted());
      robot.Leave();
    }
  });
}

TEST_F(TreasureScreensTest, TheQuickGridPaysAndTheSingleRevealOnlyShows) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const TreasureBox box{Treasure::TYPE_MONEY, 700, -1};
    company.money_ = 0;
    robot.Open(SubForm::CreateNewTreasureFind(box, nullptr));
    robot.Leave();
    // The single reveal gets a box that was never stored. It must neither pay the 700 nor mark the
    // treasure as known, while the grid below does both, with 2 × 700 = 1400.
    EXPECT_EQ(company.GetMoney(), 0);
    EXPECT_TRUE(IsNewTreasure(box));

    Store(robot, AWARDS, {box, box});
    robot.Open(SubForm::CreateTreasureDiscover(nullptr, AWARDS));
    robot.Leave();
    EXPECT_EQ(company.GetMoney(), 1400);
    EXPECT_FALSE(IsNewTreasure(box));
    EXPECT_EQ(company.GetTreasureBoxesNumAt(AWARDS), 0);
  });
}

}  // namespace
