#pragma once

#include <optional>

#include "base/Array.h"
#include "framework/io/masked/SecureInt.h"

class InputStream;
class OutputStream;

/// One change of the company's coins, as the service's coin log takes it.
class CoinLogRecord {
 public:
  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);

  SecureInt Type;  // of the coin history
  SecureInt Before, After;
  SecureLong Time;  // ms since 1970
  std::optional<Array<SecureInt>> Params;
};
