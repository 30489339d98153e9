/*
 * Follows an application from its start to its end by the calls that it, its screens and the
 * device write into script_. A plan stored under the name of a call runs with it, which lets a
 * test throw or act at that very place. Building the Player starts the application, each Step runs
 * a frame, and destroying the Player ends it. The later tests deal with threads: work posted by a
 * worker waits until the main thread steps or waits, so the main thread must not simply block for
 * it.
 */
#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/FenroUtil.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/XboxManager.h"

using engine::Player;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class IApplicationTest : public ApplicationTest {
 protected:
  /// Those that went on, at most 100.
  static int FramesUntilQuit(Player& player) {
    int frames = 0;
    while (player.Step() && frames < 100) ++frames;
    return frames;
  }
  int CountOf(const std::string& call) const { return static_cast<int>(std::ranges::count(script_.calls, call)); }
  /// The dialogs that were shown.
  std::vector<std::string> Dialogs() const {
    std::vector<std::string> dialogs;
    for (const std::string& call : script_.calls) {
      if (call.starts_with("dialog")) dialogs.push_back(call);
    }
    return dialogs;
  }
};

/// Headless and in a window.
class LifeTest : public IApplicationTest, public testing::WithParamInterface<bool> {
 protected:
  // Runs before the test body, so the Player made there gets the chosen mode. A window is tried
  // only if the environment names a display or a video driver.
  void SetUp() override {
    options_.headless = GetParam();
    const bool hasDisplay = std::getenv("SDL_VIDEODRIVER") || std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    if (!options_.headless && !hasDisplay) GTEST_SKIP() << "there is no display";
  }

  /// As a worker does.
  void Post(const std::string& call) {
    // From another thread the call is queued, whereas on the UI thread it would run at once. It
    // has to be posted with false: waiting for the answer would never end, as the UI thread is
    // itself waiting in join().
    std::thread([&] {
      IApplication::GetCurrentApp().RunOnUiThread([this, call] { script_.Run(call); }, false);
    }).join();
  }
  // The call is taken by value because the routine runs later, when a reference to the caller's
  // string would be dead.
  engine::Routine Once(std::string call) {
    script_.Run(call);
    co_return;
  }
  /// Gives the next frame something to do at each of its stations.
  void FillFrame() {
    IApplication& application = IApplication::GetCurrentApp();
    Player::Get().StartRoutine(Once("routine"));
    application.AddUpdatedEvent(this, "Run", [this] { script_.Run("updated"); });
    application.RunOnUpdate([this] { script_.Run("update task"); });
    Post("task");
  }
};
INSTANTIATE_TEST_SUITE_P(, LifeTest, testing::Bool(),
                         [](const auto& run) { return run.param ? "Headless" : "Window"; });

void Fail() { throw IOException("lost"); }

}  // namespace

TEST_P(LifeTest, GoesInOrder) {
  {
    Player player(options_, Factory());
    // No step has been made yet: building the Player alone runs the whole start.
    EXPECT_THAT(script_.Take(),
                ElementsAre("awake", "device", "cancels shown", "foreground", "create", "start", "focus"));
    IApplication& application = IApplication::GetCurrentApp();
    EXPECT_TRUE(application.Visibe());

    for (int frame = 0; frame < 200; ++frame) {
      ASSERT_TRUE(player.Step());
      ASSERT_THAT(script_.Take(), ElementsAre("update", "draw"));
    }
    EXPECT_EQ(application.GetTotalFrames(), 200);

    player.Pause();
    player.Step();
    // A paused step has neither update nor draw. The screens are suspended before the application
    // itself, and below they also resume before it.
    EXPECT_THAT(script_.Take(), ElementsAre("blur", "background", "Menu suspends", "Office suspends", "suspend"));
    EXPECT_FALSE(application.Focus());
    player.Resume();
    player.Step();
    EXPECT_THAT(script_.Take(),
                ElementsAre("foreground", "Menu resumes", "Office resumes", "resume", "focus", "update", "draw"));

    FillFrame();
    // Posted after the frame has served its tasks, yet it runs before the draw, so tasks are
    // served a second time behind the routines.
    script_.plans["routine"] = [this] { Post("late task"); };
    player.Step();
    EXPECT_THAT(script_.Take(),
                ElementsAre("task", "update task", "update", "updated", "routine", "late task", "draw"));
  }
  // Destroying the Player at the end of the block made these calls.
  EXPECT_THAT(script_.Take(), ElementsAre("background", "destroy"));
  EXPECT_FALSE(IApplication::Exists());
}

