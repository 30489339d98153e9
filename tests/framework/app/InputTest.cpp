/*
 * Runs a small game under simulated input and checks what the screen and its view report, frame by
 * frame. Keys, axes and fingers are set through VirtualInput, or through SDL's own event queue,
 * and take effect in the next Step. Key states are mostly sampled inside the form's onUpdate,
 * touches are read from view_->received, and what the touch areas made of them comes from Take().
 * Config is shared static state, so a test that switches a platform or mode switches it back.
 */
#include <SDL.h>

#include "engine/input/Input.h"
#include "engine/render/Pixmap.h"
#include "engine/system/Files.h"
#include "framework/forms/SmallGame.h"
#include "framework/forms/UIComponent.h"

using enum Canvas::Key;
using engine::VirtualInput;
using testing::ElementsAre;
using testing::IsEmpty;
namespace key = engine::key;

class InputTest : public SmallGameTest {
 protected:
  // The pad switch outlives the test. Resetting it here also covers a test that a failed ASSERT
  // has left early.
  ~InputTest() override { Config::JOYSTICK_ENABLE = false; }

  /// In how many updates of the next frames the key was newly pressed, and in how many it was held.
  std::pair<int, int> Count(int keyBit, int frames = 5) {
    std::pair<int, int> counts;
    // Takes the place of an onUpdate that the test has set itself, so the two can't be combined.
    form_->onUpdate = [&] {
      counts.second += Screen().CheckKeyState(keyBit);
      counts.first += Screen().CheckKeyPulse(keyBit);
    };
    Step(frames);
    // The callback refers to this call's locals, so it must be gone before they are.
    form_->onUpdate = nullptr;
    return counts;
  }
};

TEST_F(InputTest, KeysReachTheScreen) {
  struct Case {
    int code, key;
  };
  // Several codes may share one bit, as 'w' and the up arrow do. One press has to give exactly one
  // pulse in five frames.
  for (const auto& [code, bit] : {Case{key::Return, KEY_SELECT},
                                  {key::Up, KEY_UP},
                                  {'w', KEY_UP},
                                  {'5', KEY_5},
                                  {key::KeypadDivide, KEY_POUND},
                                  {key::RightShift, KEY_SOFT2}}) {
    VirtualInput::Key(code);
    EXPECT_EQ(Count(bit).first, 1) << code;
  }
  EXPECT_EQ(Screen().GetCurrentInputDevice(), InputDevices::Keyboard);
}

TEST_F(InputTest, AHeldKeyPulsesOnceAndASoftKeyIsNeverHeld) {
  VirtualInput::HoldKey(key::Left, true);
  EXPECT_EQ(Count(KEY_LEFT), std::pair(1, 5));
  VirtualInput::HoldKey(key::Left, false);
  VirtualInput::HoldKey(key::LeftShift, true);
  // The key is still down for all five frames, yet its state shows in the first alone. An arrow
  // key in the same position gives (1, 5).
  EXPECT_EQ(Count(KEY_SOFT1), std::pair(1, 1));
  VirtualInput::HoldKey(key::LeftShift, false);
  EXPECT_EQ(Count(KEY_SOFT1), std::pair(0, 0));
}

TEST_F(InputTest, AKeyIsKnownToComeFromADevice) {
  std::vector<bool> physical;
  form_->onUpdate = [&] {
    // The origin is asked for only in a frame with a pulse, so each press adds one entry.
    if (Screen().CheckKeyPulse(Canvas::KEY_SELECT)) physical.push_back(Screen().CheckPhysicalKey());
  };
  VirtualInput::Key(key::Return);
  Step(3);
  // A click made by the program doesn't count as physical unless it stands between
  // BeginPhysicalInput and EndPhysicalInput, as the next one does.
  Screen().KeyClick(KEY_SELECT);
  Step(2);
  Screen().BeginPhysicalInput();
  Screen().KeyClick(KEY_SELECT);
  Screen().EndPhysicalInput();
  Step(2);
  form_->onUpdate = nullptr;
  EXPECT_THAT(physical, ElementsAre(true, false, true));

  // A disabled bit loses its state as well as its pulse, hence (0, 0) and not (0, 5).
  Screen().SetDisableKeyBits(KEY_SELECT);
  VirtualInput::Key(key::Return);
  EXPECT_EQ(Count(KEY_SELECT), std::pair(0, 0));
  Screen().SetDisableKeyBits(0);
}

