/*
 * Checks what the game gets when it asks for a text in the chosen language. A lookup passes
 * through the game's own table, the packaged tables and the framework's texts, and is made
 * tolerant of tags, line breaks and tabs; values are filled in afterwards. Further tests cover the
 * sources that are switched on separately: forced translation, wording for a controller, the
 * cache, and the conversion of Hindi for its font.
 */
#include "engine/system/Preferences.h"
#include "framework/graphics/text/Font.h"
#include "framework/language/LanguageFixture.h"

namespace {

class LanguageTest : public LanguageFixture {
 protected:
  void StartInEnglish() {
    Start();
    ASSERT_TRUE(Select(Language::NUVRA_ENGLISH));
    // Rows that are empty or have a single cell must do no harm, and of the two rows for はい the
    // first counts.
    Language::SetTextTable({{"はい", "Yes"},
                            {"はい", "Aye"},
                            {},
                            {"孤独"},
                            {"買う\\t売る", "Buy\\tSell"},
                            {"一<br>二", "One<br>Two"},
                            {"一<br>二\\t三", "One, two\\tThree"},
                            {"<co=0070FF>青", "<co=0070ff>Blue"},
                            {"<co=60, 100,200>紺</co>", "Navy"},
                            {"<co=f00>赤", "Red"},
                            {"<si=9><st=1>朝～夜</si>", "All day"},
                            {"<po=l>右", "<po=r><co=ff0000>Right"},
                            {"\\5です", "It's \\5"},
                            {"<0>の<1>", "<1> of <0>"}});
  }
};

}  // namespace

