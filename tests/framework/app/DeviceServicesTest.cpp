/*
 * Checks permission requests, launch arguments and the screen orientation. A permission request
 * may show its reason in a dialog and gives its answer to a callback, which can come in a later
 * step, through OnNotPermit or within the call itself. The splitting and orientation tests use
 * static functions and need neither player nor fixture.
 */
#include "framework/app/ApplicationTest.h"
#include "framework/app/LaunchArguments.h"

using engine::Player;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

using DeviceServicesTest = ApplicationTest;

TEST_F(DeviceServicesTest, PermissionsAreAnsweredLater) {
  // Has no permission at all, so each request has to ask, but counts only the camera as refused
  // before.
  struct Guarded : TestDevice {
    using TestDevice::TestDevice;
    bool HasPermission(const std::string&) override { return false; }
    void ShowDetailsSettings() override { script_.Run("settings"); }
    bool IsPermissionRefused(const std::string& name) override { return name == "android.camera"; }
  };
  engine::Device::Set(std::make_unique<Guarded>(script_));
  Player player(options_, Factory());
  std::vector<bool> answers;
  const auto note = [&](bool permitted) {
    answers.push_back(permitted);
    return true;
  };
  IApplication& application = IApplication::GetCurrentApp();
  // The reason is shown at once, but the answer comes with the next step.
  application.RequestPermission(Permissions::WRITE_EXTERNAL_STORAGE, "保存します", false, note);
  EXPECT_THAT(script_.calls, Contains("dialog 確認: 保存します"));
  EXPECT_THAT(answers, IsEmpty());
  player.Step();
  EXPECT_THAT(answers, ElementsAre(true));

  application.RequestPermission("android.camera", std::nullopt, false, note);
  // Plays the system's refusal: the callback gets false without a step, and an error dialog
  // follows.
  application.OnNotPermit("android.camera");
  EXPECT_THAT(answers, ElementsAre(true, false));
  EXPECT_EQ(application.GetLastNotPermitPermissionName(), "android.camera");
  EXPECT_TRUE(script_.calls.back().starts_with("dialog ｴﾗｰ"));

  // Whoever has refused once isn't asked in vain.
  script_.Take();
  // This refusal is answered within the call, and the settings open after the dialog.
  application.RequestPermission("android.camera", "写します", false, note);
  EXPECT_THAT(answers, ElementsAre(true, false, false));
  EXPECT_THAT(script_.Take(), ElementsAre("dialog 確認: 写します", "settings"));

  // The callback may be null. With true as the third argument the program asks for a restart and
  // ends.
  application.RequestPermission("android.contacts", std::nullopt, true, nullptr);
  player.Step();
  EXPECT_THAT(script_.calls, Contains("dialog 確認: アプリを再起動してください。"));
  EXPECT_TRUE(application.IsTermination());
}

TEST_F(DeviceServicesTest, TheCommandLineArrivesWordForWord) {
  options_.launchArguments = {"a", "b c", "", "全　角"};
  Player player(options_, Factory());
  // The empty word and the wide blank inside a word survive, so the list isn't joined and split
  // again.
  EXPECT_EQ(IApplication::GetLaunchArguments(), options_.launchArguments);
}

TEST(LaunchArgumentsTest, SplitsAtBlanksOutsideOfQuotes) {
  struct Case {
    const char* text;
    std::vector<std::string> words;
  };
  // Quotes keep blanks and can hold an empty word, and the wide blank separates like a narrow one.
  // A quote also ends the word before it, so a"b"c gives three words, unlike in a shell.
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
  // Degrees and numbers share one range: 90 becomes 1 and 180 becomes 2, while 3 stays. Both 45
  // and 0 give orientation 0, but only 45 counts as automatic. As 0 comes last, the static state
  // is left with that off.
  for (const auto& [value, orientation] :
       {Case{1, 1}, Case{90, 1}, Case{180, 2}, Case{3, 3}, Case{45, 0}, Case{0, 0}}) {
    IApplication::SetOrientation(value);
    EXPECT_EQ(IApplication::GetOrientation(), orientation) << value;
    EXPECT_EQ(IApplication::IsAutoOrientation(), value == 45);
  }
}
