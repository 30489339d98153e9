/*
 * Plays titles through their sale and compares downloads, chart ranks, reviews, release events,
 * names and prices with known figures. StartSale plans, releases and starts a title with one value
 * in its five parameters, and Tick then drives it. The expected numbers rest on clock steps of 50
 * and ten periods of 80 ticks. Tests with two Play blocks save in the first and continue in the
 * second, to show what a restart keeps.
 */
#include <set>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/subforms/develop/Release.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

namespace {

using ProposalTest = GameTest;

constexpr int TICKS_OF_A_PERIOD = 80;

/// As the office does it.
void Tick(Proposal& title, int ticks = 1) {
  for (int tick = 0; tick < ticks; ++tick) {
    // Sales count for the period the clock is in now, so they come before the clock moves: the
    // 80th tick still sells for the old period.
    title.UpdateSales();
    title.AdvanceTime(50);
  }
}

Ref<Proposal> StartSale(Robot& robot, int policy, int param) {
  const Ref<Proposal> title = PlanTitle(robot);
  // Set before the release, so that the targets made when sales start are built from these values.
  title->developPolicy_ = policy;
  title->params_.assign(5, param);
  ReleaseTitle(robot, title);
  title->StartSales();
  return title;
}

TEST_F(ProposalTest, ASaleOfAnyQualityRunsItsCourseAndPaysWhatItCounts) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    for (const int param : {0, 120, 2000, 99999}) {
      for (const int policy : {Proposal::DEVELOP_POLICY_PAY, Proposal::DEVELOP_POLICY_FREE}) {
        SCOPED_TRACE(testing::Message() << "parameters " << param << ", policy " << policy);
        company.userReview_.RemoveAllElements();
        const std::int64_t money = company.GetMoney();
        const Ref<Proposal> title = StartSale(robot, policy, param);

        int ticks = 0;
        for (std::int64_t downloads = 0; title->IsSaling(); ++ticks) {
          ASSERT_EQ(title->GetPeriod(), ticks / TICKS_OF_A_PERIOD);
          Tick(*title);
          // The exchange stores the new total and hands back that of the tick before, so a total
          // that shrinks by even one fails here.
          ASSERT_GE(title->GetTotalDownloads(), std::exchange(downloads, title->GetTotalDownloads()));
          ASSERT_TRUE(1 <= title->rank_ && title->rank_ <= 999);
          ASSERT_TRUE(1 <= title->bestWeeklyRank_ && title->bestWeeklyRank_ <= title->weeklyRank_);
          ASSERT_LE(title->weeklyRank_, 999);
        }
        // Ten periods of 80 ticks. The title needs 60 more ticks, or 3000 on the clock, before its
        // sale counts as ended, so no longer selling and having ended are two different states.
        EXPECT_EQ(ticks, 800);
        Tick(*title, 59);
        EXPECT_FALSE(title->IsSaleEnd());
        Tick(*title);
        EXPECT_TRUE(title->IsSaleEnd());

        EXPECT_EQ(company.GetMoney() - money, title->totalProceeds_);
        EXPECT_EQ(title->reviewsNum_, 10);
        EXPECT_TRUE(100 <= title->review_ && title->review_ <= 500);
        EXPECT_EQ(company.userReview_.Size(), 3);
        for (int period = 0; period < Proposal::PERIODS_NUM; ++period) {
          EXPECT_NEAR(title->periodDownloads_[period], title->periodMaxDownloads_[period], 48) << period;
        }
      }
    }
  });
}

