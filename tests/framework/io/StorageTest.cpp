/*
 * Runs file storage, preferences and packaged assets against a fake host whose folder stands in
 * for the device. Storage tests write through one interface and often look at the host folder
 * directly, to see where a name ended up. Asset tests package files that hold their own name, so
 * the content read back tells which variant was chosen. Configuration is static and outlives a
 * test, so a test that changes it puts it back with a Finally, which also runs when an assertion
 * leaves early.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "base/Finally.h"
#include "engine/system/PackagedData.h"
#include "framework/io/Bytes.h"
#include "framework/io/FakeHost.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/io/storage/Storage.h"
#include "framework/runtime/FrameworkExceptions.h"

namespace {

class StorageTest : public testing::Test {
 protected:
  FakeHost host_;
};

/// Packaged data of a test: a name and its content, which is the name again.
class AssetReaderTest : public testing::Test {
 protected:
  // The / binds before the +, so the name is appended to the finished folder path, and slashes
  // within it make subfolders.
  void Package(const std::vector<std::string>& names) {
    for (const std::string& name : names) engine::Files::Replace(host_.folder / "Data/" + name, TextBytes(name));
    engine::PackagedData::SetFolder(host_.folder / "Data");
  }
  // Turns absent data into "none", which no packaged name in these tests equals, so that results
  // compare as plain strings.
  std::string Read(const std::string& name) {
    const std::optional<Bytes> data = AssetReader::GetData(name);
    return data ? std::string(data->begin(), data->end()) : "none";
  }

  // Lets a test change the density between two lookups, as the host is asked through a virtual
  // call.
  struct DenseHost : FakeHost {
    float DisplayDensity() override { return density; }
    float density = 1;
  } host_;
};

}  // namespace

TEST_F(StorageTest, KeepsFilesInFoldersOfTheirMedium) {
  for (int media : {Storage::MEDIA_DATAFOLDER, Storage::MEDIA_HEAP, Storage::MEDIA_RECORDSTORE}) {
    const Ref<Storage> storage = Storage::Open(media, false, {});
    EXPECT_EQ(storage->Read("a/b.dat"), std::nullopt);
    EXPECT_EQ(storage->GetSize("a/b.dat"), -1);
    storage->Write("c.gif", {});  // packaged and kept as .png
    storage->Write("a/b.dat", Hex("1 2"));
    // A second write replaces the content as a whole; the result is "3" alone, with nothing left
    // of the longer "1 2".
    storage->Write("a/b.dat", Hex("3"));
    EXPECT_EQ(storage->Read("a/b.dat"), Hex("3"));
    EXPECT_TRUE(storage->Exists("c.png"));
    EXPECT_EQ(storage->GetFiles().Length(), 2);
    storage->Delete("a/b.dat");
    // Deleting a file that is already gone is no error.
    storage->Delete("a/b.dat");
    EXPECT_FALSE(storage->Exists("a/b.dat"));
    storage->Delete("c.gif");
  }
  // The memory medium has no storage to open and gives null, so callers must check the result.
  EXPECT_FALSE(Storage::Open(Storage::MEDIA_MEMORY, false, {}));
}

TEST_F(StorageTest, GivesModulesFoldersOfTheirOwn) {
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, "own", Hex("1"));
  Storage::Open(Storage::MEDIA_RECORDSTORE, false, "guest/")->Write("0001", Hex("2"));
  EXPECT_TRUE(engine::Files::Exists(host_.folder / "files/own"));
  EXPECT_TRUE(engine::Files::Exists(host_.folder / "rs/guest/0001"));
  const Finally restore([] { Config::ROOT_FOLDER = ""; });
  Config::ROOT_FOLDER = "guest/";
  // The file was written under an explicit "guest/" above; with the same root folder configured,
  // the static call finds it by its short name.
  EXPECT_TRUE(Storage::Exists(Storage::MEDIA_RECORDSTORE, "0001"));
}

TEST_F(StorageTest, StaysInItsFolderWhateverTheName) {
  // Lies next to the folder "files" of the medium, so that "../secret" would reach it if names
  // were followed as they are.
  engine::Files::Replace(host_.folder / "secret", Hex("1"));
  const Ref<Storage> storage = Storage::Open(Storage::MEDIA_DATAFOLDER, false, {});
  storage->Write("kept", Hex("2"));
  for (std::string name : {"../secret", "a/../../secret", "a\\..\\..\\secret", "..", "", "/", "./", "kept\0x"}) {
    // The list holds C strings, so its last name arrives cut at the NUL, as "kept". The NUL and
    // the x are put back with an explicit length; without this the name would be that of the
    // existing file and Read would find it.
    if (name == "kept") name += std::string("\0x", 2);
    EXPECT_EQ(storage->Read(name), std::nullopt) << name;
    EXPECT_FALSE(storage->Exists(name)) << name;
    EXPECT_EQ(storage->GetSize(name), -1) << name;
    // Reading a refused name looks like a missing file, but changing something under it is an
    // error that the caller gets to see.
    EXPECT_THROW(storage->Write(name, {}), ArgumentException) << name;
    EXPECT_THROW(storage->Delete(name), ArgumentException) << name;
  }
  EXPECT_TRUE(storage->Exists("kept"));
  // Two dots within a longer part and a colon are ordinary characters: "C:" simply becomes a
  // folder below "files".
  storage->Write("C:/a..b", {});
  EXPECT_TRUE(engine::Files::Exists(host_.folder / "files/C:/a..b"));
}

// A slash at the end makes a name mean a folder. Reading a folder gives nothing, deleting "news"
// leaves the folder "news/" alone, and deleting "news/" takes the files in it along.
TEST_F(StorageTest, TellsFoldersFromFiles) {
  const Ref<Storage> storage = Storage::Open(Storage::MEDIA_DATAFOLDER, false, {});
  storage->Write("news/", {});
  EXPECT_TRUE(storage->Exists("news/"));
  storage->Write("news/1.png", {});
  EXPECT_EQ(storage->Read("news/"), std::nullopt);
  storage->Delete("news");
  EXPECT_TRUE(storage->Exists("news/1.png"));
  storage->Delete("news/");
  EXPECT_FALSE(storage->Exists("news/"));
}

TEST_F(StorageTest, SaysWhatWasRefused) {
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, "locked", {});
  chmod((host_.folder / "files/locked").c_str(), 0);
  // Nothing is refused to root, so root reads as somebody else.
  chmod(host_.folder.Path().c_str(), 0755);
  // The mode 0755 lets another user pass through the host folder, so that the refusal comes from
  // the file with mode 0.
  const uid_t user = geteuid();
  // Set up before the switch, because ASSERT and FAIL return from the test at once and the tests
  // after it need the old user again.
  const Finally restore([&] { EXPECT_EQ(seteuid(user), 0); });
  ASSERT_EQ(seteuid(user == 0 ? 1 : user), 0);
  try {
    Storage::Read(Storage::MEDIA_DATAFOLDER, false, "locked");
    FAIL();
  } catch (const NotPermitException& e) {
    EXPECT_TRUE(e.Message().ends_with("/Read:locked")) << e.Message();
    EXPECT_TRUE(e.Cause());
  }
}

// A name has one to eight characters, and after a dot at most three more: "12345678.123" just
// fits, ".abc" lacks the first part.
TEST_F(StorageTest, KnowsShortNames) {
  for (const char* name : {"a", "12345678", "12345678.123"}) EXPECT_TRUE(Storage::_filenameCheck(name)) << name;
  for (const char* name : {"", "123456789", ".abc", "a.1234"}) EXPECT_FALSE(Storage::_filenameCheck(name)) << name;
}

TEST_F(StorageTest, PrefixesPreferencesOfEachGame) {
  const Finally restore([] {
    Config::ROOT_FOLDER = "";
    Config::MULTIPLE_PACKAGE = false;
  });
  EXPECT_EQ(PlayerPrefs::GetKey("x"), "x");
  Config::MULTIPLE_PACKAGE = true;
  // With several packages and no root folder the prefix is "root_"; otherwise it is the folder
  // with its slashes turned into underscores, so "game/sub/" gives "game_sub_x".
  EXPECT_EQ(PlayerPrefs::GetKey("x"), "root_x");
  Config::ROOT_FOLDER = "game/sub/";
  PlayerPrefs::SetInt("x", 3);
  EXPECT_EQ(engine::Preferences::GetInt("game_sub_x"), 3);
  // In this mode deleting everything throws, and the stored value must still be there afterwards.
  EXPECT_THROW(PlayerPrefs::DeleteAll(), InvalidOperationException);
  EXPECT_TRUE(PlayerPrefs::HasKey("x"));
}

TEST_F(AssetReaderTest, TakesTheBestVariant) {
  Package({"img/drawable-xhdpi/a.png", "img/drawable-ldpi/b.png", "img/c.png", "img/Japanese.lproj/c.png", "d.dat"});
  host_.density = 1;
  // A .gif is looked up as .png, and a folder for another density is still used when no better one
  // has the file.
  EXPECT_EQ(Read("img/a.gif"), "img/drawable-xhdpi/a.png");
  EXPECT_EQ(Read("img/b.png"), "img/drawable-ldpi/b.png");
  EXPECT_EQ(Read("img/c.png"), "img/Japanese.lproj/c.png");
  // The file exists only below "img", and a lookup doesn't search folders that weren't named.
  EXPECT_EQ(Read("c.png"), "none");
  EXPECT_TRUE(AssetReader::Exist("d.dat"));
  EXPECT_FALSE(AssetReader::Exist("img/d.dat"));
  EXPECT_TRUE(AssetReader::GetInputStream(" d.dat\r"));
  EXPECT_FALSE(AssetReader::GetInputStream("d.txt"));
  // GetData finds this name in the ldpi folder, but a stream is opened for the given path alone,
  // apart from blanks around it.
  EXPECT_FALSE(AssetReader::GetInputStream("img/b.png"));

  host_.density = 1.5f;
  const Array<std::string> paths = AssetReader::GetAccessFilesList("img/a.png");
  // Each density folder gives a pair, Japanese first and plain second. At 1.5 hdpi takes 0 and 1,
  // xhdpi 2 and 3, and mdpi starts at 4; the path as asked comes last, at 9.
  EXPECT_EQ(paths.Length(), 10);
  EXPECT_EQ(paths[0], "img/drawable-hdpi/Japanese.lproj/a.png");
  EXPECT_EQ(paths[3], "img/drawable-xhdpi/a.png");
  EXPECT_EQ(paths[4], "img/drawable-mdpi/Japanese.lproj/a.png");
  EXPECT_EQ(paths[9], "img/a.png");
}

TEST_F(AssetReaderTest, UnscramblesArchivesOnly) {
  Package({"a.dat", "folder/a.dat", "a.png"});
  const Encrypter::KeyScope key(Hex("1"));
  const Finally restore([] { AssetReader::SetSecurity({}, false); });
  AssetReader::SetSecurity({}, true);
  // Each byte is combined with the key byte 1 by exclusive or: 'a' 0x61 becomes '`' 0x60 and '.'
  // 0x2E becomes '/' 0x2F. The second read must give the same, as unscrambling twice would bring
  // the plain name back.
  EXPECT_EQ(Read("a.dat"), "`/e`u");
  EXPECT_EQ(Read("a.dat"), "`/e`u");
  // Neither a .dat in a folder nor a file of another kind is touched.
  EXPECT_EQ(Read("folder/a.dat"), "folder/a.dat");
  EXPECT_EQ(Read("a.png"), "a.png");
}