TEST_P(LifeTest, AFailedStartIsReportedOnceAndEndsTheProgram) {
  for (const std::string place : {"awake", "device", "create", "start", "focus"}) {
    SCOPED_TRACE(place);
    // Emptied in place, since the device keeps a reference to script_ through all rounds.
    script_ = {};
    script_.plans[place] = Fail;
    {
      Player player(options_, Factory());
      // The program has ended. The pause and the step after it mustn't call the application or
      // report the failure again.
      EXPECT_FALSE(player.Step());
      player.Pause();
      player.Step();
    }
    // A failure in "awake", "device" or "create" comes before the start, so there is nothing to
    // destroy. After "start" or "focus" the application exists and is destroyed once.
    const int created = place == "start" || place == "focus";
    EXPECT_THAT(Dialogs(), ElementsAre("dialog ｴﾗｰ: lost"));
    EXPECT_EQ(CountOf("update") + CountOf("draw") + CountOf("suspend") + CountOf("blur"), 0);
    EXPECT_EQ(CountOf("start"), created);
    EXPECT_EQ(CountOf("destroy"), created);
  }
}

TEST_P(LifeTest, AFailureInAFrameIsShownAndEndsTheProgram) {
  for (const std::string place : {"update task", "update", "updated", "draw"}) {
    SCOPED_TRACE(place);
    script_ = {};
    script_.plans[place] = Fail;
    Player player(options_, Factory());
    FillFrame();
    // A few frames may still go on after the failure, but fewer than three.
    EXPECT_LT(FramesUntilQuit(player), 3);
    EXPECT_THAT(Dialogs(), ElementsAre("dialog ｴﾗｰ: lost"));
    EXPECT_TRUE(IApplication::GetCurrentApp().IsTermination());
    // Running a player that has ended by a failure returns at once with 1 as the exit code.
    EXPECT_EQ(player.Run(), 1);
  }
}

TEST_P(LifeTest, GoesOnAfterAnyOtherFailure) {
  for (const std::string place :
       {"task", "routine", "blur", "Menu suspends", "suspend", "Menu resumes", "resume", "destroy"}) {
    SCOPED_TRACE(place);
    script_ = {};
    script_.plans[place] = Fail;
    {
      Player player(options_, Factory());
      // Without this the frame would have no "task" and no "routine" that could fail.
      FillFrame();
      EXPECT_TRUE(player.Step());
      player.Pause();
      EXPECT_TRUE(player.Step());
      player.Resume();
      EXPECT_TRUE(player.Step());
    }
    EXPECT_THAT(Dialogs(), IsEmpty());
    // The call that failed is in the list, and the second screen got its turn although the first
    // one threw.
    EXPECT_THAT(script_.calls, testing::IsSupersetOf({place.c_str(), "Office suspends", "Office resumes"}));
    // The first and the third step draw; the paused one between them doesn't.
    EXPECT_EQ(CountOf("draw"), 2);
    EXPECT_EQ(CountOf("destroy"), 1);
  }
}

TEST_F(IApplicationTest, AWrongConfigurationFailsTheStart) {
  module_.configuration.push_back({"PID", "text"});
  Player player(options_, Factory());
  EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("PID")));
  // The table is read before the application wakes, so none of its own calls happen.
  EXPECT_THAT(script_.calls, testing::Not(testing::Contains("awake")));
  EXPECT_FALSE(player.Step());
}

TEST_F(IApplicationTest, AFailedStartCanBeReadOnTheScreen) {
  module_.configuration.push_back({"GUI_DIALOG", true});
  script_.plans["create"] = [] { throw IOException("lost"); };
  Player player(options_, Factory());
  // The fixture sets 20 frames a second, so a frame lasts 50 ms and the message stays for 3050 /
  // 50 = 61 steps.
  EXPECT_EQ(FramesUntilQuit(player), 3050 / 50);
  EXPECT_THAT(Dialogs(), IsEmpty());
  const engine::Pixmap picture = player.Screenshot();
  EXPECT_GT(std::ranges::max(picture.rgba), 200);
}

TEST_F(IApplicationTest, EndsEvenWhenNoUpdateReachesTheScreens) {
  Player player(options_, Factory());
  int frames = 0;
  do {
    // Update tasks run before the update, so a failing one keeps it from the screens. A new one is
    // posted for each step.
    IApplication::GetCurrentApp().RunOnUpdate(Fail);
  } while (player.Step() && ++frames < 100);
  // The step that fails still goes on and the next one ends. Two tasks were posted, but there is
  // one dialog.
  EXPECT_EQ(frames, 1);
  EXPECT_EQ(Dialogs().size(), 1u);
}

