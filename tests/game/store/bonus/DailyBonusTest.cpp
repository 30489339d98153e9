/*
 * Lets a robot play the whole game and watches the daily bonus that InstallForm brings. With a
 * Companion installed the form fetches coins and returns to the office; without one the soft key
 * opens a site. InstallManager knows whether today's bonus is still due, and the tests move
 * ClockTime to reach the next day.
 */
#include "framework/runtime/Config.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/service/NuvraClub.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/store/bonus/InstallForm.h"
#include "game/store/bonus/InstallManager.h"
#include "robot/Companion.h"
#include "robot/GameTest.h"

namespace {

using DailyBonusTest = GameTest;

/// Answers how many coins it has brought.
int FetchDailyBonus(Robot& robot) {
  const int before = robot.Company().GetNumCoins();
  robot.Open(New<InstallForm>());
  // The form works over several steps, so the coins may be counted only once the office is on top
  // again.
  robot.SettleUntil([&] { return RefCast<GameForm>(robot.Top()) != nullptr; });
  return robot.Company().GetNumCoins() - before;
}

TEST_F(DailyBonusTest, WithoutTheCompanionTheSoftKeyOpensItsSiteAndReturnsToTheOffice) {
  Play([](Robot& robot) {
    // Static, because the member function of a local class cannot use an automatic variable of the
    // function around it.
    static std::string opened;
    struct Browsing : engine::DesktopDevice {
      bool OpenUrl(const std::string& url) override { return opened = url, true; }
    };
    robot.Start();
    engine::Device::Set(std::make_unique<Browsing>());
    Config::HOST_SITE = "https://site.example";
    robot.Step();
    robot.Tap("ﾎﾞｰﾅｽ");
    robot.WaitUntil([&] { return !opened.empty() && RefCast<GameForm>(robot.Top()); }, 200);
    EXPECT_TRUE(opened.starts_with(NuvraClub::SITE_URL())) << opened;
    // Opening the site does not use up the bonus of the day.
    EXPECT_TRUE(InstallManager::GetInstance()->EnableTodayBonus());
  });
}

TEST_F(DailyBonusTest, ComesOnceADayAndIsSaved) {
  Play([](Robot& robot) {
    robot.Start();
    Companion& companion = Companion::Install();
    companion.damagesRecord = true;
    // Announced before the fetch that causes it. The failed fetch brings nothing and leaves the
    // day's bonus due, as the 150 coins afterwards show.
    robot.ExpectFailure("checksum");
    EXPECT_EQ(FetchDailyBonus(robot), 0);

    companion.damagesRecord = false;
    companion.isOpen = true;
    companion.coins = 150;
    EXPECT_EQ(FetchDailyBonus(robot), 150);
    EXPECT_EQ(FetchDailyBonus(robot), 0);
  });
  // A second run continues from the save, so both the coins and the record of the bonus must have
  // been written.
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_GE(robot.Company().GetNumCoins(), 150);
    EXPECT_NE(InstallManager::GetInstance()->SearchInstallDataInfo(1), nullptr);
  });
}

TEST_F(DailyBonusTest, IsDueAgainAtMidnightAlsoAtTheEndOfAMonth) {
  Play([](Robot& robot) {
    robot.Start();
    Companion::Install();
    JCalendar evening;
    evening.Set(2031, JCalendar::JANUARY, 31, 23, 58, 0);
    ClockTime::SetTime(evening.GetTimeInMillis(), 0);
    ASSERT_EQ(FetchDailyBonus(robot), 3);
    // From 23:58:00, 118 seconds lead to 23:59:58 on the same day, and 122 seconds to 00:00:02 on
    // the first of February.
    ClockTime::SetTime(evening.GetTimeInMillis() + 118'000, 0);
    EXPECT_FALSE(InstallManager::GetInstance()->EnableTodayBonus());
    ClockTime::SetTime(evening.GetTimeInMillis() + 122'000, 0);
    EXPECT_TRUE(InstallManager::GetInstance()->EnableTodayBonus());
  });
}

}  // namespace
