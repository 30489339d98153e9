/*
 * Moves the system and game saves between devices by means of a data code. Sending uploads both
 * and records the code the service returns; receiving downloads them by code, checks and installs
 * them, confirms and restarts. Each order goes through ThreadStart, which sets the worker's
 * fields, and Run, which does the service calls on the worker. Once th_ is clear, Update calls
 * FinishOrder, which handles dialogs, records and files. A form made with an order skips the
 * choice and closes when that order is done.
 */
#include "game/online/pages/MigrationForm.h"

#include "framework/app/dialogs/Dialog.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/service/client/Attempt.h"
#include "game/data/SaveFile.h"
#include "game/screens/BootForm.h"
#include "game/screens/Counter.h"
#include "game/store/service/InputPanel.h"
#include "game/store/service/NuvraService.h"
#include "game/store/service/NuvraText.h"
#include "game/store/support/MyMigration.h"
#include "game/store/support/SupportPackage.h"
#include "game/subforms/Screen.h"

// What travels is the system save and then the game save, each with an int32 length in front.

namespace {

constexpr int DATA_CODE_LENGTH = 12;
constexpr int TRANSFER_PANEL_WIDTH = 223, TRANSFER_PANEL_HEIGHT = 249;
constexpr int TRANSFER_INK = AppData::Rgb(30, 30, 30);

constexpr const char* TRANSFER_INSTRUCTIONS =
    "① 現在プレイしている端末で\n「ゲームデータを送る」を選び、\n表示されるデータコードをメモします。\n\n"
    "② 移行先の端末でアプリを起動し\n「ゲームデータを受け取る」を選び、\nパスワードを入力してダウンロードします。\n\n"
    "<co=255,64,0>データコードの有効期限は1週間です\n移行元の端末ではプレイ出来なくなります\n"
    "<0>から<1>へのデータ移行は出来ません</co>";

SecureProperty& TransferRecord() { return MyMigration::GetInstance()->migSave_; }

// Unpack relies on this order. Saves of 100 and 300 bytes make 4 + 100 + 4 + 300 = 408 bytes.
Bytes PackSavesForTransfer() {
  ByteArrayOutputStream out;
  StreamUtil::Write(out, SaveFile::System().Read(), true);
  StreamUtil::Write(out, SaveFile::Game().Read(), true);
  return std::move(out).ToByteArray();
}

/// Empty when no copy is whole.
Bytes ReadPresentSave(const SaveFile& file) {
  const std::vector<SaveFile::Copy> copies = file.WholeCopies();
  return copies.empty() ? Bytes() : copies.front().data;
}

}  // namespace

Ref<MigrationForm> MigrationForm::CreateMigrationThread(int thMode, std::string code) {
  const Ref<MigrationForm> form = CreateMigration();
  // The order is merely noted here and starts in Init, when the form is in use.
  form->thExeOrderMode_ = thMode;
  form->code_ = std::move(code);
  return form;
}

bool MigrationForm::IsMigrationStart() { return Migration::IsMigrationStarted(); }

bool MigrationForm::Init() {
  MyFormBase::Init();
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
  // The code is passed by value, so ThreadStart can move it back into code_ without losing it.
  if (thExeOrderMode_ != NO_ORDER) ThreadStart(thExeOrderMode_, code_);
  return true;
}

bool MigrationForm::Update() {
  MyFormBase::Update();
  // Taking the dialog out of dialog_ makes its answer count once; otherwise a yes would start the
  // transfer again on the next update.
  if (const Ref<SubForm> question = std::exchange(dialog_, nullptr);
      question && question->GetResult() == AppData::YES) {
    // No code is passed, because the service hands one out for a new transfer.
    ThreadStart(THMODE_MIG_START, {});
  }
  CountUp(frame_);
  // While th_ is set the worker owns its fields. Busy without th_ means that its outcome is
  // waiting for FinishOrder.
  if (th_) return true;
  if (IsBusy()) {
    FinishOrder();
  } else if (Active()) {
    Choose();
  }
  return true;
}

