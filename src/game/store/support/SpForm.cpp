/*
 * Sends saves to support and brings them back, driven by a menu. Update is the hub: it does
 * nothing while the worker runs, then takes the answer to a question, and otherwise acts on state_
 * by finishing a send, finishing a reception or serving the menu. Questions leave their follow-up
 * in onYes_, and a refusal leads back to the menu. A reception passes through EndReceiving,
 * InstallReceived and Install, and each may ask the player something before a save is overwritten.
 */
#include "game/store/support/SpForm.h"

#include <algorithm>
#include <utility>

#include "engine/system/Files.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/io/storage/ScratchPad.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/service/ConnectionException.h"
#include "framework/service/Http.h"
#include "framework/service/LocalTransport.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/FailureText.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/service/InputPanel.h"
#include "game/store/service/NuvraText.h"
#include "game/subforms/SubForm.h"

namespace {

/// In bytes; 0 when it can't be found out.
int StoredSizeOf(int kind) {
  if (kind == SupportPackage::KIND_SCRATCH_PADS) return ScratchPad::GetSPSize(0) + ScratchPad::GetSPSize(1);
  if (kind == SupportPackage::KIND_ALL_RECORDS && SupportPackage::UsesScratchPads()) return ScratchPad::GetSPSize(0);
  int total = 0;
  const bool isKnown = service::Attempt("support: size", [&] {
    const RecordStore store = RecordStore::OpenRecordStore(AppData::RS_SYSTEM);
    for (int record = 0, count = store.GetNumRecords(); record < count; ++record) {
      // A negative kind counts each record, another kind only the record of its slot. The max
      // keeps a negative size from reducing the sum: 1200, -1 and 300 make 1500.
      if (kind < 0 || record == SupportPackage::RecordOfSlot(kind)) total += std::max(store.GetRecordSize(record), 0);
    }
  });
  // Drops a partial sum, so a failure halfway doesn't pass for a small save.
  return isKnown ? total : 0;
}

}  // namespace

SpForm::SpForm(const std::exception_ptr& failure) : MyFormBase(FORMID_SUPPORT) {
  // Without a failure text_ stays empty, and ListEntries then leaves out the entry that shows the
  // error.
  if (failure) text_ = service::DescribeFailedRequest() + service::DescribeFailure(failure);
}

bool SpForm::Init() {
  MyFormBase::Init();
  ChangeState(STATE_MAIN);
  ListEntries();
  date_ = JCalendar().GetString("[YYYY].[MM].[DD]_[HH].[mm].[ss]");
  return true;
}

void SpForm::ListEntries() {
  constexpr int slot = 0, all = SupportPackage::KIND_ALL_RECORDS, pads = SupportPackage::KIND_SCRATCH_PADS;
  const Property system = SystemSave();
  // Entry 0 is a disabled placeholder for the save. It is replaced below when the system save has
  // a date for it; -1 stands for none.
  commands_ = {{.id = slot, .label = LT("セーブデータがありません"), .enabled = false},
               {all, LT("全てのﾃﾞｰﾀを送信"), StoredSizeOf(all)}};
  if (system.ints[AppData::SYSSAVEI_SAVE1_DATE] != -1) {
    commands_[0] = {slot, "", StoredSizeOf(slot), true, system.strs[AppData::SYSSAVES_SAVE1_NAME]};
  }
  if (SupportPackage::UsesScratchPads()) commands_.push_back({pads, LT("まるごと送信"), StoredSizeOf(pads)});
  if (text_) commands_.push_back({ENTRY_SHOW_ERROR, LT("エラー内容を表示する")});
  commands_.push_back({ENTRY_RECEIVE, NuvraText::LT("お問合せコードを入力")});
}

void SpForm::ChangeState(int state) {
  state_ = state;
  // The back key is labelled only in the main state, the one in which UpdateMenu reads it.
  SetSoftLabel(AppData::SOFT_NONE, state == STATE_MAIN ? AppData::SOFT_MODORU : AppData::SOFT_NONE);
}

