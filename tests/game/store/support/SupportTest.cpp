/*
 * Plays the support screen, which sends saves to the game's service and fetches them back by a
 * code. An upload ends up as two files in the support folder, the package and a text report, and
 * the tests read, copy or replace these to act as the server. A fetched package is checked first,
 * then the player is asked, and only then are the saves on the device replaced. The same screen
 * must also work after a failure, when parts of the game are gone, and must then keep the old
 * state in memory from being saved over the received one.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/device/DesktopDevice.h"
#include "engine/gui/Dialogs.h"
#include "engine/system/Files.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/runtime/text/URLDecoder.h"
#include "game/data/SaveFile.h"
#include "game/online/TamperedService.h"
#include "game/play/TitleForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/service/NuvraService.h"
#include "game/store/support/SpForm.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

// Names the rows and buttons, reaches into the server's folder and drives the menu. Text and
// dialog answers are queued before the tap that uses them, in the order in which the dialogs
// appear.
class SupportScreen : public GameTest {
 protected:
  // Rows of the menu when there was no failure
  static constexpr int ROW_SAVE = 0, ROW_ALL = 1, ROW_CODE = 2;
  // Buttons of the device's dialogs
  static constexpr int OK = 0, YES = 0, NO = 1, CANCEL = 2;

  std::string PathOf(const std::string& code, const char* ending = ".bin") const {
    return folder_.Path() + "/support/" + code + ending;
  }
  std::string TextOf(const std::string& code) const {
    // Throws if the report is missing, since value() needs a file that could be read.
    const Bytes text = engine::Files::Read(PathOf(code, ".txt")).value();
    return {text.begin(), text.end()};
  }
  /// Of the only upload.
  std::string Code() const { return std::filesystem::directory_iterator(folder_.Path() + "/support")->path().stem(); }
  bool IsOnServer(const std::string& code) const { return std::filesystem::exists(PathOf(code)); }

  // The name marks a save, so that a test can later tell which one it finds.
  static void SaveAs(Robot& robot, const std::string& name) {
    AppData::GetInstance()->save_->strs[AppData::SAVES_NAME] = name;
    robot.Save();
  }
  // Reads the stored save and not the one in memory, so it tells what the next start would load.
  static std::string SavedName() { return SaveFile::Game().Parse(SaveFile::Game().Read()).strs[AppData::SAVES_NAME]; }
  static void ChooseRow(Robot& robot, int row) { robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT | row); }

  static void Send(Robot& robot, int row) {
    const Ref<SpForm> support = New<SpForm>();
    robot.Open(support);
    ChooseRow(robot, row);
    engine::Dialogs::AnswerNext(OK);
    robot.Tap("はい");
    // Sending ends with the support screen closing itself, also after the device's dialog with the
    // code.
    robot.WaitUntil([&] { return !support->IsAlive(); });
  }

  static void Pause(Robot& robot) {
    // Gives the screen a few frames to react, but stops as soon as the game has quit, which some
    // answers bring about.
    for (int frame = 0; frame < 10 && !robot.HasQuit(); ++frame) robot.Step();
  }
  /// `buttons` answer the dialogs that follow.
  static void EnterCode(Robot& robot, const std::string& code, std::initializer_list<int> buttons, int row = ROW_CODE) {
    // The default row holds for a screen opened without a failure. After a failure the code is one
    // row further down, so the caller passes ROW_CODE + 1.
    robot.WillType(code);
    for (const int button : buttons) engine::Dialogs::AnswerNext(button);
    ChooseRow(robot, row);
    Pause(robot);
  }
  /// Of the question whether the received company replaces the present one.
  static void AnswerReplacement(Robot& robot, std::string_view answer) {
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.Tap(answer);
    Pause(robot);
  }
  static void AwaitMenu(Robot& robot) {
    robot.WaitUntil([&] { return robot.Shows("送る内容を選んでください"); });
  }
};

/// Writes down what the device's dialogs say.
struct DialogLog : engine::DesktopDevice {
  int ShowDialog(int kind, const std::string& title, const std::string& text, const std::optional<std::string>& labels,
                 int marked) override {
    // Noted before the call goes on to DesktopDevice, so the queued answers work as usual.
    last = text;
    return DesktopDevice::ShowDialog(kind, title, text, labels, marked);
  }
  // Static, because the device is handed over to engine::Device and the test keeps no pointer to
  // it.
  static inline std::string last;
};

/// Changes what the game's own service answers to the support screen.
class SupportLine : public LocalTransport {
 public:
  static Ref<SupportLine> Install() {
    const Ref<SupportLine> line = New<SupportLine>();
    // The transport that was installed before is kept, as Handle passes requests on to it.
    line->real_ = LocalTransport::Install(line);
    return line;
  }
  Reply Handle(std::string_view method, const std::string& url, const Bytes& body) override {
    if (url.find("save.php") == url.npos) return real_->Handle(method, url, body);
    // The 9 is the length of "&ver=251&". Between that and "&_ts=" lie the fields of interest:
    // "...&ver=251&load=1.bin&size=1&_ts=..." is noted as "load=1.bin&size=1". Both marks must be
    // in the URL.
    const std::size_t fields = url.rfind("&ver=251&") + 9;
    requests.push_back(URLDecoder::Decode(url.substr(fields, url.rfind("&_ts=") - fields)));
    // The request is noted before it is dropped, so a retry shows up as a second equal entry.
    // Clearing dropOnce lets that retry through; status 0 stands for no answer.
    if (!dropOnce.empty() && requests.back().starts_with(dropOnce)) return dropOnce.clear(), Reply{.status = 0};
    Reply reply = real_->Handle(method, url, body);
    // Works on the finished answer, so the server's file stays as it is and only the download is
    // spoiled.
    if (change && url.find(changed) != url.npos) change(reply.body);
    return reply;
  }

  std::vector<std::string> requests;
  std::string dropOnce, changed;
  std::function<void(Bytes&)> change;

 private:
  Ref<LocalTransport> real_;
};

}  // namespace

TEST_F(SupportScreen, ASentSaveCanBeFetchedAgain) {
  setup_.language = "en";
  Play([&](Robot& robot) {
    robot.Start();
    SaveAs(robot, "Sent");
    Property& system = *AppData::GetInstance()->sysSave_;
    system.strs[AppData::SYSSAVES_ERROR] = "trouble";
    // 3,723,000 ms are 1:02:03. The pattern below leaves the last digit open, since the time may
    // run on.
    system.lngs[AppData::SYSSAVEL_PLAY_TIME] = 3'723'000;
    engine::Device::Set(std::make_unique<DialogLog>());
    Send(robot, ROW_SAVE);
    EXPECT_THAT(DialogLog::last, testing::HasSubstr("Your code is " + Code() + "."));
    EXPECT_THAT(TextOf(Code()), testing::MatchesRegex("dev=.*\npkg=.+\nfirst251\nver251,[0-9]+\nerr=trouble\nsaveErr=\n"
                                                      "save1\nplayTime=1:02:0.\nuserId=[0-9]+\nfriendId=[0-9]+\n"
                                                      "companyName=Sent\nfriendName=Robo.?"));
    // The error has been reported and must not be sent a second time.
    EXPECT_EQ(system.strs[AppData::SYSSAVES_ERROR], "");
    for (const char* name : {"Between", "Later"}) SaveAs(robot, name);
  });
  const std::string code = Code();
  Play([&](Robot& robot) {
    robot.GoToTitle();
    robot.Open(New<SpForm>());
    EnterCode(robot, code, {});
    robot.WaitFor(SubForm::TYPE_DIALOG);
    // The question names both companies, the present one and the received one, before anything is
    // replaced.
    EXPECT_TRUE(robot.Shows("Later") && robot.Shows("Sent") && robot.Shows("(2025/01/01 "));
    // The return key takes the marked button, which has to be the harmless one.
    robot.Press("return");
    AwaitMenu(robot);
    EXPECT_EQ(SavedName(), "Later") << "\"No\" is chosen";

    EnterCode(robot, code, {OK});
    AnswerReplacement(robot, "はい");
    robot.WaitFor<TitleForm>();
    // The name kept in the system save has to follow the replaced company as well.
    EXPECT_EQ(AppData::GetInstance()->sysSave_->strs[AppData::SYSSAVES_SAVE1_NAME], "Sent");
    // Fetching a save doesn't use up the code.
    EXPECT_TRUE(IsOnServer(code));
    robot.Continue();
    EXPECT_EQ(AppData::GetInstance()->save_->strs[AppData::SAVES_NAME], "Sent");
  });
}

TEST_F(SupportScreen, TheSystemSaveIsReplacedOnlyOnRequestAndThenLasts) {
  const auto highScore = [] { return AppData::GetInstance()->GetHighScore(); };
  Play([&](Robot& robot) {
    robot.Start();
    AppData::GetInstance()->SetHighScore(11);
    SaveAs(robot, "Sent");
    Send(robot, ROW_ALL);
    const std::string sent = PathOf(Code());
    // The copy gives the upload a second code that is short and known.
    std::filesystem::copy(sent, PathOf("1"));
    AppData::GetInstance()->SetHighScore(22);
    SaveAs(robot, "Later");
  });
  Play([&](Robot& robot) {
    robot.GoToTitle();
    robot.Open(New<SpForm>());
    // The device asks about the system save after the company's replacement was accepted.
    // Cancelling there still calls off both.
    EnterCode(robot, "1", {CANCEL});
    AnswerReplacement(robot, "はい");
    AwaitMenu(robot);
    EXPECT_EQ(SavedName(), "Later");

    // NO takes the company alone, so the high score stays at 22.
    EnterCode(robot, "1", {NO, OK});
    AnswerReplacement(robot, "はい");
    robot.WaitFor<TitleForm>();
    EXPECT_EQ(SavedName(), "Sent");
    EXPECT_EQ(highScore(), 22);

    robot.Open(New<SpForm>());
    robot.ExpectQuit();
    // YES takes the system save too. The game then quits instead of going to the title, and the
    // next run reads the score of 11 that was sent.
    EnterCode(robot, "1", {YES, OK});
    AnswerReplacement(robot, "はい");
    robot.WaitUntil([&] { return robot.HasQuit(); });
  });
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(highScore(), 11);
  });
}

TEST_F(SupportScreen, AfterAFailureTheBrokenCompanyIsNotSavedOverTheReceivedOne) {
  Play([&](Robot& robot) {
    robot.Start();
    SaveAs(robot, "Sent");
    engine::Files::Replace(PathOf("1"), SaveFile::Game().Read());  // without a package around it
    SaveAs(robot, "Broken");
    FormManager::GetInstance()->RemoveAllForms();
    robot.Open(New<SpForm>(std::make_exception_ptr(IOException("disk full"))));
    robot.ExpectQuit();
    EnterCode(robot, "1", {OK}, ROW_CODE + 1);
    AnswerReplacement(robot, "はい");
    robot.WaitUntil([&] { return robot.HasQuit(); });
    // The broken company is still in memory, so a late save like this one must not reach the disk
    // any more.
    NuvraService::GetInstance()->SaveAll();
    EXPECT_EQ(SavedName(), "Sent");
  });
}

TEST_F(SupportScreen, SendsWithoutPicturesAndWithoutTheSystemSave) {
  Play([&](Robot& robot) {
    robot.GoToTitle();
    robot.ExpectFailure("NullReference");
    // Read before the system save in memory is set to null, to prove at the end that the stored
    // one wasn't touched.
    const Bytes system = SaveFile::System().Read();
    AppData& world = *AppData::GetInstance();
    FormManager::GetInstance()->RemoveAllForms();
    // The screen has to draw its menu and send without these, as after a failure during the start.
    world.resCom_ = world.resWindow_ = nullptr;
    world.sysSave_ = nullptr;
    robot.Open(New<SpForm>(std::make_exception_ptr(IOException("no pictures"))));
    AwaitMenu(robot);
    robot.ExpectQuit();
    for (const int button : {YES, OK}) engine::Dialogs::AnswerNext(button);
    ChooseRow(robot, ROW_ALL);
    robot.WaitUntil([&] { return robot.HasQuit(); });
    EXPECT_TRUE(IsOnServer(Code()));
    EXPECT_TRUE(SaveFile::System().Read() == system);
  });
}

TEST_F(SupportScreen, ABadDownloadChangesNothingAndDeletesNothing) {
  Play([&](Robot& robot) {
    robot.Start();
    robot.Save();
    robot.ExpectFailure("");
    const Bytes game = SaveFile::Game().Read(), system = SaveFile::System().Read();
    const Bytes page = StringEx::GetBytes("<html>Welcome to our hotel</html>");
    const Bytes whole = SupportPackage{.blocks = {game}}.ToBytes();
    // The first three files are wrong on the server itself. In the other four the file is sound,
    // and the hook spoils the answer about its size or the part that is downloaded.
    const struct {
      const char* name;
      Bytes file;
      std::string changed = {};
      std::function<void(Bytes&)> change = {};
    } CASES[] = {
        {"login page as file", page},
        {"empty file", {}},
        {"system save as game save", system},
        {"login page as size", whole, "size=", [&](Bytes& size) { size = page; }},
        {"wild size", whole, "size=", [](Bytes& size) { size = StringEx::GetBytes("2000000000"); }},
        {"short part", whole, "pos=", [](Bytes& part) { part.pop_back(); }},
        {"long part", whole, "pos=", [](Bytes& part) { part.push_back(0); }},
    };
    const Ref<SupportLine> line = SupportLine::Install();
    robot.Open(New<SpForm>());
    for (const auto& [name, file, changed, change] : CASES) {
      engine::Files::Replace(PathOf("1"), file);
      line->changed = changed, line->change = change;
      EnterCode(robot, "1", {OK});
      AwaitMenu(robot);
      // Takes the list and leaves it empty for the next case. It must hold a request, or the case
      // would pass without a download.
      EXPECT_FALSE(std::exchange(line->requests, {}).empty()) << name;
      EXPECT_TRUE(IsOnServer("1")) << name;
      EXPECT_TRUE(SaveFile::Game().Read() == game) << name;
    }
    EnterCode(robot, "2", {OK});  // unknown: no offer to retry
    AwaitMenu(robot);
  });
}

TEST_F(SupportScreen, ARetryGoesOnWhereItFailed) {
  Play([&](Robot& robot) {
    robot.Start();
    robot.Save();
  });
  Play([&](Robot& robot) {
    robot.GoToTitle();
    robot.ExpectFailure("");
    // The second part is "NG", which is no refusal.
    Bytes file = SupportPackage{.blocks = {SaveFile::Game().Read()}}.ToBytes();
    // Padded to one full piece and two bytes more, so that the file needs exactly two downloads.
    // The requests below show a piece of 5,120,000 bytes.
    file.resize(SupportPackage::PIECE_SIZE);
    file.insert(file.end(), {'N', 'G'});
    engine::Files::Replace(PathOf("1"), file);
    const Ref<SupportLine> line = SupportLine::Install();
    const Ref<SpForm> support = New<SpForm>();
    robot.Open(support);

    line->dropOnce = "load=1.bin&pos=5120000";
    EnterCode(robot, "1", {OK});
    robot.WaitFor(SubForm::TYPE_DIALOG);
    // This はい accepts the retry; the one after it accepts the replacement.
    robot.Tap("はい");
    AnswerReplacement(robot, "はい");
    robot.WaitUntil([&] { return !support->IsAlive(); });
    // Only the second part is asked for twice. The size and the first part are kept from before
    // the failure.
    EXPECT_THAT(line->requests, testing::ElementsAre("load=1.bin&size=1", "load=1.bin&pos=0&len=5120000",
                                                     "load=1.bin&pos=5120000&len=2", "load=1.bin&pos=5120000&len=2"));
  });
}

TEST_F(SupportScreen, Packages) {
  Play([&](Robot& robot) {
    robot.Start();
    robot.Save();
    robot.ExpectFailure("");
    // The kind of -1 is the byte 0xFF. Each block follows its length in four bytes, high byte
    // first: 0, 0, 0, 1 before the 7, and four zeros for the empty block.
    EXPECT_EQ((SupportPackage{.kind = -1, .blocks = {{7}, {}}}.ToBytes()),
              (Bytes{'s', 'a', 'v', 'e', '0', 2, 0xFF, 0, 0, 0, 1, 7, 0, 0, 0, 0}));

    const auto pieces = SupportPackage::Cut("text", Bytes(SupportPackage::PIECE_SIZE + 1));
    ASSERT_EQ(pieces.size(), 3u);
    // One byte too many for a single piece: the text, a full piece and a piece with index 1 that
    // holds the last byte.
    EXPECT_EQ(std::tuple(pieces[2].file, pieces[2].index, pieces[2].data.Length()), std::tuple("save", 1, 1));
    // A save that fits exactly gets no empty piece behind it.
    EXPECT_EQ(SupportPackage::Cut("text", Bytes(SupportPackage::PIECE_SIZE)).size(), 2u);

    const Bytes game = SaveFile::Game().Read(), system = SaveFile::System().Read();
    const Bytes whole = SupportPackage{.kind = -1, .blocks = {system, game}}.ToBytes();
    EXPECT_TRUE(SupportPackage::Parse(whole));
    // Where the four length bytes of the last block begin. The cuts below fall inside the mark,
    // behind the head, within and right behind a length, and inside the data of a block.
    const int gameBlock = whole.Length() - game.Length() - 4;
    for (const int length : {4, 7, 9, 11, gameBlock - 1, gameBlock, gameBlock + 2, gameBlock + 4, whole.Length() - 1}) {
      EXPECT_FALSE(SupportPackage::Parse(Bytes(whole.begin(), whole.begin() + length))) << length;
    }
    EXPECT_FALSE(SupportPackage::Parse(SupportPackage{.kind = -3, .blocks = {game}}.ToBytes()));
    // The lengths are right here, but a system save in the place of the game save has to be
    // refused.
    EXPECT_FALSE(SupportPackage::Parse(SupportPackage{.kind = -1, .blocks = {system, system}}.ToBytes()));
  });
}

TEST_F(SupportScreen, ADamagedSaveIsSentWithItsCopiesAndReplacesNothing) {
  Play([&](Robot& robot) {
    robot.Start();
    SaveAs(robot, "Damaged");
    robot.ExpectFailure("IllegalFile");
    // Overwrites record 1 with 40 bytes under a key that the game doesn't use, so reading the save
    // fails while its mirror stays intact.
    RecordStore::OpenRecordStore(0, {}, Bytes{1, 2, 3}).WriteRecord(1, Bytes(40));  // with another key
    Send(robot, ROW_SAVE);
    const std::string code = Code();
    EXPECT_THAT(TextOf(code), testing::AllOf(testing::HasSubstr("ver251,e"), testing::HasSubstr("failed-read[1: ")));
    const auto package = SupportPackage::Parse(engine::Files::Read(PathOf(code)).value()).value();
    // The blocks are in the order of the records, so the mirror is found by its record number and
    // can still be read as a game save.
    EXPECT_TRUE(SupportPackage::ReadGameSave(package.blocks[AppData::RSSYS_SAVE_MIRROR]));

    SaveAs(robot, "Sound");
    const Ref<SpForm> support = New<SpForm>();
    robot.Open(support);
    EnterCode(robot, code, {NO, OK});
    robot.WaitUntil([&] { return !support->IsAlive(); });
    // Although the player confirmed, the damaged package is not put in the place of a company that
    // can be read.
    EXPECT_EQ(SavedName(), "Sound");
  });
}
