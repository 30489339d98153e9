/*
 * Runs the Finish and Init hooks of the forms whose mode asks for them. ExecuteInitAndFinish does
 * so at once or starts a worker, and does nothing while that runs, since the worker is then
 * changing the stack. An exception on the worker is stored and thrown again on the caller's
 * thread, at the first call after the worker has ended.
 */
#include "base/Finally.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/CurrentForm.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Host.h"

// How forms begin and end: at once, or on a worker while the screen shows that something is loading.

void FormManagerBase::ExecuteInitAndFinish() {
  if (asyncRunning_) return;
  // No keys were read during the load.
  if (std::exchange(asyncThread_, {})) ShowSoftLabels(GetTopForm());
  if (asyncException_) std::rethrow_exception(std::exchange(asyncException_, nullptr));
  if (asyncChange_) return StartAsyncChange();
  InitAndFinish();
}

void FormManagerBase::InitAndFinish() {
  FinishForms();
  InitForms();
}

void FormManagerBase::FinishForms() {
  // From the top, so that removing a form doesn't shift those still to come.
  for (int index = GetFormsNum() - 1; index >= 0; --index) {
    const Ref<FormBase> form = GetForm(index);
    if (!form || form->GetProcessMode() != FormBase::MODE_FINISH) continue;
    bool done = false;
    {
      const CurrentForm current(*this, form);
      done = DoMethod(*form, CallMethodType::Finish, nullptr);
    }
    if (!done) WarnOnce(*form, "Finish");
    // Finish may have pushed the form again, which set MODE_INIT; it then stays for InitForms.
    // After a false it stays too and is asked again next time.
    if (done && form->GetProcessMode() == FormBase::MODE_FINISH) formStack_.Remove(form.get());
    ForgetInput();
  }
}

void FormManagerBase::FinishAtOnce(const Ref<FormBase>& form) {
  const CurrentForm current(*this, form);
  if (formStack_.IndexOf(form.get()) >= 0 && form->Finish()) formStack_.Remove(form.get());
}

void FormManagerBase::InitForms() {
  // A form that is pushed meanwhile begins as well.
  for (int index = 0; index < GetFormsNum(); ++index) {
    const Ref<FormBase> form = GetForm(index);
    if (!form || form->GetProcessMode() != FormBase::MODE_INIT) continue;
    bool done = false;
    {
      const CurrentForm current(*this, form);
      done = DoMethod(*form, CallMethodType::Init, nullptr);
    }
    if (!done) WarnOnce(*form, "Init");
    // An Init that popped its own form has set MODE_FINISH, which must not be overwritten.
    if (done && form->GetProcessMode() == FormBase::MODE_INIT) form->SetProcessMode(FormBase::MODE_PREUPDATE);
    ForgetInput();
  }
}

void FormManagerBase::ForgetInput() {
  const auto forget = [] {
    Canvas& canvas = Canvas::GetInstance();
    if (SurfaceManagerBase* const surfaces = canvas.GetSurfaceManager()) {
      for (const Ref<SurfaceBase>& surface : surfaces->GetSurfaceList()) {
        if (surface->IsGameSurface()) surface->ClearTouchComponent();
      }
    }
    canvas.ClearKeyBuffer();
  };
  // The hooks may be running on the worker.
  Host::Get().RunOnUiThread(forget, true);
}

void FormManagerBase::WarnOnce(const FormBase& form, const std::string& hook) {
  if (warning_.exchange(true)) return;
  Host::Get().ShowToast(form.ToString() + " の " + hook + "() で false が返されました。");
}

// On a worker

void FormManagerBase::StartAsyncChange() {
  asyncChange_ = false;
  asyncBeginTime_ = 0;
  // Set before the thread starts; else the next ExecuteInitAndFinish could run the same hooks
  // alongside it.
  asyncRunning_ = Offscreen::isFormChanging_ = true;
  asyncThread_ = JThread([this] {
    // Outside the try, so it clears the flag after the exception is stored.
    const Finally end([this] { asyncRunning_ = Offscreen::isFormChanging_ = false; });
    try {
      InitAndFinish();
    } catch (...) {
      asyncException_ = std::current_exception();
    }
  });
  asyncThread_.Start();
}

void FormManagerBase::StopAsyncThread() {
  // Only a request: asyncRunning_ stays set until InitAndFinish has ended.
  if (asyncRunning_) asyncThread_.Interrupt();
}