int MigrationForm::GetTouchValue(int type, int index) {
  if (GameView::TypeOf(type) == KEY_VALUE_MIGRATION_SELECT) return migrationSelect_;
  return MyFormBase::GetTouchValue(GameView::TypeOf(type), index);
}

void MigrationForm::SetTouchValue(int type, int value) {
  if (GameView::TypeOf(type) != KEY_VALUE_MIGRATION_SELECT) {
    return MyFormBase::SetTouchValue(GameView::TypeOf(type), value);
  }
  migrationSelect_ = value;
}

// The choice

void MigrationForm::Choose() {
  if (canvas_->CheckKeyRepeat(Canvas::KEY_UP) || canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
    // There are just two rows, so up and down do the same.
    migrationSelect_ = migrationSelect_ == ROW_SEND ? ROW_RECEIVE : ROW_SEND;
  }
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    // Receiving goes straight to the code panel. Sending asks first, and Update picks up that
    // answer.
    if (migrationSelect_ == ROW_RECEIVE) return AskForCode();
    Push(LT("ゲームデータの移行を始めます"), "はい\tいいえ");
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop();
  }
}

void MigrationForm::AskForCode() {
  New<InputPanel>(NuvraText::LT("ﾃﾞｰﾀｺｰﾄﾞを入力して下さい"), "", DATA_CODE_LENGTH, InputPanel::ALPHA,
                  NuvraText::LT("ﾃﾞｰﾀｺｰﾄﾞ"))
      ->Show(*canvas_, [this, self = shared_from_this()](const InputPanel::Result& code) {
        if (code) ThreadStart(THMODE_MIG_READ, *code);
      });
}

// The worker

void MigrationForm::ThreadStart(int thMode, std::string code) {
  // The back label goes while an order runs and FinishOrder restores it. The fields below must be
  // set before the request starts, since Run reads them.
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  thMode_ = thMode;
  code_ = std::move(code);
  StartRequest(shared_from_this(), [this] { Run(); });
}

void MigrationForm::Run() {
  NuvraService& client = *NuvraService::GetInstance();
  switch (thMode_) {
    case THMODE_MIG_START:
      // If packing fails, nothing is uploaded and code_ stays empty as Update passed it, which
      // FinishSending treats as a failure.
      if (Bytes body; service::Attempt("saves to send", [&] { body = PackSavesForTransfer(); })) {
        code_ = client.ConnectMigrationStart(body).value_or("");
      }
      break;
    case THMODE_MIG_READ:
      received_ = Unpack(client.ConnectMigrationRead(code_).value_or(Bytes()));
      break;
    case THMODE_MIG_CONFIRM:
      client.ConnectMigrationComplete(code_);
      break;
    case THMODE_MIG_CANCEL:
      transferState_ = client.ConnectMigrationCancel(code_);
      break;
    case THMODE_MIG_STATE:
      transferState_ = client.ConnectMigrationState(code_);
      break;
  }
}

// The result is set last, after both blocks have been tried, so a failure on the way leaves it
// empty and no file has been touched.
std::optional<MigrationForm::Saves> MigrationForm::Unpack(const Bytes& download) {
  std::optional<Saves> saves;
  service::Attempt("received saves", [&] {
    ByteArrayInputStream in{std::span(download)};
    Array<Bytes> blocks;
    while (in.Available() > 0) blocks.push_back(StreamUtil::Read(in, true).value_or(Bytes()));
    // What Parse returns is not used: the call is there so that a system save it rejects by
    // throwing ends the attempt.
    SaveFile::System().Parse(blocks[0]);
    if (SupportPackage::ReadGameSave(blocks[1])) saves = {std::move(blocks[0]), std::move(blocks[1])};
  });
  return saves;
}

// Its results

