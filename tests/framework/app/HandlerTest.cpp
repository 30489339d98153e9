/*
 * Checks that delayed actions run in the order of their due time, not in the order they were
 * posted.
 */
#include <limits>
#include <thread>

#include "engine/system/Clock.h"
#include "framework/app/ApplicationTest.h"
#include "framework/app/Handler.h"

using engine::Player;
using testing::ElementsAre;

using HandlerTest = ApplicationTest;

TEST_F(HandlerTest, PostsInTheOrderOfTheirTime) {
  Player player(options_, Factory());
  Handler& handler = IApplication::GetCurrentApp().GetHandler();
  std::vector<int> order;
  const auto note = [&](int number) { return [&order, number] { order.push_back(number); }; };
  // Added to the current time this would overflow 64 bits, yet the action has to stay last and not
  // come due.
  handler.PostDelayed(note(9), std::numeric_limits<std::int64_t>::max());
  handler.PostDelayed(note(3), 200);
  handler.PostAtTime(note(1), engine::Clock::NowMillis() - 5);
  handler.PostDelayed(note(2), 0);
  handler.Post(note(0));
  // On the UI thread Post runs its action at once, while a delay of 0 or a time already past waits
  // for a step.
  EXPECT_THAT(order, ElementsAre(0));
  for (int frame = 0; frame < 1000 && order.size() < 4; ++frame) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    player.Step();
  }
  EXPECT_THAT(order, ElementsAre(0, 1, 2, 3));
}
