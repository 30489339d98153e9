/*
 * Checks how one program holds several games: changing from one to another, asking one game from
 * within another, and moving a game's records. The fixture's own module is the root game; "guest"
 * is complete and "broken" can't run. A change of game waits for the end of the player's frame,
 * while questions are answered at once, with the folder and key switched for as long as they last.
 * Two scripts keep the calls of the root game and the guest apart.
 */
#include "engine/system/Files.h"
#include "framework/app/ApplicationManager.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/reflection/FieldRegistry.h"
#include "framework/graphics/images/Image.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/storage/RecordStore.h"

using engine::Player;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

const Bytes ROOT_KEY = {1, 2, 3}, GUEST_KEY = {7, 8, 9};

struct RootPlugin : IRootPlugin {
  int GetCoin() override { return 30; }
  bool CheckCoin(int count) override { return count <= 30; }
  bool UseCoin(int) override { return true; }
};

/// Asks the root game for its coins, from within its own data.
struct GuestPlugin : IContainerPlugin {
  PlayData GetGamePlayData(const std::vector<std::string>&) override {
    PlayData data;
    data["folder"] = Config::ROOT_FOLDER;
    data["coin"] = ApplicationManager::InvokeRootPlugin([&](IRootPlugin* root) {
      data["root folder"] = Config::ROOT_FOLDER;
      // Changes the key in the middle of the question; whoever asked must find the earlier one
      // afterwards.
      Encrypter::SetEncryptionKey(ROOT_KEY);
      return std::to_string(root->GetCoin());
    });
    data["folder afterwards"] = Config::ROOT_FOLDER;
    return data;
  }
  SecureByteArray GetEncryptionKey() override { return GUEST_KEY; }
};

class ApplicationManagerTest : public ApplicationTest {
 protected:
  ApplicationManagerTest() {
    module_.rootPlugin = [] { return std::make_unique<RootPlugin>(); };
    // Games stay known for the rest of the program.
    static GameModule guest{.name = "guest"}, broken{.name = "broken"};
    // The module is static, so its table is assigned afresh for each test; otherwise the entry
    // added below would pile up.
    guest.configuration = module_.configuration;
    guest.configuration.push_back({"ADMOB_ENABLE", false});
    guest.containerPlugin = [] { return std::make_unique<GuestPlugin>(); };
    // Captures the current fixture and must be set again for each test, as the module outlives it.
    guest.application = [this] { return std::make_unique<TestApplication>(guest, guestScript_); };
    ApplicationManager::Register(guest);
    // Known by name, but with neither an application nor a plugin.
    ApplicationManager::Register(broken);
    module_.application = Factory();
  }

  // Encoding three zeros yields the bytes of the key itself, which makes the current key visible.
  // It works as a comparison here because the keys are three bytes long.
  static Bytes CurrentKeyMask() {
    Bytes zeros(3);
    Encrypter::Encode(zeros);
    return zeros;
  }

  Script guestScript_;
};

}  // namespace

TEST_F(ApplicationManagerTest, AnotherGameRunsInPlaceOfTheFirst) {
  Player player(options_, Factory());
  // Empties the list, so that only the calls of the change remain.
  script_.Take();
  ApplicationManager::Boot("guest", 5, BootFlags::AdMob);
  EXPECT_EQ(ApplicationManager::BootArg(), 5);
  EXPECT_THAT(script_.calls, Not(Contains("destroy"))) << "the game is still in its frame";
  player.Step();
  EXPECT_THAT(script_.Take(),
              ElementsAre("update", "draw", "background", "destroy", "device", "cancels shown", "foreground"));
  EXPECT_THAT(guestScript_.calls, Contains("start"));
  EXPECT_FALSE(ApplicationManager::IsRootApplication());
  EXPECT_EQ(Config::ROOT_FOLDER, "guest/");
  EXPECT_TRUE(Config::ADMOB_ENABLE) << "the flag wins over the game's own table";

  // The empty name stands for the root game.
  ApplicationManager::Boot("", BootFlags::Default);
  player.Step();
  EXPECT_THAT(script_.calls, Contains("start"));
  EXPECT_TRUE(ApplicationManager::IsRootApplication());
  EXPECT_EQ(Config::ROOT_FOLDER, "");
  // BackToRoot is added to what was asked for.
  EXPECT_EQ(ApplicationManager::BootFlag(), BootFlags::Default | BootFlags::BackToRoot);
}

TEST_F(ApplicationManagerTest, TheNextGameFindsNoPictureOfTheLastOne) {
  Player player(options_, Factory());
  const Ref<Image> old = Image::CreateImage(8, 8);
  ASSERT_EQ(old->SetImageAtlasId(0), Image::Result::Success);
  ApplicationManager::ReleaseAllResource();
  EXPECT_TRUE(old->IsDisposed());
  // Number 0 is free again although a reference to the old image is still held.
  EXPECT_EQ(Image::CreateImage(8, 8)->SetImageAtlasId(0), Image::Result::Success);
  ApplicationManager::ReleaseAllResource();
}

