/*
 * Opens two mini games and the performance overlay directly, without the menus that lead to them,
 * and steps on to a frame worth a picture.
 */
#include "game/play/minigames/MiniGameForm.h"
#include "game/play/minigames/MiniGameForm2.h"
#include "game/play/minigames/PrintForm.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/Scene.h"

namespace {

void ThrowCoins(Robot& robot) {
  robot.Open(New<MiniGameForm>());
  robot.Drag(GameView::ID_DLGCMD, 1, -8, 50);
  robot.Step(55);
}

void ShowFigures(Robot& robot) {
  robot.Open(New<PrintForm>());
  robot.Step(40);
}

/// The overlay has no way out of its own.
void RemoveFigures(Robot& robot) {
  // Pops whatever is on top, so the overlay must still be there when this runs.
  robot.Top()->Pop();
  robot.Leave();
}

const Scenes MINI_GAME_SCENES{
    {"mini-game-tower", Companies::New, ThrowCoins},
    {"mini-game-puzzle", Companies::New, [](Robot& robot) { robot.Open(New<MiniGameForm2>()); }},
    {"performance-overlay", Companies::New, ShowFigures, RemoveFigures},
};

}  // namespace
