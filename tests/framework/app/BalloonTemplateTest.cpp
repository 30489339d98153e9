/*
 * Builds two players in turn and checks that each begins without the balloon template and has it
 * within 200 steps.
 */
#include "framework/app/ApplicationTest.h"
#include "framework/graphics/text/Balloon.h"

using BalloonTemplateTest = ApplicationTest;

TEST_F(BalloonTemplateTest, IsMadeByTheUpdatePassInEveryLife) {
  for (int life = 0; life < 2; ++life) {
    engine::Player player(options_, Factory());
    EXPECT_FALSE(Balloon::HasTemplate());
    for (int frame = 0; frame < 200 && !Balloon::HasTemplate(); ++frame) player.Step();
    EXPECT_TRUE(Balloon::HasTemplate());
  }
}
