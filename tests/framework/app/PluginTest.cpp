/*
 * Checks the layer through which a game reaches its device: escaped text lists, preferences,
 * files, pictures, panels and background work. Tests that need a running application create a
 * player first and step it where an answer takes frames. Several switch static settings or replace
 * a stock screen, and these have to be put back because the following tests share them. Panels
 * follow a fixed order of start, finish and result.
 */
#include <filesystem>
#include <future>

#include "base/Finally.h"
#include "engine/gui/Dialogs.h"
#include "engine/system/Files.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/FenroUtil.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/graphics/images/Image.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/AsyncThread.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/StringUtil.h"

using engine::Files;
using engine::Player;
using testing::ElementsAre;
using testing::MatchesRegex;

using Escaped = native::StringUtil;
using Texts = Escaped::Texts;
constexpr auto NONE = std::nullopt;

TEST(EscapedListTest, TellsAbsentTextsFromEmptyOnes) {
  // Each pair is checked in both directions. Nothing between two commas is an absent text, while a
  // pair of quotes is an empty one. A backslash protects commas, "&", "@" and itself, but inner
  // quotes stay as they are, since a quote closes a text just before a separator or the end.
  const struct {
    const char* list;
    Texts texts;
  } CASES[] = {
      {"", {NONE}},
      {R"("")", {""}},
      {R"("a\,b\\",,"\&\@",)", {"a,b\\", NONE, "&@", NONE}},
      {R"(""社長" san","x")", {"\"社長\" san", "x"}},
  };
  for (const auto& [list, texts] : CASES) {
    EXPECT_EQ(Escaped::GetStrArray(list), texts);
    EXPECT_EQ(Escaped::GetString(texts), list);
  }
  // An absent list has no texts at all, unlike the empty list above, which holds one absent text.
  EXPECT_EQ(Escaped::GetStrArray(NONE), Texts());
}

TEST(EscapedListTest, NestsOneWayToTheDeviceAndTheOtherWayBack) {
  // The separators swap their levels with the direction. Writing joins the innermost texts with
  // "&" for two levels and "@" for three, and the outermost with commas. Reading expects commas
  // innermost and "&" or "@" outermost, so a written nested list can't be read back by these
  // functions.
  const std::vector<Texts> two = {{"a", "b"}, {"c&"}};
  const std::vector<std::vector<Texts>> three = {two, {Texts{"d"}}};
  EXPECT_EQ(Escaped::GetString(two), R"("a"&"b","c\&")");
  EXPECT_EQ(Escaped::GetString(three), R"("a"@"b"&"c\&","d")");
  EXPECT_EQ(Escaped::GetStrArray2(R"("a","b"&"c\&")"), two);
  EXPECT_EQ(Escaped::GetStrArray3(R"("a","b"&"c\&"@"d")"), three);
}

TEST(FenroUtilTest, ComparesVersions) {
  struct Case {
    const char* version;
    bool reached;
  };
  // The running version is 2022.3.21 and parts are compared as numbers: "5.6.4" is reached
  // although it would sort after "2022" as text. Missing parts don't count against a version, and
  // 22 is still read from "22f1".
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
  // The root folder becomes part of the stored key, so this is a second entry, "abc/sys", beside
  // "sys". Each root lists its own keys, and the empty root doesn't list those under "abc/".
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
  // A neighbour with a name close to the target's must survive, whatever the copy needs on its
  // way.
  Files::Replace(folder_ / "c.copy/precious", Bytes{4});
  std::filesystem::create_directory(folder_ / "a/empty");
  std::filesystem::create_directory_symlink(folder_ / "a", folder_ / "link");
  NuvraPlugin::CopyDirectory(folder_ / "a", folder_ / "c");
  // The listing names files alone, so the empty folder has to be looked for separately.
  EXPECT_TRUE(Files::Exists(folder_ / "c/empty"));
  EXPECT_TRUE(Files::Exists(folder_ / "c.copy/precious"));
  EXPECT_THAT(Files::List(folder_ / "c"), ElementsAre("b/two", "one"));
  // Each of these leads to the source itself or into it, by a trailing slash, "..", a link or a
  // folder that doesn't exist yet. Replacing such a target would destroy what is being copied.
  for (const char* target : {"a", "a/b", "a/", "a/new", "c/../a", "link/b"}) {
    EXPECT_THROW(NuvraPlugin::CopyDirectory(folder_ / "a", folder_ / target), ArgumentException);
  }
  // The other way round is refused too, since replacing "a" would remove its own subfolder "b"
  // before or during the copy.
  EXPECT_THROW(NuvraPlugin::CopyDirectory(folder_ / "a/b", folder_ / "a"), ArgumentException);
  EXPECT_THAT(Files::List(folder_ / "a"), ElementsAre("b/two", "one"));
}

