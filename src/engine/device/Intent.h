#pragma once

#include <map>
#include <string>
#include <variant>

namespace engine {

/// A request to open a screen of another program.
struct Intent {
  static constexpr int FLAG_ACTIVITY_CLEAR_TASK = 0x8000, FLAG_ACTIVITY_NEW_TASK = 0x10000000;
  static constexpr const char* ACTION_MAIN = "android.intent.action.MAIN";

  std::string action, package, className;
  int flags = 0;
  std::map<std::string, std::variant<int, std::string>> extras;
};

/// The request with which another program has started this one.
struct ReceivedIntent {
  std::string action, package, scheme;
  std::string extras;  // key = "value" , key = "value"
};

}  // namespace engine