TEST_F(InputTest, IntervalsCanBeGivenAndChanged) {
  int doubles = 0, repeats = 0;
  form_->onUpdate = [&] {
    doubles += Screen().CheckKeyDouble(KEY_5);
    repeats += Screen().CheckKeyRepeat(KEY_5, 0);
  };
  // Each press lasts 2 frames. The pause of 6 is the one that may make a double, while the pause
  // of 10 keeps the last press of one round from pairing with the first of the next.
  const auto pressTwice = [this] {
    for (const int pause : {6, 10}) {
      Screen().KeyDown(KEY_5, true);
      Step(2);
      Screen().KeyUp(KEY_5);
      Step(pause);
    }
  };
  pressTwice();
  EXPECT_EQ(doubles, 0);
  // Two presses of 2 frames each give 4.
  EXPECT_EQ(repeats, 4) << "without an interval a key repeats in every frame";
  Screen().SetKeyDoubleInterval(6);
  pressTwice();
  // The 6 free frames between the two presses fit the interval now, the 10 between the rounds
  // don't.
  EXPECT_EQ(doubles, 1);
  Screen().SetKeyDoubleInterval(4);
  form_->onUpdate = nullptr;
}

TEST_F(InputTest, TheWheelOfTheEditorScrollsUprightWhereUpOrDownIsAskedFor) {
  Config::FENRO_EDITOR = true;
  const auto turn = [this](int asked) {
    // Count is called for its side effect: asking for a key tells the screen which directions the
    // form uses. Its result isn't needed.
    Count(asked, 1);
    VirtualInput::SetAxis("Mouse ScrollWheel", 0.1f);
    Step();
    const int state = Screen().GetKeyState();
    Step();
    return state;
  };
  EXPECT_EQ(turn(KEY_DOWN), KEY_UP);
  EXPECT_EQ(turn(KEY_SELECT), KEY_LEFT);
  // The form asks for KEY_DOWN just as in the first turn, but the sideways choice of the second
  // turn still holds. The '5' below ends it.
  EXPECT_EQ(turn(KEY_DOWN), KEY_LEFT) << "it stays level until a key is pressed";
  VirtualInput::Key('5');
  Step(3);
  EXPECT_EQ(turn(KEY_DOWN), KEY_UP);
  Config::FENRO_EDITOR = false;
}

TEST_F(InputTest, BackPressesTheSoftKeyThatSaysSo) {
  form_->SetSoftLabel("Menu", "戻る");
  Step();
  VirtualInput::Key(key::Escape);
  // Escape finds its soft key by the label, which here is the second one. The letter 'm' reaches
  // the first.
  EXPECT_EQ(Count(KEY_SOFT2).first, 1);
  VirtualInput::Key('m');
  EXPECT_EQ(Count(KEY_SOFT1).first, 1);

  int backs = 0;
  form_->onBackKey = [&] { ++backs; };
  form_->SetSoftLabel("", "");
  Step();
  VirtualInput::Key(key::Escape);
  Step(3);
  EXPECT_EQ(backs, 1);
}

TEST_F(InputTest, APadsButtonActsWhenItIsReleased) {
  Config::JOYSTICK_ENABLE = true;
  VirtualInput::HoldKey(key::Pad0, true);
  // While the button is down KEY_A has a state but no pulse, and KEY_SELECT has neither. Both
  // pulses come with the release.
  EXPECT_EQ(Count(KEY_A), std::pair(0, 5));
  EXPECT_EQ(Count(KEY_SELECT), std::pair(0, 0));
  VirtualInput::HoldKey(key::Pad0, false);
  int confirmed = 0, pulses = 0;
  // Count watches one key at a time and would use up the frames of the release, so both keys are
  // counted in one callback.
  form_->onUpdate = [&] {
    pulses += Screen().CheckKeyPulse(KEY_A);
    confirmed += Screen().CheckKeyPulse(KEY_SELECT);
  };
  Step(3);
  form_->onUpdate = nullptr;
  EXPECT_EQ(pulses, 1);
  EXPECT_EQ(confirmed, 1);
  EXPECT_EQ(Screen().GetCurrentInputDevice(), InputDevices::Joystick);
}

TEST_F(InputTest, AStickActsAsArrowKeys) {
  Config::JOYSTICK_ENABLE = true;
  VirtualInput::SetAxis("leftstick1vertical", -1);  // pushed away
  EXPECT_EQ(Count(KEY_UP), std::pair(1, 5));
  // An axis keeps its value from frame to frame, as the five held frames show, so it has to be put
  // back by hand.
  VirtualInput::SetAxis("leftstick1vertical", 0);
}

