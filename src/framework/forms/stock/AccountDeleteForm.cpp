/*
 * Leads the player through confirmation pages, has a worker thread send the deletion request, and
 * then removes the stored records. ChangePage is the one way between pages: it sets the text, the
 * highlight, the locks and the soft labels, and on PAGE_3_DELETE it starts the worker. The worker
 * reports only through the atomic thState_, which Update polls on that page; on the other pages
 * Update handles keys. Draw registers the touch areas anew for the page it shows, and touches come
 * back through OnTouchEvent.
 */
#include "framework/forms/stock/AccountDeleteForm.h"

#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/stock/DialogForm.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/codecs/MD5.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"

namespace {

constexpr const char* ACCOUNT_DELETE_TITLE = "アカウント削除";
// Indexed by the PAGE_ constants, so the order here must match theirs.
constexpr const char* ACCOUNT_DELETE_PAGES[] = {
    "<co=ff0000>アカウントの削除</co>を行います。<br><br>ゲーム内の全データが削除され、<br>"
    "有償アイテムの権利も全て失います。<br>※削除後は<co=ff0000>復旧不可</co>となります<br><br>"
    "アカウントを削除しますか？",
    "四隅の<co=0000ff>ロックを解除</co>してから、<br>中央の<co=ff0000>削除ボタン</co>を押してください。",
    "最終確認です。<br><br>本当に<co=ff0000>アカウントを削除</co>してもよろしいですか？",
    "通信中",
    "アカウントの削除が完了しました。<br>ゲームを終了します。",
};

/// In the window.
constexpr std::pair<int, int> LOCK_PLACES[] = {{16, 100}, {197, 100}, {16, 180}, {197, 180}};

}  // namespace

AccountDeleteForm::AccountDeleteForm(int type, std::string operationMode, std::optional<std::string> other,
                                     int touchDlgCmd, int touchSwitch)
    : LibraryFormBase(FORMID_ACCOUNT_DELETE),
      type_(type),
      buttonTexts_{Language::LT("はい"), Language::LT("いいえ")},
      sendInfoOperationMode_(std::move(operationMode)),
      sendInfoOther_(other.value_or("")),
      touchDlgCmd_(touchDlgCmd),
      touchSwitch_(touchSwitch) {
  // Must come before ChangePage, because it creates the layout that ChangePage fills.
  ResizeWindow(DEFAULT_WINDOW_W, DEFAULT_WINDOW_H, -1);
  ChangePage(PAGE_0_SELECT);
}

void AccountDeleteForm::ResizeWindow(int windowW, int windowH, int /*lineSpace*/) {
  windowWidth_ = windowW;
  windowHeight_ = windowH;
  messageHeight_ = windowH - stock::TITLE_H - stock::BUTTON_H - 20;
  textLay_ = TextLayout(true, true);
  textLay_.SetSize(windowW - 8, messageHeight_);
  textLay_.SetLineSpace(4);
  textLay_.SetColor(stock::TEXT_COLOR);
  // The layout has just been replaced and is empty, so the current page's text has to be set
  // again.
  SetText(ACCOUNT_DELETE_PAGES[page_]);
}

void AccountDeleteForm::SetText(const std::string& message) {
  textLay_.SetText(LT(message));
  textLay_.Flush();
}

// Nothing is stored: the same two ids give the same digits every time.
std::string AccountDeleteForm::MakePassword() {
  constexpr int digits = 16;
  const NuvraBase& client = NuvraBase::GetInstance();
  return MD5::GetValue(StringEx::GetBytes(client.GetFriendId() + ":" + client.GetUserId())).substr(0, digits);
}

// Pages

bool AccountDeleteForm::Init() {
  LibraryFormBase::Init();
  SetSoftLabel("", SOFTLABEL_BACK);
  return true;
}

bool AccountDeleteForm::Finish() {
  textLay_.Dispose();
  return LibraryFormBase::Finish();
}

void AccountDeleteForm::ChangePage(int page) {
  page_ = page;
  // Each page starts on "No", so pressing the select key without having touched anything goes back
  // rather than on.
  select_ = SELECT_NO;
  SetText(ACCOUNT_DELETE_PAGES[page]);
  // Closes the locks on every entry, also when the player comes back from the final question.
  if (page == PAGE_1_FOURCORNERS) lock_.fill(true);
  if (page >= PAGE_3_DELETE) SetSoftLabel("", "");
  // Entering the page is what sends the request, so a retry simply changes to the same page again.
  if (page == PAGE_3_DELETE) StartThread();
  if (page == PAGE_4_EXIT) buttonTexts_ = {Language::LT("了解")};
}

