#pragma once

#include <cstdint>
#include <functional>
#include <memory>

/// Posts actions to the UI thread, at once or later.
class Handler {
 public:
  Handler();
  ~Handler();

  void Post(std::function<void()> action);
  void PostDelayed(std::function<void()> action, std::int64_t delayMillis);
  /// On the clock of JSystem::CurrentTimeMillis.
  void PostAtTime(std::function<void()> action, std::int64_t uptimeMillis);

 private:
  struct State;
  std::shared_ptr<State> state_;  // shared with the timer thread
};
