/*
 * Checks how a requested resolution scale reaches the screen and which ratios the application
 * reports meanwhile. The window size goes into the options before the player is created, and the
 * request is carried out while the player steps. Ratios are percentages of a design width of 240.
 */
#include "framework/app/ApplicationTest.h"

using engine::Player;
using engine::Screen;

using ResolutionTest = ApplicationTest;

TEST_F(ResolutionTest, ChangesWhenTheScreenHasFollowed) {
  options_.width = 480;
  options_.height = 800;
  Player player(options_, Factory());
  player.Step();
  IApplication& application = IApplication::GetCurrentApp();
  EXPECT_FLOAT_EQ(application.GetScaleRatio(false), 200);
  application.SetResolutionScaleRatio(50);
  // The request is still waiting, so the old scale is reported until the screen has changed.
  EXPECT_FLOAT_EQ(application.GetResolutionScaleRatio(), 100);

  script_.Take();
  for (int frame = 0; frame < 11; ++frame) player.Step();
  EXPECT_EQ(Screen::Width(), 240);
  EXPECT_FLOAT_EQ(application.GetResolutionScaleRatio(), 50);
  EXPECT_FLOAT_EQ(application.GetScaleRatio(false), 100);
  // This width stays that of the unscaled window, although the screen is down to 240.
  EXPECT_EQ(application.GetWidth2(), 480);
  // Nothing was drawn in the ten passes after the change.
  EXPECT_EQ(std::ranges::count(script_.calls, "draw"), 1);

  application.SetScaleRatio(300);
  // The set 300 is reduced by the scale of 50 percent to 150, while the other form still gives 240
  // over 240.
  EXPECT_FLOAT_EQ(application.GetScaleRatio(false), 150);
  EXPECT_FLOAT_EQ(application.GetScaleRatio(true), 100);
}

TEST_F(ResolutionTest, BeginsAtItsLimitAndStaysBelow) {
  // A limit set during creation already holds for the first frame: half of 240 is 120. The later
  // request for 80 is held at the same limit.
  script_.plans["create"] = [] { IApplication::GetCurrentApp().SetResolutionScaleMax(50); };
  Player player(options_, Factory());
  player.Step();
  EXPECT_EQ(Screen::Width(), 120);
  IApplication::GetCurrentApp().SetResolutionScaleRatio(80);
  player.Step();
  EXPECT_EQ(Screen::Width(), 120);
}

TEST_F(ResolutionTest, HalfAScreenIsAMultipleOfTheDesign) {
  struct Case {
    int width;
    float percent;
  };
  // Half the width is rounded up to a multiple of 240. For 720 the half is 360, which becomes 480,
  // or 66.67 percent. For 240 the half becomes 240 again, so nothing is reduced.
  for (const auto& [width, percent] : {Case{480, 50}, Case{720, 66.666667f}, Case{1080, 66.666667f}, Case{240, 100}}) {
    options_.width = width;
    options_.height = width * 2;
    Player player(options_, Factory());
    EXPECT_FLOAT_EQ(IApplication::GetCurrentApp().GetHalfResolutionScaleRatio(), percent) << width;
  }
}
