/*
 * Shows a message with one or more buttons and hands the chosen result to its opener. The
 * constructor picks the buttons first and then sizes the window from their number and the
 * message's lines. Keys, and calls to Decide or Back, lead to End, which only records the result;
 * the next Update pops the form, and Finish then calls onFinish_. The result is kept both in the
 * form and in a static shared by all dialogs, so GetResult works without a reference to the form.
 */
#include "framework/forms/stock/DialogForm.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringUtil.h"

DialogForm::DialogForm(int type, std::string title, std::string message, const std::optional<std::string>& cmds,
                       bool cmdsVertical)
    : LibraryFormBase(FORMID_DIALOG),
      cmdsVertical_(cmdsVertical),
      title_(std::move(title)),
      message_(std::move(message)) {
  constexpr int columnButtonWidth = 192, fontHeight = 12;
  // Clears the answer of an earlier dialog, so that GetResult cannot mistake it for this one's.
  dialogResult_ = RESULT_UNDECIDED;
  // Must come first: the button width and the window height below depend on how many buttons there
  // are.
  ChooseButtons(type, cmds);
  buttonWidth_ = cmdsVertical ? columnButtonWidth : stock::GetRowButtonWidth(DEFAULT_WINDOW_W, buttonTexts_.Length());

  const int lineSpace = GetUsualLineSpace();
  int height = GetButtonAreaHeight() + CountLines() * (lineSpace + fontHeight);
  if (IApplication::Exists()) {
    const Rect screen = stock::GetScreen();
    // Leaves a margin of 20 in landscape and 60 otherwise: on a screen of 240 x 320 the window is
    // at most 260 high, however long the message.
    height = std::min(height, screen.Height - (screen.Width > screen.Height ? 20 : 60));
  }
  ResizeWindow(DEFAULT_WINDOW_W, height, lineSpace);
}

void DialogForm::Start(int type, std::string title, std::string message, const std::optional<std::string>& cmds) {
  FormManagerBase* const manager = IApplication::GetCurrentApp().GetFormManager();
  if (!manager) throw InvalidOperationException("there is no screen for dialogs");
  manager->Push(New<DialogForm>(type, std::move(title), std::move(message), cmds));
}

bool DialogForm::IsEnd() {
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  return !top || top->GetId() != FORMID_DIALOG;
}

// Layout

void DialogForm::ChooseButtons(int type, const std::optional<std::string>& cmds) {
  // Fills two parallel arrays: Decide looks up in buttonResults_ the position highlighted in
  // buttonTexts_, so both must keep the same order.
  if (type == Dialog::DIALOG_YESNO || type == Dialog::DIALOG_YESNOCANCEL) {
    buttonTexts_ = {Language::LT("はい"), Language::LT("いいえ")};
    buttonResults_ = {Dialog::BUTTON_YES, Dialog::BUTTON_NO};
  } else {
    buttonTexts_ = {Language::LT("了解")};
    buttonResults_ = {Dialog::BUTTON_OK};
  }
  if (type == Dialog::DIALOG_YESNOCANCEL) {
    buttonTexts_.push_back(Language::LT("中止"));
    buttonResults_.push_back(Dialog::BUTTON_CANCEL);
  }
  if (!cmds) return;

  buttonTexts_ = StringUtil::Split(*cmds, ",");
  for (std::string& label : buttonTexts_) label = std::string(StringUtil::Trim(label));
  // A known type keeps its results under the new labels: "Buy, Leave" with DIALOG_YESNO still
  // gives BUTTON_YES and BUTTON_NO. `cmds` must then not name more buttons than the type has
  // results.
  if (type >= Dialog::DIALOG_INFO && type <= Dialog::DIALOG_YESNOCANCEL) return;
  buttonResults_.resize(buttonTexts_.size());
  // With any other type, "A,B,C" gives the results 0, 1 and 2.
  std::iota(buttonResults_.begin(), buttonResults_.end(), 0);
}

// With the title bar and the margins: all of the window but the message.
int DialogForm::GetButtonAreaHeight() const {
  return stock::TITLE_H + 16 + stock::BUTTON_H * (cmdsVertical_ ? buttonTexts_.Length() : 1);
}

int DialogForm::CountLines() const {
  // Counts only explicit breaks, not lines that the layout wraps by itself; an empty message
  // counts as one line.
  return 1 + static_cast<int>(std::ranges::count(Replace(message_, "<br>", "\n"), '\n'));
}

// Long messages are set tighter: up to 4 lines get a space of 6, 6 lines get 4, and 24 or more get
// 1.
int DialogForm::GetUsualLineSpace() const { return std::clamp(24 / CountLines(), 1, 6); }

