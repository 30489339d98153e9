/*
 * Steps a frozen clock by hand to check how far a touch effect drifts and when it ends. Frame
 * reports true once the effect is over.
 */
#include "engine/system/Clock.h"
#include "game/screens/surfaces/TouchEffect.h"
#include "robot/GameTest.h"

TEST_F(GameTest, ATouchEffectDriftsEvenlyAndEndsByTheSteadyClock) {
  Play([](Robot& /*robot*/) {
    const auto advance = [](std::chrono::nanoseconds time) { engine::Clock::Advance(time.count()); };
    engine::Clock::Freeze(engine::Clock::NowMillis());
    TouchEffect effect;
    effect.Init(nullptr, TouchEffect::ID_BUTTON, 100, 100, nullptr);
    effect.vx_ = 10;
    effect.vy_ = -10;
    for (int frame = 0; frame < 6; ++frame) {
      advance(50ms);
      ASSERT_FALSE(effect.Frame());
    }
    // Speeds count units per second: 10 over six frames of 50 ms moves it by 3.
    EXPECT_FLOAT_EQ(effect.x_, 103);
    EXPECT_FLOAT_EQ(effect.y_, 97);

    engine::Clock::Freeze(engine::Clock::NowMillis() - 10'000);  // the steady clock is back at the effect's start
    advance(399ms);
    EXPECT_FALSE(effect.Frame());
    // The effect lasts 400 ms, however far the wall clock was set back.
    advance(1ms);
    EXPECT_TRUE(effect.Frame());
  });
}
