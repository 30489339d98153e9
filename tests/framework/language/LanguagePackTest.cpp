/*
 * Tests the path of a language pack from its CSV text to the translated game. A pack is parsed
 * into records by id, formulas are resolved, and a template tells which rows and columns of the
 * game's tables the records replace. The opposite way is covered too: MakeLangPackTemplate writes
 * the sheet for a translator, which may take over existing translations. The last test joins both
 * ways on the real tables, also after the game has changed.
 */
#include "framework/graphics/text/Font.h"
#include "framework/language/BuiltInTexts.h"
#include "framework/language/LanguageFixture.h"
#include "framework/language/LanguageText.h"
#include "framework/language/packs/BuiltInPack.h"
#include "framework/language/packs/LanguagePack.h"
#include "framework/language/packs/PackRows.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/text/StringUtil.h"
#include "tools/pack/LanguageTemplates.h"
#include "tools/pack/Tables.h"

using testing::ElementsAre;
using testing::EndsWith;
using testing::Pair;

namespace {

class LanguagePackTest : public LanguageFixture {
 protected:
  static LanguagePack Read(const std::string& text) { return {{pack::ToBytes(text)}, LanguagePack::ReadFormats()}; }
  static std::string TextOf(std::span<const std::uint8_t> bytes) { return {bytes.begin(), bytes.end()}; }

  /// The tables of the game with a few texts of its code, and the templates that the packer makes of them.
  void PackTheGame(const std::string& texts) const {
    std::vector<std::string> sources;
    pack::PackEntries tables = pack::MakeTables(TEST_DATA "/../../../assets/xls", sources);
    // Replaces the real English texts by the few of the test. The templates are made from the same
    // tables, so their places fit.
    tables[pack::ENGLISH_FOLDER + "text.txt"] = pack::ToBytes(texts);
    engine::Files::Replace(data_ / "xls.dat", pack::MakePackFile(tables));
    for (const auto& [file, content] : pack::MakeLanguageTemplates(tables)) Write(file, TextOf(content));
  }
};

}  // namespace

TEST_F(LanguagePackTest, RowsReferencesAndFormulasGiveTheLinesOfARecord) {
  // The templates decide which ids exist here. Record 4 carries a po tag, which a translation
  // without one has to receive.
  Write("language_pack_template_en.txt", "1,sheet,0-0,a\n2,sheet,1-0,b\n3,sheet,2-0,c\n4,sheet,3-0,<po=c>d</po>");
  Start();
  // MID counts from 1, a negative start counts from the end, and a negative length leaves
  // characters off the end: on "abcde", (2,2) gives "bc" and (-3) gives "cde", while (1,-1) turns
  // 机2 into 机. A later record replaces an earlier one with its lines, and a blank line ends the
  // reading. Circular references and unknown ids stay as written, but a known id without a
  // translation gives an empty text.
  const struct {
    const char* pack;
    int id;
    const char* lines;
  } cases[] = {
      {"\xEF\xBB\xBF\"#00001\",\"a, \"\"b\"\"\"\r\n\"\",c\r\n", 1, "a, \"b\"|c"},
      {"#1,old\n,older\n#1,\"new\n#1x,no\n@note,no\n,on", 1, "\"new|on"},
      {"#1,a\n#9,no\n,no\n\n#1,no", 1, "a"},
      {"#4,x\n,<po=c><po=c>y</po>", 4, "<po=c>x</po>|<po=c>y</po>"},
      {"#1,= #2\n#2,=#00003\n#3,x\n,y", 1, "x|y"},
      {"#1,=#2\n#2,=#3\n#3,\"=MID(#4,1,-1)&'3'\"\n#4,机2", 1, "机3"},
      {"#4,\"=MID(#1,-3) & '!'\"\n#1,abcde", 4, "<po=c>cde!</po>"},
      {"#1,\"=mid(#2,2,2)&' and 'rest\"\n#2,=#3\n#3,abcde", 1, "bc and "},
      {"#4,=#1\n#1,x", 4, "<po=c>x</po>"},
      {"#1,=#2\n#2,=#1", 1, "=#2"},
      {"#1,=#9", 1, "=#9"},
      {"#1,=#2", 1, ""},
      {"#1,= + <0>P", 1, "= + <0>P"},
  };
  for (const auto& [pack, id, lines] : cases)
    EXPECT_EQ(lang::Join(Read(pack).Records().Find(id)->To, "|"), lines) << pack;
}

TEST_F(LanguagePackTest, APackThatIsCutAnywhereLoadsOrIsRefused) {
  Start();
  const std::string whole =
      "\"@language\",\"zh-HK\"\n\"#1\",\"=MID(#2,1,-1)&'é'\"\n,\"x\"\n\"#2\",\"<po=c>老闆\"\n\"#3\",\"=#1\"\n";
  // Cuts at every byte, also inside quotes, formulas and UTF-8 characters. A pack either loads
  // silently or is refused with exactly one dialog.
  for (std::size_t length = 0; length <= whole.size(); ++length) {
    const bool isLoaded = LoadOwnPack(whole.substr(0, length));
    EXPECT_EQ(TakeDialogs().size(), isLoaded ? 0 : 1) << length;
  }
  // The last round loaded the uncut pack. Its folders go from the exact country over the related
  // zh-TW to the bare language.
  EXPECT_THAT(Host::Get().LanguagePackFolders(), ElementsAre("zh-HK", "zh-TW", "zh"));
}

