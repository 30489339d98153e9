/*
 * Prepares prizes and app rewards for tests by writing into the game's tables, and opens the
 * screens that show them. ListApps has to run before OpenInstallBonus, which gives an icon only to
 * the rows listed by then.
 */
#include "robot/Bonuses.h"

#include "engine/device/DesktopDevice.h"
#include "framework/graphics/images/Image.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/Install.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Robot.h"

namespace {

// The prefix of the id alone decides, so ListApps can choose for each row whether the device has
// it.
struct DeviceWithApps : engine::DesktopDevice {
  bool IsInstalledApplication(const std::string& package) override { return package.starts_with("installed."); }
};

}  // namespace

PrizeData* EarnPrize(Robot& robot, int type) {
  const DataManager& tables = *DataManager::GetInstance();
  // The type must occur in the table, since the row found is used at once.
  PrizeData* prize = tables.prizeData_.FindIf([type](const PrizeData* row) { return row->type_ == type; });
  prize->find_ = true;
  // The terms are ids of trophy rows. They are completed before ExeEvent runs, so that it finds
  // them met.
  for (const int id : prize->terms_) tables.trophyData_[id]->SetComplete(true);
  robot.Company().ExeEvent();
  return prize;
}

void OpenHistory(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_SYSTEM);
  robot.SettleUntil(SubForm::TYPE_SYSTEM_MENU);
  FormManager::GetInstance()->Push(SubForm::CreateSubForm(SubForm::TYPE_HISTORY));
  robot.Settle();
}

void ListApps(Robot& robot, int count, int installed) {
  robot.ExpectFailure("gm0.png");  // the packaged data has no icons
  engine::Device::Set(std::make_unique<DeviceWithApps>());
  for (int i = 0; i < count; ++i) {
    // With three apps of which one is installed, the ids are "installed.Game 1", "other.Game 2"
    // and "other.Game 3"; names count from 1, id_ from 0.
    const std::string name = "Game " + std::to_string(i + 1), id = (i < installed ? "installed." : "other.") + name;
    auto app = std::make_unique<Install>();
    app->id_ = i;
    app->getNum_ = 3 - i % 3;
    app->appName_ = {name, name};
    app->appID_ = {id, id};
    DataManager::GetInstance()->installData_.Add(std::move(app));
  }
}

void OpenInstallBonus(Robot& robot) {
  robot.Open(SubForm::CreateSubForm(SubForm::TYPE_INSTALL_BONUS));
  for (Install* app : DataManager::GetInstance()->installData_) {
    app->icon_ = Image::CreateImage(57, 57);
    // The green part tells the squares apart: 90 for id 0, 127 for id 1, and 90 + 185 % 160 = 115
    // for id 5. The remainder keeps it below 250.
    app->icon_->Clear(AppData::Rgb(255, 90 + app->id_ * 37 % 160, 60));
  }
  robot.Step(5);
}
