/*
 * Plays the battle until its title is released. Develop waits for a screen that needs the player,
 * lets PlayBattleScreen act on it, and repeats until the completion is on top. A type added to
 * NeedsThePlayer needs a fitting branch in PlayBattleScreen, or it gets the default.
 */
#include "game/play/develop/DevelopForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/Developing.h"
#include "robot/MainRoad.h"
#include "robot/Robot.h"

namespace {

/// Does what a patient player does on the top screen of the battle.
void PlayBattleScreen(Robot& robot) {
  constexpr int GLANCE_FRAMES = 10;
  switch (robot.TopType()) {
    case SubForm::TYPE_COMBINATION_PROPOSAL:
      OpenIdeaChoice(robot);
      TakeIdeaCard(robot, 0);
      HurryShow(robot);
      return robot.SettleUntil([&] { return robot.Top().get() == &Battle(); });
    case SubForm::TYPE_TIMEOUT:
    case SubForm::TYPE_DEVELOP_STEP_COMPLETE:
      robot.TapAnywhere();
      return robot.Step();
    default:
      // Short holds return to the loop every few frames, so that it notices a new screen.
      if (robot.Has(GameView::ID_KEYPRESS, 0)) return robot.Hold(GameView::ID_KEYPRESS, 0, GLANCE_FRAMES);
      return robot.Skip(GLANCE_FRAMES);
  }
}

bool NeedsThePlayer(const Robot& robot) {
  const int type = robot.TopType();
  return robot.Top().get() == &Battle() || type == SubForm::TYPE_COMBINATION_PROPOSAL ||
         type == SubForm::TYPE_TIMEOUT || type == SubForm::TYPE_DEVELOP_STEP_COMPLETE ||
         type == SubForm::TYPE_DEVELOP_COMPLETE;
}

}  // namespace

void MainRoad::Develop(Robot& robot) {
  for (int turns = 0;; ++turns) {
    // Each turn handles one screen or one short hold, so a battle that gets stuck fails here
    // instead of running forever.
    if (turns == Robot::USUAL_LIMIT) robot.Fail("the battle doesn't end");
    robot.SettleUntil([&] { return robot.IsReady() && NeedsThePlayer(robot); });
    if (robot.TopType() == SubForm::TYPE_DEVELOP_COMPLETE) break;
    PlayBattleScreen(robot);
  }
  ReachReleaseButton(robot);
  ConfirmEntry(robot, 0);
  // Asks the battle itself, whichever screen is on top by then.
  robot.WaitUntil([] { return !Battle().IsAlive(); });
}