TEST_F(InputTest, AClickOfTheWindowsMouseWithinOneFrameIsATap) {
  // The area is in the form's units and the event in pixels. A form 240 wide on a screen 480 wide
  // is doubled, so (100, 140) becomes (50, 70), inside 40 to 80.
  form_->onDraw = [](SurfaceBase& view) { view.AddTouchComponent(3, 40, 40, 40, 40); };
  // The area is added while drawing, so one frame must pass before it can be hit.
  Step();
  for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
    SDL_Event event{};
    event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = 100, .y = 140};
    SDL_PushEvent(&event);
  }
  Step();
  // Press and release were both queued before this frame, but only the press is delivered in it.
  // The release follows later, so the game sees the finger down for a while.
  ASSERT_EQ(view_->received.size(), 1u);
  EXPECT_EQ(view_->received[0].action, MotionEvent::ACTION_DOWN);
  EXPECT_EQ(view_->received[0].pointers[0].x, 100);
  EXPECT_EQ(view_->received[0].pointers[0].y, 140);
  EXPECT_TRUE(Screen().IsFingerTouch());
  Step(3);
  ASSERT_EQ(view_->received.size(), 2u);
  EXPECT_EQ(view_->received[1].action, MotionEvent::ACTION_UP);
  EXPECT_THAT(Take(), testing::Contains("CLICK 3"));
  EXPECT_TRUE(Screen().IsPointingDevice());
  EXPECT_FALSE(Screen().IsAnyInput());
}

TEST_F(InputTest, FingersBecomeMotionEvents) {
  const auto actions = [this] {
    std::vector<std::pair<int, std::size_t>> told;
    // Takes the events out and leaves the list empty, so each call tells only what came since the
    // last.
    for (const MotionEvent& event : std::exchange(view_->received, {})) {
      told.emplace_back(event.action, event.pointers.size());
    }
    return told;
  };
  VirtualInput::Press(100, 120, 0);
  VirtualInput::Press(300, 120, 1);
  Step();
  ASSERT_EQ(view_->received.size(), 2u);
  EXPECT_EQ(view_->received[0].pointers[0].x, 100);
  EXPECT_EQ(view_->received[0].pointers[0].y, 120);
  EXPECT_EQ(view_->received[1].pointers[0].id, 1);
  const int second = MotionEvent::ACTION_POINTER_DOWN | 512;
  // Two fingers landing in one frame make two events, each with the one pointer that changed.
  EXPECT_THAT(actions(), ElementsAre(std::pair(0, 1), std::pair(second, 1)));

  VirtualInput::Move(110, 120, 0);
  VirtualInput::Move(290, 120, 1);
  Step();
  // Moves of one frame are joined into a single event that carries both pointers.
  EXPECT_THAT(actions(), ElementsAre(std::pair(int{MotionEvent::ACTION_MOVE}, 2)));

  VirtualInput::Move(120, 120, 0);
  VirtualInput::Release(1);
  Step();
  const int lifted = MotionEvent::ACTION_POINTER_UP | 512;
  // The move comes before the lift and holds only the finger that stays down.
  EXPECT_THAT(actions(), ElementsAre(std::pair(int{MotionEvent::ACTION_MOVE}, 1), std::pair(lifted, 1)));

  VirtualInput::Release(0);
  Step();
  EXPECT_THAT(actions(), ElementsAre(std::pair(int{MotionEvent::ACTION_UP}, 1)));
}

TEST_F(InputTest, ThreeFingersOfADeveloperAreIgnoredUntilAllAreUp) {
  Config::DEBUG = true;
  for (const int finger : {0, 1, 2}) VirtualInput::Press(100, 100, finger);
  Step(2);
  VirtualInput::Release(0);
  VirtualInput::Release(1);
  Step(2);
  // One finger is still down, so the gesture isn't over and nothing of it has reached the view.
  EXPECT_THAT(view_->received, IsEmpty());
  VirtualInput::Release(2);
  Step(2);
  VirtualInput::Tap(100, 100);
  Step(3);
  // The press and release of the new tap, with nothing left over from the three fingers.
  EXPECT_EQ(view_->received.size(), 2u);
  Config::DEBUG = false;
}

TEST_F(InputTest, AfterAScreenChangeTheOldTouchIsNoNewOne) {
  form_->onDraw = [](SurfaceBase& view) { view.AddTouchComponent(3, 0, 0, 240, 320); };
  Step();
  VirtualInput::Press(100, 100);
  Step(2);
  // The finger stays down while the buffer is cleared, as when a new screen opens under it.
  Screen().ClearKeyBuffer();
  // Throws away what the first touch has logged, so that only the effects of clearing remain.
  Take();
  Step(2);
  EXPECT_THAT(Take(), ElementsAre("LEAVE 3", "LOST 3"));
  VirtualInput::Move(140, 100);
  VirtualInput::Release();
  Step(4);
  // The rest of the old touch, its move and its release, must not act on the new screen.
  EXPECT_THAT(Take(), IsEmpty());
  VirtualInput::Tap(100, 100);
  Step(5);
  EXPECT_THAT(Take(), testing::Contains("CLICK 3"));
}