TEST_F(LanguageTest, FindsATextHoweverItIsDressed) {
  StartInEnglish();
  // A text is looked up as a whole before its parts between tabs, hence "Buy\tSell". Line breaks
  // match <br>, and colours match by value: 0,112,255 is 0070FF and 60,100,200 is 3C64C8. A
  // leading \b is removed and stops the translation. The asker's alignment wins over the table's,
  // so po=c stays although the row says po=r. Broken tags come back unchanged.
  const struct {
    std::string text, shown;
  } cases[] = {
      {"", ""},
      {"はい", "Yes"},
      {"孤独", "孤独"},
      {"\\100<co=FF0000>です\n", "¥100<co=ff0000>です\n"},
      {"\\5です", "It's ¥5"},
      {"\bはい", "はい"},
      {"電源キーを押さないでください。", ""},
      {"はい\t いいえ\t\t多分", "Yes\tNo\t\t多分"},
      {"\tはい", "\tYes"},
      {"買う\t売る", "Buy\tSell"},
      {"一\r\n二", "One<br>Two"},
      {"一\n二\t三", "One, two\tThree"},
      {"<co=0070FF>青</co></bo>", "<co=0070ff>Blue</co></bo>"},
      {"<co=0,112,255>青</co>", "<co=0070ff>Blue"},
      {"<co=3C64C8>紺</co>", "Navy"},
      {"<co=60,100,200>紺</co>", "Navy"},
      {"<co=f00>赤", "Red"},
      {"<si=9><st=1>朝〜夜</si></st>", "All day"},
      {"はい</>", "はい</>"},
      {"<po=c>右", "<po=c><co=ff0000>Right</co>"},
      {"<po=c", "<po=c"},
      // From the framework's texts, the game's labels, the framework's labels, and its texts in further languages
      {"円", "¥"},
      {"設定します", ""},
      {"アイテムが無事に\n届きました", "Your item has<br>arrived."},
      {"話す", "Talk"},
      {"ｾｰﾌﾞ", "Save"},
      {"ロードに失敗しました\n１つ前のデータへ戻しますか？", "Load failed. Return to previous data?"},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(Language::TranslateText(text, true), shown);
}

TEST_F(LanguageTest, LabelsAreTranslatedOneByOneOnlyWhenAsked) {
  StartInEnglish();
  // Goes back to false at the end, so a result found with the tab check mustn't be reused without
  // it.
  for (const bool tabCheck : {false, true, false}) {
    EXPECT_EQ(Language::TranslateText("はい\tいいえ", tabCheck), tabCheck ? "Yes\tNo" : "はい\tいいえ");
  }
}

TEST_F(LanguageTest, FillsPlacesWithTranslatedValues) {
  StartInEnglish();
  // The places are filled by number, not by order: <0> is はい, translated to "Yes", and <1> is 5,
  // so "<1> of <0>" gives "5 of Yes".
  EXPECT_EQ(Language::LT("<0>の<1>", "はい\t5"), "5 of Yes");
  EXPECT_EQ(Language::LT("あと<0>日", 3), "あと3日");
  EXPECT_EQ(Language::LT("失敗:<0>", IOException("lost")), "失敗:IOException: lost");
  Language::SetTranslateEnable(false);
  // With translation off the values are still filled in, but neither they nor the pattern are
  // translated.
  EXPECT_EQ(Language::LT("<0>の<1>", "はい\t5"), "はいの5");
  EXPECT_EQ(Language::TranslateSoftLabel("話す"), "話す");
}

TEST_F(LanguageTest, InJapaneseOnlyTheGamesTablesAreAsked) {
  Start();
  Language::SetSoftLabelTable({{"話す", "はなす"}});
  EXPECT_EQ(Language::LT("話す\t売り切れ\t戻る"), "はなす\t売り切れ\t戻る");
  // The framework's label stays as it is, since Japanese doesn't ask the framework's tables.
  EXPECT_EQ(Language::LT("ﾊｲｽｺｱ"), "ﾊｲｽｺｱ");
}

TEST_F(LanguageTest, TheFrameworkHasAFewTextsInFurtherLanguages) {
  Start();
  // Singapore gets simplified and Taiwan traditional characters. A language without an own version
  // of a text gets English, and Japanese gets nothing at all.
  const struct {
    std::string code, text;
    std::optional<std::string> shown;
  } cases[] = {
      {"zh-SG", "広告まで <0>秒", "广告播放前 <0>秒"},
      {"zh-TW", "広告まで <0>秒", "廣告播放前 <0>秒"},
      {"th-TH", "ﾊｲｽｺｱ", "คะแนนสูงสุด"},
      {"ko-KR", "広告読み込み中", "Loading Advert"},
      {"fr-FR", "広告まで <0>秒", "Ad in <0> sec."},
      {"ja-JP", "広告まで <0>秒", std::nullopt},
  };
  for (const auto& [code, text, shown] : cases) {
    ASSERT_TRUE(LoadOwnPack("@language," + code));
    EXPECT_EQ(Language::TranslateBuiltInMultiLangText(text), shown) << code;
  }
}

TEST_F(LanguageTest, ForcedTranslationRewritesWhatNoTableHas) {
  // The first rule turns 諾 into はい, which is then translated to "Yes". The second has a third
  // column, which is used as the replacement: $1 is 五, so 五両 becomes 五両!.
  Write("force_translation.txt", "// rules\n[諾応]\tはい\n\n(.)両\tunused\t$1両!");
  WriteArchive("xls.bytes", {{"japanese.lproj/item.txt", "0\tお茶\t3"}, {"english.lproj/item.txt", "0\tTea\t3"}});
  StartInEnglish();
  Language::StartForceTranslation();
  EXPECT_EQ(Language::LT("\b諾、五両\b"), "Yes、五両!");
  // Found by pairing the cells of the Japanese and English item tables. The \b that otherwise
  // stops a translation doesn't do so here.
  EXPECT_EQ(Language::LT("\bお茶"), "Tea");
}

TEST_F(LanguageTest, AControllerHasItsOwnWordingWhileItIsInUse) {
  // A blank line separates the touch wording from the one for the controller. The request below
  // matches despite its other alignment and line break, and keeps its own po tag.
  Write("console_en.txt", "// touch\r\n<po=c>Tap<br>here\r\n\r\nPress A\r\n");
  WriteArchive("language.dat", {{"cstext.txt", "ja:\"Yes\"=>\"うん\"\nen: \"<po=c>Yes</po>\" => \"Yes (A)\"\n"}});
  Start();
  Config::FENRO_EDITOR = true;
  // Set before the language is chosen, so that the controller's wording is in force for the
  // lookups.
  engine::Preferences::SetString("JOYSTICK_EMULATION", "Joystick");
  ASSERT_TRUE(Select(Language::NUVRA_ENGLISH));
  EXPECT_EQ(Language::LT("はい"), "Yes (A)");
  EXPECT_EQ(Language::TranslateConsoleText("<po=r>Tap\nhere</po>\r"), "<po=r>Press A");
  engine::Preferences::Remove("JOYSTICK_EMULATION");
  EXPECT_EQ(Language::TranslateConsoleText("Yes"), std::nullopt);
}

TEST_F(LanguageTest, TheCacheKeepsWhatIsAskedForOnThisDevice) {
  Start();
  const auto step = [&](int frames) {
    while (frames-- > 0) player_->Step();
  };
  Language::SetTranslateCache("月", "", "Moon");
  // The arguments belong to the key, and empty arguments differ from none.
  EXPECT_EQ(Language::TranslateText("月", true), "月") << "without arguments it is another entry";
  // Two rounds of 19 steps exceed the 20 after which an unused entry is dropped, so asking must
  // renew it.
  for (int round = 0; round < 2; ++round) {
    step(19);
    EXPECT_EQ(Language::LT("月"), "Moon");
  }
  Canvas& canvas = Canvas::GetInstance();
  const InputDevices before = canvas.GetCurrentInputDevice();
  for (const InputDevices device : {InputDevices::Joystick, before}) {
    canvas.SetCurrentInputDevice(device);
    // The new device takes effect here. The entry is hidden under the joystick and found again
    // under the former device.
    canvas.DecideKeyState();
    EXPECT_EQ(Language::GetTranslateCache("月", "").has_value(), device == before);
  }
  step(20);
  EXPECT_EQ(Language::LT("月"), "月");
}

TEST_F(LanguageTest, HindiIsConvertedForItsFont) {
  Start();
  EXPECT_EQ(Language::UnicodeToChanakya("कि"), "कि");
  // Measured before Hindi is chosen, so these glyphs are taken as they stand. Later the
  // unconverted text must have the same width, which shows that Font converts it.
  const float converted = Font().MeasureWidth("ç·¤");
  ASSERT_TRUE(LoadOwnPack("@language,hi"));
  const struct {
    std::string text, glyphs;
  } cases[] = {
      {"कि 12", "ç·¤ 12"},
      {"स्ति", "çēÌ"},          // the short i goes in front of the whole cluster
      {"कर्म", "·¤×ü"},         // the reph behind its consonant
      {"कर्मी", "·¤×èü"},       // and behind that one's vowel sign
      {"क्य", "ĶØ"},            // a half form
      {"\u0921\u093C", "Ç¸"},  // a nukta
      {"\u093Fक", "\u093Fक"},  // broken clusters stay as far as they got
      {"किक\u094D", "çकक\u094D"},
  };
  for (const auto& [text, glyphs] : cases) EXPECT_EQ(Language::UnicodeToChanakya(text), glyphs) << text;
  EXPECT_EQ(Font().MeasureWidth("कि"), converted);
  // Conversion is off as long as this object lives.
  const Language::ChanakyaOff off;
  EXPECT_EQ(Language::UnicodeToChanakya("कि"), "कि");
}
