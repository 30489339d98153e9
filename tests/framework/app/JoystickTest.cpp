/*
 * Checks pads and the signs drawn for their buttons: repeats, guards, the stick and its cursor,
 * hints that vanish or fade, and the buttons shown on a PC. Input goes in through VirtualInput and
 * a Step, and results come back from Screen() or as pixels of a screenshot. Config, PlayerPrefs
 * and the review state outlast a test, so they are set back by the destructor or at the end of the
 * test.
 */
#include "engine/input/Input.h"
#include "framework/app/input/Joystick.h"
#include "framework/app/input/SteamInputManager.h"
#include "framework/forms/SmallGame.h"
#include "framework/graphics/Graphics.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "support/Picture.h"

using engine::VirtualInput;
using testing::ElementsAre;
namespace key = engine::key;

class JoystickTest : public SmallGameTest {
 protected:
  ~JoystickTest() override {
    Config::JOYSTICK_ENABLE = false;
    Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
    Config::TOUCH_EFFECT_FPS = 0;
  }
  /// Whether something was drawn around this pixel.
  bool IsDrawn(int x, int y) {
    const Picture screen(player_->Screenshot());
    // The bottom left pixel serves as background colour and so must stay empty. Of the 100 pixels
    // around the point, one in another colour is enough.
    return screen.Count(screen.At(0, 639), x - 5, y - 5, 10, 10) < 100;
  }
  Graphics& Context() { return *Screen().GetGraphicsInstance(); }
};

TEST_F(JoystickTest, AHeldButtonRepeats) {
  Config::JOYSTICK_ENABLE = true;
  VirtualInput::HoldKey(key::Pad0, true);
  std::vector<int> pressed, released;
  int frame = 0;
  form_->onUpdate = [&] {
    ++frame;
    if (Screen().GetJoystickDown(Canvas::JOYSTICK_INDEX_A)) pressed.push_back(frame);
    if (Screen().GetJoystickUp(Canvas::JOYSTICK_INDEX_A)) released.push_back(frame);
  };
  Step(12);
  VirtualInput::HoldKey(key::Pad0, false);
  Step(2);
  form_->onUpdate = nullptr;
  // The press counts in frame 1, then the repeat starts ten frames later and goes on in every
  // frame. The button was held for 12 frames, so the release falls in frame 13.
  EXPECT_THAT(pressed, ElementsAre(1, 11, 12));
  EXPECT_THAT(released, ElementsAre(13));
}

TEST_F(JoystickTest, TheGuardHoldsUntilThePadHasRested) {
  Config::JOYSTICK_ENABLE = true;
  VirtualInput::HoldKey(key::Pad0 + 4, true);
  Step();
  Screen().SetInputGuardJoystick();
  EXPECT_FALSE(Screen().GetJoystickPress(Canvas::JOYSTICK_INDEX_L));
  // The guard hides the press but the counting goes on beneath it.
  EXPECT_EQ(Screen().GetJoystickPressCount(Canvas::JOYSTICK_INDEX_L), 1);
  VirtualInput::HoldKey(key::Pad0 + 4, false);
  Step();
  // The release is swallowed too. The guard still holds two frames after the button is let go and
  // ends with the third.
  EXPECT_FALSE(Screen().GetJoystickUp(Canvas::JOYSTICK_INDEX_L));
  Step();
  EXPECT_TRUE(Screen().CheckJoystickGuard());
  Step();
  EXPECT_FALSE(Screen().CheckJoystickGuard());
  Screen().inputGuardJoystickAppFrame_ = 0;
}

TEST_F(JoystickTest, AStickPointsOrLeavesItToTheCursor) {
  Config::JOYSTICK_ENABLE = true;
  VirtualInput::SetAxis("leftstick1horizontal", 0.05f);
  Step();
  // With true such a slight tilt counts as no direction at all; with false the same tilt comes
  // back as it is.
  EXPECT_FALSE(Screen().GetJoystickPointer(true));
  EXPECT_THAT(Screen().GetJoystickPointer(false).value(), ElementsAre(0.05f, 0, 0.05f));
  VirtualInput::SetAxis("leftstick1horizontal", 0);

  Screen().SetScreenCursor(0, 10000);
  Screen().SetControllerType(Canvas::CONTROLLER_TYPE_REMOTECONTROLLER);
  EXPECT_FALSE(Screen().GetScreenCursor()) << "that type can't be chosen";
  Screen().ChangeControllerType();
  // Changing the type brings up the cursor, at the position set before but kept 8 pixels from the
  // edges: (0, 10000) becomes (8, 640 - 8).
  EXPECT_THAT(Screen().GetScreenCursor().value(), ElementsAre(8, 632));
  Screen().SetScreenCursor(100, 300);
  VirtualInput::Key(key::Up);
  Step();
  EXPECT_TRUE(IsDrawn(100, 300));
  EXPECT_FALSE(IsDrawn(300, 400)) << "the hand alone, without the panel of its help screen";
  EXPECT_EQ(Screen().GetKeyState(), 0) << "arrows belong to the cursor";
  // A second change leads back from the cursor to the pad.
  Screen().ChangeControllerType();
  EXPECT_TRUE(Screen().IsJoystick());
}