void AccountDeleteForm::GoBack() {
  if (page_ == PAGE_0_SELECT) {
    Pop();
  } else {
    ChangePage(page_ - 1);
  }
}

bool AccountDeleteForm::Update() {
  LibraryFormBase::Update();
  // No key leaves the request: the game would go on with deleted data.
  if (page_ == PAGE_3_DELETE) {
    UpdateRequest();
  } else {
    UpdateKeys();
  }
  return true;
}

// On purpose no key moves the highlight: only a touch says yes.
void AccountDeleteForm::UpdateKeys() {
  if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    if (IsPushSoftLabel(SOFTLABEL_BACK)) GoBack();
  } else if (page_ == PAGE_4_EXIT) {
    // This page is tested before the highlight: select_ is still SELECT_NO here, and GoBack would
    // return to PAGE_3_DELETE and send the request again.
    result_ = RESLUT_DELETE;
    formManager_->RemoveAllForms();
  } else if (select_ == SELECT_YES) {
    ChangePage(page_ + 1);
  } else {
    GoBack();
  }
}

// The request

void AccountDeleteForm::UpdateRequest() {
  // Set only after a failure, and read when this form is updated again with the dialog closed. The
  // exchange clears it, so one answer is handled once. Anything but yes, including the dialog's
  // RESULT_BACK, closes this form and leaves result_ at RESLUT_NONE.
  if (const Ref<DialogForm> retry = std::exchange(dialogForm_, nullptr)) {
    if (retry->result_ == Dialog::BUTTON_YES) return ChangePage(PAGE_3_DELETE);
    Pop();
    return;
  }
  // One read of the atomic, so that all the tests below see the same state even if the worker
  // finishes in between.
  const ThreadState state = thState_;
  if (state != THSTATE_SUCCEED && state != THSTATE_FAILURE) return;
  // Marks the outcome as handled; otherwise a failure would open another dialog at the next
  // update.
  thState_ = THSTATE_NONE;
  if (state == THSTATE_SUCCEED) return ChangePage(PAGE_4_EXIT);
  dialogForm_ = New<DialogForm>(Dialog::DIALOG_YESNO, Language::LT("メッセージ"),
                                Language::LT("エラーが発生しました<br>リトライしますか？"));
  Push(dialogForm_);
}

void AccountDeleteForm::StartThread() {
  // Set before the worker starts, or it could overwrite the outcome of a worker that finishes
  // quickly.
  thState_ = THSTATE_RUN;
  // The captured pointer keeps the form alive until Run returns, even if it has been closed
  // meanwhile. It needs a form that is already owned by a Ref, so the constructor may only go to a
  // page that starts no worker.
  JThread([this, alive = shared_from_this()] { Run(); }).Start();
}

void AccountDeleteForm::Run() {
  // Delete returns nothing and signals failure by throwing. The state is written last, so
  // UpdateRequest sees success only when the records are gone.
  thState_ = service::Attempt("account deletion", [this] { Delete(); }) ? THSTATE_SUCCEED : THSTATE_FAILURE;
}

void AccountDeleteForm::Delete() const {
  NuvraBase& client = NuvraBase::GetInstance();
  // A player without an id has no account, and no request is sent.
  if (!client.ConnectUser(sendInfoOperationMode_, sendInfoOther_) && client.CheckUserId()) {
    throw IOException("the service has not deleted the account");
  }
  // Reached only when the service has agreed or there is no id. After a refusal the exception
  // leaves the records in place, and the player can try again.
  RecordStore::OpenRecordStore(0).RemoveAllRecord();
  if (deleteFunc_) deleteFunc_();
}

// Touches

bool AccountDeleteForm::OnTouchEvent(const TouchEvent& e) {
  const TouchComponent& area = *e.component;
  if (area.id == touchDlgCmd_) OnTouchDlgCmd(e.type, area.value, e);
  if (area.id == touchSwitch_) OnTouchLock(e.type, area.value, e);
  return false;
}

