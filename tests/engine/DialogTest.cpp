/*
 * Tests dialogs and input panels, answered by prepared choices, by scripts of taps and keys, or by
 * events sent to a player. A shown dialog holds its caller until it's answered, so Run opens it
 * from within an update while the script goes on. A started panel returns at once: the test steps
 * the player itself and asks whether the panel has finished. Panels give their results as quoted
 * text separated by commas.
 */
#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "engine/Player.h"
#include "engine/PlayerFixture.h"
#include "engine/audio/Audio.h"
#include "engine/device/Device.h"
#include "engine/gui/Dialogs.h"
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "engine/system/Console.h"
#include "engine/system/Files.h"

using engine::Device;
using engine::Dialogs;
using engine::Player;
using engine::VirtualInput;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class DialogTest : public PlayerFixture {
 protected:
  // An answer left over from an earlier test would close a dialog here before the script gets to
  // it.
  DialogTest() { Dialogs::ForgetAnswers(); }

  /// Runs `once` in the first update while the script goes on.
  int Run(const std::string& script, std::function<void()> once) {
    plans_["update"] = [this, once] {
      // Taken out so that the updates after this one don't run `once` again.
      plans_.erase("update");
      once();
    };
    return RunScript(script);
  }
};

}  // namespace

TEST_F(DialogTest, AnswersWithTheCodesOfItsKind) {
  // Labels don't change the codes: the second button of kind 3 gives 8 with them and without. An
  // answer of -1 names no button, and kind 3 then gives 4, the same as for its first.
  const struct {
    int kind;
    std::optional<std::string> labels;
    int button;
    int code;
  } CASES[] = {
      {0, {}, 0, 1},    {2, "Close,More", 0, 1}, {3, {}, 0, 4},        {3, {}, 1, 8},        {4, {}, 2, 2},
      {3, "A,B", 1, 8}, {3, "A", -1, 4},         {4, "A,B,C,D", 2, 2}, {9, "A,B,C,D", 3, 3},
  };
  for (const auto& [kind, labels, button, code] : CASES) {
    Dialogs::AnswerNext(button);
    EXPECT_EQ(Device::Get().ShowDialog(kind, "title", "text", labels), code);
  }
}

TEST_F(DialogTest, IsOperatedByFingerAndKeysWhileTheApplicationStandsStill) {
  std::vector<int> codes;
  // Each of the four dialogs takes its part of this. The tap hits the second button; the right key
  // moves the mark there and return takes it; escape gives 2; the last return takes the button
  // that was marked from the start. The waits give the next dialog time to open.
  const char* const script =
      "wait 2\ntap 285 458\nwait 3\nkey right\nkey return\nwait 3\nkey escape\nwait 3\nkey return\nwait 5";
  const int status = Run(script, [&] {
    for (const int marked : {0, 0, 0, 1}) {
      codes.push_back(Device::Get().ShowDialog(4, "確認", "保存しますか？", {}, marked));
    }
    // Neither the tap nor the keys got through to the application, and no callback ran after the
    // update that opened the dialogs.
    EXPECT_TRUE(engine::Input::Touches().empty());
    EXPECT_EQ(calls_.back(), "update");
  });
  EXPECT_EQ(status, 0);
  EXPECT_THAT(codes, ElementsAre(8, 8, 2, 8));
  EXPECT_THAT(calls_, testing::Not(testing::Contains("down")));
}

TEST_F(DialogTest, IsAnsweredBySpaceAndByAPad) {
  namespace key = engine::key;
  struct Case {
    const char* axis;
    int code, choice;
  };
  Player player(options_, Factory());
  // Space and the first pad button take the marked choice, which an axis has moved by one in the
  // middle cases. The second pad button gives the last choice.
  for (const auto& [axis, code, choice] : {Case{"", key::Space, 0},
                                           {"dpad1_horizontal", key::Pad0, 1},
                                           {"leftstick1horizontal", key::Space, 1},
                                           {"", key::Pad0 + 1, 2}}) {
    Dialogs::Open({.title = "title", .buttons = {"A", "B", "C"}});
    VirtualInput::SetAxis(axis, 1);
    for (int frame = 0; frame < 3; ++frame) player.Step();  // held, it steps once
    VirtualInput::Key(code);
    player.Step();
    EXPECT_FALSE(Dialogs::IsOpen());
    EXPECT_EQ(Dialogs::LastAnswer().choice, choice) << axis << code;
  }
}

