/*
 * Plays the battle by touch and keys: the team's cells, the strip of helpers and a drag that is
 * interrupted. Each test starts a fight that cannot end by itself, sends input through the robot
 * or VirtualInput and then looks at what the view offers or the battle has done. Team cells and
 * helper cells share one list component and differ only in their value, where helpers start at
 * HELPER_TOUCH_BASE.
 */
#include "engine/input/VirtualInput.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"

namespace {

class BattleTouchTest : public GameTest {
 protected:
  static Table<HelperData>& Helpers() { return DataManager::GetInstance()->helperData_; }
  // The row is the helper's place in the table, not its place on the strip, so the value stays the
  // same when the strip is sorted anew.
  static int CellOf(int row) { return GameView::VALUE_SELECT | (DevelopForm::HELPER_TOUCH_BASE + row); }
  /// A fight that goes on for as long as a test needs.
  static DevelopForm& StartLongFight(Robot& robot) {
    DevelopForm& battle = StartFight(robot);
    // The enemy can neither be beaten nor beat the team, and the clock is far from its end.
    battle.enemy_.hp_ = battle.enemy_.maxHp_ = 900000;
    battle.enemy_.attackParams_.clear();
    battle.remainingTime_ = 10000;
    return battle;
  }
};

TEST_F(BattleTouchTest, TheSecondTapOnAMemberSpendsTheGauge) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartLongFight(robot);
    const SkillData* bomb = DataManager::GetInstance()->skillData_.FindIf(
        [](const SkillData* skill) { return skill->type_ == SkillData::TYPE_ATTACK_IDEA; });
    // One member without a skill and one with a bomb show both uses of a full gauge: the first
    // goes into an aura, the second sets off the skill and starts none.
    battle.staffs_[1]->ChangeSkill(-1);
    battle.staffs_[2]->ChangeSkill(bomb->id_);
    battle.ChargeAllStaffsAuraMax();
    robot.Step(), robot.Settle();

    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
    robot.Settle();
    EXPECT_TRUE(battle.staffs_[1]->IsAura());
    // Three gauges were full and one has been spent.
    EXPECT_EQ(battle.GetAuraGaugeMaxStaffsNum(), 2);

    const int hp = battle.enemy_.GetHp();
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 2);
    EXPECT_FALSE(battle.staffs_[2]->IsAura());
    // At most, not exactly, because others may hit the enemy in the meantime.
    EXPECT_LE(battle.enemy_.GetHp(), hp - bomb->effects_[SkillData::EFFECT_ATTACK_DAMAGE][0]);

    // The last tap left the selection on member 2. Going right wraps to 0, who is down, and so
    // ends on 1.
    battle.staffs_[0]->SetHp(0), battle.staffs_[0]->ChangeStateToDown();
    robot.Settle();
    robot.Press("right");
    EXPECT_EQ(battle.GetTouchValue(GameView::VALUE_SELECT, 0), 1);  // round the end and past the fallen one
  });
}

TEST_F(BattleTouchTest, TheHelperStripScrollsAndRefusesSpentHelpers) {
  Play([](Robot& robot) {
    constexpr int SPENT = 1, USED = 2;
    robot.Start([](Robot&) {
      // Adding 0 leaves this helper known but without calls, which is another case than one
      // already used in this battle.
      for (HelperData* helper : Helpers()) helper->Add(helper->id_ == SPENT ? 0 : 1);
    });
    StartLongFight(robot);
    Helpers()[USED]->used_ = true;
    robot.Tap(GameView::ID_LIST, CellOf(USED));
    robot.WaitUntil([&] { return robot.Shows("一度まで使用できます。"); }, 20);
    robot.Settle();

    // The one without calls has gone to the far end.
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, CellOf(SPENT)));
    for (int drag = 0; drag < 4; ++drag) robot.Drag(GameView::ID_CAMERA, 0, -90, 0), robot.Step(25);
    // No form has opened, so the drags were not taken for taps on the cells they passed.
    EXPECT_EQ(robot.TopType(), -1);
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, CellOf(USED)));
    robot.Tap(GameView::ID_LIST, CellOf(SPENT));
    robot.WaitUntil([&] { return robot.Shows("助っ人がいません。"); }, 20);
    robot.Settle();

    // The selection stands on the last helper, so going right wraps to the start of the strip and
    // going left returns to its end. The strip must scroll along to keep it in view.
    robot.Press("right");
    EXPECT_TRUE(robot.Has(GameView::ID_LIST, CellOf(USED)));
    robot.Press("left"), robot.Press("left");
    EXPECT_TRUE(robot.Has(GameView::ID_LIST, CellOf(SPENT)));

    robot.Tap(GameView::ID_DLGCMD, DevelopForm::HELPER_TOUCH_BASE);
    robot.SettleUntil(SubForm::TYPE_HELPER_SELECT);
  });
}

TEST_F(BattleTouchTest, AScreenThatOpensEndsTheDragOfTheStrip) {
  Play([](Robot& robot) {
    robot.Start([](Robot&) {
      for (HelperData* helper : Helpers()) helper->Add(1);
    });
    DevelopForm& battle = StartLongFight(robot);
    const Ref<TouchComponent> strip = GameView::GetInstance()->GetComponentId(GameView::ID_CAMERA);
    // VirtualInput takes screen coordinates, so the point on the strip has to be converted first.
    const auto [x, y] = GameView::GetInstance()->LocalTouchToScreen(strip->x + 90, strip->y + strip->height / 2);
    engine::VirtualInput::Press(x, y);
    robot.Step(2);
    engine::VirtualInput::Move(x - 40, y);
    robot.Step(2);
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, CellOf(1))) << "it moves the strip";
    // The dialog comes while the finger is still down, and the release follows only when the
    // dialog has been open for some steps. The strip must not wait for that release, or its cells
    // would stay out of reach.
    battle.Push(SubForm::CreateDialog("!"));
    robot.Step(5);
    engine::VirtualInput::Release();
    robot.Settle();
    EXPECT_TRUE(robot.Has(GameView::ID_LIST, CellOf(1)));
  });
}

}  // namespace
