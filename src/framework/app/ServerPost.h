#pragma once

#include <string>
#include <vector>

#include "engine/Routine.h"

/// Posts a form to a server and waits for the answer without holding up frames:
///   co_await ServerPost::DoProcOnSrv(url, {name, word});
///   const std::string answer = ServerPost::GetRetOfSrvProc();
class ServerPost {
 public:
  /// The fields are named "keyword1", "keyword2" and so on. Gives up after 10 seconds.
  static engine::Routine DoProcOnSrv(std::string url, std::vector<std::string> keys);
  /// Empty when the last post failed or got no answer in time.
  static const std::string& GetRetOfSrvProc() { return ret_; }

 private:
  static inline std::string ret_;
};
