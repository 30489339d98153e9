/*
 * Checks what a boot makes of the saves and resources it finds, among them damaged, lost and
 * malformed ones. Most tests use one Play for each start of the program: an earlier one prepares
 * or spoils the stored files, and a later one boots and looks at the result. A boot can also be
 * repeated within one run by making frmBoot_ the current form again. The last tests deal with
 * frames that throw and with a server that can't be reached.
 */
#include "base/Text.h"
#include "engine/gui/Dialogs.h"
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "engine/system/Files.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/service/HostSettings.h"
#include "game/data/SaveFile.h"
#include "game/model/company/Player.h"
#include "game/online/TamperedService.h"
#include "game/screens/AppData.h"
#include "game/screens/BootForm.h"
#include "game/screens/ProbeForm.h"
#include "game/store/support/SpForm.h"
#include "robot/GameTest.h"

namespace {

// Looks the pointer up at each call, so the tests see the system save that is current after a
// boot, not one they held on to from before.
Property& SystemSave() { return *AppData::GetInstance()->sysSave_; }

TEST_F(GameTest, TheBootCountsStartsAndNeverLowersTheVersion) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    EXPECT_TRUE(AppData::GetInstance()->frmBoot_->isFirstBoot_);
    EXPECT_EQ(RecordStore::OpenRecordStore(AppData::RS_SYSTEM).GetNumRecords(), AppData::RSSYS_END);
    EXPECT_EQ(SystemSave().ints[AppData::SYSSAVEI_VER], AppData::APPLI_VERSION);
    EXPECT_EQ(SystemSave().ints[AppData::SYSSAVEI_BOOT_COUNT], 1);
    // A number above APPLI_VERSION, as a newer program would leave it. The next boot must keep 999
    // and not write its own version over it.
    SystemSave().ints[AppData::SYSSAVEI_VER] = 999;
    AppData::GetInstance()->SaveSystem();
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    EXPECT_FALSE(AppData::GetInstance()->frmBoot_->isFirstBoot_);
    EXPECT_EQ(SystemSave().ints[AppData::SYSSAVEI_VER], 999);

    // As after a change of the language
    FormManager::GetInstance()->ChangeCurrentForm(AppData::GetInstance()->frmBoot_);
    robot.GoToTitle();
    // The first run counted 1 and the second 2; booting again inside the second run counts as a
    // start too.
    EXPECT_EQ(SystemSave().ints[AppData::SYSSAVEI_BOOT_COUNT], 3);
  });
}

TEST_F(GameTest, TheBootReplacesADamagedSystemSave) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    // A mark to recognise the contents by: if the next boot still finds 1, it took them from a
    // copy and didn't begin with a fresh save.
    SystemSave().ints[AppData::SYSSAVEI_CURRENCY] = 1;
    AppData::GetInstance()->SaveSystem();
    // Damages one record alone and leaves the other copies as they are.
    RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SYSSAVE, Bytes{0, 0, 0, 5, 1});
  });
  Play([](Robot& robot) {
    robot.ExpectFailure("");
    robot.GoToTitle();
    EXPECT_EQ(SystemSave().ints[AppData::SYSSAVEI_CURRENCY], 1);
    // Loading again must succeed, which shows that the boot also put a readable save back into
    // storage.
    EXPECT_TRUE(AppData::GetInstance()->LoadSystem());
  });
}

TEST_F(GameTest, TheGameSaveOutlivesEveryCopyOfTheSystemSave) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().money_ = 4321;
    robot.Save();
    const Bytes junk{0, 0, 0, 5, 1};
    // Here the other places are spoiled as well, so that no copy of the system save can help; the
    // game save stays whole.
    SaveFile::System().Write(junk);
    RecordStore::WriteRecord(AppData::RS_SYSTEM, AppData::RSSYS_SYSSAVE_BACKUP, junk);
  });
  Play([](Robot& robot) {
    robot.ExpectFailure("");
    engine::Dialogs::AnswerNext(0);  // the notice of the loss
    robot.GoToTitle();
    // A copy would have brought the 1 of the first run along and counted on to 2. Exactly 1 means
    // that the system save was made anew.
    EXPECT_EQ(SystemSave().ints[AppData::SYSSAVEI_BOOT_COUNT], 1) << "a copy was taken";
    // The new system save must know of the surviving game again. Its date is set, and the name of
    // the company is filled in from the game save.
    EXPECT_NE(SystemSave().ints[AppData::SYSSAVEI_SAVE1_DATE], -1);
    ASSERT_TRUE(AppData::GetInstance()->LoadGameOrCopy());
    EXPECT_EQ(robot.Company().GetMoney(), 4321);
    EXPECT_EQ(SystemSave().strs[AppData::SYSSAVES_SAVE1_NAME], robot.Company().companyName_);
  });
}

TEST_F(GameTest, AFirstSaveIsFoundWhenTheProgramDiedBeforeNotingIt) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().money_ = 4321;
    // Taken before the first game save and written back after it. This leaves what a crash between
    // the two writes would leave: a game in storage that the system save doesn't mention.
    const Bytes withoutNote = SaveFile::System().Read();
    robot.Save();
    SaveFile::System().Write(withoutNote);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), 4321);
  });
}

