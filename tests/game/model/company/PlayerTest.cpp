/*
 * Checks the company's own rules over time: limits of coins, points and stamina, the day that
 * changes at 04:00, clocks that jump, and the lists of staff, games and prizes. Most tests put the
 * company into a state by writing its fields, move the clock with LogIn or let the Robot run
 * frames, and then read the result. Tables such as festivals and awards are reached through the
 * DataManager singleton and changed in place. The tests with two sessions save in the first and
 * compare after Continue in the second.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/FestivalData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "robot/GameTest.h"

namespace {

using PlayerTest = GameTest;

constexpr std::int64_t MINUTE = 60000, HOUR = 60 * MINUTE;

/// Today's or tomorrow's 04:00.
std::int64_t DayStart(const Player& company) {
  return Player::GetNextDay4Hour(company.GetCurrentTime()).GetTimeInMillis();
}

// Moves the company's clock forwards or backwards. The server time has to be set first, because
// UpdateCurrentTime is what applies it along with everything that depends on the elapsed time.
void LogIn(Player& company, std::int64_t time) {
  company.serverTime_ = time;
  company.UpdateCurrentTime();
}

// Gives all five parameters the same value, so that one number decides how good the game is. The
// caller gets the same record that was handed to the company, which lets tests look for it in the
// lists.
Ref<GameRecord> Release(Player& company, int param) {
  Ref<GameRecord> game = New<GameRecord>();
  game->params_.assign(5, param);
  company.AddGameRecord(game);
  return game;
}

TEST_F(PlayerTest, AFullInspirationGaugeWaitsForAFreeMeetingPoint) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const int full = company.GetInspirationPointMax();
    // With no room for another meeting point the full gauge must neither be converted nor emptied,
    // however many frames pass.
    company.meetingPoint_ = Balance::MEETING_POINT_MAX;
    company.AddInspirationPoint(full, true);
    robot.Skip(10);
    EXPECT_EQ(company.GetInspirationPoint(), full);
    EXPECT_TRUE(company.UseMeetingPoint(1));
    robot.Skip(10);
    EXPECT_EQ(company.GetMeetingPoint(), Balance::MEETING_POINT_MAX - 1);
  });
}

TEST_F(PlayerTest, CoinsAndMeetingPointsKeepTheirLimits) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const int coins = company.GetNumCoins();
    // Too large a sum is refused as a whole, not cut down: the next call still starts from the old
    // number and reaches the limit of 9999 exactly.
    EXPECT_FALSE(company.AddCoin(10000 - coins));
    EXPECT_TRUE(company.AddCoin(9999 - coins));
    EXPECT_TRUE(company.UseCoin(0));  // changes nothing, so it isn't logged
    EXPECT_EQ(company.coinHistory_.front().before_, coins);
    EXPECT_EQ(company.coinHistory_.front().after_, 9999);

    company.AddMeetingPoint(13 - company.GetMeetingPoint(), false);
    EXPECT_TRUE(company.UseMeetingPoint(2));
    // The field and the getter are different numbers here: of 13 points two are used, the field
    // holds 10 and the getter answers 11. What can be spent follows the getter, so 12 is too much.
    EXPECT_EQ(company.meetingPoint_, 10);
    EXPECT_EQ(company.GetMeetingPoint(), 11);
    EXPECT_FALSE(company.UseMeetingPoint(12));
  });
}

TEST_F(PlayerTest, StaminaComesBackEverySevenMinutes) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.SetRank(30);
    company.stamina_ = 10, company.staminaTime_ = 0;
    // The argument is elapsed time in milliseconds. 3630 seconds hold eight steps of 420, so 10
    // becomes 18. From 10 to the cap of 30 takes 20 * 420 = 8400 seconds, and 8400 - 3630 leaves
    // the 4770 on the timer, which counts to full stamina and not to the next point.
    company.UpdateStamina(HOUR + 30000);
    EXPECT_EQ(company.GetStamina(), 18);
    EXPECT_EQ(company.GetStaminaTimer(), 4770);
    company.UpdateStamina(168 * HOUR);
    EXPECT_EQ(company.GetStamina(), 30);
    EXPECT_EQ(company.GetStaminaTimer(), 0);
    company.stamina_ = 10, company.staminaTime_ = 0;
    LogIn(company, company.GetCurrentTime() + HOUR);
    EXPECT_EQ(company.GetStamina(), 18) << "also while the game is closed";
  });
}

TEST_F(PlayerTest, LoginDaysChangeAtFourAndTwoMissedOnesAreForgiven) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // Counted from 04:00, six hours later is ten in the morning, and 20 and a half hours later is
    // 00:30 of the next calendar day, which still belongs to the same login day.
    const std::int64_t ten = DayStart(company) + 6 * HOUR,
                       halfPastMidnight = DayStart(company) + 20 * HOUR + 30 * MINUTE;
    struct Case {
      std::int64_t last, later;
      int days;  // after a streak of 5
    };
    // From ten o'clock, 18 hours lead exactly to 04:00 and 42 hours to 04:00 a day later, so a
    // minute less stays on the earlier day. The last three cases each miss a day. The company
    // remembers how many it has forgiven, so the order counts: two keep the streak and the third
    // ends it.
    const Case cases[] = {{ten, 18 * HOUR - MINUTE, 5}, {ten, 18 * HOUR, 6},
                          {ten, 42 * HOUR - MINUTE, 6}, {halfPastMidnight, 24 * HOUR, 6},
                          {ten, 42 * HOUR, 6},          {ten, 42 * HOUR, 6},
                          {ten, 42 * HOUR, 0}};
    for (const Case& c : cases) {
      // Both times are set so that the previous login appears to have been at c.last, whatever the
      // case before left behind.
      company.currentTime_ = company.loginTime_ = c.last;
      company.loginDays_ = 5;
      LogIn(company, c.last + c.later);
      EXPECT_EQ(company.loginDays_, c.days) << "case " << &c - cases;
    }
  });
}

TEST_F(PlayerTest, TheClockGoesOnAfterTheDeviceClockIsSetBack) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const std::int64_t before = company.GetCurrentTime();
    // Raising the remembered device times by two days looks to the company as if the device clock
    // had been put back by two days. The game's time must then go on from where it was, neither
    // stopping nor jumping.
    company.realTime_ += 48 * HOUR, company.oldTime_ += 48 * HOUR;
    robot.Step(40);
    EXPECT_GT(company.GetCurrentTime(), before);
    EXPECT_LT(company.GetCurrentTime(), before + MINUTE);
  });
}

TEST_F(PlayerTest, DaysGoOnAfterAClockThatRanAYearAheadIsCorrected) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const std::int64_t ten = DayStart(company) + 6 * HOUR, nextYear = ten + 8760 * HOUR;
    company.currentTime_ = company.loginTime_ = nextYear;
    company.loginDays_ = 5;
    LogIn(company, ten);
    EXPECT_EQ(company.loginDays_, 5);
    // A date stored while the clock was a year ahead would otherwise block daily things for that
    // year, so it counts as past. A date only a minute ahead is left as it is and still waits for
    // the next 04:00.
    EXPECT_LT(company.GetNextDay4HourSec(nextYear), 0) << "what comes once a day is due";
    EXPECT_GT(company.GetNextDay4HourSec(ten + MINUTE), 0) << "a small correction starts no day";
    LogIn(company, ten + 18 * HOUR);
    EXPECT_EQ(company.loginDays_, 6);
  });
}

TEST_F(PlayerTest, RunningGamesReportOnTimeAfterAClockThatRanAheadIsCorrected) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const std::int64_t now = company.GetCurrentTime();
    // Tried with a few hours and with a whole year, as a small and a large correction must both
    // end the same way.
    for (const std::int64_t ahead : {5 * HOUR, 8760 * HOUR}) {
      LogIn(company, now + ahead);
      // The game is published while the clock is ahead, so its date lies in the future once the
      // clock is corrected. LogIn then has to pull that date back to now, or the first report
      // would wait until the wrong time is reached.
      company.RemovePublishGame(0);
      company.ChangePublishGame(0, Release(company, 100));
      LogIn(company, now);
      EXPECT_EQ(company.GetPublishGame(0)->publishedDate_, now);
      LogIn(company, now + 30 * MINUTE);
      EXPECT_EQ(company.GetPublishGameReportCount(), 1);
    }
  });
}

TEST_F(PlayerTest, AScheduleThatWaitsToBeCollectedIsNotCountedAgainAfterALoad) {
  constexpr int finished = 0, running = 1;
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.SetSchedule(ScheduleData::RESERVE_SCHEDULE_ID, finished);
    company.SetSchedule(1, running);
    // Completed but not collected, so it still occupies its slot when the game is saved. The load
    // must recognise it as counted already and leave both counters at 1.
    company.GetSchedule(finished)->ForceComplete();
    robot.Step(2);
    ASSERT_EQ(company.GetSchedule(finished)->completeNum_, 1);
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    robot.Step(2);
    const Player& company = robot.Company();
    EXPECT_EQ(company.GetSchedule(finished)->completeNum_, 1);
    EXPECT_EQ(company.GetSchedule(finished)->successNum_, 1);
    EXPECT_TRUE(company.CheckcompletedScheduleStock(company.GetSchedule(finished)));
    EXPECT_FALSE(company.CheckcompletedScheduleStock(company.GetSchedule(running)));
  });
}

TEST_F(PlayerTest, AFestivalIsOpenDuringItsHourOnAPlatformThatTheCompanyHasFound) {
  Play([](Robot& robot) {
    robot.Start();
    setenv("TZ", "AZO1", 1);  // the company goes on by the zone of the start
    FestivalManager& festivals = *FestivalManager::GetInstance();
    FestivalData& festival = *DataManager::GetInstance()->festivalData_[1];
    PlatformData& platform = *DataManager::GetInstance()->platformData_[festival.platformId_];
    struct Case {
      bool isFound, isItsHour;
    };
    // Found and not found alternate so that Update has to close a festival as well as open it. The
    // last case keeps the platform and moves only the hour.
    const Case cases[] = {{false, true}, {true, true}, {false, true}, {true, true}, {true, false}};
    for (const Case& c : cases) {
      c.isFound ? platform.Find() : platform.Unfind();
      // Taken from the clock anew for each case, because the row has to match the current day and
      // hour.
      festival.day_ = AppData::GetDay();
      festival.hour_ = AppData::GetHour() + (c.isItsHour ? 0 : 1);
      festivals.Update();
      EXPECT_EQ(festivals.IsFestivalWanted(), c.isFound && c.isItsHour) << "case " << &c - cases;
      EXPECT_LE(festival.GetRemainingTimeSec(), (c.isItsHour ? 1 : 2) * 3600);
    }
  });
}

TEST_F(PlayerTest, WhoeverIsOneTooManyInTheWaitingRoomMovesUpWhenAPlaceIsFree) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    while (!company.SubStaffRoomIsFull()) company.AddSubStaff(Staff::CreateStaff(0));
    EXPECT_FALSE(company.SubStaffRoomCapacityIsOver());
    const Ref<Staff> oneTooMany = Staff::CreateStaff(0);
    // One more person than the room holds is accepted on purpose and gets the id 100 instead of a
    // regular place.
    ASSERT_TRUE(company.AddSubStaff(oneTooMany));
    EXPECT_TRUE(company.SubStaffRoomCapacityIsOver());

    company.AdjustSubStaffs();
    EXPECT_EQ(oneTooMany->id_, 100) << "no regular place is free";
    // For staff in the waiting room id_ is also the place, so freeing place 7 gives the extra
    // person id 7 and makes GetSubStaff(7) find them.
    company.RemoveSubStaff(7);
    company.AdjustSubStaffs();
    EXPECT_EQ(oneTooMany->id_, 7);
    EXPECT_EQ(company.GetSubStaff(7), oneTooMany);
    EXPECT_FALSE(company.SubStaffRoomCapacityIsOver());
  });
}

TEST_F(PlayerTest, PublishedGamesOutliveOlderRecords) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const Ref<GameRecord> first = Release(company, 1), second = Release(company, 1);
    EXPECT_TRUE(company.ChangePublishGame(0, first));
    EXPECT_FALSE(company.ChangePublishGame(1, first));
    // Together with the first two this makes 51 releases for a list of 50. The oldest one is on
    // sale and stays at the end, so the second oldest has to go instead.
    for (int i = 0; i < 49; ++i) Release(company, 1);
    EXPECT_EQ(company.gameRecordList_.Size(), 50);
    EXPECT_EQ(company.gameRecordList_.LastElement(), first);
    EXPECT_FALSE(company.gameRecordList_.Contains(second));
  });
}

TEST_F(PlayerTest, AGameTakesOneOverallPrizeAndWinnersAreListedRecordsAfterALoad) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    AppData* apdat = AppData::GetInstance();
    DataManager::GetInstance()->awardData_[apdat->save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD]]->reviewGenre_ = -1;
    Release(company, 80000);
    const Ref<GameRecord> best = Release(company, 90000);
    ASSERT_TRUE(company.TryEntryGameAwards());
    // The weaker game doesn't move up into the empty places, and the winner isn't listed for a
    // second one.
    EXPECT_EQ(company.winningGameList_[1], (Array<Ref<GameRecord>>{best, nullptr, nullptr}));
    EXPECT_EQ(company.GetClearedAwardsNum(), 1);
    robot.Save();
    // Released after the save, so the next session doesn't have them and best is still the last
    // record there.
    for (int i = 0; i < 3; ++i) Release(company, 80000);
    EXPECT_TRUE(company.TryEntryGameAwards() && company.entryGameList_.Contains(best)) << "the fourth-latest";
  });
  Play([](Robot& robot) {
    robot.Continue();
    // Compares references: the loaded winner has to be the record in the company's list, not a
    // copy with the same contents.
    EXPECT_EQ(robot.Company().winningGameList_[1][0], robot.Company().GetLastGameRecord());
  });
}

}  // namespace
