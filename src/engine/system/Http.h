#pragma once

#include <atomic>
#include <cstddef>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/Array.h"

namespace engine {

using HttpFields = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
  std::string url;  // http and https only
  bool post = false;
  Bytes body;  // of a post
  HttpFields headers;
  int timeoutMillis = 30'000;                            // from the call to the last byte
  std::size_t maxResponseBytes = std::size_t{64} << 20;  // with headers, unpacked
  /// Set it from any thread to end the request within 100 ms.
  std::shared_ptr<std::atomic<bool>> cancelled = std::make_shared<std::atomic<bool>>(false);
};

struct HttpResponse {
  int status = 0;  // 0: no whole answer came, and `error` is all there is
  Bytes body;
  HttpFields headers;
  std::string finalUrl;  // after redirects
  std::string error;     // "timeout", "interrupted" or what else went wrong
};

/// A blocking request on the calling thread, in real time also when the clock is stepped. Failures are in the response.
HttpResponse SendHttp(const HttpRequest& request);

/// Fields as a form body: UTF-8, percent-encoded, in order.
Bytes EncodeForm(const HttpFields& fields);

}  // namespace engine
