/*
 * Saves a company twice, harms the files of its folder and checks what the next start does. A text
 * with one letter per file, in the order of FILES, drives most of this: ExpectGoodStart restores
 * the intact folder, applies the letters and derives from the same text whether a refusal, the
 * company or a new game must follow. The first four letters belong to the system save and the last
 * four to the game save. Tests of other files harm them directly and share the fixture's checks.
 */
#include <sys/stat.h>

#include <filesystem>
#include <map>
#include <random>

#include "engine/gui/Dialogs.h"
#include "engine/system/Files.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "support/FullDisk.h"

namespace {

namespace fs = std::filesystem;

constexpr int OLDER_MONEY = 1111, NEWEST_MONEY = 2222;

/// The copies of the system save and those of the game save, each newest first.
constexpr std::array FILES = {"k0000", "k0007", "ksys", "k0005", "k0001", "k0008", "ksave", "k0006"};
constexpr int COPIES = 4;

// What happens to a file
constexpr char WHOLE = '.', MISSING = '-', CUT = 'c', FLIPPED = 'b', PIPE = 'p', UNREADABLE = 'x';

using Contents = std::map<std::string, std::optional<Bytes>>;

bool HasWhole(const std::string& copies) { return copies.find(WHOLE) != copies.npos; }
// Four missing copies are no damage: "----" gives false, "c---" gives true, and "c--." gives false
// again, as one whole copy is enough.
bool IsDamaged(const std::string& copies) {
  return !HasWhole(copies) && copies.find_first_not_of(MISSING) != copies.npos;
}

/// A company has been saved twice. Each file of its folder comes to the harm that its letter in a text says, and the
/// next start finds the newest whole company, or says what is wrong.
class DamagedFolderTest : public GameTest {
 protected:
  // The amounts tell the two saves apart later: 2222 lies in the newer copies, 1111 in the last
  // one. The folder is copied only after both saves are on the disk.
  void SetUp() override {
    setup_.language = "en";  // such a life fails when a notice stays Japanese
    Play([](Robot& robot) {
      robot.Start();
      for (const int money : {OLDER_MONEY, NEWEST_MONEY}) {
        robot.Company().money_ = money;
        robot.Save();
      }
    });
    fs::copy(folder_.Path(), whole_.Path(), fs::copy_options::recursive);
  }

  // Needs a letter for each of the eight files. Starting from the intact copy keeps one text's
  // harm out of the next.
  void ExpectGoodStart(const std::string& harms) {
    SCOPED_TRACE(harms);
    fs::remove_all(folder_.Path());
    fs::copy(whole_.Path(), folder_.Path(), fs::copy_options::recursive);
    for (std::size_t i = 0; i < FILES.size(); ++i) Harm(folder_ / "prefs/" + FILES[i], harms[i]);

    system_ = harms.substr(0, COPIES);
    game_ = harms.substr(COPIES);
    // One such file decides the outcome even beside whole copies, so this has to come before the
    // question whether a copy is whole.
    if (harms.find_first_of({PIPE, UNREADABLE}) != harms.npos) return ExpectRefusal();
    HasWhole(game_) ? ExpectCompany() : ExpectNewGame();
  }

