/*
 * Leads the robot through the idea choice and the completion of a development. Both rest on
 * TapOnToList, which taps until a screen offers its list. OpenIdeaChoice, TakeIdeaCard and
 * HurryShow follow one another, as do OpenCompletion and ReachReleaseButton.
 */
#include "robot/Developing.h"

#include "game/play/develop/DevelopForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/Robot.h"

namespace {

constexpr int FIRST_LIST_ENTRY = GameView::VALUE_SELECT, KEEP_NAME_BUTTON = GameView::VALUE_SELECT | 1;

/// Taps what only waits for a tap, until the first entry of that screen's list is there.
void TapOnToList(Robot& robot, int type) {
  // The list is looked for before each tap, so no tap lands on the wanted screen once its first
  // entry is there.
  robot.SettleUntil([&] {
    if (!robot.IsReady()) return false;
    if (robot.TopType() == type && robot.Has(GameView::ID_LIST, FIRST_LIST_ENTRY)) return true;
    if (robot.TopType() == SubForm::TYPE_GAME_NAME_EDIT) {
      robot.Step(8);  // it slides in
      robot.Tap(GameView::ID_DLGCMD, KEEP_NAME_BUTTON);
      robot.WaitUntil([&] { return robot.TopType() != SubForm::TYPE_GAME_NAME_EDIT; });
    } else if (robot.TapAnywhere()) {
      robot.Step();
    }
    return false;
  });
}

}  // namespace

void OpenIdeaChoice(Robot& robot) {
  // A step is won only while the battle itself is on top; with a screen already over it, the
  // tapping starts at once.
  if (robot.Top().get() == &Battle()) WinStep(robot);
  TapOnToList(robot, SubForm::TYPE_IDEA_SELECT);
}

void ConfirmEntry(Robot& robot, int index) {
  const Ref<FormBase> screen = robot.Top();
  const auto isOffered = [&] {
    return robot.Top() == screen && robot.Has(GameView::ID_LIST, FIRST_LIST_ENTRY | index);
  };
  robot.Tap(GameView::ID_LIST, FIRST_LIST_ENTRY | index);
  // The first tap may only mark the entry. If it already confirmed it, a second one would land on
  // the next screen.
  if (isOffered()) robot.Tap(GameView::ID_LIST, FIRST_LIST_ENTRY | index);
}

void TakeIdeaCard(Robot& robot, int index) {
  ConfirmEntry(robot, index);
  if (robot.TopType() == SubForm::TYPE_DIALOG) robot.Tap("はい");
  robot.WaitFor(SubForm::TYPE_COMBINATION_REPORT);
}

void HurryShow(Robot& robot) {
  // Holding the reference keeps the form alive, so no later form can take its address and pass for
  // it.
  const Ref<FormBase> show = robot.Top();
  robot.WaitUntil([&] {
    if (robot.Top() != show) return true;
    if (!robot.Has(GameView::ID_KEYPRESS, 0)) return robot.TapAnywhere() && robot.Top() != show;
    robot.Hold(GameView::ID_KEYPRESS, 0, 5);
    return false;
  });
}

void OpenCompletion(Robot& robot, int bugs) {
  DevelopForm& battle = Battle();
  ReachStep(robot, DevelopForm::STEP_METHOD);
  WinStep(robot);
  battle.bug_.now = bugs;
  battle.debugCount_ = 1;
  robot.SettleUntil(SubForm::TYPE_DEVELOP_COMPLETE);
}

void ReachReleaseButton(Robot& robot) { TapOnToList(robot, SubForm::TYPE_DEVELOP_COMPLETE); }
