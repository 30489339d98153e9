/*
 * Enters texts into the input panel by queued dialog answers, virtual keys and taps, and checks
 * what it hands back. Open() shows a panel whose callback collects into results_, and the
 * following steps let the panel take its input. An answer has to be queued before the frame that
 * consumes it. The panel runs beside the frames except in one test, which switches the setting off
 * and uses the form of Show() that returns the result.
 */
#include "base/Finally.h"
#include "engine/input/Input.h"
#include "framework/forms/DeviceGame.h"
#include "framework/forms/panel/MainPanel.h"
#include "framework/language/Language.h"

using engine::Dialogs;
using engine::VirtualInput;
using nfw::panel::MainPanel;
using testing::ElementsAre;
using testing::IsEmpty;

class PanelTest : public DeviceGameTest {
 protected:
  PanelTest() {
    Config::GUI_INPUTPANEL = true;
    form_->SetSoftLabel("メニュー", "戻る");
    Step();
  }
  // Config is shared by all tests, so the setting must not stay on. This runs before the base
  // destructor, whose last frames already see it switched off.
  ~PanelTest() override { Config::GUI_INPUTPANEL = false; }

  /// Nobody but the framework holds the panel.
  void Open(const std::string& text, int maxLength = 10, int mode = MainPanel::KANA) {
    // results_ holds only what the latest panel returned, so tests can open several in turn and
    // compare the whole list.
    results_.clear();
    New<MainPanel>("会社名の入力", text, maxLength, mode, "会社名")->Show(Screen(), [this](const auto& result) {
      results_.push_back(result);
    });
  }
  // The caller has to keep the returned object in a variable; dropped at once, it would set the
  // language back before the test begins.
  static auto SpeakEnglish() {
    Config::LANGUAGE = Language::ENGLISH;
    Language::Init();
    return Finally([] { Config::LANGUAGE = Language::JAPANESE; });
  }
  void Press(int key) {
    VirtualInput::Key(key);
    Step(4);
  }

  std::vector<MainPanel::Result> results_;
};

TEST_F(PanelTest, OnlyAChangedNameGetsTheEndMark) {
  // The "\b" at the end marks a name that was changed in KANA mode. An empty `typed` leaves the
  // text as it was, so a mark it already had stays there, while ALPHA mode takes it off. A line
  // break becomes a space, and NUMBER mode trims ordinary and full-width spaces and adds no mark.
  const struct {
    std::string before, typed;
    int mode;
    std::string result;
  } CASES[] = {
      {"ひので", "あおぞらや", MainPanel::KANA, "あおぞらや\b"},
      {"ひので", "", MainPanel::KANA, "ひので"},
      {"ひので\b", "", MainPanel::KANA, "ひので\b"},
      {"", " a\nb", MainPanel::KANA, " a b\b"},
      {"", "　123 ", MainPanel::NUMBER, "123"},
      {"abc\b", "", MainPanel::ALPHA, "abc"},
  };
  for (const auto& [before, typed, mode, result] : CASES) {
    Dialogs::AnswerNext(0, typed);
    Open(before, 10, mode);
    Step();
    EXPECT_THAT(results_, ElementsAre(result));
  }
}

TEST_F(PanelTest, ARefusedTextIsExplainedAndAskedForAgain) {
  // A full-width character counts as two: six of them need 12 where 10 are allowed, and the
  // message names the limit as five full-width ones.
  const struct {
    std::string typed;
    int maxLength, mode;
    std::string message;
  } CASES[] = {
      {"あいうえおか", 10, MainPanel::KANA, "全角5文字以内にして下さい"},
      {"abcd", 3, MainPanel::KANA, "3文字以内にして下さい"},
      {"12345", 4, MainPanel::NUMBER, "4文字以内にして下さい"},
      {"much/too/long", 10, MainPanel::KANA, "システムの都合上 / | < > は使えません"},
      {"a/';", 10, MainPanel::KANA, "システムの都合上 '; は使えません"},
      {"\b 　\b", 10, MainPanel::KANA, "会社名を入力して下さい"},
      {"abc😀", 10, MainPanel::KANA, "利用できない文字があります"},
      {"שלום", 10, MainPanel::KANA, "利用できない文字があります"},
      {"a\\b", 10, MainPanel::KANA, "利用できない文字があります"},
  };
  for (const auto& [typed, maxLength, mode, message] : CASES) {
    Dialogs::AnswerNext(0, typed);
    // Closes the message about the refused text. The panel stays open behind it, so the third
    // answer below reaches the same panel.
    Dialogs::AnswerNext(0);
    Open("", maxLength, mode);
    Step(2);
    EXPECT_THAT(TakeCalls(), ElementsAre("dialog: ﾒｯｾｰｼﾞ: " + message));
    EXPECT_THAT(results_, IsEmpty());
    Dialogs::AnswerNext(0, "あ");
    Step();
    // Only the beginning is compared, since KANA mode adds the end mark and NUMBER mode does not.
    EXPECT_THAT(results_, ElementsAre(testing::Optional(testing::StartsWith("あ"))));
  }
}

