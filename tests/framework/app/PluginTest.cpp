#include "engine/Files.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/FenroUtil.h"
#include "framework/graphics/Image.h"
#include "framework/platform/EscapedTexts.h"
#include "framework/platform/NuvraPlugin.h"

using engine::Files;
using engine::Player;
using testing::ElementsAre;
using testing::MatchesRegex;

TEST(EscapedTextsTest, TellsAbsentTextsFromEmptyOnes) {
  const auto none = std::nullopt;
  EXPECT_EQ(EscapedTexts::Read(""), EscapedTexts::Texts({none}));
  EXPECT_EQ(EscapedTexts::Read("\"\""), EscapedTexts::Texts({""}));
  EXPECT_EQ(EscapedTexts::Read(std::optional<std::string>()), EscapedTexts::Texts());
  EXPECT_EQ(EscapedTexts::Read(R"("a\,b\\",,"c",)"), EscapedTexts::Texts({"a,b\\", none, "c", none}));
}

TEST(FenroUtilTest, ComparesVersions) {
  struct Case {
    const char* version;
    bool reached;
  };
  for (const auto& [version, reached] : {Case{"2021.3.11", true}, Case{"2022.3.21", true}, Case{"2022", true},
                                         Case{"2022.3.22f1", false}, Case{"6000.0.0", false}, Case{"5.6.4", true}}) {
    EXPECT_EQ(FenroUtil::CheckFenroVersion(version), reached) << version;
  }
}

using PluginTest = ApplicationTest;

TEST_F(PluginTest, GamesDontSeeEachOthersPreferences) {
  Player player(options_, Factory());
  EXPECT_THAT(NuvraPlugin::GetPreferenceKeys(), ElementsAre());
  NuvraPlugin::PutPreference("sys", {1});
  Config::ROOT_FOLDER = "abc/";
  NuvraPlugin::PutPreference("sys", {2});
  EXPECT_THAT(NuvraPlugin::GetPreferenceKeys(), ElementsAre("abc/sys"));
  EXPECT_EQ(NuvraPlugin::GetPreference("sys"), Bytes{2});
  Config::ROOT_FOLDER.clear();
  EXPECT_THAT(NuvraPlugin::GetPreferenceKeys(), ElementsAre("sys"));
  EXPECT_EQ(NuvraPlugin::GetPreference("other"), std::nullopt);
}

TEST_F(PluginTest, ACopyOfAFolderReplacesTheOldOne) {
  Files::Replace(folder_ / "a/one", Bytes{1});
  Files::Replace(folder_ / "a/b/two", Bytes{2});
  Files::Replace(folder_ / "c/old", Bytes{3});
  NuvraPlugin::CopyDirectory(folder_ / "a", folder_ / "c");
  EXPECT_THAT(Files::List(folder_ / "c"), ElementsAre("b/two", "one"));
  for (const char* target : {"a", "a/b", "a/"}) {
    EXPECT_THROW(NuvraPlugin::CopyDirectory(folder_ / "a", folder_ / target), ArgumentException);
  }
  EXPECT_THROW(NuvraPlugin::CopyDirectory(folder_ / "a/b", folder_ / "a"), ArgumentException);
  EXPECT_THAT(Files::List(folder_ / "a"), ElementsAre("b/two", "one"));
}

TEST_F(PluginTest, PicturesAreNamedByTheirTime) {
  Player player(options_, Factory());
  EXPECT_THAT(NuvraPlugin::SaveToSd("png", {1}).value(), MatchesRegex("[0-9]{8}-[0-9]{6}\\.png"));
  EXPECT_THAT(NuvraPlugin::SaveToSd("shot_{date}.jpg", {1}).value(), MatchesRegex("shot_[0-9]{8}-[0-9]{6}\\.jpg"));
  EXPECT_EQ(NuvraPlugin::SaveToSd("../x.png", {1}), std::nullopt);
}

TEST_F(PluginTest, TextsBecomePictures) {
  Player player(options_, Factory());
  const Ref<Image> image = NuvraPlugin::MakeFontTexture("一", static_cast<int>(0xFFFF0000), 20);
  ASSERT_TRUE(image);
  EXPECT_GE(image->GetHeight(), 20);
  int red = 0;
  for (const int pixel : image->GetARGBPixels(0, 0, image->GetWidth(), image->GetHeight())) {
    red += pixel == static_cast<int>(0xFFFF0000);
  }
  EXPECT_GT(red, 10);
}

TEST_F(PluginTest, AnswersAsTheTelephoneDoes) {
  Player player(options_, Factory());
  EXPECT_EQ(NuvraPlugin::GetFenroVarsion(), 2022321);
  EXPECT_EQ(NuvraPlugin::GetReleaseNumber(), "11");
  EXPECT_EQ(NuvraPlugin::GetStatusBarHeight(), 0);
  EXPECT_TRUE(NuvraPlugin::SupportsDepth24());
  EXPECT_TRUE(NuvraPlugin::IsOwner());
  EXPECT_FALSE(NuvraPlugin::GetSafeArea());
  EXPECT_FLOAT_EQ(NuvraPlugin::GetScaleRatio(240, 240), 100);
}
