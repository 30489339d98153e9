/*
 * Checks how texts are looked up, filled in and cached. A text is matched against the game's
 * table, then the framework's, with tags, line breaks and tabs brought into the table's form
 * first. Tables, switches and cache are static, so the constructor fills them and the destructor
 * empties them for the next test.
 */
#include "framework/app/ApplicationTest.h"
#include "framework/app/input/KInput.h"
#include "framework/language/Language.h"

using engine::Player;

namespace {

class LanguageTest : public ApplicationTest {
 protected:
  LanguageTest() {
    // Of two rows with the same text the first wins, so "Aye" is never shown. In a row, ¥t stands
    // for a tab and <br> for a line break.
    const TranslationTable::Row rows[] = {
        {"はい", "Yes"},
        {"はい", "Aye"},
        {"いいえ", "No"},
        {"買う¥t売る", "Buy¥tSell"},
        {"一<br>二", "One<br>Two"},
        {"一<br>二¥t三", "One, two¥tThree"},
        {"<co=0070ff>青", "<co=0070ff>Blue"},
        {"右", "<po=r>Right"},
        {"<0>の<1>", "<1> of <0>"},
    };
    for (const TranslationTable::Row& row : rows) Language::textTable_.Add(row);
    Language::SetTranslateEnable(true);
    Language::ClearCache();
  }
  ~LanguageTest() override {
    Language::textTable_ = Language::builtInTextTable_ = {};
    Language::langPackDefines_.reset();
    Language::forceTranslateEnable_ = false;
    Language::ClearCache();
  }
};

}  // namespace

TEST_F(LanguageTest, FindsATextHoweverItIsDressed) {
  const struct {
    // A leading \b keeps a text from being translated. The whole text is tried before its parts:
    // "一\n二\t三" gives "One, two", where its parts alone would give "One<br>Two". A position tag in
    // the text asked for goes before the one in the row.
    std::string text, shown;
  } cases[] = {
      {"", ""},
      {"はい", "Yes"},
      {"\\100<co=FF0000>です\n", "¥100<co=ff0000>です\n"},
      {"\bはい", "はい"},
      {"電源キーを押さないでください。", ""},
      {"はい\t いいえ\t\t多分", "Yes\tNo\t\t多分"},
      {"\tはい", "\tYes"},
      {"買う\t売る", "Buy\tSell"},
      {"一\r\n二", "One<br>Two"},
      {"一\n二\t三", "One, two\tThree"},
      {"<co=0070FF>青</co></bo>", "<co=0070ff>Blue</co></bo>"},
      {"はい</>", "はい</>"},
      {"<po=c>右", "<po=c>Right"},
      {"<po=c", "<po=c"},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(Language::TranslateText(text, true), shown);
}

TEST_F(LanguageTest, LabelsAreTranslatedOneByOneOnlyWhenAsked) {
  // The third round shows that the cached result of the second isn't used when tabs aren't to be
  // checked.
  for (const bool tabCheck : {false, true, false}) {
    EXPECT_EQ(Language::TranslateText("はい\tいいえ", tabCheck), tabCheck ? "Yes\tNo" : "はい\tいいえ");
  }
}

TEST_F(LanguageTest, FillsPlacesWithTranslatedValues) {
  Player player(options_, Factory());
  Language::SetTranslateEnable(true);
  // The values are split at the tab and translated: <0> is "Yes" and <1> is "5". The row turns
  // their order round.
  EXPECT_EQ(Language::LT("<0>の<1>", "はい\t5"), "5 of Yes");
  EXPECT_EQ(Language::LT("あと<0>日", 3), "あと3日");
  EXPECT_EQ(Language::LT("失敗:<0>", IOException("lost")), "失敗:IOException: lost");
  Language::SetTranslateEnable(false);
  // The places are filled even when nothing is translated.
  EXPECT_EQ(Language::LT("<0>の<1>", "はい\t5"), "はいの5");
}

TEST_F(LanguageTest, TheFrameworksTextsComeSecondAndNotInJapanese) {
  Language::builtInTextTable_.Add({"はい", "OK"});
  Language::builtInTextTable_.Add({"戻る", "Back", "返回"});
  Config::LANGUAGE = Language::ENGLISH;
  Language::Init();
  // The game's own "Yes" goes before the framework's "OK", which would only be used if the game
  // had no row.
  EXPECT_EQ(Language::CallTranslateText("はい\t戻る", true), "Yes\tBack");
  Language::langPackDefines_.emplace();
  // With a language pack defined the third column is used.
  EXPECT_EQ(Language::CallTranslateText("戻る", true), "返回");
  Config::LANGUAGE = Language::JAPANESE;
  Language::Init();
  EXPECT_EQ(Language::CallTranslateText("戻る", true), "戻る");
}

TEST_F(LanguageTest, ForcedTranslationRewritesWhatNoTableHas) {
  Language::forceTranslateTable_ = {{"[諾応]", "はい"}, {"(.)円", "$1円!"}};
  Language::forceTranslateEnable_ = true;
  // The patterns apply even behind a \b. 諾 becomes はい, which the table then turns into "Yes", and
  // 五円 keeps its first character through $1.
  EXPECT_EQ(Language::TranslateText("\b諾、五円\b", true), "Yes、五円!");
}

TEST_F(LanguageTest, TheCacheKeepsWhatIsAskedForOnThisDevice) {
  Player player(options_, Factory());
  const auto step = [&](int frames) {
    while (frames-- > 0) player.Step();
  };
  step(1);
  Language::SetTranslateCache("月", "", "Moon");
  EXPECT_EQ(Language::TranslateText("月", true), "月") << "without arguments it is another entry";
  for (int round = 0; round < 2; ++round) {
    // Each use renews the entry: it lasts 38 frames here, though 20 without a use drop it below.
    step(19);
    EXPECT_EQ(Language::LT("月"), "Moon");
  }
  Canvas& canvas = Canvas::GetInstance();
  const InputDevices before = canvas.GetCurrentInputDevice();
  for (const InputDevices device : {InputDevices::Joystick, before}) {
    canvas.SetCurrentInputDevice(device);
    canvas.DecideKeyState();
    // An entry belongs to the input device it was made under. It isn't found under another and is
    // back when the first device returns.
    EXPECT_EQ(Language::GetTranslateCache("月", "").has_value(), device == before);
  }
  step(20);
  EXPECT_EQ(Language::LT("月"), "月");
}
