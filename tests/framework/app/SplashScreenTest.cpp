/*
 * Checks that the splash screen holds the game back until it has ended. The player steps through
 * the fade in and out, and screenshots tell whether a logo is visible. Then the callback runs once
 * and the game gets its first frame.
 */
#include "framework/app/ApplicationTest.h"
#include "framework/app/dialogs/SplashScreen.h"
#include "support/Picture.h"

using engine::Player;
using engine::Screen;

using SplashScreenTest = ApplicationTest;

TEST_F(SplashScreenTest, TheGameBeginsWhenItHasEnded) {
  int finished = 0;
  SplashScreen::OnFinishedMethod = [&] {
    ++finished;
    EXPECT_EQ(Screen::TargetFrameRate(), 20);
  };
  // The type matters while the player is created, so it can be set back right after.
  Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
  Player player(options_, Factory());
  Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
  script_.Take();
  EXPECT_EQ(Screen::TargetFrameRate(), 60);
  const auto isPlainAfter = [&](int frames) {
    while (frames-- > 0) player.Step();
    const Picture picture(player.Screenshot());
    // A picture is plain when all its pixels have the colour of the corner.
    return picture.Count(picture.At(0, 0), 0, 0, 240, 320) == 240 * 320;
  };
  EXPECT_TRUE(isPlainAfter(15));
  EXPECT_FALSE(isPlainAfter(45)) << "the logo has faded in";
  EXPECT_TRUE(isPlainAfter(120));
  EXPECT_THAT(script_.calls, testing::IsEmpty());
  EXPECT_EQ(finished, 0);
  // These two steps cover the end of the splash and the first frame of the game.
  player.Step();
  player.Step();
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(Screen::TargetFrameRate(), 20);
  EXPECT_THAT(script_.calls, testing::ElementsAre("update", "draw"));
  SplashScreen::OnFinishedMethod = nullptr;
}
