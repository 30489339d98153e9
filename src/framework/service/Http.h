#pragma once

#include <atomic>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/Array.h"

/// Requests to servers, from any worker. Each thread finds the error of its own last request here.
class Http {
 public:
  static constexpr int HTTP_OK = 0, HTTP_NG = -98;

  /// As HttpObject::Connect.
  static Bytes Connect(const std::string& url, const std::optional<Bytes>& send, bool check);
  static std::vector<Bytes> Connect(const std::string& url, const std::optional<Bytes>& send, bool check, bool split);
  /// Ends the requests of all threads.
  static void Interrupt();
  /// The player may be asked to try again.
  static inline std::atomic<bool> IsRetryEnable = false;

  // The last error. A thread that has sent nothing sees that of the last request of all. Pop also forgets it.
  static int GetErrorCode();
  static std::string GetErrorText();
  /// The service's refusal as it came.
  static std::string GetErrorText2();
  static std::string GetErrorUrl();
  static int PopErrorCode();
  static std::string PopErrorText();
  static std::string PopErrorUrl();

  /// The address as it is asked for: over https when the build says so.
  static std::string GetHttpsUrl(std::string url);
  /// Old and new names of servers that have another name for https. Set at start by a game that has some.
  static inline std::vector<std::pair<std::string, std::string>> HTTP_TO_HTTPS;
};
