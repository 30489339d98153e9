#pragma once

#include <optional>
#include <string>

#include "base/Array.h"

/// The account server's side of a data transfer. The calls wait for the server, so they belong on a worker; they do
/// nothing unless the device is linked to an account, and failures are only logged.
class NuvraAccountConnect {
 public:
  static NuvraAccountConnect* GetInstance();

  /// Tells the account the code of a transfer. False when the server hasn't taken it.
  bool SendNuvraAccountMigData(const std::string& password) const;
  /// User id, user code and the time in seconds. None when the account has no transfer.
  std::optional<Array<std::string>> GetNuvraAccountMigData() const;
};
