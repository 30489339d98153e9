/*
 * Takes a title by touch from the office through planning to the start of its battle. The helpers
 * wait for each screen before tapping, as a tap too early would hit another one. AdoptPlan
 * includes ChoosePlan, so after PlanTitle a test calls one or the other.
 */
#include "robot/MainRoad.h"

#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Robot.h"

namespace {

/// Only those who sit at their desks hand in a plan.
bool AreAllPlannersSeated(Robot& robot) {
  // Looks at the first floor only; empty places don't hold it up.
  return std::ranges::all_of(robot.Company().GetRoom(0)->staffs_,
                             [](const Ref<Staff>& staff) { return !staff || staff->IsSitting(); });
}

void TapThrough(Robot& robot, int type) {
  // Looks again right after the tap, so that no further tap falls on the screen that follows.
  robot.WaitUntil([&] { return robot.TopType() != type || (robot.TapAnywhere() && robot.TopType() != type); });
}

void SignContract(Robot& robot) {
  robot.Tap("契約する");
  robot.SettleUntil(SubForm::TYPE_PLATFORM_NEGOTIATION);
  robot.Tap("交渉する");
  // The negotiation screen has been on top since before the tap, so its type alone wouldn't show
  // that it now waits for one.
  robot.SettleUntil(
      [&] { return robot.TopType() == SubForm::TYPE_PLATFORM_NEGOTIATION && robot.Has(GameView::ID_DLGCMD, 0); });
  robot.TapAnywhere();
  robot.SettleUntil(SubForm::TYPE_PLATFORM_SELECT);
}

/// A screen whose opening a tap anywhere would skip.
void AwaitOpening(Robot& robot, int type) {
  robot.SettleUntil(type);
  robot.Settle();
  // While this touch area exists, a tap would go to the opening and not to the button meant.
  robot.WaitUntil([&] { return !robot.Has(GameView::ID_DLGCMD, 0); });
}

void StartPlanning(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_DEVELOP);
  robot.SettleUntil(SubForm::TYPE_DEVELOP_MAIN_MENU);
  robot.Tap("開発をはじめる");
  robot.SettleUntil(SubForm::TYPE_PLATFORM_SELECT);
  robot.Settle();
  // Signing ends on this same screen, so the start button comes next either way.
  if (robot.Shows("契約する")) SignContract(robot);
  robot.Tap("開発スタート");
  robot.SettleUntil(SubForm::TYPE_DIALOG);
  robot.Tap("はい");
  robot.WaitFor(SubForm::TYPE_DEVELOP_START);
  TapThrough(robot, SubForm::TYPE_DEVELOP_START);
  robot.Settle();
}

void AwaitPlans(Robot& robot) {
  robot.SettleUntil([&] {
    // Plans that have already arrived end the wait without the speed button; otherwise it ends
    // once that button took the tap, and the wait below lasts until they come.
    if (robot.TopType() == SubForm::TYPE_PROPOSAL_ARRIVAL) return true;
    return AreAllPlannersSeated(robot) &&
           robot.TryTap(GameView::ID_DLGCMD, GameForm::DLGCMD_VALUE_SPEED_DEVELOP_BUTTON);
  });
  robot.SettleUntil(SubForm::TYPE_PROPOSAL_ARRIVAL);
}

void OpenPlans(Robot& robot) {
  TapThrough(robot, SubForm::TYPE_PROPOSAL_ARRIVAL);
  AwaitOpening(robot, SubForm::TYPE_PROPOSAL_SELECT);
}

}  // namespace

void MainRoad::PlanTitle(Robot& robot) {
  StartPlanning(robot);
  AwaitPlans(robot);
  OpenPlans(robot);
}

void MainRoad::ChoosePlan(Robot& robot) {
  AwaitOpening(robot, SubForm::TYPE_PROPOSAL_SELECT);
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 0);
  robot.Tap("これにする");
  AwaitOpening(robot, SubForm::TYPE_PROPOSAL_DECIDE);
}

void MainRoad::AdoptPlan(Robot& robot) {
  ChoosePlan(robot);
  robot.Tap("採用!!");
  robot.SettleUntil(SubForm::TYPE_DEVELOP_POLICY);
  robot.Settle();
  // The policies begin at entry 1 of this list, hence the added one.
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | (1 + Proposal::DEVELOP_POLICY_FREE));
  // The cast gives null for any other form, so this waits until the battle is on top.
  robot.SettleUntil([&] { return RefCast<DevelopForm>(robot.Top()) != nullptr; });
}
