/*
 * Covers planning a game: the develop tab, the choice of platform, negotiations, and the list,
 * menus and decision of plans. Company makers prepare unlocked menus, a running festival or a set
 * of six plans, and two builders turn short ways into full scenes. Plan scenes open the list
 * before their own steps and share a way out that throws the plans away. The indices in these
 * scenes depend on the order in which the maker leaves the plans.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/events/FestivalData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Company.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/MainRoad.h"
#include "robot/Plans.h"
#include "robot/Scene.h"
#include "robot/Staffing.h"

namespace {

void UnlockPlanning(Robot& robot) {
  Plans::Stock(robot, 2);
  // Counts through the menu numbers up to and including the stock menu, so a menu numbered above
  // it stays locked.
  for (int menu = 0; menu <= Player::MENU_STOCK; ++menu) robot.Company().AddMenu(menu);
  for (PlatformData* platform : DataManager::GetInstance()->platformData_) platform->Find();
  for (const Ref<Company>& company : AppData::GetInstance()->companyList_) {
    // Ties the companies to the platform that was used last.
    company->platformId_ = AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_PLATFORM];
  }
}

/// The first platform holds a festival now, and the money is spent.
void PrepareFestival(Robot& robot) {
  Plans::Add(robot, 1);
  FestivalData& festival = *DataManager::GetInstance()->festivalData_[0];
  // Platform, day and hour are set to the present before the manager is updated, because Update()
  // is what has to notice the festival. Setting them afterwards would leave it unnoticed until
  // some later update.
  festival.platformId_ = AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_PLATFORM];
  festival.day_ = AppData::GetDay();
  festival.hour_ = AppData::GetHour();
  robot.Company().money_ = 0;
  FestivalManager::GetInstance()->Update();
}

/// Six plans: a special one, one for a festival, and a genre that has been ranked. Two floors, and more hardware.
void PrepareManyPlans(Robot& robot) {
  const DataManager& tables = *DataManager::GetInstance();
  for (int id = 0; id < 4; ++id) tables.ideaData_[id]->Add(1);
  Plans::Add(robot, 6);
  FastVector<Ref<Proposal>>& plans = robot.Company().proposalList_;
  // Sorting comes before the marks, since they are given by position. The menu scenes open plan 1
  // as the special one and plan 2 as the one for the festival, so a changed order needs changed
  // numbers there too.
  AppData::SortProposalList(plans.Elements(), AppData::PROPOSAL_ORDER_GENRE);
  plans.ElementAt(1)->BitOn(Proposal::FLAG_SPECIAL_DEVELOP);
  plans.ElementAt(2)->EnableFestival(0);
  // The rank belongs to the genre idea and not to the plan, so other plans of the same genre show
  // it as well.
  plans.ElementAt(0)->GetIdea(IdeaData::TYPE_GENRE)->bestRank_ = 128;
  tables.platformData_[AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_PLATFORM]]->hardwareRank_ = 2;
  tables.hardwareData_[0]->last_ = true;
  // Adds a second room and puts somebody on its floor.
  Hire(robot, 5, robot.Company().AddRoom(tables.roomData_[0])->floor_);
}

void OpenDevelopTab(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_DEVELOP);
  robot.SettleUntil(SubForm::TYPE_DEVELOP_MAIN_MENU);
}

Scene PlatformScene(std::string name, CompanyMaker company, std::string key, int presses) {
  return {std::move(name), company, [=](Robot& robot) {
            OpenDevelopTab(robot);
            robot.Tap("開発をはじめる");
            robot.SettleUntil(SubForm::TYPE_PLATFORM_SELECT);
            // An empty key means a tap on the switch button, any other key is pressed. So "right"
            // with 10 presses it ten times, an empty key with 1 switches once, and 0 presses leave
            // the list as it opened.
            for (int i = 0; i < presses; ++i) key.empty() ? robot.Tap("切替") : robot.Press(key);
          }};
}

void OpenNegotiation(Robot& robot) {
  robot.Open(SubForm::CreatePlatformNegotiation(DataManager::GetInstance()->platformData_[1]));
}

/// The list of fresh plans has no way back.
void StartPlansOver(Robot& robot) {
  // Works back from wherever the scene stopped. Each round taps something if there is anything to
  // tap and goes back otherwise, then settles before the top form is checked again.
  for (robot.Settle(); robot.TopType() != SubForm::TYPE_PROPOSAL_SELECT; robot.Settle()) {
    if (!robot.TapAnywhere()) robot.Back();
  }
  robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_AGAIN);
  // The first tap may not bring up the question yet. A second one is made only if no dialog is on
  // top, so that the answer below has something to hit.
  if (robot.TopType() != SubForm::TYPE_DIALOG) robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_AGAIN);
  robot.Tap("はい");
  robot.Leave();
}

Scene PlanScene(std::string name, std::function<void(Robot&)> way) {
  // The way is copied into the scene, which outlives this call, and it runs with the plan list
  // already open.
  return {std::move(name), PrepareManyPlans, [=](Robot& robot) { Plans::OpenList(robot, false), way(robot); },
          StartPlansOver};
}

void OpenPolicy(Robot& robot) {
  MainRoad::ChoosePlan(robot);
  // A plan has to be chosen first, as the button belongs to the decision that follows.
  robot.Tap("採用!!");
  robot.SettleUntil(SubForm::TYPE_DEVELOP_POLICY);
}

void OpenStockMenu(Robot& robot) {
  OpenDevelopTab(robot);
  // The second row of the develop tab leads to the stocked plans, which the maker has to supply.
  // The menu is that of the first one.
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
  Plans::OpenMenu(robot, 0);
}

const Scenes PLANNING_SCENES{
    {"develop-menu", Companies::New, OpenDevelopTab},
    {"develop-menu-full", UnlockPlanning, OpenDevelopTab},
    {"develop-menu-festival", PrepareFestival, OpenDevelopTab},
    PlatformScene("platform-select", Companies::New, "", 0),
    PlatformScene("platform-festival", PrepareFestival, "", 0),
    PlatformScene("platform-own", UnlockPlanning, "left", 1),
    PlatformScene("platform-terms", UnlockPlanning, "right", 10),
    PlatformScene("platform-companies", UnlockPlanning, "", 1),
    {"platform-sliding", UnlockPlanning,
     [](Robot& robot) {
       // A drag of 110 to the left with no frames after it catches the list while it is still
       // moving.
       robot.Open(SubForm::CreatePlatformSelect(false)), robot.Drag(GameView::ID_CAMERA, 0, -110, 0);
     }},
    {"platform-negotiation", Companies::New, OpenNegotiation},
    {"platform-handshake", Companies::New,
     [](Robot& robot) {
       // Settling on the negotiation form again after the tap makes the 31 steps below count from
       // a fixed point.
       OpenNegotiation(robot), robot.Tap("交渉する"), robot.SettleUntil(SubForm::TYPE_PLATFORM_NEGOTIATION);
       robot.Step(31);
     }},
    {"develop-start", Companies::New,
     [](Robot& robot) { robot.Open(SubForm::CreateDevelopStart(robot.Company().GetRoom(0))); }},
    {"plan-arrival", PrepareManyPlans,
     [](Robot& robot) { robot.Open(SubForm::CreateSubForm(SubForm::TYPE_PROPOSAL_ARRIVAL)), robot.Step(50); },
     StartPlansOver},
    PlanScene("plan-list", [](Robot&) {}),
    PlanScene("plan-menu", [](Robot& robot) { Plans::OpenMenu(robot, 0); }),
    PlanScene("plan-menu-special", [](Robot& robot) { Plans::OpenMenu(robot, 1); }),
    PlanScene("plan-menu-festival", [](Robot& robot) { Plans::OpenMenu(robot, 2); }),
    {"plan-menu-stock", UnlockPlanning, OpenStockMenu},
    PlanScene("plan-decision", MainRoad::ChoosePlan),
    PlanScene(
        "plan-hardware",
        [](Robot& robot) { MainRoad::ChoosePlan(robot), robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 0); }),
    PlanScene("plan-policy", OpenPolicy),
    {"genre-switch", Companies::New, [](Robot& robot) { robot.Open(SubForm::CreateGenreProposalSwitch(0, 0)); }},
};

}  // namespace
