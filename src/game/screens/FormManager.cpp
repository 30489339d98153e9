/*
 * Adds the menu and the top bar to the framework's form stack and times each frame. The overlays
 * are updated in PreUpdate, before the measured part, and drawn through calls of their own.
 * PreUpdate and Updated, and likewise PreDraw and Drawn, work as pairs around startTime_, so the
 * pairs must not overlap.
 */
#include "game/screens/FormManager.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "game/data/MyConfig.h"
#include "game/model/company/Player.h"
#include "game/play/RealTimeForm.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/SubForm.h"

namespace {

// The new overlay is stored before its Init, so code called from there already finds it in the
// manager. Null just removes the old one.
template <class Overlay>
void ReplaceOverlay(Ref<Overlay>& held, const Ref<Overlay>& form) {
  if (held) held->Finish();
  held = form;
  if (form) form->Init();
}

/// A broken overlay doesn't stop the frame. It fails in every one, so a repeated failure is logged once.
void RunOverlay(MyFormBase* overlay, bool (MyFormBase::*hook)()) {
  // One text serves both overlays and all their hooks, and a different failure is logged again.
  static std::string lastFailure;
  try {
    if (overlay) (overlay->*hook)();
  } catch (const std::exception& failure) {
    const std::string text = ExceptionText(failure);
    // The overlay can't be null here, since only the hook call above can throw.
    if (std::exchange(lastFailure, text) != text) Log::Info(overlay->ToString(), failure);
  }
}

// Overlays draw in screen coordinates, so an origin or clip left by an earlier drawing must not
// reach them.
void ResetPlace(Graphics& g) {
  g.SetOrigin(0, 0);
  g.ClearClip();
}

}  // namespace

FormManager::FormManager() { SetTargetFps(GAME_FPS); }

FormManager* FormManager::GetInstance() {
  if (!instance_) instance_ = new FormManager;  // never destroyed: workers may outlive main
  return instance_;
}

void FormManager::SetMenuForm(const Ref<MenuForm>& form) { ReplaceOverlay(menuForm_, form); }

void FormManager::SetRealTimeForm(const Ref<RealTimeForm>& form) { ReplaceOverlay(realTimeForm_, form); }

// The stack

void FormManager::Insert(const FormBase* position, const Ref<FormBase>& form, bool before) {
  AppData::GetInstance()->RemoveAllEffects();
  FormManagerBase::Insert(position, form, before);
}

bool FormManager::RemoveForm(const Ref<FormBase>& form) {
  try {
    FinishAtOnce(Ref<FormBase>(form));  // a copy: Finish may clear the caller's
  } catch (const Exception& failure) {
    // A form that fails in Finish is logged, and the caller still gets true.
    Log::Info("RemoveForm", failure);
  }
  return true;
}

Ref<SubForm> FormManager::GetSubForm(int type) const {
  for (const Ref<SubForm>& subForm : SubForm::OnStack()) {
    if (subForm->type_ == type) return subForm;
  }
  return nullptr;
}

int FormManager::CountSubFormTypeOf(int type) const {
  return static_cast<int>(std::ranges::count(SubForm::OnStack(), type, &SubForm::type_));
}

// The length reached so far is the next index to ask for: 0, 1, 2 and so on, until GetForm returns
// null.
Array<Ref<FormBase>> FormManager::EnumerateForms() const {
  Array<Ref<FormBase>> forms;
  while (Ref<FormBase> form = GetForm(forms.Length())) forms.push_back(std::move(form));
  return forms;
}

// Drawing

void FormManager::DrawBackForm(Graphics& g) {
  // With three forms on the stack this is index 1.
  if (const Ref<FormBase> form = GetForm(GetFormsNum() - 2)) form->Draw(g);
}

void FormManager::DrawTop_(Graphics& g) {
  ResetPlace(g);
  if (menuForm_) menuForm_->Draw(g);
  ResetPlace(g);
  // The cast gives null for a top form that is no MyFormBase, and then no mark is drawn.
  if (const Ref<MyFormBase> top = RefCast<MyFormBase>(GetTopForm())) top->DrawMissingNextMark(g);
}

void FormManager::DrawTopBar(Graphics& g) {
  ResetPlace(g);
  if (realTimeForm_) realTimeForm_->Draw(g, true);
}

// Hooks

void FormManager::Resume() {
  FormManagerBase::Resume();
  RunOverlay(menuForm_.get(), &MyFormBase::Resume);
  RunOverlay(realTimeForm_.get(), &MyFormBase::Resume);
}

void FormManager::PreUpdate() {
  FormManagerBase::PreUpdate();
  RunOverlay(menuForm_.get(), &MyFormBase::Update);
  RunOverlay(realTimeForm_.get(), &MyFormBase::Update);
  // Taken after the overlays have run, so their time is not part of updataTime_.
  startTime_ = JSystem::CurrentTimeMillis();
}

void FormManager::Updated() {
  // Measured first, so the company's clock and the sound below are not included.
  MyConfig::updataTime_ = JSystem::CurrentTimeMillis() - startTime_;
  AppData& world = *AppData::GetInstance();
  // There is neither a player nor a save before a game has been loaded.
  if (world.player_ && world.save_) world.player_->RealTimeProcess();
  world.PlaySeFinal();
}

void FormManager::PreDraw() { startTime_ = JSystem::CurrentTimeMillis(); }

void FormManager::Drawn() { MyConfig::drawTime_ = JSystem::CurrentTimeMillis() - startTime_; }
