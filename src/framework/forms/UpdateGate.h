#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>

/// Lets workers meet the update of the UI thread between two frames. Both sides poll.
class UpdateGate {
 public:
  // For workers
  /// The next update doesn't begin until every Lock has had its Unlock.
  void Lock();
  /// The last one answers for how many ms the update has been waiting.
  std::int64_t Unlock();
  /// Returns when a frame's update has ended. False when none will: the UI thread is in a wait of its own.
  bool WaitLateUpdate();
  /// Returns when the UI thread is parked behind an update. It runs no tasks until EndSynchronize.
  void BeginSynchronize();
  void EndSynchronize() { requestSynchronize_ = false; }

  // For the update, in this order
  void WaitWhileLocked();
  void ReportLateUpdate() { waitLateUpdate_ = false; }
  void ParkIfRequested();

 private:
  /// Notes when the update first found it so.
  bool HoldsUpdateBack();

  std::mutex lockUpdateLock_;
  int lockUpdateCount_ = 0;
  std::int64_t lockUpdateTime_ = 0;  // 0: the update has not waited
  std::atomic<bool> waitLateUpdate_ = false, requestSynchronize_ = false, synchronizing_ = false;
};