TEST_F(IApplicationTest, GoesOnWithoutScreensWhenToldSo) {
  Player player(options_, Factory());
  player.Step();
  IApplication::TerminateCheckEnable = false;
  FormManagerBase::GetInstance()->RemoveAllForms();
  // 100 is the limit of FramesUntilQuit(), so the program didn't end by itself.
  EXPECT_EQ(FramesUntilQuit(player), 100);
  // With the check on again, the next step finds no screens and ends. The flag is static, so other
  // tests need it back as well.
  IApplication::TerminateCheckEnable = true;
  EXPECT_FALSE(player.Step());
}

TEST_F(IApplicationTest, AFailingDialogEndsTheProgramAllTheSame) {
  script_.plans["update"] = [] { throw IOException("lost"); };
  // The name of this plan is the whole recorded call, title and text included, so the error dialog
  // fails while it is being shown.
  script_.plans["dialog ｴﾗｰ: lost"] = [] { throw IOException("no dialog"); };
  Player player(options_, Factory());
  player.Step();
  EXPECT_TRUE(IApplication::GetCurrentApp().IsTermination());
}

TEST_F(IApplicationTest, WaitsForABrowserBeforeItQuits) {
  Player player(options_, Factory());
  ASSERT_TRUE(player.Step());
  script_.plans["update"] = [] {
    // Pretends that a browser was opened in the very frame that asks for the end. Four steps still
    // go on before the player quits.
    Canvas::lastOpenBrowserFrame_ = IApplication::TotalFrames();
    IApplication::GetCurrentApp().Terminate();
  };
  EXPECT_EQ(FramesUntilQuit(player), 4);
}

TEST_F(IApplicationTest, WorkersGetAnswersAndFailures) {
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  // On the UI thread the function runs at once, so its answer comes back even without waiting.
  EXPECT_EQ(application.RunOnUiThread([] { return 3; }, false), 3);
  // Without waiting, a failure doesn't reach the caller, who gets the default value 0.
  EXPECT_EQ(application.RunOnUiThread([]() -> int { throw IOException("lost"); }, false), 0);
  std::atomic<int> answer = 0, failures = 0;
  JThread worker([&] {
    // The worker blocks until a step serves its task. An answer of 7 proves that it ran on the UI
    // thread.
    answer = application.RunOnUiThread([&] { return application.CheckUiThread() ? 7 : 0; }, true);
    try {
      // A caller that waits gets the exception of its task thrown in its own thread.
      Host::Get().RunOnUiThread([] { throw IOException("lost"); }, true);
    } catch (const IOException&) {
      ++failures;
    }
  });
  worker.Start();
  // Ends the loop after ten seconds should the worker never get its failure.
  const auto begin = std::chrono::steady_clock::now();
  while (failures == 0 && std::chrono::steady_clock::now() - begin < std::chrono::seconds(10)) player.Step();
  EXPECT_EQ(answer, 7);
  EXPECT_EQ(failures, 1);
}

TEST_F(IApplicationTest, ATaskWhosePosterIsGoneNeverRuns) {
  Player player(options_, Factory());
  std::atomic<bool> ran = false, aborted = false;
  JThread([&] {
    try {
      Host::Get().RunOnUiThread([&] { ran = true; }, true);
    } catch (const ThreadAbortException&) {
      aborted = true;
    }
  }).Start();
  // Leaves the worker time to post its task and block. No step is made, so the task can't have run
  // yet.
  std::this_thread::sleep_for(std::chrono::milliseconds(20));
  IApplication::GetCurrentApp().Terminate();
  // Ending the application wakes the worker with an exception, so it can be joined although nobody
  // served its task.
  EXPECT_TRUE(JThread::JoinAll(5000));
  EXPECT_TRUE(aborted);
  // The task must have left the queue: it may refer to variables of its poster, which are gone
  // after the abort.
  player.Step();
  EXPECT_FALSE(ran);
}

TEST_F(IApplicationTest, UpdateTasksRunInTheUpdate) {
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  script_.Take();
  // False means queued for the next update. Within the update, as in the plan below, the task runs
  // at once and the result is true.
  EXPECT_FALSE(application.RunOnUpdate([&] { script_.Run("task"); }));
  EXPECT_THAT(script_.calls, IsEmpty());
  script_.plans["update"] = [&] { EXPECT_TRUE(application.RunOnUpdate([&] { script_.Run("at once"); })); };
  player.Step();
  EXPECT_THAT(script_.calls, ElementsAre("task", "update", "at once", "draw"));
}

