/*
 * Adds effects to the running game and advances them by hand, update by update, to check when they
 * pay, change, end or wait. Each test first clears the effects that the start of the game left, so
 * that counts and indexes refer to its own. Effects carry the id of the form they belong to, which
 * decides whether they go on under a sub screen. Money in flight is the part that must not get
 * lost when effects are cleared.
 */
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

AppData& StartWithoutEffects(Robot& robot) {
  robot.Start();
  AppData::GetInstance()->RemoveAllEffects();
  return *AppData::GetInstance();
}

void UpdateEffects(int times) {
  while (times-- > 0) AppData::GetInstance()->UpdateEffect();
}

effects::Inspiration BallOfLight(int y, int points) { return {.y = y, .points = points}; }

// Needs a CountUp as the first effect; std::get throws for another kind.
int ShownNumber() { return std::get<effects::CountUp>(AppData::GetInstance()->effects_[0].record).value; }

}  // namespace

TEST_F(GameTest, FlyingMoneyIsPaidOnceWheneverItIsCleared) {
  Play([](Robot& robot) {
    constexpr int amount = 70, updatesToPay = 45;
    AppData& world = StartWithoutEffects(robot);
    // Clears the coin at every age from 0 to 46 updates, so both sides of the payment at the 45th
    // are covered.
    for (int updates = 0; updates <= updatesToPay + 1; ++updates) {
      const std::int64_t money = robot.Company().GetMoney();
      world.AddEffect(effects::RollingCoin{.amount = amount}, AppData::FORMID_GAME);
      UpdateEffects(updates);
      EXPECT_EQ(robot.Company().GetMoney() - money, updates < updatesToPay ? 0 : amount) << updates;
      world.RemoveAllEffects(AppData::FORMID_SUB);
      // Enough updates for a coin still in flight to pay as well. The sum must then be one amount:
      // neither lost nor paid twice.
      UpdateEffects(updatesToPay);
      EXPECT_EQ(robot.Company().GetMoney() - money, amount) << updates;
    }
  });
}

TEST_F(GameTest, FlyingMoneyIsPaidWhenAScreenOpensAndBeforeASave) {
  Play([](Robot& robot) {
    AppData& world = StartWithoutEffects(robot);
    const std::int64_t money = robot.Company().GetMoney();
    world.AddEffect(effects::RollingCoin{.amount = 70}, AppData::FORMID_GAME);
    // No update runs in between, so opening the screen itself has to pay the 70.
    world.frmGame_->Push(SubForm::CreateWait(2));
    EXPECT_TRUE(world.effects_.empty());
    EXPECT_EQ(robot.Company().GetMoney(), money + 70);

    robot.Settle();
    // Brings the money to 0, so that the 5400 found after loading can only be the coin's.
    robot.Company().UseMoney(robot.Company().GetMoney());
    world.AddEffect(effects::RollingCoin{.amount = 5400}, AppData::FORMID_GAME);
    world.SaveOrTell();
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), 5400);
  });
}

TEST_F(GameTest, BallsOfLightSortThemselvesAndCountUp) {
  Play([](Robot& robot) {
    AppData& world = StartWithoutEffects(robot);
    // The ball with y 50 is added first, yet one update must put y 20 in front, with its form id
    // moving along.
    world.AddEffect(BallOfLight(50, 1), AppData::FORMID_GAME);
    world.AddEffect(BallOfLight(20, 8), AppData::FORMID_DEVELOP);
    UpdateEffects(1);
    EXPECT_EQ(std::get<effects::Inspiration>(world.effects_[0].record).y, 20);
    EXPECT_EQ(world.effects_[0].formId, AppData::FORMID_DEVELOP);

    // Drops the ball at y 50 and leaves the one with 8 points.
    world.RemoveEffect(1);
    UpdateEffects(13);
    ASSERT_EQ(world.effects_.Length(), 2) << "the number appears, and has its first update";
    // After 28 updates in all the ball is gone and its number remains, under the same form id. It
    // shows 7, reaches 8 after 16 more and ends with the next.
    UpdateEffects(14);
    ASSERT_EQ(world.effects_.Length(), 1);
    EXPECT_EQ(world.effects_[0].formId, AppData::FORMID_DEVELOP);
    EXPECT_EQ(ShownNumber(), 7);
    UpdateEffects(16);
    EXPECT_EQ(ShownNumber(), 8);
    UpdateEffects(1);
    EXPECT_TRUE(world.effects_.empty());
  });
}

TEST_F(GameTest, OfficeEffectsWaitUnderASubScreen) {
  Play([](Robot& robot) {
    AppData& world = StartWithoutEffects(robot);
    FormManager::GetInstance()->Push(SubForm::CreateWait(100));
    for (const int formId : {AppData::FORMID_SUB, AppData::FORMID_SUB, AppData::FORMID_GAME}) {
      world.AddPowerUpSuccessEffect(0, 0, 0, 0, 25, formId);
    }
    UpdateEffects(4);
    EXPECT_EQ(world.effects_.Length(), 3);
    // The fifth update ends both effects of the sub screen at once, so removing one must not skip
    // its neighbour. The office's effect has the same length but stands still while covered.
    UpdateEffects(1);
    ASSERT_EQ(world.effects_.Length(), 1);
    EXPECT_EQ(world.effects_[0].formId, AppData::FORMID_GAME);
  });
}
