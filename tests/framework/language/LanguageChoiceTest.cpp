/*
 * Plays through how the program picks its language: from the device's locale, the player's choice,
 * the player's own pack, or the packs and settings in language.dat. Most tests change the stored
 * state or the packaged files, call Start to run the program again, and compare one line made by
 * Shown. That line joins the selected pack, code and font scale with texts from several tables, so
 * a mix of two languages is noticed. The last tests ask LanguageList and LanguageConfig directly
 * for their matching and parsing rules.
 */
#include "framework/graphics/text/Font.h"
#include "framework/io/storage/Storage.h"
#include "framework/language/LanguageFixture.h"
#include "framework/language/LanguageList.h"
#include "framework/runtime/text/StringUtil.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Record 5 is left out on purpose of the comparison: IN_FRENCH expects the English "Spring" there.
// The oddly cased code FR-fr must come out as fr-FR.
constexpr const char* FRENCH =
    "@title,Français\n@language,FR-fr\n@scale,90%\n#1,Patron\n#3,Parler\n#4,Épuisé\n#6,Été\n";
const std::string IN_JAPANESE = "*Japanese ja-JP 100 しゃちょう 話す 売り切れ 春 夏",
                  IN_ENGLISH = "*English en-US 100 Boss Talk Sold out Spring Summer",
                  IN_FRENCH = "Mine fr-FR 90 Patron Parler Épuisé Spring Été";

class LanguageChoice : public LanguageFixture {
 protected:
  /// The selection and a text of each table.
  static std::string Shown() {
    return StringUtil::Join(" ", Language::GetLanguagePackFile(), Language::GetLanguageCode(), Font::requestFontScale_,
                            Language::LT("社長"), Language::TranslateSoftLabel("話す"), Language::LT("売り切れ"),
                            Language::LT("春"), Language::LT("夏"));
  }

  // Joins what outlives a restart: the preferences, the place of the own pack and the content of
  // its file, which counts as empty when it doesn't exist.
  static std::string Stored() {
    const std::optional<Bytes> own = Storage::Read(Storage::MEDIA_DATAFOLDER, false, Language::CUSTOM_LANG_FILE);
    return StringUtil::Join(" ", PlayerPrefs::GetString(Language::PREF_LANG_PACK),
                            PlayerPrefs::GetInt(Language::PREF_USER_CHANGED), Language::GetCustomLanguagePackLocation(),
                            StringUtil::GetString(own.value_or(Bytes())));
  }

  static std::vector<std::string> Offered() {
    std::vector<std::string> files;
    for (const Language::SystemPack& pack : Language::GetSystemLanguagePackFiles()) files.push_back(pack.file);
    return files;
  }

  static LanguageConfig ReadConfig(const std::string& text) {
    LanguageConfig config;
    // Set before Load, as the settings are to be read as if switching were enabled.
    config.enable_ = true;
    config.Load(pack::ToBytes(text));
    return config;
  }
};

}  // namespace

TEST_F(LanguageChoice, FollowsTheDeviceAndThenThePlayer) {
  Start();
  EXPECT_EQ(Shown(), IN_JAPANESE);
  EXPECT_TRUE(Language::IsLanguageSwitch());
  ASSERT_TRUE(Select(Language::NUVRA_ENGLISH));
  EXPECT_EQ(Shown(), IN_ENGLISH);
  // A restart without any change must keep the choice, although the device still asks for
  // Japanese.
  Start();
  EXPECT_EQ(Shown(), IN_ENGLISH);

  ASSERT_TRUE(LoadOwnPack(FRENCH));
  EXPECT_EQ(Shown(), IN_FRENCH);
  Start();
  EXPECT_EQ(Shown(), IN_FRENCH);
  // This pack names no language and no scale, so it falls back to en-US and 100, and its gaps are
  // filled in English. Patron, Parler and Été must vanish with the French pack.
  ASSERT_TRUE(LoadOwnPack("#5,Lente"));
  EXPECT_EQ(Shown(), "Mine en-US 100 Boss Talk Sold out Lente Summer") << "nothing is left of the former pack";
  ASSERT_TRUE(Select(Language::NUVRA_ENGLISH));
  EXPECT_EQ(Shown(), IN_ENGLISH);
  ASSERT_TRUE(Select(Language::NUVRA_JAPANESE));
  EXPECT_EQ(Shown(), IN_JAPANESE);
}

