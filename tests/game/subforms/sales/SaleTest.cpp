/*
 * Follows a title from its release through the sale to the closing report, its bonuses and the
 * screens after it. Four targets of a sale each have a level: a result that meets the target pays
 * a bonus and raises the level by one. The cases write their own targets into the tables, end a
 * sale with known results, pass the report and compare the payment with the levels. Several use
 * more than one Play to see what a save has kept. They show that bonuses paid before the final
 * save are paid again from the old state and never added twice.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/games/SaleTaskData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/sales/SaleTasks.h"
#include "game/subforms/widgets/Nominations.h"
#include "robot/GameTest.h"
#include "robot/MainRoad.h"
#include "robot/Sales.h"

namespace {

// Shared steps for the end of a sale. The usual order is SetTargets, SetLevels, EndSale,
// PassReport and CollectBonuses, since the report needs the levels and targets in place.
class SaleTest : public GameTest {
 protected:
  using Levels = std::array<int, 4>;  // genre rank, proceeds, review, weekly rank
  // LEVEL is the row of the table whose targets the cases replace. One past the highest level
  // means that no target is left.
  static constexpr int LEVEL = 5, ALL_DONE = SaleTaskData::MAX_LEVEL + 1;

  static void SetLevels(const Levels& levels) {
    for (int i = 0; i < 4; ++i) SaleTaskLevel(SaleTaskData::TYPE_GENRE_RANK + i) = levels[i];
  }
  // Reads types 1 to 4 by number while SetLevels counts from the genre rank. The two agree only as
  // long as the genre rank is type 1.
  static Levels GetLevels() { return {SaleTaskLevel(1), SaleTaskLevel(2), SaleTaskLevel(3), SaleTaskLevel(4)}; }

  /// The default results meet the first two exactly and miss the others by one. Tables aren't saved: once in each life.
  static void SetTargets() {
    const SaleResults results;
    // Each row holds the target, the kind of bonus and its amount. Types start at 1, so row 0 is
    // only a filler. More proceeds and a better review are higher numbers, but a better weekly
    // rank is a lower one: that is why one is added to the review and one taken from the rank.
    DataManager::GetInstance()->saleTaskData_[LEVEL]->values_ = {
        {0, 0, 0},
        {results.rank, SaleTaskData::BONUS_TYPE_COIN, 3},
        {results.proceeds, SaleTaskData::BONUS_TYPE_MONEY, 700},
        {results.review + 1, SaleTaskData::BONUS_TYPE_MONEY, 50},
        {results.weeklyRank - 1, SaleTaskData::BONUS_TYPE_COIN, 9}};
  }

  /// With select held, to the press that leaves the gauges.
  static void PassReport(Robot& robot) {
    robot.SettleUntil(SubForm::TYPE_SELLING_END);
    robot.Hold(GameView::ID_KEYPRESS, 0, 45);
    robot.Hold(GameView::ID_KEYPRESS, 0, 15);
    robot.Hold(GameView::ID_KEYPRESS, 0, 5);
  }

  /// Ends the sale of an excellent title with that number, and gives the modes that then wait, the lowest first.
  static Array<int> ScreensAfterTitle(Robot& robot, int number) {
    // Without open targets no bonus screen comes up, which would wait for a tap and keep the sale
    // from closing.
    SetLevels({ALL_DONE, ALL_DONE, ALL_DONE, ALL_DONE});
    EndSale(robot);
    robot.Company().GetLastGameRecord()->params_.assign(5, 9000);
    PassReport(robot);
    World().save_->ints[AppData::SAVEI_GAMES_NUM] = number;
    // The sale is over once the proposal is gone. The screens that follow it are read from the
    // stack one step later.
    robot.SettleUntil([] { return !World().proposal_; });
    robot.Step();
    Array<int> modes;
    for (const Ref<SubForm>& screen : SubForm::OnStack()) modes.push_back(screen->type_);
    return modes;
  }

  /// Gives the money and the coins that the bonus screen has paid.
  static std::pair<std::int64_t, int> CollectBonuses(Robot& robot) {
    robot.SettleUntil(SubForm::TYPE_SALE_TASK_BONUS);
    // Both balances are read before the first tap. That tap pays no money, the next ones do, and
    // the differences after the screen has closed are the bonus.
    const std::int64_t money = robot.Company().GetMoney();
    const int coins = robot.Company().GetNumCoins();
    robot.TapAnywhere();
    EXPECT_EQ(robot.Company().GetMoney(), money) << "the first tap only skips";
    while (robot.TopType() == SubForm::TYPE_SALE_TASK_BONUS) robot.TapAnywhere();
    return {robot.Company().GetMoney() - money, robot.Company().GetNumCoins() - coins};
  }
};

TEST_F(SaleTest, AFirstTitleIsPlannedDevelopedAndSoldByTouch) {
  Play([](Robot& robot) {
    robot.Start();
    MainRoad::PlanTitle(robot);
    MainRoad::AdoptPlan(robot);
    MainRoad::Develop(robot);
    MainRoad::Sell(robot);
  });
  // The second Play loads the game, so these checks hold only if the end of the sale was saved.
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_FALSE(World().proposal_);
    EXPECT_GT(robot.Company().GetLastGameRecord()->downloads_, 0);
    EXPECT_GT(World().save_->lngs[AppData::SAVEL_BEST_PROCEEDS], 0);
    EXPECT_EQ(robot.Company().GetTreasureBoxesNumAt(Player::TREASURE_BOX_GAME_DEVELOP), 0);
  });
}

TEST_F(SaleTest, TheCeremonyStartsTheSaleAndAFriendlyPlatformPromotesIt) {
  struct Case {
    int policy, intimacy;
    bool isPromoted, opensSlots;
    int firstScreen = 0;
  };
  Play([](Robot& robot) {
    robot.Start();
    constexpr int runs = Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH;
    // The order counts. The talk for the first free title comes only in the second pass, so the
    // third, with the same policy, goes straight to the list of slots.
    for (const Case c : {Case{Proposal::DEVELOP_POLICY_PAY, 9, false, false},
                         {runs, 9, false, true, SubForm::TYPE_TALK},  // for the first free title
                         {runs, 110, true, true, SubForm::TYPE_PUBLISH_GAME}}) {
      SCOPED_TRACE(c.policy);
      const Ref<Proposal> title = ReleaseTitle(robot, c.policy);
      PlatformData& platform = *DataManager::GetInstance()->platformData_[title->platformId_];
      platform.intimacy_ = c.intimacy;
      // Set beforehand so that the start of the sale can be seen to clear it.
      World().BitOn(AppData::FLAG_RANK_UP_GIFT_SENT);
      robot.Open(SubForm::CreateSellingStart(robot.Company().GetRoom(0)));
      // One tap isn't enough to start the sale. It starts with the second.
      robot.TapAnywhere();
      EXPECT_FALSE(title->IsStarted());
      robot.TapAnywhere();
      EXPECT_TRUE(title->IsStarted());
      EXPECT_FALSE(World().Check(AppData::FLAG_RANK_UP_GIFT_SENT));
      EXPECT_EQ(title->downloadRatio_, c.isPromoted ? platform.dl_up_rate_ : 100);
      if (c.opensSlots) {
        EXPECT_EQ(robot.TopType(), c.firstScreen);
        // In the second pass the talk still covers the list, so its greeting can't have run. In
        // the third the list is on top at once. Only the third is promoted as well, which lets
        // that field serve as the expected value.
        const bool isGreeted = World().dataMan_->eventData_[EventData::EV_ADD_MENU_PUBLISH_GAME]->IsExecuted();
        EXPECT_EQ(isGreeted, c.isPromoted) << "the list says its words once it is on top";
      }
      robot.Settle();
      EXPECT_EQ(robot.TopType() == SubForm::TYPE_PUBLISH_GAME, c.opensSlots);
      robot.Leave();
    }
  });
}

// The robot's first day is the first of a month.
TEST_F(SaleTest, TheEndIsSavedAfterItsBonusesAndAKillPaysNothingTwice) {
  // On the first of a month the bonuses count twice: 2 * 700 = 1400 in money and 2 * 3 = 6 coins.
  // The other two targets are missed by one and pay nothing.
  const std::pair<std::int64_t, int> doubled{1400, 6};
  Play([&](Robot& robot) {
    robot.Start();
    SetTargets();
    SetLevels({LEVEL, LEVEL, LEVEL, LEVEL});
    EndSale(robot);
    robot.SettleUntil([] { return World().proposal_->IsSaleEnd(); });
    robot.Company().numCoins_ = 100;
    // This save holds the ended sale with 100 coins and no bonus. It is the state to which the
    // next life must return.
    robot.Save();
    PassReport(robot);
    EXPECT_EQ(CollectBonuses(robot), doubled);
    World().SaveOrTell();  // as when coins arrive
  });
  // Although a save was asked for after the payment, levels and coins are those from before it.
  // The bonuses can then be paid once more without being counted twice.
  Play([&](Robot& robot) {
    robot.Continue();
    SetTargets();
    EXPECT_EQ(GetLevels(), (Levels{LEVEL, LEVEL, LEVEL, LEVEL}));
    EXPECT_EQ(robot.Company().numCoins_, 100);
    PassReport(robot);
    EXPECT_EQ(CollectBonuses(robot), doubled);
    // Goes on until the office is on top, and by then the end of the sale has been saved.
    robot.SettleUntil([&] { return RefCast<GameForm>(robot.Top()) != nullptr; });
  });
  Play([](Robot& robot) {
    robot.Continue();
    const SaleResults results;
    const GameRecord& record = *robot.Company().GetLastGameRecord();
    EXPECT_FALSE(World().proposal_);
    EXPECT_EQ(GetLevels(), (Levels{LEVEL + 1, LEVEL + 1, LEVEL, LEVEL}));
    // 100 + 6: the coins of the first life were lost with it, and only those of the second were
    // kept. The two levels that were met have risen by one.
    EXPECT_EQ(robot.Company().numCoins_, 106);
    EXPECT_EQ(record.rank_, results.rank);
    EXPECT_EQ(DataManager::GetInstance()->ideaData_[record.genreId_]->bestRank_, results.rank);
    EXPECT_EQ(World().save_->ints[AppData::SAVEI_BEST_REVIEW], results.review);
    EXPECT_EQ(World().save_->ints[AppData::SAVEI_BEST_WEEKLY_RANK], results.weeklyRank);
  });
}

TEST_F(SaleTest, OtherDaysPayOnceAndFinishedTargetsPayNothing) {
  // Moves the start two days away from the first of the month, so that bonuses are paid once.
  Later(48h);
  Play([](Robot& robot) {
    robot.Start();
    SetTargets();
    SetLevels({ALL_DONE, LEVEL, LEVEL, LEVEL});
    IdeaData& genre = *EndSale(robot)->GetIdea(IdeaData::TYPE_GENRE);
    PassReport(robot);
    // The genre rank has no target left, so its 3 coins are missing and only the 700 for the
    // proceeds remain.
    EXPECT_EQ(CollectBonuses(robot), (std::pair<std::int64_t, int>{700, 0}));
    robot.Leave();
    EXPECT_EQ(GetLevels(), (Levels{ALL_DONE, LEVEL + 1, LEVEL, LEVEL}));

    SetLevels({ALL_DONE, ALL_DONE, ALL_DONE, ALL_DONE});
    // A weaker rank in the same genre. The best rank must stay that of the first sale.
    EndSale(robot, {.rank = 300});
    PassReport(robot);
    robot.SettleUntil([] { return !World().proposal_; });  // a bonus screen would wait for a tap
    EXPECT_EQ(GetLevels(), (Levels{ALL_DONE, ALL_DONE, ALL_DONE, ALL_DONE}));
    EXPECT_EQ(genre.bestRank_, SaleResults().rank);
  });
}

TEST_F(SaleTest, TargetsThatAnyTitleMeetsHaveGaugesAndArePaid) {
  Later(48h);
  Play([](Robot& robot) {
    robot.Start();
    SetTargets();
    auto& targets = DataManager::GetInstance()->saleTaskData_[LEVEL]->values_;
    targets[SaleTaskData::TYPE_GENRE_RANK][SaleTaskData::TASK_VALUE] = 999;
    // The two easiest targets: a rank of 999 is met by a very weak title, and zero proceeds by one
    // that sold nothing. A gauge can't be worked out as a share of zero, so that case needs its
    // own care.
    targets[SaleTaskData::TYPE_PROCEEDS][SaleTaskData::TASK_VALUE] = 0;
    SetLevels({LEVEL, LEVEL, ALL_DONE, ALL_DONE});
    EndSale(robot);
    PassReport(robot);
    EXPECT_EQ(CollectBonuses(robot), (std::pair<std::int64_t, int>{700, 3}));
  });
}

TEST_F(SaleTest, TheTenthTitleIsCelebratedBeforeTheSave) {
  Play([](Robot& robot) {
    robot.Start();
    // The modes are listed from the bottom of the stack, so the player sees them from right to
    // left: first the talk, then the points, and the save last.
    EXPECT_EQ(ScreensAfterTitle(robot, 10),
              (Array<int>{SubForm::TYPE_AUTO_SAVE, SubForm::TYPE_PLAY_POINT, SubForm::TYPE_TALK}));
  });
}

TEST_F(SaleTest, ANominationIsRatedByItsChanceToWin) {
  Play([](Robot& robot) {
    robot.Start();
    AwardData award;
    award.difficulty_ = 1000;
    award.winningRate_ = {100, 200};
    GameRecord game;
    // These pairs sit on both sides of the limits: 50 is still bad and 51 good, 80 still good and
    // 81 very good.
    const std::pair<int, int> cases[] = {
        {50, NOMINATE_EVAL_BAD}, {51, NOMINATE_EVAL_GOOD}, {80, NOMINATE_EVAL_GOOD}, {81, NOMINATE_EVAL_VERY_GOOD}};
    // The score is raised one by one until the chance reaches the wanted rate. It is never reset,
    // so the rates must stay in rising order.
    for (const auto& [rate, eval] : cases) {
      while (Player::GetWinningRate(&award, game.bestEntryScore_) < rate) ++game.bestEntryScore_;
      EXPECT_EQ(GetNominateEval(award, game), eval) << rate;
    }
    // The score still gives a chance of 81, but an award for another genre turns the title down
    // whatever its score.
    award.reviewGenre_ = game.genreId_ + 1;
    EXPECT_EQ(GetNominateEval(award, game), NOMINATE_EVAL_REJECT);
  });
}

TEST_F(SaleTest, TheFourthTitleAnnouncesTheAwardsBeforeItsEntriesShow) {
  Play([](Robot& robot) {
    robot.Start();
    // Listed from the bottom: both talks lie above the entries and are read first, and the save
    // comes after everything else.
    EXPECT_EQ(ScreensAfterTitle(robot, 4), (Array<int>{SubForm::TYPE_AUTO_SAVE, SubForm::TYPE_ENTRY_GAME_INFO,
                                                       SubForm::TYPE_TALK, SubForm::TYPE_TALK}));
  });
}

}  // namespace
