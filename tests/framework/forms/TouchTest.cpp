/*
 * Moves virtual fingers over areas that the forms register while they draw, and compares the
 * events that SmallView writes down. Areas last only as long as the drawing keeps registering
 * them, so a test sets onDraw and steps once before the first press. Input takes effect in the
 * frames stepped after it. Fingers are given in pixels and areas in units of two pixels, which is
 * why distances are halved in the results.
 */
#include "engine/device/DesktopDevice.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/SmallGame.h"
#include "framework/graphics/Graphics.h"

using engine::VirtualInput;
using testing::ElementsAre;
using testing::IsEmpty;

// The view is enlarged twice: pixel 200 is unit 100.

using TouchTest = SmallGameTest;

TEST_F(TouchTest, AQuickTapClicks) {
  form_->onDraw = [](SurfaceBase& view) { view.AddTouchComponent(3, 80, 80, 40, 40, 7); };
  Step();
  // Unit (100, 105), inside the area that reaches from 80 to 120 both ways. Press and release come
  // before the next frame, and still the full sequence has to be told.
  VirtualInput::Press(200, 210);
  VirtualInput::Release();
  Step(5);
  EXPECT_THAT(Take(), ElementsAre("ENTER 3", "DOWN 3", "CLICK 3", "UP 3", "LEAVE 3", "LOST 3"));
  EXPECT_EQ(view_->last.x, 100);
  EXPECT_EQ(view_->last.y, 105);
  EXPECT_EQ(view_->last.component->value, 7);
  EXPECT_FALSE(view_->IsTouch());
}

TEST_F(TouchTest, AHandlerSeesTheEventsBehindItsOwn) {
  std::vector<std::size_t> waiting;
  int beforeUp = 0;
  form_->onDraw = [&](SurfaceBase& view) {
    const auto count = [&](const TouchEvent&) {
      // Counts the events still queued behind the current one. No area has the id 4, so that part
      // adds nothing. The numbers fall to 0 twice, once for the press and once for the release.
      waiting.push_back(view.GetTouchEventsId(3).size() + view.GetTouchEventsId(4).size());
      // Only the CLICK handler finds an UP still waiting, since UP comes right after it; during
      // the press there is none yet. Hence the count of 1.
      beforeUp += view.GetTouchEventKey(TouchComponent::GetKey(3, 7), TouchEvent::TYPE_UP).has_value();
    };
    view.AddTouchComponent(3, 80, 80, 40, 40, 7, TouchOption::Create().OnTouchEvent(count));
  };
  Step();
  VirtualInput::Press(200, 210);
  VirtualInput::Release();
  Step(5);
  EXPECT_THAT(waiting, ElementsAre(2, 1, 0, 3, 2, 1, 0));  // ENTER, DOWN, ON; CLICK, UP, LEAVE, LOST
  EXPECT_EQ(beforeUp, 1);
}

TEST_F(TouchTest, APadKeepsItsKeyWhenScreensChangeUntilTheFingerIsUp) {
  struct Pad : SmallView {
    using SmallView::SmallView;
    std::string GetTypeName() const override { return "GamePad"; }
    void Draw(Graphics&) override { AddTouchComponent(9, 0, 0, 240, 320); }
  };
  const auto pad = New<Pad>(log_);
  Screen().GetSurfaceManager()->GetSurfaceList().push_back(pad);
  Step();
  VirtualInput::Press(100, 100);
  Step(2);
  Take();
  // The pad's touch must survive this without any event. Afterwards the release brings only LEAVE
  // and LOST, with neither UP nor CLICK.
  Screen().ClearKeyBuffer();
  Step(2);
  EXPECT_THAT(Take(), IsEmpty());
  EXPECT_TRUE(pad->CheckTouch(9));
  VirtualInput::Release();
  Step(3);
  EXPECT_THAT(Take(), ElementsAre("LEAVE 9", "LOST 9"));
  EXPECT_FALSE(pad->CheckTouch(9));
}