TEST_F(LanguagePackTest, TheHeaderIsReadUpToTheFirstRecord) {
  const Language::LanguagePackInfo info = Language::GetLanguagePackInfo(pack::ToBytes(
      " \"@TITLE\" , \"Mine\" \r\n@language,zh_-hk 2\n@version,v2.51 - Do not change\n@author,Ann\n#1,x\n@scale,90"));
  // The known code replaces the title "Mine" by the language's own name, and the rest of the code
  // and version lines is cut off. The scale stays empty, as it follows the first record.
  EXPECT_EQ(StringUtil::Join("|", info.Title, info.Code, info.Version, info.Author, info.Scale),
            "中文(香港繁體)|zh-hk|2.51|Ann|");
}

TEST_F(LanguagePackTest, TranslationsTakeThePlacesOfTheirSources) {
  // Record 1 has two lines and two places, so it is replaced in row 0 and again in row 2.
  Write("language_pack_template_en.txt", "1,Sheet,0-1&2-1,b\n,,,c\n2,sheet,0-3,d\n3,sheet,1-1,f\n4,sheet,0-0,a");
  Start();
  const LanguagePack pack = Read("#1,1\n,2\n,3\n#2,4\n#3,5");
  // A backslash before a tab keeps the tab inside its cell, so "f" is column 1 of row 1, where
  // record 3 expects it.
  const std::string sheet = "a\tb\tc\td\ne\\\te\tf\t\n\tb\tc\n";
  // Three lines take the place of two, b and c, and "d" is still found although the cells have
  // moved. Folder, case and the trailing \r of the file name don't matter.
  EXPECT_EQ(TextOf(pack.Convert("fr/SHEET.txt\r", pack::ToBytes(sheet))), "a\t1\t2\t3\t4\ne\\\te\t5\t\n\t1\t2\t3\n");
  for (const char* other : {"sheet.inf", "text.txt"})
    EXPECT_EQ(TextOf(pack.Convert(other, pack::ToBytes(sheet))), sheet);
}

TEST_F(LanguagePackTest, FontsShrinkWhereTheTranslationIsLonger) {
  const auto letters = [](int count) { return std::string(count, 'x'); };
  Write("language_pack_template_en.txt", "1,text,0-1," + letters(80) + "\n2,text,2-1,too short to count");
  Start();
  // The scale is the ratio of the lengths: 80 letters against 99 give 80. A slight excess such as
  // 83 is ignored, and 200 letters stop at 75 instead of 40. Thai gets 68 where other languages
  // get 80. A scale in the header overrules this, with 0 standing for 100.
  const std::pair<std::string, int> cases[] = {{"#1," + letters(99) + "\n#2,x", 80},
                                               {"#1," + letters(83), 100},
                                               {"#1," + letters(200), 75},
                                               {"@language,th\n#1," + letters(99), 68},
                                               {"@scale,0\n#1," + letters(200), 100},
                                               {"@scale,120", 120}};
  for (const auto& [pack, scale] : cases) {
    ASSERT_TRUE(LoadOwnPack(pack));
    EXPECT_EQ(Font::requestFontScale_, scale) << pack;
    EXPECT_EQ(Language::IsShortWords(), scale >= 100);
  }
}

