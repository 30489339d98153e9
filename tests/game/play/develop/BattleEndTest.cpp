/*
 * Checks what a battle step leaves behind when the time runs out, and what repeated debugging
 * changes. The helpers bring the battle into its waiting state, force the end and close the screen
 * that reports it, after which the battle goes on. The tests compare boxes, experience and points
 * before and after.
 */
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"

namespace {

class BattleEndTest : public GameTest {
 protected:
  /// Closes the screen as its last step does.
  static void CloseScreen(Robot& robot, int type) {
    robot.SettleUntil(type);
    FormManager::GetInstance()->Pop(robot.Top());
  }
  static void RunOutOfTime(Robot& robot) {
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    // Without planned attacks the enemy can't strike in the last moment, so the time alone ends
    // the step.
    Battle().enemy_.attackParams_.clear();
    Battle().remainingTime_ = 0;
    CloseScreen(robot, SubForm::TYPE_TIMEOUT);
  }
};

TEST_F(BattleEndTest, ATimeOutLosesTheBoxesOfItsStep) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    RunOutOfTime(robot);
    robot.SettleUntil(SubForm::TYPE_COMBINATION_PROPOSAL);
    EXPECT_EQ(battle.GetStep(), DevelopForm::STEP_CONTENT);
    EXPECT_EQ(robot.Company().GetTreasureBoxesNumAt(Player::TREASURE_BOX_GAME_DEVELOP), 0);
  });
}

TEST_F(BattleEndTest, ATimeOutPaysAQuarterOfTheFightAlsoAfterANewCombination) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    robot.Company().SetRank(20);  // with room for the experience
    WinStep(robot);
    battle.isIdeaSelected_ = true;
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);

    // Read after the won step, so the experience for that victory isn't part of the difference.
    const int before = robot.Company().GetRankExp();
    // Keeps the others from striking, so the single hit below is the whole source of experience.
    for (const Ref<Staff>& staff : battle.staffs_) staff->attackCharge_ = 0;
    battle.enemy_.hp_ = battle.enemy_.maxHp_ = 900000;
    battle.OnStaffAttackHit(battle.staffs_[0]->id_, 400, 0, 184);
    RunOutOfTime(robot);
    ReachBattleState(robot, DevelopForm::STATE_IDEA_COMBINATION);
    // The hit of 400 earns 400 / 10 = 40, of which the time-out leaves 40 / 4 = 10.
    EXPECT_EQ(robot.Company().GetRankExp(), before + 400 / 10 / 4);
  });
}

TEST_F(BattleEndTest, ExtraDebuggingsKeepPointsAndHitPoints) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    const Proposal& project = *AppData::GetInstance()->proposal_;
    ReachStep(robot, DevelopForm::STEP_METHOD);
    WinStep(robot);
    battle.AddBug(50);
    battle.staffs_[0]->SetHp(3);
    CloseScreen(robot, SubForm::TYPE_DEVELOP_STEP_COMPLETE);

    for (int debugging = 0; debugging < 3; ++debugging) {
      battle.StartDebug();
      RunOutOfTime(robot);  // the first one too shows its notice
      CloseScreen(robot, SubForm::TYPE_DEVELOP_COMPLETE);
    }
    // Equal values show that no round added the battle's points to the project a second time.
    EXPECT_EQ(project.params_, battle.params_);
    EXPECT_EQ(robot.Company().GetLeader()->GetHp(), 3);
  });
}

}  // namespace
