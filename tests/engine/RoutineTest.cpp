/*
 * Steps coroutines by hand to check when a waiting one goes on and where its exceptions end up.
 */
#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "engine/Routine.h"

using engine::NextFrame;
using engine::Routine;

namespace {

Routine Wait(int frames) {
  for (int i = 0; i < frames; ++i) co_await NextFrame{};
}

Routine FailAfter(int frames) {
  co_await Wait(frames);
  throw IOException("lost");
}

// Nothing runs before the first step, which counts 1. The third ends the wait of two frames,
// counts 2, passes the wait of none without a stop and counts 3.
Routine Count(int& steps) {
  ++steps;
  co_await Wait(2);
  ++steps;
  co_await Wait(0);
  ++steps;
}

Routine Catch(int frames, std::string& caught) {
  try {
    co_await FailAfter(frames);
  } catch (const IOException& e) {
    caught = e.Message();
  }
}

}  // namespace

TEST(Routine, GoesOnInTheStepInWhichTheAwaitedOneEnds) {
  int steps = 0;
  Routine routine = Count(steps);
  EXPECT_EQ(steps, 0);
  routine.Step();
  routine.Step();
  EXPECT_EQ(steps, 1);
  routine.Step();
  EXPECT_EQ(steps, 3);
  EXPECT_TRUE(routine.Finished());
}

TEST(Routine, HandsFailuresToTheOneThatAwaits) {
  // Fails once before the first pause and once after two.
  for (const int frames : {0, 2}) {
    std::string caught;
    Routine routine = Catch(frames, caught);
    while (!routine.Finished()) routine.Step();
    EXPECT_EQ(caught, "lost");
  }
  Routine alone = FailAfter(0);
  EXPECT_THROW(alone.Step(), IOException);
  EXPECT_TRUE(alone.Finished());
}