void AccountDeleteForm::OnTouchLock(int type, int v, const TouchEvent& e) {
  // Only the release counts, so that a press and its release together flip a lock once and not
  // twice.
  if (type == TouchEvent::TYPE_UP) Set(v, e.component.get());
}

// For the VALUE_BOOL kind, `index` is the number of a lock and the value is whether it is closed;
// other kinds belong to the base class.
int AccountDeleteForm::GetTouchValue(int type, int index) {
  return TypeOf(type) == VALUE_BOOL ? lock_.at(index) : LibraryFormBase::GetTouchValue(type, index);
}

void AccountDeleteForm::SetTouchValue(int type, int value) {
  if (TypeOf(type) != VALUE_BOOL) return LibraryFormBase::SetTouchValue(type, value);
  // `value` is the number of the lock, not its new state: 2 flips the third lock. A number outside
  // the array throws.
  lock_.at(value) = !lock_.at(value);
}

// Drawing

void AccountDeleteForm::Draw(Graphics& g) {
  LibraryFormBase::Draw(g);
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect screen = stock::GetScreen(g);
  stock::Darken(g, screen, 255);

  // Centres the window: on a screen of 240 x 320 the default 212 x 200 window starts at x = 120 -
  // 106 = 14 and y = 60.
  const float centerX = screen.Width * 0.5f, x = centerX - windowWidth_ / 2, y = (screen.Height - windowHeight_) * 0.5f;
  stock::DrawWindow(g, x, y, windowWidth_, windowHeight_);
  stock::DrawTitle(g, LT(ACCOUNT_DELETE_TITLE), centerX, y);
  textLay_.Draw(g, x + 4, y + 28);

  // This page and the next return early because they have no button row; the locks page places its
  // own button.
  if (page_ == PAGE_1_FOURCORNERS) return DrawLocks(g, x, y);
  if (page_ == PAGE_3_DELETE) return Nuvralib::DrawConnectingAnim(g, false);
  if (page_ == PAGE_0_SELECT) DrawPassword(g, x + 4, y + 4 + messageHeight_);
  // Goes by the default width, so the buttons keep their size when ResizeWindow changes the
  // window.
  const int width = stock::GetRowButtonWidth(DEFAULT_WINDOW_W, buttonTexts_.Length());
  stock::DrawButtonRow(g, buttonTexts_, select_, x, windowWidth_, y + windowHeight_ - 22, width, touchDlgCmd_);
}

void AccountDeleteForm::DrawPassword(Graphics& g, float x, float y) const {
  const std::string line = LT("Password:") + "<co=0000ff>" + MakePassword() + "</co>";
  g.DrawString2(line, x, y, Graphics::ANCHOR_DEFAULT, stock::TEXT_COLOR);
}

void AccountDeleteForm::DrawLocks(Graphics& g, float x, float y) const {
  constexpr int touchSize = 64;
  for (int index = 0; index < LOCKS; ++index) {
    const float lockX = x + LOCK_PLACES[index].first, lockY = y + LOCK_PLACES[index].second;
    if (Nuvralib::resource) {
      const MatrixGuard half(g, Matrix::Scale(0.5f, 0.5f));
      (lock_[index] ? Nuvralib::Linked() : Nuvralib::Unlinked())->Draw(g, lockX, lockY);
    }
    // The area is centred on the lock: the one at (16, 100) takes x from -16 to 48 and y from 68
    // to 132 within the window, so it reaches past the left edge and stays clear of the lower
    // lock's, which starts at 148. It is added even without the images, so the locks still work
    // then.
    AddTouch(touchSwitch_, ToInt(lockX) - touchSize / 2, ToInt(lockY) - touchSize / 2, touchSize, touchSize,
             VALUE_BOOL + index);
  }

  const bool isOpen = std::ranges::count(lock_, true) == 0;
  const int width = stock::GetRowButtonWidth(DEFAULT_WINDOW_W, buttonTexts_.Length());
  const float buttonX = x + (windowWidth_ - width) / 2, buttonY = y + 128;
  stock::DrawButton(g, LT(ACCOUNT_DELETE_TITLE), buttonX, buttonY, width, isOpen);
  // The button is drawn in either state but can be touched only while all locks are open. Closing
  // one again takes the area away at the next drawing.
  if (isOpen) AddTouch(touchDlgCmd_, ToInt(buttonX), ToInt(buttonY) - 12, width, 40, VALUE_SELECT + SELECT_YES);
}