TEST_F(JoystickTest, SignsThatWereSeenStayAway) {
  // The list is kept in PlayerPrefs, so it is cleared before and after the test.
  Joystick::ResetOnceButtons();
  // A damaged line costs nobody the others.
  PlayerPrefs::SetString("@ONCE_BUTTONS2", "9,Menu_old,0\nnonsense\n,,\n9999999999999,Menu_big,1\n0,Menu_first,1");
  Screen().SetCurrentInputDevice(InputDevices::Joystick);
  // The form's name is part of each entry: "old" shown on "Menu" is stored as Menu_old.
  const auto menu = New<SmallForm>(log_, "Menu");
  menu->onDraw = [&](SurfaceBase&) {
    // An entry ending in 0 has been seen and one ending in 1 is still to be shown. A sign without
    // an entry, like "new", is shown and added.
    Joystick::ShowOnceButton(Context(), Joystick::ZR, 50, 50, "old");
    Joystick::ShowOnceButton(Context(), Joystick::A, 100, 50, "first");
    Joystick::ShowOnceButton(Context(), Joystick::B, 150, 50, "new");
  };
  Manager().Push(menu);
  const auto shown = [this] { return std::array{IsDrawn(50, 50), IsDrawn(100, 50), IsDrawn(150, 50)}; };
  Step();
  EXPECT_THAT(shown(), ElementsAre(false, true, true));
  Step();
  EXPECT_THAT(shown(), ElementsAre(false, false, false));
  // What was shown now ends in 0. Unreadable lines are dropped, as is the one whose number is too
  // large for an int, and the others keep their order.
  EXPECT_EQ(PlayerPrefs::GetString("@ONCE_BUTTONS2"), "9,Menu_old,0\n0,Menu_first,0\n1,Menu_new,0");
  Joystick::ResetOnceButtons();
}

TEST_F(JoystickTest, HintsFadeWithUse) {
  Config::JOYSTICK_ENABLE = true;
  Config::TOUCH_EFFECT_FPS = 20;
  form_->onDraw = [this](SurfaceBase&) {
    Context().Scale(200);  // signs are placed by pixels all the same
    for (const int button : {Joystick::A, Joystick::B, Joystick::R}) {
      // A is 0 and B is 1, so their signs stand at x = 100 and x = 160, where the brightness is
      // measured.
      Canvas::GetInstance().SetJoystickButtonDraw(button, 100 + 60 * (button % 5), 200, 0, 100);
    }
  };
  const auto brightness = [this](int middle) {
    const Picture screen(player_->Screenshot());
    int sum = 0;
    // Adds up the green of 41 pixels in one row through the middle of the sign.
    for (int x = middle - 20; x <= middle + 20; ++x) sum += screen.At(x, 200).g;
    return sum;
  };
  Step();
  Screen().RaiseJoystickButtonDraw();
  Step();
  const int before = brightness(100), other = brightness(160);
  // Makes sure that there was something to fade.
  EXPECT_GT(before, 0);
  VirtualInput::Key(key::Pad0);
  VirtualInput::Press(300, 400);
  Step(4);
  // Pad0 is the A button, so only the sign at 100 loses brightness.
  EXPECT_LT(brightness(100), before * 0.9);
  EXPECT_NEAR(brightness(160), other, other * 0.1);  // now and then they grow a little
}

TEST_F(JoystickTest, APcShowsButtonsOfItsOwn) {
  Config::DEBUG = true;
  int areas = 0;
  // Takes the place of the function that adds touch areas and counts the calls. It returns null,
  // which the drawing methods have to put up with.
  const auto add = [&](Graphics&, int, int, int, int, int, int, const TouchOption&) {
    ++areas;
    return nullptr;
  };
  form_->onDraw = [&](SurfaceBase&) {
    SteamInputManager::DrawButton(Context(), 60, 60, 1, add);
    SteamInputManager::DrawKeyboardButton(Context(), 160, 60, 1, add);
    SteamInputManager::DrawReviewButton(Context(), 260, 60, 3, Graphics::ANCHOR_LEFT, 1, add);
    // The debug views are drawn just to see that they run; nothing they show is checked.
    Screen().DrawDebugInfo(Context());
    Screen().DrawDebugForm(Context());
  };
  Step();
  EXPECT_EQ(areas, 0);
  Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
  Step();
  EXPECT_EQ(areas, 3);
  SteamInputManager::steamThanksState_ = 1;
  Step();
  // The second pass on a PC adds two areas and not three: 3 + 2 = 5.
  EXPECT_EQ(areas, 5) << "who has clicked isn't asked for a review again";
  SteamInputManager::steamThanksState_ = -1;
  Config::DEBUG = false;
}

TEST_F(JoystickTest, AWhiteSignBecomesBlack) {
  constexpr int clear = 0x00FF0000, grey = Graphics::GRAY;
  const Ref<Image> sign = Image::CreateImage(2, 1, Image::Format::ARGB32);
  for (const auto& [other, expected] : {std::pair(clear, Graphics::BLACK), {grey, Graphics::WHITE}}) {
    // The second pixel decides. Beside a transparent one white turns black, beside an opaque grey
    // it stays white, and the second pixel itself is never changed.
    sign->SetARGBPixels(0, 0, 2, 1, std::array{Graphics::WHITE, other});
    SteamInputManager::Button::CreateVisibility(*sign);
    EXPECT_THAT(sign->GetARGBPixels(0, 0, 2, 1), ElementsAre(expected, other));
  }
}
