#pragma once

#include <atomic>
#include <memory>

#include "engine/system/Http.h"

/// A request to a server that runs on a thread of its own, and is given up when this object goes.
class BackgroundRequest {
 public:
  explicit BackgroundRequest(engine::HttpRequest request);
  ~BackgroundRequest() { Cancel(); }
  BackgroundRequest(const BackgroundRequest&) = delete;
  BackgroundRequest& operator=(const BackgroundRequest&) = delete;

  bool IsFinished() const { return state_->finished; }
  /// Once it has finished.
  const engine::HttpResponse& Response() const { return state_->response; }
  bool Succeeded() const;
  /// It finishes soon, with the error "interrupted". From any thread.
  void Cancel() { *state_->request.cancelled = true; }

 private:
  /// Shared with the thread, which may go on when nobody waits any more.
  struct State {
    engine::HttpRequest request;
    engine::HttpResponse response;
    std::atomic<bool> finished = false;
  };

  std::shared_ptr<State> state_ = std::make_shared<State>();
};
