/*
 * Checks the dialogs of the device, which TestDevice answers and writes down, and the panels the
 * application shows itself, which are driven by virtual keys and taps. A panel is started, gets
 * its input over some frames, and is then asked whether it has finished and with what result.
 * Panels run in the frames of the player, so nothing happens between a key and its check unless
 * the player steps.
 */
#include <thread>

#include "engine/input/Input.h"
#include "engine/input/InputLatch.h"
#include "engine/input/VirtualInput.h"
#include "engine/render/Camera.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/platform/NuvraPlugin.h"

using engine::Player;
using engine::VirtualInput;
using testing::ElementsAre;

using DialogTest = ApplicationTest;

TEST_F(DialogTest, APositiveAnswerOpensTheLink) {
  Player player(options_, Factory());
  for (const int answer : {Dialog::BUTTON_OK, Dialog::BUTTON_YES, Dialog::BUTTON_NO, Dialog::BUTTON_CANCEL}) {
    script_.Take();
    device_->answer = answer;
    Dialog dialog(Dialog::DIALOG_YESNO, "確認");
    // The tab parts the text from the link: the dialog shows what stands before it, with <br> as a
    // line break, and the rest is opened only after OK or Yes.
    dialog.SetText("一行<br>二行\thttps://a.invalid/");
    EXPECT_EQ(dialog.Show(), answer);
    EXPECT_EQ(script_.calls.at(0), "dialog 確認: 一行\n二行");
    EXPECT_EQ(script_.calls.size(), answer == Dialog::BUTTON_OK || answer == Dialog::BUTTON_YES ? 2u : 1u);
  }
}

TEST_F(DialogTest, OneThatOpensAfterTheClearStandsOnThePaintedScreen) {
  Player player(options_, Factory());
  player.Step();
  std::function<void()>& beforeClear = engine::Camera::Main().onPreRender;
  beforeClear = [] {
    // Posted from another thread so that it waits in the queue. On the UI thread it would run at
    // once, inside the camera's callback.
    std::thread([] { Host::Get().RunOnUiThread([] { Dialog(Dialog::DIALOG_INFO, "確認").Show(); }, false); }).join();
  };
  script_.Take();
  player.Step();
  // The main camera's callback would otherwise open the dialog again in each later frame.
  beforeClear = nullptr;
  // One update with two draws: the dialog came within a single frame, and the picture was painted
  // again after it.
  EXPECT_THAT(script_.calls, ElementsAre("update", "draw", "dialog 確認: ", "draw"));
}

class GuiDialogTest : public ApplicationTest {
 protected:
  GuiDialogTest() { module_.configuration.push_back({"GUI_INPUTPANEL", true}); }
  ~GuiDialogTest() override { Config::GUI_INPUTPANEL = false; }

  static void Wait() {
    for (int frame = 0; frame < 3; ++frame) Player::Get().Step();
  }
  // Waits before the first key too, so that a panel just started is ready for it.
  static void Press(const std::vector<int>& keyCodes) {
    Wait();
    for (const int keyCode : keyCodes) {
      VirtualInput::Key(keyCode);
      Wait();
    }
  }
};

TEST_F(GuiDialogTest, AMessageEndsWithTheMarkedButton) {
  using namespace engine::key;
  // Return, Space and Escape each end with the marked button. The mark begins at the first one and
  // stops at the ends: two steps to the right over A and B still give No. An error has the one
  // result OK whatever its labels, and a kind without named buttons gives the index, here 3 after
  // three steps.
  const struct {
    int kind;
    std::optional<std::string> buttons;
    std::vector<int> keyCodes;
    int result;
  } CASES[] = {
      {Dialog::DIALOG_YESNO, "A,B", {Left, Return}, Dialog::BUTTON_YES},
      {Dialog::DIALOG_YESNO, "A,B", {Right, Right, Space}, Dialog::BUTTON_NO},
      {Dialog::DIALOG_YESNOCANCEL, {}, {Right, Escape}, Dialog::BUTTON_NO},
      {Dialog::DIALOG_ERROR, "A,B", {Right, Return}, Dialog::BUTTON_OK},
      {9, "A,B,C,D", {Right, Right, Right, Return}, 3},
  };
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  for (const auto& [kind, buttons, keyCodes, result] : CASES) {
    application.StartGUI_Dialog(kind, "確認", "本当？", buttons);
    Press(keyCodes);
    EXPECT_TRUE(application.IsEndGUI());
    EXPECT_EQ(application.GetGUI_Result(), result) << kind;
  }

  application.StartGUI_Dialog(Dialog::DIALOG_YESNO, "確認", "本当？", {});
  Wait();
  // On a screen 240 wide, 160 lies right of the middle, where No stands.
  VirtualInput::Tap(160, 180);
  Wait();
  EXPECT_EQ(application.GetGUI_Result(), Dialog::BUTTON_NO);
}

