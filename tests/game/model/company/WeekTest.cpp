/*
 * Plays a week with several daily habits and expects the same login days, roulette count,
 * knowledge and rested staff from each. A habit is a function that spends the day by moving the
 * clock and running frames, and PlayDay checks the company each evening before it hands over to
 * that function. Two further tests cover short visits and a day that begins during a battle.
 */
#include "engine/system/Clock.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/online/mail/MailManager.h"
#include "game/play/develop/DevelopForm.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"

namespace {

using Time = std::chrono::seconds;

void Pass(Time time) { engine::Clock::Advance(std::chrono::nanoseconds(time).count()); }

/// With the game open and in front, in frames that are as slow as they may be.
void Watch(Robot& robot, Time time) {
  // The clock moves a whole frame before each step, so three hours are 216 steps. A longer frame
  // would make the test faster but no longer count as continuous play.
  constexpr Time frame = 50s;
  for (; time > 0s; time -= frame) {
    Pass(frame);
    robot.Step();
  }
}

/// How somebody spends the time from one evening at eight to the next.
struct Habit {
  const char* name;
  void (*play)(Robot& robot);
  // Zero keeps all the days in a single session; with any other value each day gets its own
  // session and a load.
  Time closed = 0s;  // after that
};

const Habit HABITS[] = {
    {"OneLongEvening", [](Robot& robot) { Watch(robot, 3h), robot.Save(); }, 21h},
    {"FiveMinutes", [](Robot& robot) { robot.Skip(100); }, 24h},
    {"OverDawn", [](Robot& robot) { Watch(robot, 10h); }, 14h},
    {"NeverClosed", [](Robot& robot) { Watch(robot, 24h); }},
    {"OnlyMinimised", [](Robot& robot) { robot.Away(24h); }},
    {"AsleepInFront", [](Robot& robot) { Pass(24h), robot.Step(); }},
};

class WeekTest : public GameTest, public testing::WithParamInterface<Habit> {
 protected:
  static void PlayDay(Robot& robot, int day) {
    robot.Settle();
    robot.Skip(100);
    // The day counts from 0 and the checks come before the habit is played, so on the first
    // evening no login day has passed yet and the roulette already stands at 1.
    Player& company = robot.Company();
    EXPECT_EQ(company.loginDays_, day);
    EXPECT_EQ(company.totalPlayDays_, day);
    EXPECT_EQ(company.GetLoginRouletteCount(), day + 1);
    EXPECT_EQ(company.avatar_->GetPlatformKnowledge(), day);
    EXPECT_LT(Time(company.GetPlayTime() / 1000), day * 24h + 1h);
    for (const Ref<Staff>& member : company.staffs_) {
      EXPECT_TRUE(day == 0 || member->GetHpRatio() == 100) << "on day " << day;
      // Worn out again after the check, so that full strength on the next evening can only come
      // from the new day.
      member->SetHp(1);
    }
    GetParam().play(robot);
  }
};

TEST_P(WeekTest, BringsEveryHabitTheSame) {
  constexpr int DAYS = 7;
  // From three in the night this leads to eight in the evening, so a day at 04:00 begins between
  // two visits.
  Later(17h);  // than at three in the night
  if (GetParam().closed == 0s) {
    Play([](Robot& robot) {
      robot.Start();
      for (int day = 0; day < DAYS; ++day) PlayDay(robot, day);
    });
  }
  // The second condition makes this loop do nothing for the habits that were already played above
  // in one session.
  for (int day = 0; day < DAYS && GetParam().closed > 0s; ++day) {
    Play([day](Robot& robot) {
      day == 0 ? robot.Start() : robot.Continue();
      PlayDay(robot, day);
    });
    Later(24h);
  }
}

TEST_F(GameTest, WhoOnlyLooksInIsWelcomedOnceAndKeepsEachDaysNotice) {
  Play([](Robot& robot) { robot.Start(); });
  Later(24h);
  Play([](Robot& robot) { robot.Continue(); });
  Later(24h);
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.WaitFor(SubForm::TYPE_LOGIN_NOTICE);
    EXPECT_EQ(DataManager::GetInstance()->eventData_[EventData::EV_FIRST_STAFF_HELLO_1]->exeNum_, 1);
    // One notice for each of the two new days: the one from the session that only looked in must
    // not be replaced by the next.
    EXPECT_EQ(MailManager::GetInstance()->GetMailsNum(Mail::TYPE_NOTICE, false), 2);
  });
}

TEST_F(GameTest, ANewDayThatBeginsInABattleIsToldAndRestoresAllFloorsAfterARestart) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    StartFight(robot);
    robot.Away(24h);
    // The staff of the company and of the battle are both worn out before the save, so what is
    // full after the restart was restored by the new day.
    for (const Ref<Staff>& member : robot.Company().staffs_) member->SetHp(1);
    for (const Ref<Staff>& member : Battle().staffs_) member->SetHp(1);
    robot.Save();
  });
  Later(24h);
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.WaitFor(SubForm::TYPE_LOGIN_NOTICE);
    // Only people who have a room recover, so the check goes both ways: whoever has none must
    // still be tired.
    for (const Ref<Staff>& member : robot.Company().staffs_) EXPECT_EQ(member->GetHpRatio() == 100, !!member->room_);
    for (const Ref<Staff>& member : Battle().staffs_) EXPECT_EQ(member->GetHpRatio(), 100);
  });
}

INSTANTIATE_TEST_SUITE_P(All, WeekTest, testing::ValuesIn(HABITS), [](const auto& habit) { return habit.param.name; });

}  // namespace
