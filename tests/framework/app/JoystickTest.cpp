#include "engine/Input.h"
#include "framework/app/DebugOverlay.h"
#include "framework/app/Joystick.h"
#include "framework/app/KInput.h"
#include "framework/app/OnceButtons.h"
#include "framework/app/SteamInputManager.h"
#include "framework/forms/SmallGame.h"
#include "framework/graphics/Graphics.h"
#include "framework/io/PlayerPrefs.h"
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
  Graphics& Context() { return *Screen().GetGraphicsInstance(); }
};

TEST_F(JoystickTest, AHeldButtonRepeats) {
  Config::JOYSTICK_ENABLE = true;
  VirtualInput::HoldKey(key::Pad0, true);
  std::vector<int> pressed, released;
  int frame = 0;
  form_->onUpdate = [&] {
    ++frame;
    if (Screen().Joystick().PressEdge(JoystickState::A)) pressed.push_back(frame);
    if (Screen().Joystick().ReleaseEdge(JoystickState::A)) released.push_back(frame);
  };
  Step(12);
  VirtualInput::HoldKey(key::Pad0, false);
  Step(2);
  form_->onUpdate = nullptr;
  EXPECT_THAT(pressed, ElementsAre(1, 11, 12));
  EXPECT_THAT(released, ElementsAre(13));
}

TEST_F(JoystickTest, SignsThatWereSeenStayAway) {
  OnceButtons::Reset();
  // A damaged line costs nobody the others.
  PlayerPrefs::SetString("@ONCE_BUTTONS2", "9,Menu_old,0\nnonsense\n,,\n9999999999999,Menu_big,1\n0,Menu_first,1");
  const auto menu = New<SmallForm>(log_, "Menu");
  std::vector<bool> old, fresh;
  menu->onDraw = [&](SurfaceBase&) {
    old.push_back(OnceButtons::Show(Joystick::ZR, "old"));
    fresh.push_back(OnceButtons::Show(Joystick::A, "first"));
  };
  Manager().Push(menu);
  Step(3);
  EXPECT_THAT(old, ElementsAre(false, false, false));
  EXPECT_THAT(fresh, ElementsAre(true, false, false));
  EXPECT_EQ(PlayerPrefs::GetString("@ONCE_BUTTONS2"), "9,Menu_old,0\n0,Menu_first,0");
  OnceButtons::Reset();
}

TEST_F(JoystickTest, HintsFadeWithUse) {
  Config::JOYSTICK_ENABLE = true;
  Config::TOUCH_EFFECT_FPS = 20;
  form_->onDraw = [this](SurfaceBase&) {
    Context().Scale(200);  // signs are placed by pixels all the same
    for (const int button : {Joystick::A, Joystick::B, Joystick::R}) {
      Canvas::GetInstance().Hints().Show(button, 100 + 60 * (button % 5), 200, 0, 100);
    }
  };
  const auto brightness = [this](int middle) {
    const Picture screen(player_->Screenshot());
    int sum = 0;
    for (int x = middle - 20; x <= middle + 20; ++x) sum += screen.At(x, 200).g;
    return sum;
  };
  Step();
  Screen().Hints().Renew();
  Step();
  const int before = brightness(100), other = brightness(160);
  EXPECT_GT(before, 0);
  VirtualInput::Key(key::Pad0);
  VirtualInput::Press(300, 400);
  Step(4);
  EXPECT_LT(brightness(100), before * 0.9);
  EXPECT_NEAR(brightness(160), other, other * 0.1);  // now and then they grow a little
}

TEST_F(JoystickTest, APcShowsButtonsOfItsOwn) {
  Config::DEBUG = true;
  int areas = 0;
  const auto add = [&](Graphics&, int, int, int, int, int, int, const TouchOption&) {
    ++areas;
    return nullptr;
  };
  form_->onDraw = [&](SurfaceBase&) {
    SteamInputManager::DrawButton(Context(), 60, 60, 1, add);
    SteamInputManager::DrawKeyboardButton(Context(), 160, 60, 1, add);
    SteamInputManager::DrawReviewButton(Context(), 260, 60, 3, Graphics::ANCHOR_LEFT, 1, add);
    DebugOverlay::DrawDebugInfo(Context());
    DebugOverlay::DrawDebugForm(Context());
  };
  Step();
  EXPECT_EQ(areas, 0);
  Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
  Step();
  EXPECT_EQ(areas, 3);
  Config::DEBUG = false;
}