TEST_F(DialogTest, SoundsRestBehindItWhileThePlayerIsElsewhere) {
  const auto source = engine::AudioSource::Create();
  source->SetClip(engine::AudioClip::Tone(440, 60));
  const auto playBehindDialog = [&] {
    source->Play();
    Device::Get().ShowDialog(0, "title", "text", {});
    return source->Position();
  };
  float present = 0, absent = 0;
  // About 20 frames pass before return closes the dialog. The source's position afterwards tells
  // whether it played on through them.
  Run("wait 20\nkey return\nwait 20", [&] { present = playBehindDialog(); });
  Run("wait 20\nkey return\nwait 20", [&] {
    // Sent before the dialog opens, so the focus is lost while the dialog waits.
    SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
    SDL_PushEvent(&event);
    absent = playBehindDialog();
  });
  EXPECT_GT(present, 0.2f);
  EXPECT_LT(absent, 0.1f);
}

TEST_F(DialogTest, OneThatNobodyAnswersEndsTheRun) {
  std::string errors;
  engine::Console::Redirect([&](std::string_view line) { errors += line; });
  // The script ends while the dialog is still open.
  const int status = Run("wait 3", [] {
    try {
      Device::Get().ShowDialog(0, "Lost", "the disk is full", {});
    } catch (const Exception&) {
      // Even when the application swallows it.
    }
  });
  engine::Console::Redirect({});
  // The run fails and names the dialog although the exception was caught above.
  EXPECT_EQ(status, 1);
  EXPECT_THAT(errors, HasSubstr("nobody answers the dialog \"Lost\": the disk is full"));
}

TEST_F(DialogTest, EscapeDoesNotClearThePurchaseLog) {
  std::vector<int> answers;
  // Escape gives 0, which keeps the log. Clearing it, 1, takes a move to the other button first.
  const int status = Run("wait 2\nkey escape\nwait 3\nkey right\nkey return\nwait 3", [&] {
    for (int i = 0; i < 2; ++i) answers.push_back(Device::Get().ShowPurchaseLog("Log", 2, "a\nb", false));
  });
  EXPECT_EQ(status, 0);
  EXPECT_THAT(answers, ElementsAre(0, 1));
}

TEST_F(DialogTest, TakesTextFromKeysAndInputMethods) {
  // From x this makes xabc, then xab; left goes before the b, where the two characters are put in.
  const std::string script =
      "wait 1\nkey end\ntext abc\nkey backspace\nkey left\ntext 日本\nwait 3\nkey return\nwait 2";
  const struct {
    int mode;
    int maxLength;
    const char* result;
  } CASES[] = {{2, 0, "\"1\",\"xa日本b\""}, {2, 4, "\"1\",\"xa日b\""}, {1, 0, "\"1\",\"xab\""}, {0, 0, "\"1\",\"\""}};
  for (const auto& [mode, maxLength, expected] : CASES) {
    std::optional<std::string> result;
    Run(script, [&, mode = mode, maxLength = maxLength] {
      result = Device::Get().ShowInputPanel("名前", "x", mode, "OK", "Cancel", maxLength);
    });
    EXPECT_EQ(result, expected) << mode << " " << maxLength;
  }
}

TEST_F(DialogTest, AShortenedTextLooksAsIfItHadNeverBeenLong) {
  constexpr int MORE = 60;
  const auto paint = [&](const std::string& text, const std::string& key) {
    const std::string file = folder_ / (key + ".png");
    std::string script = "wait 1\nkey end\nwait 1\n";
    // Both runs press a key equally often, one frame each. They reach the picture after the same
    // number of frames, so that it can differ only through the text that was once there.
    for (int i = 0; i < MORE; ++i) script += "key " + key + "\nwait 1\n";
    Run(script + "picture " + file + "\nkey return\nwait 2",
        [&] { EXPECT_EQ(Device::Get().ShowInputPanel("Name", text, 2, "OK", "Cancel", 0), "\"1\",\"Vantro\""); });
    return engine::Files::Read(file).value();
  };
  EXPECT_EQ(paint("Vantro" + std::string(MORE, 'm'), "backspace"), paint("Vantro", "end"));
}

