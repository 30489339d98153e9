/*
 * Shows the reinforcement of ideas from the choice of an item and a team to the result, along with
 * the idea menus and the management events. HoldPlainIdea supplies the idea for most scenes. The
 * later scenes don't play through the earlier ones: EndReinforcement brings the end about
 * directly, and ShowReinforceResult then opens the result.
 */
#include "game/model/office/Room.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Reinforcements.h"
#include "robot/Scene.h"

namespace {

// Takes a function and not an idea, because the idea has to be looked up in the company of the
// scene, which doesn't exist while the table is built.
Scene IdeaMenuScene(std::string name, IdeaData* (*idea)()) {
  return {std::move(name), Companies::New, [=](Robot& robot) { robot.Open(SubForm::CreateIdeaMenu(idea())); }};
}

IdeaData* LastEndlessGenre() {
  Array<IdeaData*> genres = AppData::GetInstance()->GetIdeaList(IdeaData::TYPE_GENRE, false);
  // Genres that can run out are dropped, and at least one endless genre has to remain, since the
  // first is read below.
  std::erase_if(genres, [](const IdeaData* genre) { return !genre->IsInfinity(); });
  // The comparison is true for the first genre alone, so it stays active and the other endless
  // ones are switched off.
  for (IdeaData* genre : genres) genre->active_ = genre == genres[0];
  return genres[0];
}

void OpenReinforceItems(Robot& robot) {
  for (ItemData* item : DataManager::GetInstance()->itemData_) {
    // Five of each item that can reinforce, so the list has something to offer.
    if (item->Check(ItemData::FLAG_REINFORCE)) item->Add(5, true);
  }
  robot.Open(SubForm::CreateReinforceItemSelect(HoldPlainIdea(IdeaData::TYPE_CONTENT)));
}

void OpenReinforceTeams(Robot& robot) {
  ItemData* item = ReinforceItem(ItemData::REINFORCE_EFFECT_RANK_UP);
  // Two are added because the item serves twice: for the reinforcement started here and for the
  // team list opened after it.
  item->Add(2, true);
  robot.Company().StartReinforce(HoldPlainIdea(IdeaData::TYPE_METHOD), 2, item);
  robot.Open(SubForm::CreateReinforceTeamSelect(HoldPlainIdea(IdeaData::TYPE_CONTENT), item));
}

void StartReinforcing(Robot& robot) {
  OpenReinforceTeams(robot);
  // Picks the second row, as rows count from 0.
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
  robot.WaitFor(SubForm::TYPE_REINFORCE_START);
  robot.Step(45);
}

// The outcome is fixed by the caller, so success and failure are both reached without relying on
// chance.
Scene ReinforceResultScene(std::string name, bool succeeds) {
  const auto way = [=](Robot& robot) {
    EndReinforcement(robot, HoldPlainIdea(IdeaData::TYPE_CONTENT), succeeds);
    ShowReinforceResult(robot);
    robot.Step(80);
  };
  return {std::move(name), Companies::Grown, way, CloseReinforceResult};
}

void OpenManagementEvents(Robot& robot) { robot.Open(SubForm::CreateSubForm(SubForm::TYPE_MANAGEMENT_EVENT_SELECT)); }

// "reinforce-banner" stops 20 frames after the end, before the result is opened. Its way out
// therefore has to show the result first and then close it.
const Scenes REINFORCE_SCENES{
    IdeaMenuScene("idea-menu", [] { return HoldPlainIdea(IdeaData::TYPE_CONTENT); }),
    IdeaMenuScene("idea-menu-genre", [] { return HoldPlainIdea(IdeaData::TYPE_GENRE); }),
    IdeaMenuScene("idea-menu-last-genre", LastEndlessGenre),
    {"reinforce-items", Companies::New, OpenReinforceItems},
    {"reinforce-teams", Companies::Grown, OpenReinforceTeams},
    {"reinforce-start", Companies::Grown, StartReinforcing, [](Robot& robot) { robot.TapAnywhere(), robot.Leave(); }},
    {"reinforce-banner", Companies::Grown,
     [](Robot& robot) { EndReinforcement(robot, HoldPlainIdea(IdeaData::TYPE_CONTENT), true), robot.Step(20); },
     [](Robot& robot) { ShowReinforceResult(robot), CloseReinforceResult(robot); }},
    ReinforceResultScene("reinforce-success", true),
    ReinforceResultScene("reinforce-failure", false),

    {"management-events", Companies::New, OpenManagementEvents},
    {"management-event-menu", Companies::New,
     [](Robot& robot) { OpenManagementEvents(robot), robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1); }},
};

}  // namespace