TEST_F(LanguageChoice, ADeviceWithoutALanguageOfItsOwnGetsEnglish) {
  // Runs in the child process of the death test and reports through stderr, which the matcher
  // reads. Shown is printed once for the French locale and once after Japanese was chosen and the
  // program restarted.
  const auto live = [&] {
    locale_ = {"fr", "FR"};
    Start();
    std::cerr << Shown() << " / ";
    Select(Language::NUVRA_JAPANESE);
    Start();
    std::cerr << Shown();
    // The player goes first, while its folders still exist. _Exit runs no destructors, so the
    // folders have to be removed by hand.
    player_.reset();
    for (const TestFolder* folder : {&folder_, &data_}) std::filesystem::remove_all(folder->Path());
    std::_Exit(0);
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // a new process, which hasn't asked for the locale yet
  EXPECT_EXIT(live(), testing::ExitedWithCode(0), HasSubstr(IN_ENGLISH + " / " + IN_JAPANESE));
}

TEST_F(LanguageChoice, ABrokenPackGivesAMessageAndChangesNothing) {
  // The formula asks for the last 9 characters of "short", which has 5. Record 7 comes from the
  // table item, whose format says "fixed", so a second line is refused. Record 8 points to column
  // 7 of a softkey row that has two columns.
  const struct {
    const char *pack, *message;
  } cases[] = {
      {"#1,Chef\n\n", "Line 2"},
      {"#1,Chef\n#512,x", "no text #512"},
      {"#1,\"=MID(#2,-9)\"\n#2,short", "formula of #00001"},
      {"@appli,99999999999", "@appli"},
      {"<html>one, two</html>", "not a language pack"},
      {"#7,Thé\n,vert", "#00007 must have 1 line"},
      {"@language,ko\n#4,x\n#8,x", "place of #00008"},  // found only when the tables are read
  };
  Start();
  EXPECT_FALSE(Select("Mine")) << "there is none yet";
  // The first round starts from the built-in Japanese, the second from a loaded French pack. A
  // refused pack must leave both the shown texts and the stored state as they were.
  for (const std::string& before : {IN_JAPANESE, IN_FRENCH}) {
    const std::string stored = Stored();
    for (const auto& [pack, message] : cases) {
      EXPECT_FALSE(LoadOwnPack(pack));
      EXPECT_THAT(TakeDialogs(), ElementsAre(HasSubstr(message)));
      EXPECT_EQ(Shown(), before);
      EXPECT_EQ(Stored(), stored);
    }
    ASSERT_TRUE(LoadOwnPack(FRENCH));
  }
}

TEST_F(LanguageChoice, AStoredPackThatHasBrokenGivesWayToTheDevicesLanguage) {
  Start();
  ASSERT_TRUE(LoadOwnPack(FRENCH));
  // Replaces the file behind the program's back, so the damage is met only at the next start.
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, Language::CUSTOM_LANG_FILE, pack::ToBytes("#1,Chef\n#8,x"));
  // The first start reports the broken pack in one dialog. The second shows none, so the pack
  // isn't tried again.
  for (const std::size_t dialogs : {1, 0}) {
    Start();
    EXPECT_EQ(Shown(), IN_JAPANESE);
    EXPECT_EQ(TakeDialogs().size(), dialogs);
  }
}

TEST_F(LanguageChoice, SystemPacksAreListedByPriorityAndMayHaveTwoFiles) {
  // A "!" before the code disables a language, which is why de.csv isn't offered, and neither is a
  // pack in a subfolder. The two French files share title and code, so they become one entry whose
  // name joins both files.
  WriteArchive("language.dat", {{"config.inf", "[language settings]\ncode=ko\npriority=3\ncode=!de\npriority=0"},
                                {"de.csv", "@language,de-DE"},
                                {"fr(cpy).csv", "@title,F\n@language,fr\n@author,a\n#1,Chef\n#3,Parler"},
                                {"fr(org).csv", "@title,F\n@language,fr\n@author,b\n#1,Patron"},
                                {"hk.csv", "@language,zh-HK"},  // not in this build
                                {"ko.csv", "@language,ko-KR\n#1,사장"},
                                {"other/es.csv", "@language,es"}});
  Start();
  EXPECT_THAT(Offered(), ElementsAre("ko.csv", "*Japanese", "*English", "fr(org).csv,fr(cpy).csv"));
  ASSERT_TRUE(Select(Offered()[3]));
  // Both files are in use: "Patron" comes from the first, which wins over "Chef" in the second,
  // and "Parler" from the second, as the first has no record 3.
  EXPECT_EQ(Language::LT("社長\t話す"), "Patron\tParler");
  ASSERT_TRUE(Select("ko.csv"));
  EXPECT_EQ(Language::LT("有償"), "유료") << "what the pack leaves open, the framework may know";
  EXPECT_EQ(Language::LT("データ受信"), "Recieve Data");
  // A name that isn't offered is refused without a dialog, and the current pack stays.
  EXPECT_FALSE(Select("gone.csv"));
  EXPECT_EQ(Language::GetLanguageCode(), "ko-KR");
  EXPECT_THAT(TakeDialogs(), ElementsAre());
  Config::DEBUG = true;
  EXPECT_THAT(Language::MakeLangPackTemplate(false, 100).orgData, testing::StartsWith(R"("@title","한국어")"));
}

