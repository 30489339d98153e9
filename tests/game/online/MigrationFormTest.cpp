/*
 * Drives the transfer of saves from one device to another through its form, with answers of the
 * service that a test can swap. The code and the saves have to outlive a single game, so the tests
 * split the work over successive runs of Play that share one data folder. Small helpers put known
 * amounts into the saves, choose the form's rows and hand the code on. The tests then check what
 * is stored after a full transfer, after damaged downloads and after single orders to the service.
 */
#include <filesystem>
#include <fstream>

#include "engine/gui/Dialogs.h"
#include "framework/io/streams/StreamUtil.h"
#include "game/data/SaveFile.h"
#include "game/model/company/Player.h"
#include "game/online/TamperedService.h"
#include "game/online/pages/MigrationForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/support/MyMigration.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

// Opens the form when it isn't on top yet, so a loop can call this again whether or not the form
// stayed open. The row is merged into the select key's value, which has to match the touch area of
// that row.
void ChooseTransferRow(Robot& robot, int row) {
  if (!RefCast<MigrationForm>(robot.Top())) robot.Open(MigrationForm::CreateMigration());
  robot.Tap(GameView::ID_DLGSEL, MigrationForm::KEY_VALUE_MIGRATION_SELECT | row);
}

/// Answers with the data code.
std::string SendSaves(Robot& robot) {
  // The code can be read once the migration counts as started, hence the wait before it is taken
  // from the migration's own save.
  ChooseTransferRow(robot, MigrationForm::ROW_SEND);
  robot.Tap("はい");
  robot.WaitUntil(Migration::IsMigrationStarted);
  robot.Step(3);
  return MyMigration::GetInstance()->migSave_.strs[Migration::MIGSAVES_MIGRATION_CODE];
}

void ReceiveSaves(Robot& robot, const std::string& code) {
  // The text is prepared before the row is tapped, because choosing the row is what asks for it.
  robot.WillType(code);
  ChooseTransferRow(robot, MigrationForm::ROW_RECEIVE);
}

void SaveWithMoney(Robot& robot, std::int64_t money) {
  // Adds the difference, so the balance ends at the given sum: with 1000 in hand, 4321 adds 3321.
  // The high score gets the same number, which lets a test tell the game save and the system save
  // apart by their origin.
  robot.Company().AddMoney(money - robot.Company().GetMoney());
  AppData::GetInstance()->SetHighScore(money);
  robot.Save();
}

TEST_F(GameTest, ReceivedSavesReplaceTheOwnOnesAndTheGameStartsAgain) {
  const std::string note = folder_ / "code";
  Play([&](Robot& robot) {
    robot.Start();
    SaveWithMoney(robot, 4321);
    std::ofstream(note) << SendSaves(robot);

    // From here on this is the other device, with a game of its own.
    MyMigration::GetInstance()->Init();
    SaveWithMoney(robot, 99);
  });
  Play([&](Robot& robot) {
    robot.GoToTitle();
    std::string code;
    std::ifstream(note) >> code;
    const auto service = TamperedService::Install();
    // The confirmation gets lost, and the system save is written while it is under way.
    robot.ExpectFailure("");
    // Serves as a hook, since it returns false either way and so never cuts the connection. The
    // request is already counted when it runs, so 2 means the second one, and an answer set here
    // is used for that same request.
    service->breaks = [&](const std::string& script) {
      if (script != "migration.php" || service->requests[script] != 2) return false;
      service->answers[script] = "NG\n6\nclosed today";
      // Without protection this would put the high score of 99 over the one just received.
      AppData::GetInstance()->SaveSystem();
      return false;
    };
    ReceiveSaves(robot, code);
    engine::Dialogs::AnswerNext(0, "");  // the notice of the restart
    robot.WaitUntil(MigrationForm::GetMigrationReboot);
    EXPECT_EQ(service->requests["migration.php"], 2);
    robot.Continue();
    // Both saves must come from the sender: 99 in either place would mean that this device's own
    // one survived.
    EXPECT_EQ(robot.Company().GetMoney(), 4321);
    EXPECT_EQ(AppData::GetInstance()->GetHighScore(), 4321);
  });
}

