#pragma once

#include <cstdint>

#include "localservice/Request.h"
#include "localservice/ServiceState.h"
#include "localservice/Settings.h"

namespace localservice {

/// One request, and all that a script needs to answer it.
struct Call {
  /// The account that the request names. One that the service doesn't know is made, with the friends that the game
  /// knows: the service's file may have been lost.
  Account& Caller();

  const Request& request;
  const Settings& settings;
  const std::int64_t now;  // ms since 1970 UTC
  ServiceState state;      // a copy, which counts once the script has returned
};

}  // namespace localservice
