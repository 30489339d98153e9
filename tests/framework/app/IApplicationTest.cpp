#include <chrono>

#include "engine/Clock.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"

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

}  // namespace

TEST_F(IApplicationTest, LivesInOrder) {
  {
    Player player(options_, Factory());
    EXPECT_THAT(script_.Take(),
                ElementsAre("awake", "device", "cancels shown", "foreground", "create", "start", "focus"));
    IApplication& application = IApplication::GetCurrentApp();
    EXPECT_TRUE(application.Visible());

    for (int frame = 0; frame < 200; ++frame) ASSERT_TRUE(player.Step());
    EXPECT_EQ(CountOf("update"), 200);
    EXPECT_EQ(CountOf("draw"), 200);
    EXPECT_EQ(application.GetTotalFrames(), 200);
    EXPECT_EQ(script_.Take().size(), 400u);

    player.Pause();
    player.Step();
    EXPECT_THAT(script_.Take(), ElementsAre("blur", "background", "Menu suspends", "Office suspends", "suspend"));
    EXPECT_FALSE(application.Focus());
    player.Resume();
    player.Step();
    EXPECT_THAT(script_.Take(),
                ElementsAre("foreground", "Menu resumes", "Office resumes", "resume", "focus", "update", "draw"));
  }
  EXPECT_THAT(script_.Take(), ElementsAre("background", "destroy"));
  EXPECT_FALSE(IApplication::Exists());
}

TEST_F(IApplicationTest, AFailedStartIsReportedOnceAndEndsTheProgram) {
  const auto fail = [] { throw IOException("lost"); };
  struct Case {
    std::string place, last;
  };
  for (const auto& [place, last] :
       {Case{"awake", ""}, Case{"device", ""}, Case{"create", ""}, Case{"start", "destroy"}}) {
    SCOPED_TRACE(place);
    script_ = {};
    script_.plans[place] = fail;
    {
      Player player(options_, Factory());
      EXPECT_FALSE(player.Step());
      player.Pause();
      player.Step();
    }
    EXPECT_THAT(Dialogs(), ElementsAre("dialog ｴﾗｰ: IOException: lost"));
    EXPECT_EQ(CountOf("update") + CountOf("draw") + CountOf("suspend") + CountOf("blur"), 0);
    EXPECT_EQ(CountOf("start"), place == "start" ? 1 : 0);
    EXPECT_EQ(CountOf("destroy"), last.empty() ? 0 : 1);
  }
}

TEST_F(IApplicationTest, AWrongConfigurationFailsTheStart) {
  module_.configuration.push_back({"PID", "text"});
  Player player(options_, Factory());
  EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("PID")));
  EXPECT_THAT(script_.calls, testing::Not(testing::Contains("awake")));
  EXPECT_FALSE(player.Step());
}

TEST_F(IApplicationTest, AFailedStartCanBeReadOnTheScreen) {
  module_.configuration.push_back({"GUI_DIALOG", true});
  script_.plans["create"] = [] { throw IOException("lost"); };
  Player player(options_, Factory());
  EXPECT_EQ(FramesUntilQuit(player), 3050 / 50);
  EXPECT_THAT(Dialogs(), IsEmpty());
  const engine::Pixmap picture = player.Screenshot();
  EXPECT_GT(std::ranges::max(picture.rgba), 200);
}

TEST_F(IApplicationTest, AFailureInAFrameIsShownAndEndsTheProgram) {
  for (const std::string place : {"update", "draw"}) {
    SCOPED_TRACE(place);
    script_ = {};
    script_.plans[place] = [] { throw IOException("lost"); };
    Player player(options_, Factory());
    EXPECT_LT(FramesUntilQuit(player), 3);
    EXPECT_THAT(Dialogs(), ElementsAre("dialog ｴﾗｰ: IOException: lost"));
    EXPECT_TRUE(IApplication::GetCurrentApp().IsTermination());
  }
}

