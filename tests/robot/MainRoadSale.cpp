/*
 * Plays a plan's sale from the running office to the idle office afterwards. Sell runs the stages
 * in order, and each one repeats HurryOn, which answers the top screen according to its type,
 * until the stage's condition holds. The stages read their progress from AppData's proposal_: it
 * has to exist before StartSale, which looks inside it, and CloseSale waits until it is gone.
 */
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/MainRoad.h"
#include "robot/Meetings.h"
#include "robot/Robot.h"

namespace {

/// A sale takes 800 ticks, and its events some more.
constexpr int SALE_LIMIT = 4 * Robot::USUAL_LIMIT;

/// From the full item box, until the rest fits. The first in the list are the cheapest.
void SellSurplus(Robot& robot) {
  robot.Tap("ｱｲﾃﾑを売却");
  robot.WaitFor(SubForm::TYPE_SELL_ITEM);
  robot.WaitUntil([&] {
    robot.TryTap(GameView::ID_LIST, GameView::VALUE_SELECT | 0);
    return !robot.Company().ItemboxIsOverflowing();
  });
}

/// Answers the top screen as a player in a hurry does. Applicants are hired.
void HurryOn(Robot& robot) {
  const int type = robot.TopType();
  if (type == -1 || !robot.IsReady()) return;
  if (type == SubForm::TYPE_MEETING) return FinishMeeting(robot);
  // Once the box fits again, this screen falls through to the general taps below, which leave it.
  if (type == SubForm::TYPE_ITEM_BOX_FULL && robot.Company().ItemboxIsOverflowing()) return SellSurplus(robot);
  if (type == SubForm::TYPE_STAFF_STATUS && robot.Shows("採用!!")) return robot.Tap("採用!!");
  if (type == SubForm::TYPE_NEWCOMER && robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | 1)) {
    return robot.Tap("よろしく");
  }
  if (robot.TapAnywhere()) return;
  // The back key comes last, and only where the screen labels it.
  const auto& backKey = robot.Top()->GetRightSoftLabel();
  if (backKey && !backKey->empty()) robot.Back();
}

void HurryUntil(Robot& robot, const std::function<bool()>& condition) {
  // The condition is tested before HurryOn too, so a screen that is waited for isn't tapped away:
  // with the selling end on top, AwaitSaleEnd stops without touching it.
  robot.WaitUntil([&] { return condition() || (HurryOn(robot), condition()); }, SALE_LIMIT);
}

bool IsOfficeIdle(Robot& robot) { return RefCast<GameForm>(robot.Top()) && robot.Company().eventFormStock_.IsEmpty(); }

}  // namespace

void MainRoad::StartSale(Robot& robot) {
  HurryUntil(robot, [&] { return AppData::GetInstance()->proposal_->IsStarted() && IsOfficeIdle(robot); });
}

void MainRoad::AwaitSaleEnd(Robot& robot) {
  HurryUntil(robot, [&] { return robot.TopType() == SubForm::TYPE_SELLING_END; });
  robot.SettleUntil(SubForm::TYPE_SELLING_END);
}

void MainRoad::CloseSale(Robot& robot) {
  HurryUntil(robot, [] { return !AppData::GetInstance()->proposal_; });
}

void MainRoad::Sell(Robot& robot) {
  StartSale(robot);
  AwaitSaleEnd(robot);
  CloseSale(robot);
  HurryUntil(robot, [&] { return IsOfficeIdle(robot); });
  robot.Settle();
}
