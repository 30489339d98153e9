#pragma once

#include <cstdint>
#include <functional>
#include <memory>

/// Posts actions to the UI thread, at once or later. From any thread.
class Handler {
 public:
  Handler();
  ~Handler();
  Handler(const Handler&) = delete;
  Handler& operator=(const Handler&) = delete;

  // All return true.
  bool Post(std::function<void()> action);
  bool PostDelayed(std::function<void()> action, std::int64_t delayMillis);
  /// On the clock of JSystem::CurrentTimeMillis.
  bool PostAtTime(std::function<void()> action, std::int64_t uptimeMillis);

 private:
  struct Timer;
  std::shared_ptr<Timer> timer_;  // shared with its thread
};
