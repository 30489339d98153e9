/*
 * Plays the office sale from a title's release to its report and checks the figures that every
 * step leaves behind. A test body runs inside Play, where a robot starts a company and steps the
 * game; a second Play in the same test stands for a restart and finds the saves of the first.
 * Three tests put an event straight into a list of the company and call the overlay's static
 * Update by hand, so that they can count ticks exactly. The tests about screens let the game run
 * until a wanted state is reached.
 */
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/ReleaseEventData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/office/BuyerPanels.h"
#include "game/play/office/GameForm.h"
#include "game/play/office/ReleaseRoulette.h"
#include "game/play/office/TrophyBanner.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

namespace {

using OfficeSaleTest = GameTest;

/// The ticks that an overlay takes to use up its list.
int TicksUntilEmpty(const auto& list, void (*update)()) {
  // The limit of 1000 keeps a list that never empties from hanging the test; the caller then gets
  // 1000, which matches none of the expected counts.
  int ticks = 0;
  for (; !list.IsEmpty() && ticks < 1000; ++ticks) update();
  return ticks;
}

TEST_F(OfficeSaleTest, BuyersBringFansAndMoneyByGradeAndPolicy) {
  // One review and its effect: fans is the change in the buyer's fan group, copiesPaid the number
  // of copies that must be charged, and ticks how long the overlay keeps the review.
  struct Case {
    int policy, grade, age, fans, copiesPaid, ticks;
  };
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    constexpr int pay = Proposal::DEVELOP_POLICY_PAY, free = Proposal::DEVELOP_POLICY_FREE;
    // At the same grade 1, a paid title loses 20 fans and one with DEVELOP_POLICY_FREE_AND_PUBLISH
    // loses 1. Of the two buyers of a free title, the one of age 0 pays nothing, while the one of
    // age 2 pays for 7 copies and keeps the overlay busy for 262 ticks instead of 191.
    for (const Case& buyer : {Case{pay, 1, 1, -20, 0, 191},
                              {Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH, 1, 1, -1, 0, 191},
                              {pay, 2, 1, 0, 0, 191},
                              {pay, 3, 1, 10, 0, 191},
                              {free, 3, 0, 1, 0, 191},
                              {free, 3, 2, 1, 7, 262}}) {
      const Ref<Proposal> title = ReleaseTitle(robot, buyer.policy);
      // The groups lie in pairs by age, and the 1 picks the one for gender 1, which the review
      // below uses: age 0 gives index 1, age 2 gives index 5.
      Fan& group = company.fans_[1 + 2 * buyer.age];
      // Starting from 100 leaves room for the largest loss, which ends at 80.
      group.fansNum_ = 100;
      // Read after the release, so that whatever the release itself does to the money stays out of
      // the difference.
      const std::int64_t money = company.GetMoney();
      company.userReview_.AddElement({.grade = buyer.grade, .age = buyer.age, .gender = 1, .copies = 7});

      EXPECT_EQ(TicksUntilEmpty(company.userReview_, BuyerPanels::Update), buyer.ticks) << buyer.grade;
      EXPECT_EQ(group.fansNum_, 100 + buyer.fans);
      // With copiesPaid at 7 the company must gain 70 times the price; at 0 the money may not move
      // at all.
      EXPECT_EQ(company.GetMoney() - money, title->price_ * buyer.copiesPaid * 10);
      EXPECT_EQ(title->totalProceeds_, company.GetMoney() - money);
      // ReleaseTitle runs anew for each buyer, so the count and the proceeds are those of one
      // review.
      EXPECT_EQ(title->reviewsNum_, 1);
    }
  });
}

