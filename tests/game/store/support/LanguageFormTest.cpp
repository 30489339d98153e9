/*
 * Opens the language choice from the title and checks when a choice takes effect. Keeping the
 * present language leaves the title in place, while another one replaces it, also when it comes
 * from a pack in the data folder.
 */
#include "framework/io/storage/Storage.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/play/TitleForm.h"
#include "robot/GameTest.h"
#include "robot/StockRoads.h"

namespace {

using LanguageScreen = GameTest;

}  // namespace

TEST_F(LanguageScreen, OnlyAnotherLanguageRestartsTheTitle) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    const std::function<void()> waysToKeepIt[] = {
        [&] { robot.Back(); }, [&] { robot.Tap("日本語"); },
        [&] { robot.Press("return"); },  // the title must not get the key as well
    };
    for (const auto& leave : waysToKeepIt) {
      // Each round opens the choice anew, so the title must have come back after the one before.
      stock_road::TapLanguageButton(robot);
      leave();
      robot.Step(20);
      ASSERT_TRUE(RefCast<TitleForm>(robot.Top())) << robot.Describe();
      EXPECT_TRUE(Language::Japanese());
    }
    stock_road::TapLanguageButton(robot);
    robot.Tap("English");
    robot.Step(3);
    EXPECT_FALSE(RefCast<TitleForm>(robot.Top()));
    robot.Start();
    EXPECT_TRUE(Language::English());
  });
}

TEST_F(LanguageScreen, OffersAPackThatWasCopiedIntoTheDataFolder) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    const std::string sheet = Language::MakeLangPackTemplate(false, 251).orgData;
    // Puts a new title and language code in front of the rows of the template, which start at the
    // first line beginning with "#. Without such a line substr would throw.
    const std::string pack = "@title,Nederlands\n@language,nl" + sheet.substr(sheet.find("\n\"#"));
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, Language::CUSTOM_LANG_FILE,
                   StringEx::GetBytes(StringUtil::Replace(pack, ",\"Talk\"", ",\"Praten\"")));
    stock_road::TapLanguageButton(robot);
    robot.Tap("Nederlands");
    robot.Step(3);
    EXPECT_EQ(Language::TranslateSoftLabel("話す"), "Praten");
  });
  // A new run must still have the chosen language.
  Play([](Robot&) { EXPECT_EQ(Language::GetLanguageCode(), "nl"); });
}
