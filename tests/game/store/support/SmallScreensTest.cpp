/*
 * Plays the small screens around the store: the keyboard, the restore of purchases, the transfer
 * to another device and the account link. Server answers are set in TamperedService, which also
 * counts the requests per script, so the tests can tell that nothing was asked too early or
 * needlessly.
 */
#include "engine/gui/Dialogs.h"
#include "engine/system/Preferences.h"
#include "framework/service/NuvraAccount.h"
#include "framework/service/NuvraBase.h"
#include "game/online/TamperedService.h"
#include "game/online/pages/MigrationForm.h"
#include "game/play/TitleForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/support/KeyboardForm.h"
#include "game/store/support/MyMigration.h"
#include "game/store/support/NuvraAccountConnect.h"
#include "game/store/support/RestoreForm.h"
#include "game/store/support/SpForm.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/TransferServer.h"

using SmallStoreScreens = GameTest;

TEST_F(SmallStoreScreens, TheKeyboardTellsConfirmingFromGoingBack) {
  Play([](Robot& robot) {
    robot.Start();
    // A confirmed text comes back with \b at its end. Confirming an empty text gives the old one
    // without that mark but still counts as a change; the other button gives the old one and no
    // change.
    const struct {
      int button;
      const char *typed, *result;
      bool isChange;
    } CASES[] = {{0, "New", "New\b", true}, {0, "", "Old", true}, {1, "New", "Old", false}};
    for (const auto& [button, typed, result, isChange] : CASES) {
      const Ref<KeyboardForm> keyboard = KeyboardForm::MakeKeyboardForm(7, "Name", "Old", 8);
      // The answer is queued before the form is pushed, because the form opens the device's input
      // by itself.
      engine::Dialogs::AnswerNext(button, typed);
      AppData::Push(keyboard);
      robot.WaitUntil([&] { return keyboard->resultText_ && !keyboard->IsAlive(); });
      EXPECT_EQ(keyboard->resultText_, result);
      EXPECT_EQ(keyboard->isChange_, isChange);
    }
  });
}

TEST_F(SmallStoreScreens, ARestoreShowsItsMessageAboveTheNextScreen) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<RestoreForm> restore = New<RestoreForm>(New<SpForm>());
    AppData::Push(restore);
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.WaitUntil([&] { return robot.Shows("課金情報の復元が完了しました。"); });
    // The result is already set while the message is still open; the form itself goes away only
    // after it.
    EXPECT_EQ(restore->GetResult(), 1);
    robot.Settle();
    EXPECT_TRUE(RefCast<SpForm>(robot.Top()));
    EXPECT_FALSE(restore->IsAlive());
  });
}

TEST_F(SmallStoreScreens, APendingTransferIsPolledAndCanBeCancelled) {
  Play([](Robot& robot) {
    SetTransferServer();
    robot.GoToTitle();
    const Ref<TamperedService> service = TamperedService::Install();
    SecureProperty& transfer = MyMigration::GetInstance()->migSave_;
    const auto begin = [&] {
      // Sets the state as if a transfer had been started earlier. The answer is set back to 0 each
      // time, because a cancelled round leaves -1 behind.
      transfer.ints[Migration::MIGSAVEI_MIGRATION_STATE] = NuvraBase::MIGRATION_START;
      transfer.strs[Migration::MIGSAVES_MIGRATION_CODE] = "123456789012";
      service->answers["migration.php"] = "OK\n0";
      robot.Step(5);
    };
    const auto awaitEnd = [&] {
      robot.SettleUntil([&] { return !Migration::IsMigrationStarted() && RefCast<TitleForm>(robot.Top()); }, 100);
    };

    begin();
    // With the 5 steps of begin, nothing has been asked after 185 steps, and exactly one request
    // is out after 285.
    robot.Step(20 * 9);
    EXPECT_EQ(service->requests["migration.php"], 0);
    robot.Step(20 * 5);
    EXPECT_EQ(service->requests["migration.php"], 1);

    service->answers["migration.php"] = "OK\n-1";
    robot.Back();
    robot.Tap("はい");
    awaitEnd();

    begin();
    // With this flag the back key cancels at once; the round before needed a はい (yes).
    transfer.ints[Migration::MIGSAVEI_FORCE_MIGRATION] = 1;
    service->answers["migration.php"] = "OK\n-1";
    robot.Back();
    awaitEnd();
    // One poll in the first round and two more requests by the end of the two cancelled rounds.
    EXPECT_EQ(service->requests["migration.php"], 3);

    robot.Tap(GameView::ID_DLGSEL, 20180622);
    robot.WaitFor<MigrationForm>();
  });
}

TEST_F(SmallStoreScreens, TheAccountServerIsAskedOnlyForALinkedDevice) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    const Ref<TamperedService> service = TamperedService::Install();
    const std::string script = "nuvragame_migration.php";
    const NuvraAccountConnect& account = *NuvraAccountConnect::GetInstance();
    service->answers[script] = "OK\n7,code,1700000000";
    // Without a linked account the call fails before a request is sent, although the answer
    // prepared above would be good.
    EXPECT_FALSE(account.SendNuvraAccountMigData("123"));
    EXPECT_EQ(service->requests[script], 0);

    engine::Preferences::SetString(NuvraAccount::PREF_USROBJID, "someone");
    EXPECT_TRUE(account.SendNuvraAccountMigData("123"));
    EXPECT_EQ(account.GetNuvraAccountMigData(), (Array<std::string>{"7", "code", "1700000000"}));
    robot.ExpectFailure("");
    // An empty body, a lone error number, two fields instead of three and a refusal: none of them
    // may pass as account data.
    for (const char* answer : {"OK\n", "OK\n-99", "OK\n7,code", "NG\n5\nrefused"}) {
      service->answers[script] = answer;
      EXPECT_FALSE(account.GetNuvraAccountMigData()) << answer;
    }
  });
}