TEST_F(DialogTest, ReturnWaitsForACompositionAndKeepsTheLastLetter) {
  Player player(options_, Factory());
  const auto pressReturn = [&] {
    VirtualInput::Key(engine::key::Return);
    for (int frame = 0; frame < 2; ++frame) player.Step();
  };
  Device::Get().StartInputPanel("名前", "", 2, "OK", "Cancel", 0);
  VirtualInput::Compose("にほん");
  // While the composition is open, return belongs to the input method and must leave the panel
  // open.
  pressReturn();
  EXPECT_FALSE(Device::Get().InputPanelFinished());
  VirtualInput::Type("日本");
  player.Step();
  // The letter and return arrive together, and the letter has to be taken in before the panel
  // closes.
  VirtualInput::Type("1");
  pressReturn();
  EXPECT_TRUE(Device::Get().InputPanelFinished());
  EXPECT_EQ(Device::Get().InputPanelResult(), "\"1\",\"日本1\"");
}

TEST_F(DialogTest, AClickOnAButtonTakesTheCompositionIn) {
  Player player(options_, Factory());
  Device::Get().StartInputPanel("名前", "新社", 2, "OK", "Cancel", 0);
  player.Step();
  // Puts the cursor between the two characters, where the composition has to end up.
  for (const int code : {engine::key::End, engine::key::Left}) VirtualInput::Key(code);
  VirtualInput::Compose("会");
  player.Step();
  // Hits OK while the composition is still open; its text must not be lost.
  VirtualInput::Tap(185, 430);
  for (int frame = 0; frame < 3; ++frame) player.Step();
  EXPECT_TRUE(Device::Get().InputPanelFinished());
  EXPECT_EQ(Device::Get().InputPanelResult(), "\"1\",\"新会社\"");
}

TEST_F(DialogTest, ShortcutsTypeNothingOnARussianKeyboard) {
  Player player(options_, Factory());
  SDL_SetClipboardText("Vantro");
  Device::Get().StartInputPanel("Name", "x", 2, "OK", "Cancel", 0);
  VirtualInput::Key(engine::key::End);
  for (int frame = 0; frame < 2; ++frame) player.Step();
  const auto type = [](const char* text) {
    SDL_Event event{.type = SDL_TEXTINPUT};
    SDL_strlcpy(event.text.text, text, sizeof event.text.text);
    SDL_PushEvent(&event);
  };
  // Sends what a Russian keyboard sends with Control: the key's place, the Cyrillic letter on it
  // and that letter as text. Shortcuts must go by the place, and the text must be dropped.
  const auto pressWithControl = [&](SDL_Scancode place, int letter, const char* text) {
    SDL_Event event{.type = SDL_KEYDOWN};
    event.key.keysym = {.scancode = place, .sym = letter, .mod = KMOD_LCTRL};
    SDL_PushEvent(&event);
    type(text);
  };
  // Selects everything, so that the paste after it replaces the x.
  pressWithControl(SDL_SCANCODE_A, U'ф', "ф");
  pressWithControl(SDL_SCANCODE_V, U'м', "М");  // with Caps Lock
  type("да");                                   // by an input method
  player.Step();
  VirtualInput::Key(engine::key::Return);
  player.Step();
  EXPECT_TRUE(Device::Get().InputPanelFinished());
  EXPECT_EQ(Device::Get().InputPanelResult(), "\"1\",\"Vantroда\"");
}

TEST_F(DialogTest, AnOpenPanelKeepsTheInputWhileFramesGoOn) {
  Player player(options_, Factory());
  // The finger is already down when the panel opens, so the application has to be told that it's
  // up.
  VirtualInput::Press(10, 10);
  player.Step();
  Device::Get().StartLanguagePanel({"日本語", "English", "Français"}, 0, "", 0);
  // Moves the mark from the first language to the second, whose index, 1, is the result. The key
  // stays held to the end.
  VirtualInput::HoldKey(engine::key::Down, true);
  calls_.clear();
  player.Step();
  EXPECT_FALSE(Device::Get().LanguagePanelFinished());
  EXPECT_THAT(calls_,
              ElementsAre("update", "late update", "before render", "up", "repaint"));  // the finger is cancelled
  VirtualInput::Key(engine::key::Return);
  calls_.clear();
  player.Step();
  EXPECT_TRUE(Device::Get().LanguagePanelFinished());
  EXPECT_EQ(Device::Get().LanguagePanelResult(), "\"1\",");
  // Down is still held, but a key pressed for the panel stays hidden from the application in the
  // frame that closes it.
  EXPECT_FALSE(engine::Input::AnyKey());
  EXPECT_THAT(calls_, ElementsAre("update", "late update", "before render", "repaint"));
}
