/*
 * Checks that a frozen clock moves by Advance alone and that a running one goes on from where it
 * was moved.
 */
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "engine/system/Clock.h"

using engine::Clock;

TEST(Clock, StandsStillWhileFrozenButForItsSteps) {
  Clock::Freeze(1'000'000);
  const Finally release(Clock::Release);
  Clock::Advance(50'000'000);
  EXPECT_EQ(Clock::NowMillis(), 1'000'050);
  // A tick is 100 ns, so each of the 1'000'050 ms counts 10'000.
  EXPECT_EQ(Clock::NowTicks(), 10'000'500'000);
  EXPECT_EQ(Clock::SteadyNanos(), 50'000'000);
  EXPECT_EQ(Clock::BootMillis(), 50);
}

TEST(Clock, RunsOnFromWhereItWasMoved) {
  constexpr std::int64_t hour = 3600;
  const std::int64_t before = Clock::NowMillis();
  Clock::Advance(hour * 1'000'000'000);
  const Finally moveBack([] { Clock::Advance(-hour * 1'000'000'000); });
  EXPECT_GE(Clock::NowMillis(), before + hour * 1000);
}
