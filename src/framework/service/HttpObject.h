#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"

class BackgroundRequest;

/// Sends one request at a time to a server, and knows what went wrong with the last one. The errors may be read, and
/// the request interrupted, from any thread.
class HttpObject {
 public:
  /// With `retryEnable` the player is asked whether to try again when there is no connection.
  explicit HttpObject(bool retryEnable) : retryEnable_(retryEnable) {}

  /// Waits for the answer, a minute at most. With a body to `send` it is a POST. With `check` the answer must begin
  /// with the "OK" of the game service, which is taken off. Throws when there is no answer or a refusal.
  Bytes Connect(const std::string& url, const std::optional<Bytes>& send, bool check);
  /// With `split` the answer has several parts, each with its length in front.
  std::vector<Bytes> Connect(const std::string& url, const std::optional<Bytes>& send, bool check, bool split);
  /// The request fails with ThreadInterruptedException.
  void Interrupt();
  bool IsConnect() const;

  /// The last failure.
  struct Error {
    int code = 0;        // the service's own, or Http::HTTP_NG; 0: none
    std::string text;    // for the player
    std::string answer;  // the refusal as it came
    std::string url;
  };
  Error GetError() const;
  /// In words for the player, whatever it was.
  std::string GetErrorText() const;
  void SetError(Error error);

 private:
  std::vector<Bytes> ConnectOnce(const std::string& url, const std::optional<Bytes>& send, bool check, bool split);
  Bytes Receive(const std::string& url, const std::optional<Bytes>& send);
  /// Takes the service's head off the answer.
  Bytes Accept(const Bytes& answer);

  const bool retryEnable_;
  bool askRetry_ = false;  // the last failure may pass by itself

  mutable std::mutex lock_;
  std::shared_ptr<BackgroundRequest> request_;  // in progress
  Error error_;
};
