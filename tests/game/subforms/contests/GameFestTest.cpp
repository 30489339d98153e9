/*
 * Checks the game fest from the invitation through the booth choice and the show to the prizes.
 * FestOutcome turns the fans and the booth's rank into visitors and a download boost, and the
 * tests compare what the forms did with it. Money, coins, helper stock and event counters are read
 * before a step and again after it, so that a double payment or a double prize shows up as a wrong
 * difference.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/games/GameFestData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/contests/FestOutcome.h"
#include "robot/Exhibitions.h"
#include "robot/GameTest.h"

class GameFestTest : public GameTest {
 protected:
  static DataManager& Tables() { return *DataManager::GetInstance(); }
  static int Runs(int eventId) { return Tables().eventData_[eventId]->exeNum_; }
  static int Prizes(Robot& robot) { return robot.Company().GetTreasureBoxesNumAt(Player::TREASURE_BOX_GAME_FEST); }

  // Sums the stock of all helpers, so the difference of two calls tells how much was gained,
  // whichever helper it was.
  static int CountHelperCalls() {
    int calls = 0;
    for (const HelperData* helper : Tables().helperData_) calls += helper->GetNum();
    return calls;
  }

  // Empties all groups before filling the first, so the total is exactly the given number.
  static void SetFans(Robot& robot, int fans) {
    for (Fan& fan : robot.Company().fans_) fan.fansNum_ = 0;
    robot.Company().fans_[0].fansNum_ = fans;
  }

  static void ChooseBooth(Robot& robot, int index) { robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | index); }
};

TEST_F(GameFestTest, TheVisitorRatioDecidesTheBoost) {
  Play([](Robot& robot) {
    robot.Start();
    const struct {
      int rank, fans, visitors, downloadRatio;
    } cases[] = {{0, 0, 200, 115},          {0, 140'000, 3000, 115},
                 {0, 145'000, 3100, 120},   {0, 290'000, 6000, 120},
                 {0, 295'000, 6100, 125},   {0, 485'000, 9900, 125},
                 {0, 490'000, 10'000, 135}, {6, 2'000'000'000, 200'001'000, 305}};
    for (const auto& c : cases) {
      SetFans(robot, c.fans);
      const FestOutcome outcome = FestOutcome::Of(robot.Company(), c.rank);
      EXPECT_EQ(outcome.visitors, c.visitors) << c.fans;
      EXPECT_EQ(outcome.downloadRatio, c.downloadRatio) << c.fans;
    }
  });
}

TEST_F(GameFestTest, TheSixthTitleIsExhibitedForOnePaymentAndOnePrize) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    const Ref<Proposal> title = World().proposal_;
    GameFestData& booth = *Tables().gameFestData_[1];
    // With both rates at zero no helper can join, which is why the number of calls must stay the
    // same below.
    booth.helperRates_ = {0, 0};
    World().save_->ints[AppData::SAVEI_GAMES_NUM] = 6;
    title->restTime_ = 20000;
    robot.Company().ExeReleaseEvent(0);
    robot.SettleUntil(SubForm::TYPE_GAME_FEST_SELECT);
    EXPECT_NE(title->downloadRatio_, 100) << "the week's event is still to come, and would end the boost";

    // Seven more than the price: a remainder of exactly 7 proves a single payment.
    robot.Company().money_ = booth.cost_ + 7;
    ChooseBooth(robot, 1);
    EXPECT_EQ(robot.Company().GetMoney(), 7);
    robot.SettleUntil(SubForm::TYPE_GAMEFEST);
    const FestOutcome outcome = FestOutcome::Of(robot.Company(), booth.rank_);
    EXPECT_EQ(title->downloadRatio_, outcome.downloadRatio);

    const int calls = CountHelperCalls();
    FinishGameFest(robot);
    // Integer division rounds the visitors down to a multiple of 30, so 3100 would be recorded as
    // 103 * 30 = 3090.
    EXPECT_EQ(World().save_->ints[AppData::SAVEI_VISITORS_NUM_RECORD], outcome.visitors / 30 * 30);
    EXPECT_EQ(CountHelperCalls(), calls);
    ASSERT_EQ(Prizes(robot), 1);
    // Element 1 of a box is the index of its item in itemData_.
    EXPECT_TRUE(Tables().itemData_[robot.Company().GetTreasureBoxAt(Player::TREASURE_BOX_GAME_FEST, 0)[1]]->Check(
        ItemData::FLAG_GAMEFEST));
    robot.SettleUntil(SubForm::TYPE_TREASURE_LIST);
  });
}

// Three runs share one save. The first saves with the invitation open, the second pays for a booth
// and saves during the show, and the third has to reach the prizes.
TEST_F(GameFestTest, ARestartRepeatsAnOpenInvitationAndKeepsWhatWasPaidFor) {
  const auto enterOffice = [](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
  };
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    World().save_->ints[AppData::SAVEI_GAMES_NUM] = 6;
    World().proposal_->restTime_ = 20000;
    robot.SettleUntil(SubForm::TYPE_GAME_FEST_SELECT);
    robot.Save();
  });
  Play([&](Robot& robot) {
    enterOffice(robot);
    robot.SettleUntil(SubForm::TYPE_GAME_FEST_SELECT);
    robot.Company().AddMoney(Tables().gameFestData_[1]->cost_);
    ChooseBooth(robot, 1);
    robot.SettleUntil(SubForm::TYPE_GAMEFEST);
    robot.Save();
  });
  Play([&](Robot& robot) {
    enterOffice(robot);
    // No booth is chosen in this run, so reaching the treasure list shows that the paid fest went
    // on by itself.
    robot.SettleUntil(SubForm::TYPE_TREASURE_LIST);
    EXPECT_GT(World().proposal_->downloadRatio_, 100);
    EXPECT_TRUE(World().proposal_->isGameFestExecuted_);
  });
}

TEST_F(GameFestTest, AHelperJoinsOnceThoughSelectIsHeldToTheEnd) {
  Play([](Robot& robot) {
    robot.Start();
    const int calls = CountHelperCalls();
    OpenGameFest(robot, 0, true);
    FinishGameFest(robot);
    // One joining brings two or three calls, so a second one would lift the difference to at least
    // four.
    EXPECT_GE(CountHelperCalls() - calls, 2);
    EXPECT_LE(CountHelperCalls() - calls, 3);
    EXPECT_EQ(Prizes(robot), 1);
    EXPECT_EQ(Runs(EventData::EV_HELPER_GET), 1);
    // Either the ending of a first fest or the ordinary ending may run; the sum of 1 demands one
    // of them and rules out both.
    EXPECT_EQ(Runs(EventData::EV_FIRST_GAME_FEST_END) + Runs(EventData::EV_GAME_FEST_END), 1);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_TALK);
    robot.SettleUntil(SubForm::TYPE_GET_HELPER);
  });
}

TEST_F(GameFestTest, WithFullHelpersAndNoFittingItemTheDayEndsWithoutEither) {
  Play([](Robot& robot) {
    robot.Start();
    // Helpers at MAX_NUM have no room for another call, and with all items at rank 1 none fits the
    // booth opened below.
    for (HelperData* helper : Tables().helperData_) helper->num_ = HelperData::MAX_NUM;
    for (ItemData* item : Tables().itemData_) item->rank_ = 1;
    const int calls = CountHelperCalls();
    OpenGameFest(robot, 6, true);
    FinishGameFest(robot);
    EXPECT_EQ(CountHelperCalls(), calls);
    EXPECT_EQ(Prizes(robot), 0);
  });
}

TEST_F(GameFestTest, TheChoiceStaysOpenUntilItIsPaidOrGivenUp) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // One short of the price, in money for booth 2 and in coins for booth 6, so each choice is
    // refused for its own reason.
    company.money_ = Tables().gameFestData_[2]->cost_ - 1;
    company.numCoins_ = Tables().gameFestData_[6]->cost_ - 1;
    const std::int64_t money = company.GetMoney();
    const int coins = company.GetNumCoins();
    const Ref<SubForm> choice = SubForm::CreateSubForm(SubForm::TYPE_GAME_FEST_SELECT);
    robot.Open(choice);

    ChooseBooth(robot, 2);
    // The refusal may end in a question or lead straight back to the choice. Waiting for either
    // keeps the test from depending on which one comes.
    robot.SettleUntil([&] { return robot.Shows("いいえ") || (robot.Top() == choice && robot.IsReady()); });
    if (robot.Top() != choice) robot.Tap("いいえ");
    robot.SettleUntil(SubForm::TYPE_GAME_FEST_SELECT);
    EXPECT_EQ(Runs(EventData::EV_NO_MONEY), 1);

    // The three drags add up to 310, yet the scroll comes to rest at 304, which is four steps of
    // 76.
    for (int i = 0; i < 2; ++i) robot.Drag(GameView::ID_CAMERA, 0, -100, 0), robot.Step(20);
    robot.Drag(GameView::ID_CAMERA, 0, -110, 0);
    robot.Step(20);
    EXPECT_EQ(choice->touchScroll_, -4 * 76);
    // After a drag the cards take touches again only once a finger is down.
    for (int i = 0; i < 2; ++i) robot.TapAt(196, 160);
    EXPECT_EQ(choice->select_, 6);
    robot.SettleUntil(SubForm::TYPE_GAME_FEST_SELECT);
    EXPECT_EQ(Runs(EventData::EV_NO_COIN), 1);
    // Going right from the last booth, 6, wraps round to booth 0 and takes the scroll back with
    // it.
    robot.Press("right");
    robot.Step(2);
    EXPECT_EQ(choice->select_, 0);
    EXPECT_EQ(choice->touchScroll_, 0);

    // Leaving asks first: a no returns to the choice, and only the yes further down closes it for
    // good.
    robot.Back();
    robot.Tap("いいえ");
    robot.WaitFor(SubForm::TYPE_GAME_FEST_SELECT);
    robot.Back();
    robot.Tap("はい");
    robot.Settle();
    EXPECT_TRUE(SubForm::OnStack().empty());
    EXPECT_EQ(Runs(EventData::EV_GIVE_UP_GAME_FEST), 1);
    // Two refusals and the giving up have cost neither money nor coins.
    EXPECT_EQ(company.GetMoney(), money);
    EXPECT_EQ(company.GetNumCoins(), coins);

    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_GAME_FEST_SELECT));
    robot.Tap(GameView::ID_ARROW, GameView::KEYID_LEFT);
    ChooseBooth(robot, 4);
    robot.SettleUntil(SubForm::TYPE_GAMEFEST);
    // Booth 4 is paid in coins, and what the company still holds, one less than the price of booth
    // 6, is enough for it.
    EXPECT_EQ(company.GetNumCoins(), coins - Tables().gameFestData_[4]->cost_);
  });
}
