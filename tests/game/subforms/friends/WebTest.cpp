/*
 * Opens the ranking, which must close without any input, and checks in a second session that the
 * money set before it was saved without calling robot.Save.
 */
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/subforms/friends/SubForm2.h"
#include "robot/GameTest.h"

TEST_F(GameTest, TheWebScreenSavesAndCloses) {
  static constexpr int MONEY = 4321;
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().AddMoney(MONEY - robot.Company().GetMoney());
    AppData::Push(SubForm2::CreateRanking());
    robot.Settle();
    EXPECT_EQ(robot.TopType(), -1);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), MONEY);
  });
}