TEST_F(PluginTest, PicturesAreNamedByTheirTime) {
  Player player(options_, Factory());
  std::string name;
  // The name comes back through the last argument. A bare extension gets the time as its name,
  // "{date}" is replaced within a longer one, and a path that leaves the folder is refused with
  // the name emptied.
  EXPECT_TRUE(NuvraPlugin::SaveToSd("png", {1}, name));
  EXPECT_THAT(name, MatchesRegex("[0-9]{8}-[0-9]{6}\\.png"));
  EXPECT_TRUE(NuvraPlugin::SaveToSd("shot_{date}.jpg", {1}, name));
  EXPECT_THAT(name, MatchesRegex("shot_[0-9]{8}-[0-9]{6}\\.jpg"));
  EXPECT_FALSE(NuvraPlugin::SaveToSd("../x.png", {1}, name));
  EXPECT_EQ(name, "");
}

TEST_F(PluginTest, OnlyTheEditorKeepsCaptures) {
  Player player(options_, Factory());
  std::string name;
  // Outside the editor this call must leave no file, so the listing below shows the second picture
  // alone.
  NuvraPlugin::SaveToTmpCaptureDirectory("phone.png", {1}, name);
  Config::FENRO_EDITOR = true;
  NuvraPlugin::SaveToTmpCaptureDirectory("editor.png", {1}, name);
  EXPECT_THAT(Files::List(folder_ / "tmp"), ElementsAre("capture/editor.png"));
  NuvraPlugin::DeleteTmpCaptureDirectory();
  EXPECT_FALSE(Files::Exists(folder_ / "tmp/capture"));
  Config::FENRO_EDITOR = false;
}

TEST_F(PluginTest, WorkersDontWaitForWhatIsKnown) {
  Player player(options_, Factory());
  const auto ask = [] {
    return std::tuple(NuvraPlugin::GetSDK(), NuvraPlugin::IsTablet(), NuvraPlugin::GetPackageName(),
                      NuvraPlugin::GetAppWidth(), NuvraPlugin::GetScaleRatio(240, 240));
  };
  // The first round on the main thread makes the values known before the worker asks for them.
  const auto known = ask();
  auto answer = std::async(std::launch::async, ask);
  // No frame runs during these five seconds, so the worker can't be relying on the main thread.
  // The loop after it steps the player in case the check has failed, because otherwise the waiting
  // worker would block the test for good.
  EXPECT_EQ(answer.wait_for(std::chrono::seconds(5)), std::future_status::ready);
  while (answer.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) player.Step();
  EXPECT_EQ(answer.get(), known);
}

TEST_F(PluginTest, TheScreenStaysAsItWasWhileATextIsEntered) {
  Player player(options_, Factory());
  const auto measure = [] { return std::pair(NuvraPlugin::GetWidth(), NuvraPlugin::GetScaleRatio(240, 240)); };
  const auto before = measure();
  NuvraPlugin::StartFepPanel("名前", "", 2, "OK", "中止", 0);
  engine::Screen::SetResolution(480, 640, false);
  player.Step();
  EXPECT_FALSE(NuvraPlugin::IsFepPanelFinish());
  // The window is already 480 wide, but the old measures hold until the panel has finished.
  EXPECT_EQ(measure(), before);
  engine::Dialogs::AnswerNext(1, "\"a\",b");
  EXPECT_TRUE(NuvraPlugin::IsFepPanelFinish());
  // The text stands at the index of the button that was pressed, 1, and the other place stays
  // absent. With the panel gone, 480 over a width of 240 gives 200 percent.
  EXPECT_THAT(NuvraPlugin::GetFepPanelResult(), ElementsAre(NONE, "\"a\",b"));
  EXPECT_EQ(measure(), std::pair(480, 200.0f));
}

TEST_F(PluginTest, TheApplicationsOwnTextPanelFollowsTheWindow) {
  Player player(options_, Factory());
  // Resets the setting even if an exception ends the test early.
  const Finally restore([] { Config::GUI_INPUTPANEL = false; });
  Config::GUI_INPUTPANEL = true;
  // Asks once before the panel opens, so that an old ratio exists which could wrongly be kept.
  NuvraPlugin::GetScaleRatio(240, 240);
  NuvraPlugin::StartFepPanel("名前", "", 2, "OK", "中止", 0);
  engine::Screen::SetResolution(480, 640, false);
  player.Step();
  EXPECT_FALSE(NuvraPlugin::IsFepPanelFinish());
  EXPECT_EQ(std::pair(NuvraPlugin::GetWidth(), NuvraPlugin::GetScaleRatio(240, 240)), std::pair(480, 200.0f));
}

