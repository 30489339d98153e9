#include "framework/language/Language.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "robot/GameTest.h"

TEST_F(GameTest, TheLanguageOfAnEnglishDeviceCanBeChangedAndIsKept) {
  setup_.language = "en";
  Play([](Robot&) {
    EXPECT_EQ(Language::TranslateSoftLabel("話す"), "Talk");
    EXPECT_TRUE(Language::SetLanguagePack(Language::NUVRA_JAPANESE, std::nullopt, true));
  });
  Play([](Robot&) {
    EXPECT_EQ(Language::TranslateSoftLabel("話す"), "話す");
    const std::string sheet = Language::MakeLangPackTemplate(false, 251).orgData;
    const Bytes pack = StringEx::GetBytes(StringUtil::Replace(sheet, ",\"Talk\"", ",\"Praten\""));
    EXPECT_TRUE(Language::SetLanguagePack("https://example.invalid/nl", pack, true));
  });
  Play([](Robot&) { EXPECT_EQ(Language::TranslateSoftLabel("話す"), "Praten"); });
}
