#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "game/subforms/SubFormTypes.h"

/// A base for screens that wait for the network: one job at a time on a thread of its own.
class SubFormWorker {
 protected:
  /// `owner` is the screen; it is kept alive, for it may be closed meanwhile. A failure of `job` is logged.
  void StartWorker(std::shared_ptr<void> owner, std::function<void()> job);

  /// Set while a job runs. What the job wrote, and the two fields below, may be read once it is clear again.
  std::atomic<bool> th_ = false;
  std::atomic<int> threadState_ = SubFormTypes::THSTATE_NONE;
  std::string networkErr_;  // of a job that failed; empty when the service gave no text
};
