/*
 * Gives upright mini-game forms a common frame: opening frees the orientation and labels the right
 * soft key, and each update turns the screen upright again, rechecks its rotation and pops the
 * form on that key.
 */
#include "game/play/minigames/MiniGames.h"

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/surfaces/GameView.h"

void MiniGames::Open(MyFormBase& game) {
  constexpr int anyOrientation = -1;
  game.SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
  IApplication::SetOrientation(anyOrientation);
}

bool MiniGames::Update(MyFormBase& game) {
  constexpr int upright = 1;
  game.UpdateBlur();
  IApplication::SetOrientation(upright);
  Canvas::GetInstance().GetSurfaceManager()->CheckScreenRotation(true);
  if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) game.Pop();
  return true;
}

void MiniGames::AddDragArea(Graphics& g, int idleFlags, int dragFlags) {
  const GameView& view = *GameView::GetInstance();
  if (view.CheckFirstTouch(GameView::ID_CAMERA)) {
    // The origin of -1000 and size of 2000 cover -1000 to 1000 on both axes, so a held drag goes
    // on when the finger leaves the view.
    GameView::AddTouch(g, GameView::ID_CAMERA, -1000, -1000, 2000, 2000, 0,
                       TouchOption::Drag(1, 1, dragFlags | TouchOption::FLAG_CANCEL_SCREEN_LIMIT));
  } else {
    GameView::AddTouch(g, GameView::ID_CAMERA, 0, 0, view.GetGameWidth(), view.GetGameHeight(), 0,
                       TouchOption::Drag(1, 1, idleFlags));
  }
}