TEST_F(GuiDialogTest, AnInputLeavesTheKeysToAnInputMethod) {
  Player player(options_, Factory());
  NuvraPlugin::StartFepPanel("名前", "", 2, "OK", "中止", 0);
  VirtualInput::Compose("しゃちょう");
  // While a composition is open, Return belongs to the input method and mustn't close the panel.
  Press({engine::key::Return});
  EXPECT_FALSE(NuvraPlugin::IsFepPanelFinish());
  // The finished word takes the place of the composed reading, which is missing from the result
  // below.
  VirtualInput::Type("社長");
  Wait();
  VirtualInput::Type("A");  // in the same frame as the key
  VirtualInput::Key(engine::key::Return);
  Wait();
  EXPECT_TRUE(NuvraPlugin::IsFepPanelFinish());
  EXPECT_THAT(NuvraPlugin::GetFepPanelResult(), ElementsAre("社長A", "社長A"));

  NuvraPlugin::StartFepPanel("名前", "社長", 2, "OK", "中止", 0);
  Press({engine::key::Space});
  EXPECT_FALSE(NuvraPlugin::IsFepPanelFinish()) << "a space is part of the text";
  // Down leaves the text, so this Space presses a button. It cancels, and both results are empty.
  Press({engine::key::Down, engine::key::Space});
  EXPECT_TRUE(NuvraPlugin::IsFepPanelFinish());
  EXPECT_THAT(NuvraPlugin::GetFepPanelResult(), ElementsAre(std::nullopt, std::nullopt));
}

TEST_F(GuiDialogTest, TypingReplacesASuggestionButGoesOnWithWhatWasTypedLast) {
  Player player(options_, Factory());
  // The order of the pairs matters. "新社" is a mere suggestion, so "会" replaces it. The second
  // panel begins with "会", the text entered last, so "社" is added to it.
  for (const auto& [before, typed, after] : {std::array{"新社", "会", "会"}, {"会", "社", "会社"}}) {
    NuvraPlugin::StartFepPanel("名前", before, 2, "OK", "中止", 0);
    Wait();
    VirtualInput::Type(typed);
    Press({engine::key::Return});
    EXPECT_THAT(NuvraPlugin::GetFepPanelResult(), ElementsAre(after, after));
  }
}

TEST_F(GuiDialogTest, KeysThatStillWaitEndWithTheInput) {
  Player player(options_, Factory());
  NuvraPlugin::StartFepPanel("名前", "社長", 2, "OK", "中止", 0);
  Wait();
  // Far more than the two characters need. The surplus mustn't hold up the Return, nor reach the
  // screens in the frames after the panel has closed.
  for (int i = 0; i < 20; ++i) VirtualInput::Key(engine::key::Backspace);
  VirtualInput::Key(engine::key::Return);
  Wait();
  EXPECT_TRUE(NuvraPlugin::IsFepPanelFinish());
  for (int frame = 0; frame < 20; ++frame) {
    Player::Get().Step();
    EXPECT_FALSE(engine::InputLatch::Shown().Pressed(engine::key::Backspace)) << "a screen would close";
  }
}

TEST_F(GuiDialogTest, AClickEndsTheCompositionWithTheInput) {
  Player player(options_, Factory());
  const auto composeAndClick = [](float x) {
    NuvraPlugin::StartFepPanel("名前", "新", 2, "OK", "中止", 0);
    // End keeps the suggestion, so the composition is added behind "新" and doesn't replace it.
    Press({engine::key::End});
    VirtualInput::Compose("社長");
    Wait();
    // Tapped while the composition is still open: at 160 it is taken into the text and confirmed,
    // at 80 everything is dropped.
    VirtualInput::Tap(x, 180);
    Wait();
    EXPECT_TRUE(NuvraPlugin::IsFepPanelFinish());
    return NuvraPlugin::GetFepPanelResult();
  };
  EXPECT_THAT(composeAndClick(160), ElementsAre("新社長", "新社長"));
  EXPECT_THAT(composeAndClick(80), ElementsAre(std::nullopt, std::nullopt));

  NuvraPlugin::StartFepPanel("名前", "新", 2, "OK", "中止", 0);
  Press({engine::key::Return});
  EXPECT_TRUE(NuvraPlugin::IsFepPanelFinish()) << "nothing of the last input is in its way";
  EXPECT_THAT(NuvraPlugin::GetFepPanelResult(), ElementsAre("新", "新"));
}
