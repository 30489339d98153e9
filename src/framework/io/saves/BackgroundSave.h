#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <vector>

#include "framework/io/saves/SaveSnapshot.h"

/// Saves a property tree while the game goes on: a worker makes a snapshot, turns it into bytes and hands them over to
/// be stored.
class BackgroundSave final : private SaveSnapshot::Owner {
 public:
  /// `lock` is the one that updates hold. `begin` and `end` run before and after each save, on the worker.
  BackgroundSave(RecorderLock& lock, std::function<void()> begin, std::function<void()> end);
  ~BackgroundSave() { Cancel(); }

  /// The tree must live until the save has ended. A save that still runs starts over with this one. With `log` a toast
  /// tells how it went. UI thread.
  void Start(const PropertyBase& tree, const SaveSteps& steps, bool log);
  /// Returns when no worker runs any more. UI thread.
  void Cancel();
  /// While the snapshot isn't made and one of the forms that were open at the start is on top.
  bool IsSaving() const { return copying_ && CheckSaveForm(); }
  /// The save in progress is cancelled, or has to start over.
  bool IsBreak() const override { return cancel_ || redo_; }

 private:
  struct Request {
    const PropertyBase* tree = nullptr;
    SaveSteps steps;
    bool log = false;
  };

  void AutoSaveRun();
  /// A failure ends only this save.
  void TrySave(const Request& request);
  void Save(const Request& request);
  bool CheckSaveForm() const;
  void WaitSaveForm() const override;
  bool IsRunning() const;

  RecorderLock& lock_;
  std::function<void()> begin_, end_;
  std::atomic<bool> cancel_ = false, redo_ = false, copying_ = false;

  std::condition_variable ended_;
  mutable std::mutex mutex_;  // guards the rest
  Request request_;
  std::vector<const void*> forms_;
  bool running_ = false;
};