TEST_F(TouchTest, ThePrivacyButtonOpensItsPageOnRelease) {
  struct Browser : engine::DesktopDevice {
    // Records the address instead of opening it; the comma lets the same expression report
    // success.
    bool OpenUrl(const std::string& url) override { return opened.push_back(url), true; }
    Log opened;
  };
  auto device = std::make_unique<Browser>();
  // Taken before the pointer is moved away. The list lives inside the device, so it may be read
  // only until the device is replaced at the end of the test.
  const Log& opened = device->opened;
  engine::Device::Set(std::move(device));
  form_->onDraw = [](SurfaceBase&) {
    Graphics& g = *Graphics::GetCurrent();
    // The area is found at y 90 in the view, so the moved origin has been added to the place where
    // the button is drawn.
    g.SetOrigin(0, 100);
    Nuvralib::DrawPrivacyPolicy(g, 240, 0, 5, Graphics::ANCHOR_RIGHT);
    Nuvralib::DrawCurrencyPolicy(g, 0, 0, 0, Graphics::ANCHOR_DEFAULT);
  };
  Step();
  ASSERT_EQ(view_->GetComponentLength(), 1) << "no notice about payments on this device";
  const Ref<TouchComponent> area = view_->GetComponent(5, 310);
  EXPECT_EQ(Rect(area->x, area->y, area->width, area->height), Rect(158, 90, 92, 38));
  // Unit (200, 110), inside the area, which spans 158 to 250 across and 90 to 128 down. Pressing
  // alone must not open the page.
  VirtualInput::Press(400, 220);
  Step(2);
  EXPECT_THAT(opened, IsEmpty());
  VirtualInput::Release();
  Step(2);
  EXPECT_THAT(opened, ElementsAre(testing::HasSubstr("/priv.html?pid=")));
  engine::Device::Set(nullptr);
}

TEST_F(TouchTest, AreasAreSqueezedWithTheirPicture) {
  form_->onDraw = [](SurfaceBase& view) {
    int x = 100, width = 50;
    Graphics& g = *Graphics::GetCurrent();
    // A content width of 200 is squeezed into 50, a quarter. The offset of 40 becomes 10, so the
    // area starts at 100 + 10 = 110, and its width of 80 becomes 20.
    g.BeginStretchArea(x, width, 200);
    view.AddTouchComponent(3, x + 40, 80, 80, 40);
    g.EndStretchArea();
    // Registered after the stretch has ended, so it keeps its own numbers.
    view.AddTouchComponent(4, 40, 200, 80, 40);
  };
  Step();
  const Ref<TouchComponent> squeezed = view_->GetComponentId(3), plain = view_->GetComponentId(4);
  EXPECT_EQ(squeezed->x, 110);
  EXPECT_EQ(squeezed->width, 20);
  EXPECT_EQ(plain->x, 40);
  EXPECT_EQ(plain->width, 80);
}

TEST_F(TouchTest, AMoveIsADragAndNoClick) {
  form_->onDraw = [](SurfaceBase& view) { view.AddTouchComponent(3, 0, 0, 240, 320); };
  Step();
  VirtualInput::Press(100, 100);
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("ENTER 3", "DOWN 3"));
  EXPECT_TRUE(view_->CheckFirstTouch(3, 0));
  VirtualInput::Move(160, 100);
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("DRAG 3"));
  // 60 pixels are 30 units.
  EXPECT_EQ(view_->last.dx, 30);
  VirtualInput::Release();
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("DRAG 3", "UP 3", "LEAVE 3", "LOST 3"));
}

TEST_F(TouchTest, WhereAFingerGoesDecidesItsEvents) {
  struct Case {
    const char* name;
    int flag;                 // of area 2, which lies to the right of area 1
    std::vector<float> path;  // x of the press, the moves and the release
    Log events;
  };
  // Area 1 ends at unit 100, which is pixel 200. A path from 20 to 48 covers 28 pixels, so 14
  // units, and one to 50 covers 15. In the sliding cases the finger goes from unit 95 in area 1 to
  // 105 and 107 in area 2, which takes it over unless the flag forbids it.
  const Case cases[] = {
      {"14 units are a click", 0, {20, 48}, {"ENTER 1", "DOWN 1", "DRAG 1", "CLICK 1", "UP 1", "LEAVE 1", "LOST 1"}},
      {"15 are a drag", 0, {20, 50}, {"ENTER 1", "DOWN 1", "DRAG 1", "DRAG 1", "UP 1", "LEAVE 1", "LOST 1"}},
      {"sliding over",
       0,
       {190, 210, 214},
       {"ENTER 1", "DOWN 1", "ENTER 2", "LEAVE 1", "LOST 1", "MOVE 2", "UP 2", "LEAVE 2"}},
      {"another id", TouchOption::FLAG_SAME_ID, {190, 210, 214}, {"ENTER 1", "DOWN 1", "LEAVE 1", "LOST 1"}},
  };
  for (const Case& test : cases) {
    form_->onDraw = [&](SurfaceBase& view) {
      view.AddTouchComponent(1, 0, 0, 100, 320);
      view.AddTouchComponent(2, 100, 0, 100, 320, 0, TouchOption::Create(test.flag));
    };
    Step();
    VirtualInput::Press(test.path[0], 100);
    Step(2);
    // Starts at 1 because the first entry was the press. The release happens where the last move
    // ended.
    for (std::size_t index = 1; index < test.path.size(); ++index) {
      VirtualInput::Move(test.path[index], 100);
      Step(2);
    }
    VirtualInput::Release();
    Step(4);
    EXPECT_EQ(Take(), test.events) << test.name;
  }
}

