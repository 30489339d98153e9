/*
 * Follows an outsourced job from the choice of a company through the piece grid and the request to
 * the work and its rewards. The maker sorts the companies and hands out idea pieces, and the ways
 * rely on that order when they open a card by its index. Scenes that place a job finish it on
 * their way out. Reward scenes fix the script of a piece beforehand, so that their pictures do not
 * hang on chance.
 */
#include <algorithm>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/people/FriendCompany.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/friends/SubForm2.h"
#include "robot/Outsourcings.h"
#include "robot/Scene.h"

namespace {

/// Friends before strangers, a hit behind it, and more pieces than the grid shows.
void ReadyToOutsource(Robot& robot) {
  constexpr int PIECES = 17;
  // Has to come first, as the lines below rearrange the friends that it sets up.
  Companies::WithFriends(robot);
  AppData& world = *AppData::GetInstance();
  // Card 0 is used as a friend and card 3 as a stranger, so this order must hold and there may be
  // at most three registered friends.
  std::ranges::stable_partition(world.friendCompanyList_, &FriendCompany::isRegisteredFriend_);
  // The number is too large for 32 bits, which is why it belongs to the long values of the save.
  world.save_->lngs[AppData::SAVEL_DOWNLOADS_MAX] = 20'000'000'000;
  for (ItemData* item : world.dataMan_->itemData_) {
    // The count is asked again for each item, so the handing out stops as soon as 17 is reached. A
    // shorter table gives fewer.
    const bool lacks = world.GetItemsNum(ItemData::TYPE_IDEA_PIECE) < PIECES;
    if (lacks && item->type_ == ItemData::TYPE_IDEA_PIECE) item->Add(1, true);
  }
}

void OpenCompanyCard(Robot& robot, int index) { robot.Open(SubForm::CreateOutsourcingFriendSelect(index)); }

void OpenPieceGrid(Robot& robot) {
  OpenCompanyCard(robot, 0);
  robot.Tap("依頼する");
  robot.WaitFor(SubForm::TYPE_IDEA_PIECE_SELECT);
}

void PlaceFirstPiece(Robot& robot) {
  OpenCompanyCard(robot, 0);
  PlaceOutsourcing(robot);
}

void ShowJobRewards(Robot& robot, Array<Array<int>> script) {
  // The script is set before the job is placed, and it goes to the first piece in the company's
  // possession.
  AppData::GetInstance()->GetItemVector(ItemData::TYPE_IDEA_PIECE)[0]->rewardScript_ = std::move(script);
  PlaceFirstPiece(robot);
  WatchOutsourcing(robot);
  robot.Step(66);
}

const Scenes OUTSOURCING_SCENES{
    {"outsourcing-friend", ReadyToOutsource, OpenOutsourcing},
    {"outsourcing-stranger", ReadyToOutsource, [](Robot& robot) { OpenCompanyCard(robot, 3); }},
    {"outsourcing-search", ReadyToOutsource,
     [](Robot& robot) {
       // With both lists empty there is no company to point at, so the card is opened with index
       // -1.
       AppData::GetInstance()->friendCompanyList_.clear();
       AppData::GetInstance()->friendGameDataList_.clear();
       OpenCompanyCard(robot, -1);
     }},
    {"outsourcing-pieces", ReadyToOutsource, OpenPieceGrid},
    {"outsourcing-request", ReadyToOutsource,
     [](Robot& robot) {
       OpenPieceGrid(robot);
       robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 3);
       robot.WaitFor(SubForm::TYPE_OUTSOURCING_REQUEST);
     }},
    {"outsourcing-work", ReadyToOutsource,
     [](Robot& robot) {
       PlaceFirstPiece(robot);
       robot.Step(70);
     },
     FinishOutsourcing},
    {"outsourcing-announcement", ReadyToOutsource,
     [](Robot& robot) {
       PlaceFirstPiece(robot);
       robot.WaitFor(SubForm::TYPE_OUTSOURCING_RESULT_READY);
     },
     FinishOutsourcing},
    {"outsourcing-result-amounts", ReadyToOutsource,
     [](Robot& robot) {
       ShowJobRewards(robot, {{0}, {1}, {5}, {6}});
     },
     FinishOutsourcing},
    {"outsourcing-result-finds", ReadyToOutsource,
     [](Robot& robot) {
       ShowJobRewards(robot, {{2}, {3}, {4}, {7}});
     },
     FinishOutsourcing},
    {"web-chat", Companies::New, [](Robot&) { AppData::Push(SubForm2::CreateChatView()); }},
};

}  // namespace
