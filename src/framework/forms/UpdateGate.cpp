/*
 * Lets worker threads and the UI thread's update wait for one another by polling shared state
 * between short sleeps. There are three independent meetings: a counted lock that holds the next
 * update back, a flag that the end of an update clears, and a request with its acknowledgement
 * that parks the UI thread.
 */
#include "framework/forms/UpdateGate.h"

#include "base/Exceptions.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"

namespace {

/// Only the end of the program ends the caller's wait.
void SleepThroughInterruption() {
  try {
    JThread::Sleep(1);
  } catch (const ThreadInterruptedException& interruption) {
    Log::Info("BeginSynchronize", interruption);
  }
}

}  // namespace

void UpdateGate::Lock() {
  const std::lock_guard lock(lockUpdateLock_);
  if (lockUpdateCount_++ == 0) lockUpdateTime_ = 0;
}

std::int64_t UpdateGate::Unlock() {
  const std::lock_guard lock(lockUpdateLock_);
  if (lockUpdateCount_ > 0) --lockUpdateCount_;
  // Gives 0 while other locks remain or when no update had to wait. If the update first met the
  // lock at 5000 and the last Unlock comes at 5030, the answer is 30.
  if (lockUpdateCount_ > 0 || lockUpdateTime_ == 0) return 0;
  return JSystem::CurrentTimeMillis() - lockUpdateTime_;
}

bool UpdateGate::HoldsUpdateBack() {
  const std::lock_guard lock(lockUpdateLock_);
  if (lockUpdateCount_ == 0) return false;
  if (lockUpdateTime_ == 0) lockUpdateTime_ = JSystem::CurrentTimeMillis();
  return true;
}

void UpdateGate::WaitWhileLocked() {
  while (HoldsUpdateBack()) JThread::Sleep(1);
}

bool UpdateGate::WaitLateUpdate() {
  if (Host::Get().CheckUiThread()) return true;
  waitLateUpdate_ = true;
  while (waitLateUpdate_) {
    // The update may have ended just before this line. The exchange then finds false, and the
    // answer is still true.
    if (Host::Get().IsWaiting()) return !waitLateUpdate_.exchange(false);
    JThread::Sleep(1);
  }
  return true;
}

// The worker whose exchange finds false owns the request; others wait until it is withdrawn and
// the UI thread has left its park.
void UpdateGate::BeginSynchronize() {
  while (synchronizing_ || requestSynchronize_.exchange(true)) SleepThroughInterruption();
  try {
    while (!synchronizing_) SleepThroughInterruption();
  } catch (...) {
    // Withdraws the request, or the UI thread would park with nobody to release it.
    EndSynchronize();
    throw;
  }
}

void UpdateGate::ParkIfRequested() {
  constexpr int nextRequestMillis = 10;
  while (requestSynchronize_) {
    synchronizing_ = true;
    while (requestSynchronize_) JThread::Sleep(1);
    synchronizing_ = false;
    // Gives the next waiting worker time to make its request, which the outer loop then serves
    // before the next frame.
    JThread::Sleep(nextRequestMillis);
  }
}
