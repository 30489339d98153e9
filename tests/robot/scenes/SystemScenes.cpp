/*
 * Covers the start of a new game and the forms behind the system menu: settings, help, saving,
 * news, today's events, notifications and clock. SystemEntryScene walks through the menu by
 * tapping an entry's label, while SystemModeScene skips the menu and opens a subform by its type.
 * A scene whose moment depends on data or a slow service prepares that before its form opens.
 */
#include "framework/forms/panel/FepPanel.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JThread.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/NewsData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/online/TamperedService.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Scene.h"

namespace {

void OpenSystemMenu(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_SYSTEM);
  robot.SettleUntil(SubForm::TYPE_SYSTEM_MENU);
}

// The entry is captured by copy, as the scene is played long after this call has returned.
Scene SystemEntryScene(std::string name, std::string entry) {
  return {std::move(name), Companies::New, [entry](Robot& robot) { OpenSystemMenu(robot), robot.Tap(entry); }};
}

// With 0 frames the form is left as opened. The scenes of today's events pass 40, which lets the
// form run on before the scene counts as reached.
Scene SystemModeScene(std::string name, int type, CompanyMaker company = Companies::New, int frames = 0) {
  return {std::move(name), company,
          [=](Robot& robot) { robot.Open(SubForm::CreateSubForm(type)), robot.Step(frames); }};
}

void OpenNewGame(Robot& robot) {
  robot.GoToTitle();
  robot.Tap("ゲームスタート");
  robot.WaitFor(SubForm::TYPE_START_GAME);
}

void OpenCompanyName(Robot& robot) {
  OpenNewGame(robot);
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT);
  // The name panel is not a form on the robot's stack, so its arrival is seen through
  // FepPanel::Current.
  robot.WaitUntil([] { return FepPanel::Current() != nullptr; }, 5);
}

// Month and day come from the current game date, so the birthday falls on today whatever the date
// is; just the year is fixed.
void HaveBirthday(Robot& robot) { robot.Company().avatar_->SetBirthday(1990, AppData::GetMonth(), AppData::GetDay()); }

void OpenLongArticle(Robot& robot) {
  const Table<NewsData>& articles = DataManager::GetInstance()->newsData_;
  // Appends the second article to the first in the loaded table itself, to get a text long enough
  // for several pages.
  articles[0]->text_ += "<br>" + articles[1]->text_;
  robot.Open(SubForm::CreateNews(0, ""));
}

void OpenServerTime(Robot& robot) {
  // The callback is used for its delay: it holds each call for 3000 ms and returns false, so
  // nothing is broken. Without the delay the message awaited below could be gone before it is
  // seen.
  TamperedService::Install()->breaks = [](const std::string&) {
    JThread::Sleep(3000);  // a slow line
    return false;
  };
  FormManager::GetInstance()->Push(SubForm::CreateGetServerTime(false));
  robot.WaitUntil([&] { return robot.Shows("時刻取得中"); });
}

void ConfirmAndLeave(Robot& robot) {
  robot.Tap("決定");
  robot.Leave();
}

const Scenes SYSTEM_SCENES{
    {"new-game", nullptr, OpenNewGame, &Robot::Back},
    {"new-game-name", nullptr, OpenCompanyName,
     [](Robot& robot) {
       // Escape closes the name panel, and Back is meant for the form beneath it, so the panel
       // must be gone before Back is pressed.
       robot.Press("escape");
       robot.WaitUntil([] { return !FepPanel::Current(); }, 5);
       robot.Back();
     }},
    {"system-menu", Companies::New, OpenSystemMenu},
    {"system-menu-friends", Companies::WithFriends, OpenSystemMenu},
    SystemEntryScene("settings", "設定変更"),
    SystemEntryScene("help", "遊び方"),
    SystemModeScene("save", SubForm::TYPE_SAVE),
    SystemModeScene("news", SubForm::TYPE_NEWS),
    {"news-pages", Companies::New, OpenLongArticle},
    SystemModeScene("today", SubForm::TYPE_TODAY_EVENT, Companies::New, 40),
    SystemModeScene("today-birthday", SubForm::TYPE_TODAY_EVENT, HaveBirthday, 40),
    {"notification-settings", Companies::New,
     [](Robot& robot) { robot.Open(SubForm::CreateSubForm(SubForm::TYPE_NOTIFICATION_CONFIG)); }, ConfirmAndLeave},
    {"clock-adjustment", [](Robot&) { Config::DEBUG = true; },
     [](Robot& robot) { robot.Open(SubForm::CreateSubForm(SubForm::TYPE_TIME_DIALOG)); }, ConfirmAndLeave},
    {"server-time", Companies::New, OpenServerTime},
    // It shows for one frame: look at it with --frames 0.
    {"auto-save", Companies::New,
     [](Robot& robot) {
       AppData::GetInstance()->AutoSave();
       robot.WaitUntil([&] { return robot.Shows("※ｹﾞｰﾑを終了しないで下さい。"); });
     }},
};

}  // namespace
