/*
 * Plays a day at a game fest, from its opening to the closing of its screen. OpenGameFest comes
 * first; holding a finger on the view then hurries the day along.
 */
#include "robot/Exhibitions.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/GameFestData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Robot.h"

void OpenGameFest(Robot& robot, int boothId, bool helperComes) {
  GameFestData* booth = DataManager::GetInstance()->gameFestData_[boothId];
  // Rates of 100 and 0 leave nothing to chance, and both entries get the same one.
  booth->helperRates_ = Array<int>(2, helperComes ? 100 : 0);
  robot.Open(SubForm::CreateGameFest(booth));
}

void AwaitFestResult(Robot& robot) {
  robot.WaitUntil([&] {
    if (!robot.Has(GameView::ID_KEYPRESS, 0)) return true;
    robot.Hold(GameView::ID_KEYPRESS, 0, 20);
    return false;
  });
  robot.Skip(82);
}

void FinishGameFest(Robot& robot) {
  const auto isFest = [](const Ref<SubForm>& form) { return form->type_ == SubForm::TYPE_GAMEFEST; };
  robot.SettleUntil([&] {
    if (robot.TopType() == SubForm::TYPE_GAMEFEST) {
      robot.Has(GameView::ID_KEYPRESS, 0) ? robot.Hold(GameView::ID_KEYPRESS, 0, 10) : void(robot.TapAnywhere());
    }
    // Other screens may cover the fest, so it has ended only when it is nowhere on the stack.
    return std::ranges::none_of(SubForm::OnStack(), isFest);
  });
}
