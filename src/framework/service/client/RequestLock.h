#pragma once

#include <atomic>

/// A lock that may be held across a request. Its holder may need the UI thread, and the program may end meanwhile, so
/// waiting is polling: the UI thread runs its tasks in between, and a worker can be aborted. Not recursive.
class RequestLock {
 public:
  // Named for std::lock_guard and its kin
  void lock();
  bool try_lock() { return !held_.exchange(true); }
  void unlock() { held_ = false; }

 private:
  std::atomic<bool> held_ = false;
};