TEST_F(IApplicationTest, AFailingDialogEndsTheProgramAllTheSame) {
  script_.plans["update"] = [] { throw IOException("lost"); };
  script_.plans["dialog ｴﾗｰ: IOException: lost"] = [] { throw IOException("no dialog"); };
  Player player(options_, Factory());
  player.Step();
  EXPECT_TRUE(IApplication::GetCurrentApp().IsTermination());
}

TEST_F(IApplicationTest, WaitsForABrowserBeforeItQuits) {
  Player player(options_, Factory());
  ASSERT_TRUE(player.Step());
  script_.plans["update"] = [] {
    Canvas::lastOpenBrowserFrame_ = IApplication::TotalFrames();
    IApplication::GetCurrentApp().Terminate();
  };
  EXPECT_EQ(FramesUntilQuit(player), 4);
}

TEST_F(IApplicationTest, WorkersGetAnswersWithinAFrame) {
  Player player(options_, Factory());
  std::atomic<int> answer = 0, failures = 0;
  JThread worker([&] {
    answer = Host::Get().AskOnUiThread([] { return IApplication::GetCurrentApp().CheckUiThread() ? 7 : 0; });
    try {
      Host::Get().RunOnUiThread([] { throw IOException("lost"); }, true);
    } catch (const IOException&) {
      ++failures;
    }
  });
  worker.Start();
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
  std::this_thread::sleep_for(std::chrono::milliseconds(20));
  IApplication::GetCurrentApp().Terminate();
  EXPECT_TRUE(JThread::JoinAll(5000));
  EXPECT_TRUE(aborted);
  player.Step();
  EXPECT_FALSE(ran);
}

TEST_F(IApplicationTest, UpdateTasksRunInTheUpdate) {
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  script_.Take();
  EXPECT_FALSE(application.RunOnUpdate([&] { script_.Run("task"); }));
  EXPECT_THAT(script_.calls, IsEmpty());
  script_.plans["update"] = [&] { EXPECT_TRUE(application.RunOnUpdate([&] { script_.Run("at once"); })); };
  player.Step();
  EXPECT_THAT(script_.calls, ElementsAre("task", "update", "at once", "draw"));
}

TEST_F(IApplicationTest, UpdatedHandlersCanChangeTheListWhileItRuns) {
  Player player(options_, Factory());
  UpdatedEvent& updated = IApplication::GetCurrentApp().Updated();
  int first = 0, second = 0;
  updated.Add(&first, [&] {
    ++first;
    updated.Remove(&first);
    updated.Add(&second, [&] { ++second; });
    updated.Add(&second, [&] { ADD_FAILURE() << "an owner has one handler"; });
  });
  player.Step();
  player.Step();
  EXPECT_EQ(first, 1);
  EXPECT_EQ(second, 1);
  updated.Remove(&second);
}

TEST_F(IApplicationTest, WaitRunsTheTasksOfOthers) {
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  std::atomic<bool> done = false;
  JThread([&] { Host::Get().RunOnUiThread([&] { done = application.IsWaiting(); }, true); }).Start();
  EXPECT_TRUE(application.Wait([&] { return done.load(); }, 1, 5000));
  EXPECT_FALSE(application.Wait([] { return false; }, 1, 20));
  EXPECT_FALSE(application.IsWaiting());
}

TEST_F(IApplicationTest, ItsOwnWorkInAFrameIsSmall) {
  Player player(options_, Factory());
  engine::Application& application = IApplication::GetCurrentApp();
  player.Step();  // the first frame wakes the graphics driver
  constexpr int frames = 1000;
  const auto begin = std::chrono::steady_clock::now();
  for (int frame = 0; frame < frames; ++frame) {
    application.HostUpdate();
    application.HostLateUpdate();
    application.HostBeforeRender();
    application.HostGui(engine::GuiEvent::Repaint);
  }
  const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
  EXPECT_LT(time.count() / frames, 0.1);
}
