#pragma once

#include <atomic>
#include <vector>

#include "framework/resources/LoadTask.h"

/// Loads that are declared first and then run together.
class ResourceLoader {
 public:
  /// Takes the place of a queued task that is the same.
  void Add(LoadTask task);
  /// Runs what isn't complete yet, in order, on the calling thread; then throws the first failure.
  void StartLoading();
  /// Percent of the tasks that are complete. From any thread.
  int Progress() const { return progress_; }

 private:
  struct Entry {
    LoadTask task;
    bool isComplete = false;
  };

  void UpdateProgress();

  std::vector<Entry> tasks_;
  std::atomic<int> progress_ = 0;
};
