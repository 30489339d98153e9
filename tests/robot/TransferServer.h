#pragma once

#include "framework/runtime/Config.h"
#include "framework/service/BackgroundRequest.h"

/// As if the player had set a server for the transfer of saves. The game's own service answers in its place.
inline void SetTransferServer() {
  BackgroundRequest::ReplaceAddresses("https://transfer.test/", Config::HOST_TRANSFER + "/");
  Config::HOST_TRANSFER = "https://transfer.test";
}
