#include "framework/app/ApplicationTest.h"
#include "framework/app/Resolution.h"

using engine::Player;
using engine::Screen;

using ResolutionTest = ApplicationTest;

TEST_F(ResolutionTest, ChangesWhenTheScreenHasFollowed) {
  options_.width = 480;
  options_.height = 800;
  Player player(options_, Factory());
  player.Step();
  Resolution& resolution = IApplication::GetCurrentApp().GetResolution();
  EXPECT_FLOAT_EQ(resolution.GetScaleRatio(false), 200);
  resolution.SetResolutionScaleRatio(50);
  EXPECT_FLOAT_EQ(resolution.GetResolutionScaleRatio(), 100);

  script_.Take();
  for (int frame = 0; frame < 11; ++frame) player.Step();
  EXPECT_EQ(Screen::Width(), 240);
  EXPECT_FLOAT_EQ(resolution.GetResolutionScaleRatio(), 50);
  EXPECT_FLOAT_EQ(resolution.GetScaleRatio(false), 100);
  EXPECT_EQ(resolution.GetWidth2(), 480);
  // Nothing was drawn in the ten passes after the change.
  EXPECT_EQ(std::ranges::count(script_.calls, "draw"), 1);

  resolution.SetScaleRatio(300);
  EXPECT_FLOAT_EQ(resolution.GetScaleRatio(false), 150);
  EXPECT_FLOAT_EQ(resolution.GetScaleRatio(true), 100);
  resolution.SetMaximum(25);
  for (int frame = 0; frame < 2; ++frame) player.Step();
  EXPECT_EQ(Screen::Width(), 120);
}

TEST_F(ResolutionTest, HalfAScreenIsAMultipleOfTheDesign) {
  struct Case {
    int width;
    float percent;
  };
  for (const auto& [width, percent] : {Case{480, 50}, Case{720, 66.666667f}, Case{1080, 66.666667f}, Case{240, 100}}) {
    options_.width = width;
    options_.height = width * 2;
    Player player(options_, Factory());
    EXPECT_FLOAT_EQ(IApplication::GetCurrentApp().GetResolution().GetHalfResolutionScaleRatio(), percent) << width;
  }
}
