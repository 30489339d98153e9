/*
 * Connects the offering screen with the transfer. While a transfer is started, Update takes over
 * the soft key, polls the state at intervals and tells the screen to skip its own work, and Draw
 * shows the code. Cancelling and polling both go through Order, which pushes a MigrationForm for
 * the request. The button's methods work without a transfer and open the form that begins one.
 */
#include <utility>

#include "framework/app/services/Nuvralib.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "framework/runtime/JSystem.h"
#include "framework/service/NuvraBase.h"
#include "game/online/pages/MigrationForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/IconButton.h"
#include "game/store/support/Migration.h"
#include "game/subforms/SubForm.h"

// What the screen that offers the transfer calls in each frame.

namespace {

constexpr int TRANSFER_BUTTON_VALUE = 20180622;
constexpr int TRANSFER_POLL_MILLIS = 10'000;

}  // namespace

bool Migration::IsMigrationReboot() { return MigrationForm::GetMigrationReboot(); }

bool Migration::Update(FormBase& form) {
  // Takes the question out of dialog_, so its answer is acted on once.
  const Ref<SubForm> question = std::exchange(dialog_, nullptr);
  if (question && question->GetResult() == AppData::YES) Order(MigrationForm::THMODE_MIG_CANCEL);
  if (!IsMigrationStarted()) return true;

  const auto& labels = AppData::softLabels_;
  form.SetSoftLabel(labels[AppData::SOFT_NONE], labels.at(static_cast<std::size_t>(CANCEL_SOFT_KEY)));
  if (AppData::IsPushSoftLabel(CANCEL_SOFT_KEY)) {
    AskToCancel();
    // True although a transfer is pending: the frame in which the key was pressed is neither
    // polled nor withheld from the screen.
    return true;
  }
  PollState(form);
  return false;
}

void Migration::AskToCancel() {
  constexpr int no = 1;
  // A forced transfer is cancelled at once, without the question.
  if (migSave_.ints[MIGSAVEI_FORCE_MIGRATION] == 1) return Order(MigrationForm::THMODE_MIG_CANCEL);
  dialog_ = SubForm::MakeDialog(Language::LT("データ移行を中止します"), Language::LT("はい\tいいえ"), no);
  AppData::Push(dialog_);
}

void Migration::PollState(const FormBase& form) {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  // The first call only starts the clock. If that is at 5000 ms, the first request goes out after
  // 15000, not at it.
  if (migrationCheckTime_ == 0) migrationCheckTime_ = now;
  const bool isOnTop = FormManager::GetInstance()->GetTopForm().get() == &form;
  // Another form on top holds back the request but not the clock, so a poll that came due
  // meanwhile follows as soon as the screen is on top again.
  if (!isOnTop || now - migrationCheckTime_ <= TRANSFER_POLL_MILLIS) return;
  migrationCheckTime_ = now;
  Order(MigrationForm::THMODE_MIG_STATE);
}

void Migration::Order(int mode) {
  const std::string code = migSave_.strs[MIGSAVES_MIGRATION_CODE];
  FormManager::GetInstance()->Push(MigrationForm::CreateMigrationThread(mode, code));
}

bool Migration::Draw(Graphics& g) {
  if (!IsMigrationStarted()) return true;
  const GameView& view = *GameView::GetInstance();
  // Centres a block 160 high and starts 120 below its top: a view 240 high gives 40 + 120 = 160.
  const int centre = view.GetGameWidth() / 2, top = (view.GetGameHeight() - 160) / 2 + 120;
  g.SetColor(255, 255, 255);
  MigrationForm::FillArcRect(g, centre - 105, top, 210, 80, 3);
  g.SetColor(0, 60, 120);
  // Inset by 2 on each side, which leaves the white shape visible as a border.
  MigrationForm::FillArcRect(g, centre - 103, top + 2, 206, 76, 2);

  const bool isComplete = migSave_.ints[MIGSAVEI_MIGRATION_STATE] == NuvraBase::MIGRATION_COMPLETE;
  const std::string code = migSave_.strs[MIGSAVES_MIGRATION_CODE];
  const char* const text =
      isComplete ? "データの移行が完了しました。\nこちらのアプリは削除して下さい。\nﾃﾞｰﾀｺｰﾄﾞ『<0>』"
                 : "移行先の端末を起動して、\nﾃﾞｰﾀｺｰﾄﾞを入力してください。\n\nﾃﾞｰﾀｺｰﾄﾞ『<co=255,255,0><0></co>』";
  TextLayout::Draw(g, MyFormBase::LT(text, code), centre - 100, top + 5, 200, 70, Graphics::WHITE, 6,
                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  return false;
}

void Migration::DrawButton(Graphics& g, int x, int y, int /*scale*/) {
  if (Nuvralib::resource) IconButton::Draw(g, *Nuvralib::ButtonMigration(), x, y, TRANSFER_BUTTON_VALUE);
}

bool Migration::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id != GameView::ID_DLGSEL || e.component->value != TRANSFER_BUTTON_VALUE) return true;
  // Opens on release only; the other events of the button are consumed without effect.
  if (e.type == TouchEvent::TYPE_UP) FormManager::GetInstance()->Push(MigrationForm::CreateMigration());
  return false;
}