TEST_F(InputTest, ADesktopsMouseIsAPointer) {
  Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
  VirtualInput::Press(100, 120);
  Step(2);
  VirtualInput::Move(130, 120);
  Step(2);
  VirtualInput::Release();
  Step(2);
  // Put back before the ASSERT, which would leave the test at once on failure.
  Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
  ASSERT_EQ(view_->received.size(), 3u);
  // The numbers are places in the list: press, move, release.
  for (const int action : {0, 1, 2}) EXPECT_TRUE(view_->received[static_cast<std::size_t>(action)].isMousePointer);
  EXPECT_EQ(view_->received[0].pointers[0].y, 120);
  EXPECT_EQ(view_->received[1].pointers[0].x, 130);
  EXPECT_EQ(view_->received[2].action, MotionEvent::ACTION_UP);
}

TEST_F(InputTest, GuardedInputIsNotSeen) {
  Screen().SetInputGuard(400);
  VirtualInput::HoldKey(key::Left, true);
  EXPECT_EQ(Count(KEY_LEFT, 5).second, 0);
  Step(5);
  // The key was held all along. It is seen as soon as the guard has run out, without a new press.
  EXPECT_EQ(Count(KEY_LEFT, 5).second, 5);

  Screen().SetInputGuardKey();
  // This guard isn't over while the key stays down. Only after the release below does a fresh
  // press count.
  EXPECT_EQ(Count(KEY_LEFT, 5).second, 0);
  VirtualInput::HoldKey(key::Left, false);
  // Lets two frames pass with the key up; the result doesn't matter.
  Count(KEY_LEFT, 2);
  VirtualInput::Key(key::Left);
  EXPECT_EQ(Count(KEY_LEFT, 5).first, 1);

  Screen().SetInputGuard(*form_, true);
  VirtualInput::Key(key::Left);
  EXPECT_EQ(Count(KEY_LEFT, 5).first, 0);
}

TEST_F(InputTest, AModalComponentTakesTheKeys) {
  const auto panel = New<UIComponent>("panel");
  panel->Enable = true;
  panel->KeyInputMode = UIComponent::KeyInputModes::Modal;
  form_->AddComponent(panel, DisplayModes::Form, 0);
  VirtualInput::HoldKey(key::Left, true);
  Step(2);
  // The screen sees no key while the panel's own keypad has it.
  EXPECT_EQ(Screen().GetKeyState(), 0);
  EXPECT_EQ(panel->GetKeypad()->GetKeypadState(), KEY_LEFT);
  VirtualInput::HoldKey(key::Left, false);
  Step();
  EXPECT_EQ(panel->GetKeypad()->GetKeypadState(), 0);
}

TEST_F(InputTest, TheScreenHasEdgesAndCanBeGivenAShape) {
  EXPECT_TRUE(Screen().CheckInGameView(0, 0));
  EXPECT_TRUE(Screen().CheckInGameView(479.5f, 639.5f));
  // Left and top edges belong to the view, right and bottom don't: 479.5 is inside, 480 is out.
  EXPECT_FALSE(Screen().CheckInGameView(480, 0));
  EXPECT_FALSE(Screen().CheckInGameView(-0.5f, 0));
  Screen().SetAspectRatio(3, 1);
  // The width of 480 stays, so 3 to 1 gives 480 / 3 = 160.
  EXPECT_EQ(Screen().GetHeight(), 160);
  Screen().SetAspectRatio();
  EXPECT_EQ(Screen().GetHeight(), 640);
}

TEST_F(InputTest, ADesktopSavesPicturesOfTheScreenOnceWhenAskedFor) {
  // The pause tells whether a capture has run, since the end of one lifts it.
  Manager().SetPause(true);
  Screen().CaptureStart();
  Step(3);
  EXPECT_TRUE(Manager().IsPause()) << "a phone doesn't";
  Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
  Step(3);
  Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
  EXPECT_TRUE(Manager().IsCapturing());
  while (Manager().IsCapturing()) Step();
  EXPECT_FALSE(Manager().IsPause());
  // Exactly two files, so a second round of capturing would show up as extra names.
  EXPECT_THAT(engine::Files::List(folder_.Path() + "/Pictures"),
              ElementsAre(testing::MatchesRegex("[0-9]{8}-[0-9]{6}_gm025_i67\\.png"), testing::EndsWith("_iPro.png")));
}
