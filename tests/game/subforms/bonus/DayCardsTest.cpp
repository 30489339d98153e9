/*
 * Plays through a login day and a count of play days and checks that each opens its screen and
 * that together they add exactly ten coins.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

using DayCardsTest = GameTest;

TEST_F(DayCardsTest, TheTrophiesForDaysBringTheirCardsOnce) {
  Play([](Robot& robot) {
    robot.Start();
    for (PrizeData* prize : DataManager::GetInstance()->prizeData_) prize->find_ = true;
    // Read before either day counter changes, so the difference at the end covers both cards.
    const int coins = AppData::GetInstance()->GetCoinsNum();
    robot.Company().loginDays_ = 1;
    robot.SettleUntil(SubForm::TYPE_LOGIN_BONUS);
    robot.Settle();
    robot.Company().totalPlayDays_ = 6;
    robot.SettleUntil(SubForm::TYPE_TODAY_EVENT);
    robot.Settle();
    EXPECT_EQ(AppData::GetInstance()->GetCoinsNum(), coins + 10);
  });
}

}  // namespace
