/*
 * Steps a headless player by hand or lets a script run it, and compares the calls that its
 * application receives with the expected order. Tests act on the player from outside through SDL
 * events, virtual input and scripts, and from inside a frame through plans_, whose functions run
 * in the call of that name. The list of calls is emptied between checks, so that each one sees
 * just what came since the last.
 */
#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "base/Exceptions.h"
#include "engine/Player.h"
#include "engine/PlayerFixture.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "engine/gui/Gui.h"
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "engine/system/Clock.h"
#include "engine/system/Console.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"

using engine::Player;
using engine::Screen;
using engine::VirtualInput;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class PlayerTest : public PlayerFixture {
 protected:
  PlayerTest() {
    options_.width = 60;
    options_.height = 100;
    // Makes a frame 50 ms long, which the clock test counts on.
    Screen::SetTargetFrameRate(20);
  }

  /// What was called since the last time.
  std::vector<std::string> Calls() { return std::exchange(calls_, {}); }

  // SDL copies the event into its queue, so the local one may go; the player meets it in its next
  // step. Fields that aren't set here stay zero.
  static void Report(int windowEvent) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = static_cast<std::uint8_t>(windowEvent);
    SDL_PushEvent(&event);
  }
};

}  // namespace

TEST_F(PlayerTest, CallsTheApplicationInOrder) {
  {
    Player player(options_, Factory());
    EXPECT_THAT(Calls(), ElementsAre("create", "start"));
    player.Step();
    EXPECT_THAT(Calls(), ElementsAre("update", "late update", "before render", "repaint"));

    // A tap takes two frames: "down" comes in the first step and "up" in the second. The answer
    // about the camera is passed on before the update.
    VirtualInput::Tap(5, 5);
    player.AnswerPermission("camera", true);
    player.Step();
    EXPECT_THAT(Calls(), ElementsAre("camera yes", "update", "late update", "before render", "down", "repaint"));
    player.Step();
    EXPECT_THAT(Calls(), ElementsAre("update", "late update", "before render", "up", "repaint"));

    player.Pause();
    player.Step();
    // The second step shows that a paused player adds no more calls.
    player.Step();
    EXPECT_THAT(Calls(), ElementsAre("blur", "pause"));
    player.Resume();
    player.Step();
    EXPECT_THAT(Calls(), ElementsAre("resume", "focus", "update", "late update", "before render", "repaint"));
  }
  // The inner block ends the player first, since its destructor makes these last calls.
  EXPECT_THAT(Calls(), ElementsAre("quit", "stop threads", "gone"));
}

TEST_F(PlayerTest, LosingFocusToABrowserIsAPause) {
  Player player(options_, Factory());
  // Calls made before the step are thrown away, so the expectations see only the frame that
  // handles the change.
  const auto step = [&](int change) {
    Report(change);
    Calls();
    player.Step();
  };
  step(SDL_WINDOWEVENT_FOCUS_LOST);
  EXPECT_THAT(Calls(), ElementsAre("blur", "update", "late update", "before render", "repaint"));
  step(SDL_WINDOWEVENT_FOCUS_GAINED);
  EXPECT_EQ(Calls().front(), "focus");

  // Announces that the next loss of focus is a real absence. The step in between shows that a
  // frame doesn't use the announcement up.
  player.ExpectAbsence();
  player.Step();
  step(SDL_WINDOWEVENT_FOCUS_LOST);
  EXPECT_THAT(Calls(), ElementsAre("blur", "pause"));
  step(SDL_WINDOWEVENT_FOCUS_GAINED);
  EXPECT_THAT(Calls(), ElementsAre("resume", "focus", "update", "late update", "before render", "repaint"));
  step(SDL_WINDOWEVENT_FOCUS_LOST);
  // Five calls are "blur" and the four of a normal frame: the announcement held for one absence
  // only.
  EXPECT_EQ(Calls().size(), 5);
}

