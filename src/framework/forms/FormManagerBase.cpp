/*
 * Changes the stack of forms and hands events to it. Push, Pop and ChangeCurrentForm move to the
 * UI thread and end in Insert, Leave and Change, which reorder the stack and set process modes but
 * run no Init or Finish: ExecuteInitAndFinish does that later for the forms so marked. A popped
 * form thus stays on the stack, in MODE_FINISH, until then. Events and the back key walk a copy of
 * the stack from the top down until a live form takes them.
 */
#include "framework/forms/FormManagerBase.h"

#include <algorithm>
#include <cassert>
#include <utility>

#include "framework/app/debug/ActionReplay.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/panel/FepPanel.h"
#include "framework/forms/stock/WebBox.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Profiler.h"
#include "framework/service/NuvraBase.h"

// The stack and what is asked of it.

FormManagerBase::FormManagerBase() { instance_ = this; }

FormManagerBase::~FormManagerBase() {
  // A manager made later has already taken over instance_, so the older one must leave both the
  // pointer and the panel alone.
  if (instance_ != this) return;
  instance_ = nullptr;
  FepPanel::Abandon();
}

Ref<FormBase> FormManagerBase::GetCurrentForm() const {
  std::lock_guard lock(currentFormLock_);
  return currentForm_ ? currentForm_ : GetTopForm();
}

// Draw and Suspend return nothing and count as done. `g` is dereferenced for Draw alone, so the
// other hooks may be called with null.
bool FormManagerBase::DoMethod(FormBase& form, CallMethodType method, Graphics* g) {
  const auto sample = [&](const char* name) {
    Profiler::ReadySample();
    return Profiler::BeginSample(Profiler::Enabled() ? form.GetTypeName() + name : "");
  };
  switch (method) {
    case CallMethodType::Init:
      return form.Init();
    case CallMethodType::Resume:
      return form.Resume();
    case CallMethodType::Finish:
      return form.Finish();
    case CallMethodType::Suspend:
      form.Suspend();
      return true;
    case CallMethodType::Update: {
      const auto update = sample(".Update");
      return form.Update();
    }
    case CallMethodType::Draw: {
      const auto draw = sample(".Draw");
      form.Draw(*g);
      return true;
    }
  }
  return true;
}

// Changes

void FormManagerBase::ShowSoftLabels(const Ref<FormBase>& form) {
  if (!form) return;
  Canvas::GetInstance().SetSoftLabel(form->GetLeftSoftLabel(), form->GetRightSoftLabel(), form->GetSoftLabel3(),
                                     form->GetSoftLabel4());
}

bool FormManagerBase::Push(const FormBase* position, const Ref<FormBase>& form, bool before) {
  if (termination_) return true;
  Host::Get().RunOnUiThread([this, position, form, before] { Insert(position, form, before); }, true);
  return true;
}

// Removes first and asks for the mode afterwards, so a form that waits for its Finish is taken off
// too but reported as new; Insert then sets MODE_INIT in place of MODE_FINISH.
bool FormManagerBase::TakeOff(const FormBase& form) {
  return formStack_.Remove(&form) && form.GetProcessMode() != FormBase::MODE_FINISH;
}

void FormManagerBase::Insert(const FormBase* position, const Ref<FormBase>& form, bool before) {
  assert(Host::Get().CheckUiThread());
  if (!TakeOff(*form)) form->SetProcessMode(FormBase::MODE_INIT);
  // Looked up after TakeOff, since removing the form can shift the anchor. With A, B, C and A
  // pushed above C, the stack is B, C by now, the anchor is 1 and A goes to 2: B, C, A.
  const int anchor = position && position->IsAlive() ? formStack_.IndexOf(position) : -1;
  if (anchor >= 0) {
    formStack_.Insert(form, before ? anchor : anchor + 1);
  } else {
    formStack_.Insert(form, before ? 0 : formStack_.Count());
  }
  form->formManager_ = this;
  drawall_ = true;
  ShowSoftLabels(GetTopForm());
}

bool FormManagerBase::Pop(const Ref<FormBase>& form) {
  if (GetFormsNum() == 0) return true;
  // Null is resolved when the lambda runs, not when Pop is called.
  Host::Get().RunOnUiThread([this, form] { Leave(form ? form : GetTopForm()); }, true);
  return true;
}

void FormManagerBase::Leave(const Ref<FormBase>& form) {
  if (!form) return;
  form->SetProcessMode(FormBase::MODE_FINISH);
  drawall_ = true;
  if (GetFormsNum() < 2) return;
  // Finds the highest form that stays. With A, B, C where B is already leaving and C is popped
  // now, that is A, which gets its labels shown.
  for (int index = GetFormsNum() - 1; index >= 0; --index) {
    const Ref<FormBase> next = GetForm(index);
    if (next->GetProcessMode() == FormBase::MODE_FINISH) continue;
    ShowSoftLabels(next);
    // It takes the next input before it is updated again.
    if (next->GetProcessMode() == FormBase::MODE_DRAW) next->SetProcessMode(FormBase::MODE_PREUPDATE);
    return;
  }
}

