/*
 * Plays an outsourced job through the touch areas, from the quiet office to its payment. Outsource
 * checks what the job needs and then runs the steps in order, each of which ends on the screen
 * that the next one expects. The company's outsourcing_ tells when the job is over:
 * FinishOutsourcing taps the results away until it is null.
 */
#include "robot/Outsourcings.h"

#include <algorithm>

#include "game/data/tables/Balance.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Robot.h"

namespace {

void DragToPieceBoard(Robot& robot) {
  constexpr int MOST_DRAGS = 30, STRIDE = 80, NEAR = 70, BOARD_X = 716, BOARD_Y = 121;
  const Camera& camera = *Camera::GetInstance();
  const GameView& view = *GameView::GetInstance();
  for (int drags = 0; drags < MOST_DRAGS; ++drags) {
    // How far the board has to move to reach the middle of the view. In a view 400 wide with the
    // board at 500, dx is 200 - 500 = -300. If the office follows the finger exactly, drags of 80
    // leave -220, -140 and -60, which is near enough.
    const int dx =
        view.GetGameWidth() / 2 - (robot.Company().GetRoom(0)->GetFloorWidthOffset() + camera.GetX() + BOARD_X);
    const int dy = view.GetGameHeight() / 2 - (Room::GetFloorHeightOffset(0) + camera.GetY() + BOARD_Y);
    // NEAR is less than STRIDE, but a full stride from 70 away overshoots by only 10, so the drags
    // don't swing to and fro.
    if (std::abs(dx) < NEAR && std::abs(dy) < NEAR) return;
    robot.Drag(GameView::ID_CAMERA, 0, std::clamp(dx, -STRIDE, STRIDE), std::clamp(dy, -STRIDE, STRIDE));
    robot.Settle();
  }
}

}  // namespace

void OpenOutsourcing(Robot& robot) {
  DragToPieceBoard(robot);
  robot.Tap(GameView::ID_DLGCMD, GameForm::DLGCMD_VALUE_OUTSOURCING);
  robot.SettleUntil(SubForm::TYPE_OUTSOURCING_FRIEND_SELECT);
}

void TurnToCompany(Robot& robot, int index) {
  for (int page = 0; page < index; ++page) robot.Tap(GameView::ID_ARROWPRESS, GameView::KEYID_RIGHT);
}

void PlaceOutsourcing(Robot& robot, int cell) {
  robot.Tap("依頼する");
  robot.WaitFor(SubForm::TYPE_IDEA_PIECE_SELECT);
  robot.WaitUntil([&] {
    // The cell is tapped at each look while the list is still on top, so a tap that didn't close
    // it is repeated.
    if (robot.TopType() == SubForm::TYPE_IDEA_PIECE_SELECT) robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | cell);
    return robot.TopType() == SubForm::TYPE_OUTSOURCING_REQUEST && robot.IsReady();
  });
  robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT | 0);
  robot.WaitFor(SubForm::TYPE_OUTSOURCING);
}

void WatchOutsourcing(Robot& robot) {
  constexpr int HELD_FRAMES = 30;
  robot.WaitUntil([&] {
    if (!robot.IsReady()) return false;
    if (robot.TopType() == SubForm::TYPE_OUTSOURCING) robot.Hold(GameView::ID_KEYPRESS, 0, HELD_FRAMES);
    if (robot.TopType() == SubForm::TYPE_OUTSOURCING_RESULT_READY) robot.TapAnywhere();
    return robot.TopType() == SubForm::TYPE_OUTSOURCING_RESULT;
  });
}

void FinishOutsourcing(Robot& robot) {
  WatchOutsourcing(robot);
  robot.SettleUntil([&] {
    if (robot.TopType() == SubForm::TYPE_OUTSOURCING_RESULT) robot.TapAnywhere();
    return !robot.Company().outsourcing_;
  });
  robot.Settle();
}

bool Outsource(Robot& robot, int companyIndex, int cell) {
  const AppData& world = *AppData::GetInstance();
  // All three checks come before the first tap. Indexes count from 0: with two pieces, cells 0 and
  // 1 pass and 2 is refused.
  if (companyIndex >= world.friendCompanyList_.Length()) return false;
  if (cell >= world.GetItemsNum(ItemData::TYPE_IDEA_PIECE)) return false;
  if (!robot.Company().CheckStamina(Balance::OUTSOURCING_USE_STAMINA)) return false;
  OpenOutsourcing(robot);
  TurnToCompany(robot, companyIndex);
  PlaceOutsourcing(robot, cell);
  FinishOutsourcing(robot);
  return true;
}
