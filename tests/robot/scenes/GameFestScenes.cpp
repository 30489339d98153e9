/*
 * Lists scenes of the game fest, from the choice of a booth to the helper who looks around. Each
 * entry holds a name, a company maker, the way to the picture and the way out. The longer ways
 * build on the shorter ones: the helper's scene first goes all the way to the result.
 */
#include "game/model/company/Player.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Exhibitions.h"
#include "robot/Scene.h"

namespace {

void ShowBoothChoice(Robot& robot, int presses) {
  robot.Open(SubForm::CreateSubForm(SubForm::TYPE_GAME_FEST_SELECT));
  for (int i = 0; i < presses; ++i) {
    robot.Press("right");
    robot.Step(2);
  }
}

void SkipGameFest(Robot& robot) {
  robot.Back();
  robot.Tap("はい");
  robot.Leave();
}

void ShowFestCrowd(Robot& robot) {
  robot.Company().fans_[0].fansNum_ = 4'000'000;
  OpenGameFest(robot, 6, false);
  robot.Hold(GameView::ID_KEYPRESS, 0, 55);
}

void ShowFestResult(Robot& robot) {
  robot.Company().fans_[0].fansNum_ = 4'000'000;
  OpenGameFest(robot, 3, true);
  AwaitFestResult(robot);
}

/// `frames` after the helper has begun to look around.
void ShowFestHelper(Robot& robot, int frames) {
  ShowFestResult(robot);
  robot.TapAnywhere();
  robot.WaitFor(SubForm::TYPE_TALK);
  // The fest form can still be on top right after the tap, so the talk is awaited first. Without
  // that, this wait could end before the talk has begun.
  robot.SettleUntil(SubForm::TYPE_GAMEFEST);
  robot.Skip(frames);
}

void LeaveGameFest(Robot& robot) {
  FinishGameFest(robot);
  robot.Leave();
}

const Scenes GAME_FEST_SCENES{
    {"fest-choice", Companies::New, [](Robot& robot) { ShowBoothChoice(robot, 1); }, SkipGameFest},
    {"fest-choice-coins", Companies::New, [](Robot& robot) { ShowBoothChoice(robot, 5); }, SkipGameFest},
    {"fest-crowd", Companies::New, ShowFestCrowd, LeaveGameFest},
    {"fest-result", Companies::New, ShowFestResult, LeaveGameFest},
    {"fest-helper-runs", Companies::New, [](Robot& robot) { ShowFestHelper(robot, 220); }, LeaveGameFest},
    {"fest-helper-caught", Companies::New, [](Robot& robot) { ShowFestHelper(robot, 260); }, LeaveGameFest},
};

}  // namespace