TEST_F(PlayerTest, InTheBackgroundItDrawsOnlyWhatIsNew) {
  Player player(options_, Factory());
  // Updates must go on in every frame, drawn or not; the result tells whether at least one of the
  // frames was repainted.
  const auto drawsIn = [&](int frames) {
    Calls();
    for (int frame = 0; frame < frames; ++frame) player.Step();
    EXPECT_EQ(std::ranges::count(calls_, "update"), frames);
    return std::ranges::count(calls_, "repaint") > 0;
  };
  // A hundred frames, or 5 seconds of the player's clock, let drawing that is still due run out;
  // whether any happened doesn't matter here.
  const auto settle = [&] { drawsIn(100); };

  Report(SDL_WINDOWEVENT_FOCUS_LOST);
  settle();
  EXPECT_FALSE(drawsIn(10));
  Report(SDL_WINDOWEVENT_EXPOSED);
  EXPECT_TRUE(drawsIn(1));
  settle();
  // No function is assigned: the entry that operator[] puts in is the whole signal, and it stays
  // until the plans are cleared.
  plans_["change"];
  EXPECT_TRUE(drawsIn(1));
  plans_.clear();
  settle();
  VirtualInput::Tap(5, 5);
  EXPECT_TRUE(drawsIn(1));
  settle();
  EXPECT_FALSE(drawsIn(10));
  Report(SDL_WINDOWEVENT_FOCUS_GAINED);
  EXPECT_TRUE(drawsIn(1));
}

TEST_F(PlayerTest, AFailureEndsItsCallAndNothingElse) {
  std::string errors;
  // The lambda writes to a local string, so the redirection has to be undone before the test ends.
  engine::Console::Redirect([&](std::string_view line) { errors += line; });
  const auto fail = [] { throw IOException("lost"); };
  // "late update" has no plan and is expected right after the failed "update", which shows that
  // the rest of the frame still runs. The run as a whole ends with 0 all the same.
  plans_ = {{"create", fail},        {"start", fail},   {"update", fail},
            {"before render", fail}, {"repaint", fail}, {"quit", fail}};
  EXPECT_EQ(RunScript("wait 1"), 0);
  engine::Console::Redirect({});
  EXPECT_THAT(calls_, ElementsAre("create", "start", "update", "late update", "before render", "repaint", "update",
                                  "late update", "before render", "repaint", "quit", "stop threads", "gone"));
  EXPECT_THAT(errors, HasSubstr("IOException: lost"));
}

TEST_F(PlayerTest, QuitActsAfterTheFrameAndSavesPreferences) {
  plans_["update"] = [] {
    engine::Preferences::SetInt("level", 3);
    // Asked twice, yet "quit" is expected once, and only after the frame has been repainted.
    Player::Get().RequestQuit();
    Player::Get().RequestQuit();
  };
  EXPECT_EQ(Player(options_, Factory()).Run(), 0);
  EXPECT_THAT(calls_, ElementsAre("create", "start", "update", "late update", "before render", "repaint", "quit",
                                  "stop threads", "gone"));
  // Drops the values in memory, so the 3 can only come from what the player saved.
  engine::Preferences::Reload();
  EXPECT_EQ(engine::Preferences::GetInt("level"), 3);
}

TEST_F(PlayerTest, ReplacesTheApplicationAtTheEndOfAFrame) {
  Player player(options_, Factory());
  Calls();
  plans_["update"] = [&] {
    // The new application shares these plans and would otherwise ask for a replacement in its own
    // first update.
    plans_.clear();
    player.ReplaceApplication(Factory());
  };
  player.Step();
  // The old application is gone before the new one is created. "stop threads" is missing, as it
  // belongs to the end of the player.
  EXPECT_THAT(Calls(),
              ElementsAre("update", "late update", "before render", "repaint", "quit", "gone", "create", "start"));
}

TEST_F(PlayerTest, StepsTheClockByOneFrameTime) {
  Player player(options_, Factory());
  for (int frame = 0; frame < 200; ++frame) player.Step();
  // 200 frames of 50 ms make exactly 10,000 ms; comparing whole milliseconds leaves no room for
  // rounding that adds up.
  EXPECT_EQ(engine::Clock::NowMillis(), options_.startMillis + 200 * 50);
  EXPECT_FLOAT_EQ(player.SecondsSinceStart(), 10);
  EXPECT_EQ(player.FrameCount(), 200);
}

