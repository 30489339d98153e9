#include "framework/app/Handler.h"

#include <algorithm>
#include <limits>
#include <mutex>
#include <utility>
#include <vector>

#include "base/Exceptions.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"

struct Handler::Timer {
  struct Post {
    std::function<void()> action;
    std::int64_t time;
  };

  void Run();
  /// Hands out what is due; how long to sleep until the next one, none when nothing is left.
  std::int64_t DeliverDue();

  static constexpr std::int64_t LONGEST_SLEEP = 1000, NOTHING_LEFT = -1;

  std::mutex lock;
  std::vector<Post> posts;
  JThread thread;  // empty while nothing waits
};

void Handler::Timer::Run() {
  for (std::int64_t wait = DeliverDue(); wait != NOTHING_LEFT; wait = DeliverDue()) {
    try {
      JThread::Sleep(wait);
    } catch (const ThreadInterruptedException&) {
      // There is a new post, which may be due earlier.
    }
  }
}

std::int64_t Handler::Timer::DeliverDue() {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  std::vector<Post> due;
  std::int64_t wait = LONGEST_SLEEP;
  {
    const std::lock_guard guard(lock);
    const auto later = std::ranges::stable_partition(posts, [now](const Post& post) { return post.time <= now; });
    due.assign(std::make_move_iterator(posts.begin()), std::make_move_iterator(later.begin()));
    posts.erase(posts.begin(), later.begin());
    for (const Post& post : posts) wait = std::min(wait, post.time - now);
    if (posts.empty()) thread = {};
    if (posts.empty()) wait = NOTHING_LEFT;
  }
  std::ranges::stable_sort(due, {}, &Post::time);  // a late timer finds several
  for (Post& post : due) Host::Get().RunOnUiThread(std::move(post.action), false);
  return wait;
}

Handler::Handler() : timer_(std::make_shared<Timer>()) {}

Handler::~Handler() {
  const std::lock_guard guard(timer_->lock);
  timer_->posts.clear();
  timer_->thread.Interrupt();
}

bool Handler::Post(std::function<void()> action) {
  Host::Get().RunOnUiThread(std::move(action), false);
  return true;
}

bool Handler::PostDelayed(std::function<void()> action, std::int64_t delayMillis) {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  const std::int64_t longest = std::numeric_limits<std::int64_t>::max() - now;
  return PostAtTime(std::move(action), now + std::min(delayMillis, longest));
}

bool Handler::PostAtTime(std::function<void()> action, std::int64_t uptimeMillis) {
  const std::lock_guard guard(timer_->lock);
  timer_->posts.push_back({std::move(action), uptimeMillis});
  if (timer_->thread) {
    timer_->thread.Interrupt();
  } else {
    timer_->thread = JThread([timer = timer_] { timer->Run(); });
    timer_->thread.Start();
  }
  return true;
}