TEST_F(GameTest, ABrokenDownloadWritesAndConfirmsNothing) {
  Play([](Robot& robot) {
    robot.Start();
    SaveWithMoney(robot, 99);
  });
  Play([&](Robot& robot) {
    robot.GoToTitle();
    robot.ExpectFailure("");
    const auto service = TamperedService::Install();
    const Bytes game = SaveFile::Game().Read(), blank = SaveFile::System().Blank().ToByteArray();
    const auto pack = [](std::initializer_list<Bytes> blocks) {
      ByteArrayOutputStream out;
      for (const Bytes& block : blocks) StreamUtil::Write(out, block, true);
      return std::string(out.Data().begin(), out.Data().end());
    };
    const std::string whole = pack({blank, game});

    // In turn: nothing at all, no game block, an empty game block, junk for the system save, a
    // system save in the game's place, and a sound pack that lacks its last byte.
    for (const std::string& body : {std::string(), pack({blank}), pack({blank, Bytes()}), pack({Bytes(9, 7), game}),
                                    pack({blank, blank}), whole.substr(0, whole.size() - 1)}) {
      service->answers["migration.php"] = "OK\n" + body;
      service->requests.clear();
      ReceiveSaves(robot, "ABCDEFGHJKLM");
      robot.WaitFor(SubForm::TYPE_DIALOG);
      robot.WaitUntil([&] { return robot.Shows("エラーが発生しました"); });
      robot.Settle();
      // A single request is the download itself; a second one would be the confirmation.
      EXPECT_EQ(service->requests["migration.php"], 1);
    }

    // Sound saves that can't be written: a file stands in the place of the data folder.
    const std::string data = folder_.Path(), aside = data + ".aside";
    std::filesystem::rename(data, aside);
    std::ofstream(data) << "in the way";
    service->answers["migration.php"] = "OK\n" + whole;
    ReceiveSaves(robot, "ABCDEFGHJKLM");
    robot.WaitUntil([&] { return robot.Shows("エラーが発生しました"); });
    // The file has to go before the folder can take its name back, and the folder must be in place
    // before the saves are read below.
    std::filesystem::remove(data);
    std::filesystem::rename(aside, data);
    robot.Settle();

    // With no prepared answers left, the request reaches the transport behind the double, which
    // rejects the code itself.
    service->answers.clear();
    ReceiveSaves(robot, "WRONG");
    robot.WaitUntil([&] { return robot.Shows("ｺｰﾄﾞが正しくありません"); });
    EXPECT_EQ(SaveFile::Game().Read(), game);
    EXPECT_EQ(SaveFile::System().Parse(SaveFile::System().Read()).lngs[AppData::SYSSAVEL_HIGHSCORE], 99);
  });
}

TEST_F(GameTest, ASingleTransferOrderStoresItsAnswerAndCloses) {
  Play([](Robot& robot) {
    robot.Start();
    robot.ExpectFailure("");
    const std::string code = SendSaves(robot);
    const auto service = TamperedService::Install();
    // Runs one order in a form of its own and tells whether a dialog is left behind. The steps
    // before the wait give the pushed form time to appear, as the wait ends once no MigrationForm
    // is on top.
    const auto run = [&](int order) {
      AppData::Push(MigrationForm::CreateMigrationThread(order, code));
      robot.Step(2);
      robot.WaitUntil([&] { return !RefCast<MigrationForm>(robot.Top()); });
      return robot.TopType() == SubForm::TYPE_DIALOG;
    };
    service->answers["migration.php"] = "NG\n6\nclosed today";
    EXPECT_FALSE(run(MigrationForm::THMODE_MIG_STATE)) << "a failed poll is silent";
    EXPECT_TRUE(run(MigrationForm::THMODE_MIG_CANCEL));
    // The failed cancelling left its dialog open, and the transfer must still count as started.
    robot.Leave();
    EXPECT_TRUE(Migration::IsMigrationStarted());

    // Now the orders get real answers: asking for the state leaves the transfer open, and
    // cancelling ends it.
    service->answers.clear();
    run(MigrationForm::THMODE_MIG_STATE);
    EXPECT_TRUE(Migration::IsMigrationStarted());
    run(MigrationForm::THMODE_MIG_CANCEL);
    EXPECT_FALSE(Migration::IsMigrationStarted());
  });
}

}  // namespace
