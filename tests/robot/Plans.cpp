/*
 * Puts plans straight into the company's lists and opens the screens that show them.
 * ChoosePlatform leaves the platform's id in the save data, where Stock picks it up again. Stock
 * builds on Add and then moves each plan from the fresh list to the stock, whereas OpenList and
 * OpenMenu work on the screens alone, in that order.
 */
#include "robot/Plans.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Robot.h"

void Plans::ChoosePlatform() {
  // At least one platform must have been found, since the result is used unchecked.
  PlatformData* const platform =
      DataManager::GetInstance()->platformData_.FindIf([](PlatformData* row) { return row->IsFind(); });
  platform->Contract();
  AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_PLATFORM] = platform->id_;
}

Array<Ref<Proposal>> Plans::Add(Robot& robot, int count) {
  ChoosePlatform();
  const Array<IdeaData*> genres = AppData::GetInstance()->GetIdeaList(IdeaData::TYPE_GENRE, false);
  const FastVector<Ref<Staff>> team = robot.Company().GetRoom(0)->GetStaffsVector();
  Array<Ref<Proposal>> plans;
  for (int i = 0; i < count; ++i) {
    // Planners and genres take turns, so the first room needs somebody in it and the company a
    // genre; an empty list would mean a division by zero. With a team of three, four plans go to
    // members 0, 1, 2 and 0, and their last arguments are 40, 70, 100 and 130.
    const int planner = team.ElementAt(i % team.Size())->uniqueId_;
    plans.push_back(robot.Company().AddProposal(genres[i % genres.Length()]->id_, planner, 40 + 30 * i));
  }
  return plans;
}

Array<Ref<Proposal>> Plans::Stock(Robot& robot, int count) {
  const Array<Ref<Proposal>> plans = Add(robot, count);
  for (const Ref<Proposal>& plan : plans) {
    plan->platformId_ = AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_PLATFORM];
    plan->Stock();
    // The plan leaves the fresh list before it joins the stock, so it isn't in both.
    robot.Company().proposalList_.RemoveElement(plan);
    robot.Company().proposalStock_.AddElement(plan);
  }
  robot.Company().AddMenu(Player::MENU_STOCK);
  return plans;
}

void Plans::OpenList(Robot& robot, bool stock) {
  robot.Open(SubForm::CreateProposalSelect(stock));
  robot.WaitUntil([&] { return !robot.Has(GameView::ID_DLGCMD, 0); });
}

void Plans::OpenMenu(Robot& robot, int row) {
  robot.SettleUntil([&] { return robot.TopType() == SubForm::TYPE_PROPOSAL_SELECT && robot.IsReady(); });
  robot.WaitUntil([&] { return !robot.Has(GameView::ID_DLGCMD, 0); });
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | row);
  robot.WaitFor(SubForm::TYPE_PROPOSAL_SELECT_MENU);
}
