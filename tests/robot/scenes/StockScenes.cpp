/*
 * Sends the robot from the title screen into the framework's stock forms, such as dialogs, splash,
 * trophies and language sheets, and gives a way out of each. StockScene wraps an opener so that it
 * starts from the title, and BackToTitle is the exit where an entry names none. Trophy and
 * leaderboard data are put in place before their forms open. The stock_road helpers do the longer
 * walks, and some openers add further taps to them.
 */
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/ReviewManager.h"
#include "framework/forms/stock/ControllerForm.h"
#include "framework/forms/stock/DialogForm.h"
#include "framework/forms/stock/GameoverForm.h"
#include "framework/forms/stock/ReviewForm.h"
#include "framework/forms/stock/SocialForm.h"
#include "framework/forms/stock/SplashForm.h"
#include "framework/forms/stock/TrophyManagementForm.h"
#include "framework/platform/social/Leaderboard.h"
#include "framework/platform/social/Trophy.h"
#include "game/play/TitleForm.h"
#include "robot/Scene.h"
#include "robot/StockRoads.h"

namespace {

// Looks at the top form before each Back, so Back is not pressed on the title itself. Two pages
// above the title take two rounds; after four rounds the loop gives up and the wait below has to
// find the title.
void BackToTitle(Robot& robot) {
  for (int page = 0; page < 4 && !RefCast<TitleForm>(robot.Top()); ++page) robot.Back(), robot.Step(3);
  robot.WaitFor<TitleForm>(5);
}

/// Over the title.
Scene StockScene(const std::string& name, std::function<void(Robot&)> open,
                 std::function<void(Robot&)> exit = BackToTitle) {
  // The opener is captured by copy because the scene outlives this call. The name gets its prefix
  // here, so "dialog" is listed as "stock-dialog".
  return {"stock-" + name, nullptr, [open](Robot& robot) { robot.GoToTitle(), robot.Skip(20), open(robot); },
          std::move(exit)};
}

// The state is set on the form that is already open, and the cloud flag goes first so that it
// holds when the state changes.
void OpenSplash(Robot& robot, int state) {
  const Ref<SplashForm> splash = stock_road::Open<SplashForm>(robot);
  splash->SetCloudChanged(true);
  splash->SetState(state);
}

void OpenTrophyList(Robot& robot) {
  Array<std::optional<std::string>> ids;
  for (int trophy = 0; trophy < 12; ++trophy) ids.push_back("ACHIEVEMENT_" + std::to_string(trophy));
  // The count and the ids, ACHIEVEMENT_0 to ACHIEVEMENT_11, must be known before the form opens,
  // or it would have no twelve trophies to list.
  Trophy::SetData(ids.Length());
  Trophy::StartAchievementSystem(ids);
  stock_road::Open<TrophyManagementForm>(robot);
  robot.Tap("All Unlock");
}

void TapToTitle(Robot& robot) { robot.TapAt(5, 5), robot.WaitFor<TitleForm>(5); }

// The quit is announced before the tap that causes it. It may come as an exception out of the tap
// or be noticed later through HasQuit, and both count as a proper end.
void TapToQuit(Robot& robot) {
  robot.ExpectQuit();
  try {
    robot.TapAt(5, 5);
    robot.WaitUntil([&] { return robot.HasQuit(); }, 20);
  } catch (const RobotQuit&) {
    // It has ended within the tap.
  }
}

// Exits follow the form: the autosave splash needs no input and is just waited out, the deleted
// account ends the game, and the others go back or tap their way out.
const Scenes stockScenes = {
    StockScene("dialog",
               [](Robot& robot) {
                 stock_road::Open<DialogForm>(robot, Dialog::DIALOG_YESNOCANCEL, "メッセージ",
                                              "エラーが発生しました<br>リトライしますか？");
               }),
    StockScene("review", [](Robot& robot) { ReviewManager::Start(-1), robot.WaitFor<ReviewForm>(); }),
    StockScene("account", stock_road::OpenAccountDeletion),
    StockScene("account-locks",
               [](Robot& robot) {
                 stock_road::OpenAccountDeletion(robot);
                 robot.Tap("はい");
                 robot.Tap(LibraryFormBase::ID_SWITCH, LibraryFormBase::VALUE_BOOL);
               }),
    StockScene("account-question",
               [](Robot& robot) {
                 stock_road::OpenAccountDeletion(robot);
                 // The same button is tapped before and after the locks are toggled; the second
                 // tap is the one that brings up the question.
                 stock_road::TapButton(robot, 0), stock_road::ToggleLocks(robot), stock_road::TapButton(robot, 0);
               }),
    StockScene(
        "account-deleted",
        [](Robot& robot) {
          stock_road::OpenAccountDeletion(robot);
          stock_road::ConfirmDeletion(robot);
          robot.WaitUntil([&] { return robot.Shows("了解"); });
        },
        TapToQuit),
    StockScene(
        "splash", [](Robot& robot) { OpenSplash(robot, SplashForm::STATE_AUTOSAVE); },
        [](Robot& robot) { robot.WaitFor<TitleForm>(); }),
    StockScene("splash-cloud", [](Robot& robot) { OpenSplash(robot, SplashForm::STATE_RESUMECHECK); }),
    StockScene("gameover", stock_road::Open<GameoverForm>,
               [](Robot& robot) { robot.TapAt(120, 160), robot.Press("return"), robot.WaitFor<GameoverForm>(1); }),
    StockScene(
        "controller",
        [](Robot& robot) {
          // The controller type is chosen before Start, so that the form comes up for a screen
          // cursor.
          Canvas::GetInstance().SetControllerType(Canvas::CONTROLLER_TYPE_SCREENCURSOR);
          ControllerForm::Start();
          robot.WaitFor<ControllerForm>();
        },
        TapToTitle),
    StockScene("language-button", stock_road::TapLanguageButton),
    StockScene("languages", [](Robot& robot) { stock_road::OpenLanguages(robot, 7), robot.Press("down"); }),
    StockScene("sheets", [](Robot& robot) { stock_road::OpenSheets(robot, ""); }),
    StockScene("sheet",
               [](Robot& robot) {
                 // The sheet is passed as text: one quoted key and value per row, here a title and
                 // a language code, with a line break between the rows.
                 stock_road::OpenSheets(robot, "\"@title\",\"Français\"\n\"@language\",\"fr-FR\"");
                 robot.Tap("German");
                 robot.WaitUntil([&] { return robot.Shows("Load Start"); });
               }),
    StockScene("trophies", OpenTrophyList),
    StockScene("social",
               [](Robot& robot) {
                 // Each entry is a number, a tab and a name.
                 Leaderboard::SetData(Array<std::string>{"0\tsales", "1\tfans"});
                 stock_road::Open<SocialForm>(robot);
               }),
};

}  // namespace
