/*
 * Passes the host's pause, focus and permission events on to the application, its screens and the
 * framework's services. The three entry points do nothing once startFailure_ is set, so a game
 * that failed to start gets none of them. Deactivate runs on a pause and on a loss of focus, so it
 * can run twice in a row when the host reports both.
 */
#include "engine/Screen.h"
#include "framework/app/IApplication.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/platform/AnalyticsTracker.h"
#include "framework/platform/NotifyManager.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/NuvraAccount.h"

namespace {

/// Tells every screen, the top one first. One that fails doesn't keep it from the others.
void TellForms(FormManagerBase* manager, FormManagerBase::CallMethodType method) {
  if (!manager) return;
  // Going down means that a screen which closes itself leaves the indexes of those below it
  // unchanged.
  for (int index = manager->GetFormsNum() - 1; index >= 0; --index) {
    try {
      manager->DoMethod(*manager->GetForm(index), method, nullptr);
    } catch (...) {
      Log::Info("screen", std::current_exception());
    }
  }
}

}  // namespace

void IApplication::HostPause(bool paused) {
  if (startFailure_) return;
  paused ? Suspend() : Resume();
}

void IApplication::Suspend() {
  NotifyManager::EnterBackground();
  FormManagerBase::ProcessEvent(AppEventType::Hidden);
  TellForms(GetFormManager(), FormManagerBase::CallMethodType::Suspend);
  Deactivate();
  OnSuspend();
}

void IApplication::Resume() {
  NotifyManager::EnterForeground();
  FormManagerBase::ProcessEvent(AppEventType::Resume);
  AnalyticsTracker::GetInstance().DispatchPageView();
  TellForms(GetFormManager(), FormManagerBase::CallMethodType::Resume);
  if (NuvraAccount::IsOpendLoginPage) NuvraAccount::Resume();
  OnResume();
  asyncConnects_.Start();
  ClockTime::UpdateServerTime();
}

void IApplication::HostFocus(bool focused) {
  if (startFailure_) return;
  isFocus_ = focused;
  engine::Screen::KeepAwake(focused);
  if (focused) {
    // HostStart comes through here right after OnStart, so OnRestart also runs at the first start
    // and not just when the player returns.
    OnRestart();
    visible_ = true;
  } else {
    // Cleared first, so that Deactivate and OnStop already find the game hidden.
    visible_ = false;
    Deactivate();
    OnStop();
    SoundPlayer::GetInstance().Suspend();
  }
}

void IApplication::HostPermission(const std::string& name, bool granted) {
  if (startFailure_) return;
  granted ? permissions_.OnPermit(name) : permissions_.OnNotPermit(name);
}
