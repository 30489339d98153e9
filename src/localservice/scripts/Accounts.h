#pragma once

#include <string>

#include "localservice/Call.h"

namespace localservice {

/// The login, and what it also tells: time and version.
class Accounts {
 public:
  /// Without a user id it makes a new player.
  static std::string Login(Call& call);
  static std::string Millis(Call& call);
  static std::string Seconds(Call& call);
  static std::string Version(Call& call);
};

}  // namespace localservice
