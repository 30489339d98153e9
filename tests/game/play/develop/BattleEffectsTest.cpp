/*
 * Pins down the timing and the paths of the battle's effects. Some tests advance an effect by hand
 * on a copy, others add it to the running battle and count updates until its kind is gone. Either
 * way the effect acts on the real battle, so damage, bugs and parameters can be checked at the
 * moment of arrival. The fight is made quiet first, so nothing else changes these values.
 */
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/BattleEffectKind.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/OpeningWipe.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"

namespace {

class BattleEffectsTest : public GameTest {
 protected:
  static constexpr int PIXEL = battle_effects::PIXEL;

  /// No effect runs, and none starts unless the test steps the robot.
  static DevelopForm& StartQuietFight(Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    // With this many hit points no blow in these tests can end the fight.
    battle.enemy_.hp_ = battle.enemy_.maxHp_ = 900000;
    battle.RemoveAllEffects();
    return battle;
  }
  /// The update that ends the effect.
  static int LifeOf(auto effect) {
    int updates = 1;
    while (effect.Advance(Battle()) && updates < 2000) ++updates;
    return updates;
  }
  /// The update after which the battle's list holds nothing of that kind.
  template <class Kind>
  static int RunOut() {
    // Checks before it updates, so it gives 0 when no such effect is there.
    int updates = 0;
    for (; Battle().HasEffect<Kind>() && updates < 2000; ++updates) Battle().UpdateEffect();
    return updates;
  }
  /// A bug on its way to the right, from x 100.
  static battle_effects::Homing BugFlight(int goalX, int speed) {
    return {.flight = {{100, 0}, {goalX, 0}, speed},
            .seb = RESDEVELOP_SEB_BUG,
            .staffId = DevelopForm::STAFF_ID_BUG,
            .value = 3};
  }
};

TEST(OpeningWipeTest, LastsFiftyFiveUpdates) {
  OpeningWipe wipe;
  wipe.Start(240, 320);
  // Starts at 1 for the last update, which returns false and so isn't counted by the loop.
  int updates = 1;
  while (wipe.Update(240)) ++updates;
  EXPECT_EQ(updates, 55);
  EXPECT_FALSE(wipe.IsRunning());
}

TEST_F(BattleEffectsTest, ABlowHopsAndThenStrikes) {
  Play([](Robot& robot) {
    DevelopForm& battle = StartQuietFight(robot);
    battle_effects::Attack blow{.flight = {{120, 200}, {120, 100}}, .power = 50, .staffId = battle.staffs_[0]->id_};
    // The hop slows from 5 pixels to 0 and falls back to 191; then the blow speeds up with steps
    // of 1, 2 and 3. Growing on like this, steps of 4 to 13 add up to the 85 pixels left from 185
    // to 100, the ten updates expected below.
    for (const int y : {195, 191, 188, 186, 185, 185, 186, 188, 191, 190, 188, 185}) {
      ASSERT_TRUE(blow.Advance(battle));
      EXPECT_EQ(blow.flight.y, y * PIXEL);
    }
    // Nothing is lost on the way; the damage comes with the arrival.
    EXPECT_EQ(battle.enemy_.GetHp(), battle.enemy_.GetMaxHp());
    EXPECT_EQ(LifeOf(blow), 10);
    EXPECT_LT(battle.enemy_.GetHp(), battle.enemy_.GetMaxHp());
  });
}

TEST_F(BattleEffectsTest, AnIconBacksAwayAndThenComesHome) {
  Play([](Robot& robot) {
    DevelopForm& battle = StartQuietFight(robot);
    battle_effects::Homing bug = BugFlight(200, -5);
    // The first step is 5 pixels back. Then each size lasts for two updates: 4, 3, 2, 1, 0, and
    // then forward 1 and 1 again, before 2.
    for (const int x : {95, 91, 87, 84, 81, 79, 77, 76, 75, 75, 75, 76, 77, 79}) {
      ASSERT_TRUE(bug.Advance(battle));
      EXPECT_EQ(bug.flight.x, x * PIXEL);
    }
    EXPECT_LT(LifeOf(bug), 25);
    EXPECT_EQ(battle.GetBugsNum(), 3);

    // A goal 5 pixels away, or none to go to, is reached in the first update, although the speed
    // would lead away from it or is 0. Three flights with 3 bugs each make 9.
    EXPECT_EQ(LifeOf(BugFlight(105, -5)), 1);
    EXPECT_EQ(LifeOf(BugFlight(100, 0)), 1);
    EXPECT_EQ(battle.GetBugsNum(), 9);
  });
}

TEST_F(BattleEffectsTest, NumbersTakeTheirTime) {
  Play([](Robot& robot) {
    DevelopForm& battle = StartQuietFight(robot);
    // Four more digits cost 5 updates, and the number of a bomb stays 4 updates longer.
    const struct {
      int value, digits;
      bool isBombs;
      int updates;
    } cases[] = {{7, 1, false, 20}, {12345, 5, false, 25}, {12345, 5, true, 29}};
    for (const auto& [value, digits, isBombs, updates] : cases) {
      battle.AddEffect(battle_effects::HoppingDigit{0, 0, RESCOM_SEB_NUM3, value, digits, isBombs});
      EXPECT_EQ(RunOut<battle_effects::HoppingDigit>(), updates) << value << (isBombs ? " of a bomb" : "");
    }

    // A programmer's gain counts in full for the first parameter, once its orb is there.
    battle.LaunchAttackDamageNum(80, DevelopForm::STAFF_ID_HELPER, Staff::ATTRIBUTE_PROGRAMMER, 0, 12,
                                 RESCOM_SEB_DAMAGE_NUM);
    EXPECT_EQ(RunOut<battle_effects::DamageNumber>(), 38);
    // The number alone changes nothing. The gain is booked when the orb that follows it lands.
    EXPECT_EQ(battle.GetParam(0), 0);
    RunOut<battle_effects::Homing>();
    EXPECT_EQ(battle.GetParam(0), 12);
  });
}

TEST_F(BattleEffectsTest, TheSelectKeyHurriesTheBanner) {
  Play([](Robot& robot) {
    StartQuietFight(robot);
    const battle_effects::BannerLetter letter{{240, 20, 0}};
    const battle_effects::BannerImage image{{240, 20, 0}};
    EXPECT_EQ(LifeOf(letter), 61);
    EXPECT_EQ(LifeOf(image), 61);

    engine::VirtualInput::HoldKey(engine::key::FromName("return"), true);
    // The held key has to pass through the game's own input before the effects can see it.
    robot.Step(2);
    EXPECT_EQ(LifeOf(letter), 16);
    EXPECT_EQ(LifeOf(image), 16);
  });
}

TEST_F(BattleEffectsTest, AGuardShieldsOnlyItsNeighboursInTheTeam) {
  Play([](Robot& robot) {
    DevelopForm& battle = StartQuietFight(robot);
    const SkillData* guard = DataManager::GetInstance()->skillData_.FindIf(
        [](const SkillData* skill) { return skill->type_ == SkillData::TYPE_GUARD_BOTH_SIDES_STAFF; });
    // The floor has empty slots between the members.
    for (const Ref<Staff>& staff : battle.staffs_) {
      // Turns 0, 1 and 2 into 0, 2 and 4, so neighbours in the team no longer have adjacent ids
      // and a search by id would miss them.
      staff->id_ = 2 * staff->developStaffId_;
      staff->ChangeSkill(staff->id_ == 0 ? guard->id_ : -1);
    }
    const auto isEverGuarded = [&](Staff& target) {
      // Clears the notices of the member tested before, since any toast counts as a sign of the
      // guard. One among 40 shots is enough, and the effects aren't updated, so none expires in
      // between.
      battle.RemoveAllEffects();
      for (int shot = 0; shot < 40; ++shot) battle.OnShotArrived(target.id_, 0, 0);
      return battle.HasEffect<battle_effects::Toast>();
    };
    EXPECT_TRUE(isEverGuarded(*battle.staffs_[0]));
    EXPECT_TRUE(isEverGuarded(*battle.staffs_[1]));
    EXPECT_FALSE(isEverGuarded(*battle.staffs_[2]));
  });
}

}  // namespace
