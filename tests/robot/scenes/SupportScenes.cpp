/*
 * Reaches the support form, the sending of a save, restored purchases, the keyboard screen and a
 * pending transfer at the title. The support scenes build on each other: a failed save opens the
 * form, a tap raises the question, and a yes starts the sending. SlowSupport stands between the
 * game and its service to keep that sending on screen until the exit releases it.
 */
#include "engine/gui/Dialogs.h"
#include "framework/runtime/JThread.h"
#include "framework/service/LocalTransport.h"
#include "framework/service/NuvraBase.h"
#include "game/play/TitleForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/support/KeyboardForm.h"
#include "game/store/support/MyMigration.h"
#include "game/store/support/RestoreForm.h"
#include "game/store/support/SpForm.h"
#include "game/subforms/SubForm.h"
#include "robot/Scene.h"
#include "robot/TransferServer.h"

namespace {

void OpenSupportAtTitle(Robot& robot) {
  robot.GoToTitle();
  robot.Step(30);  // until the camera rests
  robot.Open(New<SpForm>());
}

void LeaveSupportForTitle(Robot& robot) {
  robot.Back();
  robot.WaitFor<TitleForm>();
}

// The game is saved first, so that there is a save to send. The form is then given an IOException
// as if writing had failed.
void OpenSupportWithSave(Robot& robot) {
  robot.Save();
  robot.Open(New<SpForm>(std::make_exception_ptr(IOException("disk full"))));
}

void AskToSendSave(Robot& robot) {
  OpenSupportWithSave(robot);
  robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT);
  robot.WaitFor(SubForm::TYPE_DIALOG);
}

void RefuseToSendSave(Robot& robot) {
  robot.Tap("いいえ");
  robot.Leave();
}

/// Holds back the answers of the game's own service.
class SlowSupport : public LocalTransport {
 public:
  // Blocks the calling thread while holds is true, then passes the request on unchanged, so the
  // sender gets the real answer, only later.
  Reply Handle(std::string_view method, const std::string& url, const Bytes& body) override {
    while (holds) JThread::Sleep(10);
    return real->Handle(method, url, body);
  }

  // Atomic because the robot clears it while a request may be waiting on it in another thread, and
  // static so that the exit can reach it without the service object.
  static inline std::atomic<bool> holds = true;
  Ref<LocalTransport> real;
};

void SendSaveSlowly(Robot& robot) {
  AskToSendSave(robot);
  const Ref<SlowSupport> service = New<SlowSupport>();
  // Install hands back the transport that was in place. It must be stored before the tap on はい,
  // because that tap starts the request which Handle forwards to it.
  service->real = LocalTransport::Install(service);
  robot.Tap("はい");
}

void FinishSendingSave(Robot& robot) {
  // The answer is planned before the request is let go, since the dialog may follow as soon as the
  // reply arrives.
  engine::Dialogs::AnswerNext(0);
  SlowSupport::holds = false;
  robot.WaitUntil([&] { return !RefCast<SpForm>(robot.Top()); });
}

void RestorePurchases(Robot& robot) {
  AppData::Push(New<RestoreForm>(nullptr));
  robot.WaitFor(SubForm::TYPE_DIALOG);
}

void OpenKeyboardScreen(Robot& robot) {
  // The typed text is planned before the form is pushed, so that it is ready when the keyboard
  // asks.
  robot.WillType("Robo");
  AppData::Push(KeyboardForm::MakeKeyboardForm(0, "Name", "", 8));
}

// Writes the migration state and a twelve-digit code straight into the stored record, with the
// transfer server already set. The state is a template argument, so one function serves both the
// pending and the complete scene.
template <int STATE>
void ShowTransferAtTitle(Robot& robot) {
  robot.GoToTitle();
  SetTransferServer();
  SecureProperty& transfer = MyMigration::GetInstance()->migSave_;
  transfer.ints[Migration::MIGSAVEI_MIGRATION_STATE] = STATE;
  transfer.strs[Migration::MIGSAVES_MIGRATION_CODE] = "123456789012";
}

// Back raises a question, and answering no leads to the title again.
void KeepTransferPending(Robot& robot) {
  robot.Back();
  robot.Tap("いいえ");
  robot.WaitFor<TitleForm>();
}

}  // namespace

static const Scenes SUPPORT_SCENES{
    {"support", nullptr, OpenSupportAtTitle, LeaveSupportForTitle},
    {"support-with-save", Companies::New, OpenSupportWithSave},
    {"support-question", Companies::New, AskToSendSave, RefuseToSendSave},
    {"support-sending", Companies::New, SendSaveSlowly, FinishSendingSave},
    {"restore-purchases", Companies::New, RestorePurchases},
    {"keyboard-screen", Companies::New, OpenKeyboardScreen},
    {"title-transfer-pending", nullptr, ShowTransferAtTitle<NuvraBase::MIGRATION_START>, KeepTransferPending},
    {"title-transfer-complete", nullptr, ShowTransferAtTitle<NuvraBase::MIGRATION_COMPLETE>, KeepTransferPending},
};
