/*
 * Runs a message window with buttons and hands the index of the chosen one to Pop. The constructor
 * stores the texts, InitDialog sizes the window, and UpdateDialog waits for a choice or a cancel.
 */
#include "game/subforms/dialogs/SubFormDialog.h"

#include "framework/runtime/Config.h"
#include "game/subforms/Screen.h"

SubFormDialog::SubFormDialog(std::string_view text, std::string_view buttons, int defaultSelect,
                             std::optional<std::string> title)
    : SubForm(TYPE_DIALOG) {
  // The default counts as the result until an answer replaces it.
  select_ = result_ = defaultSelect;
  window_.text_ = text;
  window_.title_ = std::move(title);
  window_.SetButtons(buttons);
}

void SubFormDialog::InitDialog() {
  window_.InitDialogBase(WIDTH, HEIGHT);
  if (isDebugSoftLabel_) {
    SetSoftLabel(AppData::SOFT_NONE, Config::DEBUG ? AppData::SOFT_DEBUG : AppData::SOFT_NONE, -1, -1);
  }
}

void SubFormDialog::UpdateDialog() {
  window_.UpdateDialogBase(frame_, select_);
  // Confirming needs a fully open window, whereas cancelling works at any moment.
  if (window_.IsOpen() && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    Pop(select_);
  } else if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU) || apdat_->IsPushSoftLabel(AppData::SOFT_DEBUG)) {
    cancelled_ = true;
    // Cancelling picks the second button, which is the no of a yes and no pair, or the only one
    // there is.
    Pop(window_.selectButtons_.Length() > 1 ? 1 : 0);
  }
}

bool SubFormDialog::Finish() {
  window_.Dispose();
  return SubForm::Finish();
}

Ref<SubForm> SubFormFactories::CreateDialog(std::string_view text, std::string_view buttons, int defaultSelect,
                                            std::optional<std::string> title) {
  return New<SubFormDialog>(text, buttons, defaultSelect, std::move(title));
}

Ref<SubForm> SubFormFactories::CreateDialog(std::string_view text, std::string_view buttons, int defaultSelect) {
  // This overload adds a standard title; MakeDialog with buttons passes none.
  return CreateDialog(text, buttons, defaultSelect, MyFormBase::LT("メッセージ"));
}

Ref<SubForm> SubFormFactories::MakeDialog(std::string_view text) { return CreateDialog(text); }

Ref<SubForm> SubFormFactories::MakeDialog(std::string_view text, std::string_view buttons, int defaultSelect) {
  return CreateDialog(text, buttons, defaultSelect, std::nullopt);
}