TEST_F(PluginTest, AScreenCanStandInForTheLanguagePanel) {
  Player player(options_, Factory());
  Config::FORM_LANGUAGESELECT = true;
  Ref<Texts> results;
  const auto screenBefore = StockScreens::languageSelect;
  // The screen gets a shared list to write its answer into. The test keeps that list to answer in
  // the screen's place, and the form's name shows which language was selected.
  StockScreens::languageSelect = [&](const auto& languages, int index, const std::string&, Ref<Texts> place) {
    results = place;
    return New<TestForm>(script_, languages.at(index));
  };
  NuvraPlugin::StartLanguagePanel({"日本語", "English"}, 1, "", 0);
  EXPECT_EQ(FormManagerBase::GetInstance()->GetTopForm()->GetTypeName(), "English");
  EXPECT_TRUE(PlayerPrefs::HasKey("_language_pack_new"));
  // Filling one place of the list is what ends the panel. The first reading hands the result out
  // and clears it, so the second finds both places absent.
  results->at(0) = "0";
  EXPECT_TRUE(NuvraPlugin::IsLanguagePanelFinish());
  EXPECT_THAT(NuvraPlugin::GetLanguagePanelResult(), ElementsAre("0", NONE));
  EXPECT_THAT(NuvraPlugin::GetLanguagePanelResult(), ElementsAre(NONE, NONE));
  // The replacement refers to locals of this test, so it must be gone before they are.
  StockScreens::languageSelect = screenBefore;
  Config::FORM_LANGUAGESELECT = false;
}

TEST_F(PluginTest, WorkInTheBackgroundIsAskedUntilItHasEnded) {
  Player player(options_, Factory());
  struct Slow : engine::DeviceWork {
    int polls = 0;
    // Runs for two polls and ends at the third. The result "3" therefore also proves that nobody
    // asked again after the end.
    bool IsRunning() override { return ++polls < 3; }
    std::string GetResult() override { return std::to_string(polls); }
  };
  EXPECT_EQ(AsyncThread::CallStatic([](engine::Device&) { return New<Slow>(); }), "3");
  // A device that offers no work gives an absent result instead of a wait.
  EXPECT_EQ(AsyncThread::CallStatic([](engine::Device&) { return nullptr; }), NONE);
}

TEST_F(PluginTest, ABlockOfPixelsIsReadWholeOrNotAtAll) {
  Player player(options_, Factory());
  // Width 1 and height 2 take four bytes each, highest byte first. One pixel per row follows, in
  // the order alpha, red, green, blue.
  Bytes block = {0, 0, 0, 1, 0, 0, 0, 2, 0xFF, 0xFF, 0, 0, 0xFF, 0, 0, 0xFF};
  EXPECT_THAT(NuvraPlugin::MakeFontTexture(block)->GetARGBPixels(0, 0, 1, 2),
              ElementsAre(static_cast<int>(0xFFFF0000), static_cast<int>(0xFF0000FF)));
  // Takes one byte off at a time, so all lengths from 15 down to 1 must throw. The loop stops at
  // the empty block, which gives no image but isn't an error.
  for (block.pop_back(); !block.empty(); block.pop_back()) EXPECT_THROW(NuvraPlugin::MakeFontTexture(block), Exception);
  EXPECT_FALSE(NuvraPlugin::MakeFontTexture(block));
}

TEST_F(PluginTest, TextsBecomePictures) {
  Player player(options_, Factory());
  const Ref<Image> image = NuvraPlugin::MakeFontTexture("一", static_cast<int>(0xFFFF0000), 20);
  ASSERT_TRUE(image);
  EXPECT_GE(image->GetHeight(), 20);
  int red = 0;
  for (const int pixel : image->GetARGBPixels(0, 0, image->GetWidth(), image->GetHeight())) {
    // Counts fully red pixels alone, as blended edges differ in colour, hence the low bound below.
    red += pixel == static_cast<int>(0xFFFF0000);
  }
  EXPECT_GT(red, 10);
  // Two full-width characters of size 20 take about 40, give or take rounding.
  EXPECT_NEAR(NuvraPlugin::GetFontTextureSize("一二", 20).Width, 40, 1);
}

TEST_F(PluginTest, DescribesTheDesktop) {
  Player player(options_, Factory());
  // The parts of 2022.3.21 run together into one number.
  EXPECT_EQ(NuvraPlugin::GetFenroVarsion(), 2022321);
  EXPECT_EQ(NuvraPlugin::GetReleaseNumber(), "11");
  EXPECT_EQ(NuvraPlugin::GetStatusBarHeight(), 0);
  EXPECT_TRUE(NuvraPlugin::SupportsDepth24());
  EXPECT_TRUE(NuvraPlugin::IsOwner());
  EXPECT_FALSE(NuvraPlugin::GetSafeArea());
  EXPECT_FLOAT_EQ(NuvraPlugin::GetScaleRatio(240, 240), 100);
}
