#pragma once

#include <atomic>
#include <memory>

/// Sends what the client of the game service has queued, on a worker.
class AsyncConnects {
 public:
  /// Nothing when there is nothing to send or a worker is already running.
  void Start();

 private:
  /// Shared with the worker, which may outlive the application.
  std::shared_ptr<std::atomic<bool>> running_ = std::make_shared<std::atomic<bool>>(false);
};
