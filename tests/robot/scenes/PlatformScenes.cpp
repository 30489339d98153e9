/*
 * Shows the announcement of a new platform, the building of an own one and the partner companies.
 * One maker grows a company and gives its platform contents different states, the other makes
 * partners known and brings one far enough to ask for staff. Ways for the own platform go from its
 * menu through the contents to the confirmation, the team and the completion, mostly by way of the
 * Platforms helpers. Changes to a room made for a picture are undone on the way out.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Platforms.h"
#include "robot/Scene.h"
#include "robot/Staffing.h"

namespace {

void PrepareOwnPlatform(Robot& robot) {
  Companies::Grown(robot);
  // Scenes below choose contents up to id 11, so a smaller number here could leave them without
  // one.
  Platforms::FindContents(12);
  robot.Company().avatar_->AddPlatformKnowledge(128);
  const auto& contents = DataManager::GetInstance()->platformContentData_;
  // These contents differ in value and in used gauge, so that the list has more than one state to
  // show.
  contents[2]->param_ = 480;
  contents[3]->UseDevelopGauge(3);
  contents[5]->UseDevelopGauge(1);
}

void PreparePlatformPartners(Robot& robot) {
  Companies::WithFriends(robot);
  robot.Company().AddMenu(Player::MENU_COMPANY);
  for (CompanyData* row : DataManager::GetInstance()->companyData_) row->find_ = true;
  const auto& companies = AppData::GetInstance()->companyList_;
  // A company that asks for nobody is made friendlier step by step, and once it is at its maximum
  // the next one has its turn. The loop has no check for the end of the list, so at least one
  // company has to ask for somebody at some degree of friendship.
  auto next = companies.begin();  // the closest come last, so the list begins with the first that asks for somebody
  while ((*next)->GetRequireStaffs().empty()) (*next)->IsFriendlyMax() ? void(++next) : (*next)->PlusFriendly();
  // The first person of the first request is hired to the bench, so the company has somebody to
  // offer.
  Hire(robot, (*next)->GetRequireStaffs()[0][0], BENCH);
}

void ShowPartnerList(Robot& robot) { robot.Open(SubForm::CreateSubForm(SubForm::TYPE_COMPANY_LIST)); }

void ShowPlatformConfirmation(Robot& robot) {
  Platforms::OpenMenu(robot);
  Platforms::ChooseContents(robot, {0, 2, 5, 11});
}

void ShowPlatformAnnouncement(Robot& robot) {
  robot.Open(SubForm::CreateNewPlatformEvent(DataManager::GetInstance()->platformData_[4]));
}

const Scenes PLATFORM_SCENES{
    {"platform-announcement", Companies::New, [](Robot& robot) { ShowPlatformAnnouncement(robot), robot.Skip(70); }},
    {"platform-announcement-users", Companies::New,
     [](Robot& robot) {
       ShowPlatformAnnouncement(robot);
       robot.Skip(180);
       // Three taps, one for each line to be passed before the users are shown.
       for (int line = 0; line < 3; ++line) robot.TapAnywhere();
     }},
    {"own-platform-menu", PrepareOwnPlatform, Platforms::OpenMenu},
    {"own-platform-menu-built", PrepareOwnPlatform,
     [](Robot& robot) { Platforms::Build(robot, {0}), Platforms::OpenMenu(robot); }},
    {"own-platform-contents", PrepareOwnPlatform,
     [](Robot& robot) {
       Platforms::OpenMenu(robot), Platforms::OpenContents(robot);
       // The comma keeps the settling inside the loop, so the first content is dealt with before
       // the second is tapped.
       for (const int id : {0, 7}) Platforms::TapContent(robot, id), robot.Settle();
       robot.Press("left");
     }},
    {"own-platform-confirmation", PrepareOwnPlatform,
     [](Robot& robot) { ShowPlatformConfirmation(robot), robot.Tap(GameView::ID_PLUS, 0); }},
    {"own-platform-team", PrepareOwnPlatform,
     [](Robot& robot) {
       ShowPlatformConfirmation(robot);
       // Room 2 must be under reinforcement before the confirmation leads on to the team, so that
       // it is shown in that state. The way out ends the reinforcement again.
       robot.Company().GetRoom(2)->OnStartReinforce();
       Platforms::Confirm(robot);
     },
     [](Robot& robot) { robot.Company().GetRoom(2)->OnEndReinforce(), robot.Leave(); }},
    {"own-platform-complete", PrepareOwnPlatform,
     [](Robot& robot) {
       // Takes the whole road from start to completion, so the scene needs a way out that closes
       // the completion.
       Platforms::Start(robot, {0, 2, 5, 11}, 1, 5), Platforms::AwaitCompletion(robot);
     },
     Platforms::CloseCompletion},
    {"partner-list", PreparePlatformPartners, ShowPartnerList},
    {"partner-list-fans", PreparePlatformPartners,
     [](Robot& robot) { ShowPartnerList(robot), robot.Tap("切替"), robot.Press("up"); }},
    {"partner-list-empty", Companies::New, ShowPartnerList},
    {"partner-won", PreparePlatformPartners,
     [](Robot& robot) { ShowPartnerList(robot), Platforms::TapPartner(robot, 8), robot.Step(50); }},
    {"partner-closer", PreparePlatformPartners,
     [](Robot& robot) {
       // Opens the event directly for the second company, without a tap in the partner list.
       robot.Open(SubForm::CreateGetCompany(AppData::GetInstance()->companyList_[1], robot.Company().GetRoom(0)));
       robot.Step(50);
     }},
};

}  // namespace