TEST_F(PanelTest, FormsRestWithoutLabelsWhileItIsOpen) {
  form_->notes = true;
  Open("ひので");
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("Office draw", "Office draw"));
  EXPECT_EQ(Screen().GetSoftLabelR(), "");
  // Answer 1 cancels: the typed text is dropped and the callback gets no value.
  Dialogs::AnswerNext(1, "ignored");
  Step();
  EXPECT_THAT(results_, ElementsAre(std::nullopt));
  EXPECT_TRUE(Screen().CheckInputGuard());
  EXPECT_EQ(Screen().GetSoftLabelR(), "戻る");
  Step();
  EXPECT_THAT(Take(), testing::Contains("Office update"));
}

TEST_F(PanelTest, TheKeyThatOpensItDoesNotCloseItAndTheOneThatClosesItDoesNotReopenIt) {
  form_->onUpdate = [this] {
    // Would open a new panel whenever the game below saw the key, so a press that leaks through
    // when the panel closes would show up as a second one.
    if (Screen().CheckKeyPulse(Canvas::KEY_SELECT)) Open("ab");
  };
  const auto holdReturn = [this] {
    VirtualInput::HoldKey(engine::key::Return, true);
    Step(5);
    VirtualInput::HoldKey(engine::key::Return, false);
    Step(5);
  };
  holdReturn();
  ASSERT_TRUE(FepPanel::Current());
  VirtualInput::Type("cあ");
  Step(2);
  holdReturn();
  // The typed text has replaced the "ab" that the panel was opened with.
  EXPECT_THAT(results_, ElementsAre("cあ\b"));
  EXPECT_FALSE(FepPanel::Current());

  Press(engine::key::Return);
  Press(engine::key::Escape);
  EXPECT_THAT(results_, ElementsAre(std::nullopt));
  // Escape closed the panel and must not reach the game as well, where it could ask about ending
  // it.
  EXPECT_FALSE(Manager().CheckShowTerminationDialog());
}

TEST_F(PanelTest, ItsButtonsTakeTheTouchesFromTheScreenBelow) {
  // Covers the whole view of 240 by 320 units, so any touch that got past the panel would leave a
  // note in the log.
  form_->onDraw = [](SurfaceBase& surface) { surface.AddTouchComponent(1, 0, 0, 240, 320, 0); };
  for (const auto& [x, result] : {std::pair<float, MainPanel::Result>(360, "ab"), {120, std::nullopt}}) {
    Open("ab");
    Step(4);
    VirtualInput::Tap(x, 370);
    Step(8);
    EXPECT_THAT(results_, ElementsAre(result));
    EXPECT_THAT(Take(), IsEmpty());
  }
}

TEST_F(PanelTest, TheBlockingFormAsksAgainOnceAndKeepsTheLabels) {
  Config::GUI_INPUTPANEL = false;
  // The call to Show() below returns only when the input is over, so all three answers must wait
  // beforehand: the refused text, the closing of the message and the accepted text. The second
  // input starts from the refused "a|b".
  Dialogs::AnswerNext(0, "a|b");
  Dialogs::AnswerNext(0);
  Dialogs::AnswerNext(0, "ab");
  EXPECT_EQ(New<MainPanel>("名", "", 10, MainPanel::KANA, std::nullopt)->Show(Screen()), "ab\b");
  EXPECT_THAT(TakeCalls(), ElementsAre("input: 名: ", testing::StartsWith("dialog: "), "input: 名: a|b"));
  EXPECT_FALSE(FepPanel::Current());
  EXPECT_FALSE(Dialogs::IsOpen());
  EXPECT_EQ(Screen().GetSoftLabelL(), "メニュー");
}

TEST_F(PanelTest, InEnglishTheMissingItemIsNamedAsWithinASentence) {
  const auto english = SpeakEnglish();
  const std::pair<std::optional<std::string>, std::string> CASES[] = {{std::nullopt, "name"}, {"ﾆｯｸﾈｰﾑ ", "nickname"}};
  for (const auto& [item, name] : CASES) {
    Dialogs::AnswerNext(0, " ");
    Dialogs::AnswerNext(0);
    Dialogs::AnswerNext(0, "a");
    New<MainPanel>("", "", 10, MainPanel::KANA, item)->Show(Screen(), [](const auto&) {});
    Step(3);
    EXPECT_THAT(TakeCalls(), ElementsAre(testing::EndsWith(": Please enter the " + name)));
  }
}

TEST_F(PanelTest, InEnglishTheLimitIsAWidth) {
  const auto english = SpeakEnglish();
  Dialogs::AnswerNext(0, "Twelve chars");
  Open("");
  Step();
  EXPECT_THAT(results_, ElementsAre("Twelve chars\b"));

  const std::string tooWide = "A name that is far too wide";
  Open(tooWide);
  Step();
  const std::string shown = IApplication::GetCurrentApp().GetGUI_InputText();
  // The text offered is cut by its width, so it may hold more than 10 characters although 10 is
  // the limit passed in.
  EXPECT_THAT(shown.size(), testing::AllOf(testing::Gt(10), testing::Le(13)));
  Dialogs::AnswerNext(0, shown + "xx");
  Dialogs::AnswerNext(0);
  // Giving back the shortened text exactly as shown counts as no change, so the result is the full
  // name without an end mark.
  Dialogs::AnswerNext(0, shown);
  Step(3);
  EXPECT_THAT(TakeCalls(), ElementsAre(testing::StartsWith("dialog: ")));
  EXPECT_THAT(results_, ElementsAre(tooWide));
}
