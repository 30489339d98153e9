/*
 * Checks that a chosen language outlasts a restart and that texts, pictures and names follow it.
 * The device's language is put into setup_ before a Play, while a pack chosen inside the game is
 * set through Language. Between two runs of one test the device's language may change, which
 * separates stored texts from those that are looked up again.
 */
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/images/Image.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/BootForm.h"
#include "game/screens/FormManager.h"
#include "robot/Battles.h"
#include "robot/GameTest.h"

TEST_F(GameTest, TheLanguageOfAnEnglishDeviceCanBeChangedAndIsKept) {
  setup_.language = "en";
  Play([](Robot&) {
    EXPECT_EQ(Language::TranslateSoftLabel("話す"), "Talk");
    EXPECT_TRUE(Language::SetLanguagePack(Language::NUVRA_JAPANESE, std::nullopt, true));
  });
  Play([](Robot&) {
    // The device is still English, so the Japanese text shows that the stored choice wins over the
    // device.
    EXPECT_EQ(Language::TranslateSoftLabel("話す"), "話す");
    const std::string sheet = Language::MakeLangPackTemplate(false, 251).orgData;
    // The comma and the quotes belong to the pattern, so a whole cell is exchanged and not a
    // longer text that merely contains the word.
    const Bytes pack = StringEx::GetBytes(StringUtil::Replace(sheet, ",\"Talk\"", ",\"Praten\""));
    EXPECT_TRUE(Language::SetLanguagePack("https://example.invalid/nl", pack, true));
  });
  // The pack isn't handed over again; the changed word must come from what the run before has
  // stored.
  Play([](Robot&) { EXPECT_EQ(Language::TranslateSoftLabel("話す"), "Praten"); });
}

TEST_F(GameTest, TheFrameworksPicturesFollowASwitchOfTheLanguage) {
  setup_.paints = true;
  Play([](Robot& robot) {
    constexpr int privacyButton = 15;
    // Fetches the picture from the table at each call instead of keeping a reference, so the
    // second call reads what the boot has put there after the switch.
    const auto pixels = [] {
      Image& picture = *Nuvralib::img()[privacyButton];
      picture.Use();
      return picture.GetARGBPixels(0, 0, picture.GetWidth(), picture.GetHeight());
    };
    robot.GoToTitle();
    const std::vector<int> before = pixels();
    ASSERT_TRUE(Language::SetLanguagePack(Language::NUVRA_ENGLISH, std::nullopt, true));
    // The pictures are compared after another boot, as setting the pack alone isn't expected to
    // change those already loaded.
    FormManager::GetInstance()->ChangeCurrentForm(World().frmBoot_);
    robot.GoToTitle();
    EXPECT_NE(pixels(), before);
  });
}

TEST_F(GameTest, NamesThatNobodyTypedFollowTheLanguage) {
  Play([](Robot& robot) {
    robot.Start();
    // Only the first name of one person is typed. Its control character must come through the save
    // unchanged.
    robot.Company().staffs_.ElementAt(0)->SetFirstName("ピザ\b");
    robot.Save();
  });
  setup_.language = "en";
  Play([](Robot& robot) {
    robot.Continue();
    const auto& staffs = robot.Company().staffs_;
    EXPECT_EQ(staffs.ElementAt(0)->GetFirstName(), "ピザ\b");
    // The typed first name stays, while the last name of the same person comes from the table in
    // the new language. The two names are therefore followed separately.
    EXPECT_EQ(staffs.ElementAt(0)->GetLastName(), staffs.ElementAt(0)->staffData_->lastName_);
    EXPECT_EQ(staffs.ElementAt(1)->GetFirstName(), staffs.ElementAt(1)->staffData_->firstName_);
    EXPECT_EQ(robot.Company().platformName_, robot.Company().GetMyPlatformData()->GetOriginalName());
  });
}

TEST_F(GameTest, ATitleWithoutANameOfItsOwnFollowsTheLanguage) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot);
    // Gives the title the very name that the game makes for it, so it counts as one that nobody
    // chose.
    World().proposal_->gameName_ = World().proposal_->GetName(Proposal::NAME_TYPE_PROPOSAL);
    robot.Save();
  });
  setup_.language = "en";
  Play([](Robot& robot) {
    ContinueBattle(robot);
    const Proposal& title = *World().proposal_;
    // GetName now answers in English, so a Japanese name kept from the save would differ here.
    EXPECT_EQ(title.gameName_, title.GetName(Proposal::NAME_TYPE_PROPOSAL));
  });
}
