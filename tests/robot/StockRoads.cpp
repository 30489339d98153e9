/*
 * Leads the robot through the framework's stock forms for deleting an account and choosing a
 * language. The forms are pushed directly by Open, which waits until they appear, while
 * TapLanguageButton takes the way through the title screen. OpenSheets also changes static
 * settings and installs a service, and doesn't put them back.
 */
#include "robot/StockRoads.h"

#include "framework/app/screen/Canvas.h"
#include "framework/runtime/Config.h"
#include "framework/service/HostSettings.h"
#include "game/online/TamperedService.h"
#include "game/screens/surfaces/GameView.h"

namespace stock_road {

void TapButton(Robot& robot, int index) {
  robot.Tap(LibraryFormBase::ID_DLGCMD, LibraryFormBase::VALUE_SELECT + index);
  robot.Step(3);
}

Ref<AccountDeleteForm> OpenAccountDeletion(Robot& robot) {
  return Open<AccountDeleteForm>(robot, AccountDeleteForm::TYPE_GAME_ACCOUNT, "2", std::nullopt,
                                 LibraryFormBase::ID_DLGCMD, LibraryFormBase::ID_SWITCH);
}

void ToggleLocks(Robot& robot) {
  for (const int lock : {0, 1, 2, 3}) robot.Tap(LibraryFormBase::ID_SWITCH, LibraryFormBase::VALUE_BOOL + lock);
}

// The same first button is pressed three times, but the locks have to be switched between the
// first press and the second.
void ConfirmDeletion(Robot& robot) {
  TapButton(robot, 0);
  ToggleLocks(robot);
  TapButton(robot, 0);
  TapButton(robot, 0);
}

void TapLanguageButton(Robot& robot) {
  constexpr int languageButton = 20160614;
  robot.Tap(GameView::ID_DLGSEL, languageButton);
  robot.WaitFor<LanguageSelectForm>(5);
}

Ref<LanguageSelectForm> OpenLanguages(Robot& robot, int count) {
  std::vector<std::string> names{"日本語", "English", "Français", "Deutsch", "ไทย", "हिंदी", "Español", "Italiano"};
  // The 1 passed below makes the second name, English, the current one, so `count` has to be at
  // least 2; above 8 it would add empty names.
  names.resize(count);
  return Open<LanguageSelectForm>(robot, names, 1, "");
}

Ref<LanguageSelectForm> OpenSheets(Robot& robot, const std::string& sheet) {
  Config::DEBUG = true;
  Config::CSV_ID = "deployment";
  Config::CSV_NAMES = "French/German";
  HostSettings::sheetHost = "https://sheets.invalid";
  const Ref<TamperedService> service = TamperedService::Install();
  service->answers["exec"] = sheet;
  // Whether the sheet is empty is captured by value, because the service keeps this function after
  // `sheet` may be gone. The wait comes before a broken answer too.
  service->breaks = [breaks = sheet.empty()](const std::string& script) {
    if (script == "exec") JThread::Sleep(1000);
    return script == "exec" && breaks;
  };
  const Ref<LanguageSelectForm> form = OpenLanguages(robot, 2);
  Canvas::GetInstance().KeyClick(Canvas::KEY_SOFT3);
  robot.Step(3);
  return form;
}

}  // namespace stock_road
