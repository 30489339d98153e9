/*
 * Runs the life cycle that the modes of the mail screen share. Init, Update, Draw and OnKeySelect
 * fetch the row of member pointers for type_ and call the matching step. While a request runs,
 * onRequestEnd_ holds the step that follows it and keeps back the mode's own update. Touches land
 * in select2_, select3_ or select4_, from which the mode's select step reads them, and they are
 * cleared afterwards.
 */
#include "game/online/mail/MailForm.h"

#include "game/online/mail/MailManager.h"
#include "game/screens/Counter.h"
#include "game/store/service/StoreScreens.h"
#include "game/subforms/Screen.h"

MailForm::MailForm(int type) : MyFormBase(FORMID_MAIL), type_(type), mailMan_(MailManager::GetInstance()) {}

const MailForm::Mode& MailForm::GetMode() const {
  using F = MailForm;
  // The rows stand in the order of the TYPE_ constants, so TYPE_WORD_SELECT (3) takes the fourth.
  // Update and OnKeySelect test their pointer for null; Init and Draw do not, so those two must be
  // filled in.
  static constexpr std::array<Mode, 6> BY_TYPE{{
      {&F::InitMailBox, &F::UpdateMailBox, &F::OnMailBoxKeySelect, &F::DrawMailBox},
      {&F::InitMailMessageWindow, &F::UpdateMailMessageWindow, &F::OnMailMessageWindowKeySelect,
       &F::DrawMailMessageWindow},
      {&F::InitNewMail, &F::UpdateNewMail, &F::OnNewMailKeySelect, &F::DrawNewMail},
      {&F::InitWordSelect, &F::UpdateWordSelect, nullptr, &F::DrawWordSelect},
      {&F::InitFriendSelect, &F::UpdateFriendSelect, nullptr, &F::DrawFriendSelect},
      {&F::InitSendMail, nullptr, nullptr, &F::DrawSendMail},
  }};
  return BY_TYPE.at(type_);
}

Ref<MailForm> MailForm::CreateMailMessageWindow(const Ref<Mail>& mail) {
  const Ref<MailForm> form = New<MailForm>(TYPE_MAIL_MESSAGE);
  form->mail_ = mail;
  return form;
}

void MailForm::LoadResource() { StoreScreens::LoadSetOnce(resMail_, "mail.dat"); }

// Life

bool MailForm::Init() {
  MyFormBase::Init();
  LoadResource();
  (this->*GetMode().init)();
  ShowSoftLabels();
  return true;
}

bool MailForm::Update() {
  const auto self = shared_from_this();
  // Renews the labels on every way out, since this update may start or end a request. Declared
  // after self, it runs before that reference is released.
  const Finally renewLabels([this] { ShowSoftLabels(); });
  darken_ = false;
  MyFormBase::Update();
  CountUp(frame_);
  if (th_) return true;
  if (IsConnecting()) {
    // Emptied before the call, so that the step can start another request without losing its
    // follow-up.
    std::exchange(onRequestEnd_, nullptr)();
  } else if (const auto update = GetMode().update) {
    (this->*update)();
  }
  return true;
}

void MailForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  if (AppData::ExistsFullScreenInFront(this)) return;
  const AbsoluteOriginGuard wholeView(g, 0, 0);
  g.ClearClip();
  try {
    // Undoes the panel's shift of the origin, also after an exception, so that the dimming starts
    // from the view's corner.
    const OriginGuard keepOrigin(g);
    (this->*GetMode().draw)(g);
  } catch (const std::exception& failure) {
    Log::Info("type_ " + std::to_string(type_), failure);
  }
  if (darken_) Lib::FillView(g, Lib::BLACK, 128);
}

bool MailForm::Finish() {
  MyFormBase::Finish();
  if (type_ == TYPE_MAIL_BOX) resMail_ = nullptr;
  return true;
}

void MailForm::StartRequest(Step job, Step onEnd) {
  // Set before the worker starts, as IsConnecting relies on it.
  onRequestEnd_ = std::move(onEnd);
  StartWorker(shared_from_this(), std::move(job));
}

void MailForm::ShowSoftLabels() {
  SetSoftLabel(AppData::SOFT_NONE, IsConnecting() ? AppData::SOFT_NONE : AppData::SOFT_MODORU);
}

void MailForm::Cover(const Ref<MyFormBase>& form) {
  darken_ = true;
  Push(form);
}

// Touch

int* MailForm::ChoiceOf(int kind) {
  switch (GameView::TypeOf(kind)) {
    case VALUE_SELECT2:
      return &select2_;
    case VALUE_SELECT3:
      return &select3_;
    case VALUE_SELECT4:
      return &select4_;
  }
  return nullptr;
}

int MailForm::GetTouchValue(int type, int index) {
  if (const int* const choice = ChoiceOf(type)) return *choice;
  if (GameView::TypeOf(type) != GameView::VALUE_SELECT) return MyFormBase::GetTouchValue(type, index);
  return type_ == TYPE_MAIL_BOX ? GetPositionAtCursor() : list_.select_;
}

void MailForm::SetTouchValue(int type, int value) {
  if (int* const choice = ChoiceOf(type)) {
    ClearChoices();  // the finger may have passed another part
    *choice = value;
    return;
  }
  if (GameView::TypeOf(type) != GameView::VALUE_SELECT) return MyFormBase::SetTouchValue(type, value);
  ClearChoices();  // the finger may have come from a mark box
  if (type_ == TYPE_MAIL_BOX) {
    // A row's value is its position in the whole mailbox; the cursor counts the listed rows.
    const Array<int> listed = GetListedMails();
    // With positions 0, 2 and 5 listed, position 5 becomes cursor 2.
    value = static_cast<int>(std::ranges::find(listed, value) - listed.begin());
  }
  list_.select_ = list_.cursorY_ = value;
}

bool MailForm::OnTouchEvent(const TouchEvent& e) {
  const int id = e.component->id, value = e.component->value;
  keyPart_ = 0;
  if (id == GameView::ID_CAMERA) {
    list_.OnTouchEvent(e.type, value, e);
    return false;
  }
  if (id != GameView::ID_DLGCMD) return true;

  int* const choice = ChoiceOf(value);
  // During a request no choice is taken, so a second request cannot replace the waiting follow-up.
  if (!choice || IsConnecting()) return false;
  if (e.type == TouchEvent::TYPE_LEAVE || e.type == TouchEvent::TYPE_CANCEL) *choice = NO_CHOICE;
  if (e.type == TouchEvent::TYPE_ON) *choice = GameView::NumberOf(value);
  if (e.type == TouchEvent::TYPE_CLICK) {
    const auto self = shared_from_this();
    // The select steps test the fields in a fixed order, so an older choice could win over this
    // one.
    ClearChoices();
    *choice = GameView::NumberOf(value);
    OnKeySelect();
  }
  return false;
}

void MailForm::OnKeySelect() {
  const Finally forgetChoice([this] { ClearChoices(); });
  if (const auto select = GetMode().select) (this->*select)();
}
