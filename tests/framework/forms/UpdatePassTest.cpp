/*
 * Steps a game through whole frames and reads back a shared log to pin down which forms are
 * initialised, updated and drawn, and in what order. The fixture turns on notes for the office
 * form and a menu form, so both report their updates and draws in log_. Take hands over the log
 * and empties it, so the lists expected later hold just what came after the last Take. Tests that
 * switch a Config flag put it back through Finally, as the flags outlive the test.
 */
#include "base/Finally.h"
#include "framework/forms/DeviceGame.h"
#include "framework/service/NuvraBase.h"

using testing::ElementsAre;

class UpdatePassTest : public DeviceGameTest {
 protected:
  UpdatePassTest() { form_->notes = menu_->notes = true; }
  auto UpdatesIn(int frames) {
    // Drops what was logged before, so that the count covers these frames alone.
    Take();
    Step(frames);
    return std::ranges::count(log_, "Office update");
  }

  const Ref<SmallForm> menu_ = New<SmallForm>(log_, "Menu");
};

TEST_F(UpdatePassTest, AFormThatLeavesInItsInitCostsNoFrame) {
  menu_->onInit = [this] { menu_->Pop(); };
  Manager().Push(menu_);
  Step();
  EXPECT_THAT(Take(), ElementsAre("Menu init", "Menu finish", "Office update", "Office draw"));
}

TEST_F(UpdatePassTest, TheServiceIsUpdatedOnceAFrameAndMayOpenAForm) {
  struct Client : NuvraBase {
    Client() { instance_ = this; }
    // The client is a local of the test, so the global pointer must not outlive it.
    ~Client() override { instance_ = nullptr; }
    void Update() override { onUpdate(); }
    void Save() override {}
    void SaveAll() override {}
    std::function<void()> onUpdate;
  } client;
  client.onUpdate = [this] {
    log_.push_back("service");
    // Runs in both frames, but pushing the form that is already open gives no second "Menu init".
    Manager().Push(menu_);
  };
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("service", "Menu init", "Menu update", "Office draw", "Menu draw",  //
                                  "service", "Menu update", "Office draw", "Menu draw"));

  client.SetReserveSaveEnable(false);
  client.onUpdate = [] { throw IOException("service"); };
  // The exception leaves Execute, yet the flag that was switched off before the frame is on again
  // afterwards.
  EXPECT_THROW(Manager().Execute(), IOException);
  EXPECT_TRUE(client.reserveSaveEnable);
}

TEST_F(UpdatePassTest, DevelopersStepThroughAPauseAndSlowTheGameDown) {
  Manager().FrameAdvance();
  Manager().SetSlow(true);
  EXPECT_EQ(UpdatesIn(3), 3) << "neither works here";

  Manager().SetPause(true);
  Manager().FrameAdvance();
  // Three frames pass while paused, and the one advance lets a single update through.
  EXPECT_EQ(UpdatesIn(3), 1);
  Manager().SetPause(false);

  const Finally release([] { Config::DEBUG = false; });
  Config::DEBUG = true;
  Manager().SetSlow(true);
  EXPECT_EQ(UpdatesIn(19), 0);
  // The first 19 slow frames bring no update and the next ten bring one, so it falls in frames 20
  // to 29.
  EXPECT_EQ(UpdatesIn(10), 1);
}

TEST_F(UpdatePassTest, AVibrationIsOnePulse) {
  Manager().StartVibrator(1000);
  Step(3);
  Manager().StartVibrator(1000);
  // The second vibration is stopped before a frame is stepped, so it adds no call to the first
  // one's.
  Manager().StopVibrator();
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("vibrate"));
}

TEST_F(UpdatePassTest, AWorkerHoldsTheUpdateBackUntilItsLastUnlock) {
  RunOnWorker([this] {
    EXPECT_TRUE(Manager().WaitLateUpdate());
    Manager().LockUpdate();
    Manager().LockUpdate();
    Take();
    JThread::Sleep(200);
    // Locks are counted: with two taken, the first unlock returns 0 and the update stays held.
    EXPECT_EQ(Manager().UnlockUpdate(), 0);
    JThread::Sleep(200);
    EXPECT_EQ(std::ranges::count(log_, "Office update"), 0);
    // The last unlock returns how long the hold lasted: two sleeps of 200 make about 400, and 300
    // leaves slack.
    EXPECT_GE(Manager().UnlockUpdate(), 300);
  });
  EXPECT_EQ(UpdatesIn(2), 2);
}

TEST_F(UpdatePassTest, AWorkerParksTheFrames) {
  RunOnWorker([this] {
    Manager().BeginSynchronize();
    Take();
    JThread::Sleep(200);
    // Unlike the update lock, which is checked for updates alone, this lets no draw through
    // either.
    EXPECT_THAT(Take(), testing::IsEmpty());
    Manager().EndSynchronize();
  });
  EXPECT_EQ(UpdatesIn(2), 2);
}

TEST_F(UpdatePassTest, ThePrintFormIsDrawnLastAndNeverUpdated) {
  Manager().SetPrintForm(menu_);
  Step();
  Manager().SetPrintForm(nullptr);
  EXPECT_THAT(Take(), ElementsAre("Menu init", "Office update", "Office draw", "Menu draw", "Menu finish"));
}

TEST_F(UpdatePassTest, WithFullScreensOnlyWhatIsSeenIsDrawnUpToTheFormThatWaits) {
  const Finally restore([] { Config::FRAMEWORK = false; });
  Config::FRAMEWORK = true;
  Manager().Push(menu_);
  Step();
  EXPECT_THAT(Take(), ElementsAre("Menu init", "Menu update", "Menu draw"));

  const auto dialog = New<SmallForm>(log_, "Dialog");
  dialog->isMainWindow = false;
  dialog->notes = true;
  Manager().SetWait(2);
  Manager().Push(dialog);
  Step();
  EXPECT_EQ(Manager().GetWaitForm(), menu_);
  // While the wait lasts, the dialog is initialised but neither updated nor drawn, and drawing
  // ends with the menu that waits.
  EXPECT_THAT(Take(), ElementsAre("Dialog init", "Menu draw"));
  Step();
  EXPECT_EQ(Manager().GetWaitForm(), nullptr);
  EXPECT_THAT(Take(), ElementsAre("Dialog update", "Menu draw", "Dialog draw"));
}
