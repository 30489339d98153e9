/*
 * Plays a stack of small forms frame by frame and compares the notes that their hooks leave with
 * the expected order of init, update, draw and finish. The fixture's "Office" lies at the bottom,
 * and a test puts other forms over it or in its place through the manager. The forms and the
 * broken surface write into one shared log, so the order between them can be checked too. Take()
 * empties that log, which is why many tests call it once just to drop the frames of their setup.
 */
#include "framework/forms/SmallGame.h"
#include "framework/forms/UIComponent.h"
#include "framework/service/NuvraBase.h"

using testing::ElementsAre;
using testing::IsEmpty;

class FormStackTest : public SmallGameTest {
 protected:
  // SmallForm keeps silent by default, so both forms need their notes switched on. The base
  // fixture has run its first frames and cleared the log by then, so each test starts with an
  // empty one.
  FormStackTest() { form_->notes = menu_->notes = true; }
  const Ref<SmallForm> menu_ = New<SmallForm>(log_, "Menu");
};

TEST_F(FormStackTest, TheTopFormIsUpdatedAndAllAreDrawn) {
  Manager().Push(menu_);
  Step();
  EXPECT_THAT(Take(), ElementsAre("Menu init", "Menu update", "Office draw", "Menu draw"));
  menu_->Pop();
  Step();
  EXPECT_THAT(Take(), ElementsAre("Menu finish", "Office update", "Office draw"));
}

TEST_F(FormStackTest, AFormThatLeavesGivesTheRestOfItsFrameToTheNext) {
  Manager().Push(menu_);
  Step();
  Take();
  // SmallForm::Update calls this before it writes its own note. "Menu update" standing ahead of
  // "Menu finish" therefore shows that the pop takes effect only after the update has returned.
  menu_->onUpdate = [this] { menu_->Pop(); };
  Step();
  EXPECT_THAT(Take(), ElementsAre("Menu update", "Menu finish", "Office update", "Office draw"));
}

TEST_F(FormStackTest, AFormThatWasPoppedInThisFrameCountsAsNew) {
  for (const bool change : {false, true}) {
    Manager().Push(menu_);
    Step();
    Take();
    // No frame runs between the pop and the return of the same form, yet Init has to run again.
    // The first round leaves menu_ on the stack, so the second one starts by pushing a form that
    // is already there.
    menu_->Pop();
    change ? Manager().ChangeCurrentForm(menu_) : Manager().Push(menu_);
    Step();
    EXPECT_THAT(Take(), testing::IsSupersetOf({"Menu init", "Menu update"}));
    EXPECT_EQ(Manager().GetTopForm(), menu_);
  }
}

TEST_F(FormStackTest, AChangeEndsAllOthersWithinTheFrame) {
  form_->onUpdate = [this] { Manager().ChangeCurrentForm(menu_); };
  Step();
  // One step holds the whole change: the form that asked for it finishes without being drawn, and
  // the new one is initialised, updated and drawn.
  EXPECT_THAT(Take(), ElementsAre("Office update", "Office finish", "Menu init", "Menu update", "Menu draw"));
  EXPECT_EQ(Manager().GetFormsNum(), 1);
}

TEST_F(FormStackTest, AFormThatComesBackBringsItsGameStateAlong) {
  struct Client : NuvraBase {
    Client() { instance_ = this; }
    ~Client() override { instance_ = nullptr; }
    void Save() override {}
    void SaveAll() override {}
  } client;
  // No Step() runs in this test, so the flag must have switched by the time each ChangeCurrentForm
  // returns. NewGame is called once, and still the three reads give true, false and true.
  Manager().ChangeCurrentForm(menu_);
  client.NewGame(false);
  Manager().ChangeCurrentForm(form_);
  EXPECT_TRUE(client.IsGamePlaying());
  Manager().ChangeCurrentForm(menu_);
  EXPECT_FALSE(client.IsGamePlaying());
  Manager().ChangeCurrentForm(form_);
  EXPECT_TRUE(client.IsGamePlaying());
}

TEST_F(FormStackTest, MinusOneLeavesTheRateToTheManager) {
  form_->SetFrameRate(-1, -1, false);
  Step();
  EXPECT_EQ(Manager().GetTargetFps(), 20);
  EXPECT_THAT(Take(), ElementsAre("Office update", "Office draw"));
}

TEST_F(FormStackTest, ALongChangeRunsOnAWorkerWhileFramesGoOn) {
  struct Slow : SmallForm {
    using SmallForm::SmallForm;
    bool Init() override {
      // Set before hasBegun, so the label is known while the test looks at the screen, which still
      // has to show an empty one until the change is over.
      SetSoftLabel("Menu", "Back");
      hasBegun = true;
      while (!mayEnd) JThread::Sleep(1);
      return SmallForm::Init();
    }
    // The test's thread and the worker both use these flags while Init runs, hence the atomics.
    std::atomic<bool> hasBegun = false, mayEnd = false;
  };
  const auto slow = New<Slow>(log_, "Slow");
  Manager().ChangeCurrentForm(slow, true);
  while (!slow->hasBegun) Step();
  Step(2);
  EXPECT_TRUE(Manager().IsFormChanging());
  // `slow` leaves its notes off. The log also shows that Office is neither updated nor drawn once
  // it has made way.
  EXPECT_THAT(Take(), ElementsAre("Office finish"));
  EXPECT_EQ(Screen().GetSoftLabelR(), "");
  slow->mayEnd = true;
  while (Manager().IsFormChanging()) Step();
  Step(2);
  EXPECT_EQ(Manager().GetTopForm(), slow);
  EXPECT_TRUE(slow->IsAlive());
  EXPECT_EQ(Screen().GetSoftLabelR(), "Back");
}

