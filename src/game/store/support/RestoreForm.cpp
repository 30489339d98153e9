/*
 * Runs the restore on a worker thread while Update waits for outcome_ to leave RUNNING, then shows
 * the message and closes with the result.
 */
#include "game/store/support/RestoreForm.h"

#include "framework/runtime/JThread.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/service/ConnectForm.h"
#include "game/subforms/SubForm.h"

RestoreForm::RestoreForm(Ref<FormBase> next) : MyFormBase(FORMID_RESTORE), next_(std::move(next)) {}

bool RestoreForm::Init() {
  MyFormBase::Init();
  SetSoftLabel("", "", "", "");
  outcome_ = RUNNING;
  JThread([this, self = shared_from_this()] {
    // Stored only after the call has returned, so message_ is complete once Update sees the
    // outcome. `self` keeps the form alive for the thread.
    outcome_ = MyBilling::GetInstance()->CallRestoreFlow(message_) ? 1 : 0;
  }).Start();
  return true;
}

bool RestoreForm::Update() {
  MyFormBase::Update();
  if (outcome_ == RUNNING) return true;
  // Pushed before the message, which therefore ends up above it.
  if (next_) Push(next_);
  // A failure that wasn't the network's has no text of its own.
  formMan_->Push(SubForm::CreateDialog(message_.empty() ? AppData::GetHttpErrorText() : message_));
  return Pop(outcome_);
}

void RestoreForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  if (outcome_ == RUNNING) ConnectForm::DrawConnect(g);
}
