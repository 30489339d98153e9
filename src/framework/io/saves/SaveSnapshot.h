#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "framework/io/saves/Property.h"
#include "framework/io/saves/RecorderLock.h"
#include "framework/io/saves/SaveSteps.h"

/// Statistics of one snapshot.
struct AutoSaveLogData {
  struct Bin {
    int id = 0;
    int misses = 0;  // how often two packings differed
  };

  int TryCount = 0;
  std::int64_t LockTime = 0, LockTotalTime = 0;  // ms that updates were held back: the last time, and in all
  std::vector<Bin> Bins;                         // most frequently changed first
};

/// Copies a property tree on a worker while the game goes on. Bins are packed one at a time, with updates in between,
/// and count when no update came or when two packings agree. Only those that keep changing are packed in one go, for
/// which the game has to wait.
class SaveSnapshot {
 public:
  /// Callbacks into the save that owns the snapshot.
  class Owner {
   public:
    virtual bool IsBreak() const = 0;
    /// Returns when a form is on top during which the game may be saved.
    virtual void WaitSaveForm() const = 0;

   protected:
    ~Owner() = default;
  };

  SaveSnapshot(const PropertyBase& tree, const SaveSteps& steps, RecorderLock& lock, const Owner& owner)
      : tree_(tree), steps_(steps), lock_(lock), owner_(owner) {}

  /// None when the save is broken off, or when the UI thread waits for something in the middle of an update.
  std::optional<Property> MakeSaveData();
  const AutoSaveLogData& GetLog() const { return log_; }

 private:
  enum class Outcome { Accepted, Spoiled, Abandoned };

  Outcome FirstPass();
  Outcome Attempt();
  Outcome LaterPass();
  Outcome Compare();
  void CopyValues();
  /// Runs `read` under the recorder's lock. False when the lock can't be taken.
  bool BetweenUpdates(const std::function<void()>& read);

  const PropertyBase& tree_;
  const SaveSteps& steps_;
  RecorderLock& lock_;
  const Owner& owner_;

  Property copy_;
  SaveSteps::Bins earlier_, latest_;  // the last two packings
  AutoSaveLogData log_;
};
