/*
 * Carries out saves on the UI thread, or notes them in saveReserve_ until a forced Unlock runs
 * them. A save holds saveMonitor_ and then the lock, which counts nested holds of one thread. The
 * overload that takes a property writes the data, in the background or at once.
 */
#include "framework/io/SaveRecorder.h"

#include <utility>

#include "base/Finally.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"

SaveRecorderBase* SaveRecorderBase::objectInstance_ = nullptr;

SaveRecorderBase::~SaveRecorderBase() {
  // Another recorder may have taken the pointer meanwhile; then it stays.
  if (objectInstance_ == this) objectInstance_ = nullptr;
}

void SaveRecorder::SaveGame(bool automatic, bool immediate) {
  const auto save = [this, automatic, immediate] {
    if (!immediate) {
      // One flag for each kind, so repeated requests end in a single save.
      saveReserve_[automatic] = true;
      return;
    }
    SaveGameNow(automatic);
    Host::Get().StartAsyncConnectThread();
  };
  Host::Get().RunOnUiThread(save, true);
}

void SaveRecorder::SaveGameNow(bool automatic) {
  std::lock_guard monitor(saveMonitor_);
  Lock();
  // Gives the lock back even when one of the steps below throws.
  const Finally unlock([this] { Unlock(false); });
  if (!automatic) CancelAutoSave();
  Host::Get().OnSaveGameBegin();
  PreSaveGame();
  OnSaveGame(automatic);
  PostSaveGame();
  Host::Get().OnSaveGameEnd();
}

void SaveRecorder::SaveSystem() {
  const auto save = [this] {
    std::lock_guard monitor(saveMonitor_);
    OnSaveSystem();
  };
  Host::Get().RunOnUiThread(save, true);
}

void SaveRecorder::Lock() {
  while (!TryLock()) JThread::Sleep(10);
}

bool SaveRecorder::TryLock() {
  std::lock_guard guard(lockMutex_);
  const std::thread::id caller = std::this_thread::get_id();
  // The holder may lock again: after two calls it needs two Unlocks. Other threads get false.
  if (lockThreadCount_ > 0 && lockThread_ != caller) return false;
  lockThread_ = caller;
  ++lockThreadCount_;
  return true;
}

void SaveRecorder::Unlock(bool forced) {
  {
    std::lock_guard guard(lockMutex_);
    // A free lock has the id of no thread, so a surplus Unlock ends here and the count can't fall
    // below 0.
    if (!forced && lockThread_ != std::this_thread::get_id()) return;
    lockThreadCount_ = forced ? 0 : lockThreadCount_ - 1;
    if (lockThreadCount_ == 0) lockThread_ = {};
  }
  // Outside the block above, for these saves take lockMutex_ again.
  if (forced) RunReservedSaves();
}

void SaveRecorder::RunReservedSaves() {
  for (bool automatic : {false, true}) {
    // Cleared before the save, so one that fails isn't tried again; its exception doesn't stop the
    // other kind.
    if (!std::exchange(saveReserve_[automatic], false)) continue;
    try {
      SaveGame(automatic, true);
    } catch (const std::exception& e) {
      Log::Info(e);
    }
  }
}

void SaveRecorder::SaveGame(bool automatic, PropertyBase& property, const BackgroundSave::Steps& steps, bool log) {
  // While the host is terminating, an automatic save is written at once too.
  if (automatic && !Host::Get().Terminating()) {
    background_.Start(property, steps, log);
    return;
  }
  CancelAutoSave();
  BackgroundSave::SaveNow(property, steps);
}
