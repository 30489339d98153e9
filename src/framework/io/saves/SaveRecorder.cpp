/*
 * Decides whether a save runs at once, is put off or goes to the background. A save that isn't
 * immediate only sets its flag in saveReserve_, which a forced Unlock later turns into an
 * immediate one. SaveGameNow wraps the game's hooks in saveMonitor_ and the recorder's lock.
 */
#include "framework/io/saves/SaveRecorder.h"

#include <utility>

#include "base/Finally.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

SaveRecorderBase* SaveRecorderBase::objectInstance_ = nullptr;

SaveRecorderBase::~SaveRecorderBase() {
  // A newer recorder may have taken the place already and must stay registered.
  if (objectInstance_ == this) objectInstance_ = nullptr;
}

SaveRecorder::SaveRecorder()
    : background_(
          lock_, [this] { PreSaveGame(); }, [this] { PostSaveGame(); }) {}

SaveRecorder::~SaveRecorder() = default;

void SaveRecorder::SaveGame(bool automatic, bool immediate) {
  const auto save = [this, automatic, immediate] {
    if (!immediate) {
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
  const Finally unlock([this] { Unlock(false); });
  // The worker may be waiting for the lock held here; the cancellation makes it give up instead.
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

void SaveRecorder::Unlock(bool forced) {
  if (!forced) {
    lock_.Release();
    return;
  }
  lock_.ReleaseAll();
  RunReservedSaves();
}

void SaveRecorder::RunReservedSaves() {
  for (bool automatic : {false, true}) {
    // Cleared before the save runs, so one that throws isn't tried again at the next forced
    // Unlock.
    if (!std::exchange(saveReserve_[automatic], false)) continue;
    try {
      SaveGame(automatic, true);
    } catch (const std::exception& e) {
      Log::Info(e);
    }
  }
}

void SaveRecorder::SaveGame(bool automatic, PropertyBase& property, const SaveSteps& steps, bool log) {
  if (automatic && !Host::Get().Terminating()) {
    background_.Start(property, steps, log);
    return;
  }
  // The worker has to end first, as it may still read the bins that are replaced below.
  CancelAutoSave();
  // Packed blocks stand in for the tree's own bins only while it is written; putBack restores them
  // even when a step throws.
  SaveSteps::Bins kept = property.bins;
  const Finally putBack([&] { property.bins = std::move(kept); });
  steps.preSave();
  steps.prePack();
  for (int id = 0; id < property.bins.Length(); ++id) property.bins[id] = steps.pack(id);
  steps.postPack(property.bins);
  steps.postSave(property.ToByteArray());
}
