#include "framework/app/ApplicationTest.h"
#include "framework/app/SplashScreen.h"

using engine::Player;
using engine::Screen;

using SplashScreenTest = ApplicationTest;

TEST_F(SplashScreenTest, TheGameBeginsWhenItHasEnded) {
  int finished = 0;
  SplashScreen::OnFinishedMethod = [&] { ++finished; };
  Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
  Player player(options_, Factory());
  Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
  script_.Take();
  EXPECT_EQ(Screen::TargetFrameRate(), 60);
  for (int frame = 0; frame < 180; ++frame) player.Step();
  EXPECT_THAT(script_.calls, testing::IsEmpty());
  EXPECT_EQ(finished, 0);
  player.Step();
  player.Step();
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(Screen::TargetFrameRate(), 20);
  EXPECT_THAT(script_.calls, testing::ElementsAre("update", "draw"));
  SplashScreen::OnFinishedMethod = nullptr;
}
