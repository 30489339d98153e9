#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <vector>

#include "framework/io/Property.h"

/// Saves a property tree while the game goes on. The UI thread copies the tree and packs its blocks in one piece, so
/// that all belong to one moment; a worker turns the copy into bytes and hands them over to be stored.
class BackgroundSave {
 public:
  using Bins = Section<std::optional<Bytes>>;
  /// What the tree's owner does for a save. Only `pack` and `postSave` must be there.
  struct Steps {
    std::function<void()> preSave;
    std::function<void()> prePack;
    std::function<Bytes(int id)> pack;
    std::function<void(const Bins& packed)> postPack;
    std::function<void(const Bytes& save)> postSave;
  };

  /// These run before and after each background save, on the worker.
  BackgroundSave(std::function<void()> begin, std::function<void()> end);
  ~BackgroundSave() { Cancel(); }

  /// The tree must live until the save has ended. A save that still runs starts over with the new one. UI thread.
  void Start(const PropertyBase& tree, const Steps& steps, bool log);
  /// Returns when no worker runs any more. UI thread.
  void Cancel();
  /// While the copy isn't made and one of the forms that were open at the start is on top.
  bool IsSaving() const;

  /// The same at once, on the calling thread. The packed blocks are in the tree only meanwhile.
  static void SaveNow(PropertyBase& tree, const Steps& steps);

 private:
  struct Request {
    const PropertyBase* tree = nullptr;
    Steps steps;
    bool log = false;
    std::vector<const void*> forms;
  };

  void Run();
  /// What fails ends the save only.
  void TrySave(const Request& request);
  void Save(const Request& request);
  std::optional<Property> MakeSaveData(const Request& request) const;
  bool IsRunning() const;
  bool IsBreak() const { return cancel_ || redo_; }

  std::function<void()> begin_, end_;
  std::atomic<bool> cancel_ = false, redo_ = false, copying_ = false;

  std::condition_variable ended_;
  mutable std::mutex mutex_;  // guards the next two
  Request request_;
  bool running_ = false;
};
