#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "framework/runtime/Config.h"

namespace {

class ConfigTest : public testing::Test {
 protected:
  ~ConfigTest() override { Config::Create({{"DEBUG", true}, {"PRINT", true}, {"FENRO_EDITOR", true}, {"PID", 25}}); }
};

}  // namespace

TEST_F(ConfigTest, TheGamesTableLiesOverTheDefaults) {
  Config::Create({{"DEBUG", false}, {"FENRO_EDITOR", false}, {"APPLI_TYPE", 3}, {"SCREEN_W", 240}});
  EXPECT_FALSE(Config::DEBUG);
  EXPECT_EQ(Config::APPLI_TYPE, Config::APPLITYPE_ANDROID);
  Config::Create({{"DEBUG", true}, {"PID", 99}}, true);
  EXPECT_FALSE(Config::DEBUG) << "it belongs to the host";
  EXPECT_EQ(Config::PID, 99);
  EXPECT_THROW(Config::Create({{"PID", true}}), InvalidCastException);
}

TEST_F(ConfigTest, BuildsTheAddresses) {
  Config::Create({{"DEBUG", false}, {"FENRO_EDITOR", false}, {"PID", 99}, {"APPLI_NAME", "game"}});
  Config::BUILD_TYPE = Config::BUILDTYPE_AMAZON;
  Config::Init("", false);
  Config::BUILD_TYPE = Config::BUILDTYPE_NORMAL;
  EXPECT_EQ(Config::URL_PACKAGE, "https://download.nuvrawerk.invalid/gm99/game.jar");
  EXPECT_EQ(Config::URL_DATA, "https://download.nuvrawerk.invalid/gm99/903/");
  EXPECT_EQ(Config::URL_SITE, "https://www.nuvrawerk.invalid/android/amazon/en/?pid=99&from=on50");
  EXPECT_EQ(Config::NUVRA_ACOUNT_SERVER, "https://account.nuvrawerk.invalid/web/");
}