TEST_F(TouchTest, TheHighestPriorityAndTheNewestAreaGetATouchFirst) {
  struct Case {
    int lower, upper;  // flags of two areas in one place, 1 is drawn before 2
    Log clicked;
  };
  // With equal flags the area drawn later wins. MAX beats an area without a flag, TOP beats MAX,
  // and MIN yields even to an older area. THROUGH lets the area below have the click as well,
  // after the upper one, and CANCEL_TOUCH leaves no click for either.
  const Case cases[] = {
      {0, 0, {"CLICK 2"}},
      {TouchOption::FLAG_MAX_PRIORITY, 0, {"CLICK 1"}},
      {TouchOption::FLAG_MAX_PRIORITY, TouchOption::FLAG_TOP_PRIORITY, {"CLICK 2"}},
      {0, TouchOption::FLAG_MIN_PRIORITY, {"CLICK 1"}},
      {0, TouchOption::FLAG_THROUGH, {"CLICK 2", "CLICK 1"}},
      {0, TouchOption::FLAG_CANCEL_TOUCH, {}},
  };
  for (const Case& test : cases) {
    form_->onDraw = [&](SurfaceBase& view) {
      view.AddTouchComponent(1, 0, 0, 240, 320, 0, TouchOption::Create(test.lower));
      view.AddTouchComponent(2, 0, 0, 240, 320, 0, TouchOption::Create(test.upper));
    };
    Step();
    VirtualInput::Tap(100, 100);
    Step(6);
    Log clicks = Take();
    // The order of the other events is not under test here, so just the clicks are compared.
    std::erase_if(clicks, [](const std::string& text) { return !text.starts_with("CLICK"); });
    EXPECT_EQ(clicks, test.clicked) << test.lower << " " << test.upper;
  }
}

TEST_F(TouchTest, ListsScrollByWholeLinesAndStopAtTheirEnds) {
  // 10 lines of 20 units, 4 of them visible: 6 steps are left.
  form_->onDraw = [](SurfaceBase& view) {
    view.AddTouchComponent(3, 0, 0, 240, 320, 4 << 16, TouchOption::Drag(0, 20).Arg({10, 4}));
  };
  Step();
  VirtualInput::Press(100, 100);
  Step(2);
  Take();
  // 400 pixels are 200 units, or ten lines of 20. Only 10 - 4 = 6 steps are possible, so the
  // result stops there.
  VirtualInput::Move(100, 500);
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("GRID_DRAG 3"));
  EXPECT_EQ(view_->last.dy, 6);
}

TEST_F(TouchTest, ADragTellsTheCellUnderTheFinger) {
  form_->onDraw = [](SurfaceBase& view) {
    // A grid of 100 by 50 units with 4 columns and 2 rows has cells of 25 by 25. Pixel (120, 60)
    // is unit (60, 30), so column 2 and row 1. Unit (120, 60) lies outside the grid and is held at
    // the last cell, column 3 and row 1.
    view.AddTouchComponent(3, 0, 0, 240, 320, 0, TouchOption::Drag({0, 0, 100, 50, 4, 2}));
  };
  Step();
  VirtualInput::Press(10, 10);
  Step(2);
  for (const auto& [x, y, column, row] : {std::array{120, 60, 2, 1}, {240, 120, 3, 1}, {20, 20, 0, 0}}) {
    VirtualInput::Move(static_cast<float>(x), static_cast<float>(y));
    Step(2);
    EXPECT_EQ(view_->last.type, TouchEvent::TYPE_CELL_DRAG);
    // In a cell drag dx and dy carry the column and the row, not a distance.
    EXPECT_EQ(view_->last.dx, column);
    EXPECT_EQ(view_->last.dy, row);
  }
}

