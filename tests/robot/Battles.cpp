/*
 * Brings the robot into the development battle, through its steps and out again by setting the
 * form's fields and calling its operations. StartBattle or ContinueBattle comes first; the rest
 * works on the one form that AppData holds. Waiting inside the battle goes through RunBattleUntil,
 * which updates the form directly while it is on top and otherwise lets the robot clear what lies
 * above it.
 */
#include "robot/Battles.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "robot/Robot.h"
#include "robot/Sales.h"
#include "robot/Staffing.h"

namespace {

bool IsBattleOnTop(const Robot& robot) { return robot.Top().get() == &Battle(); }

/// Stops right after the update that meets the condition.
void RunBattleUntil(Robot& robot, const std::function<bool()>& condition) {
  // The condition is tested first, so nothing runs if it already holds. The limit keeps a stuck
  // battle from looping forever and reports its state.
  for (int updates = 0; !condition(); ++updates) {
    if (updates == 2 * Robot::USUAL_LIMIT) robot.Fail("the battle stays in state " + std::to_string(Battle().state_));
    if (IsBattleOnTop(robot)) {
      Battle()._update(0);
    } else {
      robot.SettleUntil([&] { return IsBattleOnTop(robot); });
    }
  }
}

}  // namespace

DevelopForm& Battle() { return *AppData::GetInstance()->frmDevelop_; }

void HireTeam(Robot& robot, int count) {
  constexpr int MARBLE_HALL = 6;
  Room& room = *robot.Company().GetRoom(0);
  // Copied before the room is emptied, because the same people move back in after the remodelling.
  // The first of them becomes leader, so the room must not be empty.
  const auto founders = room.GetStaffsVector().ToArray();
  room.RemoveAllStaffs();
  room.RemoveAllFurnitures();
  room.Remodel(DataManager::GetInstance()->roomData_[MARBLE_HALL]);
  for (const Ref<Staff>& staff : founders) room.AddStaff(staff);
  robot.Company().SetLeader(founders[0]);
  while (room.GetStaffsNum() < count) Hire(robot, 3 * room.GetStaffsNum(), 0);
}

DevelopForm& StartBattle(Robot& robot, Ref<Proposal> plan) {
  AppData& world = *AppData::GetInstance();
  if (!plan) {
    plan = PlanTitle(robot);
    plan->gameName_ = "Robo Quest";
    plan->developPolicy_ = Proposal::DEVELOP_POLICY_FREE;
  }
  world.proposal_ = plan;
  world.save_->ints[AppData::SAVEI_LAST_TEAM] = world.save_->ints[AppData::SAVEI_DEVELOP_ROOM] = 0;
  // The plan is already in world.proposal_, so clearing the company's list doesn't lose it.
  robot.Company().RemoveAllProposals();
  FormManager::GetInstance()->ChangeCurrentForm(world.frmDevelop_);
  robot.Step(2);
  return Battle();
}

DevelopForm& StartFight(Robot& robot, Ref<Proposal> plan) {
  StartBattle(robot, std::move(plan));
  ReachStep(robot, DevelopForm::STEP_GENRE);
  return Battle();
}

DevelopForm& ContinueBattle(Robot& robot) {
  robot.GoToTitle();
  robot.Tap("ゲームスタート");
  robot.SettleUntil([] { return FormManager::GetInstance()->GetDownForm().get() == &Battle(); });
  return Battle();
}

void ReachBattleState(Robot& robot, int state) {
  RunBattleUntil(robot, [=] { return Battle().GetState() == state; });
}

void WinStep(Robot& robot) {
  DevelopForm& battle = Battle();
  const int step = battle.GetStep();
  // The bomb does exactly the damage that the enemy has left. The step is noted beforehand, since
  // its change is the sign that the win was booked.
  battle.BombAttack(battle.enemy_.GetHp(), 0, DevelopForm::STAFF_ID_HELPER);
  RunBattleUntil(robot, [&] { return battle.GetStep() != step; });
}

void ReachStep(Robot& robot, int step) {
  DevelopForm& battle = Battle();
  for (ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT); battle.GetStep() < step;
       ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT)) {
    WinStep(robot);
    // WinStep stops before the next screen opens, so the choice can still be made here through the
    // fields. Afterwards the loop plays on to the next waiting enemy.
    if (battle.GetState() == DevelopForm::STATE_IDEA_COMBINATION) {
      battle.isIdeaSelected_ = true;
    } else {
      battle.bug_.now = 20;
      battle.StartDebug();
    }
  }
  // The state can be reached while something still covers the battle, so this waits until the
  // robot can act in it.
  robot.SettleUntil([&] { return IsBattleOnTop(robot) && robot.IsReady(); });
}

void AbandonBattle(Robot& robot) {
  Battle().GiveUp();
  robot.SettleUntil([&] { return RefCast<GameForm>(robot.Top()) && robot.IsReady(); });
  robot.Settle();
}
