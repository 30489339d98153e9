/*
 * Checks how the static fields of Config are filled from a game's table, from the editor's
 * emulated build and from the host. Each test works in a data folder of its own with the
 * preferences loaded anew. Config::Create fills the fields, and Config::Init builds the addresses
 * from them, so Create has to come first.
 */
#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "support/TestFolder.h"

namespace {

class ConfigTest : public testing::Test {
 protected:
  ConfigTest() {
    engine::Files::SetDataFolder(folder_.Path());
    engine::Preferences::Reload();
  }
  ~ConfigTest() override {
    engine::Preferences::Reload();
    // The fields are static, so DEBUG, PID, APPLI_TYPE and LANGUAGE of one test are written over
    // before the next begins.
    Config::Create(
        {{"DEBUG", true}, {"PRINT", true}, {"FENRO_EDITOR", true}, {"PID", 25}, {"APPLI_TYPE", 2}, {"LANGUAGE", -1}});
  }

  const TestFolder folder_;
};

// Is the host for as long as it lives, and leaves none behind.
struct EnglishReplay : Host {
  EnglishReplay() { Set(this); }
  ~EnglishReplay() override { Set(nullptr); }
  bool JapanesePackage() override { return false; }
  bool IsReplaying() override { return true; }
};

}  // namespace

TEST_F(ConfigTest, TheGamesTableLiesOverTheDefaults) {
  Config::Create({{"DEBUG", false}, {"FENRO_EDITOR", false}, {"APPLI_TYPE", 3}, {"SCREEN_W", 240}});
  EXPECT_FALSE(Config::DEBUG);
  EXPECT_EQ(Config::APPLI_TYPE, Config::APPLITYPE_ANDROID);
  // With true as the second argument the DEBUG entry is passed over, while PID is still taken.
  Config::Create({{"DEBUG", true}, {"PID", 99}}, true);
  EXPECT_FALSE(Config::DEBUG) << "it belongs to the host";
  EXPECT_EQ(Config::PID, 99);
  // A bool isn't turned into the number 1 for an int field; the wrong type throws.
  EXPECT_THROW(Config::Create({{"PID", true}}), InvalidCastException);
}

TEST_F(ConfigTest, TheEditorEmulatesOtherBuilds) {
  engine::Preferences::SetString("BUILD_EMULATION", "en");
  // The emulated build wins over the table: type 3 becomes the iPhone and language 0 becomes 1.
  Config::Create({{"APPLI_TYPE", 3}, {"LANGUAGE", 0}, {"FENRO_EDITOR", true}});
  EXPECT_EQ(Config::APPLI_TYPE, Config::APPLITYPE_IPHONE);
  EXPECT_EQ(Config::LANGUAGE, 1);
  EXPECT_NE(Config::BUILD_TIMESTAMP, "");
}

TEST_F(ConfigTest, BuildsTheAddresses) {
  const EnglishReplay host;
  Config::Create({{"DEBUG", false}, {"FENRO_EDITOR", false}, {"PID", 99}, {"APPLI_NAME", "game"}});
  Config::BUILD_TYPE = Config::BUILDTYPE_AMAZON;
  Config::Init("");
  // Put back before the checks: the addresses are finished strings after Init, and the static
  // field would reach other tests.
  Config::BUILD_TYPE = Config::BUILDTYPE_NORMAL;
  EXPECT_EQ(Config::URL_PACKAGE, "https://download.nuvrawerk.invalid/gm99/game.jar");
  EXPECT_EQ(Config::URL_DATA, "https://download.nuvrawerk.invalid/gm99/903/");
  // "amazon" follows the build type, "en" the host that isn't a Japanese package, and 99 the PID.
  EXPECT_EQ(Config::URL_SITE, "https://www.nuvrawerk.invalid/android/amazon/en/?pid=99&from=on50");
  EXPECT_EQ(Config::NUVRA_ACOUNT_SERVER, "https://account-test.nuvrawerk.invalid/web/");
  EXPECT_EQ(Config::NUVRA_NOTIFICATION_SERVER, "https://service.nuvrawerk.invalid/android/notification/cgi/");
}
