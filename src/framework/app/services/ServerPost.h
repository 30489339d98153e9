#pragma once

#include <string>
#include <vector>

#include "framework/service/BackgroundRequest.h"

/// A form on its way to a server. The fields are named "keyword1", "keyword2" and so on.
class ServerPost {
 public:
  ServerPost(const std::string& url, const std::vector<std::string>& keys);

  bool IsFinished() const { return request_.IsFinished(); }
  /// The server may still get it, but its answer no longer counts.
  void GiveUp() { givenUp_ = true; }
  /// Empty unless it came in time and without an error.
  std::string Answer() const;

 private:
  BackgroundRequest request_;
  bool givenUp_ = false;
};