TEST_F(LanguageChoice, TheStoredChoiceIsDroppedWhenItsReasonsAreGone) {
  // Each change takes away one thing that the stored English choice rests on, and the next start
  // must then go back to the device's Japanese.
  const struct {
    const char* why;
    std::function<void()> change;
  } cases[] = {
      {"another locale", [] { PlayerPrefs::SetString(Language::PREF_LAST_LOCALE, "en-US"); }},
      {"only a fallback",
       [] {
         // With no match to the locale and no mark that the player chose, the stored pack counts
         // as a mere fallback.
         PlayerPrefs::SetInt(Language::PREF_LANG_MATCH, 0);
         PlayerPrefs::DeleteKey(Language::PREF_USER_CHANGED);
       }},
      {"disabled",
       [&] {
         WriteArchive("language.dat", {{"config.inf", "[language settings]\ncode=!en"}});
       }},
      {"no switching",
       [&] {
         WriteArchive("language.dat", {{"config.inf", "[global settings]\nflag=create"}});
       }},
  };
  Start();
  for (const auto& [why, change] : cases) {
    // Chosen anew in each round, because the start before it has dropped the choice.
    ASSERT_TRUE(Select(Language::NUVRA_ENGLISH));
    change();
    Start();
    EXPECT_EQ(Shown(), IN_JAPANESE) << why;
  }
}

TEST_F(LanguageChoice, WithoutAReadableArchiveTheBuiltInLanguagesRemain) {
  Write("language.dat", "damaged");
  Start();
  EXPECT_THAT(Offered(), ElementsAre("*Japanese", "*English"));
  // An archive that can't be read still leaves both built-in languages, but without the file there
  // is Japanese alone and nothing to switch.
  engine::Files::Remove(data_ / "language.dat");
  Start();
  EXPECT_THAT(Offered(), ElementsAre("*Japanese"));
  EXPECT_FALSE(Language::IsLanguageSwitch());
}

TEST_F(LanguageChoice, ALocaleFindsItsCountryBeforeItsLanguage) {
  Start();
  LanguageList list;
  for (const char* code : {"fr-CA", "fr-FR", "zh-CN", "zh-TW", "zh", "en-US"}) list.offered.push_back({"", "", code});
  // The order of the list doesn't decide alone: fr-BE gets fr-FR although fr-CA stands before it.
  // Chinese goes by script, so HK takes zh-TW and SG takes zh-CN. A language that isn't offered
  // gives null, which the loop turns into "none".
  const std::pair<JLocale, std::string> cases[] = {{JLocale("fr", "CA"), "fr-CA"}, {JLocale("fr", "BE"), "fr-FR"},
                                                   {JLocale("zh", "HK"), "zh-TW"}, {JLocale("zh", "SG"), "zh-CN"},
                                                   {JLocale("en"), "en-US"},       {JLocale("nl", "NL"), "none"}};
  for (const auto& [locale, code] : cases) {
    const Language::SystemPack* const match = list.Match(locale);
    EXPECT_EQ(match ? match->code : "none", code) << locale.ToString();
  }
}

TEST_F(LanguageChoice, TheBadgeShowsUntilTheListWasSeenAndAgainForANewLanguage) {
  const auto showsAfterStart = [&] {
    Start();
    return Language::GetNewLanguageState() == Language::LANGUAGENEW_STATE_DISP;
  };
  EXPECT_TRUE(showsAfterStart());
  Language::SaveNewLanguage();
  EXPECT_FALSE(showsAfterStart());
  // A pack for a language that the saved list didn't have brings the badge back.
  WriteArchive("language.dat", {{"fr.csv", FRENCH}});
  EXPECT_TRUE(showsAfterStart());
}

TEST_F(LanguageChoice, SettingsComeFromTheSectionsOfThisBuildAndElseFromItsDefaults) {
  Start();
  const LanguageConfig config = ReadConfig(
      "ignored\n[Language Settings]\r\n; one\ncode = !fr\npriority = 1\nflag = switch\n"
      "[language settings.en]\nnot read\n[language settings]\nnot read either\n"
      "[language settings.mu]\ncode = ZH\npriority = 1\nflag = Switch | Disable\ncode = ko\npriority = 2\ncolour = "
      "red");
  // The hundreds are the written priority and the rest counts down the entries in their order: fr
  // with 1 gives 103, zh with 1 gives 102, ko with 2 gives 201. The "!" of fr and the Disable of
  // zh lead to the same flags. Japanese and English have priorities without being named, while nl
  // gets 0.
  const std::tuple<const char*, int, int> cases[] = {{"fr-FR", 103, 5}, {"zh-TW", 102, 5}, {"ko", 201, 3},
                                                     {"ja-JP", 200, 3}, {"en-US", 100, 3}, {"nl", 0, 3}};
  for (const auto& [code, priority, flags] : cases) {
    EXPECT_EQ(config.GetLanguageSettings(code).priority_, priority) << code;
    EXPECT_EQ(config.GetLanguageSettings(code).flag_, flags) << code;
  }
  for (const std::string line : {"flag\t= on", "priority = 1", "no value"}) {
    // Lines are counted from the section's head: the blank line is 1, the faulty one 2. Its tab is
    // shown as a space.
    EXPECT_THAT([&] { ReadConfig("\n[language settings]\n\n" + line); },
                testing::ThrowsMessage<FormatException>(HasSubstr("\r\n2:" + StringUtil::Replace(line, "\t", " "))));
  }
}