TEST_F(OfficeSaleTest, TheRouletteStopsOnAWholeRowAndBoostsByIt) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    AppData& world = *AppData::GetInstance();
    Player& company = robot.Company();
    for (const int rows : {1, 2, 5}) {
      const int count = world.save_->ints[AppData::SAVEI_RELEASE_EVENT_EXE_COUNT];
      company.ExeReleaseEvent(count);
      // The drawn events give way to the first rows of the table, in table order. A row's place on
      // the roulette is then also its index in releaseEventData_, which the check of the ratio
      // relies on.
      company.currentReleaseEvents_.RemoveAllElements();
      for (int i = 0; i < rows; ++i) company.currentReleaseEvents_.AddElement(world.dataMan_->releaseEventData_[i]);
      for (int tick = 0; tick < 60; ++tick) ReleaseRoulette::Update();

      const Array<int>& offsets = *company.eventStringsOffsetY_;
      // The row that stands still in view has offset 0. If none has, the search ends at the
      // array's length, and the assertion below stops the test before that number is used as an
      // index.
      const int shown = static_cast<int>(std::ranges::find(offsets, 0) - offsets.begin());
      ASSERT_LT(shown, rows);
      EXPECT_EQ(world.proposal_->downloadRatio_, world.dataMan_->releaseEventData_[shown]->upRate_);
      // Together with the 60 ticks above, a run takes 144 ticks, however many rows there are.
      EXPECT_EQ(TicksUntilEmpty(company.releaseEvent_, ReleaseRoulette::Update), 84);
      // A run raises the count by exactly one, and the next round reads the new value before it
      // starts.
      EXPECT_EQ(world.save_->ints[AppData::SAVEI_RELEASE_EVENT_EXE_COUNT], count + 1);
    }
  });
}

TEST_F(OfficeSaleTest, ATrophyCountsWhenItsBannerHasGone) {
  Play([](Robot& robot) {
    robot.Start();
    const TrophyData& trophy = *DataManager::GetInstance()->trophyData_[0];
    robot.Company().trophyEvent_.AddElement({.trophyId = 0});
    // The banner takes 150 ticks. After 149 the trophy must still be open, and the one that
    // removes the event from the list also completes it.
    for (int tick = 0; tick < 149; ++tick) TrophyBanner::Update();
    EXPECT_FALSE(trophy.IsComplete());
    EXPECT_EQ(TicksUntilEmpty(robot.Company().trophyEvent_, TrophyBanner::Update), 1);
    EXPECT_TRUE(trophy.IsComplete());
  });
}

TEST_F(OfficeSaleTest, EventsKeepTheirPlacesInTheSave) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // Each value is the field's place in the stored array, not its place in the struct: step comes
    // first with 1, grade fourth, y fourteenth and copies last with 15. A field that moves in the
    // save breaks the rising row searched for below.
    company.userReview_.AddElement({.grade = 4,
                                    .age = 5,
                                    .gender = 9,
                                    .word = 8,
                                    .hardware = 13,
                                    .copies = 15,
                                    .y = 14,
                                    .step = 1,
                                    .frame = 2,
                                    .x = 3,
                                    .buyer = {6, 7},
                                    .companion = {10, 11},
                                    .friends = 12});
    company.releaseEvent_.AddElement({1, 2, 3, 4, 5, 6, 7, 8, 9, 10});
    SaveWriter out;
    company.Serialize(out);
    Bytes block = out.TakeBytes();

    // Builds the bytes of a list with one event, the count 1 followed by the array, and looks for
    // them in the block. The result is a range inside block itself; it is empty, and so counts as
    // false, when nothing matches.
    const auto find = [&](const Array<int>& numbers) {
      SaveWriter stored;
      stored.WriteInt(1);
      stored.WriteIntArray(numbers);
      return std::ranges::search(block, stored.TakeBytes());
    };
    // The ten values of the release event are stored between two zeros, so its array has 12
    // numbers.
    EXPECT_TRUE(find({0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 0}));
    const auto review = find({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15});
    ASSERT_TRUE(review);

    // An old save doesn't tell how many copies were bought.
    constexpr int lengthAt = 8, number = 4;
    // This byte carries the length of the array, so 15 becomes 14. The range refers to block, so
    // the write changes the save itself; the next line cuts the four bytes of the last number,
    // copies, to match.
    review[lengthAt] = 14;
    block.erase(review.end() - number, review.end());
    SaveReader in(block, SaveSlots::LAST_SAVEDATA_VERSION);
    const Ref<Player> loaded = New<Player>();
    loaded->Deserialize(in);
    // The reader must use up the block exactly. Had it still taken 15 numbers for the review,
    // everything stored after it would be read from the wrong place.
    EXPECT_TRUE(in.AtEnd());
    EXPECT_EQ(loaded->userReview_.FirstElement().y, 14);
    EXPECT_EQ(loaded->userReview_.FirstElement().copies, 0);
    EXPECT_EQ(loaded->releaseEvent_.FirstElement().chosen, 10);
  });
}

