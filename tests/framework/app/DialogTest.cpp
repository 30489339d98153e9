#include "engine/Input.h"
#include "engine/VirtualInput.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/Dialog.h"
#include "framework/app/LaunchArguments.h"
#include "framework/app/ReviewManager.h"
#include "framework/app/ScreenOrientation.h"
#include "framework/app/StockScreens.h"

using engine::Player;
using engine::VirtualInput;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

using DialogTest = ApplicationTest;

TEST_F(DialogTest, APositiveAnswerOpensTheLink) {
  Player player(options_, Factory());
  for (const int answer : {Dialog::BUTTON_OK, Dialog::BUTTON_YES, Dialog::BUTTON_NO, Dialog::BUTTON_CANCEL}) {
    script_.Take();
    device_->answer = answer;
    Dialog dialog(Dialog::DIALOG_YESNO, "確認");
    dialog.SetText("一行<br>二行\thttps://a.invalid/");
    EXPECT_EQ(dialog.Show(), answer);
    EXPECT_EQ(script_.calls.at(0), "dialog 確認: 一行\n二行");
    EXPECT_EQ(script_.calls.size(), answer == Dialog::BUTTON_OK || answer == Dialog::BUTTON_YES ? 2u : 1u);
  }
}

TEST_F(DialogTest, AScreenTellsItsAnswerToTheHandler) {
  Player player(options_, Factory());
  Config::GUI_DIALOG = true;
  StockScreens::dialog = [&](int, const std::string&, const std::string& text, const auto& buttons) {
    return New<TestForm>(script_, text + buttons.value_or(""));
  };
  int answer = 0;
  Dialog dialog(Dialog::DIALOG_YESNO, "確認");
  dialog.SetText("本当？");
  dialog.SetButtons({"A", "B"});
  dialog.Show([&](int result) { answer = result; });
  EXPECT_EQ(answer, 0);
  EXPECT_TRUE(Dialog::IsOpen());
  EXPECT_EQ(FormManagerBase::GetInstance()->GetTopForm()->GetTypeName(), "本当？A,B");
  Dialog::Finish(Dialog::BUTTON_NO);
  EXPECT_EQ(answer, Dialog::BUTTON_NO);
  EXPECT_FALSE(Dialog::IsOpen());
  StockScreens::dialog = nullptr;
}

TEST_F(DialogTest, TheApplicationsOwnDialogsTakeAllInput) {
  module_.configuration.push_back({"GUI_INPUTPANEL", true});
  Player player(options_, Factory());
  GuiDialog& dialog = IApplication::GetCurrentApp().GetGuiDialog();
  const auto press = [&](int key) {
    VirtualInput::Key(key);
    for (int frame = 0; frame < 3; ++frame) player.Step();
  };

  dialog.StartDialog(Dialog::DIALOG_YESNO, "確認", "本当？", "A,B");
  player.Step();
  press(engine::key::Right);
  press(engine::key::Return);
  EXPECT_TRUE(dialog.IsEnd());
  EXPECT_EQ(dialog.GetResult(), Dialog::BUTTON_NO);

  dialog.StartInput("名前", "", "OK", "中止");
  player.Step();
  player.Step();
  VirtualInput::Type("社長");
  player.Step();
  press(engine::key::Return);
  EXPECT_TRUE(dialog.IsEnd());
  EXPECT_EQ(dialog.GetResult(), Dialog::BUTTON_OK);
  EXPECT_EQ(dialog.GetInputText(), "社長");
  Config::GUI_INPUTPANEL = false;
}

TEST_F(DialogTest, PermissionsAreAnsweredLater) {
  struct Guarded : TestDevice {
    using TestDevice::TestDevice;
    bool HasPermission(const std::string&) override { return false; }
    bool IsPermissionRefused(const std::string& name) override { return name == "android.camera"; }
  };
  engine::Device::Set(std::make_unique<Guarded>(script_));
  Player player(options_, Factory());
  std::vector<bool> answers;
  const auto note = [&](bool permitted) {
    answers.push_back(permitted);
    return true;
  };
  Permissions& permissions = IApplication::GetCurrentApp().GetPermissions();
  permissions.Request("storage", "保存します", false, note);
  EXPECT_THAT(script_.calls, Contains("dialog 確認: 保存します"));
  EXPECT_THAT(answers, IsEmpty());
  player.Step();
  EXPECT_THAT(answers, ElementsAre(true));

  permissions.Request("android.camera", std::nullopt, false, note);
  permissions.OnNotPermit("android.camera");
  EXPECT_THAT(answers, ElementsAre(true, false));
  EXPECT_EQ(permissions.GetLastNotPermitted(), "android.camera");
  EXPECT_TRUE(script_.calls.back().starts_with("dialog ｴﾗｰ"));

  // Whoever has refused once isn't asked in vain.
  permissions.Request("android.camera", "写します", false, note);
  EXPECT_THAT(answers, ElementsAre(true, false, false));
  EXPECT_EQ(script_.calls.back(), "dialog 確認: 写します");
}

TEST(LaunchArgumentsTest, SplitsAtBlanksOutsideOfQuotes) {
  struct Case {
    const char* text;
    std::vector<std::string> words;
  };
  for (const auto& [text, words] : {
           Case{R"(a "b c" "")", {"a", "b c", ""}},
           Case{"  a　b ", {"a", "b"}},
           Case{R"(a"b"c)", {"a", "b", "c"}},
           Case{"", {}},
       }) {
    EXPECT_EQ(LaunchArguments::Split(text), words) << text;
  }
}

TEST(ScreenOrientationTest, TakesNumbersAndDegrees) {
  struct Case {
    int value, orientation;
  };
  for (const auto& [value, orientation] :
       {Case{1, 1}, Case{90, 1}, Case{180, 2}, Case{3, 3}, Case{45, 0}, Case{0, 0}}) {
    ScreenOrientation::Set(value);
    EXPECT_EQ(ScreenOrientation::Get(), orientation) << value;
    EXPECT_EQ(ScreenOrientation::IsAuto(), value == 45);
  }
}
