/*
 * Moves forms on and off the stack that FormManager holds, answers questions about what lies on
 * it, and draws the shortcut icons together with their touch areas. Waiting forms are kept in two
 * lists: delayed pushes are counted down by UpdateDelayPushForm, and sub-screens put aside by
 * RemoveAllSubForms return through PushStockSubForms. LightShortcut sets and clears the highlight
 * bits that AddShortcut reads through the AppData instance when it next draws an icon.
 */
#include "game/screens/toolkit/FormOperations.h"

#include <algorithm>

#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Extensions.h"
#include "framework/runtime/Log.h"
#include "game/model/company/Player.h"
#include "game/online/mail/MailForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "resources/ResCom.h"

namespace {

struct IconCell {
  int column, row;
};
// Indexed by the SHORTCUT_ ids, so the order must follow them. Cells are counted in icons, not
// pixels: id 4 is column 6, row 2, which starts at 204, 68 in the picture.
constexpr std::array<IconCell, 9> SHORTCUT_ICON_UV{
    {{2, 2}, {3, 0}, {0, 2}, {1, 2}, {6, 2}, {2, 1}, {3, 1}, {0, 0}, {1, 0}}};

/// The screen leaves without its Pop, so the office runs the save that it has reserved.
void RemoveKeepingSave(SubForm& form) {
  if (std::exchange(form.autoSave_, false)) AppData::GetInstance()->ReserveAutoSave();
  FormManager::GetInstance()->RemoveForm(form.shared_from_this());
}

}  // namespace

// The stack

bool FormOperations::IsTopForm(const FormBase* form) { return FormManager::GetInstance()->GetTopForm().get() == form; }

bool FormOperations::Push(const Ref<FormBase>& form) {
  FormManagerBase& forms = *FormManager::GetInstance();
  return forms.Push(forms.GetCurrentForm().get(), form);
}

// Works on a list taken beforehand, since each Pop may change the stack. With five forms and num 2
// it pops index 4, then 3; num must not exceed the number of forms.
bool FormOperations::PopForms(int num) {
  const Array<Ref<FormBase>> forms = FormManager::GetInstance()->EnumerateForms();
  for (int i = 1; i <= num; ++i) forms[forms.Length() - i]->Pop();
  return true;
}

void FormOperations::AddDelayPushForm(const Ref<FormBase>& form, int delay) {
  delayPushForms_.push_back({form, delay});
}

void FormOperations::UpdateDelayPushForm() {
  // The entry behind a pushed one sits this call out, so two that fall due together open one after the other.
  for (int i = 0; i < delayPushForms_.Length(); ++i) {
    // A delay of 2 counts 1, 0, -1 and is pushed on the third call.
    if (--delayPushForms_[i].countdown >= 0) continue;
    Push(delayPushForms_[i].form);
    delayPushForms_.erase(delayPushForms_.begin() + i);
  }
}

void FormOperations::AddEventForm(const Ref<FormBase>& form) {
  AppData::GetInstance()->player_->eventFormStock_.Add(form);
}

void FormOperations::AddDelayEventForm(const Ref<FormBase>& form) {
  AppData::GetInstance()->player_->delayEventFormStock_.Add(form);
}

// Sub-screens

bool FormOperations::RemoveAllSubForms(bool stock, const FormBase* exclusionForm, bool clear) {
  // Without `clear`, an earlier batch stays ahead of this one and so ends up above it when both
  // are pushed again.
  if (clear) subformStock_.clear();
  FormManager& forms = *FormManager::GetInstance();
  // From the top down, so that a removal leaves the indexes still to visit unchanged and the stock
  // begins with the topmost form.
  for (int i = forms.GetFormsNum() - 1; i >= 0; --i) {
    const Ref<SubForm> form = RefCast<SubForm>(forms.GetForm(i));
    if (!form || form.get() == exclusionForm) continue;
    if (stock) subformStock_.push_back(form);
    RemoveKeepingSave(*form);
  }
  return true;
}

void FormOperations::PushStockSubForms() {
  // The member is emptied before the first Push, so whatever a pushed form does to the stock can't
  // disturb this loop.
  const Array<Ref<FormBase>> stock = std::exchange(subformStock_, {});
  // A stock of C, B, A is pushed as A, B, C, which puts C back on top.
  for (int i = stock.Length() - 1; i >= 0; --i) FormManager::GetInstance()->Push(stock[i]);
}

void FormOperations::RemoveSubForm(int subFormType, const FormBase* notRemoveSubForm) {
  FormManager& forms = *FormManager::GetInstance();
  for (const Ref<FormBase>& form : forms.EnumerateForms()) {
    if (form.get() == notRemoveSubForm || SubForm::TypeOf(form.get()) != subFormType) continue;
    RemoveKeepingSave(*RefCast<SubForm>(form));
    Log::Info("SubForm type = " + std::to_string(subFormType) + " 削除");
    return;
  }
}