TEST_F(TouchTest, AnAreaThatIsGoneCancelsItsTouch) {
  form_->onDraw = [](SurfaceBase& view) { view.AddTouchComponent(3, 0, 0, 240, 320); };
  Step();
  VirtualInput::Press(100, 100);
  Step(2);
  Take();
  // The next drawing registers no area while the finger is still down.
  form_->onDraw = nullptr;
  Step(3);
  EXPECT_THAT(Take(), ElementsAre("CANCEL 3", "CANCEL 3"));  // where it began and where it is
}

TEST_F(TouchTest, AreasOfCoveredFormsAreOutOfReach) {
  form_->onDraw = [](SurfaceBase& view) { EXPECT_EQ(view.AddTouchComponent(3, 0, 0, 240, 320), nullptr); };
  const auto dialog = New<SmallForm>(log_, "Dialog");
  // Pushed before any frame is stepped, since the callback above expects null each time it runs
  // and would fail in a frame where the form is still on top.
  Manager().Push(dialog);
  Step(2);
  VirtualInput::Tap(100, 100);
  Step(5);
  EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(TouchTest, TwoFingersPinch) {
  int pinch = 0;
  Log begins;
  const auto follow = [&](const TouchEvent& event) {
    pinch += event.pinch;
    // The second finger stands at 100 + 120 = 220 when the pinch begins. That makes 120 the
    // distance from which the later changes are measured.
    if (event.type == TouchEvent::TYPE_PINCH_START) begins.push_back(std::to_string(event.pinchPointBegin_[1].X));
  };
  form_->onDraw = [&](SurfaceBase& view) {
    view.AddTouchComponent(3, 0, 0, 240, 320, 0, TouchOption::Create().OnTouchEvent(follow));
  };
  Step();
  VirtualInput::Press(100, 100, 0);
  VirtualInput::Press(200, 100, 1);
  Step(2);
  for (const float distance : {120, 190}) {
    // Both fingers also shift downwards by the same amount, which must not count towards the
    // pinch.
    VirtualInput::Move(100, 100 + distance / 10, 0);
    VirtualInput::Move(100 + distance, 100 + distance / 10, 1);
    Step(2);
  }
  EXPECT_THAT(begins, ElementsAre("220"));
  // 70 pixels more between the fingers are 35 units.
  EXPECT_EQ(pinch, 35);  // from 120 to 190 pixels

  for (const float distance : {210, 230}) {
    // Only finger 1 moves, at the height it already had. From 190 to 230 are 40 pixels, so 20
    // units are added to the 35.
    VirtualInput::Move(100 + distance, 119, 1);
    Step(2);
  }
  EXPECT_EQ(pinch, 55) << "the other finger rests";
}

TEST_F(TouchTest, ATouchOnTheBackgroundBringsTheScrollBar) {
  constexpr int bar = 12, background = 13, scroll = 4 << 16;
  struct List : SmallForm {
    using SmallForm::SmallForm;
    // The list keeps the scroll position itself, and the view reads and sets it through these two
    // methods.
    int GetTouchValue(int type, int) override { return type == scroll ? line : 0; }
    void SetTouchValue(int type, int value) override {
      if (type == scroll) line = value;
    }
    int line = 0;
  };
  const auto list = New<List>(log_, "List");
  // Ties the background to the bar, so that a touch on it moves the bar.
  view_->SetScrollComponent(background, {bar});
  list->onDraw = [](SurfaceBase& view) {
    // A bar that is dragged catches the finger everywhere.
    const int length = view.CheckFirstTouch(bar, scroll) ? 320 : 40;
    view.AddTouchComponent(bar, 200, 0, 10, length, scroll, TouchOption::Create({20, 4, -1}));
    view.AddTouchComponent(background, 200, 0, 10, 200);
  };
  Manager().Push(list);
  Step(2);
  VirtualInput::Press(410, 200);
  StepUntil([&] { return list->line != 0; });
  EXPECT_EQ(list->line, 8);  // line 10 of 20 lies in the middle of the four that are seen
  for (const float y : {300, 340}) {
    // The finger has not been lifted since it pressed the background, and its moves must now
    // arrive as drags of the bar.
    VirtualInput::Move(410, y);
    Step();
  }
  Step();
  EXPECT_THAT(Take(), testing::Contains("DRAG 12")) << "the finger drags the bar on";
}