void MigrationForm::FinishOrder() {
  const bool succeeded = TakeOutcome();
  // Must come before the handling below: FinishDownload may start the confirmation, and
  // ThreadStart then clears the label again.
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
  if (thMode_ == THMODE_MIG_CONFIRM) return Restart();  // the saves are here, whether or not the service knows

  if (thMode_ == THMODE_MIG_START) {
    FinishSending(succeeded);
  } else if (!succeeded) {
    // A failed state query gives no message and leaves the recorded state as it was.
    if (thMode_ != THMODE_MIG_STATE) Push(ExplainFailure());
  } else if (thMode_ == THMODE_MIG_READ) {
    FinishDownload();
  } else if (thMode_ == THMODE_MIG_CANCEL || thMode_ == THMODE_MIG_STATE) {
    StoreTransferState();
  }
  // A form with a single order closes here. After a good download the confirmation is already
  // running, so the form is busy and stays.
  if (thExeOrderMode_ != NO_ORDER && !IsBusy() && CheckUsable()) Pop();
}

void MigrationForm::FinishSending(bool succeeded) {
  SecureProperty& record = TransferRecord();
  // A request that went through without bringing a code is a failure too, since the other device
  // could not ask for the saves.
  if (!succeeded || code_.empty()) {
    record.ints[Migration::MIGSAVEI_FORCE_MIGRATION] = 0;
    Push(ExplainFailure());
    return;
  }
  // State and code are both set before the save, so that they are written together.
  record.ints[Migration::MIGSAVEI_MIGRATION_STATE] = NuvraBase::MIGRATION_START;
  record.strs[Migration::MIGSAVES_MIGRATION_CODE] = code_;
  apdat_->SaveSystem();
  Pop();
}

void MigrationForm::FinishDownload() {
  // Empties received_ along with reading it, so the saves are installed at most once and their
  // memory is freed afterwards.
  const std::optional<Saves> saves = std::exchange(received_, std::nullopt);
  if (!saves || !Install(*saves)) {
    Push(LT(GENERAL_ERROR));
    return;
  }
  // Before the next request, which may write the system save: that must be the received one, with its service record.
  apdat_->LoadSystem();
  NuvraService::GetInstance()->Reboot();
  // Cleared after the load, so a value that the load brings in can't replace it.
  TransferRecord().ints[Migration::MIGSAVEI_FORCE_MIGRATION] = 0;
  ThreadStart(THMODE_MIG_CONFIRM, code_);
}

bool MigrationForm::Install(const Saves& saves) {
  const SaveFile &system = SaveFile::System(), &game = SaveFile::Game();
  // The present saves are read before the first write, because the writes replace them.
  const Saves old{ReadPresentSave(system), ReadPresentSave(game)};
  // One attempt covers both writes. If the second fails, the new system save is already in place,
  // which is why both are put back and not just the game save.
  const bool isWritten = service::Attempt("installing saves", [&] {
    system.Write(saves.system);
    game.Write(saves.game);
  });
  if (isWritten) return true;
  // Separate attempts, so that a failure with the system save does not keep the game save from
  // being restored.
  service::Attempt("restoring the system save", [&] { system.Write(old.system); });
  service::Attempt("restoring the game save", [&] { game.Write(old.game); });
  return false;
}

void MigrationForm::Restart() {
  Dialog notice(Dialog::DIALOG_INFO, LT("完了"));
  notice.SetText(LT("データの移行が完了しました。\nアプリを再起動します"));
  notice.Show();
  apdat_->PlayBgm(-1);
  // The flag is static and outlives this form, and it is set before the change to the boot form so
  // that GetMigrationReboot already answers true there.
  migrationReboot_ = true;
  formMan_->ChangeCurrentForm(apdat_->frmBoot_, false);
}

void MigrationForm::StoreTransferState() {
  auto& ints = TransferRecord().ints;
  // An unchanged state is not written again.
  if (ints[Migration::MIGSAVEI_MIGRATION_STATE] == transferState_) return;
  ints[Migration::MIGSAVEI_MIGRATION_STATE] = transferState_;
  // The force flag survives just while the transfer is still in its started state.
  if (transferState_ != NuvraBase::MIGRATION_START) ints[Migration::MIGSAVEI_FORCE_MIGRATION] = 0;
  apdat_->SaveSystem();
}