int FormOperations::CountSubFormNum() {
  const auto isSubForm = [](const Ref<FormBase>& form) { return RefCast<SubForm>(form) != nullptr; };
  return static_cast<int>(std::ranges::count_if(FormManager::GetInstance()->EnumerateForms(), isSubForm));
}

bool FormOperations::SubMenuIsOpen() {
  return FormManager::GetInstance()->CountSubFormTypeOf(SubForm::TYPE_SYSTEM_MENU) > 0;
}

// A mail form is judged by its type alone and never reaches the sub-screen test. Null gives false,
// which ExistsFullScreenInFront relies on.
bool FormOperations::IsFullScreenForm(const FormBase* form) {
  if (const auto* mail = dynamic_cast<const MailForm*>(form)) {
    return mail->type_ == MailForm::TYPE_MAIL_BOX || mail->type_ == MailForm::TYPE_WORD_SELECT;
  }
  const auto* subForm = dynamic_cast<const SubForm*>(form);
  return subForm && subForm->Has(SubForm::FULL_SCREEN) && !subForm->isSkipDraw_;
}

bool FormOperations::NeedsScaleDownForm(const FormBase* form) {
  const auto* subForm = dynamic_cast<const SubForm*>(form);
  return subForm && subForm->Has(SubForm::SCALED);
}

bool FormOperations::ExistsFullScreenInFront(const FormBase* form) {
  const FormManager& forms = *FormManager::GetInstance();
  // Help and menu search the whole stack and skip the IsAlive and CheckDraw tests; other forms
  // look only above themselves.
  const bool isOverlay = form->GetId() == FORMID_HELP || form->GetId() == FORMID_MENU;
  for (int i = isOverlay ? 0 : forms.GetFormIndex(*form) + 1; i < forms.GetFormsNum(); ++i) {
    const Ref<MyFormBase> other = RefCast<MyFormBase>(forms.GetForm(i));
    if (!IsFullScreenForm(other.get())) continue;
    if (isOverlay || (other->IsAlive() && other->CheckDraw())) return true;
  }
  return false;
}

// Soft keys, shortcut icons and buttons

bool FormOperations::IsPushSoftLabel(int softlabel, int key) {
  Canvas& canvas = Canvas::GetInstance();
  // Compared by text, so the label may be on either key.
  const std::string_view label = softLabels_.at(static_cast<std::size_t>(softlabel));
  if (canvas.GetSoftLabelL() == label && canvas.CheckKeyPulse(Canvas::KEY_SOFT1)) return true;
  if (canvas.GetSoftLabelR() == label && canvas.CheckKeyPulse(Canvas::KEY_SOFT2)) return true;
  return key != 0 && canvas.CheckKeyPulse(key);
}

void FormOperations::AddShortcut(Graphics& g, int id, int x, int y, bool scale, int anchor, bool delay) {
  constexpr int w = SHORTCUT_ICON_WIDTH, h = SHORTCUT_ICON_HEIGHT;
  const auto [left, top] = Graphics::GetAnchorPosition(x, y, w, h, anchor);
  DrawShortcutIcon(g, id, left, top);
  // A lit icon gets a second, additive copy on top. The mode must be reset afterwards, or later
  // pictures would be added too.
  if (AppData::GetInstance()->shortcutsOnFlag_ & 1 << (id & 31)) {
    g.SetRenderMode(Graphics::OP_ADD, 255, 128);
    DrawShortcutIcon(g, id, left, top);
    g.SetRenderMode();
  }

  const TouchOption option = TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY);
  // `scale` has an effect only when the touch area is delayed.
  if (delay) {
    GameView::AddTouchDelay(g, GameView::ID_SHORTCUT, left, top, w, h, id, option, scale);
  } else {
    GameView::AddTouch(g, GameView::ID_SHORTCUT, left, top, w, h, id, option);
  }
}

void FormOperations::LightShortcut(int id, int eventType) {
  const bool ends =
      Extensions::IsAny(eventType, {TouchEvent::TYPE_LEAVE, TouchEvent::TYPE_CANCEL, TouchEvent::TYPE_CLICK});
  if (ends) OffBitShortcut(id);
  if (eventType == TouchEvent::TYPE_ON) OnBitShortcut(id);
}

void FormOperations::DrawShortcutIcon(Graphics& g, int id, int x, int y) {
  constexpr int w = SHORTCUT_ICON_WIDTH, h = SHORTCUT_ICON_HEIGHT;
  // An id outside 0 to 8 throws.
  const auto [column, row] = SHORTCUT_ICON_UV.at(static_cast<std::size_t>(id));
  g.DrawImage(AppData::GetInstance()->resCom_->img[RESCOM_IMG_SHORTCUT_ICON], x, y, column * w, row * h, w, h);
}

void FormOperations::AddButtonTouchDelay(Graphics& g, int x, int y, int w, int h, int value, bool scale, int flag) {
  const TouchOption option = TouchOption::Create(flag).Margin(10, 10, 10, 10);
  GameView::AddTouchDelay(g, GameView::ID_DLGCMD, x, y, w, h, value, option, scale);
}
