/*
 * Tests what sub-forms share: their creation by number, the waits before they show and take
 * touches, the still they keep of the screen below, and the error texts and workers of SubForm2.
 * Small screens derived from SubForm count their updates or drawings and offer one touch area,
 * which shows from outside what the form manager did with them. Tests built on GameTest run a game
 * in which the robot steps through frames; the others call the classes directly.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Screen.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/friends/SubForm2.h"
#include "robot/GameTest.h"

namespace {

using testing::ElementsAre;

TEST(SubFormModes, ANumberThatIsNoModeIsRefused) {
  // The two numbers just outside the valid range, -1 and TYPES_NUM, are tried. The constructor
  // checks as well, so a subclass can't get round the factory's test.
  EXPECT_THROW(SubForm::CreateSubForm(-1), ArgumentOutOfRangeException);
  EXPECT_THROW(SubForm::CreateSubForm(SubForm::TYPES_NUM), ArgumentOutOfRangeException);
  EXPECT_THROW(SubForm{SubForm::TYPES_NUM}, ArgumentOutOfRangeException);
}

TEST(SubFormModes, AnUnusedModeGivesABareScreen) {
  const Ref<SubForm> screen = SubForm::CreateSubForm(SubForm::TYPE_GET_RANKING_BONUS);
  // The text carries the number of the mode, so inserting a mode before this one shows up here.
  EXPECT_EQ(screen->ToString(), "SubForm:97");
  EXPECT_EQ(screen->GetResult(), 0);
}

/// Counts its updates and has one touch area.
class CountingScreen : public SubForm {
 public:
  CountingScreen() : SubForm(TYPE_GET_RANKING_BONUS) {}
  int updates = 0;

 private:
  void UpdateMode() override { ++updates; }
  void DrawMode(Graphics&) override { GameView::AddTouch(GameView::ID_DLGCMD, 77); }
};

using SubFormLifeTest = GameTest;

TEST_F(SubFormLifeTest, AScreenShowsAfterItsWaitAndIsDeafForHalfASecondAtMost) {
  Play([](Robot& robot) {
    robot.Start();
    const auto screen = New<CountingScreen>();
    const auto takesTouches = [&] { return robot.Has(GameView::ID_DLGCMD, 77); };
    screen->wait_ = 3;
    FormManager::GetInstance()->Push(screen);
    // At a wait of 1 the screen is still neither updated nor drawn; the next step brings the first
    // update and the first touch area together.
    robot.WaitUntil([&] { return screen->wait_ == 1; });
    EXPECT_EQ(screen->updates, 0);
    EXPECT_FALSE(takesTouches());
    robot.Step();
    EXPECT_EQ(screen->updates, 1);
    EXPECT_TRUE(takesTouches());

    screen->touchInvalidTime_ = JSystem::CurrentTimeMillis();
    // Half a second ends between the 8th and the 11th step after the stamp.
    robot.Step(8);
    EXPECT_FALSE(takesTouches());
    robot.Step(3);
    EXPECT_TRUE(takesTouches());

    // As if the clock had been set back by an hour
    screen->touchInvalidTime_ = JSystem::CurrentTimeMillis() + 3'600'000;
    // A time stamp in the future must not block touches until the clock catches up, so one step is
    // enough to get them back.
    robot.Step();
    EXPECT_TRUE(takesTouches());
  });
}

/// Counts its drawings and has one touch area.
class PicturedScreen : public SubForm {
 public:
  PicturedScreen() : SubForm(TYPE_GET_RANKING_BONUS) {}
  int drawings = 0;

 private:
  void DrawMode(Graphics& g) override {
    ++drawings;
    // Drawing also registers the touch area. While the still is being taken that has to be held
    // back, or the covered screen would react to taps.
    GameView::AddTouch(g, GameView::ID_LIST, 20, 20, 40, 40, 77);
  }
};

/// By default it fills the view, so that the screen below shows only in its still.
class StillScreen : public SubForm {
 public:
  explicit StillScreen(int type = TYPE_MANAGEMENT_FAN_UP) : SubForm(type) {}

 private:
  void DrawMode(Graphics& g) override { DrawBackForm(g); }
};

TEST_F(SubFormLifeTest, AStillShowsTheScreenBelowOnceForEachSizeAndTakesNoneOfItsTouches) {
  Play([](Robot& robot) {
    robot.Start();
    const auto lower = New<PicturedScreen>();
    robot.Open(lower);
    FormManager::GetInstance()->Push(New<StillScreen>());
    // Drawings made while the screen was on top don't count, so the number from here on is that of
    // the stills taken.
    lower->drawings = 0;
    for (int frame = 0; frame < 5; ++frame) {
      robot.Step();
      EXPECT_FALSE(robot.Has(GameView::ID_LIST, 77));
    }
    EXPECT_EQ(lower->drawings, 1);

    robot.Open(SubForm::CreateDialog("above"));
    // The size changes while a dialog covers the still. Back on top, it must be taken anew for 640
    // x 360, but just once, which makes 2 drawings in total.
    engine::Screen::SetResolution(640, 360, false);
    robot.Step(5);
    robot.Back();
    robot.WaitFor(SubForm::TYPE_MANAGEMENT_FAN_UP);
    EXPECT_EQ(lower->drawings, 2);
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, 77));
  });
}

/// By which a part of a colour differs on average, of 255.
double Difference(const engine::Pixmap& a, const engine::Pixmap& b) {
  double sum = 0;
  // at() throws if b is smaller, so both pictures need the same size. Values of 10 and 13 add 3 to
  // the sum.
  for (std::size_t i = 0; i < a.rgba.size(); ++i) sum += std::abs(a.rgba[i] - b.rgba.at(i));
  return sum / static_cast<double>(a.rgba.size());
}

TEST_F(SubFormLifeTest, AStillOfTheOfficeLooksTheSameInAResizedWindow) {
  setup_.paints = true;
  Play([](Robot& robot) {
    robot.Start();
    const auto show = [&](int width, int height) {
      engine::Screen::SetResolution(width, height, false);
      robot.Step(10);
      return engine::Player::Get().Screenshot();
    };
    const auto still = New<StillScreen>(SubForm::TYPE_GET_PRIZE);
    robot.Open(still);
    // The still is shown narrow, wide and narrow again without being opened anew. The last picture
    // must match the first, and the wide one must match a still freshly opened at that size below.
    const engine::Pixmap narrow = show(240, 400), resized = show(640, 360);
    EXPECT_LT(Difference(show(240, 400), narrow), 3);

    still->Pop();
    show(640, 360);
    robot.Open(New<StillScreen>(SubForm::TYPE_GET_PRIZE));
    EXPECT_LT(Difference(show(640, 360), resized), 3);
  });
}

TEST(SubForm2, AnErrorTextIsCutBeforeNamesAreFilledIn) {
  // "&" separates the texts and "|" breaks a line. As cutting comes first, a name such as "R&D|2"
  // keeps both characters.
  EXPECT_THAT(SubForm2::SplitErrorText("Full.|Sorry.&Up to <friend_max>", 10, {}),
              ElementsAre("Full.\nSorry.", "Up to 10"));
  EXPECT_THAT(SubForm2::SplitErrorText("You asked <0>", 10, "R&D|2"), ElementsAre("You asked R&D|2"));
}

class Waiter : public SubForm2 {
 public:
  Waiter() : SubForm2(TYPE_FRIEND_REPORT) {}
  using SubForm2::StartWorker, SubForm2::th_, SubForm2::threadState_;
};

TEST(SubForm2, AWorkerTellsHowItEndedAndKeepsItsScreenAlive) {
  for (const bool fails : {false, true}) {
    std::atomic<bool> go = false;
    Ref<Waiter> screen = New<Waiter>();
    const std::weak_ptr<Waiter> watched = screen;
    screen->StartWorker([&] {
      // Holds the worker until the test sets go, so its running state can be checked without a
      // race.
      go.wait(false);
      if (fails) throw IOException("no answer");
    });
    // Gives up the test's own reference. The lock below succeeds only if the running worker holds
    // another one.
    screen = nullptr;
    screen = watched.lock();
    ASSERT_TRUE(screen);
    EXPECT_TRUE(screen->th_);
    EXPECT_EQ(screen->threadState_, SubForm::THSTATE_RUN);

    // The value has to change before the notice, since a woken wait goes back to sleep while it
    // still reads false.
    go = true;
    go.notify_one();
    // The worker writes its end state itself, so the test joins it before reading th_ and
    // threadState_. An exception ends in THSTATE_FAILURE, a plain return in THSTATE_SUCCESS.
    ASSERT_TRUE(JThread::JoinAll(5000));
    EXPECT_FALSE(screen->th_);
    EXPECT_EQ(screen->threadState_, fails ? SubForm::THSTATE_FAILURE : SubForm::THSTATE_SUCCESS);
  }
}

}  // namespace
