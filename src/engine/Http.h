#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/Array.h"

namespace engine {

struct HttpRequest {
  std::string url;  // http and https only
  bool post = false;
  Bytes body;
  std::vector<std::pair<std::string, std::string>> headers;
  int timeoutMillis = 30000;
  /// Set it from any thread to end the request early.
  std::shared_ptr<std::atomic<bool>> cancelled = std::make_shared<std::atomic<bool>>(false);
};

struct HttpResponse {
  int status = 0;  // 0: no answer came, `error` says why
  Bytes body;
  std::vector<std::pair<std::string, std::string>> headers;
  std::string error;
  std::string finalUrl;
};

/// A blocking request on the calling thread. Never throws.
HttpResponse SendHttp(const HttpRequest& request);

/// Fields as a form body: UTF-8, percent-encoded, in order.
Bytes EncodeForm(const std::vector<std::pair<std::string, std::string>>& fields);

}  // namespace engine
