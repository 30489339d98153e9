/*
 * Asks for a text until it is acceptable or the user goes back. Begin saves and blanks the
 * canvas's soft labels, the platform's panel takes the text, and Decide cleans and checks it; a
 * refusal shows a dialog and then opens the panel again. End stores the result, restores the
 * labels and runs the callback. One Show returns at once and delivers through that callback, the
 * other loops until End has run; going back gives a result without a text.
 */
#include "framework/forms/panel/MainPanel.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace nfw::panel {

namespace {

constexpr char END_MARK = '\b';
/// Limits up to this count characters, whatever their width.
constexpr int SHORT_LIMIT = 3;
/// Outside of Japanese a text may be this much wider than its limit in letters "w".
constexpr float WIDTH_TOLERANCE = 1.3f;
constexpr int GUARD_MILLIS = 100;
constexpr const char* FORBIDDEN_SEQUENCE = "';";

// Cuts the given characters from both ends, and gives an empty text when nothing else is in it. It
// compares UTF-16 units, since the bytes of a wide character in UTF-8 can't be matched singly.
std::string Trim(const std::string& text, std::u16string_view characters) {
  const std::u16string units = ToUtf16(text);
  const std::size_t first = units.find_first_not_of(characters);
  if (first == units.npos) return {};
  return ToUtf8(units.substr(first, units.find_last_not_of(characters) - first + 1));
}

}  // namespace

MainPanel::MainPanel(const std::string& label, const std::string& defaultText, int maxLength, int inputMode,
                     const std::optional<std::string>& itemName) {
  Init(label, defaultText, maxLength, inputMode, itemName);
}

void MainPanel::Init(const std::string& label, const std::string& defaultText, int maxLength, int inputMode,
                     const std::optional<std::string>& itemName) {
  originalText_ = defaultText;
  maxLength_ = maxLength;
  inputMode_ = inputMode;
  if (itemName) itemName_ = *itemName;
  // Every mode but KANA gives its result without the end mark and with outer white space removed.
  if (inputMode != KANA) {
    endMark_ = false;
    trim_ = true;
  }
  // If the letters "w" of the limit measure 50 together, a text may be 65 wide. A negative limit
  // counts as 0.
  const std::string widest(static_cast<std::size_t>(std::max(maxLength, 0)), 'w');
  maxWidth_ = ToInt(static_cast<float>(GetStringWidth(widest)) * WIDTH_TOLERANCE);

  txtBox_ = New<fep::TextBox>(Language::Japanese() ? defaultText : FittingPart(defaultText));
  txtBox_->SetInputMode(inputMode);
  txtBox_->SetMaxLength(maxLength);
  // Read back from the box, which has dropped backspaces and may have received a shortened text.
  // Decide compares with this to tell whether anything was changed.
  defaultText_ = txtBox_->GetText();
  decideButton_ = New<fep::Button>("決定");
  Add(New<fep::Label>(IsSupportsLanguage() ? label : "Change Name"));
  Add(txtBox_);
  // Must be added before the other button: the first one is what FepPanel reports for a positive
  // answer.
  Add(decideButton_);
  Add(New<fep::Button>("戻る"));
}

std::string MainPanel::FittingPart(const std::string& text) const {
  std::size_t fitting = 0;
  // Goes on by whole characters, so that none is cut in the middle of its bytes. fitting follows
  // end once the width has passed: with room for 20 and characters 8 wide, it stops after two.
  for (std::size_t end = 0; end < text.size(); fitting = end) {
    NextCharacter(text, end);
    if (GetStringWidth(text.substr(0, end)) > maxWidth_) break;
  }
  return text.substr(0, fitting);
}

int MainPanel::GetStringWidth(const std::string& text) { return Font().StringWidth(text); }

bool MainPanel::IsSupportsLanguage() {
  if (Config::Platform() != Config::Platforms::NSwitch) return true;
  // The code is lowered first, so that "TH" matches as well. Such a language gets the fixed
  // English caption on this platform.
  return !StringEx::ToLowerCase(Language::GetLanguageCode()).starts_with("th");
}

// Opening

void MainPanel::Show(Canvas& canvas, OnFinishMethod onFinishMethod) {
  Begin(canvas, false);
  // Set before the panel opens, so that it is in place for any answer.
  onFinishMethod_ = std::move(onFinishMethod);
  Start();
}

MainPanel::Result MainPanel::Show(Canvas& canvas) {
  Begin(canvas, true);
  // A refused text leaves end_ false, and the panel opens again with what was typed still in the
  // box.
  while (!end_) {
    FepPanel::Show();
    IApplication::Sleep(1);
  }
  return result_;
}

void MainPanel::Begin(Canvas& canvas, bool blocking) {
  bkCanvas_ = &canvas;
  blocking_ = blocking;
  end_ = false;
  const auto hideLabels = [&] {
    // Saved before they are blanked, for End to put back.
    for (int key = 0; auto& label : bkSoftLabels_) label = canvas.GetSoftLabel(key++);
    canvas.SetSoftLabel("", "");
    canvas.UpdateSoftLabel();
  };
  Host::Get().RunOnUiThread(hideLabels, true);
}

// The answer

void MainPanel::ComponentAction(const fep::Component& component, int type, int /*param*/) {
  if (type != BUTTON_PRESSED) return AskAgain();
  // Buttons are told apart by address, not by label, so translation doesn't matter here.
  if (&component == decideButton_.get()) return Decide();
  Host::Get().RunOnUiThread([this] { bkCanvas_->SetInputGuard(GUARD_MILLIS); }, true);
  End(std::nullopt);
}

