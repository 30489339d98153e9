#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "engine/system/Http.h"

/// A request to a server that runs on a thread of its own, and is given up when this object goes. One that
/// LocalTransport answers has finished when the constructor returns.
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
  /// What went wrong: the transport's words, or the status first, as in "404 Not Found".
  std::string Failure() const;
  /// It finishes soon, with the error "interrupted". From any thread.
  void Cancel() { *state_->request.cancelled = true; }

  /// Addresses that begin with `prefix` go to `replacement` instead: for servers on this machine, which have no
  /// certificate.
  static void ReplaceAddresses(const std::string& prefix, const std::string& replacement);
  static void ClearReplacements();

 private:
  /// Shared with the thread, which may go on when nobody waits any more.
  struct State {
    engine::HttpRequest request;
    engine::HttpResponse response;
    std::atomic<bool> finished = false;
  };

  std::shared_ptr<State> state_ = std::make_shared<State>();
};
