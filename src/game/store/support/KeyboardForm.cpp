/*
 * Opens the text panel on its first update, then waits for the answer, stores it in the public
 * fields and pops itself.
 */
#include "game/store/support/KeyboardForm.h"

#include <utility>

#include "game/screens/AppData.h"
#include "game/screens/MainPanel.h"

Ref<KeyboardForm> KeyboardForm::MakeKeyboardForm(int inputID, std::string title, std::string text, int maxLength) {
  const Ref<KeyboardForm> form = New<KeyboardForm>();
  form->inputID_ = inputID;
  form->title_ = std::move(title);
  form->text_ = std::move(text);
  form->maxLength_ = maxLength;
  return form;
}

bool KeyboardForm::Init() {
  MyFormBase::Init();
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  return true;
}

bool KeyboardForm::Update() {
  MyFormBase::Update();
  if (std::exchange(hasAsked_, true)) return true;
  // Holding `self` keeps the form alive until the panel answers. The fields are filled before Pop,
  // so the opener finds them complete.
  const auto finish = [this, self = shared_from_this()](const panel::MainPanel::Result& text) {
    isChange_ = text.has_value();
    resultText_ = text.value_or(text_);
    Pop();
  };
  New<panel::MainPanel>(title_, text_, maxLength_)->Show(*canvas_, finish);
  return true;
}