TEST_F(GameTest, AFailedLoadEndsTheProgramAndKeepsTheSaves) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    // The resource now points to a name that can't be loaded. The copy in memory has to go as
    // well, or the repeated boot could use it and wouldn't fail.
    RecordStore::RegistResource(AppData::RSRES_COM, "lost");
    AppData::GetInstance()->resCom_ = nullptr;
    FormManager::GetInstance()->ChangeCurrentForm(AppData::GetInstance()->frmBoot_);

    robot.ExpectFailure("");
    robot.ExpectQuit();
    engine::Dialogs::AnswerNext(0);
    robot.WaitUntil([&] { return robot.HasQuit(); });
    EXPECT_EQ(AppData::GetInstance()->frmBoot_->state_, BootForm::STATE_ERROR);
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    // The first run counted 1 and the second 2 before its resource was lost. The boot that failed
    // left no mark in storage, so this one is 3.
    EXPECT_EQ(SystemSave().ints[AppData::SYSSAVEI_BOOT_COUNT], 3);
    for (const SaveFile* file : {&SaveFile::System(), &SaveFile::Game()}) {
      EXPECT_FALSE(file->Read().empty());
      // All copies of both files must hold the same bytes, so the failed load changed none of them
      // on its own.
      EXPECT_TRUE(file->Read(SaveFile::MIRROR) == file->Read() && file->Read(SaveFile::PREFERENCE) == file->Read());
    }
  });
}

TEST_F(GameTest, AFailedLoadTellsWhatHelps) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    RecordStore::RegistResource(AppData::RSRES_CHIP, "lost");
    FormManager::GetInstance()->ChangeCurrentForm(AppData::GetInstance()->frmBoot_);
    robot.ExpectFailure("");
    // The text asks the player to run ./run again. The test ends with the message on the screen,
    // so it needs neither an answer nor a quit.
    robot.WaitUntil([&] { return robot.Shows("./run をもう一度どうぞ。"); });
  });
}

TEST_F(GameTest, MalformedNewsDoNotStopTheBoot) {
  Play([](Robot& robot) {
    const auto service = TamperedService::Install();
    // The answer is prepared before the boot, which asks for the news on its way to the title. The
    // single request counted below shows that a malformed answer isn't asked for again.
    service->answers["getCommonNews.php"] = "OK\na#b";
    robot.ExpectFailure("");
    robot.GoToTitle();
    EXPECT_EQ(service->requests["getCommonNews.php"], 1);
  });
}

TEST_F(GameTest, AFailedFrameIsRecordedAtTheEndOfTheErrorLog) {
  Play([](Robot& robot) {
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    AppData::GetInstance()->save_ = New<Property>();
    // Fills the log to 8190 characters, two short of the limit of 8192 checked below. In UTF-8
    // each of them takes three bytes, so a limit counted in bytes would give another length.
    SystemSave().strs[AppData::SYSSAVES_ERROR] = ToUtf8(std::u32string(8190, U'あ'));
    probe->onUpdate = [] { throw IOException("on purpose"); };

    robot.ExpectFailure("on purpose");
    robot.ExpectQuit();
    engine::Dialogs::AnswerNext(0);
    robot.WaitUntil([&] { return robot.HasQuit(); });
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    const std::string& log = SystemSave().strs[AppData::SYSSAVES_ERROR];
    EXPECT_EQ(ToUtf32(log).size(), 8192);
    // The new entry is longer than two characters, so old ones are dropped from the front. The cut
    // must fall between characters; inside the three bytes of one, the log wouldn't start with a
    // whole character.
    EXPECT_TRUE(log.starts_with("あ"));
    // The newest entry survives uncut and names the screen that failed, as told by its
    // GetTypeName.
    EXPECT_TRUE(log.ends_with("ver: 251\n" + IOException("on purpose").ToString() + ":ProbeForm\n"));
  });
}

TEST_F(GameTest, AfterAFailedFrameTheKeyOfTheSupportOpensItsScreen) {
  Play([](Robot& robot) {
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);
    // Held from before the failure and not let go, so the key is still down when the failed frame
    // is handled. The two steps let the game take notice of it first.
    engine::VirtualInput::HoldKey(engine::key::KeypadDivide, true);
    robot.Step(2);
    probe->onUpdate = [] { throw IOException("on purpose"); };
    robot.ExpectFailure("on purpose");
    engine::Dialogs::AnswerNext(0);
    robot.WaitFor<SpForm>();
  });
}

TEST_F(GameTest, WithoutItsServerTheStartTellsHowToPlayOn) {
  // Must be written before Play, since the program reads its service from this file when it
  // starts. Nothing is expected to answer at this address.
  engine::Files::Replace(folder_ / HostSettings::FILE_NAME, BytesOf("service = http://127.0.0.1:1"));
  Play([](Robot& robot) {
    constexpr int retry = 0, cancel = 1;
    robot.ExpectFailure("");
    // Both answers are queued in advance: the first question is answered with a retry, which fails
    // too, and the second with cancel. After that the screen must say that the server of hosts.txt
    // can't be reached.
    for (const int answer : {retry, cancel}) engine::Dialogs::AnswerNext(answer);
    robot.WaitUntil([&] { return robot.Shows("hosts.txtのサーバーに接続できません。"); });
  });
}

}  // namespace