// Drawing

void MigrationForm::FillArcRect(Graphics& g, int x, int y, int w, int h, int r) { g.FillRoundRect(x, y, w, h, r); }

void MigrationForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  // While busy it shows a loading line, and otherwise the choice. An idle form with a single order
  // draws nothing more.
  if (!Active()) return;
  const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
  if (IsBusy()) {
    const AbsoluteOriginGuard wholeView(g, 0, 0);
    const FontGuard font(g, 10);
    // The number of dots grows every 20 counts and starts over after three: count 65 gives 3 dots,
    // count 80 none.
    g.DrawString(NuvraText::LT("読込中") + std::string(draw_ / 20 % 4, '.'), width - 48, height - 8,
                 Graphics::ANCHOR_BOTTOM, AppData::Rgb(32, 32, 32));
  } else if (thExeOrderMode_ == NO_ORDER) {
    const AbsoluteOriginGuard panel(g, (width - TRANSFER_PANEL_WIDTH) / 2, (height - TRANSFER_PANEL_HEIGHT) / 2);
    DrawPanel(g);
    // Sending, at 202, stands above receiving, at 223, although it is drawn second.
    DrawRow(g, ROW_RECEIVE, 223);
    DrawRow(g, ROW_SEND, 202);
  }
}

void MigrationForm::DrawPanel(Graphics& g) const {
  Lib::FillBox3(g, 0, 0, TRANSFER_PANEL_WIDTH, TRANSFER_PANEL_HEIGHT, AppData::Rgb(205, 205, 205),
                AppData::Rgb(133, 133, 133), AppData::Rgb(255, 255, 255));
  g.FillRect(2, 2, 219, 17, AppData::Rgb(255, 235, 190));
  g.DrawString2(LT("<co=60,100,200>◆ ゲームデータの移行方法 ◆</co>"), 111, 5, Graphics::ANCHOR_CENTER);

  // Fills the two placeholders of the last instruction, which names the platforms between which
  // saves can't be moved.
  const std::string platforms =
      Config::APPLI_TYPE == Config::APPLITYPE_IPHONE ? "iOS\t" + LT("異なるプラットフォーム") : "Android\tiOS";
  const LocalizeSettingGuard fullSize(false);
  const FontGuard small(g, 8);
  TextLayout::Draw(g, LT(TRANSFER_INSTRUCTIONS, platforms), 5, 25, 213, 167, TRANSFER_INK, 4,
                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void MigrationForm::DrawRow(Graphics& g, int row, int y) const {
  const bool isSelected = row == migrationSelect_;
  if (isSelected) g.FillRect(14, y - 6, 194, 18, AppData::Rgb(255, 153, 0));
  g.SetColor(TRANSFER_INK);
  // Without the library's pictures the row keeps its text and touch area and can still be chosen.
  if (Nuvralib::resource) Nuvralib::DataTransfer()->Draw(g, 15, y - 5, row, Seb::ALL_LAYERS);
  g.DrawString(LT(row == ROW_SEND ? "ゲームデータを送る" : "ゲームデータを受け取る"), 57, y - 3);
  // KEY_VALUE_MIGRATION_SELECT leaves the lower 16 bits free, and the row goes there.
  GameView::AddTouch(g, GameView::ID_DLGSEL, 0, y - 7, TRANSFER_PANEL_WIDTH, 20, KEY_VALUE_MIGRATION_SELECT | row);
  if (!isSelected || !Nuvralib::resource) return;

  Seb& cursor = *Nuvralib::ScreenCursor();
  const MatrixGuard quarter(g, Matrix::Scale(0.25f, 0.25f));
  // Each picture of the cursor lasts ten counts of frame_.
  cursor.Draw(g, 5, y, Seb::GetFlipFrame(frame_ / 10 % cursor.GetMaxFrame(), true), Nuvralib::SCREEN_CURSOR_FINGER);
}
