/*
 * Takes the program from a failure, a game over or the last closed screen to its end. Terminate
 * sets termination_, clears the forms and finishes services, but doesn't quit; TerminateCheck,
 * which the frame passes call, asks the player to quit once no form is left. HostQuit and
 * HostStopThreads are the player's own calls for the final cleanup.
 */
#include <algorithm>

#include "engine/Player.h"
#include "engine/system/Console.h"
#include "framework/app/IApplication.h"
#include "framework/app/debug/ActionReplay.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/XboxManager.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/platform/NotifyManager.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/NuvraBase.h"

void IApplication::ReportFatal(const std::exception_ptr& failure) {
  Log::Info("Error", failure);
  engine::Player::Get().ReportFailure();
}

void IApplication::Error(const std::exception_ptr& failure) {
  if (termination_) {  // the player knows the first failure
    Log::Info("Error", failure);
    return;
  }
  ReportFatal(failure);
  std::string text = ExceptionMessage(failure);
  try {
    // What stands behind a tab would be a link.
    std::ranges::replace(text, '\t', ' ');
    Dialog dialog(Dialog::DIALOG_ERROR, "ｴﾗｰ");
    dialog.SetText(text);
    dialog.Show([](int) { GetCurrentApp().Terminate(); });
  } catch (...) {
    // The dialog could not be shown; the program ends regardless.
    engine::Console::Error(text + "\n" + CurrentExceptionText());
    Terminate();
  }
}

bool IApplication::TerminateCheck(bool force) {
  constexpr int framesForBrowser = 3;
  FormManagerBase* const manager = GetFormManager();
  const bool hasForms = manager && manager->GetFormsNum() > 0;
  // While a delay runs, the answer stays false and TickQuitDelay alone counts. Another pass
  // through here would find a later frame number and quit before the browser had its frames.
  if ((hasForms && !force) || !TerminateCheckEnable || delayQuitFrames_ > 0) return false;
  Terminate();
  // UpdateFrame checks before it raises totalFrames_, so a browser opened while the previous frame
  // was drawn still matches here.
  if (Canvas::lastOpenBrowserFrame_ == totalFrames_) {
    delayQuitFrames_ = framesForBrowser;
  } else {
    engine::Player::Get().RequestQuit();
  }
  return true;
}

void IApplication::Gameover() {
  const bool onConsole = Config::Platform() == Config::Platforms::NSwitch || Config::IsPS4() || Config::IsXboxConsole();
  FormManagerBase* const manager = GetFormManager();
  // Without a form manager there is nothing to push the screen onto, so a console ends as well.
  if (!onConsole || !manager) return Terminate();
  manager->Push(StockScreens::gameover());
}

void IApplication::Terminate() {
  // The exchange lets a single caller through, even if threads race or the steps below lead back
  // here.
  if (termination_.exchange(true)) return;
  JThread::SetAbort(true);
  if (FormManagerBase* const manager = GetFormManager()) manager->RemoveAllForms();
  FormManagerBase::ProcessEvent(AppEventType::Exit);
  if (NuvraBase::Exists()) NuvraBase::GetInstance().Finish();
  ClockTime::Destroy();
}

void IApplication::HostQuit() {
  // Whatever fails, the rest is done.
  const auto run = [](const auto& step) {
    try {
      step();
    } catch (...) {
      Log::Error("quit", std::current_exception());
    }
  };
  run(NotifyManager::EnterBackground);
  // Needed for a quit that comes without Terminate; after Terminate this is the second Exit event.
  run([] { FormManagerBase::ProcessEvent(AppEventType::Exit); });
  run(XboxManager::Finish);
  if (created_) run([this] { OnDestroy(); });
  run(NuvraPlugin::Finish);
  run(ActionReplay::Finish);
}

void IApplication::HostStopThreads(int millis) {
  // Set before the join, as Terminate may not have run and threads that were never told to stop
  // would use up the wait.
  JThread::SetAbort(true);
  JThread::JoinAll(millis);
}