void DialogForm::ResizeWindow(int windowW, int windowH, int lineSpace) {
  windowWidth_ = windowW;
  windowHeight_ = windowH;
  textLay_ = TextLayout(true, true);
  textLay_.SetSize(windowW - 16, windowH - GetButtonAreaHeight());
  textLay_.SetLineSpace(lineSpace == -1 ? GetUsualLineSpace() : lineSpace);
  textLay_.SetColor(stock::TEXT_COLOR);
  ShowMessage(message_);
}

void DialogForm::ShowMessage(const std::string& message) {
  textLay_.SetText(message);
  textLay_.Flush();
}

// Life

bool DialogForm::Init() {
  LibraryFormBase::Init();
  select_ = 0;
  SetSoftLabel("", SOFTLABEL_BACK);
  return true;
}

bool DialogForm::Update() {
  LibraryFormBase::Update();
  // The form closes here and not in End, so Decide and Back can be called outside Update.
  if (end_) return Pop();
  if (const int count = buttonTexts_.Length(); count > 1) {
    select_ = cmdsVertical_ ? Steer(select_, count, Canvas::KEY_UP, Canvas::KEY_DOWN)
                            : Steer(select_, count, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
  }
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    // Ends the update, so a back press in the same frame cannot replace the chosen result.
    Decide();
    return true;
  }
  if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM && canvas_->CheckKeyPulse(Canvas::KEY_0)) CountTowardsWipe();
  if (IsPushSoftLabel(SOFTLABEL_BACK)) Back();
  return true;
}

void DialogForm::End(int result) {
  dialogResult_ = result_ = result;
  end_ = true;
}

// The way out of a broken save on a PC, which has no settings page that clears an app's data.
void DialogForm::CountTowardsWipe() {
  // Presses 1 to 4 show nothing, the 5th announces 5 more, the 9th announces 1, and the 10th
  // wipes. Further presses do nothing, because the count goes on rising and matches neither
  // branch.
  constexpr int pressesToWarn = 5, pressesToWipe = 10;
  ++removeCount_;
  if (removeCount_ == pressesToWipe) {
    ShowMessage("セーブデータを削除しました");
    RecordStore::OpenRecordStore(0).RemoveAllRecord();
  } else if (removeCount_ >= pressesToWarn && removeCount_ < pressesToWipe) {
    ShowMessage(LT("セーブデータ削除まで<br>あと <0>回", pressesToWipe - removeCount_));
  }
}

bool DialogForm::Finish() {
  LibraryFormBase::Finish();
  textLay_.Dispose();
  // Called after the form's own clean-up, and at most once, since the exchange empties the member
  // first. A dialog that is removed unanswered passes RESULT_UNDECIDED.
  if (const auto onFinish = std::exchange(onFinish_, nullptr)) onFinish(result_);
  return true;
}

// Drawing

void DialogForm::Draw(Graphics& g) {
  LibraryFormBase::Draw(g);
  // Between the answer and the closing, neither the window nor its touch areas are put up.
  if (end_) return;
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect screen = stock::GetScreen(g);
  if (bgDraw_) stock::Darken(g, screen, 192);

  const float centerX = screen.Width * 0.5f;
  const float x = centerX - windowWidth_ / 2, y = screen.Height * 0.5f - windowHeight_ / 2;
  stock::DrawWindow(g, x, y, windowWidth_, windowHeight_);
  stock::DrawTitle(g, title_, centerX, y);
  textLay_.Draw(g, x + 8, y + 31);

  const float lastButtonY = y + windowHeight_ - 20;
  const int count = buttonTexts_.Length();
  if (cmdsVertical_ && count > 1) {
    // Works upwards from the last button: with three buttons the column starts two button heights
    // above it.
    DrawButtonColumn(g, x + (windowWidth_ - buttonWidth_) / 2, lastButtonY - stock::BUTTON_H * (count - 1));
  } else {
    stock::DrawButtonRow(g, buttonTexts_, select_, x, windowWidth_, lastButtonY, buttonWidth_, ID_DLGCMD);
  }
}

void DialogForm::DrawButtonColumn(Graphics& g, float x, float y) const {
  constexpr int reach = 12;  // of the touch areas beyond both ends of the column
  const int last = buttonTexts_.Length() - 1;
  for (int index = 0; index <= last; ++index, y += stock::BUTTON_H) {
    stock::DrawButton(g, buttonTexts_[index], x, y, buttonWidth_, index == select_);
    // Neighbouring areas meet without gap or overlap; only the first grows upwards and the last
    // downwards, by 12 each, which makes the outer buttons easier to hit.
    const int above = index == 0 ? reach : 0, below = index == last ? reach : 0;
    AddTouch(ID_DLGCMD, ToInt(x), ToInt(y) - 2 - above, buttonWidth_, stock::BUTTON_H + above + below,
             VALUE_SELECT + index);
  }
}