  /// Of all that lies in the folder.
  Contents Read() const {
    Contents files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder_.Path())) {
      // The link itself is examined, not its target, as following a link to itself would fail. A
      // pipe isn't opened either, since reading it could block; both stay listed without content.
      const bool isFile = fs::is_regular_file(entry.symlink_status());
      files[entry.path()] = isFile ? engine::Files::Read(entry.path()) : std::nullopt;
    }
    return files;
  }

  void ExpectRefusal() {
    // A refused start must leave the folder as it was, down to each name and byte.
    const Contents before = Read();
    Play([](Robot& robot) {
      robot.ExpectFailure("");
      robot.ExpectQuit();
      engine::Dialogs::AnswerNext(0);
      robot.WaitUntil([&] { return robot.HasQuit(); });
    });
    EXPECT_TRUE(Read() == before);
  }

  // The fixed seed makes a failing round come back in the next run.
  std::mt19937 random_{7};

 private:
  void Harm(const std::string& file, char harm) {
    if (harm == WHOLE) return;
    Bytes content = engine::Files::Read(file).value();
    // The new length runs from 1 to one less than the old, so 10 bytes become 1 to 9: never empty,
    // never whole. The file needs at least two bytes.
    if (harm == CUT) content.resize(1 + random_() % (content.size() - 1));
    if (harm == FLIPPED) content[static_cast<int>(random_() % content.size())] ^= 1 << random_() % 8;
    if (harm == CUT || harm == FLIPPED) return engine::Files::Replace(file, content);
    // A missing file ends here; for the other two harms the name must be free before a pipe or
    // link can take it.
    fs::remove(file);
    if (harm == PIPE) mkfifo(file.c_str(), 0600);
    if (harm == UNREADABLE) fs::create_symlink(file, file);  // a loop stops root, too
  }

  void GoToTitle(Robot& robot) const {
    robot.ExpectFailure("");
    // Damage to the game save alone is announced here only if no system copy is whole: "----bbcb"
    // needs an answer, "....bbcb" doesn't.
    if (IsDamaged(system_) || (!HasWhole(system_) && IsDamaged(game_))) engine::Dialogs::AnswerNext(0);
    robot.GoToTitle();
  }

  void ExpectCompany() {
    Play([this](Robot& robot) {
      GoToTitle(robot);
      robot.Continue();
      // Position 3 is the backup, which lags one save behind. Game copies "bcb." therefore give
      // 1111, while "--.-" gives 2222.
      EXPECT_EQ(robot.Company().GetMoney(), game_.find(WHOLE) == COPIES - 1 ? OLDER_MONEY : NEWEST_MONEY);
    });
  }

  void ExpectNewGame() {
    Contents damaged;
    // With a whole system save only the game's copies, from index 4 on, are expected to be set
    // aside. Missing files read as nothing and don't enter the map.
    for (std::size_t i = HasWhole(system_) ? COPIES : 0; i < FILES.size(); ++i) {
      if (const auto content = engine::Files::Read(folder_ / "prefs/" + FILES[i])) damaged[FILES[i]] = content;
    }
    Play([this](Robot& robot) {
      GoToTitle(robot);
      robot.Tap("ゲームスタート");
      if (HasWhole(system_)) {
        robot.WaitFor(SubForm::TYPE_DIALOG);
        robot.Settle();
        robot.Tap("ゲームスタート");
      }
      robot.WaitFor(SubForm::TYPE_START_GAME);
    });
    Contents kept;
    for (const auto& [file, content] : Read()) {
      const fs::path path = file;
      if (path.parent_path().filename().string().starts_with("damaged-")) kept[path.filename()] = content;
    }
    // Equality works both ways: each damaged file is kept with its bytes, and nothing else is.
    EXPECT_TRUE(kept == damaged);
  }

  const TestFolder whole_;
  std::string system_, game_;
};

TEST_F(DamagedFolderTest, EveryCopyCounts) {
  for (const char* harms : {"--.---.-",
                            "...."
                            "bcb.",
                            "cbbc"
                            "----",
                            "...."
                            "bbcb",
                            "bcbb"
                            "cbc-",
                            "x..."
                            "....",
                            "...."
                            "..p."}) {
    ExpectGoodStart(harms);
  }
}

// The record put back holds 2222 and the later saves 1111 and 2223, so the amount shows which copy
// was loaded. The second pass does without the backup as well.
TEST_F(DamagedFolderTest, AnOldRecordFromABackupGivesWayToTheNewerCompany) {
  const Bytes old = engine::Files::Read(folder_ / "prefs/k0001").value();
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Continue();
    for (const int money : {OLDER_MONEY, NEWEST_MONEY + 1}) {
      robot.Skip(60);
      robot.Company().money_ = money;
      robot.Save();
    }
  });
  for (const bool hasBackup : {true, false}) {
    engine::Files::Replace(folder_ / "prefs/k0001", old);
    if (!hasBackup) fs::remove(folder_ / "prefs/k0006");
    Play([](Robot& robot) {
      robot.GoToTitle();
      robot.Continue();
      EXPECT_EQ(robot.Company().GetMoney(), NEWEST_MONEY + 1);
    });
  }
}

TEST_F(DamagedFolderTest, PocketMoneyThatCannotBeReadEndsTheStart) {
  const std::string file = folder_ / "files/sandbox_store.tsv";
  // The assertion proves that the game really stores its file under this name; otherwise the link
  // would harm nothing.
  ASSERT_TRUE(fs::remove(file));
  fs::create_symlink(file, file);
  ExpectRefusal();
}

TEST_F(DamagedFolderTest, DamagedPocketMoneyStopsNoStartEvenIfTheDiskIsFull) {
  engine::Files::Replace(folder_ / "files/sandbox_store.tsv", Bytes(200));
  Play([](Robot& robot) {
    FillDisk();
    robot.ExpectFailure("");
    robot.WaitFor(SubForm::TYPE_DIALOG);  // which says that the disk is full
  });
}

using LongDamagedFolderTest = DamagedFolderTest;

// The alias gives the random rounds a suite name of their own, by which a test filter can pick
// them or leave them out.
TEST_F(LongDamagedFolderTest, TheNewestWholeCompanyIsThereOrTheStartSaysWhatIsWrong) {
  // Letters are drawn evenly, so repeating one raises its odds: a copy stays whole in 3 of 11
  // draws.
  constexpr std::string_view COMMON = "...--cccbbb", FATAL = "px";
  for (int round = 0; round < 150 && !HasFailure(); ++round) {
    std::string harms;
    while (harms.size() < FILES.size()) harms += COMMON[random_() % COMMON.size()];
    // Rounds 0, 8, 16 and so on get one fatal letter in a random place, which makes them refusals.
    if (round % 8 == 0) harms[random_() % harms.size()] = FATAL[random_() % FATAL.size()];
    ExpectGoodStart(harms);
  }
}

}  // namespace
