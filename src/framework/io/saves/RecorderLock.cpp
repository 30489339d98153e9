/*
 * Implements the recursive lock with a mutex that is held only briefly, to guard the owner and the
 * counters. Take registers in waiting_, which makes TakeWhenIdle stand back even when the lock is
 * free. Release frees it at the last level and wakes the waiters, who test the state again
 * themselves.
 */
#include "framework/io/saves/RecorderLock.h"

#include <chrono>

#include "base/Finally.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Turns.h"

void RecorderLock::Take() {
  std::unique_lock guard(mutex_);
  if (waiting_++ == 0) waitingSince_ = JSystem::CurrentTimeMillis();
  const Finally leave([this] { --waiting_; });
  while (!IsFreeForCaller()) WaitAWhile(guard);
  Enter();
  // Nested calls count too. TakeWhenIdle leaves turns_ alone, so a snapshot's own locking doesn't
  // look like an update.
  ++turns_;
}

bool RecorderLock::TakeWhenIdle(const std::function<bool()>& giveUp) {
  for (;;) {
    std::unique_lock guard(mutex_);
    const auto isIdle = [this] { return IsFreeForCaller() && waiting_ == 0; };
    if (!isIdle()) WaitAWhile(guard);
    if (isIdle()) {
      Enter();
      return true;
    }
    guard.unlock();
    if (giveUp()) return false;
  }
}

void RecorderLock::Enter() {
  owner_ = std::this_thread::get_id();
  ++count_;
}

void RecorderLock::WaitAWhile(std::unique_lock<std::mutex>& guard) {
  if (!Turns::IsEnabled()) released_.wait_for(guard, std::chrono::milliseconds(10));
  guard.unlock();
  // Locks again even when Sleep throws, so that Take lowers waiting_ under the mutex.
  const Finally relock([&] { guard.lock(); });
  JThread::Sleep(0);  // throws when the program ends
}

std::int64_t RecorderLock::Release() {
  const std::lock_guard guard(mutex_);
  if (count_ == 0 || !IsFreeForCaller() || --count_ > 0) return 0;
  released_.notify_all();
  return waiting_ > 0 ? JSystem::CurrentTimeMillis() - waitingSince_ : 0;
}

void RecorderLock::ReleaseAll() {
  const std::lock_guard guard(mutex_);
  count_ = 0;
  released_.notify_all();
}

std::int64_t RecorderLock::Turns() const {
  const std::lock_guard guard(mutex_);
  return turns_;
}
