/*
 * Brings the game forward by one frame. Execute repeats UpdatePass until it returns true; a pass
 * settles forms that begin or end, then runs service, panel and forms. The top form's mode carries
 * the state: touches and keys are read in MODE_PREUPDATE, updates run in MODE_UPDATE, and a
 * finished update leaves MODE_DRAW, on which the next pass ends the frame until drawing sets
 * MODE_PREUPDATE again. Touches, keys and updates can change the stack, so the top form is fetched
 * and compared again after them.
 */
#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/CurrentForm.h"
#include "framework/forms/panel/FepPanel.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/io/saves/SaveRecorder.h"
#include "framework/platform/NotifyManager.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Profiler.h"
#include "framework/service/NuvraBase.h"

// One frame's update: passes follow each other until the top form has had all its updates.

namespace {

constexpr int SECOND = 1000, FPS_WHILE_CHANGING = 120, SLEEP_WHILE_HIDDEN = 100;
constexpr int PASSES_PER_SLOW_UPDATE = 20, VIBRATION_MILLIS = 50;

Dialog TerminationQuestion() {
  Dialog dialog(Dialog::DIALOG_YESNO, "確認");
  dialog.SetText("ゲームを終了します");
  dialog.Mark(1);
  return dialog;
}

}  // namespace

void FormManagerBase::Execute() {
  try {
    while (!UpdatePass()) {
    }
  } catch (...) {
    if (NuvraBase::Exists()) NuvraBase::GetInstance().SetReserveSaveEnable(true);
    throw;
  }
  pace_.EndFrame(GetTopForm());
  // A developer slows the game down with this key: the time isn't made up for.
  if (Config::DEBUG_SLOW && Canvas::GetInstance().CheckKeyState(Canvas::KEY_ASTERISK)) pace_.Interrupt();
}

bool FormManagerBase::UpdatePass() {
  const bool awaitsDialog = Config::GUI_DIALOG && Dialog::Current();
  if (GetFormsNum() == 0 && !awaitsDialog) return true;
  if (ShutDownIfTerminating() || !BeginPass()) return true;
  ResumeTopForm();
  ExecuteInitAndFinish();
  if (ShutDownIfTerminating() || AskTermination()) return true;
  // For forms that have left in their Init, or were pushed below the one that began.
  ExecuteInitAndFinish();

  if (SkipsForSlowMode()) {
    Canvas::GetInstance().DecideKeyState();
    DispatchTouches();
  } else if (pause_ || asyncRunning_) {
    PreUpdate();
    DispatchTouches();
  } else if (!UpdateGame()) {
    // Leaves without EndPass, so serviceUpdate_ stays set and the service isn't updated twice in
    // one frame.
    return false;
  }
  EndPass();
  return true;
}

bool FormManagerBase::BeginPass() {
  if (IApplication::Exists() && !IApplication::GetCurrentApp().Visibe()) {
    SoundPlayer::GetInstance().Suspend();
    IApplication::Sleep(SLEEP_WHILE_HIDDEN);
    return false;
  }
  SoundPlayer::GetInstance().Resume();
  LayOutOnce();
  if (NotifyManager* const notifications = NotifyManager::GetInstance()) notifications->UpdateValues();
  gate_.WaitWhileLocked();
  // Grows with each pass even if the clock stands still or goes back: after 5000, a clock at 4990
  // gives 5001. Read after the wait, so the wait isn't counted.
  updateStartTime_ = std::max(JSystem::CurrentTimeMillis(), updateStartTime_ + 1);
  // Held until the pass in which the frame is complete: saves see whole frames.
  if (SaveRecorderBase* const recorder = SaveRecorderBase::GetInstance()) recorder->Lock();
  return true;
}

// Counts only while slow_ is set: of 20 passes 19 are skipped and the 20th updates.
bool FormManagerBase::SkipsForSlowMode() { return slow_ && ++slowCount_ % PASSES_PER_SLOW_UPDATE != 0; }

bool FormManagerBase::UpdateGame() {
  // False when the service has changed the top form: another pass lets ExecuteInitAndFinish run
  // before the new one is updated.
  if (!UpdateService()) return false;
  for (int index = 0; index < GetFormsNum() - 1; ++index) GetForm(index)->continuousUpdate_ = 0;
  if (!UpdatePanel() && !UpdateForms()) return false;
  // Reached only when the frame is complete, so a single step lasts a whole frame, however many
  // passes it takes.
  if (std::exchange(frameAdvance_, false)) SetPause(true);
  return true;
}