bool SpForm::Update() {
  MyFormBase::Update();
  CountUp(frame_);
  // Nothing below may run before the worker has ended, as the End methods read its results.
  if (running_) return true;
  // The game's own question is read here, while the platform's dialog writes answer_ directly.
  // From here on both are treated alike.
  if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) answer_ = question->GetResult() == AppData::YES;
  // The answer is cleared as it is taken, and so is onYes_ before it is called. The follow-up can
  // therefore ask the next question without having its own onYes_ wiped.
  if (const std::optional<bool> yes = std::exchange(answer_, std::nullopt)) {
    *yes ? std::exchange(onYes_, nullptr)() : ChangeState(STATE_MAIN);
  } else if (state_ == STATE_SEND) {
    EndSending();
  } else if (state_ == STATE_RECV) {
    EndReceiving();
  } else {
    UpdateMenu();
  }
  return true;
}

// The menu

void SpForm::UpdateMenu() {
  const int count = commands_.Length();
  StepSelection(*canvas_, select_, count, Canvas::KEY_UP, Canvas::KEY_DOWN);
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Choose(commands_[select_]);
  if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
}

void SpForm::Choose(const Entry& entry) {
  if (!entry.enabled) return;
  const auto send = [this] { StartSending(); };
  switch (entry.id) {
    case ENTRY_RECEIVE:
      return Config::DEBUG ? AskForSource() : AskForCode();
    case ENTRY_SHOW_ERROR:
      // text_ is set here, because the entry is listed only then.
      canvas_->ImeOnBlock(*text_, 0, 1);
      return;
    case SupportPackage::KIND_SCRATCH_PADS:
      return ShowDialog(LT("まるごと送信します"), send);
    case SupportPackage::KIND_ALL_RECORDS:
      return ShowDialog(LT("全てのデータを送信します"), send);
    default:
      // Shows the slot counted from 1: id 0 appears as 1.
      return ShowDialog(NuvraText::LT("お問合せデータを送信します\n個人情報は送信されません", entry.id % 10 + 1), send);
  }
}

/// Developers can fetch a save that needs no code.
void SpForm::AskForSource() {
  Dialog question(Dialog::DIALOG_YESNO, "※デバッグ※");
  question.SetText("'save.bin'をダウンロードしますか？");
  question.Show([this, self = shared_from_this()](int button) {
    button == Dialog::BUTTON_YES ? StartReceiving("") : AskForCode();
  });
}

void SpForm::AskForCode() {
  constexpr int codeLength = 12;
  const Ref<InputPanel> panel =
      New<InputPanel>(NuvraText::LT("サポート専用\nお問合せｺｰﾄﾞを入力して下さい"), recvDataId_, codeLength,
                      InputPanel::NUMBER, NuvraText::LT("お問合せｺｰﾄﾞ"));
  panel->Show(*canvas_, [this, self = shared_from_this()](const InputPanel::Result& code) {
    // Going back gives no code, and the menu simply stays.
    if (code) StartReceiving(*code);
  });
}

int SpForm::GetTouchValue(int type, int index) {
  // Shares select_ with the keys, so touch and keys move the same selection.
  return GameView::TypeOf(type) == GameView::VALUE_SELECT ? select_ : MyFormBase::GetTouchValue(type, index);
}

void SpForm::SetTouchValue(int type, int value) {
  if (GameView::TypeOf(type) != GameView::VALUE_SELECT) return MyFormBase::SetTouchValue(type, value);
  select_ = value;
}

// Questions and messages

void SpForm::ShowDialog(const std::string& text, std::function<void()> onYes, int chosen) {
  onYes_ = std::move(onYes);
  // The game's own question is used only when resCom_ is set. The platform's dialog takes its
  // place otherwise and ignores `chosen`.
  if (apdat_->resCom_) {
    Push(text, LT("はい\tいいえ"), chosen);
    return;
  }
  Dialog dialog(Dialog::DIALOG_YESNO, "メッセージ");
  dialog.SetText(text);
  dialog.Show([this, self = shared_from_this()](int button) { answer_ = button == Dialog::BUTTON_YES; });
}

