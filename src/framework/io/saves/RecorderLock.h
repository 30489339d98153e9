#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <thread>

/// A recursive lock on the game's state.
class RecorderLock {
 public:
  /// Throws ThreadAbortException when the program ends meanwhile.
  void Take();
  /// For work in the background: lets everybody else go first. False when `giveUp` says so before it is free.
  bool TakeWhenIdle(const std::function<bool()>& giveUp);
  /// One level; nothing for a thread that doesn't hold it. Returns for how many ms others have been waiting.
  std::int64_t Release();
  /// All levels, whoever holds them.
  void ReleaseAll();

  /// How often Take has succeeded: while this is unchanged, no update has run.
  std::int64_t Turns() const;

 private:
  bool IsFreeForCaller() const { return count_ == 0 || owner_ == std::this_thread::get_id(); }
  void Enter();
  void WaitAWhile(std::unique_lock<std::mutex>& guard);

  mutable std::mutex mutex_;
  std::condition_variable released_;
  std::thread::id owner_;
  int count_ = 0;
  int waiting_ = 0;  // threads in Take
  std::int64_t waitingSince_ = 0, turns_ = 0;
};