bool FormManagerBase::UpdatePanel() {
  const Ref<FepPanel> panel = FepPanel::Current();
  if (!panel) return false;
  if (panel->Update()) ExecuteInitAndFinish();
  // Without the application's own panel the forms go on, but UpdateRepeatedly leaves out their
  // Update while a panel is open.
  if (!Config::GUI_INPUTPANEL) return false;
  // The application's own panel reads the keys that are decided here.
  PreUpdate();
  return true;
}

bool FormManagerBase::UpdateService() {
  if (std::exchange(serviceUpdate_, true) || !NuvraBase::Exists()) return true;
  const Ref<FormBase> top = GetTopForm();
  NuvraBase::GetInstance().Update();
  return GetTopForm() == top;
}

void FormManagerBase::LayOutOnce() {
  SurfaceManagerBase* const surfaces = Canvas::GetInstance().GetSurfaceManager();
  if (surfaces && !std::exchange(surfaceInitialized_, true)) surfaces->DoAdjustSurfaceLayout();
}

bool FormManagerBase::ShutDownIfTerminating() {
  if (!Host::Get().Terminating()) return false;
  // The worker may use the stack, so it is stopped before the forms go.
  StopAsyncThread();
  FepPanel::Abandon();
  formStack_.Clear();
  return true;
}

void FormManagerBase::ResumeTopForm() {
  const Ref<FormBase> form = GetTopForm();
  if (!resume_ || !form) return;
  const CurrentForm current(*this, form);
  // Stays set until a living top form has returned true from Resume, so the next pass tries again.
  resume_ = !form->IsAlive() || !DoMethod(*form, CallMethodType::Resume, nullptr);
  if (resume_) WarnOnce(*form, "Resume");
}

// End of the program

bool FormManagerBase::AskTermination() {
  if (!std::exchange(showTerminationDialog_, false)) return false;
  if (Config::GUI_DIALOG) {
    // The answer comes through the callback, which uses this manager and so must not outlive it.
    TerminationQuestion().Show([this](int answer) {
      if (answer == Dialog::BUTTON_YES) EndProgram();
    });
    return true;
  }
  if (!DoTerminationDialog()) return false;
  EndProgram();
  return true;
}

bool FormManagerBase::DoTerminationDialog() { return TerminationQuestion().Show() == Dialog::BUTTON_YES; }

void FormManagerBase::EndProgram() {
  ProcessEvent(AppEventType::Exit);
  termination_ = true;
  RemoveAllForms();
}

// Touches and keys

void FormManagerBase::PreUpdate() { Canvas::GetInstance().DecideKeyState(); }

void FormManagerBase::DispatchTouches() {
  if (SurfaceManagerBase* const surfaces = Canvas::GetInstance().GetSurfaceManager()) surfaces->DoEvents();
  // Touch events can open or close forms; this settles them before the top form is looked at
  // again.
  ExecuteInitAndFinish();
}

// Forms

void FormManagerBase::SetWait(int frames) {
  const Ref<FormBase> form = GetCurrentForm();
  const std::lock_guard lock(currentFormLock_);
  waitForm_ = form;
  wait_ = frames;
}

Ref<FormBase> FormManagerBase::GetWaitForm() const {
  const std::lock_guard lock(currentFormLock_);
  return IsWait() ? waitForm_.lock() : nullptr;
}

void FormManagerBase::ProcWait() {
  // SetWait(3) ends on the third call: 2, 1, 0. At 0 the method returns at once, so OnWaitFinished
  // comes once per wait.
  if (wait_ < 1 || --wait_ > 0) return;
  OnWaitFinished();
  ExecuteInitAndFinish();
}

bool FormManagerBase::UpdateForms() {
  if (GetFormsNum() > 0) ProcWait();
  // Done ends the frame, NextPass asks for another pass, and Again looks at the top form once more
  // within this pass.
  Loop loop = Loop::Again;
  while (loop == Loop::Again) loop = IsWait() ? Loop::Done : UpdateTopForm();
  return loop == Loop::Done;
}