TEST_F(PlayerTest, ANewResolutionHoldsFromTheNextFrameOn) {
  Player player(options_, Factory());
  plans_["update"] = [] { Screen::SetResolution(81, 33, true); };
  // Runs in the same frame as the change and must still see the old width of 60.
  plans_["repaint"] = [] { EXPECT_EQ(Screen::Width(), 60); };
  player.Step();
  // Left in place, the plan for "repaint" would expect 60 in the next frame, too.
  plans_.clear();
  player.Step();
  EXPECT_EQ(Screen::Width(), 81);
  EXPECT_EQ(Screen::Height(), 33);
  EXPECT_EQ(player.Screenshot().width, 81);
}

TEST_F(PlayerTest, KeepsItsPictureWhenResizedDuringAPause) {
  Player player(options_, Factory());
  plans_["repaint"] = [] { engine::gui::FillRect({0, 0, 60, 100}, {1, 0, 0, 1}); };
  player.Step();
  player.Pause();
  // Lets the pause take hold before the window changes, so that no repaint can fill the new size.
  player.Step();
  SDL_SetWindowSize(engine::Window::Current()->Handle(), 90, 70);
  player.Step();
  const engine::Pixmap picture = player.Screenshot();
  ASSERT_EQ(picture.width, 90);
  EXPECT_EQ(picture.rgba.front(), 255);
  // The red byte of the last pixel, at four bytes a pixel. With the first pixel red as well, the
  // old picture reaches both ends of the new size.
  EXPECT_EQ(picture.rgba.end()[-4], 255);
}

TEST_F(PlayerTest, RunsRoutinesBetweenTheUpdates) {
  Player player(options_, Factory());
  Calls();
  // The list is a parameter because a coroutine keeps its parameters in its own frame, while
  // captures stay in the lambda object.
  const auto routine = [](std::vector<std::string>& calls) -> engine::Routine {
    calls.push_back("first step");
    co_await engine::NextFrame{};
    calls.push_back("second step");
  };
  plans_["update"] = [&] {
    // Without this, each update would start another routine.
    plans_.clear();
    player.StartRoutine(routine(calls_));
  };
  player.Step();
  EXPECT_THAT(Calls(), ElementsAre("update", "first step", "late update", "before render", "repaint"));
  player.Step();
  player.Step();
  // The last frame has no step of the routine, as it ended in the frame before.
  EXPECT_THAT(Calls(), ElementsAre("update", "second step", "late update", "before render", "repaint", "update",
                                   "late update", "before render", "repaint"));
}

TEST_F(PlayerTest, ScriptsDriveARunAndTakePictures) {
  std::vector<float> touched;
  plans_["down"] = [&] { touched.push_back(engine::Input::Touches()[0].y); };
  EXPECT_EQ(RunScript("tap 5 10\nwait 3\npause\nwait 2\nresume\nwait 1\npicture " + (folder_ / "shot.png") + "\n"), 0);
  // Scripts count from the top and touches from the bottom: 100 - 10 = 90.
  EXPECT_THAT(touched, ElementsAre(90));
  EXPECT_THAT(calls_, testing::IsSupersetOf({"pause", "resume"}));
  const engine::Pixmap picture = engine::DecodePicture(engine::Files::Read(folder_ / "shot.png").value());
  EXPECT_EQ(picture.width, 60);
  EXPECT_EQ(picture.height, 100);
}

TEST_F(PlayerTest, AScriptFailsWhereItSeesAnotherColourOrCannotEnd) {
  // Looks at the last pixel of the 60 x 100 screen, which shows this colour when nothing is drawn
  // over it.
  EXPECT_EQ(RunScript("wait 1\nsee 59 99 101010"), 0);
  EXPECT_EQ(RunScript("wait 1\nsee 59 99 ff0000"), 1);
  // The application quits while the script still has frames to wait for, and that counts as a
  // failure.
  plans_["update"] = [] { Player::Get().RequestQuit(); };
  EXPECT_EQ(RunScript("wait 5"), 1);
}
