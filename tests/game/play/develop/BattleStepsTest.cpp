/*
 * Drives single steps of a battle and checks the rules that lead from one to the next: the order
 * of states, the banner of a win, the time limit, a fallen team and the pay for a combination. The
 * robot brings the battle to a wanted state, then a test sets HP, time or flags directly and goes
 * on through the robot or by calling _update itself. As those writes bypass the game's own rules,
 * they must come after the state they prepare has been reached.
 */
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"

namespace {

using BattleStepsTest = GameTest;

TEST_F(BattleStepsTest, ANewCompanyBeatsItsFirstGenreByItself) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartBattle(robot);
    Array<int> states;
    robot.SettleUntil([&] {
      // The states within a fight alternate in an order that depends on who acts, so they are
      // folded into STATE_ENEMY_WAIT. Repeats are dropped too: 0, 0, 1, 1, 2 is kept as 0, 1, 2.
      const int state = battle.IsFighting() ? DevelopForm::STATE_ENEMY_WAIT : battle.GetState();
      if (states.empty() || states.back() != state) states.push_back(state);
      return state == DevelopForm::STATE_IDEA_COMBINATION;
    });
    EXPECT_EQ(states, (Array<int>{0, 1, 2, 3, 6, 8, 10, 12, 13}));
    // The step has already moved on while the idea screen is waiting, before any idea is chosen.
    EXPECT_EQ(battle.GetStep(), DevelopForm::STEP_CONTENT);
    EXPECT_GT(std::ranges::min(battle.params_), 0);
    EXPECT_GT(robot.Company().GetRankExp(), 0);
    EXPECT_GT(robot.Company().GetTreasureBoxesNumAt(Player::TREASURE_BOX_GAME_DEVELOP), 0);
  });
}

TEST_F(BattleStepsTest, TheFirstClearOfAGenreHasItsOwnBanner) {
  setup_.language = "en";
  Play([](Robot& robot) {
    robot.Start();
    for (const bool isFirst : {true, false}) {
      DevelopForm& battle = StartFight(robot);
      // Set by hand in both rounds and before the blow, so the second round does not depend on
      // what the first one left in the table.
      battle.enemy_.currentIdea_->clear_ = !isFirst;
      battle.BombAttack(battle.enemy_.GetHp(), 0, DevelopForm::STAFF_ID_HELPER);
      ReachBattleState(robot, DevelopForm::STATE_STEP_CLEAR);
      battle._update(0);
      EXPECT_EQ(battle.HasEffect<battle_effects::BannerImage>(), isFirst);
      EXPECT_EQ(battle.HasEffect<battle_effects::BannerLetter>(), !isFirst);
      AbandonBattle(robot);
    }
  });
}

TEST_F(BattleStepsTest, TheGaugeRunsTwiceAsFastInTheDebugging) {
  Play([](Robot& robot) {
    robot.Start();
    for (const auto& [step, ticks] : {std::pair{DevelopForm::STEP_GENRE, 101}, {DevelopForm::STEP_DEBUG, 51}}) {
      DevelopForm& battle = StartFight(robot);
      ReachStep(robot, step);
      // With this much HP and no attacks from the enemy, only the clock can end the fight.
      battle.enemy_.hp_ = battle.enemy_.maxHp_ = 900000;
      battle.enemy_.attackParams_.clear();
      battle.remainingTime_ = 100;
      int updates = 0;
      for (; battle.GetState() == DevelopForm::STATE_ENEMY_WAIT; ++updates) battle._update(0);
      // Four updates make a tick, and the sum rounds up: 401 to 404 updates all give 101. From
      // 100, steps of one take 100 ticks and steps of two take 50, with one more tick in either
      // case before the state changes.
      EXPECT_EQ((updates + 3) / 4, ticks);
      ReachBattleState(robot, DevelopForm::STATE_TIMEOUT);
      EXPECT_EQ(battle.enemy_.GetState(), Enemy::STATE_LEAVE);
      AbandonBattle(robot);
    }
  });
}

TEST_F(BattleStepsTest, AFallenTeamGoesOnWithOneHitPointEach) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    // HP and state are set together for the whole team, as the battle is lost only when nobody is
    // left standing.
    for (const Ref<Staff>& staff : battle.staffs_) staff->SetHp(0), staff->ChangeStateToDown();
    ReachBattleState(robot, DevelopForm::STATE_IDEA_COMBINATION);
    EXPECT_FALSE(AppData::GetInstance()->proposal_->GetIdea(IdeaData::TYPE_GENRE)->clear_);

    battle.isIdeaSelected_ = true;
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    EXPECT_EQ(battle.GetStep(), DevelopForm::STEP_CONTENT);
    for (const Ref<Staff>& staff : battle.staffs_) {
      EXPECT_EQ(staff->GetHp(), 1);
      EXPECT_NE(staff->GetDevelopState(), Staff::DEVELOP_STATE_DOWN);
    }
  });
}

TEST_F(BattleStepsTest, ANewCombinationPaysExperienceThatNeverFalls) {
  Play([](Robot& robot) {
    robot.Start();
    DevelopForm& battle = StartFight(robot);
    robot.Company().SetRank(20);  // with room for the experience
    WinStep(robot);
    // Taken after the first win, so that the experience of that step is not part of the sum. A
    // combination of rank 2, for example, pays 2 * 2 * 5 + 2 = 22 on top of it.
    const int before = robot.Company().GetRankExp();
    battle.isIdeaSelected_ = true;
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    const int rank = battle.enemy_.currentIdea_->GetRank(), paid = before + rank * rank * 5 + 2;

    battle.BombAttack(battle.enemy_.GetHp(), 0, DevelopForm::STAFF_ID_HELPER);
    // Checked after each update, since a drop that is made good later would escape a single look
    // at the end. The limit keeps a stuck battle from hanging the test.
    for (int update = 0; update < 1000 && battle.GetStep() == DevelopForm::STEP_CONTENT; ++update) {
      battle._update(0);
      ASSERT_EQ(robot.Company().GetRankExp(), paid);
    }
  });
}

}  // namespace
