/*
 * Builds the table of battle scenes, each with a name, a company maker, a way in and AbandonBattle
 * as the way out. A way in starts the battle through StartBattle or StartFight, then changes the
 * form's fields or steps frames until the wanted picture stands. FightScene shortens the entries
 * that need no more than a new company.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "robot/Battles.h"
#include "robot/Scene.h"

namespace {

/// `way` begins in the fight with the genre.
Scene FightScene(std::string name, std::function<void(Robot&, DevelopForm&)> way) {
  // StartFight sits inside the closure, so the fight begins when the scene is played and not when
  // the table is built.
  return {std::move(name), Companies::New, [=](Robot& robot) { way(robot, StartFight(robot)); }, AbandonBattle};
}

// The amount follows the id: 3 gives 0, 4 gives 1 and 5 gives 2, so the helpers differ in number.
void MeetAllHelpers(Robot&) {
  for (HelperData* helper : DataManager::GetInstance()->helperData_) helper->Add(helper->id_ % 3);
}

void LetTheEnemyAttack(Robot& robot, DevelopForm& battle) {
  // Puts the clock straight at the timing of attack 0, so the fight need not be played up to it.
  battle.remainingTime_ = battle.enemy_.GetAttackParam(0, Enemy::ATTACK_PARAM_TIMING);
  robot.WaitUntil([&] { return battle.enemy_.fukidashiFrame_ >= 0; });
}

void LetTheTimeRunOut(Robot& robot, DevelopForm& battle) {
  // The attacks go first, so that none of this list is left to come up while the enemy is leaving.
  battle.enemy_.attackParams_.clear();
  battle.remainingTime_ = 0;
  robot.WaitUntil([&] { return battle.enemy_.GetState() == Enemy::STATE_LEAVE; });
}

void BeatTheEnemy(Robot& robot, DevelopForm& battle) {
  // Passing the enemy's whole current HP makes one blow enough, whatever enemy the fight has
  // drawn.
  battle.BombAttack(battle.enemy_.GetHp(), 0, DevelopForm::STAFF_ID_HELPER);
  robot.Step();
}

/// Members who are down, asleep and in aura, and more boxes than the row holds.
void FillTheBoard(Robot& robot, DevelopForm& battle) {
  // Positions up to 9 are used below, so the team needs at least ten members; the scene hires
  // twelve.
  battle.enemy_.hp_ = battle.enemy_.maxHp_ = 900000;
  battle.enemy_.attackParams_.clear();
  for (int type = Treasure::TYPE_MONEY; type < Treasure::TYPE_END; ++type) battle.ObtainTreasureBox(false, type);
  battle.ChargeAllStaffsAuraMax();
  for (const int position : {0, 7}) battle.staffs_[position]->SetHp(0), battle.staffs_[position]->ChangeStateToDown();
  battle.staffs_[2]->BitOn(Staff::FLAG_SLEEPING);
  battle.staffs_[2]->bodyStateTime_ = 1000;
  for (const int position : {4, 9}) battle.staffs_[position]->StartAura();
  robot.Settle();
  robot.Step(20);
}

const Scenes BATTLE_SCENES{
    {"battle-opening", Companies::New, [](Robot& robot) { StartBattle(robot), robot.Step(25); }, AbandonBattle},
    {"battle-helpers", MeetAllHelpers, [](Robot& robot) { StartFight(robot).ChargeAllStaffsAuraMax(), robot.Settle(); },
     AbandonBattle},
    {"battle-twelve", [](Robot& robot) { HireTeam(robot, 12); },
     [](Robot& robot) { StartFight(robot), robot.Step(30); }, AbandonBattle},
    {"battle-full-board", [](Robot& robot) { HireTeam(robot, 12); },
     [](Robot& robot) { FillTheBoard(robot, StartFight(robot)); }, AbandonBattle},
    FightScene("battle-fight", [](Robot& robot, DevelopForm&) { robot.Step(40); }),
    FightScene("battle-attack", LetTheEnemyAttack),
    FightScene("battle-time-out", LetTheTimeRunOut),
    FightScene("battle-win", BeatTheEnemy),
    FightScene("battle-debug", [](Robot& robot, DevelopForm&) { ReachStep(robot, DevelopForm::STEP_DEBUG); }),
};

}  // namespace