TEST_F(ProposalTest, TargetsFollowTheCurveThePolicyTheHardwareAndBoosts) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Proposal> title = StartSale(robot, Proposal::DEVELOP_POLICY_FREE, 500);
    const Array<int> base = title->periodMaxDownloads_;
    const int sell = GameRecord::GetGameStatus(GameRecord::GAME_STATUS_TYPE_SELL, title->params_);
    EXPECT_EQ(base[2], title->GetUsersNum() / 20 + sell * 10) << "the peak";
    constexpr double lastRate = 0.1403;  // the last period's share of the peak
    // The users' part is the same in both periods and cancels out. With a sell value of 100 the
    // rest falls from 1000 to about 140, a gap of 860.
    EXPECT_NEAR(base[2] - base[9], (1 - lastRate) * sell * 10, 15);

    Tick(*title, 2 * TICKS_OF_A_PERIOD);
    // After 160 ticks period 2 has just begun, and a boost given here is over one tick later: the
    // target is back at its base, but the downloads already made stay.
    title->BoostDownloads(1000);
    Tick(*title);
    EXPECT_EQ(title->periodMaxDownloads_[2], base[2]);
    EXPECT_GT(title->periodDownloads_[2], base[2]) << "a boost sells, however soon it ends";

    Tick(*title, 2 * TICKS_OF_A_PERIOD);
    // This is tick 321, one tick into period 4. The halving runs from the present period to the
    // last and leaves the finished period 3 alone. Once period 5 begins the boost is over, and
    // period 4 keeps its halved target.
    title->BoostDownloads(50);
    EXPECT_EQ(title->periodMaxDownloads_[3], base[3]);
    EXPECT_EQ(title->periodMaxDownloads_[4], base[4] / 2);
    EXPECT_EQ(title->periodMaxDownloads_[9], base[9] / 2);
    Tick(*title, TICKS_OF_A_PERIOD);
    EXPECT_EQ(title->periodMaxDownloads_[4], base[4] / 2);
    EXPECT_EQ(title->periodMaxDownloads_[5], base[5]);
    EXPECT_FALSE(title->IsBadEvent());

    title->developPolicy_ = Proposal::DEVELOP_POLICY_PAY;
    EXPECT_EQ(title->GetBasePeriodMaxDownloads(2), base[2] / 10);

    title->developPolicy_ = Proposal::DEVELOP_POLICY_FREE;
    // The fan numbers stay the same for the three calls below, so the differences in the peak come
    // from the hardware row.
    for (Fan& fan : robot.Company().fans_) fan.fansNum_ = 900000000;
    const auto peakOn = [&](int hardwareId) {
      title->hardware_ = World().dataMan_->hardwareData_[hardwareId];
      return title->GetBasePeriodMaxDownloads(2);
    };
    EXPECT_EQ(peakOn(0), 1500000);
    EXPECT_EQ(peakOn(1), 8200000);
    EXPECT_GT(peakOn(2), 30000000) << "a hundred times this is beyond 32 bits";
  });
}

TEST_F(ProposalTest, MilestonesComeOneATickAndTheRecordIsMarkedOnce) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Proposal> title = StartSale(robot, Proposal::DEVELOP_POLICY_FREE, 120);
    // Large enough for the first tick to pass a million downloads. At a price of 1000 the proceeds
    // equal the downloads, but the product on the way there is too large for 32 bits: 3000000 *
    // 1000 is 3000000000.
    title->periodMaxDownloads_[0] = 90000000;
    title->price_ = 1000;
    Tick(*title);
    EXPECT_EQ(title->totalProceeds_, title->GetTotalDownloads()) << "downloads times price is beyond 32 bits";
    EXPECT_EQ(title->fukidashiStr_, "100万DL!!");
    Tick(*title);
    EXPECT_EQ(title->fukidashiStr_, "1000万DL!!");

    Tick(*title, 20);
    // The total goes on beating the stored maximum, which follows it, but the mark must not start
    // over with each tick; 22 ticks into the sale its count stands at 79.
    EXPECT_EQ(title->newRecordFrame_, 79);
    EXPECT_EQ(World().save_->lngs[AppData::SAVEL_DOWNLOADS_MAX], title->GetTotalDownloads());
  });
}

TEST_F(ProposalTest, TheWeeklyChartFollowsTheCurveAndRanksByQualityThePreviousTitleAndTheGenre) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Proposal> first = StartSale(robot, Proposal::DEVELOP_POLICY_FREE, 400);
    IdeaData& genre = *first->GetIdea(IdeaData::TYPE_GENRE);
    // If today is 3, this gives (3 + 5) % 7 = 1, which puts today two days after the boom day.
    genre.boomDayOfWeek_ = (AppData::GetDayOfWeek() + 5) % 7;  // two days after its own it has no trend
    first->UpdateWeeklyRank();
    EXPECT_EQ(first->GetWeeklyRankMax(), 311);
    // The period adds a distance to the title's own figure of 311: 270 at the start, -10 at the
    // peak, 40 at the end. The best rank keeps the 301 of the peak while the present one sinks to
    // 351.
    EXPECT_EQ(first->weeklyRank_, 311 + 270);
    Tick(*first, 3 * TICKS_OF_A_PERIOD);
    EXPECT_EQ(first->bestWeeklyRank_, 311 - 10) << "the peak";
    Tick(*first, 7 * TICKS_OF_A_PERIOD);
    EXPECT_EQ(first->weeklyRank_, 311 + 40);
    EXPECT_EQ(first->bestWeeklyRank_, 311 - 10);

    struct Case {
      int param, genreRank, previous, best;
    };
    // Better parameters do not always give a better rank: with genre rank 3 a value of 1500 ends
    // at 766, far behind the 326 of 400, while genre rank 4 lifts it to 43.
    constexpr Case CASES[] = {{0, 3, 999, 949},    {400, 3, 500, 326}, {400, 3, 100, 295}, {1000, 3, 100, 133},
                              {1500, 3, 500, 766}, {1500, 4, 500, 43}, {5000, 3, 500, 30}, {5000, 4, 500, 1}};
    const Ref<Proposal> title = StartSale(robot, Proposal::DEVELOP_POLICY_FREE, 0);
    ASSERT_EQ(title->GetIdea(IdeaData::TYPE_GENRE), &genre);
    for (const auto& [param, genreRank, previous, best] : CASES) {
      SCOPED_TRACE(testing::Message() << param << ", genre " << genreRank << ", after a " << previous);
      title->params_.assign(5, param);
      genre.rank_ = genreRank;
      // The last record belongs to the title now on sale, so the one before it is that of the
      // first title.
      robot.Company().GetPrevGameRecord(robot.Company().GetLastGameRecord())->weeklyRank_ = previous;
      EXPECT_EQ(title->GetWeeklyRankMax(), best);
    }
  });
}

