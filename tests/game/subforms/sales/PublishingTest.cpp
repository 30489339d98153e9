/*
 * Checks the titles that a company keeps running in its slots: what their reports pay, when
 * reports fall due, and how slots are filled and emptied. A report covers a number of half-hour
 * intervals, pays while it is tapped through and wears down the life of the titles. Time is moved
 * by changing the company's clock or the time of its last report, so the order of those changes
 * decides how many intervals are due. The recurring rule is that a due report comes before a
 * change to a slot that is already under way. Cases with a second Play continue from what the
 * first one saved.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

namespace {

// Shared steps for titles in slots. Publish fills a slot directly on the company, without the list
// screen, so that a case can begin at the report or at the screen it is about.
class PublishingTest : public GameTest {
 protected:
  // The policy that a slot accepts. A title that is sold for a price is refused.
  static constexpr int RUNS = Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH;
  // 3 days of 24 hours with 2 intervals in each hour give 144.
  static constexpr int MOST_INTERVALS = 144;  // of three days

  static Ref<GameRecord> Publish(Robot& robot, int slot) {
    // The name carries the slot, so that a screen can be checked for the right title: slot 2 holds
    // "Live 2".
    const Ref<GameRecord> game = AddSoldTitle(robot, "Live " + std::to_string(slot), RUNS);
    robot.Company().ChangePublishGame(slot, game);
    return game;
  }

  /// Taps through the open report and gives what it has paid.
  static std::int64_t Collect(Robot& robot) {
    // The money has to be read before the first tap, since the taps bring the payment. Call this
    // only while the report is open and still unpaid.
    const std::int64_t before = robot.Company().GetMoney();
    // The condition does the tapping itself: each check taps once while the report is on top. It
    // ends when another screen is there or when a tap is not taken.
    robot.WaitUntil([&] { return robot.TopType() != SubForm::TYPE_PUBLISH_GAME_REPORT || !robot.TapAnywhere(); });
    return robot.Company().GetMoney() - before;
  }

  static std::int64_t Report(Robot& robot, int intervals) {
    robot.Open(SubForm::CreatePublishGameReport(intervals, 0, false, 0));
    return Collect(robot);
  }

  // The index is joined to the select value by bits, so it must stay below the bits which that
  // value uses.
  static void TapEntry(Robot& robot, int index) { robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | index); }
};

TEST_F(PublishingTest, AReportPaysUpToTheCapAndTheWeekendDoublesThat) {
  Play([](Robot& robot) {
    robot.Start();
    EXPECT_EQ(Report(robot, 1), 0) << "nothing is published";

    const Ref<GameRecord> hit = Publish(robot, 0), flop = Publish(robot, 2);
    const int life = hit->GetLife();
    // With no interval passed, the report pays 30 for each of the two titles and takes no life.
    EXPECT_EQ(Report(robot, 0), 60) << "the least that two titles earn";
    EXPECT_EQ(hit->GetLife(), life);

    // Its downloads and proceeds leave 32 bits behind.
    constexpr int HUGE_LIFE = 20'000'000;
    hit->params_.assign(5, 9999);
    hit->SetLife(HUGE_LIFE);
    // A life below zero must neither pay nor reduce the total, which has to come out at exactly
    // the cap.
    flop->SetLife(-5);
    robot.Company().SetRank(3);
    EXPECT_EQ(Report(robot, MOST_INTERVALS), 3000);
    // 144 chances of 61 in 101 to lose a percent
    EXPECT_GT(hit->GetLife(), HUGE_LIFE / 100 * 30);
    // About 144 * 61 / 101 = 87 losses are to be expected, and 0.99 to the power of 87 leaves some
    // 42 percent. The bounds of 30 and 55 percent leave room for chance on both sides.
    EXPECT_LT(hit->GetLife(), HUGE_LIFE / 100 * 55);

    // Three days after Wednesday is Saturday. The clock counts milliseconds, so the 72 hours are
    // converted first.
    robot.Company().currentTime_ += std::chrono::milliseconds(3 * 24h).count();  // from Wednesday on
    // Opened here and not through Report, because the text has to be read before the taps close
    // the screen. It names the plain cap of 3,000, while the payment is twice that.
    robot.Open(SubForm::CreatePublishGameReport(1, 0, false, 0));
    robot.WaitUntil([&] { return robot.Shows("3,000まで"); });
    EXPECT_EQ(Collect(robot), 6000);
  });
}

TEST_F(PublishingTest, TheOpenListReportsAllIntervalsThatAreDueAndOnlyOnce) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const Ref<GameRecord> game = Publish(robot, 1);
    game->SetLife(1000);
    robot.Open(SubForm::CreatePublishGameList(false));
    // The list is already open when the clock moves to two seconds before the next report. The
    // time to go is in seconds and the clock in milliseconds, hence the factor.
    company.currentTime_ += (company.GetTimeToNextReport() - 2) * 1000;
    // Comes after the move of the clock, as it counts back from the new time: exactly 40 intervals
    // are due.
    company.lastPublishGameReportTime_ = company.currentTime_ - 40 * Balance::UPDATE_PUBLISH_GAME_REPORT_INTERVAL;
    robot.SettleUntil(SubForm::TYPE_PUBLISH_GAME_REPORT, 100);
    // A single interval would leave about 990 of the 1000. Ten losses still leave about 904, so a
    // value below 900 shows that many intervals went into one report.
    EXPECT_LT(game->GetLife(), 900) << "one interval takes a percent at most";
    EXPECT_GT(Collect(robot), 0);
    // Gives a second report time to open. The list must still be on top, since the first one has
    // settled all that was due.
    robot.Step(40);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_PUBLISH_GAME);
  });
}

TEST_F(PublishingTest, ATitleLeavesItsSlotOnlyAfterTheReportsOfANightInWhichTheDeviceSlept) {
  constexpr int MENU = SubForm::TYPE_PUBLISH_GAME_MENU, TITLES = SubForm::TYPE_RELEASED_GAME_LIST,
                QUESTION = SubForm::TYPE_DIALOG;
  // What the slot holds once the report is closed: the old title, nothing, or the other title.
  enum Slot { KEPT, EMPTIED, CHANGED };
  struct Case {
    const char* sleepsAt;
    Slot afterwards;
    Array<std::pair<int, int>> taps;  // on which entry, and the screen that is there then; a first tap may only mark
  };
  // Each path stops with its question unanswered. In the list, entry 0 leads to the menu of the
  // slot. There entry 2 asks about emptying it, and entry 0 leads to the titles.
  const Case cases[] = {
      {"the list", KEPT, {}},
      {"the question whether to empty the slot", EMPTIED, {{0, MENU}, {2, QUESTION}}},
      {"the question whether to run another title", CHANGED, {{0, MENU}, {0, MENU}, {0, TITLES}, {0, QUESTION}}}};
  Play([&](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    for (const Case& c : cases) {
      SCOPED_TRACE(c.sleepsAt);
      // The other title is added second. The list of titles puts the newest first, so it is entry
      // 0 there.
      const Ref<GameRecord> game = Publish(robot, 0), other = AddSoldTitle(robot, "Next", RUNS);
      game->SetLife(1000);
      robot.Open(SubForm::CreatePublishGameList(false));
      for (const auto& [entry, screen] : c.taps) TapEntry(robot, entry), robot.SettleUntil(screen);
      // Ten hours hold 20 half-hour intervals, all of them due on waking.
      robot.Away(10h);
      // The question outlasts the sleep and is answered first. Its effect still has to wait until
      // the report is over, which the check of the slot below shows while the report is open.
      if (!c.taps.empty()) robot.SettleUntil(QUESTION), robot.Tap("はい");
      robot.SettleUntil(SubForm::TYPE_PUBLISH_GAME_REPORT);
      // Five losses of a percent leave about 951 of the 1000, so at least six of the 20 intervals
      // must have counted.
      EXPECT_LT(game->GetLife(), 950) << "some 20 intervals, in each of which it may lose a percent";
      EXPECT_EQ(company.GetPublishGame(0), game);
      EXPECT_GT(Collect(robot), 0);
      robot.SettleUntil(SubForm::TYPE_PUBLISH_GAME);
      EXPECT_EQ(company.GetPublishGame(0), c.afterwards == KEPT ? game : c.afterwards == CHANGED ? other : nullptr);
      robot.Leave();
      // Clears the slot for the next case, which publishes into the same one.
      company.RemovePublishGame(0);
    }
  });
}

TEST_F(PublishingTest, EmptyingASlotBringsNoReportBeforeTheNextHalfHour) {
  constexpr std::int64_t MINUTE = 60'000;
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Publish(robot, 0);
    // Goes to the next report time and ten minutes beyond. The first part is in seconds and
    // becomes milliseconds.
    company.currentTime_ += company.GetTimeToNextReport() * 1000 + 10 * MINUTE;
    company.RefreshLastPublishGameReportTime();  // at ten past
    company.currentTime_ += 25 * MINUTE;
    robot.Open(SubForm::CreatePublishGameList(false));
    // 25 + 6 = 31 minutes have now passed since the refresh, so one interval is due although the
    // list was opened with none. The assertion below makes sure of that before the slot is
    // emptied.
    company.currentTime_ += 6 * MINUTE;
    ASSERT_EQ(company.GetPublishGameReportCount(), 1);
    TapEntry(robot, 0);
    robot.Step(5);
    TapEntry(robot, 2);
    robot.SettleUntil(SubForm::TYPE_DIALOG);
    robot.Tap("はい");
    // The wait is short on purpose: a report that opened first would hold the title in its slot
    // and let the 20 run out.
    robot.WaitUntil([&] { return !company.GetPublishGame(0); }, 20);
  });
}

TEST_F(PublishingTest, AReleaseReportsWhatIsDueThenAsksForASlotAndThenOpensTheList) {
  Play([](Robot& robot) {
    robot.Start();
    Publish(robot, 0);
    // A reference, so that the changes here and further down reach the company itself.
    std::int64_t& lastReport = robot.Company().lastPublishGameReportTime_;
    lastReport -= 20 * Balance::UPDATE_PUBLISH_GAME_REPORT_INTERVAL;
    ReleaseTitle(robot, RUNS);
    robot.Open(SubForm::CreateSellingStart(robot.Company().GetRoom(0)));
    const EventData& request = *World().dataMan_->eventData_[EventData::EV_PUBLISH_BEFORE_AUTO_SELECT];
    // Taps only while the start of the sale is on top. A tap on the report would begin to collect
    // it before the checks.
    robot.SettleUntil([&] {
      if (robot.TopType() == SubForm::TYPE_SELLING_START) robot.TapAnywhere();
      return robot.TopType() == SubForm::TYPE_PUBLISH_GAME_REPORT;
    });
    // The request for a slot must not have run yet, as the report goes first. It runs with the
    // talk that follows the payment.
    EXPECT_FALSE(request.IsExecuted());
    EXPECT_GT(Collect(robot), 0);
    robot.WaitFor(SubForm::TYPE_TALK);
    EXPECT_TRUE(request.IsExecuted());

    robot.SettleUntil(SubForm::TYPE_PUBLISH_GAME);
    // One interval is due again, yet the open list keeps to its countdown and shows no report
    // within the next 40 steps.
    lastReport -= Balance::UPDATE_PUBLISH_GAME_REPORT_INTERVAL;
    robot.Step(40);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_PUBLISH_GAME) << "the next report waits for the end of the countdown";
  });
}

TEST_F(PublishingTest, AReportFromTheOfficeLeadsToItsSlotAndIsSaved) {
  Play([](Robot& robot) {
    robot.Start();
    Publish(robot, 2);
    // From zero, the money in the saved game is just what the report has paid: 30, the least for
    // one title.
    robot.Company().money_ = 0;
    robot.Open(SubForm::CreatePublishGameReport(0, 0, true, 2));
    Collect(robot);
    robot.SettleUntil(SubForm::TYPE_PUBLISH_GAME);
    EXPECT_TRUE(robot.Shows("Live 2"));
    robot.Leave();
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), 30);
  });
}

TEST_F(PublishingTest, ASlotTakesOnlyALongRunningTitleThatIsInNoOther) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // The order of adding sets the rows of the list, newest first: "Live 0" is row 0, "Paid" is
    // row 1 and "Spare" is row 2.
    const Ref<GameRecord> spare = AddSoldTitle(robot, "Spare", RUNS);
    AddSoldTitle(robot, "Paid", Proposal::DEVELOP_POLICY_PAY);
    Publish(robot, 0);
    robot.Open(SubForm::CreatePublishGameList(false));
    // Slot 1 is empty, so the second entry of its menu has no title to work on and can only say
    // so.
    TapEntry(robot, 1);
    robot.Step(5);
    TapEntry(robot, 1);
    robot.WaitUntil([&] { return robot.Shows("作品がありません。"); });
    robot.Settle();

    TapEntry(robot, 0);
    robot.SettleUntil(SubForm::TYPE_RELEASED_GAME_LIST);
    for (const auto& [row, refusal] : {std::pair{0, "既に公開されています。"}, {1, "このゲームは運営できません。"}}) {
      TapEntry(robot, row);
      // The text is copied into the lambda under a new name, since a structured binding can't be
      // captured by reference before C++20.
      robot.WaitUntil([&, text = refusal] { return robot.Shows(text); });
      robot.Settle();
    }
    TapEntry(robot, 2);
    // A no must leave the number of running titles at one. The same row is then tapped again for
    // the yes.
    robot.Tap("いいえ");
    EXPECT_EQ(company.GetPublishGamesNum(), 1);
    TapEntry(robot, 2);
    robot.Tap("はい");
    robot.Settle();
    EXPECT_EQ(company.GetPublishGame(1), spare);
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_PUBLISH_GAME);

    TapEntry(robot, 0);
    robot.Step(5);
    TapEntry(robot, 2);
    robot.SettleUntil(SubForm::TYPE_DIALOG);
    robot.Tap("はい");
    robot.SettleUntil(SubForm::TYPE_PUBLISH_GAME);
    EXPECT_FALSE(company.GetPublishGame(0));
  });
  Play([](Robot& robot) {
    robot.Continue();
    // Emptying slot 0 doesn't move the others up: "Spare" is still in slot 1 after the game is
    // loaded.
    EXPECT_EQ(robot.Company().GetPublishGame(1)->GetOriginalName(), "Spare");
  });
}

TEST_F(PublishingTest, TheDetailsOpenAtTheTappedTitleAndWrapAround) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Open(SubForm::CreateReleasedGameList(SubForm::RELEASED_GAME_LIST_MODE_BROWSE, 0, false));
    robot.Press("return");
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_RELEASED_GAME_LIST) << "an empty list has nothing to open";
    robot.Back();

    for (const char* name : {"First", "Second", "Third", "Fourth", "Fifth"}) AddSoldTitle(robot, name, RUNS);
    robot.Open(SubForm::CreateReleasedGameList(SubForm::RELEASED_GAME_LIST_MODE_BROWSE, 0, false));
    // "First" is the oldest of five and therefore at the bottom, so the list is dragged until it
    // can be tapped.
    robot.Drag(GameView::ID_CAMERA, 0, 0, -110);
    robot.Step(10);
    robot.Tap("First");
    robot.WaitFor(SubForm::TYPE_RELEASED_GAME_DETAIL);
    EXPECT_TRUE(robot.Shows("5/5"));
    // From 5 of 5, one step to the right goes round to 1 of 5.
    robot.Press("right");
    EXPECT_TRUE(robot.Shows("1/5"));
  });
}

}  // namespace