FormManagerBase::Loop FormManagerBase::UpdateTopForm() {
  const Ref<FormBase> form = GetTopForm();
  if (!form) return Loop::Done;
  if (form->GetProcessMode() == FormBase::MODE_PREUPDATE) return PrepareTopForm(form);
  if (form->GetProcessMode() != FormBase::MODE_UPDATE) return Loop::Done;

  UpdateRepeatedly(form, pace_.CountFor(*form, GetTargetFps()));
  if (form->GetProcessMode() == FormBase::MODE_FINISH) {
    // The form below it still gets this frame.
    ExecuteInitAndFinish();
    // A form that is still on top after this would be tried forever, so the frame ends.
    return GetTopForm() == form ? Loop::Done : Loop::Again;
  }
  ++form->continuousUpdate_;
  // If Update returned false the mode is still MODE_UPDATE and the next pass updates again;
  // otherwise that pass finds MODE_DRAW and ends the frame.
  return Loop::NextPass;
}

FormManagerBase::Loop FormManagerBase::PrepareTopForm(const Ref<FormBase>& form) {
  DispatchTouches();
  if (IsWait() || GetTopForm() != form) return Loop::Again;
  PreUpdate();
  // An overlay has removed it or put another above it: the new top form is updated from the next frame on.
  if (GetTopForm() != form) {
    ExecuteInitAndFinish();
    return Loop::Done;
  }
  // Touches and keys can end a form.
  if (form->GetProcessMode() == FormBase::MODE_PREUPDATE) form->SetProcessMode(FormBase::MODE_UPDATE);
  // A form that has ended asks for another pass, which begins with ExecuteInitAndFinish.
  return form->GetProcessMode() == FormBase::MODE_UPDATE ? Loop::Again : Loop::NextPass;
}

void FormManagerBase::UpdateRepeatedly(const Ref<FormBase>& form, int count) {
  const CurrentForm current(*this, form);
  // Resets the flag on the early return and when Update throws, too.
  const Finally end([this] { frameSkipped_ = false; });
  for (int update = 0; update < count; ++update) {
    frameSkipped_ = update > 0;
    // With a count of 3, the second and third update find the MODE_DRAW left by the one before and
    // set it back.
    if (frameSkipped_ && form->GetProcessMode() == FormBase::MODE_DRAW) form->SetProcessMode(FormBase::MODE_UPDATE);
    const bool done = FepPanel::Current() || DoMethod(*form, CallMethodType::Update, nullptr);
    // Only from MODE_UPDATE, or a MODE_FINISH set during Update would be lost.
    if (done && form->GetProcessMode() == FormBase::MODE_UPDATE) form->SetProcessMode(FormBase::MODE_DRAW);
    if (GetTopForm() != form || form->GetProcessMode() == FormBase::MODE_FINISH) return;
  }
}

// End of the frame's update

void FormManagerBase::EndPass() {
  // Released before ParkIfRequested, so that saves aren't held up while the game is parked.
  if (SaveRecorderBase* const recorder = SaveRecorderBase::GetInstance()) recorder->Unlock(true);
  gate_.ReportLateUpdate();
  Canvas& canvas = Canvas::GetInstance();
  if (std::exchange(softlabel_, true)) canvas.UpdateSoftLabel();
  canvas.BackLight(true);
  CountFrame();
  if (tagFps_ > 0 && std::exchange(vibrates_, false)) canvas.Vibrator(VIBRATION_MILLIS);
  Updated();
  serviceUpdate_ = false;
  gate_.ParkIfRequested();
  ShutDownIfTerminating();
}

void FormManagerBase::CountFrame() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  ++frameCount_;
  if (now - fpsTime_ < SECOND) return;
  // The count isn't scaled to an exact second: 61 frames in 1016 ms give 61.
  fps_ = std::exchange(frameCount_, 0);
  fpsTime_ = now;
  Profiler::SecondUpdate();
}

int FormManagerBase::GetTargetFps() const {
  if (IsFormChanging()) return FPS_WHILE_CHANGING;
  const Ref<FormBase> top = GetTopForm();
  return top ? top->frameRate_.value_or(tagFps_) : tagFps_;
}

void FormManagerBase::SetPause(bool pause) {
  pause_ = pause;
  if (pause) pace_.Interrupt();
}

void FormManagerBase::FrameAdvance() {
  // Does nothing unless the game is paused. UpdateGame sets the pause again after the frame.
  if (std::exchange(pause_, false)) frameAdvance_ = true;
}

void FormManagerBase::SetSlow(bool slow) {
  if (slow && !Config::DEBUG) return;
  slow_ = slow;
  slowCount_ = 0;
}