TEST_F(ApplicationManagerTest, AGameThatCantRunLeavesTheOldOneRunning) {
  Player player(options_, Factory());
  EXPECT_THROW(ApplicationManager::Boot("nobody", BootFlags::Default), Exception);
  EXPECT_THROW(ApplicationManager::Boot("broken", BootFlags::Default), Exception);
  script_.Take();
  // Both failures came before the running game was touched, so its next frame is a normal one.
  EXPECT_TRUE(player.Step());
  EXPECT_THAT(script_.calls, ElementsAre("update", "draw"));
}

TEST_F(ApplicationManagerTest, NestedQuestionsPutFolderAndKeyBack) {
  Player player(options_, Factory());
  Encrypter::SetEncryptionKey(ROOT_KEY);
  auto data = ApplicationManager::GetGamePlayData("guest", {}).value();
  EXPECT_EQ(data["folder"], "guest/");
  EXPECT_EQ(data["coin"], "30");
  EXPECT_EQ(data["root folder"], "");
  EXPECT_EQ(data["folder afterwards"], "guest/");
  EXPECT_EQ(Config::ROOT_FOLDER, "");
  EXPECT_EQ(CurrentKeyMask(), ROOT_KEY);
  // Without a plugin there is no answer, but no exception either.
  EXPECT_FALSE(ApplicationManager::GetGamePlayData("broken", {}));
}

TEST_F(ApplicationManagerTest, MovesTheRecordsOfAGame) {
  Player player(options_, Factory());
  RecordStore records = RecordStore::OpenRecordStore(0, "guest", GUEST_KEY);
  const std::vector<Bytes> contents = {{1, 2}, {3}, {4, 5, 6}};
  for (int i = 0; i < 3; ++i) records.WriteRecord(i, contents[i]);
  const Bytes block = ApplicationManager::ReadSystemRecord("guest").value();
  // 4 bytes, 4 more for each of the three records, and 2 + 1 + 3 = 6 bytes of contents, 22 in all.
  EXPECT_EQ(block.Length(), 4 + 3 * 4 + 6);

  // Gives the records other contents, so that both a block applied in part and a successful one
  // can be told apart.
  for (int i = 0; i < 3; ++i) records.WriteRecord(i, Bytes{0});
  for (int length = 0; length < block.Length(); ++length) {
    const Bytes cut(block.begin(), block.begin() + length);
    EXPECT_THROW(ApplicationManager::WriteSystemRecord("guest", cut), IOException) << length;
  }
  EXPECT_EQ(records.ReadRecord(0), Bytes{0});
  ApplicationManager::WriteSystemRecord("guest", block);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(records.ReadRecord(i), contents[i]);

  // One that was written by another game
  const Bytes foreign = {5};
  // Record 1 now has a key that isn't registered yet, which makes the whole block unreadable.
  RecordStore::OpenRecordStore(0, "guest", foreign).WriteRecord(1, contents[2]);
  EXPECT_THROW(ApplicationManager::ReadSystemRecord("guest"), IllegalFileException);
  ApplicationManager::RegisterEncryptionKey("other", foreign);
  EXPECT_THROW(ApplicationManager::ReadSystemRecord("guest"), IllegalFileException) << "the last one has the old key";
  RecordStore::OpenRecordStore(0, "guest", foreign).WriteRecord(2, contents[2]);
  // Registered and used for the last two records, the new key is accepted, though record 0 still
  // has the old one. The contents are now 2 + 3 + 3 = 8 bytes.
  EXPECT_EQ(ApplicationManager::ReadSystemRecord("guest")->Length(), 4 + 3 * 4 + 8);
  EXPECT_EQ(ApplicationManager::SearchKeyAssembly(foreign), "other");
  EXPECT_EQ(ApplicationManager::SearchKeyAssembly(Bytes{6}), std::nullopt);
}

TEST_F(ApplicationManagerTest, AGameThatStartsAgainFindsItsFirstValues) {
  static std::vector<std::vector<int>> floors = {{1}, {2, 3}};
  module_.staticFields = {FieldRegistry("Office").Add("floors", floors)};
  module_.configuration.push_back({"MULTIPLE_PACKAGE", true});
  for (int start = 0; start < 3; ++start) {
    const Player player(options_, Factory());
    // Raises the value to 3 after comparing, so the next start passes only if it puts the 2 back.
    EXPECT_EQ(floors[1][0]++, 2);
  }
  // The configuration is shared by the whole program, so later tests would still see the changed
  // value.
  Config::MULTIPLE_PACKAGE = false;
}
