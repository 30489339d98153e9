/*
 * Holds the state of a modal dialog and lets keys change it. StartInput or StartDialog fills
 * choices_, then Open resets the rest and sets the mode. While a mode is set, Update spends the
 * keys on moving the selection or answering. End returns the mode to None but leaves result_ and
 * text_ for the getters.
 */
#include "framework/app/dialogs/GuiDialog.h"

#include <algorithm>

#include "engine/gui/Dialogs.h"
#include "engine/gui/Widgets.h"
#include "engine/input/InputLatch.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"

namespace gui = engine::gui;

namespace {

/// Input that was meant for the dialog doesn't reach the screen below.
constexpr int GUARD_MILLIS = 100;

struct Standard {
  const char* label;
  int result;
};
constexpr Standard OK[] = {{"了解", Dialog::BUTTON_OK}};
// The order matters twice: a yes/no dialog takes the first two entries, and labels of the caller
// get their results by position.
constexpr Standard YES_NO_CANCEL[] = {
    {"はい", Dialog::BUTTON_YES}, {"いいえ", Dialog::BUTTON_NO}, {"中止", Dialog::BUTTON_CANCEL}};

// Kinds that it doesn't know also get the single OK, which is why StartDialog checks the range of
// the kind itself.
std::span<const Standard> StandardChoices(int kind) {
  if (kind == Dialog::DIALOG_YESNO) return std::span(YES_NO_CANCEL).first(2);
  if (kind == Dialog::DIALOG_YESNOCANCEL) return YES_NO_CANCEL;
  return OK;
}

bool Pressed(int key) { return Canvas::GetInstance().CheckKeyPulse(key); }
bool PressedBack() { return Pressed(Config::USE_FORMEDITOR ? Canvas::KEY_BACK : Canvas::KEY_B_BACK); }

}  // namespace

void GuiDialog::StartInput(const std::string& title, const std::string& text, const std::string& positive,
                           const std::string& negative) {
  // The negative choice comes first because DrawButtons counts the controls up from NEGATIVE = 1,
  // which makes the second one POSITIVE = 2.
  choices_ = {{negative, Dialog::BUTTON_CANCEL}, {positive, Dialog::BUTTON_OK}};
  Open(Mode::Input, title, text);
}

void GuiDialog::StartDialog(int kind, const std::string& title, const std::string& text,
                            const std::optional<std::string>& buttons) {
  choices_.clear();
  const std::span<const Standard> standard = StandardChoices(kind);
  const bool hasStandard = kind >= Dialog::DIALOG_INFO && kind <= Dialog::DIALOG_YESNOCANCEL;
  if (!buttons) {
    for (const auto& [label, result] : standard) choices_.push_back({Language::LT(label), result});
  } else {
    for (const std::string& label : StringUtil::Split(*buttons, ",")) {
      // With DIALOG_YESNO and "A,B,C", A answers 4, B answers 8 and C is dropped, as there are
      // only two results. With a kind outside the range, the same labels answer 0, 1 and 2.
      const std::size_t index = choices_.size();
      if (hasStandard && index == standard.size()) break;
      choices_.push_back({label, hasStandard ? standard[index].result : static_cast<int>(index)});
    }
  }
  Open(Mode::Message, title, text);
}

void GuiDialog::Open(Mode mode, const std::string& title, const std::string& text) {
  mode_ = mode;
  title_ = StringUtil::Replace(title, "<br>", "\n");
  text_ = text;
  result_ = 0;
  // An answer left from the dialog before would end this one at its first repaint.
  answer_.reset();
  Select(0);
  // The key press that opened the dialog must not answer it as well.
  Canvas::GetInstance().ClearKeyBuffer();
}

// Also gives back what the dialog held: the composition flag, the focus and waiting input. The
// guard then keeps keys from the screens for another 100 ms.
void GuiDialog::End(int result) {
  mode_ = Mode::None;
  result_ = result;
  IApplication::ImeComposition = false;
  gui::Focus("");
  engine::InputLatch::Receiver().Interrupt();  // fast keys may still wait for their frames
  Canvas::GetInstance().SetInputGuard(GUARD_MILLIS);
}

void GuiDialog::Cancel() {
  if (mode_ == Mode::Message) End(choices_[static_cast<std::size_t>(select_)].result);
  // This can't follow a message that has just ended, since End has already set the mode to None.
  if (mode_ == Mode::Input) End(Dialog::BUTTON_CANCEL);
}

bool GuiDialog::Update() {
  if (mode_ == Mode::Message) return UpdateMessage();
  return mode_ == Mode::Input && UpdateInput();
}

bool GuiDialog::UpdateMessage() {
  const int last = static_cast<int>(choices_.size()) - 1;
  // The selection stops at both ends and doesn't wrap around.
  if (Pressed(Canvas::KEY_RIGHT)) Select(std::min(select_ + 1, last));
  if (Pressed(Canvas::KEY_LEFT)) Select(std::max(select_ - 1, 0));
  if (Pressed(Canvas::KEY_SELECT) || PressedBack()) Cancel();
  return !IsOpen();
}

bool GuiDialog::UpdateInput() {
  // A scripted answer replaces the text and ends the input without any key. It is taken before the
  // check for composition, so that can't hold it up.
  if (const auto scripted = engine::Dialogs::TakeAnswer({.input = text_})) {
    text_ = scripted->text;
    End(scripted->choice == 0 ? Dialog::BUTTON_OK : Dialog::BUTTON_CANCEL);
    return true;
  }
  // The keys belong to the input method while it composes a word.
  if (IApplication::ImeComposition) return false;
  if (Pressed(Canvas::KEY_UP)) Select(FIELD);
  if (Pressed(Canvas::KEY_DOWN)) Select(NEGATIVE);
  // Left and right move only between the buttons; in the field they leave the selection alone.
  if (Pressed(Canvas::KEY_RIGHT) && select_ != FIELD) Select(POSITIVE);
  if (Pressed(Canvas::KEY_LEFT) && select_ != FIELD) Select(NEGATIVE);
  if (PressedBack()) {
    Cancel();
  } else if (Pressed(Canvas::KEY_SELECT)) {
    // Ending here would skip the drawing of the field, which follows in the same call of Draw and
    // may still take typed text. So the answer is only noted, and Draw ends the dialog at the
    // repaint. The select key in the field counts as OK.
    answer_ = select_ == NEGATIVE ? Dialog::BUTTON_CANCEL : Dialog::BUTTON_OK;
  }
  return !IsOpen();
}

void GuiDialog::Select(int control) {
  select_ = control;
  // The focus itself is set by Draw after the controls have been laid out.
  resetFocus_ = true;
}