bool FormManagerBase::ChangeCurrentForm(const Ref<FormBase>& form, bool async) {
  if (termination_) return true;
  Host::Get().RunOnUiThread([this, form, async] { Change(form, async); }, true);
  return true;
}

void FormManagerBase::Change(const Ref<FormBase>& form, bool async) {
  ActionReplay::Start(*form);
  asyncChange_ = async;
  const bool wasThere = TakeOff(*form);
  // `form` is off the stack here, so it can equal the reference only as the form whose hook is
  // running. With A, B, C and a change to B from C's hook, the reference is C, A and C are marked,
  // and the stack becomes A, C, B with B's mode kept.
  const Ref<FormBase> reference = GetCurrentForm();
  for (const Ref<FormBase>& other : formStack_.All()) other->SetProcessMode(FormBase::MODE_FINISH);
  // A form that changes to itself begins anew.
  if (!wasThere || form == reference) {
    Push(form);
  } else {
    formStack_.Add(form);
    form->RefreshSoftLabel();
    ShowSoftLabels(form);
  }
  RestoreGameState(form);
}

void FormManagerBase::RestoreGameState(const Ref<FormBase>& form) {
  std::erase_if(formIsGame_, [](const auto& entry) { return entry.first.expired(); });
  const auto known = std::ranges::find_if(formIsGame_, [&](const auto& entry) { return entry.first.lock() == form; });
  // Recorded the first time only; a later change to the same form sets that state again instead of
  // saving the present one.
  if (known == formIsGame_.end()) {
    formIsGame_.emplace_back(form, NuvraBase::Exists() && NuvraBase::GetInstance().IsGamePlaying());
  } else if (NuvraBase::Exists()) {
    NuvraBase::GetInstance().SetGameState(known->second);
  }
}

void FormManagerBase::MoveToTop(const Ref<FormBase>& form) {
  formStack_.Remove(form.get());
  formStack_.Add(form);
  ShowSoftLabels(form);
  drawall_ = true;
  softlabel_ = false;
}

void FormManagerBase::MoveToDown(const Ref<FormBase>& form) {
  formStack_.Remove(form.get());
  formStack_.Insert(form, 0);
  ShowSoftLabels(GetTopForm());
  drawall_ = true;
  softlabel_ = false;
}

bool FormManagerBase::RemoveAllForms() {
  for (const Ref<FormBase>& form : formStack_.All()) {
    if (!form->IsStockDialog()) form->SetProcessMode(FormBase::MODE_FINISH);
  }
  return true;
}

void FormManagerBase::RemoveAllDialogs() {
  for (int index = GetFormsNum() - 1; index > 0; --index) {
    const Ref<FormBase> form = GetForm(index);
    if (form->CheckMainWindow()) return;
    form->Pop();
  }
}

bool FormManagerBase::CheckInitOrFinish() const {
  return std::ranges::any_of(formStack_.All(), [](const Ref<FormBase>& form) { return !form->IsAlive(); });
}

// Events

void FormManagerBase::DoTouchEvents() {
  SurfaceManagerBase* const surfaces = Canvas::GetInstance().GetSurfaceManager();
  if (!surfaces) return;
  const Ref<FormBase> top = GetTopForm();
  if (!top || top->GetProcessMode() == MODE_PREUPDATE) surfaces->DoEvents();
  if (CheckInitOrFinish()) ExecuteInitAndFinish();
}

void FormManagerBase::ProcessEvent(AppEventType type, const std::string& link) {
  if (instance_) instance_->ProcessEvent(AppEvent{type, link});
}

void FormManagerBase::ProcessEvent(const AppEvent& event) {
  // The flag is touched for Exit alone; the first one passes and later ones are dropped.
  if (event.type == AppEventType::Exit && std::exchange(notifiedExitEvent_, true)) return;
  OnProcessEvent(event);
  // Forms may push or pop while they handle the event. The copy keeps the walk valid and the forms
  // alive, and IsAlive is asked anew before each turn.
  const std::vector<Ref<FormBase>> forms = formStack_.All();
  for (auto form = forms.rbegin(); form != forms.rend(); ++form) {
    if ((*form)->IsAlive() && (*form)->ProcessEvent(event)) return;
  }
}

void FormManagerBase::ProcessBackKey(bool terminate) {
  if (WebBox::ProcessBackKey()) return;
  const std::vector<Ref<FormBase>> forms = formStack_.All();
  for (auto form = forms.rbegin(); form != forms.rend(); ++form) {
    if ((*form)->IsAlive() && (*form)->ProcessBackKey()) return;
  }
  if (terminate) ShowTerminationDialog();
}

void FormManagerBase::ShowTerminationDialog() {
  showTerminationDialog_ = true;
  pace_.Interrupt();
}

void FormManagerBase::Resume() {
  // Only a note for the update. Touches and keys from before the break are dropped.
  resume_ = true;
  Canvas& canvas = Canvas::GetInstance();
  if (canvas.GetSurfaceManager()) canvas.GetSurfaceManager()->ClearTouchComponent();
  canvas.ClearKeyBuffer();
}
