#pragma once

#include <string>

#include "engine/Routine.h"

/// What LoginForm and RankingForm share.
class AccountPages {
 public:
  /// Has the service turn a value into the token that stands for it in addresses. `kind` is a NuvraAccount::ENC_KEY.
  /// After a failure the token is empty, and the player was told `errorCode`.
  static engine::Routine Encrypt(std::string& token, std::string value, const char* kind, const char* errorCode);
  static void ShowError(const char* errorCode);
  static void Open(const std::string& address);
};