TEST_F(ProposalTest, ReviewersOftenTakeAPointFromGoodTitlesOfAPlainGenre) {
  Play([](Robot& robot) {
    robot.Start();
    struct Case {
      int param, genreRank, hardwareId, points, percentLowered;
    };
    constexpr Case CASES[] = {{2000, 3, 0, 4, 52}, {2000, 3, 1, 4, 40}, {2000, 4, 0, 4, 0}, {500, 3, 0, 3, 0}};
    const Ref<Proposal> title = StartSale(robot, Proposal::DEVELOP_POLICY_FREE, 0);
    for (const auto& [param, genreRank, hardwareId, points, percentLowered] : CASES) {
      SCOPED_TRACE(testing::Message() << param << ", genre " << genreRank << ", hardware " << hardwareId);
      title->params_.assign(5, param);
      title->GetIdea(IdeaData::TYPE_GENRE)->rank_ = genreRank;
      title->hardware_ = World().dataMan_->hardwareData_[hardwareId];
      int lowered = 0;
      for (int review = 0; review < 2000; ++review) {
        title->Review(2);
        if (title->lastAddedReviewPoint_ == points) continue;
        ASSERT_EQ(title->lastAddedReviewPoint_, points - 1);
        ++lowered;
      }
      // 2000 reviews make 20 per percent: 52 percent means 1040, give or take 104. At 0 percent
      // the margin is 0 too, so a single lowered review fails.
      EXPECT_NEAR(lowered, percentLowered * 20, percentLowered * 2);
    }
  });
}

TEST_F(ProposalTest, EveryTitleGetsAllItsReleaseEvents) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // A reference into the save, raised by the test itself when it clears an event. Nothing here
    // sets it back, so a new sale has to start it at 0.
    int& done = World().save_->ints[AppData::SAVEI_RELEASE_EVENT_EXE_COUNT];
    for (const auto& [param, events] : {std::pair{60, 1}, {130, 2}, {900, 3}}) {
      std::set<int> firstPeriods;
      // The period of the first event varies from sale to sale, so many sales are needed to meet
      // the possible ones: 2, 5 and 8 for a single event, just 2 when there are three.
      for (int sale = 0; sale < 24; ++sale) {
        const Ref<Proposal> title = StartSale(robot, Proposal::DEVELOP_POLICY_FREE, param);
        ASSERT_EQ(GameRecord::GetEventExecNum(title->params_), events);
        while (title->IsSaling()) {
          Tick(*title);
          if (company.releaseEvent_.IsEmpty()) continue;
          EXPECT_FALSE(company.currentReleaseEvents_.IsEmpty());
          company.releaseEvent_.RemoveAllElements();
          if (done++ == 0) firstPeriods.insert(title->GetPeriod());
        }
        EXPECT_EQ(done, events);
      }
      EXPECT_EQ(firstPeriods, (events == 1 ? std::set{2, 5, 8} : events == 2 ? std::set{2, 5} : std::set{2}));
    }
  });
}

TEST_F(ProposalTest, NamesJoinTwoWordsWithAParticleOnlyWhenThereIsRoom) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Proposal> title = PlanTitle(robot);
    const auto namesOf = [&](const std::string& genreWord, const std::string& contentWord) {
      title->GetIdea(IdeaData::TYPE_GENRE)->randomNameList_ = {"unused", genreWord};
      title->GetIdea(IdeaData::TYPE_CONTENT)->randomNameList_ = {contentWord};
      title->randomGenreNameIndex_ = 1;
      std::set<std::string> names;
      for (int i = 0; i < 200; ++i) title->DecideGameName(), names.insert(title->GetName(Proposal::NAME_TYPE_GAME));
      return names;
    };
    EXPECT_EQ(namesOf("あいうえお", "かきくけこ"),
              (std::set<std::string>{"あいうえおかきくけこ", "かきくけこあいうえお"}));
    // One byte shorter in UTF-8: 15 + 14 is 29 against 30 for the pair above, and that leaves room
    // for a particle. Eight names come out instead of two.
    const std::set<std::string> shorter = namesOf("あいうえお", "かきくけ12");
    EXPECT_EQ(shorter.size(), 8u);
    EXPECT_TRUE(shorter.contains("かきくけ12とあいうえお"));
  });
}