void MainPanel::Decide() {
  std::string text = txtBox_->GetText();
  // Done before trimming, so that a line break at either end goes away with the other white space.
  std::ranges::replace(text, '\n', ' ');
  if (trim_) text = Trim(text, StringEx::WHITE_SPACE);
  const Verdict verdict = Check(text);
  if (verdict != TB_OK) return Refuse(verdict);

  // An unchanged text gives back the original, with any marks or cut-off part that the box didn't
  // show. From "Ann\b" the box shows "Ann": left alone it returns "Ann\b", while "Bob" typed
  // instead returns "Bob\b". Without endMark_ the marks at the end are removed in both cases.
  std::string result = text == defaultText_ ? originalText_ : text + END_MARK;
  while (!endMark_ && result.ends_with(END_MARK)) result.pop_back();
  End(result);
}

// The first test that fails decides the message, so the order matters. The word check skips a text
// that equals the original without its marks, which lets an existing name pass it again.
MainPanel::Verdict MainPanel::Check(const std::string& text) const {
  const bool isNew = text != StringUtil::Replace(originalText_, "\b", "");
  if (Config::CHECK_NGWORD_PANEL && isNew && NuvraPlugin::CheckNgWord(text)) return TB_NG_WORD;
  // Looks for the two characters side by side; one of them alone passes this test.
  if (text.find(FORBIDDEN_SEQUENCE) != text.npos) return TB_NG_SYMBOL2;
  // Marks go first, then white space, so a text of spaces between marks also counts as empty.
  if (Trim(Trim(text, u"\b"), StringEx::WHITE_SPACE).empty()) return TB_NG_EMPTY;
  if (ToUtf16(text).find_first_of(prohibition_) != std::u16string::npos) return TB_NG_SYMBOL;
  // A backslash would be shown as a yen sign.
  if (text.find('\\') != text.npos || !Font().CanShow(text)) return TB_NG_LETTER;
  if (!IsTooLong(text)) return TB_OK;
  // In a debug build a number may exceed its limit; that is logged and accepted.
  if (!Config::DEBUG || inputMode_ != NUMBER) return TB_NG_OVER;
  Log::Println("文字数を超えましたが無視します　※デバッグ版");
  return TB_OK;
}

// A limit of 3 allows three characters of any width. A limit of 10 means ten half-width or five
// full-width characters in Japanese, and elsewhere the width worked out in Init.
bool MainPanel::IsTooLong(const std::string& text) const {
  if (maxLength_ <= SHORT_LIMIT) return StringEx::Length(text) > maxLength_;
  return Language::Japanese() ? GetStringLength(text) > maxLength_ : GetStringWidth(text) > maxWidth_;
}

std::string MainPanel::ExplainRefusal(Verdict verdict) const {
  constexpr const char* notAllowed = "システムの都合上 <0> は使えません";
  switch (verdict) {
    case TB_NG_OVER:
      if (!Language::Japanese()) return Language::LT("内容を短くして下さい");
      // The limit counts half-width units, so 10 is explained as 5 full-width characters. Short
      // limits count characters and are named as they are.
      if (inputMode_ == KANA && maxLength_ > SHORT_LIMIT)
        return Language::LT("全角<0>文字以内にして下さい", maxLength_ / 2);
      return Language::LT("<0>文字以内にして下さい", maxLength_);
    case TB_NG_SYMBOL:
      return Language::LT(notAllowed, StringUtil::Join(" ", prohibition_));
    case TB_NG_SYMBOL2:
      return Language::LT(notAllowed, FORBIDDEN_SEQUENCE);
    case TB_NG_EMPTY:
      return Language::LT("<0>を入力して下さい", std::string(StringUtil::Trim(Language::LT(itemName_))));
    case TB_NG_LETTER:
      return Language::LT("利用できない文字があります");
    case TB_OK:
    // Shares the general message after the switch.
    case TB_NG_WORD:
      break;
  }
  return Language::LT("入力された言葉（単語）はご使用になれません。");
}

// Ends nothing: the labels stay blank and the callback stays set while the user is asked again.
void MainPanel::Refuse(Verdict verdict) {
  Dialog dialog(Dialog::DIALOG_WARNING, "ﾒｯｾｰｼﾞ");
  dialog.SetText(ExplainRefusal(verdict));
  // A dialog that is a screen answers frames later, and keeps the panel alive until then.
  dialog.Show([this, alive = weak_from_this().lock()](int /*button*/) { AskAgain(); });
}

void MainPanel::AskAgain() {
  // The blocking Show does that in its loop.
  if (!blocking_) Start();
}

void MainPanel::End(Result result) {
  // Stored before end_ is set, as the blocking Show returns result_ once it sees end_.
  result_ = std::move(result);
  end_ = true;
  // Before the callback, which may change the labels or the form.
  const auto showLabels = [this] {
    for (int key = 0; const auto& label : bkSoftLabels_) bkCanvas_->SetSoftLabel(key++, label);
  };
  Host::Get().RunOnUiThread(showLabels, true);
  // Taken out of the member before it is called, so it runs once, and a callback that opens this
  // panel again can set a new one.
  if (const OnFinishMethod onFinish = std::exchange(onFinishMethod_, nullptr)) onFinish(result_);
}

}  // namespace nfw::panel