TEST_F(LanguagePackTest, TheSheetHasFormulasOnlyWhereTheyGiveTheTextBack) {
  // Record 2 repeats "Desk " from record 1, so it becomes a formula: MID(#00001,1,-1) drops the 2
  // and '+10' is added. Record 4 equals record 3 and refers to it, but the repeated "12" is
  // written out. Record 8 loses its po tags, and with them the line that held nothing else.
  Write("language_pack_template_en.txt",
        "1,text,0-1,Desk 2\n2,text,1-1,Desk +10\n3,text,2-1,\"Hi\"\n4,text,3-1,\"Hi\"\n5,text,4-1,\"Hi\"2\n"
        "6,text,5-1,12\n7,text,6-1,12\n8,text,7-1,<po=c>One</po>\n,,,<po=c>\n,,,Two");
  Start();
  const Language::TranslatorSheet sheet = Language::MakeLangPackTemplate(false, 205);
  EXPECT_EQ(sheet.file, "output.csv");
  EXPECT_EQ(sheet.orgData, R"("@title","English"
"@language","en-US"
"@scale","auto"
"@appli","25 - Do not change"
"@version","2.05 - Do not change"
"@author","nuvrawerk"
"#00001","Desk 2"
"#00002","=MID(#00001,1,-1)&'+10'"
"#00003","""Hi"""
"#00004","=#00003"
"#00005","""Hi""2"
"#00006","12"
"#00007","12"
"#00008","One"
,"Two")");
}

TEST_F(LanguagePackTest, TheSheetTakesOverWhatIsTranslatedAlready) {
  // The other game numbers the same text 9 instead of 1. Its own template gives the Japanese
  // source 社長, by which しゃちょう finds its way to record 1.
  WriteArchive("language.dat", {{"farm/farm_fr.csv", "@language,fr\n#9,Patron"},
                                {"farm/farm_kana.csv", "@title,かな\n@language,ja\n#9,しゃちょう"},
                                {"farm/language_pack_template_ja.txt", "9,text,0-1,社長"}});
  Start();
  const Language::TranslatorSheet sheet = Language::MakeLangPackTemplate(true, 251, true);
  EXPECT_EQ(sheet.file, "output_kana.csv");
  EXPECT_THAT(sheet.copyData.value(), EndsWith("\"@author\",\"\"\n\"#00001\",\"しゃちょう\""));
  EXPECT_EQ(lang::ReadLangPackRecords(sheet.orgData).begin()->first, 3) << "2 is the framework's to translate";

  WriteArchive("language.dat", {});
  ASSERT_TRUE(LoadOwnPack("@language,fr-CA\n#1,\"le \"\"boss\"\"\""));
  Config::DEBUG = true;
  const Language::TranslatorSheet french = Language::MakeLangPackTemplate(false, 251);
  EXPECT_EQ(french.file, "output_fr_CA.csv");
  // ReadLangPackRecords leaves doubled quotes as they are in the file.
  EXPECT_THAT(lang::ReadLangPackRecords(french.orgData)[1], ElementsAre("le \"\"boss\"\""));
}

TEST_F(LanguagePackTest, BuiltInPacksPairTheirLinesByIndex) {
  // Static, so that the bytes outlive the test that registers them.
  static const Bytes archive = pack::MakePackFile({{"ja.csv", pack::ToBytes("0,甲\n\"2\",\"乙, 丙\"")},
                                                   {"en.csv", pack::ToBytes("0,A")},
                                                   {"pt.csv", pack::ToBytes("2,B\n3,C")}});
  engine::PackagedData::AddBuiltIn("NuvraLibrary.resource.langpack.bytes", archive);
  Start();
  // Index 2 is the one that both files have: 0 is missing in pt and 3 in ja. The English "A"
  // doesn't fill the gap, and pt-BR is served by pt.
  EXPECT_THAT(lang::GetBuiltInLanguagePack("pt-BR", true), ElementsAre(Pair("乙, 丙", "B")));
  ASSERT_TRUE(LoadOwnPack("@language,pt-BR"));
  EXPECT_EQ(Language::LT("乙, 丙"), "B");
}

TEST_F(LanguagePackTest, ASheetOfTheRealGameReachesEveryTextAlsoAfterAnUpdate) {
  PackTheGame("古\tOld\n社長\tBoss");
  Start();
  const std::string sheet = Language::MakeLangPackTemplate(false, 251).orgData;
  std::string translated = "@language,nl";
  for (auto [id, lines] : lang::ReadLangPackRecords(sheet)) {
    // The mark shows later which texts came through the pack. Records with a reference stay
    // unmarked, since they receive the mark of the text they refer to.
    if (!lines[0].starts_with("=#") && !lines[0].starts_with("=MID")) lines[0].insert(0, "~");
    translated += lang::RecordText(id, lines);
  }

  // The update drops a text, adds three and moves 社長 from row 1 to row 3 with new English. The old
  // pack must still find it and give "~Boss", while the unknown 新 falls back to the game's "New".
  PackTheGame("新\tNew\n\\\tYen\n人\tpeople\n社長\tChief");
  ASSERT_TRUE(LoadOwnPack(translated));
  EXPECT_EQ(Language::LT("社長\t新\t確認"), "~Boss\tNew\t~Message");
  EXPECT_EQ(Language::TranslateSoftLabel("確認"), "~Check");
  for (const auto& [japanese, english] : BUILTIN_SOFTLABEL_TABLE) {
    EXPECT_EQ(Language::TranslateSoftLabel(std::string(japanese)), "~" + std::string(english));
  }

  JarInflater tables(lang::ReadPackaged("xls.dat").value());
  const auto read = [&](const std::string& file, bool usePack) {
    tables.useLanguagePack_ = usePack;
    return TextOf(tables.GetData(file).value());
  };
  for (const std::string& file : StringUtil::Cut(read("scr.inf", false), "\n")) {
    const std::string english = read(file, false), dutch = read(file, true);
    // The pack must change exactly those tables that have an English version.
    EXPECT_EQ(dutch != english, tables.Exist(pack::ENGLISH_FOLDER + file)) << file;
    // Without the marks both must be equal, so no cell was moved, lost or filled with a wrong
    // text.
    EXPECT_TRUE(StringUtil::Replace(dutch, "~", "") == StringUtil::Replace(english, "~", "")) << file;
  }
}