TEST_F(FormStackTest, ADialogIsDrawnUnderAnotherScreenOnlyOnce) {
  menu_->isMainWindow = false;
  Manager().Push(menu_);
  Step();
  const auto shop = New<SmallForm>(log_, "Shop");
  shop->notes = true;
  Manager().Push(shop);
  Step();
  // Drops the frame in which the shop arrives; the rule is checked on the frame after it, where
  // the menu is no longer drawn but Office still is.
  Take();
  Step();
  EXPECT_THAT(Take(), ElementsAre("Shop update", "Office draw", "Shop draw"));
}

TEST_F(FormStackTest, UpdatesFollowTheFormsOwnRate) {
  const auto updatesIn = [this](int frames) {
    Step(frames);
    const Log log = Take();
    return std::ranges::count(log, "Office update");
  };
  Step(3);
  Take();
  EXPECT_EQ(updatesIn(10), 10);
  form_->SetFrameRate(20, 40, false);
  // Ten frames give 30 updates, three for each frame, so the updates of a form are not tied to one
  // per frame.
  EXPECT_EQ(updatesIn(10), 30);
  Manager().SetPause(true);
  EXPECT_EQ(updatesIn(10), 0);
  Manager().SetPause(false);
}

TEST_F(FormStackTest, AWaitHoldsUpdatesBack) {
  // A wait of 3 holds back two updates, and the third frame updates again. Drawing goes on all the
  // while.
  Manager().SetWait(3);
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("Office draw", "Office draw"));
  Step();
  EXPECT_THAT(Take(), ElementsAre("Office update", "Office draw"));
}

TEST_F(FormStackTest, AFailingScreenIsLeftOutOfTheDrawing) {
  // SmallForm::Draw writes its note before it calls this, so "Office draw" appears although the
  // drawing fails.
  form_->onDraw = [](SurfaceBase&) { throw InvalidOperationException("nothing to draw"); };
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("Office update", "Office draw", "Office update", "Office draw"));
}

TEST_F(FormStackTest, ASurfaceThatKeepsFailingDoesNotFreezeTheGame) {
  struct Broken : SmallView {
    using SmallView::SmallView;
    void Draw(Graphics&) override { throw InvalidOperationException("nothing to draw"); }
    void EndTouchRegist(Graphics&) override {
      if (failsAtEnd) throw InvalidOperationException("no markers to draw");
    }
    bool failsAtEnd = false;
  };
  auto& manager = dynamic_cast<SmallManager&>(Manager());
  // With this set, SmallManager::OnDraw swallows the exception instead of throwing it on, and the
  // log gets one entry for each failed frame.
  manager.onDrawFailure = [this] { log_.push_back("failure"); };
  manager.framesDrawn = 0;
  auto& surfaces = Screen().GetSurfaceManager()->GetSurfaceList();
  const auto broken = New<Broken>(log_);
  surfaces.push_back(broken);
  Step();
  EXPECT_FALSE(view_->IsRegistTouch());
  // From here on both Draw and EndTouchRegist throw, but a frame must still count as one failure:
  // three steps, three entries.
  broken->failsAtEnd = true;
  Step(2);
  EXPECT_EQ(std::ranges::count(log_, "failure"), 3);
  EXPECT_EQ(std::ranges::count(log_, "Office update"), 3);
  EXPECT_EQ(manager.framesDrawn, 3);
  // The fixture's destructor steps more frames, which would go on failing with this surface in the
  // list.
  surfaces.pop_back();
}

TEST_F(FormStackTest, AKeptComponentOutlivesItsForm) {
  const auto panel = New<UIComponent>("Panel"), label = New<UIComponent>("Label");
  panel->AddComponent(label);
  panel->SetKeep(true);
  {
    const auto form = New<SmallForm>(log_, "Shop");
    form->AddComponent(panel, DisplayModes::Form, 0);
    // The label was added to the panel and not to the form, so it learns its form through its
    // parent. When the form goes, both must lose the pointer.
    EXPECT_EQ(label->GetForm(), form.get());
  }
  ASSERT_EQ(panel->GetForm(), nullptr);
  ASSERT_EQ(label->GetForm(), nullptr);
  UIComponent::RemoveKeepComponents();
  EXPECT_TRUE(label->IsDispose());
}

TEST_F(FormStackTest, ComponentsFloatAboveAllForms) {
  struct Badge : UIComponent {
    Badge(std::string name, Log& log) : UIComponent(std::move(name)), log_(log) {}
    void OnDraw(Graphics&, float, float, float, float) override { log_.push_back(GetName()); }
    Log& log_;
  };
  const auto sign = New<Badge>("Sign", log_), badge = New<Badge>("Badge", log_);
  // SmallForm draws no components by itself. This call puts "Sign" right behind "Office draw",
  // while the floating badge comes after the menu on top.
  form_->onDraw = [this](SurfaceBase&) { form_->DrawComponents(*Screen().GetGraphicsInstance()); };
  form_->AddComponent(sign, DisplayModes::Form, 0);
  form_->AddComponent(badge, DisplayModes::Float, 0);
  Manager().Push(menu_);
  Step();
  EXPECT_THAT(Take(), ElementsAre("Menu init", "Menu update", "Office draw", "Sign", "Menu draw", "Badge"));
  EXPECT_EQ(menu_->GetComponent<Badge>(), badge);
  EXPECT_EQ(menu_->GetComponent("Sign"), nullptr);
  form_->RemoveComponent(sign);
  EXPECT_TRUE(sign->IsDispose());
  // The badge was added through form_ but can be found and removed through menu_, and then it is
  // gone from form_ as well.
  menu_->RemoveComponent(badge);
  EXPECT_THAT(form_->Components(), IsEmpty());
}