TEST_F(IApplicationTest, UpdatedHandlersCanChangeTheListWhileItRuns) {
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  int first = 0, second = 0;
  application.AddUpdatedEvent(this, "First", [&] {
    ++first;
    application.AddUpdatedEvent(this, "Second", [&] { ++second; });
    // Owner and name together are the key: a second handler under the same pair is ignored and the
    // first one stays.
    application.AddUpdatedEvent(this, "Second", [&] { ADD_FAILURE() << "it is there already"; });
    application.RemoveUpdatedEvent(this, "First");
  });
  player.Step();
  player.Step();
  EXPECT_EQ(first, 1);
  // Added during the first step, it runs from the next one on, so two steps give a count of 1.
  EXPECT_EQ(second, 1);
}

TEST_F(IApplicationTest, AFastLoaderIsServedAgainAndAgainWithinOneFrame) {
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  player.Step();
  // One frame a second leaves a long rest after the draw, in which the loader can be served.
  FormManagerBase::GetInstance()->SetTargetFps(1);
  std::atomic<int> served = 0;
  script_.plans["draw"] = [&] {
    JThread([&] {
      while (served < 5) application.RunOnUiThread([&] { ++served; }, true);
    }).Start();
  };
  Config::FAST_LOADER = true;
  player.Step();
  Config::FAST_LOADER = false;
  EXPECT_EQ(served, 5);
  // The worker refers to served, so it has to end before the test returns.
  application.HostStopThreads(5000);
}

TEST_F(IApplicationTest, AConsolesErrorWaitsForItsDialog) {
  Player player(options_, Factory());
  // The factory is static, so the former one is kept and put back at the end. This one makes a
  // form whose type name shows the title, text and buttons it was given.
  const auto dialogBefore = std::exchange(StockScreens::dialog, [this](int, auto title, auto text, auto buttons, auto) {
    return New<TestForm>(script_, title + "|" + text + "|" + *buttons);
  });
  std::atomic<bool> returned = false;
  JThread([&] {
    XboxManager::ShowErrorDialog("Sign-in", 255);
    returned = true;
  }).Start();
  IApplication& application = IApplication::GetCurrentApp();
  FormManagerBase& manager = *FormManagerBase::GetInstance();
  // Two screens are open from the start, so the third is the dialog. Waiting serves the worker's
  // request on this thread.
  application.Wait([&] { return manager.GetFormsNum() == 3; }, 1, 5000);
  // The error code is shown in hexadecimal: 255 becomes ff.
  EXPECT_EQ(manager.GetTopForm()->GetTypeName(), "Sign-in ff|起動に失敗しました|再試行");
  EXPECT_FALSE(returned);
  // The worker is held until its dialog is closed, so this lets it return.
  manager.Pop();
  EXPECT_TRUE(application.Wait([&] { return returned.load(); }, 1, 5000));
  StockScreens::dialog = dialogBefore;
}

TEST_F(IApplicationTest, AScreenshotLiesInTheDataFolder) {
  Player player(options_, Factory());
  player.Step();
  // The path is relative to the data folder, and its folders don't exist yet. The copy below also
  // proves that nested folders are taken along.
  FenroUtil::CaptureScreenshot("pictures/day/screen.png");
  IApplication::CopyDirectory(folder_ / "pictures", folder_ / "copy");
  // Begins as a single pixel and takes its size from the loaded picture.
  engine::Texture2D picture(1, 1);
  ASSERT_TRUE(FenroUtil::LoadImage(picture, engine::Files::Read(folder_ / "copy/day/screen.png").value()));
  EXPECT_EQ(picture.Height(), options_.height);
}

TEST_F(IApplicationTest, WaitRunsTheTasksOfOthers) {
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  std::atomic<bool> done = false;
  // The task notes whether it runs within a wait. As no step is made, only Wait() can serve it.
  JThread([&] { Host::Get().RunOnUiThread([&] { done = application.IsWaiting(); }, true); }).Start();
  EXPECT_TRUE(application.Wait([&] { return done.load(); }, 1, 5000));
  // A condition that never holds gives false once the 20 ms are over.
  EXPECT_FALSE(application.Wait([] { return false; }, 1, 20));
  EXPECT_FALSE(application.IsWaiting());
}
