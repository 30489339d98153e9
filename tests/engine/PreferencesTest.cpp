/*
 * Checks that preferences come back from their file unchanged, and what happens when that file
 * can't be read or is damaged. Reloading drops the values in memory and so plays the part of a
 * restart. Each test works in a data folder of its own, and the earlier one is put back
 * afterwards.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/system/Console.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "support/TestFolder.h"

using engine::Files;
using engine::Preferences;

namespace {

class PreferencesTest : public testing::Test {
 protected:
  PreferencesTest() {
    Files::SetDataFolder(folder_.Path());
    Preferences::Reload();
  }
  ~PreferencesTest() override {
    Files::SetDataFolder(before_);
    Preferences::Reload();
  }

  // Initialised before the constructor's body changes the data folder, so it still gets the
  // earlier one.
  const std::string before_ = Files::DataFolder();
  const TestFolder folder_;
};

}  // namespace

TEST_F(PreferencesTest, SurviveARestart) {
  Preferences::SetInt("sound volume", -7);
  // 0.1 has no exact binary form; the comparison below is exact, so the stored text must lead back
  // to the same float.
  Preferences::SetFloat("ratio", 0.1f);
  Preferences::SetString("名前 %", "a b\nc\t日本");
  Preferences::SetString("", "");
  Preferences::SetInt("gone", 1);
  Preferences::Remove("gone");
  Preferences::Save();
  Preferences::SetInt("unsaved", 1);
  Preferences::Reload();

  EXPECT_EQ(Preferences::GetInt("sound volume"), -7);
  EXPECT_EQ(Preferences::GetFloat("ratio"), 0.1f);
  EXPECT_EQ(Preferences::GetString("名前 %"), "a b\nc\t日本");
  // An empty text under an empty key is a real entry: were it lost, the default "?" would come
  // back.
  EXPECT_EQ(Preferences::GetString("", "?"), "");
  EXPECT_EQ(Preferences::GetInt("名前 %", 5), 5);
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_FALSE(Preferences::Has("unsaved"));
}

TEST_F(PreferencesTest, AFileThatCannotBeReadIsLeftAlone) {
  const std::string file = folder_ / "preferences.txt";
  std::filesystem::create_symlink(file, file);  // a loop stops root, too
  engine::Console::Redirect([](std::string_view) {});
  Preferences::Reload();
  Preferences::SetInt("level", 3);
  Preferences::Save();
  engine::Console::Redirect({});
  // Had Save put a new file in its place, the link would be gone.
  EXPECT_TRUE(std::filesystem::is_symlink(file));
}

TEST_F(PreferencesTest, ADamagedFileIsKeptAsideAndDefaultsHold) {
  Preferences::SetInt("level", 3);
  Preferences::SetString("name", "%");
  Preferences::Save();
  const std::string file = folder_ / "preferences.txt";
  const Bytes whole = Files::Read(file).value();

  engine::Console::Redirect([](std::string_view) {});
  // Starts with an empty file and stops two bytes short of the whole; a file that lacks only its
  // last byte isn't tried.
  for (int length = 0; length < whole.Length() - 1; ++length) {
    const Bytes cut(whole.begin(), whole.begin() + length);
    Files::Replace(file, cut);
    Preferences::Reload();
    ASSERT_EQ(Preferences::GetInt("level", 9), 9) << length;
    ASSERT_EQ(Files::Read(file + ".unreadable"), cut);
  }
  engine::Console::Redirect({});

  Preferences::SetInt("level", 4);
  Preferences::Save();
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("level"), 4);
}