void SpForm::OfferRetry(std::function<void()> retry) {
  ShowDialog(LT("エラーが発生しました\nリトライしますか？"), std::move(retry));
}

void SpForm::Inform(const std::string& title, const std::string& text, std::function<void()> then) {
  Dialog dialog(Dialog::DIALOG_INFO, title);
  dialog.SetText(text);
  // `then` runs only once the dialog is answered; `self` keeps the form alive until that moment,
  // as the callers capture only `this`.
  dialog.Show([self = shared_from_this(), then = std::move(then)](int) { then(); });
}

// When the worker has ended

void SpForm::EndSending() {
  if (!succeed_) return OfferRetry([this] { StartWorker(); });
  if (const Ref<Property> system = apdat_->sysSave_) {
    // Cleared only after a successful send, so a failed one keeps the error texts for the next
    // try.
    system->strs[AppData::SYSSAVES_ERROR] = system->strs[AppData::SYSSAVES_SAVE_ERROR] = "";
  }
  SaveSystem();
  const std::string folder = engine::Files::DataFolder() + "/support";
  std::string text =
      LocalTransport::IsLocal(Config::URL_SP)
          ? LT("お問合せデータを作りました。\n保存場所：\n<0>", folder)
          : LT("送信を完了しました。\nご協力ありがとうございます。\nサポートへのご連絡も\nお願い致します。");
  // A code is mentioned only when there is one, after a local copy as well as after a real send.
  if (!sentCode_.empty()) text += "\n\n" + LT("お問合せコード：<0>\nこのデータを取り戻す時に使います。", sentCode_);
  Inform("完了", text, [this] { Pop(); });
}

void SpForm::EndReceiving() {
  const auto backToMenu = [this] { ChangeState(STATE_MAIN); };
  // Tested before the general failure: missing data gets a plain message and the menu instead of
  // an offer to retry.
  if (!succeed_ && errorCode_ == ERROR_NO_DATA) return Inform("失敗", "該当するデータが存在しません。", backToMenu);
  if (!succeed_) return OfferRetry([this] { StartWorker(); });
  // The request can succeed and still bring no package. Past this check received_ may be
  // dereferenced, which InstallReceived and Install rely on.
  if (!received_) return Inform("失敗", "ファイルが見つかりません。", backToMenu);
  const std::optional<std::string> replacement = DescribeReplacement();
  // Without a description of what would be replaced, no question is asked.
  if (!replacement) return InstallReceived();
  ShowDialog(
      *replacement, [this] { InstallReceived(); }, AppData::NO);
}

void SpForm::InstallReceived() {
  // The system save is a separate choice only for a package of all records where scratch pads
  // aren't used. Otherwise it is installed without it.
  if (received_->kind != SupportPackage::KIND_ALL_RECORDS || SupportPackage::UsesScratchPads()) return Install(false);

  Dialog question(Dialog::DIALOG_YESNOCANCEL, "ﾒｯｾｰｼﾞ");
  question.SetText("システムデータも上書きしますか？");
  question.Show([this, self = shared_from_this()](int button) {
    // Yes and no both install and differ only in the system save. Another answer, such as cancel,
    // installs nothing.
    const bool goesOn = button == Dialog::BUTTON_YES || button == Dialog::BUTTON_NO;
    goesOn ? Install(button == Dialog::BUTTON_YES) : ChangeState(STATE_MAIN);
  });
}

void SpForm::Install(bool withSystemSave) {
  bool restarts = false;
  if (!service::Attempt("support: install", [&] { restarts = Apply(*received_, withSystemSave); })) {
    // The retry repeats the installation with the same choice, without receiving the package
    // again.
    return OfferRetry([this, withSystemSave] { Install(withSystemSave); });
  }
  const std::string text = LT("受信完了しました。<0>", restarts ? LT("\nｱﾌﾟﾘを終了します") : "");
  // Waits for the player to close the message, then ends the app if Apply asked for a restart, or
  // else just this form.
  Inform("完了", text, [this, restarts] { restarts ? app_->Terminate() : static_cast<void>(Pop()); });
}