TEST_F(OfficeSaleTest, TheSaleWaitsForTheScreensOfTheRelease) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Proposal> title = ReleaseTitle(robot, Proposal::DEVELOP_POLICY_PAY);
    // One screen goes into the ordinary queue and one into the delayed one. The sale may not have
    // started even when the second, delayed screen is showing.
    AppData::AddEventForm(SubForm::CreateDialog("first"));
    AppData::AddDelayEventForm(SubForm::CreateDialog("second"));
    robot.SettleUntil([&] { return robot.Shows("second"); });
    EXPECT_FALSE(title->IsStarted());
    robot.SettleUntil([&] { return title->GetTotalDownloads() > 0; });
    // The company's record of its last game must keep step with the downloads of the running
    // title.
    EXPECT_EQ(robot.Company().GetLastGameRecord()->downloads_, title->GetTotalDownloads());
  });
}

TEST_F(OfficeSaleTest, ARestartBeforeTheCeremonyBringsItBack) {
  Play([](Robot& robot) {
    robot.Start();
    ReleaseTitle(robot, Proposal::DEVELOP_POLICY_PAY);
    // Saved after the release but before the sale has started, so the restart has to show the
    // opening screen again instead of going on selling.
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_SELLING_START);
    EXPECT_FALSE(AppData::GetInstance()->proposal_->IsStarted());
  });
}

TEST_F(OfficeSaleTest, ARunningSaleGoesOnAfterARestartEvenWhenAGiftWasSent) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    AppData& world = *AppData::GetInstance();
    robot.SettleUntil([&] { return world.proposal_->GetPeriod() == 1; });
    // Set just before the save, so that the flag is stored. After the restart it must be cleared,
    // without disturbing the sale or its period.
    world.BitOn(AppData::FLAG_RANK_UP_GIFT_SENT);
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    const AppData& world = *AppData::GetInstance();
    EXPECT_EQ(robot.Top(), world.frmGame_);
    EXPECT_EQ(world.proposal_->GetPeriod(), 1);
    EXPECT_FALSE(world.Check(AppData::FLAG_RANK_UP_GIFT_SENT));
  });
}

TEST_F(OfficeSaleTest, IsSavedBeforeAndAfterItsReport) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    // Leaves the last 1000 of the sales time to the running game, so that the sale ends by itself
    // and brings up its own screens.
    AppData::GetInstance()->proposal_->AdvanceTime(Proposal::SALES_TIME - 1000);
    robot.SettleUntil(SubForm::TYPE_SELLING_END);
    const Array<Ref<SubForm>> screens = SubForm::OnStack();
    // The automatic save shares the stack with the report, so the finished sale is stored while
    // the report is still open.
    ASSERT_EQ(screens.Length(), 2);
    EXPECT_EQ(screens[0]->type_, SubForm::TYPE_AUTO_SAVE);
  });
  Play([](Robot& robot) {
    // The first run never saved by the robot's hand, so this continues from the game's own save:
    // no time is left, and the report must come once more.
    robot.Continue();
    EXPECT_EQ(World().proposal_->restTime_, 0);
    robot.SettleUntil(SubForm::TYPE_SELLING_END);
  });
}

}  // namespace