TEST_F(ProposalTest, ATunedUpTitleKeepsItsPriceOverARestart) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Proposal> title = StartSale(robot, Proposal::DEVELOP_POLICY_PAY, 100);
    ASSERT_EQ(title->price_, 65);
    // Raised after the price was fixed at 65. If loading worked the price out again, it would
    // start from 3000 and not from 100.
    title->params_.assign(5, 3000);
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(World().proposal_->price_, 65);
  });
}

TEST_F(ProposalTest, ASequelThatWasSavedAsAPlanMarksTheListedPredecessor) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    ReleaseTitle(robot, Proposal::DEVELOP_POLICY_PAY);
    World().proposal_ = nullptr;
    company.GetLastGameRecord()->seriesCount_ = 2;
    company.AddProposalStock(
        company.AddSeriesProposal(company.GetLastGameRecord(), company.GetLeader()->uniqueId_, 100));
    company.RemoveAllProposals();
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    // Fetched before the release, after which the last record is the sequel's own. The mark must
    // land on this listed record, so the loaded plan has to point at it and not at a copy.
    const Ref<GameRecord> predecessor = robot.Company().GetLastGameRecord();
    const Ref<Proposal> sequel = robot.Company().proposalStock_.FirstElement();
    EXPECT_EQ(sequel->GetName(Proposal::NAME_TYPE_GAME), "Robo Quest3");
    EXPECT_EQ(sequel->GetName(Proposal::NAME_TYPE_PROPOSAL), "Robo Quest2続編");
    sequel->EnableFestival(0);
    EXPECT_EQ(sequel->GetStaminaCost(), sequel->GetGenreStaminaCost() + 2);

    ReleaseTitle(robot, sequel);
    EXPECT_TRUE(predecessor->isMadeSeries_);
  });
}

TEST_F(ProposalTest, ASequelThatWaitsContinuesTheNewestOfItsSeries) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    ReleaseTitle(robot, Proposal::DEVELOP_POLICY_PAY);
    World().proposal_ = nullptr;
    const Ref<GameRecord> first = company.GetLastGameRecord(), namesake = New<GameRecord>(*first);
    company.AddGameRecord(namesake);
    const auto plan = [&] { return company.AddSeriesProposal(first, company.GetLeader()->uniqueId_, 100); };
    // Three plans continue the same game: one is held by the test, one goes to the stock, one
    // waits in the open list. Releasing the first must move the other two on to its record, so
    // they become number 3.
    const Ref<Proposal> chosen = plan(), stocked = plan();
    company.RemoveAllProposals();
    company.AddProposalStock(stocked);
    const Ref<Proposal> awaited = plan();

    RecordRelease(*chosen);
    EXPECT_EQ(company.GetLastGameRecord()->GetName(), "Robo Quest2");
    EXPECT_TRUE(first->isMadeSeries_ && namesake->isMadeSeries_) << "neither can be continued again";
    EXPECT_EQ(stocked->GetName(Proposal::NAME_TYPE_PROPOSAL), "Robo Quest2続編");
    EXPECT_EQ(awaited->GetName(Proposal::NAME_TYPE_GAME), "Robo Quest3");

    const Ref<GameRecord> newcomer = New<GameRecord>(*first);
    company.AddGameRecord(newcomer);
    EXPECT_EQ(company.AddSeriesProposal(newcomer, company.GetLeader()->uniqueId_, 100)->lastGame_, newcomer)
        << "its namesakes are another series";

    company.RemoveAllProposals();
    // Points back at a game that already has a successor. Continued from there, the plan would
    // become a second Robo Quest2; the next block expects number 3.
    stocked->lastGame_ = first;  // as older saves have it
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    Player& company = robot.Company();
    const Ref<Proposal> stocked = company.proposalStock_.FirstElement();
    company.RemoveProposalStock(stocked);
    RecordRelease(*stocked);
    EXPECT_EQ(company.GetLastGameRecord()->GetName(), "Robo Quest3");
    EXPECT_EQ(stocked->GetName(Proposal::NAME_TYPE_GAME), "Robo Quest3");
  });
}

}  // namespace
