#pragma once

#include <atomic>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"

/// Sends one request at a time to a server, and knows what went wrong with the last one. The errors may be read, and
/// the request interrupted, from any thread.
class HttpObject {
 public:
  explicit HttpObject(bool retryEnable) : IsRetryEnable(retryEnable) {}
  virtual ~HttpObject() = default;

  /// Waits for the answer. With a body to `send` it is a POST. With `check` the answer must begin
  /// with the "OK" of the game service, which is taken off. Throws when there is no answer or a refusal.
  Bytes Connect(const std::string& url, const std::optional<Bytes>& send, bool check);
  /// With `split` the answer has several parts, each with its length in front.
  std::vector<Bytes> Connect(const std::string& url, const std::optional<Bytes>& send, bool check, bool split);
  /// The request fails with ThreadInterruptedException.
  void Interrupt();
  bool IsConnect() const { return isConnect_; }

  /// The player is asked whether to try again when there is no connection.
  std::atomic<bool> IsRetryEnable;
  /// False: bodies go without the marker of Config::POST_MARK.
  bool IsPostMark = true;

  /// For each request to a server.
  static inline std::atomic<int> TimeoutMillis = 60'000;

  // The last failure. Pop also forgets that part of it.
  /// The service's own, or Http::HTTP_NG; 0: none.
  int GetErrorCode() const { return GetError().code; }
  /// In words for the player, whatever it was.
  std::string GetErrorText() const;
  /// The service's refusal as it came.
  std::string GetErrorText2() const { return GetError().answer; }
  std::string GetErrorUrl() const { return GetError().url; }
  int PopErrorCode();
  std::string PopErrorText();
  std::string PopErrorUrl();

  /// "_ts=20240131235907": what makes each address a new one for the caches on its way.
  static std::string GetTimeStampParam();

 private:
  struct Error {
    int code = 0;
    std::string text, answer, url;
  };
  static Error ReadRefusal(const Bytes& answer);
  Error GetError() const;
  void SetError(Error error);

  std::vector<Bytes> ConnectOnce(const std::string& url, const std::optional<Bytes>& send, bool check, bool split);
  Bytes Receive(const std::string& url, const std::optional<Bytes>& send);
  /// Takes the service's head off the answer.
  Bytes Accept(const Bytes& answer);

  bool askRetry_ = false;  // the last failure may pass by itself

  std::atomic<bool> isConnect_ = false, interrupted_ = false;

  mutable std::mutex lock_;
  Error error_;
};
